/*
 * Gives DataManager members bodies that hand their own name to NotBuilt and then, where there is a
 * result, return its empty value. That is a null pointer, an empty list or string, zero or false.
 * The arguments are left unnamed because no body looks at them, and nothing here changes the
 * player's records. An answer from these bodies therefore says nothing about the player, and
 * callers must cope with the empty value. CreateRebirthShop alone touches a member, since it has
 * to return a reference.
 */
#include "data/records/EquipmentExtractData.h"
#include "data/records/RankInfo.h"
#include "data/records/RebirthReward.h"
#include "data/records/RemoteHeroData.h"
#include "data/records/RewardData.h"
#include "data/store/DataManager.h"
#include "foundation/core/NotBuilt.h"
#include "server/records/FriendRecords.h"
#include "server/records/LoginRecords.h"
#include "server/records/MailRecords.h"
#include "server/records/RankingRecords.h"

// The list arrives by value and is released when the call ends; nothing of it is kept.
void DataManager::SetVipList(Records<VipServerData>) { NotBuilt("SetVipList"); }

// The pointer is held only for the length of the call, so the ranking record lives on only if the
// caller keeps it.
void DataManager::SetMyRank(std::shared_ptr<UserRankingData>) { NotBuilt("SetMyRank"); }

// The return type is written with DataManager:: because it stands before the class scope opens. A
// loop over the empty list simply does not run.
DataManager::Records<MyFriendInfo> DataManager::FriendList() const {
  NotBuilt("FriendList");
  return {};
}

// The elements are FriendInfoBase, not MyFriendInfo, so this list and FriendList are different
// types and cannot be assigned to each other.
DataManager::Records<FriendInfoBase> DataManager::requestFriendList() const {
  NotBuilt("requestFriendList");
  return {};
}

// Empty braces make a null shared_ptr here, so test the result before reading through it.
// passEvents is not searched.
std::shared_ptr<PassEventData> DataManager::ForestPassData() const {
  NotBuilt("ForestPassData");
  return {};
}

std::shared_ptr<PassEventData> DataManager::FrozenPassData() const {
  NotBuilt("FrozenPassData");
  return {};
}

std::shared_ptr<PassEventData> DataManager::SpringPassData() const {
  NotBuilt("SpringPassData");
  return {};
}

// Null whatever passEvents contains, as with the other pass getters above.
std::shared_ptr<PassEventData> DataManager::RaidPassData() const {
  NotBuilt("RaidPassData");
  return {};
}

// Passed by reference to const, so the call takes no share in the ownership of the LobbyInfo.
void DataManager::SetServerData(const std::shared_ptr<LobbyInfo>&) { NotBuilt("SetServerData"); }

// Empty braces mean false for a bool. That is the plain default, not a finding about the points.
bool DataManager::CheckValidationMasteryPoint() {
  NotBuilt("CheckValidationMasteryPoint");
  return {};
}

bool DataManager::ValidationMasteryCommanderPoint() {
  NotBuilt("ValidationMasteryCommanderPoint");
  return {};
}

// Fills no member and leaves isDataLoaded as it was, so do not read records on the strength of
// this call.
void DataManager::LoadLocalData() { NotBuilt("LoadLocalData"); }

// The row is a raw pointer that is never dereferenced, so null passes through as well;
// comebackEvent keeps its value.
void DataManager::SetComebackData(const ComebackEventMetaData*) { NotBuilt("SetComebackData"); }

// Does not call the Create methods below. In particular hero stays as it was, and the preset
// getters need it set before they run.
void DataManager::CreateAllData() { NotBuilt("CreateAllData"); }

// Const, so it hands its result back and leaves it to the caller to store it in user. Storing this
// null would drop the record that was there.
std::shared_ptr<UserData> DataManager::CreateUserData() const {
  NotBuilt("CreateUserData");
  return {};
}

std::shared_ptr<TimeData> DataManager::CreateUserTimeData() const {
  NotBuilt("CreateUserTimeData");
  return {};
}

// Test the result before assigning it to hero, because GetSkillList, GetRuneList and
// GetCurrentSkin dereference hero.
std::shared_ptr<HeroInfoData> DataManager::CreateHeroData() const {
  NotBuilt("CreateHeroData");
  return {};
}

// The list factories return an empty list, which can be iterated without a test; the factories for
// single records return null, which cannot be dereferenced. Assigning the empty list to quests
// would discard its entries.
DataManager::Records<QuestData> DataManager::CreateQuestData() const {
  NotBuilt("CreateQuestData");
  return {};
}

