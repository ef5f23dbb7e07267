/*
 * Runs one stat row of the growth tab: it prices the next coin and stone levels, shows what they
 * would add, and performs the purchase. The owner hands the counts in through Init or Refresh.
 * UpdateData turns them into stored prices, and a press spends exactly those prices. The levels
 * live in the hero record, not in the row. After a press, Upgraded refreshes the hero and the
 * screens at once, while writing to storage waits for a short timer unless the maximum was bought.
 */
#include "tabs/growth/UpgradeTabItem.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "data/records/HeroInfoData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/UserUI.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/growth/UpgradeTabContent.h"

namespace {

// Returns a reference into the hero record, so adding to it raises the saved level itself. The
// array is indexed by the enum's number, so its order must follow UpgradeType, as in StoneLevel
// and LookOf. A new stat needs an entry in all three tables.
int& CoinLevel(UpgradeType type) {
  HeroInfoData& hero = *Data().hero;
  int* const levels[] = {&hero.atkLvSeq, &hero.hpLvSeq, &hero.healLvSeq, &hero.criLvSeq,
                         &hero.defLvSeq};
  return *levels[ToInt(type)];
}
int& StoneLevel(UpgradeType type) {
  HeroInfoData& hero = *Data().hero;
  int* const levels[] = {&hero.atkLv2Seq, &hero.hpLv2Seq, &hero.healLv2Seq, &hero.criLv2Seq,
                         &hero.defLv2Seq};
  return *levels[ToInt(type)];
}

struct Look {
  LanguageID name;
  const char* icon;
};
const Look& LookOf(UpgradeType type) {
  static constexpr Look looks[] = {{LanguageID::STAT_ATK, "stat_atk"},
                                   {LanguageID::STAT_HP, "stat_hp"},
                                   {LanguageID::STAT_HP_HEAL, "stat_hp_gen"},
                                   {LanguageID::STAT_CRI_POWER, "stat_cri_power"},
                                   {LanguageID::STAT_DEFENSE, "stat_defense"}};
  return looks[ToInt(type)];
}

// The largest count whose price can be paid, at least one.
template <class Price, class Amount>
int MostAffordable(int level, const Price& price, const Amount& balance) {
  // Binary search between a count taken as payable and one taken as too many. The price must not
  // fall as the count grows. The upper bound keeps level plus count within an int. The count 1 is
  // never tested, so 1 comes back even if it can't be paid, and callers must still compare the
  // price with the balance.
  int most = 1, tooMany = std::numeric_limits<int>::max() - level;
  while (most + 1 < tooMany) {
    // Written as a difference so that the sum of both bounds can't overflow. With most = 4 and
    // tooMany = 9 it tests 6; if 6 can be paid the range becomes 6 to 9, otherwise 4 to 6.
    const int middle = most + (tooMany - most) / 2;
    (price(middle) <= balance ? most : tooMany) = middle;
  }
  return most;
}

std::string Percent(double rate) { return StringUtil::Percent(rate * 100, "0.#"); }

}  // namespace

// The step up from level n costs n squared units, so a purchase is the difference of two sums of
// squares. Two levels from level 3 cost 9 + 16 = 25 units, which is squares(4) - squares(2) = 30 -
// 5. The closed form keeps each probe of the search cheap, however many levels it covers.
BigInteger UpgradeTabItem::CoinPriceOf(int level, UpgradeCount& count, const BigInteger& coins) {
  auto squares = [](const BigInteger& last) {
    return BigInteger(last * (last + 1) * (2 * last + 1) / 6);
  };
  const BigInteger before = squares(level - 1);
  // Both mastery stats are fractions and add up before they are taken off the whole sum: 0.05 and
  // 0.10 leave 85% of the price.
  const float discount =
      StatCalculator::GetMasteryStatByID(MasteryID::mastery_rogue_1_upgradeCost) +
      StatCalculator::GetMasteryStatByID(MasteryID::mastery_rogue_2_upgradeCost);
  auto price = [&](int levels) {
    return NumberUtil::BigIntMultiply(
        (squares(BigInteger(level) + levels - 1) - before) * NumberConst::UP_PRICE_PER_LV_COIN,
        1 - discount);
  };
  // Writes the count found back to the caller. UpdateData passes the row's own member, so the
  // press later buys the very count that was priced here.
  if (count.isMax) count.count = MostAffordable(level, price, coins);
  return price(count.count);
}

