#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/json/Enum.h"

namespace engine {
struct Picture;
class Texture;
}  // namespace engine

// The names are those of the cache's folders.
ENUM(ImageType, int, COMMON, PATCH, TIP, ICON, BANNER, POPUP)

// Pictures from the web, each fetched once and then kept in the data folder.
struct ImageCache {
  using OnLoad = std::function<void(std::shared_ptr<engine::Texture>, const std::string& url)>;
  using OnPicture = std::function<void(const std::optional<engine::Picture>&)>;

  // At once when it is kept, later when it comes from the web; null when there is none.
  static void LoadSprite(ImageType type, const std::string& imageURL, OnLoad onLoadComplete);

  static std::optional<engine::Picture> LoadTexture2DFromFile(ImageType type,
                                                              const std::string& imageURL);
  static void LoadTexture2DFromWEB(const std::string& imageURL, OnPicture onLoadComplete);
  static void SaveTexture(const engine::Picture& picture, ImageType type,
                          const std::string& imageURL);

  // Within the data folder.
  static std::string GetFileNameFromURL(const std::string& imageURL);
  static std::string GetDirectoryPathByType(ImageType type);
  static std::string GetFileFullPath(const std::string& directory, const std::string& fileName);
  static std::string GetFilePath(ImageType type, const std::string& imageURL) {
    return GetFileFullPath(GetDirectoryPathByType(type), GetFileNameFromURL(imageURL));
  }
};