DataManager::Records<SkillData> DataManager::CreateSkillData() const {
  NotBuilt("CreateSkillData");
  return {};
}

DataManager::Records<MasteryData> DataManager::CreateMasteryData() const {
  NotBuilt("CreateMasteryData");
  return {};
}

DataManager::Records<RuneData> DataManager::CreateRuneData() const {
  NotBuilt("CreateRuneData");
  return {};
}

DataManager::Records<ChallengeData> DataManager::CreateChallengeDatas() const {
  NotBuilt("CreateChallengeDatas");
  return {};
}

DataManager::Records<AchievementData> DataManager::CreateAchievementDatas() const {
  NotBuilt("CreateAchievementDatas");
  return {};
}

DataManager::Records<CollectionData> DataManager::CreateCollections() const {
  NotBuilt("CreateCollections");
  return {};
}

DataManager::Records<NpcData> DataManager::CreateNpc() const {
  NotBuilt("CreateNpc");
  return {};
}

DataManager::Records<PassEventData> DataManager::CreatePassEventData() const {
  NotBuilt("CreatePassEventData");
  return {};
}

// If this result is stored in heroes, Heroes() returns an empty list as well, since it only
// filters what is stored.
DataManager::Records<HeroesData> DataManager::CreateHeroesData() const {
  NotBuilt("CreateHeroesData");
  return {};
}

DataManager::Records<HeroesFriendshipData> DataManager::CreateHeroesFriendshipData() const {
  NotBuilt("CreateHeroesFriendshipData");
  return {};
}

DataManager::Records<SkinData> DataManager::CreateSkinData() const {
  NotBuilt("CreateSkinData");
  return {};
}

// Settings() would pass this null on to its readers if it were stored in settingData.
std::shared_ptr<SettingData> DataManager::CreateSettingData() const {
  NotBuilt("CreateSettingData");
  return {};
}

std::shared_ptr<ComebackEventData> DataManager::CreateComebackData() const {
  NotBuilt("CreateComebackData");
  return {};
}

// Returns the member because the result is a reference: empty braces would bind it to a temporary
// that dies with the call. The caller sees the pointer held now, possibly null, and also sees any
// later assignment to rebirthShop through the same reference.
const std::shared_ptr<RebirthShopData>& DataManager::CreateRebirthShop(int) {
  NotBuilt("CreateRebirthShop");
  return rebirthShop;
}

// Yields 0, which is the same as a player with no points would show.
int DataManager::MasteryPoint() const {
  NotBuilt("MasteryPoint");
  return {};
}

// Coins are passed as BigInteger, by reference to avoid a copy, whereas jewels and stones below
// are int64_t.
void DataManager::AddCoin(const BigInteger&, CurrencyLocation, bool) { NotBuilt("AddCoin"); }

// The void result cannot tell the caller whether the balance covers the amount, so that has to be
// checked before the call.
void DataManager::UseCoin(const BigInteger&, CurrencyLocation) { NotBuilt("UseCoin"); }

// The amount and the location are separate arguments, and the location is what tells two bookings
// of the same amount apart at the call.
void DataManager::AddJewel(int64_t, CurrencyLocation) { NotBuilt("AddJewel"); }

void DataManager::UseJewel(int64_t, CurrencyLocation) { NotBuilt("UseJewel"); }

// Has a flag that UseStone lacks, so the two calls are not interchangeable in generic code even
// though both take an amount and a location.
void DataManager::AddStone(int64_t, CurrencyLocation, bool) { NotBuilt("AddStone"); }

void DataManager::UseStone(int64_t, CurrencyLocation) { NotBuilt("UseStone"); }

void DataManager::AddMimicKey(int64_t, CurrencyLocation) { NotBuilt("AddMimicKey"); }

void DataManager::UseMimicKey(int64_t, CurrencyLocation) { NotBuilt("UseMimicKey"); }

void DataManager::AddSoulStone(int64_t, CurrencyLocation) { NotBuilt("AddSoulStone"); }

void DataManager::UseSoulStone(int64_t, CurrencyLocation) { NotBuilt("UseSoulStone"); }

void DataManager::AddHeroesKey(int64_t, CurrencyLocation) { NotBuilt("AddHeroesKey"); }

void DataManager::UseHeroesKey(int64_t, CurrencyLocation) { NotBuilt("UseHeroesKey"); }

