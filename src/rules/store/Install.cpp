/*
 * Moves a save game from the server into the DataManager and fits it to the tables. SetServerData
 * runs the Install steps in a fixed order, gathers the categories that changed and saves them in
 * one go before LoadLocalData derives the stats. Most lists pass through Adopt, which drops,
 * refreshes and adds records, and the steps around it convert old layouts or repair values. The
 * user comes first because later steps need the level and points, and the passes come last because
 * ended ones still pay rewards.
 */
#include <algorithm>
#include <unordered_set>

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/settings/Preference.h"
#include "network/NetworkManager.h"
#include "network/records/LoginRecords.h"
#include "rules/GameManager.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"
#include "rules/store/PassSteps.h"

// Brings a stored save game up to the current tables and layouts. Each step answers whether it
// changed what is stored.

namespace {

const SpecDataManager& Spec() { return *SpecDataManager::Instance(); }

// Takes over the stored records, without those that the tables no longer know, and adds those that
// are new in the tables.
template <class Record, class Row>
bool Adopt(DataManager::Records<Record>& into, NullableList<std::shared_ptr<Record>>& stored,
           const std::vector<Row>& rows, bool keepUnknown = false) {
  // Has to be read before the move below. A list that was missing counts as a change even if the
  // tables add nothing to it.
  bool changed = stored.IsNull();
  into = std::move(stored);
  std::unordered_set<int> known;
  // UpdateSpecData connects the record with its present row, and a metaData that is still null
  // afterwards means there is none. Empty entries go as well. Stored ids 1, 2 and 9 with rows 1, 2
  // and 3 end as 1, 2 and 3, and the answer is true.
  const size_t removed = std::erase_if(into, [&](const auto& record) {
    if (!record) return true;
    record->UpdateSpecData();
    known.insert(record->id);
    return !record->metaData && !keepUnknown;
  });
  // New records are put at the end, so callers that need an order must sort afterwards.
  for (const Row& row : rows) {
    if (known.contains(row.id)) continue;
    into.push_back(std::make_shared<Record>(&row));
    changed = true;
  }
  return changed || removed > 0;
}

// Reads metaData without a check, so it may only follow an Adopt that drops unknown records.
template <class Record>
void SortByUnlockLevel(DataManager::Records<Record>& records) {
  std::stable_sort(records.begin(), records.end(), [](const auto& a, const auto& b) {
    return a->metaData->unlock_lv < b->metaData->unlock_lv;
  });
}

void InstallUser(DataManager& data, std::shared_ptr<UserData> stored) {
  // The user is put in place at once, because GetIntGameConfig and GetCurVipData are called on the
  // store below, and the latter reads the points of this user.
  data.user = std::move(stored);
  UserData& user = *data.user;
  user.TryMasteryPointNewVertion();
  // The values -999 here and -1 in the next two lines mark fields that have not been set yet. A
  // real 0 is left alone.
  if (user.mazeKey == -999) user.mazeKey = data.GetIntGameConfig(ConfigType::maze_free_cnt, 0);
  if (user.coinN == -1) user.coinN = user.coin;
  if (user.currentStage == -1) user.currentStage = 0;
  if (user.obtainStone != -1) {
    // Stones of a rebirth that was never paid.
    const auto stones = static_cast<float>(user.obtainStone);
    // The two shares are rounded separately, and the sum is doubled. With 100 stones and a
    // membership rate of 0.5 this gives 2 * (100 + 40 + 50) = 380. The first term is widened to 64
    // bits so that the sum and the doubling have room.
    user.stone += 2 * (int64_t{user.obtainStone} + RoundToInt(stones * 0.4f) +
                       RoundToInt(stones * data.GetCurVipData().rebirth_stone));
    // Without this mark the same stones would be paid again at every load.
    user.obtainStone = -1;
  }
  if (user.lan.empty()) user.lan = std::string(EnumName(LanguageManager::GetRecommand()));

  const auto& missions = Spec().GuideMissions();
  if (user.guideMission) user.guideMission->UpdateSpecData();
  // Nothing to do if the tables have no missions or the stored one still has its row.
  if (missions.empty() || (user.guideMission && user.guideMission->metaData)) return;
  // A mission that was taken out gives way to the one after it.
  const int id = user.guideMission ? user.guideMission->id : 0;
  // Relies on rows sorted by id. With rows 1, 2, 4 and 5, a stored mission 3 moves on to 4. A
  // player without a mission searches from 0 and so begins at the first row.
  const auto next =
      std::find_if(missions.begin(), missions.end(), [&](const auto& row) { return row.id >= id; });
  user.guideMission =
      std::make_shared<GuideMissionData>(next == missions.end() ? &missions.back() : &*next);
  // Becomes true only when no later mission exists and the last row has to stand in.
  user.guideMission->r = next == missions.end();
}

bool InstallTime(DataManager& data, std::shared_ptr<TimeData> stored) {
  // Serves as the whole record if none was stored, and otherwise as the source of the end time.
  const auto fresh = data.CreateUserTimeData();
  data.time = stored ? std::move(stored) : fresh;
  std::erase_if(data.time->vHistory, [](int id) {
    const auto& videos = Spec().VideoUrls();
    return std::none_of(videos.begin(), videos.end(),
                        [&](const auto& row) { return row.id == id; });
  });
  // Compares the pointers: they are equal only if nothing was stored and the new record was taken.
  if (data.time == fresh) return true;
  if (data.time->rEvEndT != 0) return false;
  // An end of 0 means the event was never started for this player, so its seven days begin now.
  data.time->rEvEndT = fresh->rEvEndT;
  return true;
}

// Reports no change, because SetServerData always saves the hero.
void InstallHero(DataManager& data, std::shared_ptr<HeroInfoData> stored) {
  const auto fresh = data.CreateHeroData();
  data.hero = stored ? std::move(stored) : fresh;
  HeroInfoData& hero = *data.hero;
  // Short lists are filled up with zeros and longer ones are not cut: two stored entries become
  // those two followed by four zeros. Code that reads all six places relies on this.
  for (auto* preset :
       {&hero.sS1, &hero.sS2, &hero.sS3, &hero.sS4, &hero.sS5, &hero.rS1, &hero.rS2, &hero.rS3,
        &hero.rS4, &hero.rS5, &hero.hS1, &hero.hS2, &hero.hS3, &hero.hS4, &hero.hS5})
    if (preset->size() < fresh->sS1.size()) preset->resize(fresh->sS1.size());
  if (hero.skin == 0) hero.skin = fresh->skin;
  hero.SetSeqData();
}

bool InstallEquipment(DataManager& data, NullableList<std::shared_ptr<EquipmentData>>& stored) {
  // The empty row list means that equipment is only checked and never added, since owning an item
  // is not a matter of the tables.
  bool changed =
      Adopt(data.equipments, stored, std::vector<EquipmentNewMetaData>());  // none by itself
  for (const auto& item : data.equipments) {
    // The |= makes the call for every item, where a || would stop converting after the first
    // change.
    changed |= item->TryConvertNewVertion();
    // The level is always worked out from grade and exp, so the stored one has no weight. The
    // metaData is present, as Adopt has dropped items without a row.
    item->lv = DataManager::GetEquipmentLv(item->metaData->grade, item->exp);
  }
  return changed;
}

bool InstallQuests(DataManager& data, NullableList<std::shared_ptr<QuestData>>& stored) {
  const bool changed = Adopt(data.quests, stored, Spec().Quests());
  // What was paid stays done when the tables ask for more since, and counts for the others.
  for (const auto& quest : data.quests)
    if (quest->rewarded) quest->cur = std::max(quest->cur, quest->Max());
  // Quests of earlier seven-day events begin anew when their turn comes again.
  for (const auto& event : Spec().PassEvents()) {
    if (event.type != PassEventType::EVENT_7 || !PassRuns(event)) continue;
    for (const auto& quest : data.quests) {
      const QuestMetaData& row = *quest->metaData;
      // Leaves out everything but event quests of another set. With set 3 running, the quests of
      // set 2 start over and those of set 3 keep their progress.
      if (row.step_key != 0 || row.term != QuestTerm::EVENT || row.set_id == event.set_id) continue;
      quest->cur = 0;
      quest->rewarded = quest->rewardedAd = false;
    }
    // The first running event of this type decides. A second one would reset the quests of the
    // first.
    break;
  }
  return changed;
}

bool InstallSkills(DataManager& data, NullableList<std::shared_ptr<SkillData>>& stored) {
  bool changed = Adopt(data.skills, stored, Spec().Skills());
  for (const auto& skill : data.skills) {
    // Opens skills whose level was reached while they were missing from the save or had another
    // limit. At player level 20, a locked skill for 15 goes to 1 and one for 25 stays at 0.
    if (skill->lv != 0 || skill->metaData->unlock_lv > data.user->level) continue;
    skill->lv = 1;
    changed = true;
  }
  // Comes after Adopt, which puts new skills at the end whatever their level.
  SortByUnlockLevel(data.skills);
  return changed;
}

bool InstallMasteries(DataManager& data, NullableList<std::shared_ptr<MasteryData>>& stored) {
  // A mastery of the oldest layout.
  const auto isOldest = [](const auto& mastery) { return mastery && mastery->id == 10001; };
  // Must look at the stored list before Adopt, which moves it away and drops records without a
  // row.
  if (std::any_of(stored.begin(), stored.end(), isOldest)) data.ResetMasteryPoint();
  bool changed = Adopt(data.masteries, stored, Spec().Masteries());
  for (const auto& mastery : data.masteries) changed |= mastery->TryConvertNewVertion();
  // The call stands on the left so that it runs even when changed is already true. The other way
  // round, the || would skip it.
  return data.ValidationMasteryCommanderPoint() || changed;
}

bool InstallRunes(DataManager& data, NullableList<std::shared_ptr<RuneData>>& stored) {
  const bool changed = Adopt(data.runes, stored, Spec().Runes());
  if (changed) data.ChangeRunePiece();
  SortByUnlockLevel(data.runes);
  return changed;
}

bool InstallNpcs(DataManager& data, NullableList<std::shared_ptr<NpcData>>& stored) {
  bool changed = Adopt(data.npc, stored, Spec().Npcs());
  for (const auto& helper : data.npc) {
    // A targetStage of 0 means that the helper has not been set up, so values that the player
    // already has are left alone.
    if (helper->metaData->type != NpcType::REBIRTH || helper->targetStage != 0) continue;
    helper->targetStage = 31;
    helper->rebirthDiff = 1;
    changed = true;
  }
  return changed;
}

// Comes last: passes that have ended pay into all the others.
DataType InstallPasses(DataManager& data, NullableList<std::shared_ptr<PassEventData>>& stored) {
  // A missing list is noted as a change, so that the category is written even if no pass is
  // running.
  DataType changed = stored.IsNull() ? DataType::PassEvent : DataType{};
  DataManager::Records<PassEventData> ended;
  data.passEvents = {};
  for (const auto& pass : stored) {
    if (!pass) continue;
    pass->UpdateSpecData();
    const PassEventMetaData* row = pass->metaData;
    // A pass stays if its row exists and either the row does not ask for removal or the pass still
    // runs. One that is over but not marked for removal is therefore kept.
    const bool stays = row && (row->remove_expired != 1 || PassRuns(*row));
    (stays ? data.passEvents : ended).push_back(pass);
  }
  // Rewards are paid after the split, when the passes to keep are already in the store. PayLeft
  // answers which categories it touched, so that they are saved too. A pass without a row cannot
  // be paid and is just dropped.
  for (const auto& pass : ended) {
    changed |= DataType::PassEvent;
    if (pass->metaData) changed |= data.PayLeft(*pass);
  }
  for (const auto& row : Spec().PassEvents()) {
    const auto pass = std::find_if(data.passEvents.begin(), data.passEvents.end(),
                                   [&](const auto& record) { return record->id == row.id; });
    if (pass != data.passEvents.end()) {
      // A kept pass also receives the steps of its set, so steps that joined the table after it
      // began can reach the player.
      AddPassSteps((*pass)->passRewards, row.set_id);
    } else if (PassRuns(row)) {
      // An ended pass does not come back here: if it still has a row, PassRuns was false for it.
      data.passEvents.push_back(NewPass(row));
      changed |= DataType::PassEvent | DataType::Quest;
      // Its quests may be those of the last one.
      if (row.type == PassEventType::EVENT_7 || row.type == PassEventType::EVENT_MAZE_S2)
        QuestManager::ResetEventQuests(row.set_id);
      // These counters belong to the last round of the event and start over with the new pass.
      // They need no category of their own, since the user is always saved.
      if (row.type == PassEventType::EVENT_MAZE_S2) data.user->mazeS2 = 0;
      if (row.type == PassEventType::RAID) data.user->raidAccToken = 0;
    }
  }
  return changed;
}

bool InstallCompanions(DataManager& data, NullableList<std::shared_ptr<HeroesData>>& stored) {
  const bool changed = Adopt(data.heroes, stored, Spec().HeroesMetas());
  // Adopt appends new companions at the end, so the order by id has to be restored.
  std::stable_sort(data.heroes.begin(), data.heroes.end(),
                   [](const auto& a, const auto& b) { return a->id < b->id; });
  return changed;
}

bool InstallSkins(DataManager& data, NullableList<std::shared_ptr<SkinData>>& stored) {
  // Skins are taken over as they are, without a look at the tables.
  bool changed = stored.IsNull();
  data.skins = std::move(stored);
  // Whatever was lost, the first skin is the player's.
  const auto first = data.CreateSkinData().front();
  if (std::none_of(data.skins.begin(), data.skins.end(),
                   [&](const auto& skin) { return skin->id == first->id; })) {
    data.skins.push_back(first);
    changed = true;
  }
  return changed;
}

bool InstallComeback(DataManager& data, std::shared_ptr<ComebackEventData> stored) {
  // Has to be noted before the move below, which leaves stored empty in either case.
  const bool missing = !stored;
  data.comebackEvent = stored ? std::move(stored) : data.CreateComebackData();
  if (missing) return true;
  ComebackEventData& event = *data.comebackEvent;
  event.UpdateSpecData();
  // The event is no longer in the tables, so there is no set to take steps from. The record stays,
  // and its id still counts in ValidateComebackUser.
  if (!event.metaData) return false;
  // Asked before AddPassSteps, which would otherwise have filled the list already.
  const bool changed = event.passRewards.empty();
  AddPassSteps(event.passRewards, event.metaData->pass_set_id);
  return changed;
}

}  // namespace

