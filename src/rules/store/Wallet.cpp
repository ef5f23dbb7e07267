/*
 * Holds the player's balances: each currency has methods that add to it and take from it, and most
 * also notify listeners, quests or the event log. Many keep a second, running total beside the
 * balance, which spending doesn't lower. The methods that take don't check whether the balance
 * suffices, so that is up to the caller. Mastery points are kept per preset, and the coin capacity
 * is worked out anew on each call. Apart from ResetMasteryPoint, nothing here asks for a save.
 */
#include <algorithm>
#include <limits>

#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "foundation/text/NumberUtil.h"
#include "integrations/AppEventManager.h"
#include "rules/GameManager.h"
#include "rules/OfferQueue.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

using Location = CurrencyLocation;

// Without an event manager the report is dropped; the balance has changed all the same.
void Gained(CurrencyType type, Location location, const BigInteger& amount) {
  if (auto* events = AppEventManager::Instance())
    events->LogCurrencyGetEvent(type, location, amount);
}

void Used(CurrencyType type, Location location, const BigInteger& amount) {
  if (auto* events = AppEventManager::Instance())
    events->LogCurrencyUseEvent(type, location, amount);
}

void Report(QuestID quest, int64_t count) { QuestManager::ReportQuest(quest, count, false, true); }

// The type of the balance picks the overload, so Put, Take and the elixirs work with both widths.
void Change(int64_t& balance, int64_t amount) { balance += amount; }
// For the balances of 32 bits: what doesn't fit is cut.
void Change(int& balance, int64_t amount) {
  // The amount is cut to the range of an int first, so the sum in 64 bits can't overflow, and then
  // the sum is cut as well. A balance of 2,147,483,000 plus 5,000 ends at 2,147,483,647.
  constexpr int64_t kMin = std::numeric_limits<int>::min(), kMax = std::numeric_limits<int>::max();
  balance = static_cast<int>(std::clamp(balance + std::clamp(amount, kMin, kMax), kMin, kMax));
}

template <class Balance>
void Put(Balance& balance, int64_t amount, CurrencyType type, Location location) {
  Change(balance, amount);
  // The log gets the amount asked for, even if a 32-bit balance had no room for all of it.
  Gained(type, location, amount);
}

template <class Balance>
void Take(Balance& balance, int64_t amount, CurrencyType type, Location location) {
  // The amount is passed as a positive number and negated here; the log gets it positive.
  Change(balance, -amount);
  Used(type, location, amount);
}

// Ties a currency to its two fields in UserData through member pointers, so AddElixir and
// UseElixir need no branch for each colour.
struct Elixir {
  CurrencyType type;
  int UserData::*balance;
  int64_t UserData::*gained;
};

const Elixir* FindElixir(CurrencyType type) {
  // The table is static because FindElixir returns a pointer into it.
  static constexpr Elixir kElixirs[] = {
      {CurrencyType::ElixirGray, &UserData::elxG, &UserData::accElxG},
      {CurrencyType::ElixirBlue, &UserData::elxB, &UserData::accElxB},
      {CurrencyType::ElixirPurple, &UserData::elxP, &UserData::accElxP},
      {CurrencyType::ElixirYellow, &UserData::elxY, &UserData::accElxY}};
  const auto found = std::find_if(std::begin(kElixirs), std::end(kElixirs),
                                  [&](const Elixir& elixir) { return elixir.type == type; });
  return found == std::end(kElixirs) ? nullptr : found;
}

}  // namespace

void DataManager::AddCoin(const BigInteger& amount, Location location, bool forced) {
  // Space is checked once, before adding: without it the whole amount is lost, with it the whole
  // amount is added. A forced gain skips the check.
  if (!forced && !HasCoinSpace()) return;
  user->coinN += amount;
  Report(QuestID::COLLECT_COIN, ToInt64(amount));
  // Listeners get the new balance and the gain, so this has to follow the addition.
  CoinValueChanged(user->coinN, amount);
  // Monsters pay several times a second: what they gave is reported in one sum.
  if (location == Location::MONSTER)
    AccMonsterCoinTemp += amount;
  else
    Gained(CurrencyType::COIN, location, amount);
}