void DataManager::AddSweep(int64_t, CurrencyLocation) { NotBuilt("AddSweep"); }

void DataManager::UseSweep(int64_t, CurrencyLocation) { NotBuilt("UseSweep"); }

void DataManager::AddMazeKey(int64_t, CurrencyLocation) { NotBuilt("AddMazeKey"); }

void DataManager::UseMazeKey(int64_t, CurrencyLocation) { NotBuilt("UseMazeKey"); }

// Scrolls are booked without a CurrencyLocation, on both the adding and the using side.
void DataManager::AddScroll(int64_t) { NotBuilt("AddScroll"); }

void DataManager::UseScroll(int64_t) { NotBuilt("UseScroll"); }

void DataManager::AddSkillBook(int64_t, CurrencyLocation) { NotBuilt("AddSkillBook"); }

void DataManager::UseSkillBook(int64_t, CurrencyLocation) { NotBuilt("UseSkillBook"); }

void DataManager::AddTear(int64_t, CurrencyLocation) { NotBuilt("AddTear"); }

void DataManager::UseTear(int64_t, CurrencyLocation) { NotBuilt("UseTear"); }

void DataManager::AddRunePiece(int64_t, CurrencyLocation) { NotBuilt("AddRunePiece"); }

void DataManager::UseRunePiece(int64_t, CurrencyLocation) { NotBuilt("UseRunePiece"); }

void DataManager::AddPick(int64_t, CurrencyLocation) { NotBuilt("AddPick"); }

void DataManager::UsePick(int64_t, CurrencyLocation) { NotBuilt("UsePick"); }

// Takes neither amount nor location, unlike AddPick and UsePick.
void DataManager::InitPick() { NotBuilt("InitPick"); }

// Each egg colour has its own pair of methods, so code that holds the colour as a value has to
// switch over it to pick the call.
void DataManager::AddRedEgg(int64_t, CurrencyLocation) { NotBuilt("AddRedEgg"); }

void DataManager::UseRedEgg(int64_t, CurrencyLocation) { NotBuilt("UseRedEgg"); }

void DataManager::AddGreenEgg(int64_t, CurrencyLocation) { NotBuilt("AddGreenEgg"); }

void DataManager::UseGreenEgg(int64_t, CurrencyLocation) { NotBuilt("UseGreenEgg"); }

void DataManager::AddBlueEgg(int64_t, CurrencyLocation) { NotBuilt("AddBlueEgg"); }

void DataManager::UseBlueEgg(int64_t, CurrencyLocation) { NotBuilt("UseBlueEgg"); }

void DataManager::AddGoldEgg(int64_t, CurrencyLocation) { NotBuilt("AddGoldEgg"); }

void DataManager::UseGoldEgg(int64_t, CurrencyLocation) { NotBuilt("UseGoldEgg"); }

// Elixirs share one pair of methods and choose the kind by the leading CurrencyType, where the
// eggs have a pair for each colour.
void DataManager::AddElixir(CurrencyType, int64_t, CurrencyLocation) { NotBuilt("AddElixir"); }

void DataManager::UseElixir(CurrencyType, int64_t, CurrencyLocation) { NotBuilt("UseElixir"); }

void DataManager::AddSpirit(int64_t, CurrencyLocation) { NotBuilt("AddSpirit"); }

// The text given to NotBuilt matches the method's name letter for letter, so searching for a
// reported name leads here. Keep both in step when renaming.
void DataManager::UseSprit(int64_t, CurrencyLocation) { NotBuilt("UseSprit"); }

void DataManager::ResetSpirit() { NotBuilt("ResetSpirit"); }

void DataManager::AddFrozenSpirit(int64_t, CurrencyLocation) { NotBuilt("AddFrozenSpirit"); }

void DataManager::UseFrozenSprit(int64_t, CurrencyLocation) { NotBuilt("UseFrozenSprit"); }

void DataManager::ResetFrozenSpirit() { NotBuilt("ResetFrozenSpirit"); }

void DataManager::AddSpringSpirit(int64_t, CurrencyLocation) { NotBuilt("AddSpringSpirit"); }

void DataManager::UseSpringSprit(int64_t, CurrencyLocation) { NotBuilt("UseSpringSprit"); }

void DataManager::ResetSpringSpirit() { NotBuilt("ResetSpringSpirit"); }

void DataManager::AddRaidToken(int64_t, CurrencyLocation) { NotBuilt("AddRaidToken"); }

void DataManager::UseRaidToken(int64_t, CurrencyLocation) { NotBuilt("UseRaidToken"); }

