/*
 * Offers one getter for each kind of icon, most of which join a fixed prefix and a number in
 * Named. Named hands the result to Known, which checks it against the atlas, so callers get either
 * a drawable name or an empty string. The getters keep no state; the prefixes must match the atlas
 * names exactly, as a misspelt one shows only as a missing image.
 */
#pragma once

#include <string>

#include "data/spec/Kinds.h"
#include "foundation/core/GameObjectSingleton.h"
#include "foundation/core/Utils.h"

// Turns the game's ids into sprites of the icon atlas. A sprite that the atlas lacks gives the
// empty name, which an image draws as nothing.
class ImageManager : public GameObjectSingleton<ImageManager> {
 public:
  std::string GetRuneIcon(int id) const { return Named("Icon_Rune_", id); }
  std::string GetRuneSmallIcon(int id) const { return Named("Icon_Rune_small_", id); }
  std::string GetSkillPropertyIcon(int id) const {
    // Skills of one school share a sign: 10234 and 10250 both ask for Icon_skill_property_10200.
    return Named("Icon_skill_property_", School(id));
  }
  std::string GetSkillIcon(int id) const { return Named("Icon_Skill_", id); }
  std::string GetCollectionSkillIcon(int id) const { return Named("Icon_CollectionSkill_", id); }
  // The asset_id is already the whole sprite name, so it is only checked.
  std::string GetEquipmentIcon(const std::string& asset_id) const { return Known(asset_id); }
  std::string PurchaseIcon(const std::string& id) const { return Known(id); }
  std::string GetMasteryIcon(int id) const { return Named("Mastery_", id); }
  std::string GetGradeBackground(int grade) const { return Named("G_", grade); }
  std::string GetChestSprite(int id) const { return Named("Chest_", id); }
  std::string GetSpecialChestSprite(int id) const { return Named("Chest_special_", id); }
  std::string GetEggSprite(int id) const { return Named("Egg_", id); }
  std::string GetElixirSprite(int grade) const { return Named("Elixir_", grade); }
  std::string GetFlagSprite(CountryCode code) const;
  std::string GetHeroesIcon(int id) const { return Named("HERO_", id); }
  std::string GetHeroesSkillIcon(int id) const { return Named("HeroesSkill_", id); }
  std::string GetAtkIcon(bool isMelee) const;
  std::string GetStatusIcon(StatKey optionType) const;
  std::string GetSkinIcon(int skinId) const { return Named("SKIN_", skinId); }
  // The 0 belongs to the prefix and is no padding: 7 gives MineJackpot_07, but 12 gives
  // MineJackpot_012.
  std::string GetMinajackpotNumber(int num) const { return Named("MineJackpot_0", num); }
  std::string GetFairyIcon(int num) const { return Named("Fairy_0", num); }

  // The number under which a skill's school has its sign.
  static int School(int id);

 private:
  static std::string Known(const std::string& sprite);
  static std::string Named(const char* start, int number);
};
