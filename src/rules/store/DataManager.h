#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/records/DataType.h"
#include "data/records/FriendLocalHistoryData.h"
#include "data/records/HeroLegendTracnkingData.h"
#include "data/records/HeroesMasteryStatus.h"
#include "data/records/UserServerData.h"
#include "data/spec/PurchaseProductID.h"
#include "foundation/core/GameObjectSingleton.h"
#include "rules/store/ConfigType.h"

class EquipmentExtractData;
struct ConfigData;
struct FriendInfoBase;
struct FriendInfoData;
struct InfoBase;
struct LobbyInfo;
struct MyFriendInfo;
struct PostBoxData;
struct RankInfo;
struct RebirthReward;
struct RemoteHeroData;
struct RewardData;
struct TimePackage;
struct UpgradeItemData;
struct UserRankingData;
struct VipServerData;

struct LevelUp {
  int before = 0, after = 0, jewels = 0, skillBooks = 0, masteryPoints = 0;
};

// The player's state from the login to the next start, and the rules that change it. Whoever
// changes a record in place, or through an operation that doesn't say that it saves, saves the
// changed categories afterwards, all in one call.
class DataManager : public GameObjectSingleton<DataManager> {
 public:
  template <class T>
  using Records = std::vector<std::shared_ptr<T>>;

  static inline std::string UserPlatform;  // of the login: "guest" or a platform's name

  // Raised inside the operation that changes the value.
  Event<> ChangedSkinDelegate;
  Event<const BigInteger&, const BigInteger&> CoinValueChanged;  // balance, gain
  Event<int64_t> ExpValueChanged;                                // gain
  Event<int64_t, int64_t> StoneValueChanged;                     // balance, gain
  Event<int64_t> ObtainStoneValueChanged;                        // nothing raises it
  Event<int64_t, int64_t> JewelValueChanged;                     // nothing raises it
  Event<int64_t> EquipValueChanged;                              // items about to be added
  Event<int64_t> EssenceValueChanged;                            // essences about to be added
  Event<int64_t> MazeKeyValueChanged;                            // balance
  Event<int64_t> RaidExpValueChanged;                            // gain
  Event<> ElixirValueChanged;
  Event<> VipListChanged;
  Event<const std::shared_ptr<CollectionData>&> CollectionLevelChanged;
  Event<> RaidStaminaValueChanged;
  static inline Event<const LevelUp&> LeveledUp;
  static inline Event<> KeysChanged;  // of chests

  std::shared_ptr<RemoteHeroData> opponent;              // in a duel
  std::vector<std::shared_ptr<TimePackage>> offerQueue;  // offers to come; never saved
  // Paid when its pass ended, told in the next quiet moment; never saved.
  std::vector<std::shared_ptr<RewardData>> leftInPasses;

  // The records themselves, there once IsDataLoaded().
  bool IsDataLoaded() const { return isDataLoaded; }
  const std::shared_ptr<UserData>& GetUserData() const { return user; }
  const std::shared_ptr<TimeData>& UserTimeData() const { return time; }
  const std::shared_ptr<HeroInfoData>& GetHeroInfoData() const { return hero; }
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
  const std::shared_ptr<RebirthShopData>& GetRebirthShopData() const { return rebirthShop; }
  const std::shared_ptr<SettingData>& Settings() const { return settingData; }
  const std::shared_ptr<ComebackEventData>& GetComebackEventData() const { return comebackEvent; }
  HeroLegendTracnkingData& HeroPackTrackingData() { return heropackTrackingData; }
  const HeroesMasteryStatus& GetHeroesMasteryStatus() const { return heroesMasteryStatus; }
  Records<PostBoxData>& MailList() { return mailList; }
  std::vector<FriendLocalHistoryData>& FriendLocalHistory() { return friendLocalHistory; }
  const Records<RemoteHeroData>& FriendRmoteDataList() const { return friendRemoteData; }
  const Records<VipServerData>& VipList() const { return vipList; }
  void SetVipList(Records<VipServerData> list);
  const std::shared_ptr<UserRankingData>& MyRank() const { return myRanking; }
  void SetMyRank(std::shared_ptr<UserRankingData> entry);  // puts off the next upload
  bool isNewEquipData() const { return isNewData; }

