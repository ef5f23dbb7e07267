#pragma once

#include <memory>
#include <vector>

#include "engine/math/BigInteger.h"
#include "tabs/TabContent.h"

namespace engine {
class EffectView;
class Image;
class Slider;
class Text;
}  // namespace engine
class HeroesUI;
class RewardUI;
struct HeroesData;

// A companion's own skill at one level.
class HeroesSkillItem : public Component {
 public:
  void SetData(const HeroesData& companion);

  Ref<Image> iconImage;
  Ref<Text> titleText, descText, lvText;
};

// One companion: the next star and the next level of the skill, beside what there is now.
class PartyDetailHeroes : public TabContent {
 public:
  void Show(const std::shared_ptr<HeroesData>& companion);
  void Refresh() override;
  void OnClickStarUp();
  void OnClickLevelUp();
  void OnClickClose() override;

  // Of the next level: every tenth costs jewels and brings soul stones.
  struct LevelPrice {
    bool isJewel;
    int64_t amount;
  };
  static LevelPrice PriceOf(int leaderLevel);
  static int MostLevels(int stars);

  Ref<Text> nameText, descNameText, gageText, starMultiText, nextStarMultiText, descText,
      nextDescText, atkText, nextAtkText, enhancePrice, enhanceDimmedPrice, enhanceProbabilityText,
      upgradeBtnPrice, upgradeDimmedBtnPrice;
  Ref<Image> atkImage, enhanceCurrency, enhanceDimmedCurrency, upgradeCurrency,
      upgradeDimmedCurrency;
  Ref<GameObject> nextDimmedObj, enhanceBtn, enhanceDimmedBtn, upgradeBtnObj, upgradeDimmedBtnObj,
      sliderObj;
  Ref<Slider> expGageImage, rewardSlider;
  std::vector<Ref<Text>> progressTexts;
  Ref<HeroesUI> heroesUI;
  Ref<HeroesSkillItem> curSkillItem, nextSkillItem;
  Ref<RewardUI> skillRewardUI;
  Ref<EffectView> enhanceFailFX;

 private:
  void UpdateStar();
  void UpdateSkill();
  void RaiseLevel(const LevelPrice& price, const BigInteger& coins);

  std::shared_ptr<HeroesData> data;
  BigInteger attr;
};
