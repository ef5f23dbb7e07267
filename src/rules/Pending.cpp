/*
 * Gives the stat, reward, quest, mission, purchase and NPC managers definitions to link against
 * while their real bodies are still to be written. Apart from the two empty Tick methods, each one
 * passes its own name to NotBuilt and, where a result is due, returns an empty value. Parameters
 * are unnamed and ignored, and no state is kept between calls, so call order changes no result. A
 * caller can't tell these empty answers from real zeros, nulls or empty lists. A program may hold
 * just one definition of a non-inline member, so a finished body has to take the place of its
 * entry here.
 */
#include "data/records/CharacterData.h"
#include "data/records/HeroesMasteryStatus.h"
#include "data/records/MasteryData.h"
#include "data/records/PurchaseData.h"
#include "data/records/SkillData.h"
#include "foundation/core/NotBuilt.h"
#include "rules/MissionManager.h"
#include "rules/NpcManager.h"
#include "rules/PurchaseManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardKinds.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"

// Bodies to come.

void StatCalculator::UpdateEquipData() { NotBuilt("UpdateEquipData"); }
// The value is dropped and not stored, so no getter below changes after this call.
void StatCalculator::SetEquipAdditionalValue(int) { NotBuilt("SetEquipAdditionalValue"); }
// A value-returning function must not run off its end, which is undefined behaviour, so the return
// has to stay after NotBuilt. The flag has no effect: true and false give the same default
// BigInteger.
BigInteger StatCalculator::GetHeroAtk(bool) {
  NotBuilt("GetHeroAtk");
  return {};
}
BigInteger StatCalculator::GetHeroPureAtk() {
  NotBuilt("GetHeroPureAtk");
  return {};
}
BigInteger StatCalculator::GetHeroHp(bool) {
  NotBuilt("GetHeroHp");
  return {};
}
BigInteger StatCalculator::GetHeroHeal(bool) {
  NotBuilt("GetHeroHeal");
  return {};
}
BigInteger StatCalculator::GetHeroDefense(bool) {
  NotBuilt("GetHeroDefense");
  return {};
}
// Empty braces make a double 0.0, not 1.0. A caller that uses the result as a factor gets 500 *
// 0.0 = 0, not an unchanged 500.
double StatCalculator::GetHeroCriticalPower(bool) {
  NotBuilt("GetHeroCriticalPower");
  return {};
}
float StatCalculator::GetHeroCriticalRate(bool) {
  NotBuilt("GetHeroCriticalRate");
  return {};
}
// Both the number and the flag are ignored. The result is 0.0, so a caller that divides by it must
// handle zero first.
double StatCalculator::GetHeroAtkSpeed(double, bool) {
  NotBuilt("GetHeroAtkSpeed");
  return {};
}
double StatCalculator::GetHeroDamageReduce(bool) {
  NotBuilt("GetHeroDamageReduce");
  return {};
}
double StatCalculator::GetHeroSuperCriticalRate(bool) {
  NotBuilt("GetHeroSuperCriticalRate");
  return {};
}
double StatCalculator::GetHeroUltraCriticalRate(bool) {
  NotBuilt("GetHeroUltraCriticalRate");
  return {};
}
double StatCalculator::GetHeroHyperCriticalRate() {
  NotBuilt("GetHeroHyperCriticalRate");
  return {};
}
// Here the braces give the int 0. Dividing an integer by it would be undefined behaviour, not
// infinity as with floating point.
int StatCalculator::GetHeroMana() {
  NotBuilt("GetHeroMana");
  return {};
}
int StatCalculator::GetHeroManaHeal() {
  NotBuilt("GetHeroManaHeal");
  return {};
}
float StatCalculator::GetSkillDamageRateByType(SkillType, bool) {
  NotBuilt("GetSkillDamageRateByType");
  return {};
}
// This and GetStoneUpgradeStat take the same UpgradeType, so the compiler won't notice if a caller
// swaps the two.
double StatCalculator::GetCoinUpgradeStat(UpgradeType) {
  NotBuilt("GetCoinUpgradeStat");
  return {};
}
double StatCalculator::GetStoneUpgradeStat(UpgradeType) {
  NotBuilt("GetStoneUpgradeStat");
  return {};
}
// Level 0 comes back for each UpgradeType, so a sum over several types is 0 as well.
int StatCalculator::GetCoinLv(UpgradeType) {
  NotBuilt("GetCoinLv");
  return {};
}
int StatCalculator::GetStoneLv(UpgradeType) {
  NotBuilt("GetStoneLv");
  return {};
}
// The id isn't checked or looked up: negative, unknown and valid ids all end in 0.
float StatCalculator::GetMasteryStatByID(int) {
  NotBuilt("GetMasteryStatByID");
  return {};
}
float StatCalculator::GetSpiritUpgradeStat(ForestUpgradeType) {
  NotBuilt("GetSpiritUpgradeStat");
  return {};
}
float StatCalculator::GetFrozenSpiritUpgradeStat(FrozenUpgradeType) {
  NotBuilt("GetFrozenSpiritUpgradeStat");
  return {};
}
// The forest, frozen and spring getters each take an enumeration of their own. GetSpringSpiritLv
// is the level getter that shares SpringUpgradeType with this one.
float StatCalculator::GetSpringUpgradeStat(SpringUpgradeType) {
  NotBuilt("GetSpringUpgradeStat");
  return {};
}
int StatCalculator::GetSpiritLv(ForestUpgradeType) {
  NotBuilt("GetSpiritLv");
  return {};
}
int StatCalculator::GetFrozenSpiritLv(FrozenUpgradeType) {
  NotBuilt("GetFrozenSpiritLv");
  return {};
}
int StatCalculator::GetSpringSpiritLv(SpringUpgradeType) {
  NotBuilt("GetSpringSpiritLv");
  return {};
}
float StatCalculator::GetHeroSuperCritFriendShipRate() {
  NotBuilt("GetHeroSuperCritFriendShipRate");
  return {};
}
// The string repeats the member's spelling letter for letter, so searching for the reported name
// leads here. Rename both together, along with the declaration.
float StatCalculator::GetHeroUtlraCritFriendShipRate() {
  NotBuilt("GetHeroUtlraCritFriendShipRate");
  return {};
}
float StatCalculator::GetHeroHyperCritFriendShipRate() {
  NotBuilt("GetHeroHyperCritFriendShipRate");
  return {};
}
float StatCalculator::GetHeroSuperCritMasteryRate() {
  NotBuilt("GetHeroSuperCritMasteryRate");
  return {};
}
float StatCalculator::GetCollectionAtk() {
  NotBuilt("GetCollectionAtk");
  return {};
}
// This returns a BigInteger while GetTempAttr returns an int, so code that compares the two has to
// convert one of them.
BigInteger StatCalculator::GetAttr() {
  NotBuilt("GetAttr");
  return {};
}
BigInteger StatCalculator::GetPureAttr() {
  NotBuilt("GetPureAttr");
  return {};
}
// The pointer comes by const reference, so the call itself adds no owner. Nothing is stored, and
// the GetTemp getters below give the same results before and after it.
void StatCalculator::UpdateTempEquipData(InvenSlotType, const std::shared_ptr<EquipmentData>&) {
  NotBuilt("UpdateTempEquipData");
}
// The temporary getters mirror the plain ones but share no data with them. Subtracting one default
// from the other therefore shows no gain or loss.
BigInteger StatCalculator::GetTempHeroAtk(bool) {
  NotBuilt("GetTempHeroAtk");
  return {};
}
BigInteger StatCalculator::GetTempHeroHp(bool) {
  NotBuilt("GetTempHeroHp");
  return {};
}
BigInteger StatCalculator::GetTempHeroHeal(bool) {
  NotBuilt("GetTempHeroHeal");
  return {};
}
BigInteger StatCalculator::GetTempHeroDefense(bool) {
  NotBuilt("GetTempHeroDefense");
  return {};
}
double StatCalculator::GetTempHeroCriticalPower(bool) {
  NotBuilt("GetTempHeroCriticalPower");
  return {};
}
float StatCalculator::GetTempHeroCriticalRate(bool) {
  NotBuilt("GetTempHeroCriticalRate");
  return {};
}
// Its signature differs from GetHeroAtkSpeed, which returns a double and takes an extra number.
// The two can't be swapped behind one function pointer.
float StatCalculator::GetTempHeroAtkSpeed(bool) {
  NotBuilt("GetTempHeroAtkSpeed");
  return {};
}
double StatCalculator::GetTempHeroDamageReduce(bool) {
  NotBuilt("GetTempHeroDamageReduce");
  return {};
}
float StatCalculator::GetTempHeroSuperCriRate(bool) {
  NotBuilt("GetTempHeroSuperCriRate");
  return {};
}
float StatCalculator::GetTempHeroUltraCriRate(bool) {
  NotBuilt("GetTempHeroUltraCriRate");
  return {};
}
float StatCalculator::GetTempHeroHyperCriRate() {
  NotBuilt("GetTempHeroHyperCriRate");
  return {};
}
int StatCalculator::GetTempHeroMana() {
  NotBuilt("GetTempHeroMana");
  return {};
}
int StatCalculator::GetTempHeroManaHeal() {
  NotBuilt("GetTempHeroManaHeal");
  return {};
}
// One argument fewer than GetSkillDamageRateByType: there is no flag here, so generic code can't
// call both in the same way.
float StatCalculator::GetTempSkillDamageRateByType(SkillType) {
  NotBuilt("GetTempSkillDamageRateByType");
  return {};
}
float StatCalculator::GetTempDamageReflectionRate() {
  NotBuilt("GetTempDamageReflectionRate");
  return {};
}
float StatCalculator::GetTempAdditionalHeroesAtkRate() {
  NotBuilt("GetTempAdditionalHeroesAtkRate");
  return {};
}
float StatCalculator::GetTempAdditionalHeroesSkillResetRate() {
  NotBuilt("GetTempAdditionalHeroesSkillResetRate");
  return {};
}
int StatCalculator::GetTempAttr() {
  NotBuilt("GetTempAttr");
  return {};
}
void StatCalculator::UpdateSkinData() { NotBuilt("UpdateSkinData"); }
void StatCalculator::SetSkinOptionValue(int, int) { NotBuilt("SetSkinOptionValue"); }
int StatCalculator::GetSkinBonusGrindValue() {
  NotBuilt("GetSkinBonusGrindValue");
  return {};
}
int StatCalculator::GetSkinBonusDailyMazeKeyValue() {
  NotBuilt("GetSkinBonusDailyMazeKeyValue");
  return {};
}
// The empty braces build a default Damage, so its starting values are decided by the struct's own
// declaration and not here.
StatCalculator::Damage StatCalculator::GetNormalDamageData(Ref<Character>, const CharacterData&,
                                                           float, AttackType) {
  NotBuilt("GetNormalDamageData");
  return {};
}
StatCalculator::Damage StatCalculator::GetSkillDamageData(Ref<Character>, const CharacterData&,
                                                          const SkillData&, bool) {
  NotBuilt("GetSkillDamageData");
  return {};
}
StatCalculator::Damage StatCalculator::GetColWhirlwindDamageData(Ref<Character>,
                                                                 const CharacterData&,
                                                                 const SkillData&, float) {
  NotBuilt("GetColWhirlwindDamageData");
  return {};
}
// The mastery status is a raw pointer and is never dereferenced here, so null is accepted. A body
// that reads it has to settle what null means.
StatCalculator::Damage StatCalculator::GetHeroesSkillDamageData(Ref<Character>,
                                                                const CharacterData&,
                                                                const HeroesData&,
                                                                const HeroesMasteryStatus*, float) {
  NotBuilt("GetHeroesSkillDamageData");
  return {};
}
StatCalculator::Damage StatCalculator::GetHeroesLeaderDamageData(
    Ref<Character>, const CharacterData&, const HeroesData&, const HeroesMasteryStatus*, float) {
  NotBuilt("GetHeroesLeaderDamageData");
  return {};
}
// Unlike the damage methods above, this returns a bare float and not a Damage, so no further
// detail can travel with the number.
float StatCalculator::GetBuffSkillDamageData(const CharacterData&, const SkillData&, bool) {
  NotBuilt("GetBuffSkillDamageData");
  return {};
}
// The result is an empty list. Code that loops over it does nothing, but code that reads a first
// element must check the size before.
RewardList RewardManager::GetReward(const std::shared_ptr<RewardData>&, int) {
  NotBuilt("GetReward");
  return {};
}
RewardList RewardManager::GetMailReward(const std::shared_ptr<RewardData>&, CurrencyLocation) {
  NotBuilt("GetMailReward");
  return {};
}
RewardList RewardManager::GetPurchaseProducts(int) {
  NotBuilt("GetPurchaseProducts");
  return {};
}
// The braces give the DataType whose underlying value is zero. That is not a promise that nothing
// needs saving. The list is const and stays as it was.
DataType RewardManager::SaveRewards(const RewardList&, CurrencyLocation) {
  NotBuilt("SaveRewards");
  return {};
}
void RewardManager::AddBoostHours(int) { NotBuilt("AddBoostHours"); }
void RewardManager::AddRoyalClubHours(int) { NotBuilt("AddRoyalClubHours"); }
RewardList RewardManager::OpenChest(int, int, bool, bool, int, bool) {
  NotBuilt("OpenChest");
  return {};
}
RewardList RewardManager::OpenMimic(const MimicMetaData&, int, bool) {
  NotBuilt("OpenMimic");
  return {};
}
RewardList RewardManager::OpenMimicHeroes(int, int, bool) {
  NotBuilt("OpenMimicHeroes");
  return {};
}
RewardList RewardManager::OpenHeroesLegendPackage(int, int, bool) {
  NotBuilt("OpenHeroesLegendPackage");
  return {};
}
RewardList RewardManager::GetBackStreetReward(int) {
  NotBuilt("GetBackStreetReward");
  return {};
}
RewardList RewardManager::GetRaidTokenReward(int) {
  NotBuilt("GetRaidTokenReward");
  return {};
}
RewardList RewardManager::PickMimicEquips(int, int, int, int, int, int) {
  NotBuilt("PickMimicEquips");
  return {};
}
RewardList RewardManager::PickEquips(int, int, int, int, int, int, bool) {
  NotBuilt("PickEquips");
  return {};
}
// Two overloads share this name and are told apart by their argument count: five arguments give a
// list, one gives a single reward. Both report the same string, so the report alone doesn't show
// which one ran.
RewardList RewardManager::PickEquipment(int, int, int, int, bool) {
  NotBuilt("PickEquipment");
  return {};
}
RewardList RewardManager::PickEquipmentSpecial(int, int) {
  NotBuilt("PickEquipmentSpecial");
  return {};
}
// The result is a null pointer. Check it before use, and before putting it into a RewardList,
// which would then hold a null entry.
std::shared_ptr<RewardData> RewardManager::PickEquipment(int) {
  NotBuilt("PickEquipment");
  return {};
}
std::shared_ptr<RewardData> RewardManager::PickEquipmentBackStreet(int) {
  NotBuilt("PickEquipmentBackStreet");
  return {};
}
std::shared_ptr<RewardData> RewardManager::PickEquipmentRaidShop(int) {
  NotBuilt("PickEquipmentRaidShop");
  return {};
}
// An empty vector comes back whatever count is asked for, so a caller must go by its size and not
// by the number it passed.
std::vector<std::shared_ptr<EquipmentData>> RewardManager::RandomPickEquipment(int) {
  NotBuilt("RandomPickEquipment");
  return {};
}
std::shared_ptr<EquipmentData> RewardManager::PickEquipmentDungeon() {
  NotBuilt("PickEquipmentDungeon");
  return {};
}
RewardList RewardManager::PickMimicHeroes(int, int, int, int, int) {
  NotBuilt("PickMimicHeroes");
  return {};
}
RewardList RewardManager::PickHeroes(int, int, int, bool) {
  NotBuilt("PickHeroes");
  return {};
}
RewardList RewardManager::PickCompleteRandomHeroes(int, int, int) {
  NotBuilt("PickCompleteRandomHeroes");
  return {};
}
RewardList RewardManager::PickCompleteHeroes(int) {
  NotBuilt("PickCompleteHeroes");
  return {};
}
// The first parameter is 64 bits wide, which lets Fill pass a shop row's total without narrowing
// it.
RewardList RewardManager::PickEgg(int64_t, bool) {
  NotBuilt("PickEgg");
  return {};
}
RewardList RewardManager::PickNormalRunes(int, int, int) {
  NotBuilt("PickNormalRunes");
  return {};
}
// This and the next two return a plain int, not a record, so a failed pick can't be shown as null;
// 0 is what comes back.
int RewardManager::PickNormalEquipment() {
  NotBuilt("PickNormalEquipment");
  return {};
}
int RewardManager::PickDungeonEquipment() {
  NotBuilt("PickDungeonEquipment");
  return {};
}
int RewardManager::PickBossEquipment() {
  NotBuilt("PickBossEquipment");
  return {};
}
std::shared_ptr<EquipmentData> RewardManager::DropEquipment(const CharacterData&, bool) {
  NotBuilt("DropEquipment");
  return {};
}
std::shared_ptr<EquipmentData> RewardManager::AlchemyEquip() {
  NotBuilt("AlchemyEquip");
  return {};
}
RewardList RewardManager::EquipmentToExtract(const EquipmentData&) {
  NotBuilt("EquipmentToExtract");
  return {};
}
// The list comes by non-const reference, so this signature allows changes in place. Here its
// entries stay as they were.
void RewardManager::EquipmentRewardToExtract(RewardList&) { NotBuilt("EquipmentRewardToExtract"); }
RewardList RewardManager::ChangeExtract(int, int) {
  NotBuilt("ChangeExtract");
  return {};
}
void QuestManager::ReportQuest(QuestID, int64_t, bool, bool) { NotBuilt("ReportQuest"); }
void QuestManager::ResetQuests(QuestTerm) { NotBuilt("ResetQuests"); }
void QuestManager::ResetEventQuests(int) { NotBuilt("ResetEventQuests"); }
void MissionManager::ReportMission(GuideMissionType, int) { NotBuilt("ReportMission"); }
void MissionManager::ShowMissionGuide() { NotBuilt("ShowMissionGuide"); }
void MissionManager::ChangeToNextMission() { NotBuilt("ChangeToNextMission"); }
// The braces give false. CountsForReturning in the quest rules needs true from this method before
// a quest of the running comeback set can count.
bool MissionManager::CanUseContents(GuideMissionType) {
  NotBuilt("CanUseContents");
  return {};
}
// Does nothing and doesn't go through NotBuilt, so repeated ticks cause no reports.
void MissionManager::Tick() {}
void MissionManager::Complete(const GuideMissionData&) { NotBuilt("Complete"); }
// Both overloads report the same name, so the report doesn't tell whether a product was asked for
// by string or by enumerator.
void PurchaseManager::BuyItem(const std::string&, Bought) { NotBuilt("BuyItem"); }
void PurchaseManager::BuyItem(PurchaseProductID, Bought) { NotBuilt("BuyItem"); }
std::string PurchaseManager::GetProductPrice(const std::string&) {
  NotBuilt("GetProductPrice");
  return {};
}
std::string PurchaseManager::GetProductPrice(PurchaseProductID) {
  NotBuilt("GetProductPrice");
  return {};
}
RewardList PurchaseManager::GetPurchaseReward(int) {
  NotBuilt("GetPurchaseReward");
  return {};
}
bool NpcManager::PlayDungeonAuto() {
  NotBuilt("PlayDungeonAuto");
  return {};
}
// Empty like the mission manager's Tick: it can be called repeatedly without a report or a change
// of state.
void NpcManager::Tick() {}
bool NpcManager::IsOn(NpcType) {
  NotBuilt("IsOn");
  return {};
}
void NpcManager::CheckNpc() { NotBuilt("CheckNpc"); }
void NpcManager::LevelUpEquipAuto() { NotBuilt("LevelUpEquipAuto"); }
// Both records come by non-const reference, so they can't be null and could be changed in place.
// They stay untouched, and the false result ends a loop that repeats while this succeeds.
bool NpcManager::TryLevelUpEquipment(EquipmentData&, EquipmentType, NpcData&) {
  NotBuilt("TryLevelUpEquipment");
  return {};
}