  // New lists; empty before the friends are loaded.
  Records<MyFriendInfo> FriendList() const;
  Records<FriendInfoBase> requestFriendList() const;  // sent by the player
  // Those that are shown, owned or not, in a new list.
  Records<HeroesData> Heroes() const;
  Records<HeroesFriendshipData> HeroesFriendships() const;
  // The pass of that kind that runs now, or null.
  std::shared_ptr<PassEventData> ForestPassData() const;
  std::shared_ptr<PassEventData> FrozenPassData() const;
  std::shared_ptr<PassEventData> SpringPassData() const;
  std::shared_ptr<PassEventData> RaidPassData() const;

  // Installing the save game. A reply without a player makes a new one.
  void SetServerData(const std::shared_ptr<LobbyInfo>& data);
  bool CheckValidationMasteryPoint();
  bool ValidationMasteryCommanderPoint();
  void LoadLocalData();
  void SetComebackData(const ComebackEventMetaData* row);  // starts the event and saves

  // Answers exactly once: true when the server has it, false when it couldn't be saved.
  void SaveData(DataType mask, std::function<void(bool)> onComplete = {}, bool ignoreCheck = false);
  // All saves that `work` asks for go out as one when it has ended.
  void SaveTogether(const std::function<void()>& work);
  // Whether the server has all that was to be saved so far.
  bool IsSaved() const { return openSaves == 0 && unsaved == DataType{}; }
  bool IsServerAway() const { return isServerAway; }  // the last save got no answer at all
  // Goods that the server handed out. They count as received once a save that holds them names the
  // receipt; what never got that far is there again at the next login.
  void AddReceipt(std::int64_t receipt) { receipts.push_back(receipt); }

  // What a new player starts with.
  void CreateAllData();
  std::shared_ptr<UserData> CreateUserData() const;
  std::shared_ptr<TimeData> CreateUserTimeData() const;
  std::shared_ptr<HeroInfoData> CreateHeroData() const;
  Records<QuestData> CreateQuestData() const;
  Records<SkillData> CreateSkillData() const;
  Records<MasteryData> CreateMasteryData() const;
  Records<RuneData> CreateRuneData() const;
  Records<ChallengeData> CreateChallengeDatas() const;
  Records<AchievementData> CreateAchievementDatas() const;
  Records<CollectionData> CreateCollections() const;
  Records<NpcData> CreateNpc() const;
  Records<PassEventData> CreatePassEventData() const;
  Records<HeroesData> CreateHeroesData() const;
  Records<HeroesFriendshipData> CreateHeroesFriendshipData() const;
  Records<SkinData> CreateSkinData() const;
  std::shared_ptr<SettingData> CreateSettingData() const;
  std::shared_ptr<ComebackEventData> CreateComebackData() const;
  const std::shared_ptr<RebirthShopData>& CreateRebirthShop(int difficulty);  // the store's own

