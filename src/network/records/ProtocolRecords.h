#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/json/Fields.h"

// What all requests and replies of the game server have in common.
struct InfoBase {
  int uid = 0;

  InfoBase() = default;
  explicit InfoBase(int uid) : uid(uid) {}
  virtual ~InfoBase() = default;
  virtual const engine::ClassInfo& ActualFields() const { return Fields(); }

  FIELDS(InfoBase, uid)
};

struct RequestBase : InfoBase {
  int v = 0;      // the application's version
  std::string p;  // platform
  std::string d;  // the device's secret

  explicit RequestBase(int uid = 0);
  const engine::ClassInfo& ActualFields() const override { return Fields(); }

  FIELDS_OF(RequestBase, InfoBase, v, p, d)
};

// One category of a save.
template <class T>
struct SaveDataRequest : InfoBase {
  std::string category;
  T data{};

  SaveDataRequest() = default;
  SaveDataRequest(int uid, std::string category, T data)
      : InfoBase(uid), category(std::move(category)), data(std::move(data)) {}
  const engine::ClassInfo& ActualFields() const override { return Fields(); }

  FIELDS_OF(SaveDataRequest, InfoBase, category, data)
};

using SaveList = std::vector<std::shared_ptr<InfoBase>>;

struct ResponseBase {
  int code = 0;
  std::string msg;

  FIELDS(ResponseBase, code, msg)
};

// A reply with its payload; null when the reply had none.
template <class T>
struct DataResponse : ResponseBase {
  std::shared_ptr<T> data;

  FIELDS_OF(DataResponse, ResponseBase, data)
};
