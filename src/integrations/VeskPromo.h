#pragma once

#include <string>

#include "engine/engine.h"
#include "foundation/services/ImageCache.h"

// Shows another game of the maker's in the picture that it stands on, hidden while there is none.
class VeskPromo : public Component {
 public:
  void Awake() override;
  void Start() override;
  void OnClick();

  ImageType adType = ImageType::ICON;  // ICON, BANNER or POPUP
  bool useSetNativeSize = true;

 private:
  void LoadImage(const std::string& url);
  std::string clickUrl_;
};
