#include "network/Device.h"

#include <sys/random.h>

#include "engine/engine.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

namespace {

constexpr const char *kFile = "device", *kSetting = "device";

bool IsId(const std::string& text) {
  return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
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

// It stands in two places, since whoever loses it loses the hero. Each restores the other.
std::string KeptId() {
  const std::string file = Files::Read(kFile).value_or(""), setting = Settings::GetString(kSetting);
  const std::string id = IsId(file) ? file : IsId(setting) ? setting : NewId();
  if (file != id) {
    if (!file.empty()) Files::Rename(kFile, std::string(kFile) + ".damaged");
    Files::Write(kFile, id);
  }
  if (setting != id) Settings::SetString(kSetting, id);
  return id;
}

}  // namespace

const std::string& DeviceId() {
  static std::string id, folder;
  if (id.empty() || folder != Files::DataFolder()) {
    folder = Files::DataFolder();
    id = KeptId();
  }
  return id;
}