void DataManager::ResetRaidToken() { NotBuilt("ResetRaidToken"); }

// Like the scrolls, takes only an amount and no location.
void DataManager::AddVPoint(int64_t) { NotBuilt("AddVPoint"); }

// Points are counted in int, so an int64_t amount from the currency code has to be narrowed by the
// caller first.
void DataManager::AddMasteryPoint(int, bool) { NotBuilt("AddMasteryPoint"); }

void DataManager::UseMasteryPoint(int) { NotBuilt("UseMasteryPoint"); }

void DataManager::ResetMasteryPoint() { NotBuilt("ResetMasteryPoint"); }

// Returns a default-built BigInteger by value, so the caller gets its own number and not a view of
// the state.
BigInteger DataManager::GetCoinCapacity() const {
  NotBuilt("GetCoinCapacity");
  return {};
}

bool DataManager::IsDoubleCoin() const {
  NotBuilt("IsDoubleCoin");
  return {};
}

// Gives 0 for whichever RewardType is asked for, so a sum over several types also stays 0.
int64_t DataManager::GetLongRewardInfoAmount(RewardType) const {
  NotBuilt("GetLongRewardInfoAmount");
  return {};
}

// Answers false and changes no experience, so a branch that waits for true is not entered.
bool DataManager::AddExp(int64_t, bool) {
  NotBuilt("AddExp");
  return {};
}

bool DataManager::CheckUnlockSkill() {
  NotBuilt("CheckUnlockSkill");
  return {};
}

// Takes an int while CheckRaidStamina takes an int64_t; a wide value passed here would be cut
// down.
void DataManager::AddRaidStamina(int) { NotBuilt("AddRaidStamina"); }

void DataManager::CheckRaidStamina(int64_t) { NotBuilt("CheckRaidStamina"); }

// Behaves like AddExp: false for any amount.
bool DataManager::AddRaidExp(int64_t) {
  NotBuilt("AddRaidExp");
  return {};
}

int DataManager::GetObtainStonCount(int) {
  NotBuilt("GetObtainStonCount");
  return {};
}

// The stage argument has no influence on this or the next two methods: stages 1 and 1000 both give
// world 0, difficulty 0 and stage number 0. Do not use these results as a 1-based index without a
// test, since 0 - 1 is -1.
int DataManager::GetWorldNumber(int) {
  NotBuilt("GetWorldNumber");
  return {};
}

int DataManager::GetDifficultyNumber(int) {
  NotBuilt("GetDifficultyNumber");
  return {};
}

int DataManager::GetStageNumber(int) {
  NotBuilt("GetStageNumber");
  return {};
}

// False here and false from IsFirstStage, so a stage is treated as neither the last nor the first.
bool DataManager::IsFinalBossStage() const {
  NotBuilt("IsFinalBossStage");
  return {};
}

bool DataManager::IsFirstStage() const {
  NotBuilt("IsFirstStage");
  return {};
}

bool DataManager::IsFirstClearedDifficulty(int) const {
  NotBuilt("IsFirstClearedDifficulty");
  return {};
}

// Records nothing, so IsFirstClearedDifficulty gives the same false before and after this call.
void DataManager::SetClearDifficulty(int) { NotBuilt("SetClearDifficulty"); }

// The four flags are told apart only by position and the compiler accepts them in any order, so
// check the declaration before adding or moving one. The result is an empty string, which can be
// joined to other text without a test.
std::string DataManager::GetStageText(int, bool, bool, bool, bool) const {
  NotBuilt("GetStageText");
  return {};
}

std::string DataManager::GetStageNumberText(int) const {
  NotBuilt("GetStageNumberText");
  return {};
}

// The product arrives as text here, not as a PurchaseProductID. Nothing is added to purchases, and
// the null result has to be tested before use.
std::shared_ptr<PurchaseData> DataManager::AddPurchaseRecord(const std::string&) {
  NotBuilt("AddPurchaseRecord");
  return {};
}

// Shares its name with the overload below, and both pass the same text to NotBuilt, so the text
// alone does not tell which of them was called.
bool DataManager::HasPurchaseRecord(PurchaseProductID) const {
  NotBuilt("HasPurchaseRecord");
  return {};
}

bool DataManager::HasPurchaseRecord(const std::string&, int) const {
  NotBuilt("HasPurchaseRecord");
  return {};
}

