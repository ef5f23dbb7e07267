/*
 * Checks Settings, a store of named values, and Files, which writes below a data folder and reads
 * resources from mounted folders. Each test works in a temporary folder of its own.
 */
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

using namespace engine;

namespace {

class StorageTest : public testing::Test {
 protected:
  StorageTest() {
    // mkdtemp writes the final name over the X's, so it needs an array it can change.
    char name[] = "/tmp/storage-XXXXXX";
    folder = mkdtemp(name);
    // Closed first, so the next use opens the settings in the new folder.
    Settings::Close();
    Files::SetDataFolder(folder);
  }
  ~StorageTest() override {
    Settings::Close();
    std::filesystem::remove_all(folder);
  }
  std::string folder;
};

TEST_F(StorageTest, SettingsOutliveTheProgram) {
  const std::int64_t big = 9007199254740993;  // would not survive as a double
  Settings::SetInt("count", big);
  Settings::SetFloat("volume", 0.1);
  Settings::SetString("name", "Zoë'; DROP TABLE settings;--");
  // After closing, the values have to come from disk.
  Settings::Close();
  EXPECT_EQ(Settings::GetInt("count"), big);
  EXPECT_EQ(Settings::GetFloat("volume"), 0.1);
  EXPECT_EQ(Settings::GetString("name"), "Zoë'; DROP TABLE settings;--");
  Settings::DeleteAll();
  EXPECT_EQ(Settings::GetInt("count", 7), 7);
}

TEST_F(StorageTest, DamagedSettingsStartAnew) {
  Settings::SetInt("count", 1);
  Settings::Close();
  ASSERT_TRUE(Files::Write("settings.db", std::string(5000, 'x')));
  EXPECT_EQ(Settings::GetInt("count", 5), 5);
  Settings::SetInt("count", 2);
  EXPECT_EQ(Settings::GetInt("count"), 2);
}

TEST_F(StorageTest, FailedWriteKeepsTheOldFile) {
  // The length keeps the zero byte in, at which a bare literal would end.
  const std::string bytes("a\0b", 3);
  ASSERT_TRUE(Files::Write("deep/file", bytes));
  EXPECT_EQ(Files::Read("deep/file"), bytes);
  // deep is a folder by now, so no file can take its name.
  EXPECT_FALSE(Files::Write("deep", "a folder is in the way"));
  EXPECT_EQ(Files::Read("deep/file"), bytes);
  EXPECT_EQ(Files::List(), std::vector<std::string>{});  // no temporary file stays
  EXPECT_EQ(Files::Read("missing"), std::nullopt);
}

TEST_F(StorageTest, LaterMountIsFoundFirst) {
  ASSERT_TRUE(Files::Write("one/a.txt", "one"));
  ASSERT_TRUE(Files::Write("two/a.txt", "two"));
  ASSERT_TRUE(Files::Mount(folder + "/one", "/ui"));
  ASSERT_TRUE(Files::Mount(folder + "/two", "/ui"));
  // two hides one while both are mounted at the same place.
  EXPECT_EQ(Files::ReadResource("ui/a.txt"), "two");
  Files::Unmount(folder + "/two");
  EXPECT_EQ(Files::ReadResource("ui/a.txt"), "one");
  EXPECT_EQ(Files::ReadResource("../a.txt"), std::nullopt);
  Files::Unmount(folder + "/one");
}

}  // namespace
