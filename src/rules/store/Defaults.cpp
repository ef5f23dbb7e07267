/*
 * Builds the records of a new player from the spec tables. CreateAllData fills the whole store at
 * once, which SetServerData uses when a save game has no user. The Create functions return fresh
 * records and leave the store alone, so the install code also calls several of them for parts that
 * a save game lacks. Most lists hold one record for each table row, while equipment is added last,
 * because the four starter items have to be written into the hero that was made before.
 */
#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/text/NumberUtil.h"
#include "network/NetworkManager.h"
#include "rules/Items.h"
#include "rules/store/DataManager.h"
#include "rules/store/PassSteps.h"

namespace {

constexpr int kFirstSkill = 10001, kFirstSkin = 10001;
constexpr int64_t kRebirthEvent = 7 * 86400;  // seconds from the first login

// The tables must be loaded before anything here runs, as the instance is dereferenced without a
// check.
const SpecDataManager& Spec() { return *SpecDataManager::Instance(); }

// Record has to be named by the caller, while Row follows from the argument. The loop must bind by
// reference: the constructor receives the address of the row, and with a copy that address would
// belong to a loop variable that ends with each turn.
template <class Record, class Row>
DataManager::Records<Record> OneForEach(const std::vector<Row>& rows) {
  DataManager::Records<Record> records;
  for (const Row& row : rows) records.push_back(std::make_shared<Record>(&row));
  return records;
}

// Needs records whose metaData is set. The sort is stable, so records with the same level keep
// their table order: levels 5, 1, 5 become 1, 5, 5 with the two fives in their former sequence.
template <class Record>
void SortByUnlockLevel(DataManager::Records<Record>& records) {
  std::stable_sort(records.begin(), records.end(), [](const auto& a, const auto& b) {
    return a->metaData->unlock_lv < b->metaData->unlock_lv;
  });
}

}  // namespace

void DataManager::CreateAllData() {
  user = CreateUserData();
  time = CreateUserTimeData();
  hero = CreateHeroData();
  // Purchases and equipment have no table of defaults, so what an earlier player left is emptied
  // here.
  purchases.clear();
  equipments.clear();
  quests = CreateQuestData();
  skills = CreateSkillData();
  masteries = CreateMasteryData();
  runes = CreateRuneData();
  challenges = CreateChallengeDatas();
  achievements = CreateAchievementDatas();
  collections = CreateCollections();
  rebirthShop = std::make_shared<RebirthShopData>();
  npc = CreateNpc();
  passEvents = CreatePassEventData();
  heroes = CreateHeroesData();
  heroesFriendship = CreateHeroesFriendshipData();
  skins = CreateSkinData();
  settingData = CreateSettingData();
  comebackEvent = CreateComebackData();

  // Pairs an equipment type with the hero field that holds what is worn there. The member pointer
  // lets one loop serve all four slots.
  const struct {
    EquipmentType type;
    int HeroInfoData::*place;
  } starters[] = {{EquipmentType::BODY, &HeroInfoData::body},
                  {EquipmentType::GLOVE, &HeroInfoData::gloves},
                  {EquipmentType::SHOE, &HeroInfoData::shoes},
                  {EquipmentType::WEAPON, &HeroInfoData::weapon}};
  for (const auto& starter : starters) {
    // A type without a table row is logged and skipped, and the other starters are still handed
    // out.
    const auto* row = Items::First(starter.type);
    if (!row) {
      LogError("no first " + std::string(EnumName(starter.type)) + " in the tables");
      continue;
    }
    auto item = std::make_shared<EquipmentData>(row);
    // The item enters the store before its eId is read and put on the hero, so the slot refers to
    // an item that is already owned.
    AddEquipment(item, false, true, CurrencyLocation::NONE);
    (*hero).*starter.place = item->eId;
  }
}

std::shared_ptr<UserData> DataManager::CreateUserData() const {
  auto data = std::make_shared<UserData>();
  data->version = NumberUtil::GetVersionAsNumber();
  data->nickName = "";
  // The value -1 means that no rebirth stones are waiting. InstallUser pays out for any other
  // value, 0 included, and then sets -1 again.
  data->obtainStone = -1;
  // Without a network manager the uid stays 0.
  data->uid = NetworkManager::Instance() ? NetworkManager::Instance()->uid : 0;
  data->pick = NumberConst::PICK_DEFAULT_DAILY;
  data->createdTime = NetworkManager::UtcNow().Text();
  data->lan = std::string(EnumName(LanguageManager::CurrentLanguage()));
  if (!Spec().GuideMissions().empty())
    data->guideMission = std::make_shared<GuideMissionData>(&Spec().GuideMissions().front());
  // One counter of unspent points for each preset, all starting at 0.
  data->masteryPt.assign(NumberConst::MASTERY_PRESET_MAX, 0);
  data->mazeKey = GetIntGameConfig(ConfigType::maze_free_cnt, 0);
  // Must not be -1, which InstallUser reads as a mark to copy the amount from coin.
  data->coinN = 0;
  data->eWs = 4;
  return data;
}