  // Wallet. Nothing checks whether a balance suffices: whoever spends does.
  const BigInteger& Coin() const { return user->coinN; }
  int64_t Jewel() const { return user->jewel; }
  int64_t Stone() const { return user->stone; }
  int64_t MimicKey() const { return user->mimicKey; }
  int64_t SoulStone() const { return user->soulStone; }
  int64_t HeroesKey() const { return user->heroesKey; }
  int64_t Sweep() const { return user->sweep; }
  int64_t MazeKey() const { return user->mazeKey; }
  int64_t Scroll() const { return user->scroll; }
  int64_t SkillBook() const { return user->sb; }
  int64_t Tear() const { return user->tear; }
  int64_t RunePiece() const { return user->r; }
  int64_t Pick() const { return user->pick; }
  int EggRed() const { return user->eRed; }
  int EggGreen() const { return user->eGreen; }
  int EggBlue() const { return user->eBlue; }
  int EggGold() const { return user->eGold; }
  int ElixirGray() const { return user->elxG; }
  int ElixirBlue() const { return user->elxB; }
  int ElixirPurple() const { return user->elxP; }
  int ElixirYellow() const { return user->elxY; }
  int64_t Spirit() const { return user->spirit; }
  int64_t FrozenSpirit() const { return user->frozenSpirit; }
  int64_t SpringSpirit() const { return user->springSpirit; }
  int64_t RaidToken() const { return user->raidToken; }
  int64_t AccSprit() const { return user->accSpirit; }  // in all of this season, as the next ones
  int64_t AccFrozenSpirit() const { return user->frozenAccSpirit; }
  int64_t AccSpringSpirit() const { return user->springAccSpirit; }
  int64_t AccRaidToken() const { return user->raidAccToken; }
  int64_t VPoint() const { return user->vPoint; }
  int MasteryPoint() const;  // of the current preset

  // Unless forced, a full purse takes nothing; one with space takes all.
  void AddCoin(const BigInteger& amount, CurrencyLocation location, bool forced);
  void UseCoin(const BigInteger& amount, CurrencyLocation location);
  void AddJewel(int64_t amount, CurrencyLocation location);
  void UseJewel(int64_t amount, CurrencyLocation location);
  void AddStone(int64_t amount, CurrencyLocation location, bool isQuest);
  void UseStone(int64_t amount, CurrencyLocation location);
  void AddMimicKey(int64_t amount, CurrencyLocation location);
  void UseMimicKey(int64_t amount, CurrencyLocation location);
  void AddSoulStone(int64_t amount, CurrencyLocation location);
  void UseSoulStone(int64_t amount, CurrencyLocation location);
  void AddHeroesKey(int64_t amount, CurrencyLocation location);
  void UseHeroesKey(int64_t amount, CurrencyLocation location);
  void AddSweep(int64_t amount, CurrencyLocation location);
  void UseSweep(int64_t amount, CurrencyLocation location);
  void AddMazeKey(int64_t amount, CurrencyLocation location);
  void UseMazeKey(int64_t amount, CurrencyLocation location);
  void AddScroll(int64_t amount);
  void UseScroll(int64_t amount);
  void AddSkillBook(int64_t amount, CurrencyLocation location);
  void UseSkillBook(int64_t amount, CurrencyLocation location);
  void AddTear(int64_t amount, CurrencyLocation location);
  void UseTear(int64_t amount, CurrencyLocation location);
  void AddRunePiece(int64_t amount, CurrencyLocation location);
  void UseRunePiece(int64_t amount, CurrencyLocation location);
  void AddPick(int64_t amount, CurrencyLocation location);
  void UsePick(int64_t amount, CurrencyLocation location);
  void InitPick();
  void AddRedEgg(int64_t amount, CurrencyLocation location);
  void UseRedEgg(int64_t amount, CurrencyLocation location);
  void AddGreenEgg(int64_t amount, CurrencyLocation location);
  void UseGreenEgg(int64_t amount, CurrencyLocation location);
  void AddBlueEgg(int64_t amount, CurrencyLocation location);
  void UseBlueEgg(int64_t amount, CurrencyLocation location);
  void AddGoldEgg(int64_t amount, CurrencyLocation location);
  void UseGoldEgg(int64_t amount, CurrencyLocation location);
  void AddElixir(CurrencyType currency, int64_t amount, CurrencyLocation location);
  void UseElixir(CurrencyType currency, int64_t amount, CurrencyLocation location);
  void AddSpirit(int64_t amount, CurrencyLocation location);
  void UseSprit(int64_t amount, CurrencyLocation location);
  void ResetSpirit();
  void AddFrozenSpirit(int64_t amount, CurrencyLocation location);
  void UseFrozenSprit(int64_t amount, CurrencyLocation location);
  void ResetFrozenSpirit();
  void AddSpringSpirit(int64_t amount, CurrencyLocation location);
  void UseSpringSprit(int64_t amount, CurrencyLocation location);
  void ResetSpringSpirit();
  void AddRaidToken(int64_t amount, CurrencyLocation location);
  void UseRaidToken(int64_t amount, CurrencyLocation location);
  void ResetRaidToken();
  void AddVPoint(int64_t amount);
  void AddMasteryPoint(int amount, bool fromLevelup);  // from a level: to every preset
  void UseMasteryPoint(int amount);
  void ResetMasteryPoint();  // saves
  BigInteger GetCoinCapacity() const;
  bool HasCoinSpace() const { return Coin() < GetCoinCapacity(); }
  bool IsDoubleCoin() const;
  int64_t GetLongRewardInfoAmount(RewardType type) const;  // the balance of that kind

