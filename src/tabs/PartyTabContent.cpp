/*
 * Runs the companions' screen: who comes along, raising stars by chance and raising the leader
 * level for a set price. ShowHide loads the list and picks selectedData, which the painting and
 * most handlers work on. Equipping fills the first free open place, or, if there is none, sets
 * isChoosingPlace so that the next tap on an open place decides. Changes to the line-up go through
 * Apply, which saves them, updates the running game and refreshes the UI.
 */
#include "tabs/PartyTabContent.h"

#include <algorithm>

#include "battle/Hero.h"
#include "data/records/HeroInfoData.h"
#include "data/records/HeroesData.h"
#include "data/records/HeroesFriendshipData.h"
#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/store/DataManager.h"
#include "dialogs/progression/ChestPop.h"
#include "dialogs/progression/NeedMorePop.h"
#include "dialogs/progression/RewardsPop.h"
#include "dialogs/progression/ToastPop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "server/GameManager.h"
#include "tabs/HeroesItem.h"
#include "tabs/TabUI.h"

namespace {

// Places count from 0, so the mastery place is the last of the six.
constexpr int kPlaces = 6, kMasteryPlace = 5, kMaxLevel = 50;

DataManager& Data() { return *DataManager::Instance(); }
void Play(SoundFX sound) {
  if (auto* sounds = SoundManager::Instance()) sounds->PlaySFX(sound);
}

// The mastery place depends on its own status alone. The others open in order: an index of 3 opens
// places 0, 1 and 2.
bool IsOpen(int place) {
  return place == kMasteryPlace ? Data().heroesMasteryStatus.extSlot > 0
                                : place < Data().GetOpenHereosIndex();
}

int64_t BalanceOf(CurrencyType currency) {
  switch (currency) {
    case CurrencyType::JEWEL:
      return Data().Jewel();
    case CurrencyType::ElixirGray:
      return Data().ElixirGray();
    case CurrencyType::ElixirBlue:
      return Data().ElixirBlue();
    case CurrencyType::ElixirPurple:
      return Data().ElixirPurple();
    case CurrencyType::ElixirYellow:
      return Data().ElixirYellow();
    // A currency not handled here counts as empty, so a step priced in it can't be paid.
    default:
      return 0;
  }
}

// The step from the present number of stars to the next. Callers treat null as nothing left to
// raise.
const HeroesUpgradeMetaData* StepOf(const HeroesData& companion) {
  return SpecDataManager::Instance()->GetHeroUpgradeMeta(companion.metaData->grade,
                                                         companion.enhance);
}

}  // namespace

PartyTabContent::LevelPrice PartyTabContent::PriceOf(int leaderLevel) {
  static constexpr int kJewels[] = {200, 500, 1000, 2000, 4000, 6000, 10000, 15000, 20000};
  // Each step onto a multiple of ten costs jewels: from 9 to 10 takes 200, from 19 to 20 takes
  // 500. Levels past the table use its last price. Other steps cost a million coins per present
  // level, so from 12 to 13 takes 12 million.
  if ((leaderLevel + 1) % 10 == 0)
    return {true, kJewels[std::min<size_t>(static_cast<size_t>(leaderLevel / 10),
                                           std::size(kJewels) - 1)]};
  return {false, int64_t{leaderLevel} * 1000000};
}

// Each star allows ten more levels, up to the cap: 3 stars give 30. Without a star the limit is 0.
int PartyTabContent::MostLevels(const HeroesData& companion) {
  return std::min(companion.enhance * 10, kMaxLevel);
}

void PartyTabContent::Init() {
  for (int place = 0; place < kPlaces; ++place)
    slotSelectItems[static_cast<size_t>(place)]->SetOnSelect(
        [this, place](const auto&) { OnSelectPlace(place); });
}

