/*
 * Shows the patch notes and remembers the version for which the player ticked the stop box. The
 * preference holds -1 or nothing before the first start, 0 while no version is dismissed, and
 * otherwise the number of the dismissed version.
 */
#include "dialogs/account/PatchNotePop.h"

#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/NumberUtil.h"

PatchNotePop* PatchNotePop::ShowPop() {
  auto* pop = GetInstantiateComponent<PatchNotePop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  LanguageManager::SetText(pop->contentText.get(), LanguageID::PATCH_NOTE);
  // The text has to be set before the layout is rebuilt, and FitBody comes after both.
  LayoutGroup::Rebuild(pop->scrollRect->content->object);
  pop->FitBody(*pop->scrollRect, 160);
  pop->stopShowToggle->isOn =
      Preference::LoadPreference(Pref::PATCH_NOTE, 0) == NumberUtil::GetVersionAsNumber();
  return pop;
}

void PatchNotePop::ShowWhenNew() {
  const int dismissed = Preference::LoadPreference(Pref::PATCH_NOTE, -1);
  // The first start only writes 0. The next one finds 0, which differs from the version number,
  // and shows the notes.
  if (dismissed < 0)
    Preference::SavePreference(Pref::PATCH_NOTE, 0);
  else if (dismissed != NumberUtil::GetVersionAsNumber())
    ShowPop();
}

void PatchNotePop::OnClickClose() {
  SoundManager::Instance()->PlayButtonClick();
  Hide(DEFAULT_TWEEN_DURATION, true);
}

void PatchNotePop::OnCompleteHide() {
  // Read before the base call, so no field of the dialog is used after it.
  const bool stop = stopShowToggle->isOn;
  UEPopup::OnCompleteHide();
  if (stop) Preference::SavePreference(Pref::PATCH_NOTE, NumberUtil::GetVersionAsNumber());
}

UI_CLASS(PatchNotePop, UEPopup) { BIND_FIELDS(scrollRect, contentText, stopShowToggle) }
