/*
 * Gives the scripts of the driver their words for this game: values to read and commands to carry
 * out. TeachDriver registers them all; the functions above it do the work when a script asks.
 * Values of the save game go through AddRecord and have no answer until the data is loaded. The
 * commands change the records of DataManager in place, and then save them or refresh the screen
 * where that is needed. A command answers with an empty text when it has nothing to complain of,
 * and otherwise with the reason.
 */
#include "driver/GameDriver.h"

#include <malloc.h>

#include <fstream>

#include "data/records/progress/GuideMissionData.h"
#include "data/spec/SpecDataManager.h"
#include "driver/BattleValues.h"
#include "driver/Bot.h"
#include "driver/OpenDialog.h"
#include "engine/app/Driver.h"
#include "engine/json/Json.h"
#include "foundation/core/ServerTime.h"
#include "foundation/ui/UEPopup.h"
#include "game/SplashUI.h"
#include "hud/SafeUI.h"
#include "ingame/InGameManager.h"
#include "integrations/OwnAdvertisements.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// A part of the save game under a name of its own: `user.jewel`, `skills[id=10001].lv`,
// `equipments.count`.
template <class Member>
void AddRecord(const std::string& name, Member DataManager::*member) {
  // Captures the pointer to the member and not the record, so each question reads what DataManager
  // holds at that moment, also after a record was replaced. `rest` is what follows the name.
  Driver::AddValue(name, [member](std::string_view rest) -> std::optional<std::string> {
    const auto* data = DataManager::Instance();
    if (!data || !data->IsDataLoaded()) return std::nullopt;
    const auto& record = data->*member;
    // Decided for each type at compile time: records with a size() also know `count`, and the
    // others go straight to Lookup.
    if constexpr (requires { record.size(); })
      if (rest == "count") return std::to_string(record.size());
    return Lookup(record, rest);
  });
}

// Names in the order of Opened, with a space between them; the text is empty when no dialog is
// open.
std::string OpenDialogs() {
  std::string names;
  for (const UEPopup* pop : UEPopup::Opened())
    names += (names.empty() ? "" : " ") + pop->object->name;
  return names;
}

// set user.bestStage 300, set time.attED 0: a field of the save game, as JSON has it.
std::string Set(const Driver::Words& words) {
  auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return "nobody is logged in";
  // The first dot parts record and field: `user.bestStage` and 300 become the record `user` and
  // the JSON {"bestStage":300}. The value goes in as it stands, so a text needs its own quotes.
  // Any other number of words ends in the message below.
  const size_t dot = words.size() == 3 ? words[1].find('.') : std::string::npos;
  if (dot == std::string::npos) return "it needs a field and a value";
  const std::string record = words[1].substr(0, dot);
  const std::string json = "{\"" + words[1].substr(dot + 1) + "\":" + words[2] + "}";
  const auto read = [&json](auto& into) {
    const auto error = FromJson(json, into);
    return error ? error.Text() : std::string();
  };
  // The rules go by working copies.
  const auto readHero = [&] {
    // SaveData comes before the field is read in and SetSeqData after it, even if the reading
    // fails. Bot::Grow, for one, compares the Seq levels and not the saved ones.
    data->hero->SaveData();
    const std::string wrong = read(*data->hero);
    data->hero->SetSeqData();
    return wrong;
  };
  const std::string problem = record == "user"   ? read(*data->user)
                              : record == "time" ? read(*data->time)
                              : record == "hero" ? readHero()
                                                 : "user, time and hero can be set";
  // A value that can't be read is neither saved nor shown; the script gets the parser's message
  // instead.
  if (problem.empty()) {
    data->SaveData(DataType::User | DataType::Time | DataType::Hero);
    GameManager::RefreshUI();
  }
  return problem;
}

