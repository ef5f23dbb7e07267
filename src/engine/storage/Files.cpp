/*
 * Maps names to paths under one process-wide data folder and works on them with POSIX and
 * std::filesystem calls, while resources go through PhysFS and its own search path, started at
 * first use. What creates files takes its path from DataPath, which makes missing folders; lookups
 * use FullPath and make none. Most failures come back as false or an empty optional. The mutex
 * guards the folder's name, not the file work, so callers that need an order between reads and
 * writes must keep it themselves.
 */
#include "engine/storage/Files.h"

#include <errno.h>
#include <fcntl.h>
#include <physfs.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <mutex>

#include "engine/app/Log.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::mutex mutex;
std::string dataFolder;

// XDG_DATA_HOME counts only as an absolute path; a relative one is passed over. Without HOME the
// result is under the working directory: "./.local/share/gravenmire".
std::string UserFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/') {
    return std::string(data) + "/gravenmire";
  }
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : ".") + "/.local/share/gravenmire";
}

// The path operator drops its left side when `name` is absolute, which is how such names get
// through. DataFolder() takes the mutex, so this must not be called while holding it.
fs::path FullPath(const std::string& name) { return fs::path(Files::DataFolder()) / name; }

bool WriteAll(int file, std::string_view bytes) {
  // write() may take just a part, so the loop goes on with what is left. An interrupted call is
  // tried again, and empty input succeeds without a call.
  while (!bytes.empty()) {
    const ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    bytes.remove_prefix(std::size_t(written));
  }
  return true;
}

bool StartResources() {
  // The static runs its start once, also with several threads, and remembers a failure: later
  // calls return false without trying again.
  static const bool started = PHYSFS_isInit() || PHYSFS_init(nullptr);
  return started;
}

bool Mounted(int result, const std::string& what) {
  if (!result) {
    LogError("%s: %s", what.c_str(), PHYSFS_getErrorByCode(PHYSFS_getLastErrorCode()));
  }
  return result != 0;
}

}  // namespace

void Files::SetDataFolder(const std::string& folder) {
  std::lock_guard lock(mutex);
  // Made absolute now, so a later change of the working directory doesn't move the data.
  dataFolder = fs::absolute(folder).string();
}

std::string Files::DataFolder() {
  std::lock_guard lock(mutex);
  // The default is worked out at the first question and kept; later changes of the environment
  // don't count.
  if (dataFolder.empty()) dataFolder = UserFolder();
  return dataFolder;
}

std::string Files::DataPath(const std::string& name) {
  const fs::path path = FullPath(name);
  // A failure here is left to show itself when the caller opens the path.
  std::error_code ignored;
  fs::create_directories(path.parent_path(), ignored);
  return path.string();
}

std::optional<std::string> Files::Read(const std::string& name) {
  std::error_code error;
  const fs::path path = FullPath(name);
  if (!fs::is_regular_file(path, error)) return std::nullopt;
  const auto size = fs::file_size(path, error);
  if (error) return std::nullopt;
  std::string bytes(size, '\0');
  std::ifstream in(path, std::ios::binary);
  // A file that shrank since its size was taken fails here instead of coming back padded with
  // zeros. An empty file reads zero bytes and gives an empty string, not nullopt.
  if (!in.read(bytes.data(), std::streamsize(size))) return std::nullopt;
  return bytes;
}

bool Files::Write(const std::string& name, std::string_view bytes) {
  // Process id and counter together give each write its own temporary file, such as
  // "a.txt.812-1.tmp", so that two writers of one name don't mix their bytes; the later rename
  // wins.
  static std::atomic<unsigned> count = 0;
  const std::string path = DataPath(name);
  const std::string temporary =
      path + "." + std::to_string(::getpid()) + "-" + std::to_string(++count) + ".tmp";
  const int file = ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  bool good = file >= 0;
  if (good) {
    // The bytes must be on the disk before the rename. Otherwise a crash could leave the final
    // name on an empty or partial file.
    good = WriteAll(file, bytes) && ::fsync(file) == 0;
    // close() stands first in the condition so that it runs even after a failed write.
    good = ::close(file) == 0 && good;
    // The temporary file is in the same folder, hence on the same file system, where rename()
    // replaces the old file in one step.
    good = good && ::rename(temporary.c_str(), path.c_str()) == 0;
  }
  if (!good) {
    LogError("can't write %s: %s", path.c_str(), std::strerror(errno));
    ::unlink(temporary.c_str());
    return false;
  }
  // The new name itself is only safe once the folder is on the disk.
  const int folder = ::open(fs::path(path).parent_path().c_str(), O_RDONLY | O_DIRECTORY);
  if (folder >= 0) {
    ::fsync(folder);
    ::close(folder);
  }
  return true;
}

