/*
 * Works through a queue of bundles at the start, mounting each from the data folder or downloading
 * it first. LoadAsset is the way in: Open checks and mounts a stored file, and when that fails the
 * download goes through Keep, which checks and stores it, and then through Open again. The version
 * list must be filled before, since a bundle's version is part of its download address and file
 * name and is what its hash is compared with. assetBundles remembers the mounted paths for
 * unmounting.
 */
#include "foundation/services/AssetBundleManager.h"

#include <array>
#include <utility>

#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "engine/render/Model.h"
#include "engine/storage/Files.h"
#include "engine/storage/Hash.h"

namespace {

const std::string kFolder = "assetbundles/";
// The version of a bundle that versionList doesn't name. Its file is stored and mounted without a
// hash check.
const std::string kNoVersion = "NO_VER";
// Attempts for each bundle of the start queue, the first one included.
constexpr int kTries = 3;

struct BundleVersion {
  std::string name;
  std::string version;
  FIELDS(BundleVersion, name, version)
};

}  // namespace

GameObject* AssetTemplate::Create(GameObject* parent) const {
  return path.empty() ? nullptr : Instantiate(path, parent);
}

void AssetBundleManager::Awake() {
  GameObjectSingleton::Awake();
  // A list that is filled already takes precedence over the build's.
  if (!versionList.empty()) return;
  std::vector<BundleVersion> built;
  if (!Files::HasResource("versions.json"))
    if (const auto folder = Files::FindAboveProgram("build/baked/resources"); !folder.empty())
      Files::Mount(folder);
  const auto text = Files::ReadResource("versions.json");
  // FromJson returns true on failure, so an absent and an unreadable list both end here, and every
  // bundle then counts as kNoVersion.
  if (!text || FromJson(*text, built)) {
    LogError("the build's list of bundles is missing");
    return;
  }
  // Entries are matched by file name; one that fits no AssetBundleType is left out.
  for (const EnumMember& member : EnumMembers<AssetBundleType>()) {
    const auto type = static_cast<AssetBundleType>(member.value);
    for (const BundleVersion& bundle : built)
      if (bundle.name == GetFileName(type)) versionList.push_back({type, bundle.version});
  }
}

void AssetBundleManager::Start() { LoadDefaultAssetBundle(); }

void AssetBundleManager::OnDestroy() {
  Unload();
  GameObjectSingleton::OnDestroy();
}

// Loads the front of the queue and calls itself again from the answer, so the bundles come one
// after another. readyToStart is set when the queue is empty, even if some bundles were given up;
// lacksFigures tells that apart.
void AssetBundleManager::LoadDefaultAssetBundle() {
  if (defaultPreloadAsset.empty()) {
    readyToStart = true;
    return;
  }
  const AssetBundleType type = defaultPreloadAsset.front();
  LoadAsset(type, Guard(this, [this, type](bool held) {
              // With kTries at 3, a bundle goes to the back after its first and second failure and
              // is dropped after the third.
              defaultPreloadAsset.pop_front();
              if (!held && ++failures[type] < kTries)
                defaultPreloadAsset.push_back(type);  // its turn comes again after the others
              else if (!held && type != AssetBundleType::SOUND)
                lacksFigures = true;
              LoadDefaultAssetBundle();
            }));
}

void AssetBundleManager::LoadAsset(AssetBundleType bundleType,
                                   std::function<void(bool)> onComplete) {
  // Whatever is mounted for this type goes first, so a repeated load checks the file anew.
  UnLoadAsset(bundleType);
  if (Open(bundleType)) {
    onComplete(true);
    return;
  }
  DownloadProgressDeletage(0);
  HttpRequest request;
  request.url = GetUrl() + Version(bundleType) + "/" + GetFileName(bundleType);
  request.timeoutSeconds = 300;
  request.onProgress =
      Guard(this, [this](double part) { DownloadProgressDeletage(static_cast<float>(part)); });
  Http::Send(std::move(request), [self = Ref<AssetBundleManager>(this), bundleType,
                                  onComplete = std::move(onComplete)](const HttpReply& reply) {
    // The manager may be gone when the reply comes. The caller still gets its one answer.
    if (!self) {
      onComplete(false);
      return;
    }
    // Another load of the same type may have mounted the bundle while this one was waiting; it
    // isn't opened twice then.
    bool held = false;
    // Each reply overwrites this, so it speaks of the latest download only.
    self->isOtherVersion = reply.status == 404;
    if (!reply.Ok())
      LogError("bundle %s: %s", GetFileName(bundleType).c_str(),
               reply.error.empty() ? std::to_string(reply.status).c_str() : reply.error.c_str());
    else if (self->Keep(bundleType, reply.body))
      held = self->HasBundle(bundleType) || self->Open(bundleType);
    onComplete(held);
    // onComplete may have destroyed the manager, hence the second test.
    if (self) self->DownloadCompleteDeletage();
  });
}

