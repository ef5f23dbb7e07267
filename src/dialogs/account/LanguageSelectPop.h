#pragma once

#include "foundation/ui/UEPopup.h"

enum class Language : int;

// Another language starts the game anew.
class LanguageSelectPop : public UEPopup {
 public:
  static LanguageSelectPop* ShowPop();
  void OnClickLanguage(Language language);

 private:
  void SaveLanguage(Language language);
};
