#pragma once

#include "engine/engine.h"

namespace engine {
class RawImage;
class Text;
}  // namespace engine

// Puts a video's picture and title onto a cell: those of the video service, or of any other page
// that is a picture with a title.
class YoutubeThumbnailDownloader : public Component {
 public:
  void Load(const std::string& address);
  bool Loaded() const { return _loaded; }
  // The id in any form of a video's address; empty for all others.
  static std::string VideoId(const std::string& address);
  static bool IsVideoUnavailable(const std::string& page);
  static std::string TitleOf(const std::string& page);
  static std::string TitleOfInfo(const std::string& form);  // of a video that asks for a login

  Ref<RawImage> thumbnailImage;
  Ref<Text> titleText;
  Ref<GameObject> loadingObj;

 private:
  void LoadThumbnail(const std::string& address);
  void LoadTitle(const std::string& address, const std::string& id);
  void LoadInfo(const std::string& id);

  bool _loaded = false;
};
