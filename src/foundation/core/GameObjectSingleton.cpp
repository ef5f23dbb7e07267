/*
 * Gives the demangled name of the object's most derived class, with its namespaces, or the raw
 * name when demangling fails.
 */
#include "foundation/core/GameObjectSingleton.h"

#include <cxxabi.h>

std::string GameObjectSingletonBase::ClassName() const {
  int status = 0;
  char* name = abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &status);
  std::string result = name ? name : typeid(*this).name();
  std::free(name);
  return result;
}
