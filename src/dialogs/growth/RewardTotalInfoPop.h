#pragma once

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
}
struct RewardInfoMetaData;

// One kind of what the player holds.
class RewardInfoPopItem : public Component {
 public:
  void Init(const RewardInfoMetaData& row);

  Ref<Image> iconImage;
  Ref<Text> nameText, valueText;
};

// All that the player holds but doesn't see on the main screen.
class RewardTotalInfoPop : public UEPopup {
 public:
  static RewardTotalInfoPop* ShowPop();

  Ref<GameObject> content;
  Prefab itemPrefab;
};
