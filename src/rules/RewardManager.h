#pragma once

#include <memory>
#include <vector>

#include "data/records/DataType.h"
#include "data/records/RewardData.h"
#include "foundation/core/GameObjectSingleton.h"

struct CharacterData;
struct MimicMetaData;
struct RuneData;

using RewardList = std::vector<std::shared_ptr<RewardData>>;
inline void Append(RewardList& list, const RewardList& more) {
  list.insert(list.end(), more.begin(), more.end());
}

// Turns what a table or the server promises into concrete rewards, and pays them. Whoever pays a
// list saves the categories that SaveRewards() answers, together with those it changed itself.
class RewardManager : public GameObjectSingleton<RewardManager> {
 public:
  static constexpr int LvUpJewelReward = 50;

  // Draws what is random. The second argument has no effect.
  static RewardList GetReward(const std::shared_ptr<RewardData>& data, int setId = 0);
  static RewardList GetReward(const RewardData& data) {
    return GetReward(std::make_shared<RewardData>(data));
  }
  static RewardList GetMailReward(const std::shared_ptr<RewardData>& data, CurrencyLocation loc);
  static RewardList GetPurchaseProducts(int pid);  // of a mail that carries a product's number
  // An entry that can't be paid is logged and skipped.
  static DataType SaveRewards(const RewardList& rewards, CurrencyLocation location);
  static void AddBoostHours(int hours);
  static void AddRoyalClubHours(int days);

  // Chests.
  static RewardList OpenChest(int id, int count, bool includeWeapon, bool onlyOneLegend, int raidLv,
                              bool fromIAP);
  static RewardList OpenMimic(const MimicMetaData& data, int count, bool isFree);
  static RewardList OpenMimicHeroes(int count, int rateUpHeroId, bool isAd);  // -1: none rated up
  static RewardList OpenHeroesLegendPackage(int pieceCount, int rateUpHeroId, bool isAd);
  static RewardList GetBackStreetReward(int count);
  static RewardList GetRaidTokenReward(int count);

  // Draws of one kind. They change nothing.
  static RewardList PickMimicEquips(int mimicLv, int e1, int e2, int e3, int e4, int e5);
  static RewardList PickEquips(int e1, int e2, int e3, int e4, int e5, int setID, bool fromIAP);
  // `setID` 0: any; `mimicLv` below 0: items of any chest level.
  static RewardList PickEquipment(int grade, int count, int setID, int mimicLv, bool fromIAP);
  static RewardList PickEquipmentSpecial(int count, int mimicLv);
  static std::shared_ptr<RewardData> PickEquipment(int grade);
  static std::shared_ptr<RewardData> PickEquipmentBackStreet(int grade);
  static std::shared_ptr<RewardData> PickEquipmentRaidShop(int grade);
  static std::vector<std::shared_ptr<EquipmentData>> RandomPickEquipment(int count);
  static std::shared_ptr<EquipmentData> PickEquipmentDungeon();
  static int PickOption(EquipmentType type);  // for one place of an item's options
  static RewardList PickMimicHeroes(int h1, int h2, int h3, int h4, int rateUpHeroId);
  static RewardList PickHeroes(int grade, int count, int rateUpHeroId, bool useRandomCcomplete);
  static RewardList PickCompleteRandomHeroes(int grade, int count, int rateUpHeroId);
  static RewardList PickCompleteHeroes(int heroesID);
  static RewardList PickEgg(int64_t count, bool fromIAP);
  static RewardList PickNormalRunes(int count, int limitLv, int type);  // a RuneType, -1: any
  static int PickNormalEquipment();                                     // a grade
  static int PickDungeonEquipment();
  static int PickBossEquipment();

  // Drops, paid at once. The caller saves.
  static std::shared_ptr<EquipmentData> DropEquipment(const CharacterData& monster, bool isDungeon);
  static std::shared_ptr<EquipmentData> AlchemyEquip();

  // An entry for each of the seven equipment types.
  static RewardList ForEachPlace(RewardType type, int64_t amount, bool fromIAP);
  // How many copies a rune still takes up to its last level. What comes beyond turns into pieces.
  static int64_t RuneRoom(const RuneData& rune);
  // Tickets of one TOKEN_ALL for this helper of the camp.
  static int TicketsOf(NpcType type);

  // Essences.
  static RewardList EquipmentToExtract(const EquipmentData& item);
  static void EquipmentRewardToExtract(RewardList& rewards);  // items up to grade 3
  static RewardList ChangeExtract(int64_t exp, int type);
};