void PartyTabContent::ShowHide(bool isOn) {
  // Nothing changes, so the list isn't rebuilt and the hero's companions aren't changed again.
  if (isOn == object->ActiveSelf()) return TabContent::ShowHide(isOn);
  isChoosingPlace = false;
  if (!isOn) {
    // The hero on the field takes over the new line-up when the screen closes, not with each
    // change.
    if (auto* game = InGameManager::Instance(); game && game->hero) game->hero->ChangeHeroes();
    return TabContent::ShowHide(false);
  }
  heroes = Data().Heroes();
  attr = StatCalculator::GetAttr();
  // The wish to open on a certain companion is used up here, so the next opening doesn't repeat
  // it.
  const int wanted = std::exchange(defaultSelectedHeroId, 0);
  // The first companion is the fallback when nothing is selected yet, and the wanted one replaces
  // it when the loop gets there. Without a match an earlier selection stays.
  for (const auto& companion : heroes)
    if (companion->id == wanted || !selectedData) selectedData = companion;
  TabContent::ShowHide(true);
  listContainer->InitListData(itemPrefab, static_cast<int>(heroes.size()), 6, 12,
                              listScrollRect.get(), [this](int index, UEListComponent* cell) {
                                auto* shown = static_cast<HeroesItem*>(cell);
                                // Cells look up heroes by index on each repaint, so the list must
                                // match the size given above.
                                const auto& companion = heroes[static_cast<size_t>(index)];
                                shown->SetData(companion);
                                shown->SetSelected(companion == selectedData);
                                shown->SetOnSelect(
                                    [this](const auto& chosen) { SetSelectedItem(chosen); });
                              });
  UpdateData();
}

void PartyTabContent::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void PartyTabContent::SetSelectedItem(const std::shared_ptr<HeroesData>& companion) {
  selectedData = companion;
  isChoosingPlace = false;
  UpdateData();
}

void PartyTabContent::UpdateData() {
  for (int place = 0; place < kPlaces; ++place) {
    auto& cell = slotSelectItems[static_cast<size_t>(place)];
    const int id = Data().GetCurrentHeroes(place);
    // Place holds an id, not a record. An id that isn't in the list, such as the 0 of a free
    // place, gives an empty cell.
    const auto there = std::find_if(heroes.begin(), heroes.end(),
                                    [id](const auto& other) { return other->id == id; });
    cell->SetData(there == heroes.end() ? nullptr : *there);
    // While a place is being chosen, all open ones are marked as possible targets.
    cell->SetSelected(isChoosingPlace && IsOpen(place));
    // A closed place shows the stage that opens it, counted from 1: place 2 shows 201. An open one
    // gets an empty text, which hides the limit.
    cell->SetLimit(IsOpen(place)            ? ""
                   : place == kMasteryPlace ? LanguageManager::GetText(LanguageID::COMMON_MASTERY)
                                            : std::to_string(place * 100 + 1));
  }
  for (auto& button : slotBtns) button->SetSelected(button->Index() == Data().hero->hSlot);
  chooseObj->SetActive(isChoosingPlace);
  listContainer->RefreshAll();
  // Without any companion nothing is selected, and all that follows reads the selection.
  if (!selectedData) return;
  const HeroesData& companion = *selectedData;
  selectedItem->SetData(selectedData);
  LanguageManager::SetText(nameText.get(), companion.metaData->GetName());
  LanguageManager::SetText(atkText.get(), companion.GetAtkText());
  LanguageManager::SetText(skillNameText.get(), companion.GetLeaderName());
  LanguageManager::SetText(skillText.get(), companion.GetSkillDesc());
  levelText->text = companion.enhance ? "Lv. " + std::to_string(companion.leaderLevel) + " / " +
                                            std::to_string(MostLevels(companion))
                                      : "";
  UpdateButtons();
}

void PartyTabContent::UpdateButtons() {
  const HeroesData& companion = *selectedData;
  const bool isOwned = companion.enhance > 0, isUsed = Data().IsUsingHeroes(companion.id);
  // Exactly one of these three is shown: equip, unequip, or the dimmed one for a companion not
  // owned yet.
  equipBtn->SetActive(isOwned && !isUsed);
  unEquipBtn->SetActive(isOwned && isUsed);
  dimmedBtn->SetActive(!isOwned);

  const auto* step = StepOf(companion);
  // Needs a further step, enough pieces and enough of that step's currency. OnClickStarUp checks
  // the same again before it takes anything.
  const bool canStar = step && companion.exp >= companion.GetNeedExp() &&
                       BalanceOf(step->currency_type) >= step->price;
  starBtn->SetActive(canStar);
  starDimBtn->SetActive(!canStar);
  if (step) {
    starPriceText->text = starPriceDimText->text = StringUtil::Grouped(step->price);
    // The sprite is found by the enum's name, so renaming a currency also needs a renamed sprite.
    starCurrency->sprite = starCurrencyDim->sprite =
        "currency_" + std::string(EnumName(step->currency_type));
    const float bonus = StatCalculator::GetSkinBonusHeroStarUp();
    std::string odds = LanguageManager::GetText(LanguageID::COMMON_ODDS_SUCCESS) + " " +
                       StringUtil::Number(100.0 * double(step->probability), "0.##") + "%";
    // The bonus is shown apart from the base odds, and not at all when the step is certain anyway.
    if (bonus > 0 && step->probability < 1)
      odds += " +" + StringUtil::Number(100.0 * double(bonus), "0.##") + "%";
    LanguageManager::SetText(oddsText.get(), odds);
  }

  const LevelPrice price = PriceOf(companion.leaderLevel);
  // This is the cap for all, not the one set by the stars: with 2 stars at level 20 the button is
  // dimmed but still shows the next price.
  const bool isMax = companion.leaderLevel >= kMaxLevel;
  const bool canLevel = companion.leaderLevel < MostLevels(companion) &&
                        (price.isJewel ? Data().Jewel() >= price.amount
                                       : Data().Coin() >= price.amount);
  levelBtn->SetActive(canLevel);
  levelDimBtn->SetActive(!canLevel);
  levelPriceText->text = levelPriceDimText->text =
      isMax ? "MAX" : StringUtil::BigIntToShortString(price.amount);
  levelCurrency->sprite = levelCurrencyDim->sprite =
      isMax ? "" : price.isJewel ? "currency_JEWEL" : "currency_COIN";
}

