/*
 * Serves the forest, the frozen valley and the spring from one table, so that a single set of
 * methods covers all three. Of picks a row, and the methods reach the live records through the
 * row's pointers to members, applied to Data() at the moment of the call. The rows hold no
 * progress themselves: levels, weeks, scores and balances stay in the hero, user, time and data
 * manager records. StatCalculator recognises the running season by the address of its row, so rows
 * must be passed by reference and not copied.
 */
#include "rules/SeasonMode.h"

#include "data/records/RewardData.h"
#include "data/records/progress/PassEventData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageID.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "rules/GameManager.h"
#include "rules/PassGifts.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

using D = DataManager;
using H = HeroInfoData;
using U = UserData;

// The order of the rows is fixed by the indices in Of. Within a row, levels, levelIcons and
// autoLevels run in parallel: BuyLevels uses one index for the level, its switch and its cap. The
// spirit upgrade is second in the forest and the frozen valley but third in the spring, which is
// why spiritLevel names it separately. What a row leaves out takes its default: the frozen valley
// and the spring keep the profile order 0, 1, 2, and the spring has no quest.
const SeasonMode kModes[] = {
    {.type = GameType::Forest,
     .word = "forest",
     .pass = PassEventType::FOREST,
     .bundle = AssetBundleType::FOREST,
     .music = SoundBGM::bgm_forest_normal,
     .title = LanguageID::COMMON_FOREST,
     .waveName = LanguageID::COMMON_FOREST_STAGE,
     .askExit = LanguageID::MSG_ASK_GIVEUP_FOREST,
     .firstDay = 1,
     .board = "Forest_S",
     .hasSections = true,
     .currentWeek = &TimeData::latWeekIndex,
     .week = &U::forestWeekIndex,
     .room = &U::forestRoomIndex,
     .score = &U::forestScore,
     .lastRank = &U::forestLastRank,
     .spirit = RewardType::SPIRIT,
     .flight = UIPoolObjectType::ui_forest_fx,
     .currency = CurrencyType::SPIRIT,
     .location = CurrencyLocation::FOREST,
     .ranking = CurrencyLocation::FOREST_RANKING,
     .passLocation = CurrencyLocation::EVENT_PASS_FOREST,
     .balance = &D::Spirit,
     .gained = &D::AccSprit,
     .add = &D::AddSpirit,
     .use = &D::UseSprit,
     .unreported = &D::AccSpritTemp,
     .levels = {&H::forest_1, &H::forest_2, &H::forest_3},
     .levelIcons = {"stat_atk", "currency_SPIRIT", "stat_move"},
     .profileLevels = {&RankInfo::f_a, &RankInfo::f_m, &RankInfo::f_s},
     .profileOrder = {0, 2, 1},
     .autoLevels = {Pref::FOREST_AUTO_ATK, Pref::FOREST_AUTO_SPIRIT, Pref::FOREST_AUTO_MOVE},
     .spiritBonus =
         [] { return StatCalculator::GetSpiritUpgradeStat(ForestUpgradeType::FOREST_SPIRIT); },
     .spiritLevel = &H::forest_2,
     .quest = QuestID::COLLECT_SPIRITS,
     .key = &D::GetForestKey,
     .rankReward = &D::GetForestRewardData,
     .runningPass = &D::ForestPassData,
     .resetPass = &D::ResetForestPassEvent,
     .reset = &H::ResetForestData,
     .vip = PurchaseProductID::gm_forest_pass_vip,
     .vvip = PurchaseProductID::gm_forest_pass_vvip,
     .autoPlay = Pref::FOREST_AUTO_PLAY,
     .autoLeft = &TimeData::forestAuto,
     .autoVideo = &TimeData::forestAd,
     .video = RewardVideoType::ADD_FOREST_AUTO,
     .loadout = {Pref::FOREST_SKILL, Pref::FOREST_RUNE, Pref::FOREST_HEROES}},
    {.type = GameType::Frozen,
     .word = "frozen",
     .pass = PassEventType::FROZEN,
     .bundle = AssetBundleType::FROZEN,
     .music = SoundBGM::bgm_frozen_forest,
     .title = LanguageID::COMMON_FROZEN_VALLEY,
     .waveName = LanguageID::COMMON_FOREST_STAGE,
     .askExit = LanguageID::MSG_ASK_EXIT_FROZEN_FOREST,
     .firstDay = 4,
     .board = "FrozenValley_S",
     .hasSections = false,
     .currentWeek = &TimeData::latWeekThursdayIndex,
     .week = &U::frozenWeekIndex,
     .room = &U::frozenRoomIndex,
     .score = &U::frozenScore,
     .lastRank = &U::frozenLastRank,
     .spirit = RewardType::FROZEN_SPIRIT,
     .flight = UIPoolObjectType::ui_frozen_fx,
     .currency = CurrencyType::FROZEN_SPIRIT,
     .location = CurrencyLocation::FROZEN,
     .ranking = CurrencyLocation::FROZEN_RANKING,
     .passLocation = CurrencyLocation::EVENT_PASS_FROZEN,
     .balance = &D::FrozenSpirit,
     .gained = &D::AccFrozenSpirit,
     .add = &D::AddFrozenSpirit,
     .use = &D::UseFrozenSprit,
     .unreported = &D::AccFrozenSpiritTemp,
     .levels = {&H::frozen_1, &H::frozen_2, &H::frozen_3},
     .levelIcons = {"stat_atk", "currency_FROZEN_SPIRIT", "stat_hp"},
     .profileLevels = {&RankInfo::fz_a, &RankInfo::fz_s, &RankInfo::fz_d},
     .autoLevels = {Pref::FROZEN_AUTO_ATK, Pref::FROZEN_AUTO_SPIRIT, Pref::FROZEN_AUTO_TOWER},
     .spiritBonus =
         [] {
           return StatCalculator::GetFrozenSpiritUpgradeStat(FrozenUpgradeType::FROZEN_SPIRIT);
         },
     .spiritLevel = &H::frozen_2,
     .quest = QuestID::COLLECT_FROZEN_SPIRITS,
     .key = &D::GetFrozenKey,
     .rankReward = &D::GetFrozenRewardData,
     .runningPass = &D::FrozenPassData,
     .resetPass = &D::ResetFrozenPassEvent,
     .reset = &H::ResetFrozenData,
     .vip = PurchaseProductID::gm_frozen_pass_vip,
     .vvip = PurchaseProductID::gm_frozen_pass_vvip,
     .autoPlay = Pref::FROZEN_AUTO_PLAY,
     .autoLeft = &TimeData::frozenAuto,
     .autoVideo = &TimeData::frozenAd,
     .video = RewardVideoType::ADD_FROZEN_AUTO,
     .loadout = {Pref::FROZEN_SKILL, Pref::FROZEN_RUNE, Pref::FROZEN_HEROES}},
    {.type = GameType::Spring,
     .word = "spring",
     .pass = PassEventType::SPRING,
     .bundle = AssetBundleType::SPRING,
     .music = SoundBGM::bgm_spring,
     .title = LanguageID::COMMON_SPRING_ELEMENTAL,
     .waveName = LanguageID::COMMON_SPRING_STAGE,
     .askExit = LanguageID::MSG_ASK_GIVEUP_SPRING,
     .firstDay = 6,
     .board = "Spring_S",
     .hasSections = true,
     .currentWeek = &TimeData::latWeekSaturdayIndex,
     .week = &U::springWeekIndex,
     .room = &U::springRoomIndex,
     .score = &U::springScore,
     .lastRank = &U::springLastRank,
     .spirit = RewardType::SPRING_SPIRIT,
     .flight = UIPoolObjectType::ui_spring_fx,
     .currency = CurrencyType::SPRING_SPIRIT,
     .location = CurrencyLocation::SPRING,
     .ranking = CurrencyLocation::SPRING_RANKING,
     .passLocation = CurrencyLocation::EVENT_PASS_SPRING,
     .balance = &D::SpringSpirit,
     .gained = &D::AccSpringSpirit,
     .add = &D::AddSpringSpirit,
     .use = &D::UseSpringSprit,
     .unreported = &D::AccSpringSpiritTemp,
     .levels = {&H::spring_1, &H::spring_2, &H::spring_3},
     .levelIcons = {"stat_atk", "stat_hero_star_rate", "currency_SPRING_SPIRIT"},
     .profileLevels = {&RankInfo::s_a, &RankInfo::s_t, &RankInfo::s_s},
     .autoLevels = {Pref::SPRING_AUTO_ATK, Pref::SPRING_AUTO_SPAWN, Pref::SPRING_AUTO_SPIRIT},
     .spiritBonus =
         [] { return StatCalculator::GetSpringUpgradeStat(SpringUpgradeType::SPRING_SPIRIT); },
     .spiritLevel = &H::spring_3,
     .key = &D::GetSpringKey,
     .rankReward = &D::GetSpringRewardData,
     .runningPass = &D::SpringPassData,
     .resetPass = &D::ResetSpringPassEvent,
     .reset = &H::ResetSpringData,
     .vip = PurchaseProductID::gm_spring_pass_vip,
     .vvip = PurchaseProductID::gm_spring_pass_vvip,
     .autoPlay = Pref::SPRING_AUTO_PLAY,
     .autoLeft = &TimeData::springAuto,
     .autoVideo = &TimeData::springAd,
     .video = RewardVideoType::ADD_SPRING_AUTO,
     .loadout = {Pref::SPRING_SKILL, Pref::SPRING_RUNE, Pref::SPRING_HEROES}}};

}  // namespace