// Figures are tried before maps, so a name found in both gives the figure. The returned path
// leaves out ".glb".
AssetTemplate AssetBundleManager::LoadObjectFromBundle(AssetBundleType type,
                                                       const std::string& assetName) const {
  if (HasBundle(type))
    for (const char* folder : {"figures/", "maps/"})
      if (Files::HasResource(folder + assetName + ".glb")) return {folder + assetName};
  // A missing figure is no reason to throw the player out of the game.
  LogError("the bundle %s holds no %s, or isn't loaded", GetFileName(type).c_str(),
           assetName.c_str());
  return {};
}

void AssetBundleManager::UnLoadAsset(AssetBundleType bundleType) {
  const auto held = assetBundles.find(bundleType);
  if (held == assetBundles.end()) return;
  // The path lives in the map entry, so the unmount has to come before the erase.
  Files::Unmount(held->second);
  assetBundles.erase(held);
}

void AssetBundleManager::Unload() {
  while (!assetBundles.empty()) UnLoadAsset(assetBundles.begin()->first);
}

void AssetBundleManager::ClearAllFiles() {
  // Unmounted first, so that no file is removed while it is in use.
  Unload();
  for (const std::string& file : Files::List(kFolder)) Files::Remove(kFolder + file);
}

std::string AssetBundleManager::GetFileName(AssetBundleType type) {
  // In the order of AssetBundleType, whose value is the index: STAGE gives "stages", BONE gives
  // "bone". A new type needs its name at the same place; a value beyond the table gives an empty
  // name.
  static constexpr std::array names{"stages",     "dungeones", "challenges", "pvp",      "raid",
                                    "npc",        "mazes",     "forest",     "heroes",   "sounds",
                                    "equipments", "skins",     "frozen",     "training", "popups",
                                    "spring",     "bone"};
  const auto index = static_cast<size_t>(type);
  return index < names.size() ? names[index] : "";
}

std::string AssetBundleManager::GetFilePath(const std::string& fileName) {
  return Files::DataPath(kFolder + fileName);
}

std::string AssetBundleManager::Version(AssetBundleType type) const {
  for (const AssetVersion& version : versionList)
    if (version.type == type) return version.verison;
  return kNoVersion;
}

bool AssetBundleManager::Open(AssetBundleType type) {
  const std::string version = Version(type), file = GetFileName(type) + "_" + version;
  if (!Files::Exists(kFolder + file)) return false;
  const std::string path = GetFilePath(file);
  // The version is only the beginning of the hash, hence starts_with. A file that passes but can't
  // be mounted is removed below like a damaged one.
  const bool isWhole = version == kNoVersion || Sha256OfFile(path).starts_with(version);
  if (isWhole && Files::Mount(path)) {
    assetBundles[type] = path;
    return true;
  }
  Files::Remove(kFolder + file);  // damaged: the next try downloads it
  return false;
}

bool AssetBundleManager::Keep(AssetBundleType type, const std::string& bytes) {
  const std::string name = GetFileName(type), version = Version(type);
  // Tested before anything is written, so a wrong download leaves the stored files as they were.
  if (version != kNoVersion && !Sha256(bytes).starts_with(version)) {
    LogError("bundle %s: what came isn't version %s", name.c_str(), version.c_str());
    return false;
  }
  // The older versions are removed only after this write has succeeded. cantStore follows the
  // latest write, so a later success clears it.
  cantStore = !Files::Write(kFolder + name + "_" + version, bytes);
  if (cantStore) return false;
  // Only the new version stays. The name is compared up to its "_": "raid" isn't part of "raids".
  for (const std::string& file : Files::List(kFolder))
    if (file.substr(0, file.rfind('_')) == name && file != name + "_" + version)
      Files::Remove(kFolder + file);
  return true;
}
