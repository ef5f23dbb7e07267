/*
 * Serves a picture from its type's folder if it is there, and otherwise downloads it, stores it as
 * PNG and hands it on as a texture. LoadSprite joins the steps. The file path depends only on the
 * type and the address, so loading and saving must be given the same pair to meet at the same
 * file.
 */
#include "foundation/services/ImageCache.h"

#include <functional>

#include "engine/app/Log.h"
#include "engine/net/Http.h"
#include "engine/render/Gpu.h"
#include "engine/render/Picture.h"
#include "engine/storage/Files.h"

using namespace engine;

// Addresses on different servers may end in the same name, so the whole one counts. Only the
// built-in server has another port at each start.
std::string ImageCache::GetFileNameFromURL(const std::string& imageURL) {
  constexpr std::string_view kBuiltIn = "http://127.0.0.1:";
  // For the built-in server the name is made from the part after the port, beginning with its
  // slash, such as "/a/b.png". Without such a slash the whole address is used.
  const std::size_t from = imageURL.starts_with(kBuiltIn) ? imageURL.find('/', kBuiltIn.size()) : 0;
  const std::string address = from == imageURL.npos ? imageURL : imageURL.substr(from);
  // 16 hex digits, ".png" and the closing zero take 21 bytes.
  char name[32];
  std::snprintf(name, sizeof name, "%016zx.png", std::hash<std::string>()(address));
  return name;
}

std::string ImageCache::GetDirectoryPathByType(ImageType type) {
  return std::string(EnumName(type));
}

std::string ImageCache::GetFileFullPath(const std::string& directory, const std::string& fileName) {
  return directory + "/" + fileName;
}

std::optional<Picture> ImageCache::LoadTexture2DFromFile(ImageType type,
                                                         const std::string& imageURL) {
  const std::string path = GetFilePath(type, imageURL);
  const auto bytes = Files::Read(path);
  if (!bytes) return std::nullopt;
  auto picture = Picture::Decode(*bytes);
  // An unreadable file would fail at each load. With it gone, LoadSprite fetches the picture
  // again.
  if (!picture) Files::Remove(path);
  return picture;
}

// The callback gets nullopt both for a failed request and for a body that is no picture.
void ImageCache::LoadTexture2DFromWEB(const std::string& imageURL, OnPicture onLoadComplete) {
  Http::Get(imageURL, [imageURL, onLoadComplete](const HttpReply& reply) {
    const auto picture = reply.Ok() ? Picture::Decode(reply.body) : std::nullopt;
    if (!picture)
      LogError("no picture from " + imageURL + ": " +
               (reply.error.empty() ? "status " + std::to_string(reply.status) : reply.error));
    onLoadComplete(picture);
  });
}

void ImageCache::SaveTexture(const Picture& picture, ImageType type, const std::string& imageURL) {
  // Encoded anew whatever format came, which fits the ".png" of the name.
  Files::Write(GetFilePath(type, imageURL), picture.EncodePng());
}

void ImageCache::LoadSprite(ImageType type, const std::string& imageURL, OnLoad onLoadComplete) {
  if (const auto kept = LoadTexture2DFromFile(type, imageURL))
    return onLoadComplete(std::make_shared<Texture>(*kept), imageURL);
  LoadTexture2DFromWEB(imageURL, [type, imageURL, onLoadComplete](const auto& picture) {
    // Nothing is stored on failure, so the next call tries the web again.
    if (!picture) return onLoadComplete(nullptr, imageURL);
    SaveTexture(*picture, type, imageURL);
    onLoadComplete(std::make_shared<Texture>(*picture), imageURL);
  });
}