  // Levels and raids. These save by themselves.
  int64_t Exp() const { return user->exp; }
  int RaidStamina() const { return user->raidstamina; }
  int64_t RaidExp() const { return user->raidExp; }
  bool AddExp(int64_t exp, bool exceptBoost = false);  // true: a level was gained
  bool CheckUnlockSkill();
  void AddRaidStamina(int stamina);
  void CheckRaidStamina(int64_t staminaChargeTime);
  bool AddRaidExp(int64_t exp);

  // Stages, counted from 0.
  static int GetObtainStonCount(int stage);  // worlds begun, over all difficulties
  static int GetWorldNumber(int stage);
  static int GetDifficultyNumber(int stage);
  static int GetStageNumber(int stage);
  bool IsFinalBossStage() const;
  bool IsFirstStage() const;
  bool IsFirstClearedDifficulty(int worldDifficulty) const;  // true: was cleared before
  void SetClearDifficulty(int worldDifficulty);
  std::string GetStageText(int stage, bool includeName = false, bool isEnter = false,
                           bool isDimmedColor = false, bool isSafeUIColor = false) const;
  std::string GetStageNumberText(int stage) const;
  // Without a colour, for light ground.
  std::string GetPlainStageText(int stage, const char* between = " - ") const;

  // Purchases. Periods are those of the UTC calendar.
  std::shared_ptr<PurchaseData> AddPurchaseRecord(const std::string& productID);
  bool HasPurchaseRecord(PurchaseProductID id) const;
  bool HasPurchaseRecord(const std::string& id, int version) const;
  int GetPurchaseCount(PurchaseProductID id) const;
  bool HasAnyPurchaseRecord() const { return !purchases.empty(); }
  std::string GetLastPurchaseTime() const;
  std::string GetLastForestPurchaseTime() const;  // "0": none
  bool HasPurchaseRecordThisYear(const std::string& id, int version) const;
  bool HasPurchaseRecordThisMonth(PurchaseProductID id, int version) const;
  bool HasPurchaseRecordThisWeek(PurchaseProductID id, int version) const;
  bool HasPurchaseRecordToday(PurchaseProductID id, int version) const;

  // Tunable numbers: first those of the server's config list, then those of the tables. A missing
  // or unreadable one gives the default.
  void SetConfig(Records<ConfigData> list) { configList = std::move(list); }
  std::string GetConfig(ConfigType type) const;
  int GetIntConfig(ConfigType type) const;
  float GetFloatConfig(ConfigType type) const;
  std::string GetGameConfig(ConfigType type) const;
  int GetIntGameConfig(ConfigType type, int defaultValue) const;
  int64_t GetLongGameConfig(ConfigType type, int64_t defaultValue) const;
  float GetFloatGameConfig(ConfigType type, float defaultValue) const;