void DataManager::UseCoin(const BigInteger& amount, Location location) {
  user->coinN -= amount;
  // Counts the spending itself and not the coins: 500 coins spent at once are 1 step. UseJewel
  // reports its amount instead.
  Report(QuestID::USE_COIN, 1);
  Used(CurrencyType::COIN, location, amount);
}

void DataManager::AddJewel(int64_t amount, Location location) {
  user->jewel += amount;
  // The total of all jewels gained; spending goes into accUseJewel and leaves this one alone.
  user->accGetJewel += amount;
  Gained(CurrencyType::JEWEL, location, amount);
}

void DataManager::UseJewel(int64_t amount, Location location) {
  user->jewel -= amount;
  user->accUseJewel += amount;
  Report(QuestID::USE_JEWEL, amount);
  Used(CurrencyType::JEWEL, location, amount);
}

void DataManager::AddStone(int64_t amount, Location location, bool isQuest) {
  user->stone += amount;
  user->accGetStone += amount;
  StoneValueChanged(user->stone, amount);
  // Lets a caller add stones that don't count for the quest; balance, total and log are the same
  // either way.
  if (isQuest) Report(QuestID::COLLECT_STONE, amount);
  Gained(CurrencyType::STONE, location, amount);
}

void DataManager::UseStone(int64_t amount, Location location) {
  user->stone -= amount;
  user->accUseStone += amount;
  Used(CurrencyType::STONE, location, amount);
}

void DataManager::AddMimicKey(int64_t amount, Location location) {
  user->mimicKey += amount;
  user->accGetMimicKey += amount;
  // Announced when keys come in; UseMimicKey, UseSoulStone and UseHeroesKey don't announce
  // anything.
  KeysChanged();
  Gained(CurrencyType::MIMIC_KEY, location, amount);
}

void DataManager::UseMimicKey(int64_t amount, Location location) {
  user->mimicKey -= amount;
  user->accUseMimicKey += amount;
  Used(CurrencyType::MIMIC_KEY, location, amount);
}

void DataManager::AddSoulStone(int64_t amount, Location location) {
  // Soul stones have a balance but no running totals, unlike the mimic and heroes keys.
  user->soulStone += amount;
  KeysChanged();
  Gained(CurrencyType::SOUL_STONE, location, amount);
}

void DataManager::UseSoulStone(int64_t amount, Location location) {
  Take(user->soulStone, amount, CurrencyType::SOUL_STONE, location);
}

void DataManager::AddHeroesKey(int64_t amount, Location location) {
  user->heroesKey += amount;
  user->accGetHeroesKey += amount;
  KeysChanged();
  Gained(CurrencyType::HEROES_KEY, location, amount);
}

void DataManager::UseHeroesKey(int64_t amount, Location location) {
  user->heroesKey -= amount;
  user->accUseHeroesKey += amount;
  Used(CurrencyType::HEROES_KEY, location, amount);
}

void DataManager::AddSweep(int64_t amount, Location location) {
  Put(user->sweep, amount, CurrencyType::SWEEP_KEY, location);
}

void DataManager::UseSweep(int64_t amount, Location location) {
  Take(user->sweep, amount, CurrencyType::SWEEP_KEY, location);
}

void DataManager::AddMazeKey(int64_t amount, Location location) {
  user->mazeKey += amount;
  user->accGetMazeKey += amount;
  MazeKeyValueChanged(user->mazeKey);
  Gained(CurrencyType::MAZE_KEY, location, amount);
}

