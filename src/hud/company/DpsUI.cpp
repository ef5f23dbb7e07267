/*
 * Measures the damage of the party and ranks its members by it. While the meter runs, Awake's
 * listener sorts hits by the kind of attacker, and Accumulate adds damage to the matching row and
 * to the total. About once a second Tick works out the averages, sorts the rows and has each
 * redraw its share. Reset deals the rows out anew; the first heroesCount of dpsItems are those in
 * use, and sorting and counting keep to them.
 */
#include "hud/company/DpsUI.h"

#include <algorithm>

#include "battle/Character.h"
#include "data/ImageManager.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/ColorUtil.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"
#include "tabs/TabContent.h"

namespace {

constexpr int kMeterStage = 99;
constexpr float kTickSeconds = 1, kBarSpeed = 0.4f;

// There it counts for the score.
bool IsLocked() {
  const auto* game = InGameManager::Instance();
  if (!game || !game->mode.isMeasured) return false;
  // Asking also tells the player, so this is only for answering a press.
  ToastPop::ShowPop(LanguageID::MSG_NOT_AVAILABLE_CONTENT);
  return true;
}

std::string Seconds(int count) {
  return "(" + std::to_string(count) + LanguageManager::GetSecText() + ")";
}

}  // namespace

// A row may pass to another fighter at a reset, so damage, share, bar and text of the last one are
// cleared here.
void DpsItem::SetIcon(int newIndex, const std::string& icon) {
  index = newIndex;
  if (iconImage) iconImage->sprite = icon;
  slider->value = 0;
  rate = velocity = 0;
  text->text.clear();
  accDamage = 0;
}

// The hero's row gets index 0, the spring's 1, and the others the id of their data. Accumulate
// finds a row by this number alone.
void DpsItem::SetData() {
  const auto* images = ImageManager::Instance();
  SetIcon(0, images ? images->GetSkinIcon(Data().GetCurrentSkin()) : "");
}
void DpsItem::SetSpringData() {
  const auto* images = ImageManager::Instance();
  SetIcon(1, images ? images->GetFairyIcon(0) : "");
}
void DpsItem::SetData(const HeroesMetaData& data) {
  const auto* images = ImageManager::Instance();
  SetIcon(data.id, images ? images->GetHeroesIcon(data.id) : "");
}

// With 300 of 1200 in total after 10 ticks, the rate is 0.25 and the number shown 30. A row
// without damage keeps its empty text. The tick count must be at least 1, which Tick ensures by
// counting first.
void DpsItem::UpdateData(const BigInteger& totalDamage, int tickCount) {
  if (accDamage == 0 || totalDamage == 0) return;
  rate = NumberUtil::BigIntDivideByFloat(accDamage, totalDamage);
  displayDamage = accDamage / tickCount;
  text->text = StringUtil::Format("{0} ({1})", StringUtil::BigIntToShortString(displayDamage),
                                  StringUtil::Percent(rate * 100, "0.#"));
  if (sliderImage) sliderImage->color = ColorUtil::GetDpsUIColor(object->SiblingIndex());
}

void DpsItem::Tick() {
  // The bar is full at half of the total damage: a share of 0.25 fills it halfway, and from 0.5 on
  // it stays full.
  slider->value =
      SmoothDamp(slider->value, std::min(rate * 2, 1.0f), velocity, kBarSpeed, Clock::delta);
}

void DpsUI::Awake() {
  // The rows belong to the old party, so the measurement starts over; a stopped meter needs
  // nothing, as starting it resets it anyway.
  Battle::PartyChanged.Add(this, [this] {
    if (isRunning) Reset();
  });
  Battle::Dealt.Add(this, [this](const DamageData& hit, const BigInteger& amount) {
    if (!isRunning) return;
    switch (hit.attacker->GetCharacterType()) {
      case CharacterType::HEROES:
        return AccHeroesDamage(hit.attacker->GetMetaDataIndex(), amount);
      case CharacterType::HERO:
        return AccHeroDamage(amount);
      case CharacterType::SPIRIT_SPRING:
        return AccSpiritSpringDamage(amount);
      // Damage from other kinds of attackers is not counted.
      default:
        return;
    }
  });
}

void DpsUI::Refresh() {
  const bool open = Data().user->GetCheckBestStage() >= kMeterStage;
  SetShown(dpsOnOffBtn, open);
  SetShown(mainBtn, open);
}

void DpsUI::ShowTotal() {
  totalDamageText->text = StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_TOTAL_DPS),
                                             StringUtil::BigIntToShortString(totalDps));
}

