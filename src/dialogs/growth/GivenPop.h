#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
struct EquipmentData;
struct RewardData;

// One line of what was given.
class GivenPopItem : public Component {
 public:
  Ref<Image> bgImage, iconImage;
  Ref<Text> nameText;
};

// Lists what the player was given, by name; closes by itself where it is asked to.
class GivenPop : public UEPopup {
 public:
  struct Line {
    std::string icon, tile, name;
  };
  static GivenPop* ShowPop(const std::vector<Line>& lines, bool useAutoClose);

  Ref<GameObject> listParent, gageObj;
  Prefab itemPrefab;
};

struct MasteryRewardPop {  // the rewards' keys are masteries
  static GivenPop* ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards,
                           bool useAutoClose);
};
struct RuneRewardPop {  // the rewards' keys are runes
  static GivenPop* ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards,
                           bool useAutoClose);
};
struct RewardInfoPop {
  static GivenPop* ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards);
};
struct EquipRewardPop {
  static GivenPop* ShowPop(const std::vector<std::shared_ptr<EquipmentData>>& rewards,
                           bool useAutoClose);
};
