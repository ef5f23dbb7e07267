/*
 * Opens a dialog of the game by its name, filled with sample content, so that a script can look at
 * it without playing up to it. OpenDialog finds the name in the table of Dialogs and calls the
 * function stored there. That function makes its samples with Piece, Goods, Some and Package at
 * the moment of opening and passes them to the dialog. Since the samples draw on the game's tables
 * and on the player's records, the data must be loaded first, which OpenDialog checks before
 * anything else.
 */
#include "driver/OpenDialog.h"

#include <algorithm>
#include <functional>
#include <map>

#include "data/records/CollectionData.h"
#include "data/records/EquipmentData.h"
#include "data/records/MasteryData.h"
#include "data/records/RewardData.h"
#include "data/records/RuneData.h"
#include "data/records/TimePackage.h"
#include "data/records/UserData.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/InfoPop.h"
#include "dialogs/TooltipCriticalPop.h"
#include "dialogs/account/AccountDeletePop.h"
#include "dialogs/account/AntimacroPop.h"
#include "dialogs/account/CouponPop.h"
#include "dialogs/account/ExitPop.h"
#include "dialogs/account/LanguageSelectPop.h"
#include "dialogs/account/NameChangePop.h"
#include "dialogs/account/NoticsPop.h"
#include "dialogs/account/PatchNotePop.h"
#include "dialogs/account/RatingPop.h"
#include "dialogs/account/SettingPop.h"
#include "dialogs/account/TermsOfServicePop.h"
#include "dialogs/collection/CollectionEntryPop.h"
#include "dialogs/collection/CollectionPop.h"
#include "dialogs/draw/BoxOpenPop.h"
#include "dialogs/draw/ChestInfoPop.h"
#include "dialogs/draw/ChestPop.h"
#include "dialogs/draw/DrawResultPop.h"
#include "dialogs/draw/GetHeroPop.h"
#include "dialogs/events/ComeBackPop.h"
#include "dialogs/events/EventComebackAttendancePop.h"
#include "dialogs/events/EventPop.h"
#include "dialogs/events/EventSevenDaysPop.h"
#include "dialogs/events/ReturnJourneyPassPop.h"
#include "dialogs/events/ReturnJourneyPop.h"
#include "dialogs/growth/AchievementPop.h"
#include "dialogs/growth/AttendancePop.h"
#include "dialogs/growth/EnhanceResultPop.h"
#include "dialogs/growth/EquipSellPop.h"
#include "dialogs/growth/ExtractPop.h"
#include "dialogs/growth/GivenPop.h"
#include "dialogs/growth/HeroesSlotOpenPop.h"
#include "dialogs/growth/LevelUpPop.h"
#include "dialogs/growth/MasteryPop.h"
#include "dialogs/growth/QuestPop.h"
#include "dialogs/growth/RefineSelectPop.h"
#include "dialogs/growth/RewardTotalInfoPop.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/road/AdditionalTimePop.h"
#include "dialogs/road/AskAutoPop.h"
#include "dialogs/road/NextFloorChallengePop.h"
#include "dialogs/road/RestRewardPop.h"
#include "dialogs/road/SelectStagePop.h"
#include "dialogs/road/StageClearResultPop.h"
#include "dialogs/shop/CrossPromotionPop.h"
#include "dialogs/shop/HeroLegendPackagePop.h"
#include "dialogs/shop/LevelPackage2Pop.h"
#include "dialogs/shop/MembershipIAPPop.h"
#include "dialogs/shop/MembershipPop.h"
#include "dialogs/shop/MembershipShopPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/PackageListPop.h"
#include "dialogs/shop/Packages.h"
#include "dialogs/shop/StagePassPop.h"
#include "dialogs/shop/VideoPop.h"
#include "dialogs/social/BoneEditPop.h"
#include "dialogs/social/ChatPop.h"
#include "dialogs/social/CountrySelectPop.h"
#include "dialogs/social/FriendsPop.h"
#include "dialogs/social/MailBoxPop.h"
#include "dialogs/social/MyInfoPop.h"
#include "dialogs/social/StageRankingPop.h"
#include "dialogs/social/VIPLoungePop.h"
#include "foundation/core/ServerTime.h"
#include "integrations/ManagerIDFA.h"
#include "modes/challenge/ChallengeRankingPop.h"
#include "modes/maze/EventMazePassPop.h"
#include "network/records/MailRecords.h"
#include "rules/Items.h"
#include "rules/OfferQueue.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "sdk/SampleCode.h"