  // Equipment, essences, the collection book.
  int GetIvenMax() const;
  bool HasInvenSpace() const { return static_cast<int>(equipments.size()) < GetIvenMax(); }
  int GetNextEquipmentId() const;
  // True: it went into the collection book. Takes it even when the inventory is full.
  bool AddEquipment(const std::shared_ptr<EquipmentData>& data, bool exposePackage, bool isInitial,
                    CurrencyLocation location);
  void CollectEquipItem(const std::shared_ptr<EquipmentData>& data);
  // Out of the bag, into the book, and saved.
  void Register(const Records<EquipmentData>& items);
  // Legend pieces as they were found, each weaker than what is worn of its type.
  Records<EquipmentData> OutgrownLegends() const;
  bool RemoveEquipment(const std::shared_ptr<EquipmentData>& data);
  // Uses up material, except the item `eID` itself and what is worn or locked.
  void RemoveEquipment(const UpgradeItemData& data, int eID);
  bool IsCurrentEquipItem(const std::shared_ptr<EquipmentData>& data) const;
  bool IsEquipped(int equipmentId) const;
  void ResetEquipNew();
  static EquipmentType GetEquipmentType(int slotType);
  static int GetEquipmentLv(int grade, int exp);
  static int GetEquipmentSalesPrice(int grade);
  void AddExtraction(EquipmentType type, int count);
  void AddExtractionSmall(EquipmentType type, int count);
  void RemoveExtraction(EquipmentType type, int count);
  void RemoveExtractionSmall(EquipmentType type, int count);
  bool HasExtraction(EquipmentType type) const;
  bool HasExtractionSmall(EquipmentType type) const;
  std::shared_ptr<EquipmentExtractData> GetEquipmentExtract(EquipmentType type,
                                                            ExtractGrade grade) const;
  bool IsCollectLegendItem(const EquipmentNewMetaData* row) const;  // is collected by itself
  bool HasCollectionBonus() const;
  bool HasCollectionBonus(int set_id) const;

  // Skills, runes, masteries.
  bool AddSkillExp(int sId, int count);  // true: a level was gained
  // `onPieceCount` gets the copies that were too many, if any.
  bool AddRune(int tId, int count, const std::function<void(int)>& onPieceCount = {});
  bool AddMastery(int tId, int count);
  void ChangeRunePiece();
  static int GetMasteryLvUpPrice(int level);
  int GetMasteryPickPrice() const;
  float GetMasteryStatByID(int id) const;  // 0 without a level in the current preset
  float GetMasteryStatByID(MasteryID id) const { return GetMasteryStatByID(ToInt(id)); }
  static int GetSkillMana(const std::shared_ptr<SkillData>& skillData, float runeReduce);
  static SkillType GetSkillTypeByID(int id);
  std::shared_ptr<ChallengeData> GetChallengeDataByType(ChallengeType type) const;

  // Presets 1 to 5, ids by place. The lists of skills and runes are the presets themselves, those
  // of companions are copies without the extra place while it is locked.
  int GetCurrentSkill(int index) const;
  void SetSkill(int index, int id);
  int GetSkill(int slot, int index) const;
  std::vector<int>& GetSkillList(int slot) const;
  std::vector<int>& GetCurrentSkillList() const;
  bool IsUsingSkill(int skillId) const;
  int GetCurrentRune(int index) const;
  void SetRune(int index, int id);
  int GetRune(int slot, int index) const;
  std::vector<int>& GetRuneList(int slot) const;
  std::vector<int>& GetCurrentRuneList() const;
  bool IsUsingRune(int runeId) const;
  int GetCurrentHeroes(int index) const;
  void SetHeroes(int index, int id);
  int GetHeroes(int slot, int index) const;
  std::vector<int> GetHeroesList(int slot) const;
  std::vector<int> GetCurrentHeroesList() const;
  bool IsUsingHeroes(int heroesID) const;