void DataManager::UseMazeKey(int64_t amount, Location location) {
  user->mazeKey -= amount;
  user->accUseMazeKey += amount;
  // Maze keys announce their new balance on spending as well as on gaining.
  MazeKeyValueChanged(user->mazeKey);
  Used(CurrencyType::MAZE_KEY, location, amount);
}

// Scrolls change without any report, which is why no location is asked for.
void DataManager::AddScroll(int64_t amount) { user->scroll += amount; }
void DataManager::UseScroll(int64_t amount) { user->scroll -= amount; }

void DataManager::AddSkillBook(int64_t amount, Location location) {
  user->sb += amount;
  // Gains count for a quest, so Put alone wouldn't do; spending has no quest and goes through
  // Take. Tears work the same way.
  Report(QuestID::COLLECT_SKILL_BOOK, amount);
  Gained(CurrencyType::SkillBook, location, amount);
}

void DataManager::UseSkillBook(int64_t amount, Location location) {
  Take(user->sb, amount, CurrencyType::SkillBook, location);
}

void DataManager::AddTear(int64_t amount, Location location) {
  user->tear += amount;
  Report(QuestID::COLLECT_TEARS, amount);
  Gained(CurrencyType::Tear, location, amount);
}

void DataManager::UseTear(int64_t amount, Location location) {
  Take(user->tear, amount, CurrencyType::Tear, location);
}

void DataManager::AddRunePiece(int64_t amount, Location location) {
  Put(user->r, amount, CurrencyType::RunePiece, location);
}

void DataManager::UseRunePiece(int64_t amount, Location location) {
  Take(user->r, amount, CurrencyType::RunePiece, location);
}

void DataManager::AddPick(int64_t amount, Location location) {
  Put(user->pick, amount, CurrencyType::Pick, location);
}

void DataManager::UsePick(int64_t amount, Location location) {
  Take(user->pick, amount, CurrencyType::Pick, location);
}

// Sets the balance instead of adding to it, so unused picks don't pile up and any surplus is lost.
void DataManager::InitPick() { user->pick = NumberConst::PICK_DEFAULT_DAILY; }

void DataManager::AddRedEgg(int64_t amount, Location location) {
  Put(user->eRed, amount, CurrencyType::EggRed, location);
}

void DataManager::UseRedEgg(int64_t amount, Location location) {
  Take(user->eRed, amount, CurrencyType::EggRed, location);
}

void DataManager::AddGreenEgg(int64_t amount, Location location) {
  Put(user->eGreen, amount, CurrencyType::EggGreen, location);
}

void DataManager::UseGreenEgg(int64_t amount, Location location) {
  Take(user->eGreen, amount, CurrencyType::EggGreen, location);
}

void DataManager::AddBlueEgg(int64_t amount, Location location) {
  Put(user->eBlue, amount, CurrencyType::EggBlue, location);
}

void DataManager::UseBlueEgg(int64_t amount, Location location) {
  Take(user->eBlue, amount, CurrencyType::EggBlue, location);
}

void DataManager::AddGoldEgg(int64_t amount, Location location) {
  Put(user->eGold, amount, CurrencyType::EggGold, location);
}

void DataManager::UseGoldEgg(int64_t amount, Location location) {
  Take(user->eGold, amount, CurrencyType::EggGold, location);
}

void DataManager::AddElixir(CurrencyType currency, int64_t amount, Location location) {
  const Elixir* elixir = FindElixir(currency);
  // A currency that isn't an elixir is ignored without a change or a report.
  if (!elixir) return;
  // The balance is cut to the range of an int, while the total below has 64 bits and takes the
  // full amount.
  Change((*user).*elixir->balance, amount);
  (*user).*elixir->gained += amount;
  ElixirValueChanged();
  Gained(currency, location, amount);
}

void DataManager::UseElixir(CurrencyType currency, int64_t amount, Location location) {
  const Elixir* elixir = FindElixir(currency);
  if (!elixir) return;
  Change((*user).*elixir->balance, -amount);
  ElixirValueChanged();
  Used(currency, location, amount);
}

