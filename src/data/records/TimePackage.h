#pragma once

#include "engine/engine.h"
#include "engine/json/Fields.h"

// An offer that runs out.
struct TimePackage {
  int id = 0;       // an equipment row or set, depending on the kind
  int seq = 0;      // the kind of offer, 0 to 9
  int64_t end = 0;  // when it runs out
  NullableString pid = nullptr;

  FIELDS(TimePackage, id, seq, end, pid)
};