  // The hero's numbers and the boosts that run.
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
  float GetSkillResetRate() const;
  float GetRuneStatByID(int id) const;  // 0 unless it is in the current preset
  float GetRuneStatByID(RuneID id) const { return GetRuneStatByID(ToInt(id)); }
  float GetRuneStatByID(int id, CharacterType type) const;  // HERO_PVP: the opponent's
  float GetCooldownBuffBySkillID(const std::shared_ptr<SkillData>& skillData) const;
  void RefreshStatusData();  // after a change of equipment, skins or masteries
  static float GetMaxRestMin() { return 480; }
  static int GetFeverTime(int stage, bool isBase = false);
  bool IsDoubleExp() const;
  bool IsAtkBuffed() const;
  bool IsDefBuffed() const;
  int64_t GetRapidGrowingTime() const;  // seconds left
  int64_t GetRoyalClubTime() const;     // seconds left
  int GetRoyalGrade() const;            // 0 without a membership
  float GetRoyaleBonusCoin() const;
  const MembershipMetaData& GetCurVipData() const;
  void ResetCoinReward() { time->coinRCount = 0; }

  // Companions and skins.
  void AddHeroesExp(int hId, int count);
  float GetHeroesFriendshipStat(StatKey key) const;
  float GetStatKey(StatKey key) const { return GetHeroesFriendshipStat(key); }
  ValueType GetHeroesFriendshipStatValueType(StatKey key) const;
  // One star more, for its pieces, and saves. `isFriendshipUp` gets each bond that can now rise.
  void EnhanceHeroes(
      const std::shared_ptr<HeroesData>& data,
      const std::function<void(const std::shared_ptr<HeroesFriendshipData>&)>& isFriendshipUp = {});
  int GetOpenHereosIndex() const;
  void AddSkin(int skinId, int count);
  bool LevelUpSkin(int skinId);
  bool HasSkin(int skinId) const;
  bool SetCurrentSkin(int skinId);
  int GetCurrentSkin() const { return hero->skin; }

  // The camp's shop, and the level of the equipment chest.
  void RefreshRebirthShop(int difficulty);
  Records<RebirthShopItem> GetRebirthItemFreeList(int count) const;
  Records<RebirthShopItem> GetRebirthItemList(int count, PriceType type, int difficulty,
                                              bool includeEquip) const;
  Records<RebirthShopItem> GetRebirthItemJewelList(int count, int difficulty) const;
  const MimicMetaData* GetCurMimicData() const;

  // Pays what a pass that goes has reached and nobody took. The caller saves what this answers.
  DataType PayLeft(PassEventData& pass);
  DataType PayLeftOfJourney();
  // Those whose time is up give way to the next.
  void RenewPasses();
  // Begin the passes of that kind anew, and save.
  void Reset7DayPassEvent();
  void ResetForestPassEvent();
  void ResetFrozenPassEvent();
  void ResetSpringPassEvent();
  void ResetRaidPassEvent();
  void ResetMazePassEvent();

  // Friends and rankings. Every callback is called once, with null or an empty list for a failure.
  void UpdateFriendsList(std::function<void(const std::shared_ptr<FriendInfoData>&)> onResult = {});
  void UpdateFriendRemoteDataList(
      const std::vector<int>& uidList, bool onlyFriend,
      std::function<void(const Records<RemoteHeroData>&)> onResult = {});
  std::vector<int> GetFriendUidList() const;
  void ToastFriendsErrorMsg(int errorCode, const std::string& playerName) const;
  std::shared_ptr<RankInfo> GetRankInfo() const;
  std::string GetForestKey() const;
  std::string GetFrozenKey() const;
  std::string GetSpringKey() const;
  static std::string GetTrainingKey() { return "TrainingCenter"; }
  void UpdateStageRanking();
  void SetRandomUid() { user->uid = Random::Range(1, 9999); }
  // Null for a rank without a reward.
  std::shared_ptr<RewardData> GetChallengeRewardData(int modeID, int rank) const;
  std::shared_ptr<RewardData> GetPVPRewardData(int rank) const;
  std::shared_ptr<RewardData> GetForestRewardData(int rank) const;
  std::shared_ptr<RewardData> GetFrozenRewardData(int rank) const;
  std::shared_ptr<RewardData> GetSpringRewardData(int rank) const;
  const ComebackEventMetaData* ValidateComebackUser() const;  // null: no event begins