// What a season's run brings in is reported by its result dialog, from the sum kept here.

void DataManager::AddSpirit(int64_t amount, Location) {
  // Three sums grow together: the balance to spend, the season's total, and what this run brought
  // in for the dialog. The location goes unused, as nothing is logged here. The frozen and spring
  // spirits and the raid token follow the same pattern.
  user->spirit += amount;
  user->accSpirit += amount;
  AccSpritTemp += amount;
}

void DataManager::UseSprit(int64_t amount, Location location) {
  user->spirit -= amount;
  // Each seasonal currency has its own event for spending, so Take with its common event doesn't
  // fit.
  if (auto* events = AppEventManager::Instance())
    events->LogForestCurrencyUseEvent(CurrencyType::SPIRIT, location, amount);
}

// Clears the balance and the season's total; the sum for the result dialog isn't touched.
void DataManager::ResetSpirit() { user->spirit = user->accSpirit = 0; }

void DataManager::AddFrozenSpirit(int64_t amount, Location) {
  user->frozenSpirit += amount;
  user->frozenAccSpirit += amount;
  AccFrozenSpiritTemp += amount;
}

void DataManager::UseFrozenSprit(int64_t amount, Location location) {
  user->frozenSpirit -= amount;
  if (auto* events = AppEventManager::Instance())
    events->LogFrozenCurrencyUseEvent(CurrencyType::FROZEN_SPIRIT, location, amount);
}

void DataManager::ResetFrozenSpirit() { user->frozenSpirit = user->frozenAccSpirit = 0; }

void DataManager::AddSpringSpirit(int64_t amount, Location) {
  user->springSpirit += amount;
  user->springAccSpirit += amount;
  AccSpringSpiritTemp += amount;
}

void DataManager::UseSpringSprit(int64_t amount, Location location) {
  user->springSpirit -= amount;
  if (auto* events = AppEventManager::Instance())
    events->LogSpringCurrencyUseEvent(CurrencyType::SPRING_SPIRIT, location, amount);
}

void DataManager::ResetSpringSpirit() { user->springSpirit = user->springAccSpirit = 0; }

void DataManager::AddRaidToken(int64_t amount, Location) {
  user->raidToken += amount;
  user->raidAccToken += amount;
  AccRaidTokenTemp += amount;
}

void DataManager::UseRaidToken(int64_t amount, Location location) {
  user->raidToken -= amount;
  if (auto* events = AppEventManager::Instance())
    events->LogRaidCurrencyUseEvent(CurrencyType::RaidToken, location, amount);
}

void DataManager::ResetRaidToken() { user->raidToken = user->raidAccToken = 0; }

void DataManager::AddVPoint(int64_t amount) {
  // The goal is read before the points are added. Read afterwards, it could already belong to the
  // next grade, and the comparison below would miss the step.
  const int nextGrade = GetCurVipData().vpoint;
  user->vPoint += amount;
  // Reaching the goal exactly is enough to queue the offer.
  if (user->vPoint >= nextGrade) QueueOffer(QueuedOffer::Membership);
}

int DataManager::MasteryPoint() const {
  const auto preset = static_cast<size_t>(MasteryData::presetId);
  // A preset without an entry in the list counts as having no points.
  return preset < user->masteryPt.size() ? user->masteryPt[preset] : 0;
}

void DataManager::AddMasteryPoint(int amount, bool fromLevelup) {
  // Points from a level-up go to every preset, since each spends the same earned points in its own
  // way. Other points go to the chosen preset alone: with three presets, 1 point from a level-up
  // adds 1 to all three.
  for (size_t preset = 0; preset < user->masteryPt.size(); ++preset)
    if (fromLevelup || static_cast<int>(preset) == MasteryData::presetId)
      user->masteryPt[preset] += amount;
  if (auto* game = GameManager::Instance()) game->ExistNewMasteryPoint = true;
}

