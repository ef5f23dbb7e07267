#pragma once

#include <vector>

#include "data/spec/Kinds.h"
#include "tabs/TabContent.h"

namespace engine {
class EffectView;
class Image;
class Slider;
class Text;
class Toggle;
}  // namespace engine
class SeasonTabContent;
struct SeasonMode;

// One of the three things that a season's spirits make stronger. A level costs what it stands at.
class SeasonTabItem : public Component {
 public:
  void Init(SeasonTabContent* parent, const SeasonMode& season, int place);
  void UpdateData();
  void OnClickStatUp();
  void OnClickAuto(bool isOn);  // levels by itself as spirits come in
  void Tick() override;
  void OnDisable() override;  // what waits to be saved is saved now

  Ref<Image> iconImage;
  Ref<Text> nameText, coinLvText, valueText, coinPriceText, coinPriceDisText, increaseStatText,
      increaseStatDisText, guageText, maxLvText;
  Ref<Slider> guageSlider;  // to the next whole step, where only those count
  Ref<GameObject> coinUpBtnObj, coinUpDisBtnObj;
  Ref<Toggle> autoToggle;
  std::vector<Ref<EffectView>> coinFxList;

 private:
  int& Level() const;
  void Save();

  Ref<SeasonTabContent> parent;
  const SeasonMode* mode = nullptr;
  int type = 0;
  float saveTime = 0;
};

// The tab of a season, there while its mode runs.
class SeasonTabContent : public TabContent {
 public:
  void Init() override;
  void Refresh() override;
  void OnShow() override;
  void OnHide() override;

  GameType season = GameType::Forest;
  Ref<Text> titleText, curSpritText;
  Ref<Image> spiritImage;
  Ref<GameObject> elementTransform;  // where the spirits' numbers stand while it is open
  std::vector<Ref<SeasonTabItem>> items;

 private:
  void PlaceElement(bool isOn) const;
};