// The 0 agrees with the false of HasPurchaseRecord, so code that asks both gets a consistent
// picture.
int DataManager::GetPurchaseCount(PurchaseProductID) const {
  NotBuilt("GetPurchaseCount");
  return {};
}

// An empty string and not a time, so test it before parsing.
std::string DataManager::GetLastPurchaseTime() const {
  NotBuilt("GetLastPurchaseTime");
  return {};
}

std::string DataManager::GetLastForestPurchaseTime() const {
  NotBuilt("GetLastForestPurchaseTime");
  return {};
}

// This check takes the product as text, while those for the month, the week and the day take a
// PurchaseProductID.
bool DataManager::HasPurchaseRecordThisYear(const std::string&, int) const {
  NotBuilt("HasPurchaseRecordThisYear");
  return {};
}

bool DataManager::HasPurchaseRecordThisMonth(PurchaseProductID, int) const {
  NotBuilt("HasPurchaseRecordThisMonth");
  return {};
}

bool DataManager::HasPurchaseRecordThisWeek(PurchaseProductID, int) const {
  NotBuilt("HasPurchaseRecordThisWeek");
  return {};
}

// The checks for day, week and month do not call each other; each gives its own false.
bool DataManager::HasPurchaseRecordToday(PurchaseProductID, int) const {
  NotBuilt("HasPurchaseRecordToday");
  return {};
}

// GetConfig, GetIntConfig and GetFloatConfig are three separate readers; the typed ones do not
// parse the text that this one returns.
std::string DataManager::GetConfig(ConfigType) const {
  NotBuilt("GetConfig");
  return {};
}

int DataManager::GetIntConfig(ConfigType) const {
  NotBuilt("GetIntConfig");
  return {};
}

float DataManager::GetFloatConfig(ConfigType) const {
  NotBuilt("GetFloatConfig");
  return {};
}

std::string DataManager::GetGameConfig(ConfigType) const {
  NotBuilt("GetGameConfig");
  return {};
}

// The second argument has no say in the result: asking with 5 still gives 0. The int64_t and float
// readers below treat theirs the same way.
int DataManager::GetIntGameConfig(ConfigType, int) const {
  NotBuilt("GetIntGameConfig");
  return {};
}

int64_t DataManager::GetLongGameConfig(ConfigType, int64_t) const {
  NotBuilt("GetLongGameConfig");
  return {};
}

float DataManager::GetFloatGameConfig(ConfigType, float) const {
  NotBuilt("GetFloatGameConfig");
  return {};
}

// A result of 0 used as an upper limit makes a test such as "count < max" false for every count
// from 0 up.
int DataManager::GetIvenMax() const {
  NotBuilt("GetIvenMax");
  return {};
}

// Repeated calls give the same 0, so the result does not by itself keep two items apart.
int DataManager::GetNextEquipmentId() const {
  NotBuilt("GetNextEquipmentId");
  return {};
}

// Answers false and leaves equipments as it was. The caller's pointer stays the only hold on a
// newly made item.
bool DataManager::AddEquipment(const std::shared_ptr<EquipmentData>&, bool, bool,
                               CurrencyLocation) {
  NotBuilt("AddEquipment");
  return {};
}

void DataManager::CollectEquipItem(const std::shared_ptr<EquipmentData>&) {
  NotBuilt("CollectEquipItem");
}

// Removing by record reports success or failure, here false; the overload below, by upgrade data
// and count, is void and reports nothing.
bool DataManager::RemoveEquipment(const std::shared_ptr<EquipmentData>&) {
  NotBuilt("RemoveEquipment");
  return {};
}

void DataManager::RemoveEquipment(const UpgradeItemData&, int) { NotBuilt("RemoveEquipment"); }

// Asks by record, while IsEquipped asks by number. The pointer is not read, so null also gives
// false.
bool DataManager::IsCurrentEquipItem(const std::shared_ptr<EquipmentData>&) const {
  NotBuilt("IsCurrentEquipItem");
  return {};
}

bool DataManager::IsEquipped(int) const {
  NotBuilt("IsEquipped");
  return {};
}

void DataManager::ResetEquipNew() { NotBuilt("ResetEquipNew"); }

// Empty braces give the value-initialised EquipmentType, for an enum the one whose number is 0. Do
// not take it for "no type" unless the enum says so.
EquipmentType DataManager::GetEquipmentType(int) {
  NotBuilt("GetEquipmentType");
  return {};
}

int DataManager::GetEquipmentLv(int, int) {
  NotBuilt("GetEquipmentLv");
  return {};
}

