#pragma once

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class RawImage;
class ScrollRect;
class Text;
}  // namespace engine
class RewardUI;
class YoutubeThumbnailDownloader;
class UETabButton;
struct VideoUrlMetaData;

// A video in the browser, with a reward for whoever comes back ten seconds later.
class VideoPopItem : public Component {
 public:
  void SetData(const VideoUrlMetaData& row);
  const VideoUrlMetaData& Data() const { return *data; }
  void OnClickOpenURL();
  void Awake() override;
  void OnEnable() override;

  Ref<RawImage> thumbnailImage;
  Ref<Text> titleText;
  Ref<RewardUI> rewardUI;
  Ref<GameObject> loadingObj;

 private:
  void OnReturn();

  const VideoUrlMetaData* data = nullptr;
  Ref<YoutubeThumbnailDownloader> loader;
  double showed = 0;  // when its video was opened
};

// The list of videos that pay for being watched, a tab for each type.
class VideoPop : public UEPopup {
 public:
  static VideoPop* ShowPop();
  void OnClickTab(int type);
  void UpdateRedDot();

  std::vector<Ref<UETabButton>> tabBtns;
  std::vector<Ref<GameObject>> redDots;  // by type
  Ref<Text> guideText;
  Ref<ScrollRect> listScrollRect;
  Prefab itemPrefab;

 private:
  std::vector<Ref<VideoPopItem>> items;
};
