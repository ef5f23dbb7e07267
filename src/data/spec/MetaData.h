#pragma once

#include <string>

#include "engine/engine.h"
#include "engine/json/Fields.h"

// A row of the tables. The field names are the keys of the document.
struct GameMetaData {
  int id = 0;
  FIELDS(GameMetaData, id)
};

struct LocalizedMetaData : GameMetaData {
  int name_key = 0;  // ids of texts; below 1 there is none
  int desc_key = 0;

  std::string GetName() const;
  std::string GetDesc() const;
  FIELDS_OF(LocalizedMetaData, GameMetaData, name_key, desc_key)
};

// A row of a language's text document.
struct LanguageMetaData {
  int id = 0;
  std::string desc;
  FIELDS(LanguageMetaData, id, desc)
};