// Held in memory now, in MB.
std::string Memory() {
  // Hands freed heap memory back to the system first, so that the figure shows what is in use and
  // not what the allocator keeps in store.
  malloc_trim(0);
  std::ifstream in("/proc/self/statm");
  long all = 0, held = 0;
  in >> all >> held;
  // The second number of statm is the resident pages, taken here as 4096 bytes each, and a MB is a
  // million bytes: 25000 pages give 102. If the file can't be read, the answer is 0.
  return std::to_string(held * 4096 / 1000000);
}

// grant jewel 100000, grant heroes 5 40007: kind, amount, and which one of its kind.
std::string Grant(const Driver::Words& words) {
  auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return "nobody is logged in";
  if (words.size() < 3) return "it needs a kind and an amount";
  std::string kind = words[1];
  // The kinds are written in capitals in the enum, so `jewel` has to become JEWEL before it is
  // looked up.
  std::transform(kind.begin(), kind.end(), kind.begin(), ::toupper);
  const auto type = EnumParse<RewardType>(kind);
  if (!type) return "there is no reward called " + kind;
  // Experience goes to the running battle; without one nothing happens, and the answer is empty
  // all the same.
  if (*type == RewardType::EXP) {  // which the fights pay, and no reward
    if (auto* battle = InGameManager::Instance()) battle->AddExp(std::atoll(words[2].c_str()));
    return "";
  }
  auto reward = std::make_shared<RewardData>();
  reward->reward_type = *type;
  // The key stays 0 for kinds that need none. In `grant heroes 5 40007` the amount is 5 and the
  // key 40007.
  reward->reward_key = words.size() > 3 ? std::atoi(words[3].c_str()) : 0;
  reward->reward_amount = std::atoll(words[2].c_str());
  const RewardList rewards = RewardManager::GetReward(reward);
  // SaveRewards tells which parts of the save game the rewards touched, and those are what gets
  // saved.
  data->SaveData(RewardManager::SaveRewards(rewards, CurrencyLocation::MAIL));
  return "";
}

// progress 150 60: as if the hero had come that far, with the guide's missions behind him; and his
// level.
std::string Progress(const Driver::Words& words) {
  auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return "nobody is logged in";
  const int stage = words.size() > 1 ? std::atoi(words[1].c_str()) : 0;
  // A word that isn't a number reads as 0 and is turned away here too, before anything has
  // changed.
  if (stage <= 0) return "it needs the number of a stage";
  data->user->bestStage = data->user->currentStage = data->user->curAccStage = stage;
  const auto& missions = SpecDataManager::Instance()->GuideMissions();
  if (!missions.empty())
    data->user->guideMission = std::make_shared<GuideMissionData>(&missions.back());
  const int level = words.size() > 2 ? std::atoi(words[2].c_str()) : 0;
  // Without a second number, or with a level the table doesn't have, the level stays as it is.
  if (const auto* row = SpecDataManager::Instance()->GetLevelExpMetaData(level)) {
    // One level at a time, so that CheckUnlockSkill runs at each of them: from 57 to 60 it is
    // called three times, for 58, 59 and 60. A lower number doesn't take levels away.
    while (data->user->level < level) {
      ++data->user->level;
      data->CheckUnlockSkill();
    }
    data->user->exp = row->last;
  }
  data->SaveData(DataType::User | DataType::Hero | DataType::Skill);
  if (auto* battle = InGameManager::Instance()) battle->MoveToLastStage();
  GameManager::RefreshUI();
  return "";
}

// The guide mission of that id; what earlier ones open is open.
std::string GoToMission(const Driver::Words& words) {
  auto* data = DataManager::Instance();
  // A missing id, an unknown one and data that isn't loaded all end in no row, and so in the same
  // message.
  const auto* row =
      words.size() > 1 && data && data->IsDataLoaded()
          ? SpecDataManager::Instance()->GetGuideMissionMetaData(std::atoi(words[1].c_str()))
          : nullptr;
  if (!row) return "there is no such mission";
  data->user->guideMission = std::make_shared<GuideMissionData>(row);
  GameManager::RefreshUI();
  return "";
}