  // What the skipped stages pay. Changes nothing.
  RebirthReward GetRebirthReward(int rebirthStage) const;
  int CurrentKillMonsterCount() const { return user->curAccStage * 30; }
  int GetStoneReward() const { return user->currentStage; }

  // For trying out balance: each puts aside what makes the hero strong and, called again, gives it
  // back. What is put aside isn't saved meanwhile, so a stop in between loses nothing.
  void RollBackGoldStat();
  void RollBackStoneStat();
  void RollBackCollect();
  Event<> RolledBack;
  bool IsRolledBack(DataType category) const {
    return (category == DataType::Hero && !(goldLevelsAside.empty() && stoneLevelsAside.empty())) ||
           (category == DataType::Collection && !collectionsAside.empty());
  }

  void Awake() override;
  void Tick() override;
  void OnDestroy() override;

  // Gains of the run that weren't reported yet; whoever reports them sets them to 0.
  BigInteger AccMonsterCoinTemp = 0;
  int64_t AccSpritTemp = 0, AccFrozenSpiritTemp = 0, AccSpringSpiritTemp = 0, AccRaidTokenTemp = 0;
  int LoginDayGap = 0;  // days away, when the event for returning players began

  bool isDataLoaded = false;
  std::shared_ptr<UserData> user;
  std::shared_ptr<TimeData> time;
  std::shared_ptr<HeroInfoData> hero;
  Records<PurchaseData> purchases;
  Records<QuestData> quests;
  Records<ConfigData> configList;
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
  Records<HeroesData> heroes;  // all, shown or not
  Records<HeroesFriendshipData> heroesFriendship;
  Records<SkinData> skins;
  std::vector<FriendLocalHistoryData> friendLocalHistory;
  std::shared_ptr<ComebackEventData> comebackEvent;
  std::shared_ptr<UserRankingData> myRanking;
  std::shared_ptr<FriendInfoData> friendInfoData;
  Records<PostBoxData> mailList;
  HeroesMasteryStatus heroesMasteryStatus;
  std::shared_ptr<SettingData> settingData;
  Records<RemoteHeroData> friendRemoteData;
  Records<VipServerData> vipList;
  bool isNewData = true;
  HeroLegendTracnkingData heropackTrackingData;

 private:
  void TrySave(DataType mask, std::function<void(bool)> onComplete, int attempt);
  int EarnedMasteryPoints() const;  // by the levels so far, for each preset

  void RollBackLevels(std::vector<int>& aside, const std::vector<int*>& levels);
  void EndRollBack();

  std::vector<int> goldLevelsAside, stoneLevelsAside;
  Records<CollectionData> collectionsAside;
  DataType unsaved{};                  // what couldn't be saved and travels with the next save
  int openSaves = 0;                   // sent or waiting for their next try
  std::vector<std::int64_t> receipts;  // of goods whose save isn't answered yet
  DataType claimed{};                  // what holds those goods
  bool isServerAway = false, gathersSaves = false;
  DataType gathered{};
  std::vector<std::function<void(bool)>> gatheredCallbacks;
  float myRankingUpdateTicker = 0, unsavedTime = 0;
  std::vector<int> friendRemoteIds;  // whose snapshots friendRemoteData holds
  DateTime lastFriendRemoteUpdateTime;
};

inline DataManager& Data() { return *DataManager::Instance(); }
