#pragma once

#include "engine/engine.h"
#include "engine/json/Fields.h"

// A purchase in the store.
struct PurchaseData {
  NullableString id = nullptr;    // of the product
  NullableString time = nullptr;  // a date-time text
  int v = 0;                      // version of the offer, where purchases are counted by it

  PurchaseData() = default;
  PurchaseData(std::string id, std::string time) : id(std::move(id)), time(std::move(time)) {}

  FIELDS(PurchaseData, id, time, v)
};
