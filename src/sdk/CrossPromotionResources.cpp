/*
 * Brings an advertisement's picture or film into memory and keeps it there by the advertisement's
 * id. LoadResource tries memory, then the file on disk, then a download, and the last two meet in
 * Prepare, which checks the bytes before it stores them. GetResource answers only from memory. The
 * files lie in one folder whose name comes from the settings, and making an instance empties it.
 */
#include "sdk/CrossPromotionResources.h"

#include <cctype>
#include <filesystem>

#include "engine/app/Log.h"
#include "engine/math/Random.h"
#include "engine/render/Film.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "sdk/CrossPromotionConfig.h"
#include "sdk/CrossPromotionNetworks.h"

namespace Orvelle::CrossPromotion {
namespace {

using namespace engine;

// Each installation has a folder of its own name.
std::string Folder() {
  constexpr const char* kKey = "orvelle_cross_promotion_folder";
  // 0 stands for a number not drawn yet, and the range leaves it out. Once drawn, the number is
  // read back, so ClearAllResources finds the same folder again.
  if (Settings::GetInt(kKey) == 0) Settings::SetInt(kKey, Random::Range(1000000, 9999999));
  return "orvelle_" + std::to_string(Settings::GetInt(kKey)) + "/";
}

// The end of the address, a query included, in signs that every disk takes. Empty for one that
// would lead out of the folder.
std::string FileOf(const AdInfo& ad) {
  // "a/b.png?v=2" becomes "b.png_v_2" in the folder. Names that are empty or only dots, such as
  // "..", are refused.
  std::string name = ad.ResourceUrl.substr(ad.ResourceUrl.rfind('/') + 1);
  for (char& c : name)
    if (!std::isalnum(static_cast<unsigned char>(c)) && c != '.' && c != '-') c = '_';
  return name.find_first_not_of('.') != name.npos ? Folder() + name : "";
}

std::string LogName(const AdInfo& ad) {
  return ad.ResourceType == AdResourceType::Video ? "[OrvelleCrossPromotion.VideoDownloadHandler] "
                                                  : "[OrvelleCrossPromotion.ImageDownloadHandler] ";
}

}  // namespace

// The pointer holds until the entry is removed or cleared; other entries coming and going don't
// move it.
const AdResource* CrossPromotionResources::GetResource(const AdInfo& ad) const {
  const auto found = loadedResources_.find(ad.Id);
  return found == loadedResources_.end() ? nullptr : &found->second;
}

void CrossPromotionResources::LoadResource(const AdInfo& ad, std::function<void()> loaded,
                                           OnAdError failed) {
  // Here, and for a refused or stored file, the callbacks run before LoadResource returns. After a
  // download they run later, so callers must be ready for both.
  if (GetResource(ad)) return loaded();
  if (ad.ResourceType == AdResourceType::None)
    return failed({AdErrorType::NotSupportResource, "Can't download a resource."});
  const std::string file = FileOf(ad);
  if (file.empty()) return failed({AdErrorType::NoAdResource, "Can't find a resource."});
  if (const auto bytes = Files::Read(file)) return Prepare(ad, *bytes, loaded, failed);
  const auto keep = [this, alive = std::weak_ptr(alive_), ad, file, loaded,
                     failed](const std::string& bytes) {
    // The download may answer after this object is gone. Then neither `loaded` nor `failed` is
    // called, while a failed download still tells `failed`, as that path doesn't touch the object.
    if (alive.expired()) return;
    Files::Write(file, bytes);
    Prepare(ad, bytes, loaded, failed);
  };
  const auto fail = [name = LogName(ad), failed](const AdError& error) {
    LogError(name + "Failed to download a resource.");
    failed(error);
  };
  CrossPromotionNetworks::SendDownload(ad.ResourceUrl, keep, fail);
}

void CrossPromotionResources::Prepare(const AdInfo& ad, const std::string& bytes,
                                      const std::function<void()>& loaded,
                                      const OnAdError& failed) {
  AdResource resource;
  if (ad.ResourceType == AdResourceType::Video) {
    // The film is opened only to see that it can be; its bytes are kept, and the popup opens them
    // again.
    if (Film::FromMemory(bytes)) resource.film = bytes;
  } else if (auto picture = Picture::Decode(bytes)) {
    resource.picture = std::make_shared<Picture>(std::move(*picture));
  }
  if (!resource.picture && resource.film.empty()) {
    // Otherwise the next LoadResource would read the same bad file and never download it anew.
    Files::Remove(FileOf(ad));
    return failed({AdErrorType::NoAdResource, "Can't find a resource."});
  }
  DebugInfo(LogName(ad) + "Success: " + FileOf(ad));
  // Stored before `loaded` is called, so that GetResource finds it from there.
  loadedResources_[ad.Id] = std::move(resource);
  loaded();
}

void CrossPromotionResources::RemoveResource(const AdInfo& ad) {
  // The file goes only with an entry in memory; for an advertisement that isn't loaded nothing
  // happens.
  if (loadedResources_.erase(ad.Id)) Files::Remove(FileOf(ad));
}

void CrossPromotionResources::ClearAllResources() {
  loadedResources_.clear();
  std::error_code none;
  // With an error code the call doesn't throw when the folder can't be removed, and the result is
  // ignored.
  std::filesystem::remove_all(Files::DataFolder() + "/" + Folder(), none);
}

}  // namespace Orvelle::CrossPromotion
