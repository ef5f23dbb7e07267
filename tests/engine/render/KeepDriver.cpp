// The GL driver forgets to free a little when it is unloaded, which would be taken for our leak: it
// stays loaded.
#ifdef __SANITIZE_ADDRESS__
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <link.h>

#include <cstring>

#include "engine/render/Gpu.h"

namespace {

int Keep(dl_phdr_info* library, size_t, void*) {
  if (std::strstr(library->dlpi_name, "_dri.so"))
    dlopen(library->dlpi_name, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
  return 0;
}

struct KeepDriver : testing::Environment {
  void SetUp() override {
    if (engine::Gpu::Start({.hidden = true})) dl_iterate_phdr(Keep, nullptr);
    engine::Gpu::Stop();
  }
};

[[maybe_unused]] const auto* keepDriver = testing::AddGlobalTestEnvironment(new KeepDriver);

}  // namespace
#endif
