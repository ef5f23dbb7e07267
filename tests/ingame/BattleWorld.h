/*
 * Sets up a whole battle for tests and drives it by hand. The constructor prepares a data folder,
 * loads tables, texts and asset bundles, creates the player and builds the game in that order,
 * since each step uses the ones before. Frame, Run and Until then move the world's clock in fixed
 * steps, so a test doesn't hang on the speed of the machine. Folder, world and clock are shared by
 * the process, so only one BattleWorld may exist at a time.
 */
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "../data/TestStores.h"
#include "engine/storage/Files.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "ingame/InGameManager.h"
#include "ingame/InGameScene.h"
#include "rules/GameManager.h"

// The battle of a new player with the real tables and figures, without a window or a server.
struct BattleWorld {
  explicit BattleWorld(int stage = 0) {
    namespace fs = std::filesystem;
    const fs::path baked = Files::FindAboveProgram("build/baked");
    // Leftovers of an earlier run with the same process number would get in the way of the links.
    // Removing a link leaves the baked bundle behind it alone.
    fs::remove_all(folder);
    fs::create_directories(folder / "assetbundles");
    for (const auto& bundle : fs::directory_iterator(baked / "bundles"))
      fs::create_symlink(bundle.path(),
                         folder / "assetbundles" / (bundle.path().filename().string() + "_NO_VER"));
    Files::SetDataFolder(folder);
    Files::Mount(baked / "resources");
    stores = std::make_unique<TestStores>(*Files::Read(baked / "spec.json"),
                                          *Files::Read(baked / "texts/EN.json"));
    stores->object->Add<GameManager>();
    // Created inactive, so that the version list and the emptied preload list are in place before
    // the manager starts.
    auto* bundles = GameObject::Create("Bundles", nullptr, false);
    auto* manager = bundles->Add<AssetBundleManager>();
    // The same mark as at the end of the links' names above; the two have to agree.
    manager->versionList = {{AssetBundleType::NPC, "NO_VER"}};
    manager->defaultPreloadAsset.clear();
    bundles->SetActive(true);
    for (const auto type :
         {AssetBundleType::BONE, AssetBundleType::EQUIPMENT, AssetBundleType::SKIN,
          AssetBundleType::HERO, AssetBundleType::STAGE, AssetBundleType::DUNGEON,
          AssetBundleType::TRAINING, AssetBundleType::CHALLENGE, AssetBundleType::MAZE,
          AssetBundleType::FOREST, AssetBundleType::FROZEN, AssetBundleType::SPRING,
          AssetBundleType::PVP, AssetBundleType::RAID})
      manager->LoadAsset(type, [](bool) {});
    auto& player = *stores->data;
    player.CreateAllData();
    player.user->currentStage = player.user->bestStage = stage;
    player.isDataLoaded = true;
    BuildInGame();
    game = InGameManager::Instance();
  }
  ~BattleWorld() {
    World::Clear();
    // The store mustn't hold on to an object that Clear has already destroyed.
    stores->object = nullptr;  // gone with the world
    Clock::Reset();
    std::filesystem::remove_all(folder);
  }

  static void Frame() {
    World::Step(1 / 30.0f);
    World::EndFrame();
  }
  static void Run(double seconds) {
    // 30 frames make a second, so 2.5 seconds are 75 frames. A part of a frame counts as a whole
    // one.
    for (int i = 0; i < seconds * 30; ++i) Frame();
  }
  // False when it doesn't happen in time.
  static bool Until(const std::function<bool()>& condition, double seconds = 120) {
    // Asks before the first frame and once more after the loop, so a condition that acts, such as
    // a tap, runs again after it has come true.
    for (int i = 0; i < seconds * 30 && !condition(); ++i) Frame();
    return condition();
  }
  bool Ready() const {
    // The map is tested first because there is none while a stage is changing.
    return game->mapManager && game->mapManager->isMapSettingComplete && game->hero;
  }

  // Tests run side by side.
  const std::filesystem::path folder =
      std::filesystem::path(testing::TempDir()) / ("battle" + std::to_string(getpid()));
  std::unique_ptr<TestStores> stores;
  InGameManager* game;
};
