#pragma once

#include <vector>

#include "engine/engine.h"
#include "engine/ui/template/Prefab.h"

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

  Ref<SkinUI> skinUI;
  Ref<Text> skinName, level, expText;
  Ref<Slider> expGauge;
  Ref<GameObject> haveNotBg, equipedObj, levelupBtn, levelupDimBtn, equipBtn, unequipBtn,
      equipDimBtn;
  Ref<UISkinStatusList> statList;
  std::vector<Ref<GameObject>> gradeList;  // from grade 1

 private:
  void AskToWear(int skinId);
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

 private:
  Routine Open();
  void UpdateSkinItemList();
  void UpdateSkinTotalStatInfo();
  std::vector<Ref<UISkinItem>> skinItemList;
};
