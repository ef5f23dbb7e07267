/*
 * Tests two separate tools: lists of callbacks, and the recovery of transparency from two pictures
 * of the same scene, one on black and one on white.
 */
#include <gtest/gtest.h>

#include "engine/render/Picture.h"
#include "foundation/tools/Capture.h"
#include "foundation/ui/UEEventDelegate.h"

namespace {

TEST(EventDelegate, ListsRunInOrderAndDropWhatRunsOnce) {
  std::string ran;
  const auto call = [&](char letter) {
    return std::make_shared<const std::function<void()>>([&ran, letter] { ran += letter; });
  };
  const auto a = call('a'), b = call('b');
  UEEventDelegate::List list;
  const auto fails =
      std::make_shared<const std::function<void()>>([] { throw std::runtime_error("no"); });
  UEEventDelegate::Add(list, a);
  UEEventDelegate::Add(list, fails);
  UEEventDelegate::Add(list, b, true);
  UEEventDelegate::Add(list, a, true);  // is there already, and stays
  // The first round runs a, the failing callback and b, which is then dropped; the second runs a
  // and the failing one again. The exception neither stops the round nor reaches the caller.
  UEEventDelegate::Execute(list);
  UEEventDelegate::Execute(list);
  EXPECT_EQ(ran, "aba");
  EXPECT_TRUE(UEEventDelegate::Remove(list, a));
  EXPECT_FALSE(UEEventDelegate::Remove(list, b));
  // What is left is the callback that throws: failing doesn't remove it.
  EXPECT_EQ(list.size(), 1u);
  EXPECT_TRUE(UEEventDelegate().Equals(UEEventDelegate::Callback()));
}

TEST(TransparencyCapture, FindsWhatShinesThrough) {
  // Solid, background, and half of a white light.
  Picture black(3, 1), white(3, 1);
  black.At(0, 0) = white.At(0, 0) = {200, 100, 0, 255};
  black.At(1, 0) = {0, 0, 0, 255}, white.At(1, 0) = {255, 255, 255, 255};
  black.At(2, 0) = {128, 128, 128, 255}, white.At(2, 0) = {255, 255, 255, 255};
  // The more a pixel differs between the two backgrounds, the more transparent it is. For the last
  // one alpha is 255 - (255 - 128) = 128, and the colour on black divided by that share, 128 * 255
  // / 128, gives back the full 255.
  Picture result = TransparencyCapture::Combine(black, white);
  EXPECT_EQ(result.At(0, 0), glm::u8vec4(200, 100, 0, 255));
  EXPECT_EQ(result.At(1, 0).a, 0);
  EXPECT_EQ(result.At(2, 0), glm::u8vec4(255, 255, 255, 128));
}

}  // namespace