// A price of 0 is just the empty value; take care before multiplying it or paying it out.
int DataManager::GetEquipmentSalesPrice(int) {
  NotBuilt("GetEquipmentSalesPrice");
  return {};
}

// The plain and the Small variants are separate methods with the same arguments, so mixing them up
// compiles without a word.
void DataManager::AddExtraction(EquipmentType, int) { NotBuilt("AddExtraction"); }

void DataManager::AddExtractionSmall(EquipmentType, int) { NotBuilt("AddExtractionSmall"); }

void DataManager::RemoveExtraction(EquipmentType, int) { NotBuilt("RemoveExtraction"); }

void DataManager::RemoveExtractionSmall(EquipmentType, int) { NotBuilt("RemoveExtractionSmall"); }

// Stays false even after AddExtraction, which keeps no count.
bool DataManager::HasExtraction(EquipmentType) const {
  NotBuilt("HasExtraction");
  return {};
}

bool DataManager::HasExtractionSmall(EquipmentType) const {
  NotBuilt("HasExtractionSmall");
  return {};
}

// Takes the type and a grade together, and gives null for any pair of them.
std::shared_ptr<EquipmentExtractData> DataManager::GetEquipmentExtract(EquipmentType,
                                                                       ExtractGrade) const {
  NotBuilt("GetEquipmentExtract");
  return {};
}

// The row is passed as a raw pointer to const: the call neither owns nor reads it.
bool DataManager::IsCollectLegendItem(const EquipmentNewMetaData*) const {
  NotBuilt("IsCollectLegendItem");
  return {};
}

// The overload without an argument and the one with an int both give false, independently of each
// other.
bool DataManager::HasCollectionBonus() const {
  NotBuilt("HasCollectionBonus");
  return {};
}

bool DataManager::HasCollectionBonus(int) const {
  NotBuilt("HasCollectionBonus");
  return {};
}

// The two ints are told apart only by position, so a swapped call still compiles; the same goes
// for AddMastery.
bool DataManager::AddSkillExp(int, int) {
  NotBuilt("AddSkillExp");
  return {};
}

bool DataManager::AddMastery(int, int) {
  NotBuilt("AddMastery");
  return {};
}

void DataManager::ChangeRunePiece() { NotBuilt("ChangeRunePiece"); }

// As with the sales price, 0 means the empty value and should not be read as free of charge.
int DataManager::GetMasteryLvUpPrice(int) {
  NotBuilt("GetMasteryLvUpPrice");
  return {};
}

int DataManager::GetMasteryPickPrice() const {
  NotBuilt("GetMasteryPickPrice");
  return {};
}

// A stat of 0 adds nothing to a sum, but used directly as a factor it wipes out the product: 100 +
// 0 stays 100, 100 * 0 becomes 0.
float DataManager::GetMasteryStatByID(int) const {
  NotBuilt("GetMasteryStatByID");
  return {};
}

// The record is not read, so the result is 0 for a null skill as well.
int DataManager::GetSkillMana(const std::shared_ptr<SkillData>&, float) {
  NotBuilt("GetSkillMana");
  return {};
}

// As with GetEquipmentType, an unknown id cannot be recognised from the result.
SkillType DataManager::GetSkillTypeByID(int) {
  NotBuilt("GetSkillTypeByID");
  return {};
}

// Null for any type, without a search through challenges.
std::shared_ptr<ChallengeData> DataManager::GetChallengeDataByType(ChallengeType) const {
  NotBuilt("GetChallengeDataByType");
  return {};
}

BigInteger DataManager::GetHeroAtk(bool) const {
  NotBuilt("GetHeroAtk");
  return {};
}

BigInteger DataManager::GetHeroDefense(bool) const {
  NotBuilt("GetHeroDefense");
  return {};
}

BigInteger DataManager::GetHeroHp(bool) const {
  NotBuilt("GetHeroHp");
  return {};
}

BigInteger DataManager::GetHeroHeal(bool) const {
  NotBuilt("GetHeroHeal");
  return {};
}

double DataManager::GetHeroCriticalPower(bool) const {
  NotBuilt("GetHeroCriticalPower");
  return {};
}

double DataManager::GetHeroAtkSpeed(double, bool) const {
  NotBuilt("GetHeroAtkSpeed");
  return {};
}

float DataManager::GetHeroCriticalRate(bool) const {
  NotBuilt("GetHeroCriticalRate");
  return {};
}

