#pragma once

#include "dialogs/growth/RewardsPop.h"

namespace engine {
class Image;
}

// A box that shakes and then gives, one thing after the other. It pays nothing.
class BoxOpenPop : public RewardListPop {
 public:
  static BoxOpenPop* ShowPop(int chestID, std::vector<std::shared_ptr<RewardData>> rewards);
  void OnCompleteShow() override;

  Ref<Image> boxImage;
  Ref<GameObject> btnObj;  // at the end

 private:
  Routine Open();

  std::vector<std::shared_ptr<RewardData>> rewards;
};
