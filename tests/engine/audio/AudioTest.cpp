/*
 * Steps Audio by hand with Tick and asks the playing sounds and the mixer what has become of them.
 * Sounds with a voice limit, the single music channel and the gains per category get tests of
 * their own.
 */
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"

using namespace engine;

namespace {

// No device is opened: what counts is that all state moves on as if there were one.
struct AudioTest : testing::Test {
  Audio audio;
  void SetUp() override {
    audio.Add({.id = "hit", .category = "SFX", .length = 0.5f, .voices = 2});
    audio.Add({.id = "click", .category = "SFX_UI", .length = 0.1f});
    audio.Add({.id = "field", .category = "BGM", .length = 30});
    audio.Add({.id = "boss", .category = "BGM", .length = 30});
  }
};

TEST_F(AudioTest, EffectsEndByThemselvesAndGiveWayToNewerOnes) {
  const auto first = audio.Play("hit");
  EXPECT_EQ(audio.Play("hit"), first) << "the same moment is the same sound";
  audio.Tick(0.1f);
  const auto second = audio.Play("hit");
  audio.Tick(0.1f);
  // hit has two voices, so the third ends the oldest.
  const auto third = audio.Play("hit");
  EXPECT_FALSE(first->IsPlaying());
  EXPECT_TRUE(second->IsPlaying());
  // second is now 0.55 s old, past its 0.5, and third 0.45.
  audio.Tick(0.45f);
  EXPECT_FALSE(second->IsPlaying());
  EXPECT_TRUE(third->IsPlaying());
  EXPECT_TRUE(audio.Stop("hit"));
  EXPECT_FALSE(third->IsPlaying());
  EXPECT_FALSE(audio.Stop("hit"));
  EXPECT_EQ(audio.Play("unheard of"), nullptr);
}

TEST_F(AudioTest, MusicIsOneChannelThatFadesOut) {
  const auto field = audio.PlayMusic("field");
  // Music loops: after 100 s a piece of 30 s is still on.
  audio.Tick(100);
  EXPECT_EQ(audio.Music(), "field");
  audio.PlayMusic("boss");
  EXPECT_FALSE(field->IsPlaying());
  EXPECT_TRUE(audio.StopMusic(1));
  audio.Tick(0.9f);
  EXPECT_EQ(audio.Music(), "boss");
  audio.Tick(0.2f);
  EXPECT_EQ(audio.Music(), "");
  EXPECT_FALSE(audio.StopMusic());
}

TEST_F(AudioTest, MusicGoesOnWhereItWasBrokenOff) {
  audio.PlayMusic("field");
  audio.Tick(40);
  audio.PlayMusic("boss");
  const auto field = audio.PlayMusic("field", 1, true);
  // 40 s into a loop of 30 s is 10 s into the round.
  EXPECT_FLOAT_EQ(field->Time(), 10);
  audio.StopMusic(1);
  audio.Tick(0.5f);
  EXPECT_EQ(audio.PlayMusic("field"), field) << "taken back while it fades";
  // Longer than the fade of 1 s, which would have ended it.
  audio.Tick(2);
  EXPECT_TRUE(field->IsPlaying());
}

TEST_F(AudioTest, DialogMixComesOverASecondAndLeavesTheInterfaceAlone) {
  audio.SetCategoryVolume("SFX", 0.8f);
  audio.SetState(MixerState::Dialog);
  EXPECT_FLOAT_EQ(audio.Gain("SFX"), 0.8f);
  audio.Tick(0.5f);
  // Half a second is half the way from 0.8 to 0.2.
  EXPECT_NEAR(audio.Gain("SFX"), 0.5f, 1e-5);
  audio.Tick(2);
  EXPECT_NEAR(audio.Gain("SFX"), 0.2f, 1e-5);
  EXPECT_FLOAT_EQ(audio.Gain("SFX_UI"), 1);
  audio.SetState(MixerState::Normal);
  audio.Tick(2);
  EXPECT_FLOAT_EQ(audio.Gain("SFX"), 0.8f);
}

}  // namespace
