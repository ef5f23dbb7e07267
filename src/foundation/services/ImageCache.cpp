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
std::string ImageCache::GetFilePath(ImageType type, const std::string& imageURL) {
  constexpr std::string_view kBuiltIn = "http://127.0.0.1:";
  const std::size_t from = imageURL.starts_with(kBuiltIn) ? imageURL.find('/', kBuiltIn.size()) : 0;
  const std::string address = from == imageURL.npos ? imageURL : imageURL.substr(from);
  char name[32];
  std::snprintf(name, sizeof name, "%016zx.png", std::hash<std::string>()(address));
  return std::string(EnumName(type)) + "/" + name;
}

void ImageCache::LoadSprite(ImageType type, const std::string& imageURL, OnLoad onLoadComplete) {
  std::string path = GetFilePath(type, imageURL);
  if (auto bytes = Files::Read(path)) {
    if (auto picture = Picture::Decode(*bytes)) {
      onLoadComplete(std::make_shared<Texture>(*picture), imageURL);
      return;
    }
    Files::Remove(path);
  }
  Http::Get(imageURL, [path, imageURL, onLoadComplete](const HttpReply& reply) {
    auto picture = reply.Ok() ? Picture::Decode(reply.body) : std::nullopt;
    if (!picture) {
      LogError("no picture from " + imageURL + ": " +
               (reply.error.empty() ? "status " + std::to_string(reply.status) : reply.error));
      onLoadComplete(nullptr, imageURL);
      return;
    }
    Files::Write(path, picture->EncodePng());
    onLoadComplete(std::make_shared<Texture>(*picture), imageURL);
  });
}
