// The id on which a hero hangs outlives whatever happens to its file.
#include <gtest/gtest.h>
#include <stdlib.h>
#include <unistd.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "network/Device.h"

namespace {

class DeviceTest : public testing::Test {
 protected:
  DeviceTest() { Open(first); }
  ~DeviceTest() override {
    Settings::Close();
    for (const std::string& folder : {first, second}) std::filesystem::remove_all(folder);
  }
  static std::string NewFolder() {
    char name[] = "/tmp/device-XXXXXX";
    return mkdtemp(name);
  }
  static void Open(const std::string& folder) {
    Settings::Close();
    Files::SetDataFolder(folder);
  }
  // As the next start finds it.
  std::string Restarted() {
    Open(second);
    DeviceId();
    Open(first);
    return DeviceId();
  }

  std::string first = NewFolder(), second = NewFolder();
};

TEST_F(DeviceTest, ADamagedFileCostsNobodyTheHero) {
  const std::string id = DeviceId(), text = Files::Read("device").value();
  for (std::size_t at : {0, 17, 31}) {
    std::string changed = text;
    changed[at] = changed[at] == '0' ? '1' : '0';
    Files::Write("device", changed);
    EXPECT_EQ(Restarted(), id) << at;
    EXPECT_EQ(Files::Read("device"), text);
  }
  Files::Remove("device");
  EXPECT_EQ(Restarted(), id);
  Settings::DeleteAll();
  EXPECT_EQ(Restarted(), id);
}

TEST_F(DeviceTest, AFileOfEarlierDaysOrOfAnotherFolderIsTaken) {
  const std::string own = DeviceId(), before = "device.before-" + own.substr(0, 8);
  const std::string other(32, 'a');
  Files::Write("device", other);
  EXPECT_EQ(Restarted(), other);
  // The way back is to put the old file in its place.
  ASSERT_TRUE(Files::Rename(before, "device"));
  EXPECT_EQ(Restarted(), own);
}

// They know 32 digits and nothing else, and begin with a new hero when they find more.
TEST_F(DeviceTest, EarlierGamesFindTheHeroToo) {
  const std::string id = DeviceId();
  EXPECT_EQ(Files::Read("device"), id);
  Files::Write("device", Settings::GetString("device"));  // as it was written for a while
  EXPECT_EQ(Restarted(), id);
  EXPECT_EQ(Files::Read("device"), id);
}

TEST_F(DeviceTest, WhatCantBeReadIsNeverReplaced) {
  Files::Write("device/inside", "");
  EXPECT_THROW(DeviceId(), std::runtime_error);
  EXPECT_TRUE(Files::Exists("device/inside"));
}

}  // namespace