void DataManager::UseMasteryPoint(int amount) {
  const auto preset = static_cast<size_t>(MasteryData::presetId);
  if (preset < user->masteryPt.size()) user->masteryPt[preset] -= amount;
}

void DataManager::ResetMasteryPoint() {
  const auto preset = static_cast<size_t>(MasteryData::presetId);
  // Sets the points to what the level has earned instead of adding back what was spent. The other
  // presets keep theirs.
  if (preset < user->masteryPt.size()) user->masteryPt[preset] = EarnedMasteryPoints();
  SaveData(DataType::User);
}

// One point for each level after the first and 4 more for every tenth: level 25 gives 24 + 4 * 2 =
// 32, level 1 gives 0.
int DataManager::EarnedMasteryPoints() const { return user->level - 1 + 4 * (user->level / 10); }

BigInteger DataManager::GetCoinCapacity() const {
  static const BigInteger kLeast = 2'000'000'000;
  // The level's share counts once it exceeds the 2,000,000,000 that everyone has.
  BigInteger capacity = std::max<BigInteger>(
      kLeast, (NumberConst::PIGGY_DEFAULT + NumberConst::PIGGY_ADD_LV * user->level) * 20);
  capacity += GetCurVipData().gold_cap;
  // The bonus lasts as long as coins are doubled, so the capacity shrinks again when that time
  // ends.
  if (IsDoubleCoin()) capacity += NumberConst::PIGGY_RAPID_BONUS;
  const float bonus = StatCalculator::possessedSkinCoinCapacityBonus;
  // Comes last because it applies to the sum of all the parts above: 3,000,000,000 with a bonus of
  // 0.5 becomes 4,500,000,000.
  if (bonus > 0) capacity += NumberUtil::BigIntMultiply(capacity, bonus);
  return capacity;
}

bool DataManager::IsDoubleCoin() const {
  // nRGT is the second, on the server's clock, at which the doubling ends; that second itself no
  // longer counts.
  return ServerTime::NowSeconds() < static_cast<double>(time->nRGT);
}

int64_t DataManager::GetLongRewardInfoAmount(RewardType type) const {
  // Gives the current balance and not a running total. The 32-bit balances are widened on return.
  switch (type) {
    case RewardType::JEWEL:
      return user->jewel;
    case RewardType::SKILLBOOK:
      return user->sb;
    case RewardType::STONE:
      return user->stone;
    case RewardType::TEAR:
      return user->tear;
    case RewardType::EGG_RED:
      return user->eRed;
    case RewardType::EGG_GREEN:
      return user->eGreen;
    case RewardType::EGG_BLUE:
      return user->eBlue;
    case RewardType::EGG_GOLD:
      return user->eGold;
    case RewardType::MIMIC_KEY:
      return user->mimicKey;
    case RewardType::SOUL_STONE:
      return user->soulStone;
    case RewardType::HEROES_KEY:
      return user->heroesKey;
    case RewardType::SWEEP_KEY:
      return user->sweep;
    case RewardType::MAZE_KEY:
      return user->mazeKey;
    case RewardType::RUNE_PIECE:
      return user->r;
    case RewardType::PICK:
      return user->pick;
    case RewardType::SPIRIT:
      return user->spirit;
    case RewardType::FROZEN_SPIRIT:
      return user->frozenSpirit;
    case RewardType::SPRING_SPIRIT:
      return user->springSpirit;
    case RewardType::RAID_TOKEN:
      return user->raidToken;
    case RewardType::ELIXIR_GRAY:
      return user->elxG;
    case RewardType::ELIXIR_BLUE:
      return user->elxB;
    case RewardType::ELIXIR_PURPLE:
      return user->elxP;
    case RewardType::ELIXIR_YELLOW:
      return user->elxY;
    // A type without a balance here gives 0, which a caller can't tell from an empty balance.
    // Coins aren't covered, as theirs is a BigInteger.
    default:
      return 0;
  }
}
