/*
 * Reads a service's settings as text from a mounted folder and logs those that cannot be loaded.
 */
#include "sdk/AssetManager.h"

#include "engine/app/Log.h"
#include "engine/storage/Files.h"

namespace Orvelle::AssetManagement {

std::string ResourcesAssetManager::Read(const std::string& name) {
  const std::string path = "services/" + name + ".json";
  // Mounting is tried once, on the first read; its outcome, failure included, holds for the rest
  // of the run.
  static const bool mounted = [] {
    const std::string folder = engine::Files::FindAboveProgram("content/services");
    return !folder.empty() && engine::Files::Mount(folder, "/services");
  }();
  return mounted ? engine::Files::ReadResource(path).value_or("") : "";
}

// Returning nullptr_t lets LoadAsset clear a shared_ptr of whatever type in one assignment.
std::nullptr_t ResourcesAssetManager::Missing(const std::string& name) {
  engine::LogError("[ResourcesAssetManager] Failed to load " + name);
  return nullptr;
}

}  // namespace Orvelle::AssetManagement
