#include "network/Device.h"

#include <sys/random.h>

#include <stdexcept>

#include "engine/engine.h"
#include "engine/storage/Files.h"
#include "engine/storage/Hash.h"
#include "engine/storage/Settings.h"

namespace {

constexpr const char *kFile = "device", *kSetting = "device";
constexpr std::size_t kDigits = 32, kCheckDigits = 8;

std::string WithCheck(const std::string& id) { return id + Sha256(id).substr(0, kCheckDigits); }

// The id that stands in a text, or nothing. The file has no check digits, or earlier games would
// take it for damaged and begin with a new hero.
std::string IdIn(const std::string& text) {
  const std::string id = text.substr(0, kDigits);
  const bool isId = id.size() == kDigits && id.find_first_not_of("0123456789abcdef") == id.npos;
  return isId && (text == id || text == WithCheck(id)) ? id : "";
}

// Another id has some two digits in common by chance. One that has half of them is this one,
// damaged.
bool IsDamaged(const std::string& id, const std::string& whole) {
  std::size_t same = 0;
  for (std::size_t i = 0; i < std::min(id.size(), whole.size()); ++i) same += id[i] == whole[i];
  return id != whole && same >= kDigits / 2;
}

std::string NewId() {
  unsigned char bytes[16] = {};
  if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes) LogError("no random numbers");
  std::string id;
  for (unsigned char byte : bytes) {
    id += "0123456789abcdef"[byte >> 4];
    id += "0123456789abcdef"[byte & 15];
  }
  return id;
}

// It stands in two places, since whoever loses it loses the hero. Each restores the other, and an
// id that gives way to another one stays in a file of its own.
std::string KeptId() {
  const auto held = Files::Read(kFile);
  const std::string file = held.value_or(""), setting = Settings::GetString(kSetting);
  const std::string inSetting = IdIn(setting);
  const std::string inFile = IsDamaged(IdIn(file), inSetting) ? "" : IdIn(file);
  const bool isClosed = !held && Files::Exists(kFile);
  if (isClosed && inSetting.empty())
    throw std::runtime_error(Files::DataPath(kFile) + " can't be read");
  const std::string id = !inFile.empty() ? inFile : !inSetting.empty() ? inSetting : NewId();
  if (!inSetting.empty() && inSetting != id)
    Files::Write(kFile + (".before-" + inSetting.substr(0, 8)), inSetting);
  if (file != id && !isClosed) {
    if (!file.empty() && inFile.empty()) Files::Rename(kFile, std::string(kFile) + ".damaged");
    Files::Write(kFile, id);
  }
  if (setting != WithCheck(id)) Settings::SetString(kSetting, WithCheck(id));
  return id;
}

}  // namespace

const std::string& DeviceId() {
  static std::string id, folder;
  if (id.empty() || folder != Files::DataFolder()) {
    id = KeptId();
    folder = Files::DataFolder();
  }
  return id;
}
