/*
 * Sells a ladder of four packages through an OfferPop. The table kSteps holds what each contains,
 * and Step finds the one on sale from this month's purchase records. ShowPop passes OfferPop a
 * function that builds the offers, and each offer pays its own goods through Pay once bought. The
 * remaining functions look up the table by step or by product.
 */
#include "dialogs/shop/HeroLegendPackagePop.h"

#include <algorithm>

#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/OfferPop.h"
#include "foundation/text/StringUtil.h"
#include "integrations/AppEventManager.h"
#include "rules/OfferQueue.h"
#include "rules/RewardKinds.h"
#include "rules/store/DataManager.h"

namespace {

using P = PurchaseProductID;
using L = CurrencyLocation;

constexpr int kFirstStage = 99;
constexpr int kNothingOnSale = 99;  // as a step in reports
struct Package {
  P product;
  int jewels, keys, pieces;
  L location;
};
// The order of the rows is the order of sale. Step, ReservePopup and ShowPop count to 4, so
// another row means changing those limits as well.
constexpr Package kSteps[] = {
    {P::gm_package_first_legend_hero, 2000, 6, 20, L::HERO_LEGEND_PACK_1},
    {P::gm_package_second_legend_hero, 10000, 15, 50, L::HERO_LEGEND_PACK_2},
    {P::gm_package_third_legend_hero, 20000, 30, 100, L::HERO_LEGEND_PACK_3},
    {P::gm_package_fourth_legend_hero, 30000, 45, 150, L::HERO_LEGEND_PACK_4}};

// Jewels, keys and points are fixed amounts; the hero pieces are drawn here, and everything is
// paid in one call.
void Pay(const Package& step, int vPoint) {
  RewardList goods{std::make_shared<RewardData>(RewardType::JEWEL, 0, step.jewels),
                   std::make_shared<RewardData>(RewardType::MIMIC_KEY, 0, step.keys),
                   std::make_shared<RewardData>(RewardType::VPOINT, 0, vPoint)};
  Append(goods, RewardManager::OpenHeroesLegendPackage(step.pieces, -1, false));
  PayRewards(goods, step.location, DataType::Time | DataType::Purchase);
}

}  // namespace

int HeroLegendPackagePop::Step() {
  int step = 0;
  // Stops at the first package without a record of this version this month: with the first two
  // bought it returns 2. Later packages aren't looked at, so a gap holds the sale at the gap.
  while (step < 4 && Data().HasPurchaseRecordThisMonth(kSteps[step].product, PackageVersion))
    ++step;
  return step;
}

// Takes 0 to 3 only; the 4 that Step returns when all are bought lies past the table.
PurchaseProductID HeroLegendPackagePop::ProductOf(int step) { return kSteps[step].product; }

int HeroLegendPackagePop::PiecesOf(PurchaseProductID product) {
  const auto step = std::ranges::find(kSteps, product, &Package::product);
  return step == std::end(kSteps) ? 0 : step->pieces;
}

std::string HeroLegendPackagePop::ContentsOf(PurchaseProductID product) {
  // The product must be in the table, since the result of the search is dereferenced. PiecesOf
  // tells beforehand, with 0 for any other.
  const auto& step = *std::ranges::find(kSteps, product, &Package::product);
  return StringUtil::Format(
      "{0} x{1}, {2} x{3}\n{4}", RewardKind::Name(RewardType::JEWEL),
      StringUtil::Grouped(step.jewels), RewardKind::Name(RewardType::MIMIC_KEY), step.keys,
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_HERO_ALREADY_OWNED),
                         step.pieces));
}

void HeroLegendPackagePop::ReservePopup() {
  // Once all four are bought this month nothing is queued.
  if (Step() < 4) QueueOffer(QueuedOffer::HeroLegend);
}

OfferPop* HeroLegendPackagePop::ShowPop(bool isInShop) {
  if (Data().user->GetCheckBestStage() < kFirstStage) return nullptr;
  auto* events = AppEventManager::Instance();
  // Only openings from outside the shop are reported, as step 0 to 3 or kNothingOnSale.
  if (events && !isInShop) events->LogShowHeroLegendPop(Step() < 4 ? Step() : kNothingOnSale);
  // A function and not a finished list, so each call works out the states from the purchase
  // records of that moment.
  auto make = [isInShop] {
    std::vector<Offer> offers;
    for (int i = 0; i < 4; ++i) {
      const auto& step = kSteps[i];
      Offer offer = OfferPop::ForRow(
          ToInt(step.product),
          {std::make_shared<RewardData>(RewardType::JEWEL, 0, step.jewels),
           std::make_shared<RewardData>(RewardType::MIMIC_KEY, 0, step.keys),
           std::make_shared<RewardData>(RewardType::HERO_LEGEND_RANDOM, 0, step.pieces)});
      offer.desc +=
          "\n" + StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_HERO_ALREADY_OWNED),
                                    step.pieces);
      // With Step() at 1, offer 0 is bought, 1 is on sale, and 2 and 3 are locked.
      offer.state = i < Step() ? Offer::Bought : i > Step() ? Offer::Locked : Offer::OnSale;
      // `step` refers into kSteps, which lives as long as the program, so the callback may outlast
      // this loop.
      offer.onBought = [&step, isInShop](PurchaseData& record) {
        // Written before Pay, which passes DataType::Purchase on, as Step looks for records of
        // this version.
        record.v = PackageVersion;
        const auto* row = SpecDataManager::Instance()->GetShopData(ToInt(step.product));
        // Without a shop row the points are 0; the other goods are paid all the same.
        Pay(step, row ? row->v_point : 0);
        if (auto* log = AppEventManager::Instance())
          log->LogHeroLegenPackPurchase(step.product, isInShop);
      };
      offers.push_back(std::move(offer));
    }
    return offers;
  };
  return OfferPop::Open({LanguageManager::GetText(LanguageID::COMMON_SPECIAL_OFFER),
                         LanguageManager::GetText(LanguageID::MSG_MONTHLY_RESET_PACKAGE), 0, false},
                        make);
}
