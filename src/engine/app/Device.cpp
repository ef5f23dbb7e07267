#include "engine/app/Device.h"

#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_stdinc.h>

namespace engine {

std::string SystemLocale() {
  std::string result = "en";
  if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
    if (locales->language) {
      result = locales->language;
      if (locales->country) result += std::string("_") + locales->country;
    }
    SDL_free(locales);
  }
  return result;
}

static Rect safeArea{{0, 0}, {1, 1}};

const Rect& SafeArea() { return safeArea; }
void SetSafeArea(const Rect& area) { safeArea = area.Common({{0, 0}, {1, 1}}); }

}  // namespace engine
