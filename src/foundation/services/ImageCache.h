#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/json/Enum.h"

namespace engine {
class Texture;
}

// The names are those of the cache's folders.
ENUM(ImageType, int, COMMON, PATCH, TIP, ICON, BANNER, POPUP)

// Pictures from the web, each fetched once and then kept in the data folder.
struct ImageCache {
  using OnLoad = std::function<void(std::shared_ptr<engine::Texture>, const std::string& url)>;

  // At once when it is kept, later when it comes from the web; null when there is none.
  static void LoadSprite(ImageType type, const std::string& imageURL, OnLoad onLoadComplete);
  static std::string GetFilePath(ImageType type, const std::string& imageURL);
};
