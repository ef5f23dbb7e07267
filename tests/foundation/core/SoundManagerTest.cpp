/*
 * Runs the sound manager against a small sound bundle written to a temporary folder, and reads the
 * result from the global Audio. The volumes come from Settings, which the tests change directly; a
 * change takes effect once the manager is told to update, pause or resume. Most tests call Begin
 * first, since the manager plays nothing until its bundle is loaded.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"

namespace {

// The sounds come the way they do in the game, from a bundle that is on the device already.
struct SoundManagerTest : testing::Test {
  // The process id keeps test processes that run side by side out of each other's files.
  std::string folder = testing::TempDir() + "sound-manager" + std::to_string(getpid());
  SoundManager* sound = nullptr;

  void SetUp() override {
    std::filesystem::remove_all(folder);
    Files::SetDataFolder(folder);
    Settings::Close();
    for (const std::string file : {"sounds.json", "click.ogg"})
      Files::Write("assetbundles/sounds_NO_VER/sounds/" + file, file == "click.ogg" ? "" : R"([
          {"id":"sfx_click","category":"SFX_UI","file":"click.ogg","length":0.1},
          {"id":"bgm_01","category":"BGM","file":"click.ogg","length":30},
          {"id":"bgm_collection","category":"BGM","file":"click.ogg","length":30}])");
    // The object is created inactive so that the version and the preload list are in place before
    // the manager starts. The version must match the NO_VER in the folder's name above.
    auto* bundles = GameObject::Create("bundles", nullptr, false)->Add<AssetBundleManager>();
    bundles->versionList = {{AssetBundleType::SOUND, "NO_VER"}};
    bundles->defaultPreloadAsset = {AssetBundleType::SOUND};
    bundles->object->SetActive(true);
  }
  void TearDown() override {
    // The world goes first, while the audio and the files that its components use still exist.
    World::Clear();
    Audio::Get().Close();
    Settings::Close();
    std::filesystem::remove_all(Files::DataFolder());
  }
  void Begin() {
    sound = GameObject::Create("sound")->Add<SoundManager>();
    // The bundle is loaded over a few steps; after these three the manager is ready.
    for (int i = 0; i < 3; ++i) World::Step(0.1f);
  }
  static float Music() { return Audio::Get().CategoryVolume("BGM"); }
};

TEST_F(SoundManagerTest, IsSilentUntilTheBundleIsThereButRemembersTheMusic) {
  sound = GameObject::Create("sound")->Add<SoundManager>();
  EXPECT_FALSE(sound->PlayBGM(SoundBGM::bgm_collection));
  EXPECT_FALSE(sound->PlaySFX(SoundFX::sfx_click));
  EXPECT_FALSE(sound->CheckSoundOnPopUp());
  for (int i = 0; i < 3; ++i) World::Step(0.1f);
  ASSERT_TRUE(sound->IsReady());
  EXPECT_EQ(Audio::Get().Music(), "");
  EXPECT_TRUE(sound->PlayBGM(SoundBGM::bgm_collection));
  EXPECT_FALSE(sound->PlayBGM(SoundBGM::bgm_collection)) << "it plays already";
  EXPECT_EQ(Audio::Get().State(), MixerState::Dialog);
}

TEST_F(SoundManagerTest, StoppingWithAFadeKeepsWhatWasAskedFor) {
  Begin();
  sound->PlayBGM(SoundBGM::bgm_01);
  sound->StopBGM(1);
  EXPECT_EQ(sound->currentBgm, SoundBGM::bgm_01);
  // The tick is longer than the fade of one second, so the music has ended, though currentBgm
  // still names it. Only the stop without a fade sets it to NONE.
  Audio::Get().Tick(1.1f);
  EXPECT_EQ(Audio::Get().Music(), "");
  sound->StopBGM();
  EXPECT_EQ(sound->currentBgm, SoundBGM::NONE);
}

TEST_F(SoundManagerTest, TurnedUpAgainTheMusicIsThatOfThePlace) {
  Begin();
  Settings::SetFloat("BGM_V", 0);
  sound->UpdateOption();
  // At volume 0 nothing starts, but the request is kept, and UpdateOption starts it when the
  // volume is above 0 again.
  sound->PlayBGM(SoundBGM::bgm_01);
  EXPECT_EQ(Audio::Get().Music(), "");
  Settings::SetFloat("BGM_V", 0.5);
  sound->UpdateOption();
  EXPECT_EQ(Audio::Get().Music(), "bgm_01");
}

TEST_F(SoundManagerTest, TheStoredVolumesRule) {
  Settings::SetFloat("BGM_V", 0.5);
  Begin();
  EXPECT_FLOAT_EQ(Music(), 0.5f);
  sound->PauseBGM();
  // A pause turns the music down to almost nothing rather than to 0.
  EXPECT_FLOAT_EQ(Music(), 0.01f);
  sound->UnPauseBGM();
  EXPECT_FLOAT_EQ(Music(), 0.5f);
  Settings::SetFloat("BGM_V", 0);
  sound->PauseBGM();
  // With a stored volume of 0 the pause leaves the channel as it was, here at the 0.5 from before.
  EXPECT_FLOAT_EQ(Music(), 0.5f);

  sound->PauseSFX();
  EXPECT_FALSE(sound->PlaySFX(SoundFX::sfx_click));
  Settings::SetFloat("SFX_V", 0);
  sound->UnPauseSFX();
  // Resuming doesn't override the stored volume: at 0 effects stay off.
  EXPECT_FALSE(sound->PlaySFX(SoundFX::sfx_click));
  Settings::SetFloat("SFX_V", 1);
  sound->UnPauseSFX();
  sound->Silence(true);
  EXPECT_FLOAT_EQ(sound->PlaySFX(SoundFX::sfx_click)->Volume(), 0.2f);
  // Steps past the click's length of 0.1 seconds before the same sound is played again. The second
  // argument then exempts it from the lowered volume.
  World::Step(0.2f);
  EXPECT_FLOAT_EQ(sound->PlaySFX(SoundFX::sfx_click, true)->Volume(), 1);
}

}  // namespace