// After a change of who comes along.
void PartyTabContent::Apply() {
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    game->SaveMyInfo();
  }
  GameManager::RefreshUI();
}

void PartyTabContent::Place(int place) {
  Play(SoundFX::sfx_skill_equip);
  // Cleared before Apply, so the repaint no longer marks the places.
  isChoosingPlace = false;
  Data().SetHeroes(place, selectedData->id);
  Apply();
}

void PartyTabContent::OnClickEquip() {
  // The first open place that is free is taken without asking.
  for (int place = 0; place < kPlaces; ++place)
    if (IsOpen(place) && Data().GetCurrentHeroes(place) == 0) return Place(place);
  Play(SoundFX::sfx_click);
  // With all open places taken the player picks whom to replace. A second press calls it off.
  isChoosingPlace = !isChoosingPlace;
  UpdateData();
}

void PartyTabContent::OnSelectPlace(int place) {
  if (!IsOpen(place)) {
    // Tells which stage opens the place. The mastery place isn't opened by a stage, so it gives no
    // message.
    if (place != kMasteryPlace)
      ToastPop::ShowPop(StringUtil::Format(
          LanguageManager::GetText(LanguageID::MSG_AVAILABLE_DIFFICULTY_10),
          Data().GetStageText(place * 100, true)));
    return;
  }
  if (isChoosingPlace) return Place(place);
  if (const auto& there = slotSelectItems[static_cast<size_t>(place)]->Data()) {
    // The reference points into the cell, whose record UpdateData sets again during the call
    // below. The copy doesn't depend on that.
    const auto companion = there;
    SetSelectedItem(companion);
  }
}

void PartyTabContent::OnClickUnEquip() {
  Play(SoundFX::sfx_click);
  // An id of 0 frees the place.
  for (int place = 0; place < kPlaces; ++place)
    if (Data().GetCurrentHeroes(place) == selectedData->id) Data().SetHeroes(place, 0);
  Apply();
}

void PartyTabContent::OnClickSlot(int preset) {
  Play(SoundFX::sfx_click);
  if (Data().hero->hSlot == preset) return;
  Data().hero->hSlot = preset;
  // The places now show another preset, so a choice begun for the old one is dropped.
  isChoosingPlace = false;
  Apply();
}