double DataManager::GetHeroSuperCriticalRate(bool) const {
  NotBuilt("GetHeroSuperCriticalRate");
  return {};
}

double DataManager::GetHeroUltraCriticalRate(bool) const {
  NotBuilt("GetHeroUltraCriticalRate");
  return {};
}

double DataManager::GetHeroHyperCriticalRate() const {
  NotBuilt("GetHeroHyperCriticalRate");
  return {};
}

int DataManager::GetHeroMana() const {
  NotBuilt("GetHeroMana");
  return {};
}

int DataManager::GetHeroManaHeal() const {
  NotBuilt("GetHeroManaHeal");
  return {};
}

double DataManager::GetHeroDamageReduce(bool) const {
  NotBuilt("GetHeroDamageReduce");
  return {};
}

float DataManager::GetBonusBossAtkRate() const {
  NotBuilt("GetBonusBossAtkRate");
  return {};
}

float DataManager::GetAvoidHitRate() const {
  NotBuilt("GetAvoidHitRate");
  return {};
}

// A rate of 0 means that a test such as "roll < rate" with a roll from 0 up never succeeds.
float DataManager::GetSkillResetRate() const {
  NotBuilt("GetSkillResetRate");
  return {};
}

// The overload below narrows the question by a CharacterType; both give 0 and report the same
// name.
float DataManager::GetRuneStatByID(int) const {
  NotBuilt("GetRuneStatByID");
  return {};
}

float DataManager::GetRuneStatByID(int, CharacterType) const {
  NotBuilt("GetRuneStatByID");
  return {};
}

float DataManager::GetCooldownBuffBySkillID(const std::shared_ptr<SkillData>&) const {
  NotBuilt("GetCooldownBuffBySkillID");
  return {};
}

// Recomputes nothing; heroesMasteryStatus keeps what it held.
void DataManager::RefreshStatusData() { NotBuilt("RefreshStatusData"); }

int DataManager::GetFeverTime(int, bool) {
  NotBuilt("GetFeverTime");
  return {};
}

// This and the two buff checks below are plain false, so callers take their branch without a
// bonus.
bool DataManager::IsDoubleExp() const {
  NotBuilt("IsDoubleExp");
  return {};
}

bool DataManager::IsAtkBuffed() const {
  NotBuilt("IsAtkBuffed");
  return {};
}

bool DataManager::IsDefBuffed() const {
  NotBuilt("IsDefBuffed");
  return {};
}

// Returned as int64_t, so keep it that wide at the caller; here it is 0, as is GetRoyalClubTime.
int64_t DataManager::GetRapidGrowingTime() const {
  NotBuilt("GetRapidGrowingTime");
  return {};
}

int64_t DataManager::GetRoyalClubTime() const {
  NotBuilt("GetRoyalClubTime");
  return {};
}

// The 0 goes together with a bonus of 0 and a null membership row from the two getters below.
int DataManager::GetRoyalGrade() const {
  NotBuilt("GetRoyalGrade");
  return {};
}

float DataManager::GetRoyaleBonusCoin() const {
  NotBuilt("GetRoyaleBonusCoin");
  return {};
}

// A pointer to const, so a caller may read a row but not change it; here it is null and has to be
// tested.
const MembershipMetaData* DataManager::GetCurVipData() const {
  NotBuilt("GetCurVipData");
  return {};
}

void DataManager::AddHeroesExp(int, int) { NotBuilt("AddHeroesExp"); }

// The value and its ValueType are fetched by two calls, so pass the same StatKey to both, or the
// number is shown in the wrong form.
float DataManager::GetHeroesFriendshipStat(StatKey) const {
  NotBuilt("GetHeroesFriendshipStat");
  return {};
}

ValueType DataManager::GetHeroesFriendshipStatValueType(StatKey) const {
  NotBuilt("GetHeroesFriendshipStatValueType");
  return {};
}

// An index of 0 is also a valid first position, so it does not signal that nothing was found.
int DataManager::GetOpenHereosIndex() const {
  NotBuilt("GetOpenHereosIndex");
  return {};
}

// Leaves skins alone, so HasSkin still answers false afterwards.
void DataManager::AddSkin(int, int) { NotBuilt("AddSkin"); }

bool DataManager::LevelUpSkin(int) {
  NotBuilt("LevelUpSkin");
  return {};
}

bool DataManager::HasSkin(int) const {
  NotBuilt("HasSkin");
  return {};
}

// Does not write hero->skin, so GetCurrentSkin goes on giving the earlier skin.
bool DataManager::SetCurrentSkin(int) {
  NotBuilt("SetCurrentSkin");
  return {};
}