// The lists in the save are moved out while installing, so the same LobbyInfo must not be
// installed twice. Without data nothing changes, and isDataLoaded keeps its value.
void DataManager::SetServerData(const std::shared_ptr<LobbyInfo>& data) {
  if (!data) {
    LogError("there is no save game to install");
    return;
  }
  UserServerData* save = data->UserData.get();
  // A save without a user belongs to a new player, who gets all defaults, and everything is
  // written back at once.
  if (!save || !save->user) {
    CreateAllData();
    SaveData(DataType::ALL);
    if (auto* language = LanguageManager::Instance()) language->UpdateLan(user->lan);
    LoadLocalData();
    return;
  }

  // User and hero are always saved, as their steps do not report whether they changed anything.
  DataType changed = DataType::User | DataType::Hero;
  auto note = [&](bool isChanged, DataType category) {
    if (isChanged) changed |= category;
  };
  // Later ones look at earlier ones.
  InstallUser(*this, save->user);
  // Follows InstallUser, which fills in a language if none was stored, and comes before the steps
  // that might produce text.
  if (auto* language = LanguageManager::Instance()) language->UpdateLan(user->lan);
  note(InstallTime(*this, save->time), DataType::Time);
  InstallHero(*this, save->hero);
  note(save->purchases.IsNull(), DataType::Purchase);
  purchases = save->purchases;
  note(InstallEquipment(*this, save->equipments), DataType::Equipment);
  // Quests must be in place before InstallPasses, which resets event quests when a new pass
  // begins.
  note(InstallQuests(*this, save->quests), DataType::Quest);
  note(Adopt(achievements, save->achievements, Spec().Achievements()), DataType::Quest);
  note(InstallSkills(*this, save->skills), DataType::Skill);
  note(InstallMasteries(*this, save->masteries), DataType::Mastery);
  note(InstallRunes(*this, save->runes), DataType::Rune);
  // Challenges are kept even without a row, so their metaData may be null. Code that walks this
  // list has to check for that.
  note(Adopt(challenges, save->challenges, Spec().Challenges(), true), DataType::Challenge);
  note(Adopt(collections, save->collections, Spec().Collections()), DataType::Collection);
  note(!save->rebirthshop, DataType::RebirthShop);
  rebirthShop = save->rebirthshop ? save->rebirthshop : std::make_shared<RebirthShopData>();
  rebirthShop->UpdateData();
  note(InstallNpcs(*this, save->npc), DataType::Npc);
  note(InstallCompanions(*this, save->heroes), DataType::Heroes);
  note(Adopt(heroesFriendship, save->heroesFriendship, Spec().HeroesFriendships()),
       DataType::HeroesFriendship);
  note(InstallSkins(*this, save->skins), DataType::Skins);
  note(!save->setting, DataType::Setting);
  settingData = save->setting ? save->setting : CreateSettingData();
  note(InstallComeback(*this, save->comeback), DataType::Comeback);
  // Needs both the user's counters and the converted masteries, since it compares their sum with
  // what was earned.
  note(CheckValidationMasteryPoint(), DataType::Mastery);
  changed |= InstallPasses(*this, save->passEvents);
  // One save covers all steps, including the categories that ended passes paid into.
  SaveData(changed);
  LoadLocalData();
}

