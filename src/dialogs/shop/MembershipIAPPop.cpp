/*
 * Offers the first membership grade in table order that the player hasn't bought. ShowPop makes a
 * single offer of it, and returns null when there is none left; ReservePopup puts it in the offer
 * queue instead.
 */
#include "dialogs/shop/MembershipIAPPop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/shop/MembershipGoods.h"
#include "dialogs/shop/MembershipPop.h"
#include "dialogs/shop/OfferPop.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/OfferQueue.h"

OfferPop* MembershipIAPPop::ShowPop() {
  for (const auto& row : SpecDataManager::Instance()->Memberships()) {
    if (MembershipPop::HasBought(row)) continue;
    const auto product = EnumParse<PurchaseProductID>(row.pid);
    // An id that is no known product ends the search; later grades aren't offered in its place.
    if (!product) return nullptr;
    Offer offer = OfferPop::ForRow(ToInt(*product), MembershipGoods(row));
    offer.desc =
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_VIP_SPECIAL_NAME), row.lv);
    if (HasPreview(row))
      offer.preview = [&row] {
        PlayClick();
        PreviewMembership(row);
      };
    // Holds a reference to the row, so the table must stay in place while the dialog is open.
    offer.onBought = [&row](PurchaseData&) { OnMembershipBought(row); };
    return OfferPop::Open({LanguageManager::GetText(LanguageID::COMMON_VIP), {}},
                          [offer] { return std::vector{offer}; });
  }
  return nullptr;
}

void MembershipIAPPop::ReservePopup() { QueueOffer(QueuedOffer::Membership); }
