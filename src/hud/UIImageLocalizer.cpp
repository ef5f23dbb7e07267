/*
 * Waits until the spec data is loaded, then gives the image on its object the sprite of the
 * current language. This happens once, from Start, so a later change of language does not reach
 * it.
 */
#include "hud/UIImageLocalizer.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/scheduling/Run.h"

void UIImageLocalizer::Start() {
  const auto ready = [] {
    const auto* spec = SpecDataManager::Instance();
    return spec && spec->IsDataLoaded();
  };
  Run::Wait(ready, Guard(this, [this] { Show(); }));
}

void UIImageLocalizer::Show() {
  auto* image = object->Get<Image>();
  if (!image) return;
  image->sprite = Choose();
  // Comes after the sprite, so an image that is off in its template never shows another picture
  // first.
  image->SetEnabled(true);
  // The pictures may differ in size, so the rect takes that of the chosen one.
  if (auto* rect = RectTransform::Of(object)) rect->sizeDelta = image->PreferredSize();
}

const std::string& UIImageLocalizer::Choose() const {
  switch (LanguageManager::CurrentLanguage()) {
    case Language::KR:
      return krSprite;
    case Language::TC:
      return tcSprite;
    case Language::SC:
      return scSprite;
    case Language::JP:
      return jpSprite;
    case Language::FR:
      return frSprite;
    case Language::DE:
      return deSprite;
    case Language::RU:
      return ruSprite;
    case Language::ES:
      return esSprite;
    case Language::IT:
      return itSprite;
    case Language::PT:
      return ptSprite;
    // English also serves each language without a case of its own.
    default:
      return enSprite;
  }
}

UI_CLASS(UIImageLocalizer, Component) {
  BIND_FIELDS(krSprite, enSprite, jpSprite, scSprite, tcSprite, frSprite, deSprite, ruSprite,
              esSprite, itSprite, ptSprite)
}