void PartyTabContent::OnClickStarUp() {
  Play(SoundFX::sfx_click);
  // Keeps the same companion to the end, even if the selection changes during the calls below.
  const auto companion = selectedData;
  const auto* step = StepOf(*companion);
  if (!step) return;
  // All refusals come before the payment, so they cost nothing.
  if (companion->exp < companion->GetNeedExp())
    return ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_HERO_PIECE);
  const auto currency = step->currency_type;
  if (BalanceOf(currency) < step->price) {
    if (currency == CurrencyType::JEWEL)
      NeedMoreJewelPop::ShowPop();
    else
      NeedMoreElixir::ShowPop();
    return;
  }
  if (currency == CurrencyType::JEWEL)
    Data().UseJewel(step->price, CurrencyLocation::PARTY);
  else
    Data().UseElixir(currency, step->price, CurrencyLocation::PARTY);
  // The price is already paid, so a failed try costs it, while the pieces aren't touched in this
  // branch. With a probability of 0.3 and a bonus of 0.05, a draw of 0.4 fails and one of 0.2
  // succeeds.
  if (Random::Value() > step->probability + StatCalculator::GetSkinBonusHeroStarUp()) {
    Data().SaveData(DataType::User);
    failFx->Play();
    Play(SoundFX::sfx_cancel);
    ToastPop::ShowPop(LanguageID::MSG_HERO_FAIL_PROMO);
    return GameManager::RefreshUI();
  }
  // The callback raises the bond's lv itself, which is why the friendships are saved as well.
  Data().EnhanceHeroes(companion, [](const std::shared_ptr<HeroesFriendshipData>& bond) {
    ++bond->lv;
    ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_REACHED_FRIENDSHIP_LEVEL),
                           bond->metaData->GetName(), bond->lv));
  });
  Data().SaveData(DataType::User | DataType::Heroes | DataType::HeroesFriendship);
  successFx->Play();
  // The first star is what makes a companion owned, so it gets the sound and message of a new one.
  Play(companion->enhance == 1 ? SoundFX::sfx_get_hero : SoundFX::sfx_upgrade);
  ToastPop::ShowPop(companion->enhance == 1
                        ? LanguageManager::GetText(LanguageID::MSG_ACQUIRED_HEROES)
                        : StringUtil::Format(
                              LanguageManager::GetText(LanguageID::MSG_PROMOTE_HEROES),
                              companion->enhance));
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    game->SaveMyInfo();
  }
  // Compares against the attributes taken when the screen opened, so it has to come after the
  // hero's data is updated.
  GameManager::CheckAttr(attr);
  GameManager::RefreshUI();
}

void PartyTabContent::OnClickLevelUp() {
  Play(SoundFX::sfx_click);
  // The limit set by the stars is checked first, so no price is asked for a level that can't be
  // had.
  if (selectedData->leaderLevel >= MostLevels(*selectedData))
    return ToastPop::ShowPop(LanguageID::MSG_SKILL_LEVEL_MAX);
  const LevelPrice price = PriceOf(selectedData->leaderLevel);
  if (price.isJewel && Data().Jewel() < price.amount) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  if (!price.isJewel && Data().Coin() < price.amount) {
    // The jewels pay what is missing, whatever the purse holds by then.
    const BigInteger missing = price.amount - Data().Coin();
    NeedMoreGoldPop::ShowPop(missing, Guard(this, [this, price, missing](bool) {
                               RaiseLevel(price, std::min<BigInteger>(price.amount - missing,
                                                                      Data().Coin()));
                             }));
    return;
  }
  RaiseLevel(price, price.amount);
}

void PartyTabContent::RaiseLevel(const LevelPrice& price, const BigInteger& coins) {
  // Raised first, so the reward below counts the new level: reaching 10 gives 10 soul stones. The
  // price was worked out for the old level and must be passed in.
  ++selectedData->leaderLevel;
  DataType changed = DataType::Heroes | DataType::User;
  if (price.isJewel) {
    Data().UseJewel(price.amount, CurrencyLocation::PARTY);
    const RewardList rewards{
        std::make_shared<RewardData>(RewardType::SOUL_STONE, 0, selectedData->leaderLevel)};
    // Adds the kinds of data the rewards touched, so the one save below covers everything.
    changed |= RewardManager::SaveRewards(rewards, CurrencyLocation::PARTY);
    RewardsPop::ShowPop(rewards, nullptr);
  } else {
    // May be less than the price when jewels have paid a part.
    Data().UseCoin(coins, CurrencyLocation::PARTY);
  }
  Data().SaveData(changed);
  Play(SoundFX::sfx_upgrade);
  if (auto* game = InGameManager::Instance(); game && game->hero) game->hero->RefreshHeroesStat();
  GameManager::RefreshUI();
}

void PartyTabContent::OnClickHeroesMimic() {
  Play(SoundFX::sfx_click);
  if (auto* tabs = TabUI::Instance()) tabs->ResetTab();
  ChestPop::ShowPop(true);
}

UI_CLASS(PartyTabContent, TabContent) {
  BIND_FIELDS(selectedItem, nameText, atkText, skillNameText, skillText, oddsText, starPriceText,
              starPriceDimText, levelText, levelPriceText, levelPriceDimText, starCurrency,
              starCurrencyDim, levelCurrency, levelCurrencyDim, equipBtn, unEquipBtn, dimmedBtn,
              starBtn, starDimBtn, levelBtn, levelDimBtn, chooseObj, slotBtns, slotSelectItems,
              listScrollRect, listContainer, itemPrefab, successFx, failFx)
  BIND_HANDLERS(OnClickSlot, OnClickEquip, OnClickUnEquip, OnClickStarUp, OnClickLevelUp,
                OnClickHeroesMimic)
}