// The step up from level n costs n + 1 units. StoneRefund serves as the sum 1 + 2 + ... + levels:
// two levels from level 3 give 2 * 3 + 3 = 9, which is 4 + 5.
int64_t UpgradeTabItem::StonePriceOf(int level, UpgradeCount& count, int64_t stones) {
  auto price = [level](int levels) {
    return (int64_t(levels) * level + StoneRefund(levels)) * NumberConst::UP_PRICE_PER_LV_STONE;
  };
  if (count.isMax) count.count = MostAffordable(level, price, stones);
  return price(count.count);
}

// The VIP rate is added to 1 and scales the whole difference, for attack and health only. A rate
// of 0.2 makes a gain of 50 show as 60. The stone multiplier isn't included here; GainText applies
// it.
double UpgradeTabItem::StatGain(UpgradeType type, int level, int count) {
  const auto& vip = Data().GetCurVipData();
  double rate = 1;
  if (type == UpgradeType::ATK) rate += vip.attack_rate;
  if (type == UpgradeType::HP) rate += vip.hp_rate;
  return rate * (StatCalculator::UpgradeStat(level + count, type) -
                 StatCalculator::UpgradeStat(level, type));
}

int UpgradeTabItem::GetCoinLv() const { return CoinLevel(type); }
int UpgradeTabItem::GetStoneLv() const { return StoneLevel(type); }

void UpgradeTabItem::Init(UpgradeTabGrowth* growth, UpgradeCount coin, UpgradeCount stone,
                          const BigInteger& power) {
  parent = growth;
  attr = power;
  Refresh(coin, stone);
}

// The counts are copies, so a maximum worked out for this row doesn't reach the other rows or the
// owner.
void UpgradeTabItem::Refresh(UpgradeCount coin, UpgradeCount stone) {
  coinCount = coin;
  stoneCount = stone;
  UpdateData();
}

std::string UpgradeTabItem::ValueText() const {
  switch (type) {
    case UpgradeType::ATK:
      return StringUtil::BigIntToShortString(Data().GetHeroAtk(true));
    case UpgradeType::HP:
      return StringUtil::BigIntToShortString(Data().GetHeroHp(true));
    case UpgradeType::HEAL:
      return StringUtil::BigIntToShortString(Data().GetHeroHeal(true));
    case UpgradeType::DEF:
      return StringUtil::BigIntToShortString(Data().GetHeroDefense(true));
    case UpgradeType::CRI:
      return Percent(Data().GetHeroCriticalPower(true));
  }
  return {};
}

// Critical power is a fraction and stays one until Percent multiplies it by 100; the other stats
// are rounded to whole numbers. In maximum mode the number of levels is appended, since it differs
// with level and balance.
std::string UpgradeTabItem::GainText(double gain, const UpgradeCount& count, bool isStone) const {
  if (isStone) gain *= NumberConst::UPGRADE_LV2_MULTIPLE;
  std::string text = "+" + (type == UpgradeType::CRI
                                ? Percent(gain)
                                : StringUtil::BigIntToShortString(BigInteger(std::round(gain))));
  if (count.isMax) text += " (+" + LanguageManager::GetLevelText(count.count) + ")";
  return text;
}

void UpgradeTabItem::UpdateData() {
  iconImage->sprite = LookOf(type).icon;
  LanguageManager::SetText(nameText.get(), LookOf(type).name);
  // Prices come before the gains below, because pricing in maximum mode sets the counts that
  // StatGain reads.
  coinPrice = CoinPriceOf(GetCoinLv(), coinCount, Data().Coin());
  stonePrice = StonePriceOf(GetStoneLv(), stoneCount, Data().Stone());
  coinLvText->text = LanguageManager::GetLevelText(GetCoinLv());
  stoneLvText->text = GetStoneLv() ? "(+" + std::to_string(GetStoneLv()) + ")" : "";
  valueText->text = "+" + ValueText();

  growthText->text = growthDisText->text =
      GainText(StatGain(type, GetCoinLv(), coinCount.count), coinCount, false);
  coinPriceText->text = coinPriceDisText->text = StringUtil::BigIntToShortString(coinPrice);
  // Needed in maximum mode too, where the count is at least one even with an empty purse. The
  // enabled and the dimmed button carry the same texts and swap places.
  const bool coinsSuffice = Data().Coin() >= coinPrice;
  coinUpBtnObj->SetActive(coinsSuffice);
  coinUpDisBtnObj->SetActive(!coinsSuffice);

  stoneUpObj->SetActive(MissionManager::CanUseContents(GuideMissionType::UPGRADE_STATS_STONE));
  SpecialGrowthText->text = SpecialGrowthDisText->text =
      GainText(StatGain(type, GetStoneLv(), stoneCount.count), stoneCount, true);
  stonePriceText->text = stonePriceDisText->text = StringUtil::Grouped(stonePrice);
  const bool stonesSuffice = Data().Stone() >= stonePrice;
  stoneUpBtnObj->SetActive(stonesSuffice);
  stoneUpDisBtnObj->SetActive(!stonesSuffice);
}

