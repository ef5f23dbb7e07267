/*
 * Runs the tab where a season's spirits are spent on levels. The tab gives its items the same
 * SeasonMode and a place of their own, and that place picks the look, level, rate, cap and auto
 * switch. A purchase takes the price and raises the level in memory at once, then refreshes the
 * whole tab, because the items share one balance. Writing to storage waits: a purchase restarts a
 * short timer, and the save comes when it runs out or the item is disabled.
 */
#include "modes/seasons/SeasonTabContent.h"

#include <cmath>
#include <limits>

#include "data/spec/LanguageManager.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/ElementUI.h"
#include "hud/GameUI.h"
#include "hud/Shown.h"
#include "hud/UserUI.h"
#include "ingame/InGameManager.h"
#include "modes/seasons/FrozenMapManager.h"
#include "rules/GameManager.h"
#include "rules/RewardKinds.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kSaveSeconds = 1;
constexpr int kStep = 100;  // levels to a whole hit or spirit more

// How a stat is shown. With isStepped only the whole part of the total counts; isPercent is read
// for stepped stats alone, since the others are shown as percent anyway.
struct Look {
  LanguageID name;
  bool isStepped;
  bool isPercent;
};
// `type` indexes a table of three, so it must be 0, 1 or 2. Seasons other than Frozen and Spring
// use the forest's table.
const Look& LookOf(GameType season, int type) {
  using enum LanguageID;
  static constexpr Look kForest[] = {
      {STAT_ATK, false, true}, {STAT_FOREST_SOUL_ACQUIRED, false, true}, {STAT_MOVE, false, true}};
  static constexpr Look kFrozen[] = {{STAT_ATK, false, true},
                                     {STAT_FROZEN_SOUL_ACQUIRED, false, true},
                                     {STAT_FROZEN_PRINCESS_HP, false, true}};
  static constexpr Look kSpring[] = {{STAT_SPRING_ATK_SPEED, true, true},
                                     {STAT_SPRING_SUMMON_DURATION, true, false},
                                     {STAT_SPRING_LEAVES_ACQUIRED, false, true}};
  return (season == GameType::Frozen   ? kFrozen
          : season == GameType::Spring ? kSpring
                                       : kForest)[type];
}

std::string Percent(float rate) { return "+" + StringUtil::Percent(rate * 100, "0.#"); }

}  // namespace

void SeasonTabItem::Init(SeasonTabContent* content, const SeasonMode& season, int place) {
  parent = content;
  mode = &season;
  type = place;
  const Look& look = LookOf(mode->type, type);
  LanguageManager::SetText(nameText.get(), look.name);
  iconImage->sprite = mode->levelIcons[type];
  guageSlider->object->SetActive(look.isStepped);
  // The greatest int stands for no cap, and then no maximum is written.
  const int most = mode->MaxLevel(type);
  maxLvText->text = look.isStepped && most < std::numeric_limits<int>::max()
                        ? "(Max." + std::to_string(most) + ")"
                        : "";
  UpdateData();
}

// Refers straight into the hero data, so raising it through this reference changes the player's
// level itself.
int& SeasonTabItem::Level() const { return (*Data().hero).*mode->levels[type]; }

void SeasonTabItem::UpdateData() {
  const Look& look = LookOf(mode->type, type);
  const int level = Level();
  // A rate of 0.01 at level 250 makes a total of 2.5. A plain stat shows +250%, a stepped percent
  // +200%, and a stepped number +2.
  const float rate = mode->LevelRate(type), total = rate * static_cast<float>(level);
  coinLvText->text = LanguageManager::GetLevelText(level);
  if (!look.isStepped)
    valueText->text = Percent(total);
  else if (look.isPercent)
    valueText->text = Percent(std::floor(total));
  else
    valueText->text = "+" + std::to_string(static_cast<int>(total));
  // Rounds up to a full step: level 230 aims at 300, with the gauge at 0.3.
  const int next = (level + kStep - 1) / kStep * kStep;
  guageSlider->value = static_cast<float>(level % kStep) / kStep;
  guageText->text = level == next ? LanguageManager::GetText(LanguageID::COMMON_MAX)
                                  : std::to_string(level) + "/" + std::to_string(next);
  increaseStatText->text = increaseStatDisText->text = Percent(rate);
  coinPriceText->text = coinPriceDisText->text = StringUtil::Grouped(level);
  // The same test as in OnClickStatUp, the price being the level itself; change both together or
  // the button will promise what the click refuses.
  const bool canBuy = (Data().*mode->balance)() >= level && level < mode->MaxLevel(type);
  coinUpBtnObj->SetActive(canBuy);
  coinUpDisBtnObj->SetActive(!canBuy);
  autoToggle->isOn = Preference::LoadPreference(mode->autoLevels[type], false);
}