// Every type other than Frozen and Spring gets the forest's row, so a caller that may hold a type
// from outside the seasons has to check it first.
const SeasonMode& SeasonMode::Of(GameType type) {
  return kModes[type == GameType::Frozen ? 1 : type == GameType::Spring ? 2 : 0];
}

// `place` is an index into levels and equals the number of the upgrade in the mode's own enum.
// BuyLevels refuses a level that has reached the cap: with a cap of 500, a level of 499 can still
// rise to 500, but no further. Upgrades without a configured cap get INT32_MAX, which also keeps
// the int from overflowing.
int SeasonMode::MaxLevel(int place) const {
  if (type == GameType::Forest && place == ToInt(ForestUpgradeType::FOREST_MOVE))
    return Data().GetIntGameConfig(ConfigType::forest_speed_maxLv, 500);
  if (type == GameType::Spring && place == ToInt(SpringUpgradeType::SPRING_SPAWN_TIME))
    return Data().GetIntGameConfig(ConfigType::spring_spawnCount_maxLv, 900);
  return INT32_MAX;
}

// A stored week of 0 counts as not played, so there is nothing to settle. Otherwise any difference
// from the current index ends the week: a stored 12 is over once the current index is 13.
bool SeasonMode::IsWeekOver() const {
  const int played = Data().user.get()->*week;
  return played != 0 && played != (*Data().time).*currentWeek;
}

