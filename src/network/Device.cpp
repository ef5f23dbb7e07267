#include "network/Device.h"

#include <sys/random.h>

#include "engine/engine.h"
#include "engine/storage/Files.h"

const std::string& DeviceId() {
  static std::string id, folder;
  if (id.empty() || folder != Files::DataFolder()) {
    folder = Files::DataFolder();
    id = Files::Read("device").value_or("");
    if (id.size() < 32) {
      unsigned char bytes[16] = {};
      if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes) LogError("no random numbers");
      id.clear();
      for (unsigned char byte : bytes) {
        id += "0123456789abcdef"[byte >> 4];
        id += "0123456789abcdef"[byte & 15];
      }
      Files::Write("device", id);
    }
  }
  return id;
}
