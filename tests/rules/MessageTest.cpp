/*
 * Drives the message popup through World steps to see that a forced update keeps asking and that a
 * closing notice is not replaced by later messages.
 */
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "engine/ui/ui.h"
#include "network/records/LoginRecords.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"

namespace {

class MessageTest : public testing::Test {
 protected:
  ~MessageTest() override {
    // Runs while stores still exists, since members are destroyed after this body.
    UEPopup::HideAllForReset();
    World::EndFrame();
  }
  static void Wait() {
    // Thirty steps of 1/30 make one second, time for a popup to show or come back.
    for (int i = 0; i < 30; ++i) {
      World::Step(1 / 30.0f);
      World::EndFrame();
    }
  }
  TestStores stores{"{}"};
};

TEST_F(MessageTest, WhoMustUpdateIsAskedUntilHeDoes) {
  VersionInfo old;
  old.status = 1;
  EXPECT_FALSE(GameManager::HandleVersionData(old));
  for (int i = 0; i < 3; ++i) {
    Wait();
    ASSERT_TRUE(MessagePop::Instance() && MessagePop::Instance()->Showing());
    MessagePop::Instance()->OnClickButton1();
  }
  // Removes what would run once the popup has hidden, as the destructor hides it next.
  MessagePop::Instance()->SetOnCompleteHide({});
}

TEST_F(MessageTest, ANoticeThatEndsTheGameTakesThePlaceOfAQuestion) {
  int answers = 0;
  MessagePop::Ask("All of them?", [&] { ++answers; });
  Wait();
  GameManager::ShowQuit("Maintenance");
  GameManager::ShowQuit("and again");
  Wait();
  EXPECT_EQ(MessagePop::Instance()->messageText->text, "Maintenance");
  MessagePop::Ask("One more?", {});
  EXPECT_EQ(MessagePop::Instance()->messageText->text, "Maintenance");
  EXPECT_EQ(answers, 0);
}

}  // namespace
