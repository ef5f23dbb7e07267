/*
 * Gathers a player's records into one object: single records behind shared pointers, owned things
 * in lists of them. Table rows aren't among the fields, so after loading, records that have one
 * need UpdateSpecData() before anything reads their row. Masteries and the user's mastery points
 * in the old layout also need their conversion before they are read by preset.
 */
#pragma once

#include <memory>

#include "data/records/CollectionData.h"
#include "data/records/EquipmentData.h"
#include "data/records/HeroInfoData.h"
#include "data/records/HeroesData.h"
#include "data/records/HeroesFriendshipData.h"
#include "data/records/MasteryData.h"
#include "data/records/NpcData.h"
#include "data/records/PurchaseData.h"
#include "data/records/RebirthShopData.h"
#include "data/records/RuneData.h"
#include "data/records/SettingData.h"
#include "data/records/SkillData.h"
#include "data/records/SkinData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/AchievementData.h"
#include "data/records/progress/ChallengeData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/records/progress/PassEventData.h"
#include "data/records/progress/QuestData.h"

// The save game. A category that the server doesn't know yet is null.
struct UserServerData {
  // Elements are shared, so a change made through one holder of a record is seen by the others.
  template <class T>
  using Records = NullableList<std::shared_ptr<T>>;

  std::shared_ptr<UserData> user;
  std::shared_ptr<TimeData> time;
  std::shared_ptr<HeroInfoData> hero;
  Records<QuestData> quests = nullptr;
  Records<PurchaseData> purchases = nullptr;
  Records<EquipmentData> equipments = nullptr;
  Records<SkillData> skills = nullptr;
  // The active preset isn't stored in these records, as MasteryData keeps it in a static member
  // outside its fields.
  Records<MasteryData> masteries = nullptr;
  Records<RuneData> runes = nullptr;
  Records<ChallengeData> challenges = nullptr;
  Records<AchievementData> achievements = nullptr;
  Records<CollectionData> collections = nullptr;
  std::shared_ptr<RebirthShopData> rebirthshop;
  Records<NpcData> npc = nullptr;
  Records<PassEventData> passEvents = nullptr;
  Records<HeroesData> heroes = nullptr;
  Records<HeroesFriendshipData> heroesFriendship = nullptr;
  Records<SkinData> skins = nullptr;
  std::shared_ptr<SettingData> setting;
  std::shared_ptr<ComebackEventData> comeback;

  // A new category has to be named here as well as declared, or it won't be one of the record's
  // fields.
  FIELDS(UserServerData, user, time, hero, quests, purchases, equipments, skills, masteries, runes,
         challenges, achievements, collections, rebirthshop, npc, passEvents, heroes,
         heroesFriendship, skins, setting, comeback)
};
