/*
 * Demangles a type's name and cuts it down to the part after the last colon.
 */
#include "foundation/core/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>

std::string ClassName(const std::type_info& type) {
  char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
  std::string result = name ? name : type.name();
  std::free(name);
  // Without a colon rfind gives npos, and npos + 1 wraps to 0, so the whole name stays.
  return result.substr(result.rfind(':') + 1);
}
