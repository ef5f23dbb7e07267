/*
 * Answers what the system tells about itself, with a fallback for each question, and keeps the
 * safe area that whoever starts the game may set.
 */
#include "engine/app/Device.h"

#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_platform.h>
#include <SDL2/SDL_stdinc.h>
#include <sys/utsname.h>

#include <fstream>

namespace engine {

std::string SystemLocale() {
  std::string result = "en";
  if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
    if (locales->language) {
      result = locales->language;
      if (locales->country) result += std::string("_") + locales->country;
    }
    // One block holds the list and its strings, so it is freed only after they are copied.
    SDL_free(locales);
  }
  return result;
}

std::string DeviceModel() {
  std::ifstream file("/sys/devices/virtual/dmi/id/product_name");
  std::string name;
  // A file that couldn't be opened fails in getline too, which gives "PC".
  return std::getline(file, name) && !name.empty() ? name : "PC";
}

std::string DeviceSystem() {
  utsname system{};
  return uname(&system) == 0 ? std::string(system.sysname) + " " + system.release
                             : SDL_GetPlatform();
}

static Rect safeArea{{0, 0}, {1, 1}};

const Rect& SafeArea() { return safeArea; }
void SetSafeArea(const Rect& area) { safeArea = area.Common({{0, 0}, {1, 1}}); }

}  // namespace engine