void DpsUI::Reset() {
  ShowTotal();
  checkTimeText->text = Seconds(0);
  heroesCount = checkCount = 0;
  totalHeroesDamage = 0;
  accTime = 0;
  // Hands out the next free row and switches it on, or gives null when there are no more; those
  // who come later then go without. The calls below set the order: hero, spring, then the heroes
  // of the current list.
  const auto next = [this]() -> DpsItem* {
    if (heroesCount >= int(dpsItems.size())) return nullptr;
    auto* item = dpsItems[size_t(heroesCount++)].get();
    item->object->SetActive(true);
    return item;
  };
  if (auto* item = next()) item->SetData();
  const auto* game = InGameManager::Instance();
  if (game && game->mode.hasSpirits)
    if (auto* item = next()) item->SetSpringData();
  for (const int id : Data().GetCurrentHeroesList()) {
    // An id of 0 stands for no hero, and it takes no row, nor does an id without data.
    const auto* row = id ? SpecDataManager::Instance()->GetHeroesMetaData(id) : nullptr;
    if (!row) continue;
    if (auto* item = next()) item->SetData(*row);
  }
  // Those not in use must not rise in the order by what they did before.
  for (size_t i = size_t(heroesCount); i < dpsItems.size(); ++i) {
    dpsItems[i]->ResetDamage();
    dpsItems[i]->object->SetActive(false);
  }
}

// Starting and stopping both clear the figures, so a stopped meter cannot be resumed. Starting
// also unfolds the content.
void DpsUI::PlayDpsCheck(bool isOn) {
  if (isOn) HideContent(false);
  isRunning = isOn;
  SetShown(onObj, isOn);
  SetShown(offObj, !isOn);
  SetShown(dpsChecker, isOn);
  Reset();
}

void DpsUI::HideContent(bool hide) {
  isHide = hide;
  SetShown(mainUI, !isHide);
  SetShown(stopBtn, !isHide);
  SetShown(startBtn, isHide);
}

void DpsUI::Accumulate(int index, const BigInteger& damage) {
  if (!isRunning) return;
  for (int i = 0; i < heroesCount; ++i) {
    auto& item = *dpsItems[size_t(i)];
    if (item.MetaIndex() != index) continue;
    // The total grows only when a row is found, so the shares of the rows always add up to the
    // whole. Damage of a fighter without a row is left out of both.
    totalHeroesDamage += damage;
    return item.AccumulateDamage(damage);
  }
}

// Starts the meter, despite the name, as OnClickOn stops it. Starting is always allowed; stopping
// and resetting ask IsLocked first.
void DpsUI::OnClickOff() {
  PlayClick();
  PlayDpsCheck(true);
}
void DpsUI::OnClickOn() {
  PlayClick();
  if (!IsLocked()) PlayDpsCheck(false);
}
void DpsUI::OnClickReset() {
  PlayClick();
  if (!IsLocked()) Reset();
}

void DpsUI::Tick() {
  if (!isRunning) return;
  // An open tab only hides the meter; the counting below goes on.
  SetShown(dpsChecker, !TabContent::HasTabContent());
  accTime += Clock::delta;
  if (accTime <= kTickSeconds) return;
  accTime = 0;
  ++checkCount;
  checkTimeText->text = Seconds(checkCount);
  // The average since the reset: 1200 damage after 4 ticks gives 300. The count was raised just
  // before, so it is never 0 here.
  totalDps = totalHeroesDamage / checkCount;
  ShowTotal();
  // Highest damage first. Being stable, the sort leaves rows with equal damage in their order, so
  // they do not swap places at every tick.
  std::stable_sort(dpsItems.begin(), dpsItems.begin() + heroesCount,
                   [](const auto& a, const auto& b) { return a->AccDamage() > b->AccDamage(); });
  for (int i = 0; i < heroesCount; ++i) {
    // The place must be set before UpdateData, which picks the bar's colour by it.
    dpsItems[size_t(i)]->object->SetSiblingIndex(i);
    dpsItems[size_t(i)]->UpdateData(totalHeroesDamage, checkCount);
  }
}

UI_CLASS(DpsItem, Component) { BIND_FIELDS(iconImage, sliderImage, slider, text) }
UI_CLASS(DpsUI, Component) {
  BIND_FIELDS(dpsItems, dpsChecker, mainBtn, mainUI, stopBtn, startBtn, onObj, offObj, dpsOnOffBtn,
              checkTimeText, totalDamageText)
  BIND_HANDLERS(OnClickOff, OnClickOn, OnClickReset, OnClickStop, OnClickStart)
}