std::shared_ptr<TimeData> DataManager::CreateUserTimeData() const {
  auto data = std::make_shared<TimeData>();
  // The end lies 604800 seconds ahead: a start at 1000000 gives 1604800. InstallTime takes 0 for
  // an end that was not set and fills it in from here.
  data->rEvEndT = static_cast<int64_t>(NetworkManager::NowSeconds()) + kRebirthEvent;
  return data;
}

std::shared_ptr<HeroInfoData> DataManager::CreateHeroData() const {
  auto data = std::make_shared<HeroInfoData>();
  // All fifteen lists get six zeros. InstallHero takes the length of sS1 as the measure for stored
  // lists, so a change of the 6 also lengthens older saves.
  for (auto* preset : {&data->sS1, &data->sS2, &data->sS3, &data->sS4, &data->sS5, &data->rS1,
                       &data->rS2, &data->rS3, &data->rS4, &data->rS5, &data->hS1, &data->hS2,
                       &data->hS3, &data->hS4, &data->hS5})
    preset->assign(6, 0);
  data->sS1[0] = kFirstSkill;
  data->skin = kFirstSkin;
  return data;
}

DataManager::Records<QuestData> DataManager::CreateQuestData() const {
  return OneForEach<QuestData>(Spec().Quests());
}

DataManager::Records<SkillData> DataManager::CreateSkillData() const {
  auto records = OneForEach<SkillData>(Spec().Skills());
  // Level 0 means not yet opened. Skills for level 1 are open from the start, and InstallSkills
  // opens the others once the player's level reaches unlock_lv.
  for (const auto& skill : records) skill->lv = skill->metaData->unlock_lv == 1 ? 1 : 0;
  SortByUnlockLevel(records);
  return records;
}

DataManager::Records<MasteryData> DataManager::CreateMasteryData() const {
  return OneForEach<MasteryData>(Spec().Masteries());
}

DataManager::Records<RuneData> DataManager::CreateRuneData() const {
  auto records = OneForEach<RuneData>(Spec().Runes());
  SortByUnlockLevel(records);
  return records;
}

DataManager::Records<ChallengeData> DataManager::CreateChallengeDatas() const {
  return OneForEach<ChallengeData>(Spec().Challenges());
}

DataManager::Records<AchievementData> DataManager::CreateAchievementDatas() const {
  return OneForEach<AchievementData>(Spec().Achievements());
}

DataManager::Records<CollectionData> DataManager::CreateCollections() const {
  return OneForEach<CollectionData>(Spec().Collections());
}

DataManager::Records<NpcData> DataManager::CreateNpc() const {
  return OneForEach<NpcData>(Spec().Npcs());
}

DataManager::Records<PassEventData> DataManager::CreatePassEventData() const {
  Records<PassEventData> records;
  // Takes just the passes that run now. InstallPasses adds later ones when a save game is loaded
  // during their time.
  for (const auto& row : Spec().PassEvents())
    if (PassRuns(row)) records.push_back(NewPass(row));
  return records;
}

DataManager::Records<HeroesData> DataManager::CreateHeroesData() const {
  auto records = OneForEach<HeroesData>(Spec().HeroesMetas());
  std::stable_sort(records.begin(), records.end(),
                   [](const auto& a, const auto& b) { return a->id < b->id; });
  return records;
}

DataManager::Records<HeroesFriendshipData> DataManager::CreateHeroesFriendshipData() const {
  return OneForEach<HeroesFriendshipData>(Spec().HeroesFriendships());
}

DataManager::Records<SkinData> DataManager::CreateSkinData() const {
  // InstallSkins calls front() on this result to restore a lost first skin, so the list must not
  // become empty.
  auto skin = std::make_shared<SkinData>();
  skin->id = kFirstSkin;
  skin->level = 1;
  return {skin};
}

std::shared_ptr<SettingData> DataManager::CreateSettingData() const {
  auto data = std::make_shared<SettingData>();
  data->autoCollectItem.clear();
  data->autoCollectSet.clear();
  return data;
}

std::shared_ptr<ComebackEventData> DataManager::CreateComebackData() const {
  return std::make_shared<ComebackEventData>();
}
