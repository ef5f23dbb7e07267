#pragma once

#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Slider;
class Text;
class Toggle;
}  // namespace engine
class UETabButton;
struct CollectionData;
struct RewardData;

// The mimic: a chest that gives equipment or companions, and grows with what it is fed.
class ChestPop : public UEPopup {
 public:
  static ChestPop* Instance() { return instance.get(); }  // null while it is closed
  static ChestPop* ShowPop(bool isHeroes);                // on the companions' side
  void Refresh();                                         // after a change of the keys

  // The ways to open it, in the order of the buttons.
  enum Way { Free, Video, OneForJewels, ForJewels, ForKey, HeroVideo, HeroOne, HeroTen, HeroForKey };
  void OnClickOpen(int way);
  void OnClickTab(int side);  // 1: companions
  void OnClickAutoExtraction(bool isOn);

  void Tick() override;

  Ref<GameObject> equipLayout, partyLayout, freeBtnOBj, multiButtonObj, chestObj, partyTabObj;
  Ref<Text> lvText, gageText, limitText, adTimeText, adPartyTimeText, jewelCount, keyCount,
      soulStoneCount, heroKeyCount;
  Ref<Slider> gage, limitGage;
  Ref<Toggle> autoExtractionToggle;
  std::vector<Ref<UETabButton>> tabBtns;
  std::vector<Ref<Text>> openTexts;  // by way
  Ref<EffectView> openFx;

 private:
  void Open(Way way);
  Routine ShowRewards(std::vector<std::shared_ptr<RewardData>> rewards);

  bool isHeroesSide = false;
  bool isOpening = false;
  std::shared_ptr<CollectionData> risenSet;  // by a draw that went straight into the book
  static inline Ref<ChestPop> instance;
};