void SeasonTabItem::OnClickStatUp() {
  auto* sound = SoundManager::Instance();
  int& level = Level();
  // Tested again because the button shows the state of the last UpdateData, and the balance may
  // have changed since.
  if ((Data().*mode->balance)() < level || level >= mode->MaxLevel(type)) {
    if (sound) sound->PlaySFX(SoundFX::sfx_cancel);
    return;
  }
  if (sound) sound->PlaySFX(SoundFX::sfx_upgrade);
  (Data().*mode->use)(level, CurrencyLocation::UPGRADE);
  // Raised after paying, because `level` is also the price: going from 40 to 41 costs 40.
  ++level;
  // Another click starts the second again, so a quick series of clicks ends in one save.
  saveTime = kSaveSeconds;
  // A game under way takes the new level at once. The cast gives null outside the frozen valley,
  // so the tower's health is updated there alone.
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    if (auto* valley = dynamic_cast<FrozenMapManager*>(game->mapManager.get()))
      valley->UpdateForestTowerHp();
  }
  if (auto* user = UserUI::Instance()) user->Refresh();
  if (parent) parent->Refresh();
  iconImage->Get<STweenScale>()->Begin();
  // Takes the first idle effect, so quick clicks can overlap; when all are playing, none is
  // started.
  for (auto& effect : coinFxList)
    if (effect && !effect->Playing()) return effect->Play();
}

void SeasonTabItem::OnClickAuto(bool isOn) {
  PlayClick();
  Preference::SavePreference(mode->autoLevels[type], isOn);
}

void SeasonTabItem::Tick() {
  // The time is taken off only while a save is waiting. It is unscaled, so a slowed or halted game
  // clock doesn't hold the save back.
  if (saveTime <= 0 || (saveTime -= Clock::unscaledDelta) > 0) return;
  Save();
  GameManager::RefreshUI();
}

void SeasonTabItem::OnDisable() {
  // An item that is disabled gets no more ticks to finish its timer, so it saves now, provided the
  // DataManager still exists.
  if (saveTime > 0 && DataManager::Instance()) Save();
}

void SeasonTabItem::Save() {
  saveTime = 0;
  Data().SaveData(DataType::User | DataType::Hero | DataType::Quest);
}

void SeasonTabContent::Init() {
  const SeasonMode& mode = SeasonMode::Of(season);
  LanguageManager::SetText(titleText.get(), mode.title);
  spiritImage->sprite = RewardKind::Icon({mode.spirit, 0, 1});
  // The order of `items` matters, as the index becomes the place in the mode's levels, icons and
  // switches.
  for (size_t i = 0; i < items.size(); ++i) items[i]->Init(this, mode, int(i));
  curSpritText->text = StringUtil::Grouped((Data().*mode.balance)());
}

void SeasonTabContent::Refresh() {
  // A hidden tab skips the work; OnShow refreshes it when it opens.
  if (!object->ActiveSelf()) return;
  curSpritText->text = StringUtil::Grouped((Data().*SeasonMode::Of(season).balance)());
  for (auto& item : items) item->UpdateData();
}

void SeasonTabContent::OnShow() {
  Refresh();
  PlaceElement(true);
}
void SeasonTabContent::OnHide() { PlaceElement(false); }

// Concerns the spring alone. OnShow and OnHide call it as a pair, so the numbers moved on opening
// are released on closing.
void SeasonTabContent::PlaceElement(bool isOn) const {
  auto* ui = GameUI::Instance();
  if (season == GameType::Spring && ui && ui->elementUI)
    ui->elementUI->ChangeUIPosition(elementTransform->Position(), isOn);
}

UI_CLASS(SeasonTabItem, Component) {
  BIND_FIELDS(iconImage, nameText, coinLvText, valueText, coinPriceText, coinPriceDisText,
              increaseStatText, increaseStatDisText, guageText, maxLvText, guageSlider,
              coinUpBtnObj, coinUpDisBtnObj, autoToggle, coinFxList)
  BIND_HANDLERS(OnClickStatUp, OnClickAuto)
}
UI_CLASS(SeasonTabContent, TabContent) {
  BIND_FIELDS(season, titleText, curSpritText, spiritImage, elementTransform, items)
}
