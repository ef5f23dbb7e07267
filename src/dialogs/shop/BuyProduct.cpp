/*
 * Takes a purchase from the click through the loading popup and PurchaseManager to the caller's
 * callback.
 */
#include "dialogs/shop/BuyProduct.h"

#include "data/records/PurchaseData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/social/MailBoxPop.h"
#include "foundation/core/SoundManager.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "rules/PurchaseManager.h"

void BuyProduct(const std::string& productId, OnBought onBought) {
  PlayClick();
  LoadingPop::ShowPop(true);
  PurchaseManager::BuyItem(
      productId, [onBought = std::move(onBought)](bool success, const auto&, const auto& record) {
        // Hidden before the result is looked at, so a failed purchase doesn't leave it standing.
        LoadingPop::HidePop();
        // A success without a record counts as nothing bought.
        if (success && record) onBought(*record);
      });
}

void BuyProduct(PurchaseProductID id, OnBought onBought) {
  // The names of the enum must therefore equal the product ids.
  BuyProduct(std::string(EnumName(id)), std::move(onBought));
}

void TellSentToMail() {
  MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_SENT_TO_MAIL),
                      LanguageManager::GetText(LanguageID::COMMON_CLOSE), {},
                      LanguageManager::GetText(LanguageID::COMMON_OPEN_MAIL),
                      [] { MailBoxPop::ShowPop(); });
}