// advert load reward, advert show reward, advert close banner.
std::string Advert(const Driver::Words& words) {
  using Orvelle::Ads::AdType;
  if (words.size() != 3) return "it needs load, show or close, and a kind";
  std::string kind = words[2];
  // The enum writes its kinds with a capital first letter: `reward` becomes Reward.
  kind[0] = char(std::toupper(kind[0]));
  const auto type = EnumParse<AdType>(kind);
  if (!type) return "there is no advertisement called " + words[2];
  auto& ads = OwnAdvertisements();
  ads.Initialize();
  if (words[1] == "load") ads.LoadAd(*type);
  if (words[1] == "close") ads.CloseAds(*type);
  if (words[1] == "show")
    ads.Show(*type, [](bool success, bool canceled, AdType) {
      LogInfo("advertisement: %s%s", success ? "shown" : "not shown", canceled ? ", closed" : "");
    });
  return "";
}

}  // namespace

void TeachDriver() {
  RegisterBattleValues();
  // Answers before the login as well, when the records below still have no value, so a script can
  // wait for it.
  Driver::AddValue("data", [](std::string_view rest) -> std::optional<std::string> {
    const auto* data = DataManager::Instance();
    if (rest != "isDataLoaded") return std::nullopt;
    return data && data->IsDataLoaded() ? "true" : "false";
  });
  Driver::AddValue("saved", [](std::string_view) -> std::optional<std::string> {
    const auto* data = DataManager::Instance();
    return data && data->IsSaved() ? "true" : "false";
  });
  AddRecord("user", &DataManager::user);
  AddRecord("time", &DataManager::time);
  // The battle values already have names such as hero.curHp, so the saved hero is read as
  // `heroInfo`, though the `set` command calls it `hero`.
  AddRecord("heroInfo", &DataManager::hero);
  AddRecord("purchases", &DataManager::purchases);
  AddRecord("equipments", &DataManager::equipments);
  AddRecord("quests", &DataManager::quests);
  AddRecord("achievements", &DataManager::achievements);
  AddRecord("skills", &DataManager::skills);
  AddRecord("runes", &DataManager::runes);
  AddRecord("masteries", &DataManager::masteries);
  AddRecord("challenges", &DataManager::challenges);
  AddRecord("collections", &DataManager::collections);
  AddRecord("rebirthShop", &DataManager::rebirthShop);
  AddRecord("npc", &DataManager::npc);
  AddRecord("passEvents", &DataManager::passEvents);
  AddRecord("heroes", &DataManager::heroes);
  AddRecord("heroesFriendship", &DataManager::heroesFriendship);
  AddRecord("skins", &DataManager::skins);
  AddRecord("setting", &DataManager::settingData);
  AddRecord("comeback", &DataManager::comebackEvent);
  Driver::AddValue("dialogs", [](std::string_view) { return OpenDialogs(); });
  Driver::AddValue("memory", [](std::string_view) { return Memory(); });
  Driver::AddCommand("grant", Grant);
  Driver::AddCommand("progress", Progress);
  Driver::AddCommand("advert", Advert);
  Driver::AddCommand("player", Bot::Command);
  Driver::AddCommand("set", Set);
  Driver::AddCommand("open", OpenDialog);
  Driver::AddCommand("mission", GoToMission);
  // A driven game logs in as a guest by itself. As the first line, this leaves it to the script.
  Driver::AddCommand("byhand", [](const Driver::Words&) {
    SplashUI::byItself = false;
    SafeUI::opensByItself = true;
    return std::string();
  });
  // Closes what has opened by itself meanwhile: a level reached, an offer.
  Driver::AddCommand("dismiss", [](const Driver::Words&) {
    UEPopup::HideAll();
    return std::string();
  });
}