// Keeps the pointer in rebirthShop, so references handed out by GetRebirthShopData still show the
// same shop.
void DataManager::RefreshRebirthShop(int) { NotBuilt("RefreshRebirthShop"); }

DataManager::Records<RebirthShopItem> DataManager::GetRebirthItemFreeList(int) const {
  NotBuilt("GetRebirthItemFreeList");
  return {};
}

// The ints stand on both sides of the PriceType, which keeps them from being read as a pair; the
// free and jewel lists have methods of their own.
DataManager::Records<RebirthShopItem> DataManager::GetRebirthItemList(int, PriceType, int,
                                                                      bool) const {
  NotBuilt("GetRebirthItemList");
  return {};
}

DataManager::Records<RebirthShopItem> DataManager::GetRebirthItemJewelList(int, int) const {
  NotBuilt("GetRebirthItemJewelList");
  return {};
}

// Null, so test it before reading a field.
const MimicMetaData* DataManager::GetCurMimicData() const {
  NotBuilt("GetCurMimicData");
  return {};
}

// The passes are reset one by one; this call does not run the resets below, and none of them
// touches passEvents.
void DataManager::Reset7DayPassEvent() { NotBuilt("Reset7DayPassEvent"); }

void DataManager::ResetForestPassEvent() { NotBuilt("ResetForestPassEvent"); }

void DataManager::ResetFrozenPassEvent() { NotBuilt("ResetFrozenPassEvent"); }

void DataManager::ResetSpringPassEvent() { NotBuilt("ResetSpringPassEvent"); }

void DataManager::ResetRaidPassEvent() { NotBuilt("ResetRaidPassEvent"); }

void DataManager::ResetMazePassEvent() { NotBuilt("ResetMazePassEvent"); }

// A new vector by value, so the caller may sort or trim it freely. It is not built from
// FriendList.
std::vector<int> DataManager::GetFriendUidList() const {
  NotBuilt("GetFriendUidList");
  return {};
}

// Const and void: neither the code nor the text is kept, and the caller learns nothing back.
void DataManager::ToastFriendsErrorMsg(int, const std::string&) const {
  NotBuilt("ToastFriendsErrorMsg");
}

// Null whether or not SetMyRank was called before, since that call stores nothing.
std::shared_ptr<RankInfo> DataManager::GetRankInfo() const {
  NotBuilt("GetRankInfo");
  return {};
}

std::string DataManager::GetForestKey() const {
  NotBuilt("GetForestKey");
  return {};
}

std::string DataManager::GetFrozenKey() const {
  NotBuilt("GetFrozenKey");
  return {};
}

std::string DataManager::GetSpringKey() const {
  NotBuilt("GetSpringKey");
  return {};
}

void DataManager::UpdateStageRanking() { NotBuilt("UpdateStageRanking"); }

// Null means that there is no reward object at all, which differs from an object with nothing in
// it; the reward getters below answer in the same way.
std::shared_ptr<RewardData> DataManager::GetChallengeRewardData(int, int) const {
  NotBuilt("GetChallengeRewardData");
  return {};
}

std::shared_ptr<RewardData> DataManager::GetPVPRewardData(int) const {
  NotBuilt("GetPVPRewardData");
  return {};
}

std::shared_ptr<RewardData> DataManager::GetForestRewardData(int) const {
  NotBuilt("GetForestRewardData");
  return {};
}

std::shared_ptr<RewardData> DataManager::GetFrozenRewardData(int) const {
  NotBuilt("GetFrozenRewardData");
  return {};
}

std::shared_ptr<RewardData> DataManager::GetSpringRewardData(int) const {
  NotBuilt("GetSpringRewardData");
  return {};
}

// Null here can be passed straight on to SetComebackData, which does not read through its
// argument.
const ComebackEventMetaData* DataManager::ValidateComebackUser() const {
  NotBuilt("ValidateComebackUser");
  return {};
}

// Returned by value, so unlike the RewardData getters it can never be null. This is also why the
// full type has to be included and a forward declaration would not do.
RebirthReward DataManager::GetRebirthReward(int) const {
  NotBuilt("GetRebirthReward");
  return {};
}

// The callback is neither called nor kept, so work that must happen in any case belongs after the
// call, guided by the bool.
bool DataManager::AddRune(int, int, const std::function<void(int)>&) {
  NotBuilt("AddRune");
  return {};
}
