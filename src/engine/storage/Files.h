#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Two places: the data folder, which the player's machine keeps and the game writes to, and the
// resources, a read-only tree put together from folders and zip archives.
class Files {
 public:
  // The folder named at the start (--data DIR), or the user's own data folder.
  static void SetDataFolder(const std::string& folder);
  static std::string DataFolder();
  static std::string DataPath(const std::string& name);  // full path; makes the folder if needed

  // Names are relative to the data folder; absolute ones are taken as they are.
  static std::optional<std::string> Read(const std::string& name);
  // The old file or the whole new one is there at any moment, also after a crash.
  static bool Write(const std::string& name, std::string_view bytes);
  // To add to the reason of a failed start: that the data folder takes no more, for a full disk or
  // its rights; or nothing.
  static std::string WhyNotWritable();
  static bool Exists(const std::string& name);
  static bool Remove(const std::string& name);
  static bool Rename(const std::string& from, const std::string& to);
  static std::vector<std::string> List(const std::string& folder = "");  // names of files, sorted

  // Holds a file until the program ends, however it ends. False while another program holds it.
  static bool Lock(const std::string& name);

  // Mounts a folder or a zip archive; what is mounted later is found first.
  static bool Mount(const std::string& path, const std::string& at = "/");
  static void Unmount(const std::string& pathOrName);
  static std::optional<std::string> ReadResource(const std::string& path);
  static bool HasResource(const std::string& path);
  static std::vector<std::string> ListResources(const std::string& folder);  // sorted names

  // The first folder above the program that holds `name`: finds content/ and build/baked/.
  static std::string FindAboveProgram(const std::string& name);
};

}  // namespace engine
