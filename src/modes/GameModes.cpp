// Into the side modes.
#include <algorithm>

#include "data/records/RemoteHeroData.h"
#include "data/spec/LanguageID.h"
#include "data/spec/NumberConst.h"
#include "engine/math/Round.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "modes/dungeon/DungeonMapManager.h"
#include "network/NetworkManager.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/QuestManager.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

namespace {

// Cuts the fraction off, so that times are compared and stored as whole seconds.
std::int64_t Now() { return static_cast<std::int64_t>(NetworkManager::NowSeconds()); }

// What sets one dungeon apart from another, so that PlayDungeonAuto can treat them all alike.
struct DungeonEntry {
  DungeonType type;
  // Points to a member of TimeData: time.*entry->opens reads and writes the time of just this
  // dungeon.
  std::int64_t TimeData::*opens;
  int wait;
  // Where the slots chosen for this dungeon are kept, apart from those of the stage.
  Pref skills, runes, heroes;
  CommonEvent event;
};
constexpr DungeonEntry kDungeons[] = {
    {DungeonType::COIN, &TimeData::nextCoinDGT, NumberConst::DUNGEON_COIN_TIME, Pref::DG_1_SKLL,
     Pref::DG_1_RUNE, Pref::DG_1_HEROES, CommonEvent::PLAY_DUNGEON_COIN},
    {DungeonType::EQUIP, &TimeData::nextEquipDGT, NumberConst::DUNGEON_EQUIP_TIME, Pref::DG_2_SKLL,
     Pref::DG_2_RUNE, Pref::DG_2_HEROES, CommonEvent::PLAY_DUNGEON_EQUIP},
    {DungeonType::EXP, &TimeData::nextExpDGT, NumberConst::DUNGEON_EXP_TIME, Pref::DG_3_SKLL,
     Pref::DG_3_RUNE, Pref::DG_3_HEROES, CommonEvent::PLAY_DUNGEON_EXP}};

// Ties a challenge to the quest and the event that count its tries.
struct ChallengeEntry {
  ChallengeType type;
  QuestID quest;
  CommonEvent event;
};
constexpr ChallengeEntry kChallenges[] = {
    {ChallengeType::TREASURE, QuestID::SUDDENDEATH_TRYCOUNT, CommonEvent::PLAY_CHALLENGE_RUNE},
    {ChallengeType::BOSS, QuestID::BOSS_TRYCOUNT, CommonEvent::PLAY_CHALLENGE_STONE},
    {ChallengeType::TOWER, QuestID::TOWER_TRYCOUNT, CommonEvent::PLAY_CHALLENGE_SKELETON}};

// Runs start only when the bundle has loaded. What a try costs is therefore taken inside start:
// after a failed load no ticket is spent, and the player is told to check the network.
void WithBundle(AssetBundleType bundle, std::function<void()> start) {
  LoadingPop::ShowPop();
  AssetBundleManager::Instance()->LoadAsset(bundle, [start = std::move(start)](bool loaded) {
    LoadingPop::HidePop();
    if (loaded) return start();
    ToastPop::ShowPop(LanguageID::MSG_CHECK_NETWORK);
    if (auto* battle = InGameManager::Instance()) battle->SetStageSkillRune();
  });
}

}  // namespace

// Enters a dungeon if its waiting time is over; an unknown type or a missing battle ends the call
// before anything changes.
void GameManager::PlayDungeonAuto(int type, int lv) {
  auto* battle = InGameManager::Instance();
  const auto* entry = std::find_if(std::begin(kDungeons), std::end(kDungeons),
                                   [&](const auto& row) { return ToInt(row.type) == type; });
  if (!battle || entry == std::end(kDungeons)) return;
  TimeData& time = *Data().UserTimeData();
  // The second in opens itself is still closed: with 1000 stored, entry fails at 1000 and works at
  // 1001.
  if (Now() <= time.*entry->opens) return;
  HeroInfoData& hero = *Data().GetHeroInfoData();
  // Must come before the three lines that overwrite the slots, as it hands the present ones to the
  // battle.
  battle->SetStageSkillRuneNumber(hero.sSlot, hero.rSlot, hero.hSlot);
  const int server = NetworkManager::Instance()->Server();
  hero.sSlot = Preference::LoadPreference(entry->skills, 1, server);
  hero.rSlot = Preference::LoadPreference(entry->runes, 1, server);
  hero.hSlot = Preference::LoadPreference(entry->heroes, 1, server);
  // The wait begins on entry, not at the end of the battle.
  time.*entry->opens = Now() + DungeonMapManager::ReopensAfter(entry->wait);
  // Comes after the slots and the time have both changed, so that one save covers them.
  Data().SaveData(DataType::Npc | DataType::Time);
  battle->PlayDungeon(entry->type, lv);
  AppEventManager::Instance()->LogCommonEvent(entry->event);
}

