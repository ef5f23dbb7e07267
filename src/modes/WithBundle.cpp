/*
 * Shows the loading notice while the bundle loads, then runs `start` or toasts `failure`, and
 * holds the current presets in the callback until it is done.
 */
#include "modes/WithBundle.h"

#include "foundation/services/AssetBundleManager.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/Loadout.h"

void WithBundle(AssetBundleType bundle, std::function<void()> start, LanguageID failure) {
  LoadingPop::ShowPop();
  AssetBundleManager::Instance()->LoadAsset(
      bundle,
      [start = std::move(start), failure, presets = BorrowedPresets::Current()](bool isLoaded) {
        LoadingPop::HidePop();
        if (isLoaded)
          start();
        else
          ToastPop::ShowPop(failure);
      });
}
