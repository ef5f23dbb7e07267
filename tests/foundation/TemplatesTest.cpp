#include <gtest/gtest.h>

#include "engine/storage/Files.h"
#include "engine/ui/template/Template.h"

// Every screen's template names only classes, fields, handlers and templates that exist.
TEST(Templates, HaveNoMistakes) {
  ASSERT_TRUE(engine::Template::Exists("theme"));
  for (auto& file : engine::Files::ListResources("ui")) {
    if (!file.ends_with(".xml") || file == "theme.xml") continue;
    for (auto& error : engine::Template::Check(file.substr(0, file.size() - 4)))
      ADD_FAILURE() << error;
  }
}
