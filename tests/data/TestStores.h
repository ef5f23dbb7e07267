/*
 * Puts a spec store filled from JSON text and a player store with blank records on one GameObject,
 * ready for a test to use.
 */
#pragma once

#include "data/spec/SpecDataManager.h"
#include "engine/json/Json.h"
#include "rules/store/DataManager.h"

// The two stores without a window: tables from a JSON text, an empty player.
struct TestStores {
  explicit TestStores(std::string_view tables = "{}", std::string_view texts = "[]") {
    object = GameObject::Create("Stores");
    spec = object->Add<SpecDataManager>();
    data = object->Add<DataManager>();
    ServerSpecData document;
    // ASSERT macros cannot be used in a constructor, so an unreadable table ends the test by
    // throwing.
    if (auto error = FromJson(tables, document)) throw std::runtime_error(error.Text());
    spec->SetServerSpecData(std::move(document));
    std::vector<LanguageMetaData> rows;
    if (auto error = FromJson(texts, rows)) throw std::runtime_error(error.Text());
    spec->SetServerLanguageData(std::move(rows));
    data->user = std::make_shared<UserData>();
    data->time = std::make_shared<TimeData>();
    data->hero = std::make_shared<HeroInfoData>();
  }
  // Both components go with the object, so spec and data are invalid afterwards.
  ~TestStores() { World::DestroyNow(object); }

  GameObject* object;
  SpecDataManager* spec;
  DataManager* data;
};
