#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "dialogs/growth/RewardsPop.h"

namespace engine {
class Image;
class Toggle;
}  // namespace engine

// What a draw was paid with.
ENUM(ChestOpenCurrency, int, AD, JEWEL, MIMIC_KEY, SOUL_STONE, HEROES_KEY)

// What a paid draw gave, the best last, with ways to draw again many times at once.
class DrawResultPop : public RewardListPop {
 public:
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteShow() override;
  void OnClickOpenAgain(int index);  // from 0

  Ref<GameObject> closeBtnObj, currentObj;
  Ref<RectTransform> listRoom;
  Ref<Text> currentText;
  Ref<Image> currentImage;
  std::vector<Ref<GameObject>> openBtns;
  std::vector<Ref<Text>> openMsgTexts, openCountTexts;
  std::vector<Ref<Image>> openImages;

 protected:
  void Open(std::vector<std::shared_ptr<RewardData>> rewards, ChestOpenCurrency currency);
  virtual bool IsHeld() const { return false; }  // the reveal waits

  ChestOpenCurrency openCurrency{};

 private:
  Routine Reveal();
  void UpdateButtons();

  std::vector<std::shared_ptr<RewardData>> rewards;
};

class EquipmentRewardsPop : public DrawResultPop {
 public:
  static EquipmentRewardsPop* ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards,
                                      ChestOpenCurrency openCurrency);
  // Single legendary items, the best first; then what isn't equipment; then the rest, summed up.
  static std::vector<std::shared_ptr<RewardData>> Sorted(
      const std::vector<std::shared_ptr<RewardData>>& drawn);

  void OnClickClose() override;
  void OnToggleAutoExtraction(bool isOn);
  Ref<Toggle> autoExtractionToggle;
};

class HeroesRewardsPop : public DrawResultPop {
 public:
  // Held back until ShowItem() when `waitShowItem`.
  static HeroesRewardsPop* ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards,
                                   ChestOpenCurrency openCurrency, bool waitShowItem);
  // The common ones summed up, then the legendary ones as they were drawn, then jewels.
  static std::vector<std::shared_ptr<RewardData>> Sorted(
      const std::vector<std::shared_ptr<RewardData>>& drawn);

  void ShowItem() { waitShowItem = false; }
  void OnCompleteHide() override;

 protected:
  bool IsHeld() const override { return waitShowItem; }
  bool IsCovered(const RewardData& reward) const override;

 private:
  bool waitShowItem = false;
};