// Levels rise in the hero record at once, while the spirits are only counted in `left` and taken
// in one go at the end. With all three switched on at level 3 and 20 spirits, the first round
// costs 9 and leaves 11, the second raises two of them for 4 each and leaves 3, and the third
// finds nothing affordable. The levels end at 5, 5 and 4, for 17 spirits.
void SeasonMode::BuyLevels() const {
  bool isOn[3];
  for (int i = 0; i < 3; ++i) isOn[i] = Preference::LoadPreference(autoLevels[i], false);
  const int64_t before = (Data().*balance)();
  int64_t left = before;
  // Round by round, so that they rise together. A level costs what it stands at.
  for (bool bought = true; bought;) {
    bought = false;
    for (int i = 0; i < 3; ++i) {
      int& level = (*Data().hero).*levels[i];
      // A level below 1 is passed over, since by the pricing rule it would cost nothing. One that
      // is too dear does not end the round, because a cheaper one may still follow it.
      if (!isOn[i] || level < 1 || level > left || level >= MaxLevel(i)) continue;
      left -= level++;
      bought = true;
    }
  }
  // Each bought level costs at least 1, so an unchanged balance proves that nothing was bought,
  // and both the spending and the notice to StatCalculator are skipped.
  if (left == before) return;
  (Data().*use)(before - left, CurrencyLocation::UPGRADE);
  // Comes last, so that whoever reacts to it finds both the new levels and the reduced balance.
  StatCalculator::SeasonLevelsBought();
}

