#pragma once

#include <memory>
#include <vector>

#include "engine/math/BigInteger.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Animator;
class EffectView;
class Image;
class Slider;
class Text;
class Toggle;
}  // namespace engine
class DialoguePop;
class HeroPickUI;
class PlaceUI;
class UETabButton;
enum class ChestOpenCurrency : int;
struct CollectionData;
struct RewardData;

// The mimic: a chest that gives equipment or companions, and grows with what it is fed.
class ChestPop : public UEPopup {
 public:
  static ChestPop* Instance() { return instance.get(); }  // null while it is closed
  static ChestPop* ShowPop(bool isHeroes);                // on the companions' side
  void Refresh();                                         // after a change of the keys

  // The ways to open it, in the order of the buttons.
  enum Way {
    Free,
    Video,
    OneForJewels,
    ForJewels,
    ForKey,
    HeroVideo,
    HeroOne,
    HeroTen,
    HeroForKey
  };
  void OnClickOpen(int way);
  void OnClickTab(int side);  // 1: companions
  void OnClickAutoExtraction(bool isOn);
  void OnClickMimic();
  void OnClickSkip();
  void OnClickInfo();            // what it gives at which level
  void OnClickBuyKey(int side);  // 1: for companions

  // Several at once; false when it can't be paid, and why is said.
  bool OpenEquipmentByJewel(int times) { return Buy(ForJewels, times, -1); }
  bool OpenEquipmentByMimicKey(int times) { return Buy(ForKey, times, -1); }
  bool OpenHeroBySoulStone(int times, int rateUpHero) { return Buy(HeroTen, times, rateUpHero); }
  bool OpenHeroByHeroesKey(int times, int rateUpHero) { return Buy(HeroForKey, times, rateUpHero); }

  void ShowheroGuide();          // points at the companions' side
  void ShowCollectionCompPop();  // tells of a set that the last draws have raised

  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteShow() override;
  void Tick() override;

  Ref<GameObject> equipLayout, partyLayout, freeBtnOBj, multiButtonObj, adButtonObj, bodyObj,
      skipObj, closeBtnObj, partyTabObj, heroguideObj, dialogueTransform;
  Ref<Text> legendText, lvText, gageText, limitText, adTimeText, adPartyTimeText, jewelCount,
      keyCount, soulStoneCount, heroKeyCount;
  Ref<Slider> gage, limitGage;
  Ref<Toggle> autoExtractionToggle;
  std::vector<Ref<UETabButton>> tabBtns;
  std::vector<Ref<Text>> openTexts;  // by way
  std::vector<Ref<Image>> adImages;
  Ref<PlaceUI> mimicView;
  Ref<RectTransform> mimicRoot;
  Ref<HeroPickUI> heroPickUI;
  Ref<EffectView> openFx;

 private:
  bool Buy(Way way, int times, int rateUpHero);
  static std::vector<std::shared_ptr<RewardData>> Draw(Way way, int times, int rateUpHero);
  void Show(Way way, std::vector<std::shared_ptr<RewardData>> drawn);
  using UEPopup::Show;
  void InitMimic();
  void Play(const char* trigger);
  void PlayDialogue();
  void SetShowing(bool isOn);
  Routine ShowResult();
  Routine ShowLegend();
  Routine ShowRewards();
  void AfterResults(const std::vector<std::shared_ptr<RewardData>>& drawn);

  bool isHeroesSide = false;
  bool isOpening = false;
  std::vector<std::shared_ptr<RewardData>> rewards;
  ChestOpenCurrency chestOpenCurrency{};
  std::shared_ptr<CollectionData> levelupCollection;  // the best set that has risen
  BigInteger attrBefore;
  int mimicType = 0;
  Ref<Animator> mimicAnimator;
  Ref<DialoguePop> dialoguePop;
  static inline Ref<ChestPop> instance;
};
