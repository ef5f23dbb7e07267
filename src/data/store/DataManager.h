/*
 * Holds the player's records in one shared object and declares the access to them. Most of the
 * state is either a single record behind a shared_ptr, null until assigned, or a list of such
 * pointers. The accessors hand out references to the live state, except for the hero and
 * friendship lists, which are filtered copies, and the preset lists, which are copied ids. After
 * editing through a live reference, the caller has to pass the matching category to SaveData.
 */
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/records/DataType.h"
#include "data/records/HeroLegendTracnkingData.h"
#include "data/records/HeroesMasteryStatus.h"
#include "data/records/UserServerData.h"
#include "foundation/core/GameObjectSingleton.h"

// The player's state from the login to the next start, and the rules that change it. Whoever
// changes a record in place saves its category afterwards.
class DataManager : public GameObjectSingleton<DataManager> {
 public:
  // Entries are shared: a copied list still points to the same records, and a record stays alive
  // as long as someone holds its pointer.
  template <class T>
  using Records = std::vector<std::shared_ptr<T>>;

  // Reports the flag only; it does not look at whether user, time or hero are set.
  bool IsDataLoaded() const { return isDataLoaded; }
  // The reference stops callers from replacing the pointer, but the record behind it stays
  // editable, even through a const manager.
  const std::shared_ptr<UserData>& GetUserData() const { return user; }
  const std::shared_ptr<TimeData>& UserTimeData() const { return time; }
  const std::shared_ptr<HeroInfoData>& GetHeroInfoData() const { return hero; }
  // Returns the stored list itself, so adding or erasing here changes the player's state, and
  // doing so while someone iterates over the same list invalidates their iterators.
  Records<PurchaseData>& Purchases() { return purchases; }
  Records<QuestData>& Quests() { return quests; }
  Records<EquipmentData>& Equipments() { return equipments; }
  Records<SkillData>& Skills() { return skills; }
  Records<MasteryData>& Masteries() { return masteries; }
  Records<RuneData>& Runes() { return runes; }
  Records<ChallengeData>& Challenges() { return challenges; }
  Records<AchievementData>& Achievements() { return achievements; }
  Records<CollectionData>& Collections() { return collections; }
  Records<NpcData>& NpcList() { return npc; }
  Records<PassEventData>& PassEvents() { return passEvents; }
  Records<SkinData>& Skins() { return skins; }
  // Unlike the lists, which are merely empty at first, this pointer can be null and has to be
  // tested.
  const std::shared_ptr<RebirthShopData>& GetRebirthShopData() const { return rebirthShop; }
  const std::shared_ptr<SettingData>& Settings() const { return settingData; }
  const std::shared_ptr<ComebackEventData>& GetComebackEventData() const { return comebackEvent; }
  // Held by value, so this reference is valid as long as the manager lives and can never be null.
  HeroLegendTracnkingData& HeroPackTrackingData() { return heropackTrackingData; }

  // Those that are shown, in a new list.
  Records<HeroesData> Heroes() const;
  // Meant for reading. To add or remove an entry, change heroesFriendship, since this list is
  // thrown away by its caller.
  Records<HeroesFriendshipData> HeroesFriendships() const;

  // Answers exactly once: saved, or not.
  void SaveData(DataType mask, std::function<void(bool)> onComplete = {}, bool ignoreCheck = false);

  // Takes no mask and no callback, so a caller that wants the result stored has to call SaveData
  // itself.
  void ResetSpirit();
  void ResetFrozenSpirit();
  void ResetSpringSpirit();

  // The presets 1 to 5, ids by place.
  std::vector<int> GetSkillList(int slot) const;
  std::vector<int> GetRuneList(int slot) const;
  std::vector<int> GetHeroesList(int slot) const;
  // Takes its slot from the hero record, so switching sSlot changes the answer without touching
  // the presets.
  std::vector<int> GetCurrentSkillList() const;
  std::vector<int> GetCurrentRuneList() const;

  BigInteger GetHeroAtk(bool onlyUpgrade) const;
  BigInteger GetHeroDefense(bool onlyUpgrade) const;
  BigInteger GetHeroHp(bool onlyUpgrade) const;
  BigInteger GetHeroHeal(bool onlyUpgrade) const;
  double GetHeroCriticalPower(bool onlyUpgrade) const;
  double GetHeroAtkSpeed(double atkSpeedBuff, bool isLimit) const;
  float GetHeroCriticalRate(bool isLimit) const;
  double GetHeroSuperCriticalRate(bool isLimit) const;
  double GetHeroUltraCriticalRate(bool isLimit) const;
  double GetHeroHyperCriticalRate() const;
  int GetHeroMana() const;
  int GetHeroManaHeal() const;
  double GetHeroDamageReduce(bool isLimit) const;
  float GetBonusBossAtkRate() const;
  float GetAvoidHitRate() const;
  float GetCooldownBuffBySkillID(const std::shared_ptr<SkillData>& skillData) const;
  // Reads straight from the hero record, which has to be set.
  int GetCurrentSkin() const;

  // Starts false and is public, like all the state below, so whoever sets it must first fill the
  // records that readers will dereference.
  bool isDataLoaded = false;
  std::shared_ptr<UserData> user;
  std::shared_ptr<TimeData> time;
  // The preset and skin getters go through this pointer without a test, so it has to be assigned
  // before they are used.
  std::shared_ptr<HeroInfoData> hero;
  Records<PurchaseData> purchases;
  Records<QuestData> quests;
  Records<EquipmentData> equipments;
  Records<SkillData> skills;
  Records<RuneData> runes;
  Records<ChallengeData> challenges;
  Records<MasteryData> masteries;
  Records<AchievementData> achievements;
  Records<CollectionData> collections;
  std::shared_ptr<RebirthShopData> rebirthShop;
  Records<NpcData> npc;
  Records<PassEventData> passEvents;
  // Code that needs hidden heroes too has to read this member, because Heroes() drops them.
  Records<HeroesData> heroes;  // all, shown or not
  Records<HeroesFriendshipData> heroesFriendship;
  Records<SkinData> skins;
  std::shared_ptr<ComebackEventData> comebackEvent;
  std::shared_ptr<SettingData> settingData;
  // Has no accessor; it is reached as a member.
  HeroesMasteryStatus heroesMasteryStatus;
  HeroLegendTracnkingData heropackTrackingData;
};
