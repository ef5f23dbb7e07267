/*
 * Drives the growth tab, where stats are raised with coins or stones, and takes back the stone
 * levels for a refund. UpgradeTabGrowth keeps one step size for each currency and hands both to
 * its items whenever it refreshes, which happens after a step change, an upgrade or an updated
 * balance. The reset runs in two parts: the click checks levels and price and asks, and
 * DoResetStoneUpgrade then pays, clears, refunds and saves. UpgradeTabContent wraps this and adds
 * the way to the chests.
 */
#include "tabs/growth/UpgradeTabContent.h"

#include <algorithm>

#include "data/records/HeroInfoData.h"
#include "data/records/UserData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/draw/ChestPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/UserUI.h"
#include "ingame/InGameManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"
#include "tabs/party/PartyTabContent.h"

namespace {

constexpr int kCounts[] = {1, 10, 100, 0};  // the last: as many as can be paid
constexpr int kResetPrice = 2000;

std::string Levels(const UpgradeCount& count) {
  constexpr int kLevelsAtOnce = 3262;
  // In this mode count holds only a 1 as a filler, so it must not be shown.
  if (count.isMax) return LanguageManager::GetText(LanguageID::COMMON_MAX);
  return StringUtil::Format(LanguageManager::GetText(kLevelsAtOnce), count.count);
}

void Next(size_t& at, UpgradeCount& count, Text* label) {
  PlayClick();
  // Runs 1, 10, 100, max and back to 1. The 0 at the end turns into a count of 1 with isMax set,
  // so the count never drops below 1. Callers refresh afterwards to pass the new step to the
  // items.
  at = (at + 1) % std::size(kCounts);
  count = {std::max(1, kCounts[at]), kCounts[at] == 0};
  label->text = Levels(count);
}

}  // namespace

void UpgradeTabGrowth::InitItems() {
  coinCountText->text = Levels(coinCount);
  stoneCountText->text = Levels(stoneCount);
  // Worked out once and shared by all items.
  const BigInteger attr = StatCalculator::GetAttr();
  for (auto& item : items) item->Init(this, coinCount, stoneCount, attr);
  UpdateMarks();
}

void UpgradeTabGrowth::Start() {
  auto* balances = UserUI::Instance();
  if (!balances) return;
  // Either balance can change what is affordable, so both lead to the same refresh.
  for (auto* landed : {&balances->CoinUpdated, &balances->StoneUpdated})
    landed->Add(this, [this] { Refresh(); });
}

void UpgradeTabGrowth::OnEnable() {
  // The object can be enabled before the data is loaded; nothing is set up then.
  if (DataManager::Instance() && Data().isDataLoaded) InitItems();
}

void UpgradeTabGrowth::Refresh() {
  if (!object->ActiveSelf()) return;
  for (auto& item : items) item->Refresh(coinCount, stoneCount);
  UpdateMarks();
}

void UpgradeTabGrowth::UpdateMarks() {
  const bool hasStones = MissionManager::CanUseContents(GuideMissionType::UPGRADE_STATS_STONE);
  const auto* missions = MissionManager::Instance();
  const auto hint = missions ? missions->CurGuideMission : GuideMissionType::NONE;
  stonTabObj->SetActive(hasStones);
  // The guide marks sit on the first item only, so items must not be empty.
  items[0]->coinGuideObj->SetActive(
      hint == GuideMissionType::UPGRADE_STATS ||
      (Data().comebackEvent &&
       Data().comebackEvent->IsReturnJourneyGuide(ToInt(QuestID::UPGRADE_STATS))));
  items[0]->stoneGuideObj->SetActive(hint == GuideMissionType::UPGRADE_STATS_STONE);
  rechargeBtnObj->SetActive(hasStones && Data().GetIntConfig(ConfigType::use_recharge_stone) > 0);
  // bUp stands for a free reset still to be used; DoResetStoneUpgrade clears it.
  freeObject->SetActive(Data().user->bUp);
}

void UpgradeTabGrowth::Upgraded() {
  // Has to come first: it runs UpdateMarks, which may switch the guides on again while the mission
  // is still current.
  Refresh();
  items[0]->coinGuideObj->SetActive(false);
  items[0]->stoneGuideObj->SetActive(false);
}

void UpgradeTabGrowth::OnClickChangeGoldBase() {
  Next(baseCoinCountIdx, coinCount, coinCountText.get());
  Refresh();
}
void UpgradeTabGrowth::OnClickChangeStoneBase() {
  Next(baseStoneCountIdx, stoneCount, stoneCountText.get());
  Refresh();
}

void UpgradeTabGrowth::OnClickResetStoneUpgrade() {
  PlayClick();
  // What gives nothing back costs nothing.
  if (std::ranges::all_of(items, [](const auto& item) { return item->GetStoneLv() == 0; })) return;
  // Fixed here and carried into the answer, so the charge agrees with the question that was asked.
  const bool isFree = Data().user->bUp;
  if (!isFree && Data().Jewel() < kResetPrice) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::Ask(LanguageManager::GetText(isFree ? LanguageID::MSG_RESET_FREE_ONCE
                                                  : LanguageID::MSG_ASK_RESET_GROWTH),
                  Guard(this, [this, isFree] { DoResetStoneUpgrade(isFree); }));
}

void UpgradeTabGrowth::DoResetStoneUpgrade(bool isFree) {
  if (!isFree) Data().UseJewel(kResetPrice, CurrencyLocation::STONE_UPGRADE_RESET);
  auto& hero = *Data().hero;
  int64_t refund = 0;
  for (int* level :
       {&hero.atkLv2Seq, &hero.hpLv2Seq, &hero.healLv2Seq, &hero.criLv2Seq, &hero.defLv2Seq})
    refund += UpgradeTabItem::StoneRefund(std::exchange(*level, 0));
  Data().AddStone(refund, CurrencyLocation::STONE_UPGRADE_RESET, false);
  // Cleared after a paid reset too, where it was false already. The flag belongs to the user and
  // the levels to the hero, so both records are saved.
  Data().user->bUp = false;
  Data().SaveData(DataType::User | DataType::Hero);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  ToastPop::ShowPop(LanguageID::MSG_FINISH_RESET_GROWTH);
  GameManager::RefreshUI();
}

void UpgradeTabContent::Refresh() {
  if (!object->ActiveSelf()) return;
  heroesMimicObj->SetActive(MissionManager::CanUseContents(GuideMissionType::OPEN_CHEST));
  growthContent->Refresh();
}

void UpgradeTabContent::OnShow() { Refresh(); }
void UpgradeTabContent::OnHide() { PartyTabContent::LeaveCompanions(); }

void UpgradeTabContent::OnClickHeroesMimic() {
  PlayClick();
  if (auto* tabs = TabUI::Instance()) tabs->ResetTab();
  ChestPop::ShowPop(true);
}

UI_CLASS(UpgradeTabGrowth, Component) {
  BIND_FIELDS(items, stonTabObj, coinCountText, stoneCountText, rechargeBtnObj, freeObject)
  BIND_HANDLERS(OnClickChangeGoldBase, OnClickChangeStoneBase, OnClickResetStoneUpgrade)
}
UI_CLASS(UpgradeTabContent, TabContent) {
  BIND_FIELDS(growthContent, heroesMimicObj)
  BIND_HANDLERS(OnClickHeroesMimic)
}
