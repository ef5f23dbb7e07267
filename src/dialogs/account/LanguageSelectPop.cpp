/*
 * Offers the languages by name and switches by restarting the game. The choice is written to the
 * preferences, and to the user data when that is loaded, before SaveAndThen is handed the restart.
 */
#include "dialogs/account/LanguageSelectPop.h"

#include "data/spec/LanguageManager.h"
#include "dialogs/SaveAndThen.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "network/GameSceneManager.h"
#include "rules/store/DataManager.h"

LanguageSelectPop* LanguageSelectPop::ShowPop() {
  auto* pop = GetInstantiateComponent<LanguageSelectPop>();
  if (!pop) return nullptr;
  // The slots follow the enum from 1 on: nameTexts[0] shows language 1, nameTexts[1] language 2.
  // Value 0 has no slot.
  for (size_t i = 0; i < pop->nameTexts.size(); ++i)
    pop->nameTexts[i]->text = LanguageManager::GetLanguageNameText(static_cast<Language>(i + 1));
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void LanguageSelectPop::OnClickLanguage(Language language) {
  PlayClick();
  // The current language needs neither a save nor a restart.
  if (language == LanguageManager::CurrentLanguage())
    Hide(DEFAULT_TWEEN_DURATION, true);
  else
    SaveLanguage(language);
}

void LanguageSelectPop::SaveLanguage(Language language) {
  Preference::SavePreference(Pref::LANGUAGE, ToInt(language));
  auto* data = DataManager::Instance();
  if (data && data->IsDataLoaded()) data->GetUserData()->lan = std::string(EnumName(language));
  SaveAndThen([] { GameSceneManager::Restart(); });
}

UI_CLASS(LanguageSelectPop, UEPopup) {
  BIND_FIELDS(nameTexts)
  BIND_HANDLERS(OnClickLanguage)
}