float SeasonMode::LevelRate(int place) const {
  using enum ConfigType;
  // Both arrays follow the order of levels, and `place` has to be 0 to 2, as nothing checks it
  // here. The frozen valley has no rates of its own and reads the forest's, just as StatCalculator
  // does for the fight, so shown and applied values agree.
  static constexpr ConfigType kForest[] = {forest_stat_atk, forest_stat_spirit, forest_stat_move};
  static constexpr ConfigType kSpring[] = {spring_stat_atk, spring_stat_spawnTime,
                                           spring_stat_spirit};
  const auto& rates = type == GameType::Spring ? kSpring : kForest;
  return Data().GetFloatGameConfig(rates[place], 0.01f);
}

// The first day of the mode's week is all that the decision needs from the row: Monday for the
// forest, Thursday for the frozen valley, Saturday for the spring.
bool SeasonMode::IsOpen() const { return GameManager::CanPlayWeeklyRankingContents(firstDay); }

void SeasonMode::PostScore(int points,
                           std::function<void(std::shared_ptr<WeeklyRankingInfo>)> onResult) const {
  // A mode with sections sends 0 in place of the room's week index, so only the frozen valley
  // passes its stored week. The callback takes over onResult and does not hold the mode.
  NetworkManager::Instance()->UpdateWeeklyRanking(
      (Data().*key)(), hasSections ? 0 : Data().user.get()->*week, points, true,
      Data().GetRankInfo(),
      [onResult = std::move(onResult)](NetworkState state,
                                       std::shared_ptr<WeeklyRankingInfo> info) {
        // Every state but NORMAL reaches the caller as null, so a caller tests one pointer and not
        // the network state. onResult is called unchecked and must therefore hold a function.
        onResult(state == NetworkState::NORMAL ? std::move(info) : nullptr);
      });
}

std::shared_ptr<PassEventData> SeasonMode::WeeksPass() const {
  // The first record of this mode's pass type wins. Records whose metadata has not been resolved
  // are skipped, because the type is read from it.
  for (const auto& record : Data().passEvents)
    if (record->metaData && record->metaData->type == pass) return record;
  return nullptr;
}

// Gifts are measured against what was gained over the season and not against the balance, so
// spending spirits on levels does not take a reached gift away.
bool SeasonMode::HasPassReward(const PassEventData& record) const {
  return HasGifts(record, (Data().*gained)());
}

// Sends what has been gained since the last report as one event. `gain` is a reference into the
// data manager, so setting it to 0 clears the counter there.
void SeasonMode::ReportGain() const {
  auto* events = AppEventManager::Instance();
  auto& gain = Data().*unreported;
  // Leaving before the counter is cleared keeps the amount for a later report.
  if (!events) return;
  const auto log = type == GameType::Forest   ? &AppEventManager::LogForestCurrencyGetEvent
                   : type == GameType::Frozen ? &AppEventManager::LogFrozenCurrencyGetEvent
                                              : &AppEventManager::LogSpringCurrencyGetEvent;
  (events->*log)(currency, location, gain);
  // Cleared only after the event has been given the amount; the other way round it would report 0.
  gain = 0;
}

// The three entry points differ only in the row they pick. As with BuyLevels itself, saving is
// left to whoever calls them.
void GameManager::CheckAutoForestUpgrade() { SeasonMode::Of(GameType::Forest).BuyLevels(); }
void GameManager::CheckAutoFrozenUpgrade() { SeasonMode::Of(GameType::Frozen).BuyLevels(); }
void GameManager::CheckAutoSpringUpgrade() { SeasonMode::Of(GameType::Spring).BuyLevels(); }
