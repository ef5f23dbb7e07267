#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/json/Json.h"

namespace Orvelle::AssetManagement {

// The settings of the services, which the program brings along: content/services/NAME.json. They
// are there at once, so both callbacks run inside the call.
class ResourcesAssetManager {
 public:
  template <class T>
  void LoadAsset(const std::string& name, const std::function<void(float)>& progressCallback,
                 const std::function<void(std::shared_ptr<T>)>& completeCallback) const {
    const std::string text = Read(name);
    auto asset = std::make_shared<T>();
    if (progressCallback) progressCallback(1);
    if (text.empty() || engine::FromJson(text, *asset)) asset = Missing(name);
    if (completeCallback) completeCallback(asset);
  }

 private:
  static std::string Read(const std::string& name);
  static std::nullptr_t Missing(const std::string& name);
};

}  // namespace Orvelle::AssetManagement