// type is captured by value, since the load may finish after this call has returned.
void GameManager::PlayChallenge(int type) {
  WithBundle(AssetBundleType::CHALLENGE, [type] { StartChallenge(type); });
}

// The part that waits for the bundle. It looks up the battle, the challenge and the table row
// first, so that a miss in one of them costs no ticket.
void GameManager::StartChallenge(int type) {
  auto* battle = InGameManager::Instance();
  const auto challenge = Data().GetChallengeDataByType(static_cast<ChallengeType>(type));
  const auto* entry = std::find_if(std::begin(kChallenges), std::end(kChallenges),
                                   [&](const auto& row) { return ToInt(row.type) == type; });
  if (!battle || !challenge || entry == std::end(kChallenges)) return;
  challenge->ticket -= 1;
  // The stamp is the stored latLogin, not the present second.
  challenge->dateNumber = Data().UserTimeData()->latLogin;
  // One try counts for two quests: the one shared by all challenges and the one of its kind.
  QuestManager::ReportQuest(QuestID::TRY_CHALLENGE, 1, false, true);
  QuestManager::ReportQuest(entry->quest, 1, false, true);
  AppEventManager::Instance()->LogCommonEvent(entry->event);
  // Placed after the ticket and both quest reports, so that a single save takes them along.
  Data().SaveData(DataType::User | DataType::Quest | DataType::Challenge);
  battle->PlayChallenge(entry->type);
  if (auto* ui = GameUI::Instance()) ui->CloseAllTab();
  RefreshUI();
}

// The captured shared_ptr keeps the opponent alive while the bundle loads.
void GameManager::PlayPvp(std::shared_ptr<RemoteHeroData> rHeroData) {
  WithBundle(AssetBundleType::PVP, [rHeroData] { StartPvp(rHeroData); });
}

void GameManager::StartPvp(std::shared_ptr<RemoteHeroData> rHeroData) {
  auto* battle = InGameManager::Instance();
  // Asked only now, after the load, because the battle may have changed in the meantime.
  if (!battle || !rHeroData) return;
  TimeData& time = *Data().UserTimeData();
  // The clock for new tries starts when the last one is used: from 1 to 0 sets nPTT, from 3 to 2
  // leaves it alone.
  if (--time.pvpT <= 0) time.nPTT = Now() + NumberConst::PVP_REGEN_TIME;
  Data().SaveData(DataType::Time);
  // The opponent's skills, runes and companions are brought up to date before PlayPvp gets them.
  for (const auto& skill : rHeroData->skills) skill->UpdateSpecData();
  for (const auto& rune : rHeroData->runes) rune->UpdateSpecData();
  for (const auto& companion : rHeroData->heroesList) companion->UpdateSpecData();
  battle->PlayPvp(rHeroData);
  AppEventManager::Instance()->LogCommonEvent(CommonEvent::PVP_PLAY);
}

// These three differ only in the season they name; what is bought is decided in BuyLevels.
void GameManager::CheckAutoForestUpgrade() { SeasonMode::Of(GameType::Forest).BuyLevels(); }
void GameManager::CheckAutoFrozenUpgrade() { SeasonMode::Of(GameType::Frozen).BuyLevels(); }
void GameManager::CheckAutoSpringUpgrade() { SeasonMode::Of(GameType::Spring).BuyLevels(); }
