#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/json/Enum.h"
#include "foundation/core/GameObjectSingleton.h"

ENUM(AssetBundleType, int, STAGE, DUNGEON, CHALLENGE, PVP, RAID, NPC, MAZE, FOREST, HERO, SOUND,
     EQUIPMENT, SKIN, FROZEN, TRAINING, POPUP, SPRING, BONE)

struct AssetVersion {
  AssetBundleType type{};
  std::string verison;  // the start of the file's SHA-256, so that it also proves the content
};

// A figure or map of a bundle, ready to be made. Empty when there is none.
struct AssetTemplate {
  std::string path;  // among the resources, without its ending

  explicit operator bool() const { return !path.empty(); }
  GameObject* Create(GameObject* parent = nullptr) const;
};

// Keeps the bundles of figures, maps and sounds: finds the right version on the device, downloads
// what is missing, and mounts what is held among the resources.
class AssetBundleManager : public GameObjectSingleton<AssetBundleManager> {
 public:
  Event<float> DownloadProgressDeletage;  // 0 to 1
  Event<> DownloadCompleteDeletage;
  std::vector<AssetVersion> versionList;  // read from the build's list when empty
  std::deque<AssetBundleType> defaultPreloadAsset{
      AssetBundleType::SOUND, AssetBundleType::BONE, AssetBundleType::EQUIPMENT,
      AssetBundleType::SKIN,  AssetBundleType::HERO, AssetBundleType::STAGE};

  void Awake() override;
  void Start() override;
  void OnDestroy() override;

  void LoadDefaultAssetBundle();
  // Answers exactly once: at once when the file is on the device.
  void LoadAsset(AssetBundleType bundleType, std::function<void(bool)> onComplete);
  bool HasBundle(AssetBundleType type) const { return assetBundles.contains(type); }
  AssetTemplate LoadObjectFromBundle(AssetBundleType type, const std::string& assetName) const;
  void UnLoadAsset(AssetBundleType bundleType);
  void Unload();
  void ClearAllFiles();
  bool ReadyToStart() const { return readyToStart; }
  // Without these figures nobody could play. A game without sounds goes on, and is silent.
  bool LacksFigures() const { return lacksFigures; }
  // The server has figures, but not those of this game: one of the two is older.
  bool IsOtherVersion() const { return isOtherVersion; }
  bool CantStore() const { return cantStore; }  // what came, for a full disk or the folder's rights

  static std::string GetFileName(AssetBundleType type);
  static std::string GetFilePath(const std::string& fileName);
  static inline std::string url;  // where they are, with a slash at the end; set by the game
  static std::string GetUrl() { return url + "android/"; }

 private:
  std::string Version(AssetBundleType type) const;
  bool Open(AssetBundleType type);
  bool Keep(AssetBundleType type, const std::string& bytes);

  std::map<AssetBundleType, std::string> assetBundles;  // the mounted file of each
  std::map<AssetBundleType, int> failures;              // of the bundles to start with
  bool readyToStart = false, lacksFigures = false, cantStore = false, isOtherVersion = false;
};
