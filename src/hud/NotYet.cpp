/*
 * Hands the caller's place on to NotBuilt, then shows the player a toast.
 */
#include "hud/NotYet.h"

#include "data/spec/LanguageID.h"
#include "dialogs/progression/ToastPop.h"
#include "foundation/core/NotBuilt.h"

void NotYet(const char* what, std::source_location place) {
  NotBuilt(what, place);
  ToastPop::ShowPop(LanguageID::MSG_COMING_SOON);
}
