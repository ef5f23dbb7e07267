#pragma once

#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
}
struct RaidEndInfoData;

// What a run against a dragon came to. Back to the raids from here.
class RaidResultPop : public UEPopup {
 public:
  static RaidResultPop* ShowPop(std::shared_ptr<RaidEndInfoData> data);
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteHide() override;

  Ref<GameObject> clearObj, failObj, loadingObj;
  std::vector<Ref<Text>> tryTextList;  // one for each run
  Ref<Text> totalDamageText, bossHp, bossNameText, bossKillText, tryCountText;
  Ref<Image> titleIamge;  // the dragon

 private:
  void Init(const RaidEndInfoData& raid);

  bool opensLobby = false;
};
