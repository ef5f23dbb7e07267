#pragma once

#include "engine/engine.h"
#include "foundation/services/ImageCache.h"

namespace engine {
class Image;
}

// Shows a picture from the web, and a sign of loading until it is there.
class ImageCacheUI : public Component {
 public:
  ImageType type = ImageType::COMMON;
  std::string url;
  Ref<Image> image;  // the one on the same object when it is empty
  Ref<GameObject> loadingObj;

  void Awake() override;
};
