#pragma once

#include <string>

namespace Orvelle {

// What the services know of the program that they serve in; it tells them at its start.
struct Host {
  static inline std::string Server;    // without a slash at the end
  static inline std::string DeviceId;  // not the secret one
  static inline std::string BundleName;

  // Addresses in the settings that begin with a slash are on the program's own server.
  static std::string Url(const std::string& address) {
    return address.starts_with('/') ? Server + address : address;
  }
};

}  // namespace Orvelle
