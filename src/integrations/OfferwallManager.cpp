/*
 * Opens the offers behind a loading screen, then takes that screen away and tells the player
 * either that rewards arrive later or to check the network.
 */
#include "integrations/OfferwallManager.h"

#include "data/spec/LanguageID.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"

void OfferwallManager::Open() {
  if (!Instance()) return;
  LoadingPop::ShowPop(false);
  Instance()->ShowOfferwall([](bool shown) {
    LoadingPop::HidePop();
    ToastPop::ShowPop(shown ? LanguageID::MSG_OFFERWALL_DELAYED_REWARD
                            : LanguageID::MSG_CHECK_NETWORK);
  });
}