// Charges the price stored by the last UpdateData, which belongs to the stored count; the two must
// change together. The balance is read afresh, as it may have dropped since the row was drawn.
void UpgradeTabItem::OnClickCoinUp() {
  auto* sound = SoundManager::Instance();
  if (Data().Coin() < coinPrice) {
    if (sound) sound->PlaySFX(SoundFX::sfx_cancel);
    return;
  }
  if (sound) sound->PlaySFX(SoundFX::sfx_upgrade);
  Data().UseCoin(coinPrice, CurrencyLocation::UPGRADE);
  const int count = coinCount.count;
  CoinLevel(type) += count;
  MissionManager::ReportMission(GuideMissionType::UPGRADE_STATS, count);
  QuestManager::ReportQuest(QuestID::UPGRADE_STATS, count, false, true);
  Upgraded(coinFxList, coinCount.isMax);
}

void UpgradeTabItem::OnClickStoneUp() {
  auto* sound = SoundManager::Instance();
  if (Data().Stone() < stonePrice) {
    if (sound) sound->PlaySFX(SoundFX::sfx_cancel);
    return;
  }
  if (sound) sound->PlaySFX(SoundFX::sfx_upgrade);
  Data().UseStone(stonePrice, CurrencyLocation::UPGRADE);
  const int count = stoneCount.count;
  StoneLevel(type) += count;
  MissionManager::ReportMission(GuideMissionType::UPGRADE_STATS_STONE, count);
  QuestManager::ReportQuest(QuestID::UPGRADE_STATS_STONE, count, false, true);
  Upgraded(stoneUpFxList, stoneCount.isMax);
}

// Runs after the level has been raised, so that the hero, the user display and the parent work
// from the new value.
void UpgradeTabItem::Upgraded(const std::vector<Ref<EffectView>>& effects, bool saveNow) {
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  if (auto* user = UserUI::Instance()) user->Refresh();
  if (parent) parent->Upgraded();
  // Each press starts the wait again, so a quick series of presses ends in one save, half a second
  // after the last.
  saveTime = fixSaveTime;
  iconImage->Get<STweenScale>()->Begin();
  // The list acts as a pool: the first effect that isn't playing starts, so quick presses overlap.
  // If all are busy, none is restarted.
  for (auto& effect : effects)
    if (effect && !effect->Playing()) {
      effect->Play();
      break;
    }
  if (saveNow) Save();
}

// Clearing the timer first keeps Tick from saving the same change again. Currency, levels and
// quest progress changed together and are written in one call.
void UpgradeTabItem::Save() {
  saveTime = 0;
  Data().SaveData(DataType::User | DataType::Hero | DataType::Quest);
  GameManager::RefreshUI();
  GameManager::CheckAttr(attr);
}

void UpgradeTabItem::Tick() {
  // The time is subtracted inside the condition, and only while a save is pending. With frames of
  // 0.2 seconds, 0.5 goes to 0.3, 0.1 and then below zero, where it saves.
  if (saveTime > 0 && (saveTime -= Clock::delta) <= 0) Save();
}

// Writes a pending save without the screen refresh and power check that Save does. The DataManager
// is tested first because it may already be gone when the row is disabled.
void UpgradeTabItem::OnDisable() {
  if (saveTime <= 0 || !DataManager::Instance()) return;
  saveTime = 0;
  Data().SaveData(DataType::User | DataType::Hero | DataType::Quest);
}

UI_CLASS(UpgradeTabItem, Component) {
  BIND_FIELDS(type, nameText, coinLvText, stoneLvText, valueText, coinUpBtnObj, coinUpDisBtnObj,
              stoneUpObj, stoneUpBtnObj, stoneUpDisBtnObj, coinPriceText, coinPriceDisText,
              stonePriceText, stonePriceDisText, growthText, growthDisText, SpecialGrowthText,
              SpecialGrowthDisText, coinFxList, stoneUpFxList, iconImage, coinGuideObj,
              stoneGuideObj)
  BIND_HANDLERS(OnClickCoinUp, OnClickStoneUp)
}
