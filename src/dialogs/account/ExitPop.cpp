/*
 * Asks whether to quit, in a plain layout or in one that also leads to the cross promotion. Both
 * entry points go through ShowFrom, which differs only in the path it loads, so both layouts share
 * the texts and the handlers of this class.
 */
#include "dialogs/account/ExitPop.h"

#include "data/spec/LanguageManager.h"
#include "dialogs/shop/CrossPromotionPop.h"
#include "engine/app/App.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"

ExitPop* ExitPop::ShowPopup() { return ShowFrom("ExitPop"); }
ExitPop* ExitPop::ShowPopupWithCrossPromotion() { return ShowFrom("ExitPopCrossPromotion"); }

ExitPop* ExitPop::ShowFrom(const std::string& path) {
  auto* pop = GetInstantiateComponent<ExitPop>(path);
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  LanguageManager::SetText(pop->titleText.get(), LanguageID::COMMON_TITLE);
  LanguageManager::SetText(pop->messageText.get(), LanguageID::MSG_ASK_QUIT);
  LanguageManager::SetText(pop->button1Text.get(), LanguageID::COMMON_CANCEL);
  LanguageManager::SetText(pop->button2Text.get(), LanguageID::COMMON_CONFIRM);
  return pop;
}

void ExitPop::OnClickButton1() {
  PlayClick();
  Hide(DEFAULT_TWEEN_DURATION, true);
}

void ExitPop::OnClickButton2() {
  PlayClick();
  App::Quit();  // which saves
}

void ExitPop::OnClickCrossPromotion() {
  PlayClick();
  Hide(DEFAULT_TWEEN_DURATION, true);
  // The promotion replaces the question: this dialog starts hiding first, and the game goes on.
  CrossPromotionPop::ShopPop();
}

UI_CLASS(ExitPop, UEPopup) {
  BIND_FIELDS(messageText, button1Text, button2Text)
  BIND_HANDLERS(OnClickButton1, OnClickButton2, OnClickCrossPromotion)
}
