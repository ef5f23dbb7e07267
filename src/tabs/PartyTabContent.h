#pragma once

#include <memory>
#include <vector>

#include "engine/math/BigInteger.h"
#include "engine/ui/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class EffectView;
class Image;
class ScrollRect;
class Text;
}  // namespace engine
class HeroesItem;
class UEListContainer;
class UETabButton;
struct HeroesData;

// The companions: who comes along, in five presets, their stars and their skills' levels.
class PartyTabContent : public TabContent {
 public:
  static inline int defaultSelectedHeroId = 0;  // looked at when the tab opens next

  void Init() override;
  void Refresh() override;
  void ShowHide(bool isOn) override;
  void SetSelectedItem(const std::shared_ptr<HeroesData>& companion);
  void OnClickSlot(int preset);  // from 1
  void OnClickEquip();           // into a free place, or into the one that is pressed next
  void OnClickUnEquip();
  void OnClickStarUp();
  void OnClickLevelUp();
  void OnClickHeroesMimic();

  // Of the next level: every tenth costs jewels and brings soul stones.
  struct LevelPrice {
    bool isJewel;
    int64_t amount;
  };
  static LevelPrice PriceOf(int leaderLevel);
  static int MostLevels(const HeroesData& companion);

  Ref<HeroesItem> selectedItem;
  Ref<Text> nameText, atkText, skillNameText, skillText, oddsText, starPriceText, starPriceDimText,
      levelText, levelPriceText, levelPriceDimText;
  Ref<Image> starCurrency, starCurrencyDim, levelCurrency, levelCurrencyDim;
  Ref<GameObject> equipBtn, unEquipBtn, dimmedBtn, starBtn, starDimBtn, levelBtn, levelDimBtn,
      chooseObj;
  std::vector<Ref<UETabButton>> slotBtns;
  std::vector<Ref<HeroesItem>> slotSelectItems;  // the last: from a mastery
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<EffectView> successFx, failFx;

 private:
  void UpdateData();
  void UpdateButtons();
  void OnSelectPlace(int place);
  void Place(int place);
  void Apply();
  void RaiseLevel(const LevelPrice& price, const BigInteger& coins);

  std::vector<std::shared_ptr<HeroesData>> heroes;
  std::shared_ptr<HeroesData> selectedData;
  BigInteger attr;
  bool isChoosingPlace = false;
};