namespace {

// A piece of the best plain set, as it comes.
std::shared_ptr<EquipmentData> Piece() {
  // Takes the first row of grade 4 and makes a new piece from it at each call. Goods and several
  // dialogs use the result without a check, so the table must have such a row.
  for (const auto& row : SpecDataManager::Instance()->EquipmentNews())
    if (row.grade == 4) return Items::Make(row);
  return nullptr;
}

// Of everything something.
RewardList Goods(size_t count) {
  using R = RewardType;
  // The order decides what a short list shows: the loop below starts at 1, so COIN comes first and
  // JEWEL not before the sixth turn.
  constexpr R kKinds[] = {R::JEWEL, R::COIN, R::SKILLBOOK, R::MIMIC_KEY, R::SOUL_STONE, R::STONE};
  // The first entry is always a piece of equipment, so a list has both an item and currencies, and
  // even a count of 0 gives one entry.
  RewardList goods{Items::Reward(*Piece()->metaData, false)};
  // Kinds repeat after six while the amounts keep growing, which shows numbers of different
  // length. Goods(8) is the piece, then COIN 1250, SKILLBOOK 2500, MIMIC_KEY 3750, SOUL_STONE
  // 5000, STONE 6250, JEWEL 7500 and COIN again with 8750.
  for (size_t i = 1; i < count; ++i)
    goods.push_back(
        std::make_shared<RewardData>(kKinds[i % std::size(kKinds)], 0, int64_t(i * 1250)));
  return goods;
}

// Works for each kind of record that has an id, here masteries and runes. It takes the first
// three, or fewer if the player has fewer; with none the list is empty. The entries carry the id
// and an amount of 1, and their type stays NONE.
template <class Record>
RewardList Some(const std::vector<std::shared_ptr<Record>>& owned) {
  RewardList some;
  for (size_t i = 0; i < std::min<size_t>(3, owned.size()); ++i)
    some.push_back(std::make_shared<RewardData>(RewardType::NONE, owned[i]->id, 1));
  return some;
}

// An offer made up on the spot. The kind is stored as a number in `seq`, and the product may be
// left out, as for the single piece of equipment.
std::shared_ptr<TimePackage> Package(QueuedOffer kind, int id, const std::string& product = "") {
  auto offer = std::make_shared<TimePackage>();
  offer->id = id;
  offer->seq = static_cast<int>(kind);
  offer->pid = product;
  // Ends two hours from now by the server's clock, so the offer is still running whenever the
  // dialog is opened.
  offer->end = static_cast<int64_t>(ServerTime::NowSeconds()) + 7200;
  return offer;
}

// Takes any arguments and ignores them, so it fits wherever a dialog wants a callback, whatever
// its signature.
constexpr auto kNothing = [](auto&&...) {};

// Makes one entry of the table: the class name as text, and a function that calls its ShowPop with
// the arguments given. They are evaluated at each opening and not when the table is built, so
// every opening gets new samples. The variadic part also lets braces with commas through, as in
// `{Piece(), Piece()}`. The lambda captures nothing, so an argument can't use a local variable.
#define DIALOG(Name, ...)                     \
  {                                           \
#Name, [] { Name::ShowPop(__VA_ARGS__); } \
  }

// A dialog is added by a line in this table. DIALOG will do where the name is that of the class
// and ShowPop opens it. An entry is written out where the opening function has another name, as
// with ExitPop, or where one class appears twice with different content, as ChestPop and
// ChestPopHeroes do. Names must differ, since the map keeps just one entry for each.
const std::map<std::string, std::function<void()>>& Dialogs() {
  // Built at the first call and kept from then on. Building it opens nothing and makes no samples.
  static const std::map<std::string, std::function<void()>> kDialogs{
      DIALOG(AccountDeletePop),
      DIALOG(AchievementPop),
      DIALOG(AdditionalTimePop, kNothing, 30),
      DIALOG(AntimacroPop, kNothing),
      DIALOG(AskAutoPop),
      DIALOG(AttendancePop),
      DIALOG(BoneEditPop),
      DIALOG(BoxOpenPop, 80004, Goods(8)),
      DIALOG(ChallengeRankingPop, ChallengeType::BOSS),
      DIALOG(ChatConfirmPop),
      DIALOG(ChatPop),
      DIALOG(ChestInfoPop, 3),
      {"ChestPop", [] { ChestPop::ShowPop(false); }},
      {"ChestPopHeroes", [] { ChestPop::ShowPop(true); }},
      {"CollectionBatchRegPop", [] { CollectionBatchRegPop::ShowPop(Piece(), 3, kNothing); }},
      {"CollectionCompPop", [] { CollectionCompPop::ShowPop(Data().collections.front()); }},
      {"CollectionEntryPop", [] { CollectionEntryPop::ShowPop(Piece(), kNothing); }},
      DIALOG(CollectionPop),
      DIALOG(ComeBackPop),
      DIALOG(CountrySelectPop),
      DIALOG(CouponPop),
      {"CrossPromotionPop", [] { CrossPromotionPop::ShopPop(); }},
      {"EnhanceResultPop", [] { EnhanceResultPop::ShowPop(Piece(), true); }},
      DIALOG(EquipRewardPop, {Piece(), Piece()}, true),
      DIALOG(EquipSellPop),
      DIALOG(EquipmentRewardsPop, Goods(24), ChestOpenCurrency::JEWEL),
      DIALOG(EventAttendancePop),
      DIALOG(EventComebackAttendancePop),
      {"EventMazePassPop", [] { EventMazePassPop::ShowPop(); }},
      DIALOG(EventPop, GameEventType::NONE),
      DIALOG(EventSevenDaysPassPop, {}),
      DIALOG(EventSevenDaysPop),
      {"ExitPop", [] { ExitPop::ShowPopupWithCrossPromotion(); }},
      {"ExtractPop", [] { ExtractPop::ShowPop(Piece()); }},
      DIALOG(FriendsPop),
      DIALOG(GetHeroPop, 40001, {}, true),
      DIALOG(HeroKeyPackagePop),
      DIALOG(HeroLegendPackagePop, true),
      DIALOG(HeroesRewardsPop, Goods(12), ChestOpenCurrency::SOUL_STONE, false),
      DIALOG(HeroesSlotOpenPop, 2),
      DIALOG(InfoPop, 10022),
      DIALOG(LanguageSelectPop),
      DIALOG(LevelPackage2Pop),
      DIALOG(LevelPackagePop),
      DIALOG(LevelUpPop, 120, 131, 250, 12, 11),
      DIALOG(MailBoxPop),
      {"ManagerIDFA", ManagerIDFA::ShowPopup},
      DIALOG(MasteryPop),
      {"MasteryRewardPop", [] { MasteryRewardPop::ShowPop(Some(Data().masteries), false); }},
      DIALOG(MembershipIAPPop),
      DIALOG(MembershipPop),
      DIALOG(MembershipShopPop),
      DIALOG(MyInfoPop),
      DIALOG(NameChangePop, {}, true),
      DIALOG(NeedMoreEgg),
      DIALOG(NeedMoreElixir),
      DIALOG(NeedMoreGoldPop, 123456789, {}),
      DIALOG(NeedMoreGridingStonePop),
      DIALOG(NeedMoreInvenPop),
      DIALOG(NeedMoreJewelPop),
      DIALOG(NeedMoreRebirthStonePop),
      DIALOG(NeedMoreSkillBookPop),
      DIALOG(NeedMoreSoulStone),
      DIALOG(NextFloorChallengePop, 4, {}),
      DIALOG(NoticsPop),
      DIALOG(PackageListPop),
      DIALOG(PatchNotePop),
      DIALOG(QuestPop),
      DIALOG(RapidPackageEffectPop, 4),
      DIALOG(RatingPop),
      DIALOG(RefineSelectPop, EquipmentType::ACC, {}),
      DIALOG(RestRewardPop, 123456789, 45678, Goods(8), 321, 475),
      DIALOG(ReturnJourneyPassPop, false, {}),
      DIALOG(ReturnJourneyPop, false),
      DIALOG(RewardInfoPop, Goods(6)),
      DIALOG(RewardTotalInfoPop),
      DIALOG(RewardsCollectionBonusPop, Goods(60), nullptr),
      DIALOG(RewardsPop, Goods(14), nullptr),
      DIALOG(RoyalClubPop, true),
      {"RuneRewardPop", [] { RuneRewardPop::ShowPop(Some(Data().runes), false); }},
      {"SampleCode", Orvelle::CrossPromotion::SampleCode::Open},
      DIALOG(SelectStagePop),
      DIALOG(SettingPop),
      DIALOG(StageClearResultPop),
      DIALOG(StagePassPop),
      DIALOG(StageRankingPop),
      DIALOG(StageRankingPopEditor),
      DIALOG(TermsOfServicePop),
      DIALOG(TimePackagePop, Package(QueuedOffer::FullSet, 10005, "gm_package_fullset_10005"),
             true),
      {"TimePackagePopItem",
       [] { TimePackagePop::ShowPop(Package(QueuedOffer::Equipment, Piece()->id), true); }},
      DIALOG(TokenPackagePop),
      {"TooltipSuperCriticalPop",
       [] {
         // Written out because this class opens with ShowPopup, while DIALOG would call ShowPop.
         TooltipSuperCriticalPop::ShowPopup({360, 640, 0});
       }},
      DIALOG(VIPLoungePop, {}),
      DIALOG(VideoPop),
      DIALOG(VipLoungeSpecialGiftPop, {})};
  return kDialogs;
}

#undef DIALOG

}  // namespace

// Answers with an empty text once the function has been called, and otherwise with a reason.
// `open` without a name is the way to get the list of all names.
std::string OpenDialog(const Driver::Words& words) {
  // Has to come first: the samples read the tables and the player's collections, masteries and
  // runes.
  if (!Data().IsDataLoaded()) return "nobody is logged in";
  // Any number of words but two counts as not found and so leads to the list.
  const auto found = words.size() == 2 ? Dialogs().find(words[1]) : Dialogs().end();
  // The comma calls the function and then yields the empty text as the answer.
  if (found != Dialogs().end()) return found->second(), "";
  std::string names;
  // The map is sorted, so the names come in alphabetical order, each with a space before it.
  for (const auto& [name, open] : Dialogs()) names += " " + name;
  return "it needs one of:" + names;
}