// In each preset the unspent points and the levels bought must add up to the points earned. If 50
// were earned but 10 unspent and 35 used make 45, the levels go to 0 and all 50 are free again.
bool DataManager::CheckValidationMasteryPoint() {
  bool repaired = false;
  for (size_t preset = 0; preset < user->masteryPt.size(); ++preset) {
    int points = user->masteryPt[preset];
    for (const auto& mastery : masteries)
      if (preset < mastery->level.size()) points += mastery->level[preset];
    if (points != EarnedMasteryPoints()) {
      for (const auto& mastery : masteries)
        if (preset < mastery->level.size()) mastery->level[preset] = 0;
      user->masteryPt[preset] = EarnedMasteryPoints();
      repaired = true;
    }
    auto* game = GameManager::Instance();
    // Set for any preset with unspent points, also when nothing had to be repaired.
    if (game && user->masteryPt[preset] > 0) game->ExistNewMasteryPoint = true;
  }
  return repaired;
}

bool DataManager::ValidationMasteryCommanderPoint() {
  constexpr int kLastStageWithout = 98;  // commanders open after it
  // From stage 99 on, commander levels are legitimate and stay untouched.
  if (user->GetCheckBestStage() > kLastStageWithout) return false;
  int returned = 0;
  for (const auto& mastery : masteries)
    if (mastery->metaData && mastery->metaData->type == MasteryType::COMMANDER)
      returned += mastery->ResetLevel();
  // If no levels were taken back there is nothing to return or save.
  if (returned < 1) return false;
  AddMasteryPoint(returned, false);
  return true;
}

void DataManager::LoadLocalData() {
  // Needs the settings and masteries in place, so both ways through SetServerData call this at
  // their end.
  RefreshStatusData();
  const auto* network = NetworkManager::Instance();
  friendLocalHistory = Preference::LoadListPreference<FriendLocalHistoryData>(
      Pref::FRIEND_HISTORY_DATA, network ? network->Server() : 0);
  // Set last, because UpdateStageRanking takes it as the sign that the store can be read.
  isDataLoaded = true;
}

void DataManager::SetComebackData(const ComebackEventMetaData* row) {
  // What is left of the old event is paid while comebackEvent still holds it, so this must come
  // before the new one replaces it. The row must not be null, and ValidateComebackUser delivers a
  // fitting one.
  const DataType changed = PayLeftOfJourney() | DataType::Comeback | DataType::Quest;
  QuestManager::ResetEventQuests(row->quest_set_id);  // the last one's are done
  comebackEvent = std::make_shared<ComebackEventData>(row);
  AddPassSteps(comebackEvent->passRewards, row->pass_set_id);
  SaveData(changed);
}
