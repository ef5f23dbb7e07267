/*
 * Asks ImageCache for a sprite as the component wakes, and swaps the loading sign for it when it
 * comes.
 */
#include "foundation/ui/ImageCacheUI.h"

#include "engine/ui/ui.h"

void ImageCacheUI::Awake() {
  if (!image) image = object->Get<Image>();
  if (loadingObj) loadingObj->SetActive(true);
  if (!image) return;
  image->SetEnabled(false);
  ImageCache::LoadSprite(type, url, Guard(this, [this](auto picture, const std::string&) {
                           // Without a picture the sign stays up and the image stays disabled.
                           if (!picture || !image) return;
                           if (loadingObj) loadingObj->SetActive(false);
                           image->picture = std::move(picture);
                           image->SetEnabled(true);
                         }));
}

UI_CLASS(ImageCacheUI, Component) { BIND_FIELDS(type, url, image, loadingObj) }
