/*
 * Builds sprite names and passes them through Known, so a name missing from the atlas comes back
 * empty.
 */
#include "data/ImageManager.h"

#include "engine/ui/draw/Sprites.h"

std::string ImageManager::Known(const std::string& sprite) {
  return Sprites::Has(sprite) ? sprite : "";
}

std::string ImageManager::Named(const char* start, int number) {
  return Known(start + std::to_string(number));
}

std::string ImageManager::GetFlagSprite(CountryCode code) const {
  return Known("Flag_" + std::string(EnumName(code)));
}

std::string ImageManager::GetAtkIcon(bool isMelee) const {
  return Known(isMelee ? "Icon_Heroes_Melee" : "Icon_Heroes_Range");
}

std::string ImageManager::GetStatusIcon(StatKey optionType) const {
  return Known("stat_" + std::string(EnumName(optionType)));
}

int ImageManager::School(int id) {
  // The last four digits decide: 10234 has 234 and gives 10200, while 20450 has 450 and is
  // returned unchanged, as is 0.
  const int skill = id % 10000;
  if (id == 0 || skill >= 400) return id;
  return 10000 + std::max(0, skill / 100) * 100;
}
