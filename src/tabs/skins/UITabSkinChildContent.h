#pragma once

#include <vector>

#include "engine/engine.h"
#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine
class SkinUI;
class UISkinStatusList;
struct SkinMetaData;

// A skin with its figure, its level and what it gives.
class UISkinItem : public Component {
 public:
  void SetData(const SkinMetaData* skin);
  void UpdateUI();
  void OnClickLevelUp();
  void OnClickEquip();
  void OnClickUnequip();
  void OnClickInfo();

  Event<const SkinMetaData&> onInfo;  // the player wants to know more

  Ref<SkinUI> skinUI;
  Ref<Text> skinName, level, expText;
  Ref<Slider> expGauge;
  Ref<GameObject> haveNotBg, equipedObj, levelupBtn, levelupDimBtn, equipBtn, unequipBtn,
      equipDimBtn;
  Ref<UISkinStatusList> statList;
  std::vector<Ref<GameObject>> gradeList;  // from grade 1

 private:
  const SkinMetaData* skinMetaData = nullptr;
};

// All that there is to say of one skin, over the list.
class UISkinInfo : public TabContent {
 public:
  void Start() override;
  void Show(const SkinMetaData& row);
  void UpdateUI();
  void OnChangedSkin();
  void OnClickLevelUp();
  void OnClickEquip();
  void OnClickUnequip();
  void OnClickClose() override;

  Ref<SkinUI> skinUI;
  Ref<Text> skinName, level, desc;
  Ref<UISkinStatusList> skinList;
  Ref<GameObject> levelupBtn, equipBtn, unquipBtn;

 private:
  const SkinMetaData* skinMetaData = nullptr;
};

// All skins, and what the owned ones give together.
class UITabSkinChildContent : public Component {
 public:
  void Start() override;
  void OnEnable() override { StartRoutine(Open()); }
  void OnChangedSkin();

  Ref<GameObject> scrollContent, noSkinBonusMsg;
  Prefab itemPrefab;
  Ref<UISkinStatusList> statList;
  Ref<UISkinInfo> skinInfo;

 private:
  Routine Open();
  void UpdateSkinItemList();
  void UpdateSkinTotalStatInfo();
  std::vector<Ref<UISkinItem>> skinItemList;
};
