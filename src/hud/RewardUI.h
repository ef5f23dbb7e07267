#pragma once

#include <memory>
#include <string>

#include "engine/engine.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class HeroesUI;
struct DropItemData;
struct RewardData;

// A reward as one cell: its picture on the tile of its grade, its name and amount. Which picture
// and amount belong to a kind stands in RewardKinds. A template may leave any part out.
class RewardUI : public Component {
 public:
  virtual void SetData(std::shared_ptr<RewardData> reward);  // null hides the cell
  const std::shared_ptr<RewardData>& Data() const { return data; }

  void OnClickInfo();  // explains the reward

  Ref<Image> tileImage, iconImage;
  Ref<Text> nameText, valueText;
  Ref<GameObject> collectLegendObj;  // it goes into the collection by itself
  Ref<GameObject> skinBonusObj;
  Ref<HeroesUI> heroesUI;  // in place of the picture of one who is complete

 protected:
  void Draw(const RewardData& reward, const std::string& amount);

 private:
  std::shared_ptr<RewardData> data;
};

// The same for what may drop, with its chance.
class DropItemUI : public RewardUI {
 public:
  using RewardUI::SetData;
  virtual void SetData(const DropItemData& drop, bool isDropedByBoss);

  Ref<GameObject> probabilityObj, bossObj;
  Ref<Text> probabilityText;
};
