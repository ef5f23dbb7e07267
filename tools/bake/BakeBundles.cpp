// Packs figures, skeletons, maps and sounds into the bundles that the content server hands out.
//
// Output: bundles/<name>, zip archives that are mounted at the root of the resources, and
// resources/versions.json, a list of {name, version}: the version is the start of the archive's
// SHA-256, so that the game can check what it got.
#include <cstdio>
#include <map>
#include <stdexcept>

#include "Bake.h"
#include "engine/storage/Hash.h"
#include "engine/storage/Zip.h"

namespace fs = std::filesystem;

namespace {

// The first bundle whose pattern a file's path begins with takes it.
constexpr struct {
  const char *start, *bundle;
} kPlaces[] = {
    {"sounds/", "sounds"},
    {"skeletons/", "bone"},
    {"maps/Dungeon", "dungeones"},
    {"maps/Challenge", "challenges"},
    {"maps/PVP", "pvp"},
    {"maps/Raid", "raid"},
    {"maps/Maze", "mazes"},
    {"maps/Forest", "forest"},
    {"maps/Frozen", "frozen"},
    {"maps/Training", "training"},
    {"maps/Spring", "spring"},
    {"maps/", "stages"},
    {"figures/Mon_101", "dungeones"},
    {"figures/Mon_103", "dungeones"},
    {"figures/Mon_105", "dungeones"},
    {"figures/Mon_102", "challenges"},
    {"figures/Mon_104", "challenges"},
    {"figures/Mon_2", "challenges"},
    {"figures/Mon_5", "mazes"},
    {"figures/Mon_6", "forest"},
    {"figures/Mon_7", "frozen"},
    {"figures/FrozenTower", "frozen"},
    {"figures/Mon_8", "raid"},
    {"figures/Mon_10001", "spring"},
    {"figures/SpiritCharacter", "spring"},
    {"figures/TrainingDummy", "training"},
    {"figures/Npc", "npc"},
    {"figures/HERO", "heroes"},
    {"figures/EQ_", "equipments"},
    {"figures/Skin", "skins"},
    {"figures/Hero", "skins"},
    {"figures/", "stages"},
};

constexpr const char* kNames[] = {"stages",     "dungeones", "challenges", "pvp",      "raid",
                                  "npc",        "mazes",     "forest",     "heroes",   "sounds",
                                  "equipments", "skins",     "frozen",     "training", "popups",
                                  "spring",     "bone"};

constexpr std::size_t kMostBytes = 60'000'000;

}  // namespace

int BakeBundles(const BakeOptions& options) {
  const Stamp stamp(options, "bundles",
                    {options.out / "figures", options.out / "skeletons", options.out / "maps",
                     options.out / "sounds", "tools/bake/BakeBundles.cpp"});
  if (stamp.Fresh()) return 0;

  std::map<std::string, std::map<std::string, std::string>> bundles;
  // An archive without files can't be mounted, and every mode asks for its own.
  for (const char* name : kNames) bundles[name]["bundles/" + std::string(name)] = name;
  for (const char* folder : {"figures", "skeletons", "maps", "sounds"}) {
    if (!fs::exists(options.out / folder)) continue;
    for (const auto& entry : fs::recursive_directory_iterator(options.out / folder)) {
      if (!entry.is_regular_file()) continue;
      const std::string path = fs::relative(entry.path(), options.out).generic_string();
      for (const auto& place : kPlaces) {
        if (!path.starts_with(place.start)) continue;
        bundles[place.bundle][path] = ReadText(entry.path());
        break;
      }
    }
  }

  std::string versions = "[";
  std::size_t total = 0;
  for (const auto& [name, files] : bundles) {
    const std::string zip = engine::ZipOf(files);
    total += zip.size();
    WriteText(options.Bundles() / name, zip);
    versions += (versions.size() > 1 ? ",\n" : "\n") + std::string("{\"name\":\"") + name +
                "\",\"version\":\"" + engine::Sha256(zip).substr(0, 16) + "\"}";
  }
  WriteText(options.Resources() / "versions.json", versions + "\n]\n");
  std::printf("bundles: %zu, %.1f MB\n", bundles.size(), static_cast<double>(total) / 1e6);
  if (total > kMostBytes) throw std::runtime_error("the bundles have grown too large");
  stamp.Done();
  return 0;
}
