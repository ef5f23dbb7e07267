/*
 * Declares the language dialog; the order of nameTexts has to follow the Language values, starting
 * at 1.
 */
#pragma once

#include "foundation/ui/UEPopup.h"

enum class Language : int;

// Another language starts the game anew.
class LanguageSelectPop : public UEPopup {
 public:
  static LanguageSelectPop* ShowPop();
  void OnClickLanguage(Language language);

  std::vector<Ref<Text>> nameTexts;

 private:
  void SaveLanguage(Language language);
};