std::string Files::WhyNotWritable() {
  const std::string path = DataPath("trial.tmp");
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644);
  // Opening can succeed on a full disk, so a mebibyte of zeros is written as the real test.
  const bool good = file >= 0 && WriteAll(file, std::string(1 << 20, '\0'));
  // Kept at once, since close() and unlink() may overwrite errno.
  const int error = errno;
  if (file >= 0) ::close(file);
  ::unlink(path.c_str());
  return good ? "" : "; can't write to " + DataFolder() + ": " + std::strerror(error);
}

bool Files::Exists(const std::string& name) {
  std::error_code error;
  return fs::exists(FullPath(name), error);
}

bool Files::Remove(const std::string& name) {
  std::error_code error;
  return fs::remove(FullPath(name), error);
}

// An existing `to` is replaced. The folder of `to` must be there already, as FullPath makes none.
bool Files::Rename(const std::string& from, const std::string& to) {
  std::error_code error;
  fs::rename(FullPath(from), FullPath(to), error);
  return !error;
}

std::vector<std::string> Files::List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  // With the error code, a missing folder gives an empty range instead of an exception. Subfolders
  // are not entered.
  for (const auto& entry : fs::directory_iterator(FullPath(folder), error)) {
    if (entry.is_regular_file(error)) names.push_back(entry.path().filename().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

bool Files::Lock(const std::string& name) {
  // The descriptor stays open because the lock belongs to it; the kernel drops both when the
  // process ends. O_CLOEXEC keeps a started program from inheriting it and holding on longer. A
  // second call for the same name in this process opens the file anew and gets false too.
  const int file = ::open(DataPath(name).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  // Where nothing can be written or locked, others are none the worse for it.
  return file < 0 || ::flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

bool Files::Mount(const std::string& path, const std::string& at) {
  // The 0 puts the new source at the front of PhysFS's search path.
  return StartResources() && Mounted(PHYSFS_mount(path.c_str(), at.c_str(), 0), path);
}

void Files::Unmount(const std::string& pathOrName) {
  if (StartResources()) PHYSFS_unmount(pathOrName.c_str());
}

std::optional<std::string> Files::ReadResource(const std::string& path) {
  if (!StartResources()) return std::nullopt;
  PHYSFS_File* file = PHYSFS_openRead(path.c_str());
  if (!file) return std::nullopt;
  const PHYSFS_sint64 length = PHYSFS_fileLength(file);
  // An unknown length is -1. It makes an empty buffer here, and the comparison below then fails as
  // 0 is not -1, while an empty file passes with 0 and 0.
  std::string bytes(std::size_t(std::max<PHYSFS_sint64>(length, 0)), '\0');
  const bool whole = PHYSFS_readBytes(file, bytes.data(), bytes.size()) == length;
  PHYSFS_close(file);
  if (!whole) return std::nullopt;
  return bytes;
}

bool Files::HasResource(const std::string& path) {
  return StartResources() && PHYSFS_exists(path.c_str());
}

std::vector<std::string> Files::ListResources(const std::string& folder) {
  std::vector<std::string> names;
  if (!StartResources()) return names;
  char** found = PHYSFS_enumerateFiles(folder.c_str());
  // The list ends with a null pointer and belongs to PhysFS, so the names are copied before it is
  // freed.
  for (char** i = found; i && *i; ++i) names.emplace_back(*i);
  if (found) PHYSFS_freeList(found);
  std::sort(names.begin(), names.end());
  return names;
}

std::string Files::FindAboveProgram(const std::string& name) {
  std::error_code error;
  // Starts from the real place of the running program, not the working directory. For /a/b/game it
  // tries /a/b, /a and /. If the link can't be read the path is empty and the loop doesn't run.
  for (fs::path folder = fs::read_symlink("/proc/self/exe", error).parent_path(); !folder.empty();
       folder = folder.parent_path()) {
    if (fs::exists(folder / name, error)) return (folder / name).string();
    // The parent of the root is the root itself, so without this the climb would never end.
    if (folder == folder.root_path()) break;
  }
  return "";
}

}  // namespace engine
