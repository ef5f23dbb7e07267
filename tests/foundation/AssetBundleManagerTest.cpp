/*
 * Tests downloading, keeping and unloading asset bundles against a small HTTP server on this
 * machine. The server runs on its own thread and answers with a zip whose hash is the version the
 * manager expects, unless a test changes the reply or asks for failures. Requests move on only
 * while the test polls Http, so Load starts one, polls and returns the outcome. Files go to a
 * folder of this process, which is removed before and after.
 */
#include <gtest/gtest.h>
#include <httplib.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Hash.h"
#include "engine/storage/Zip.h"
#include "foundation/services/AssetBundleManager.h"

namespace {

// The version in SetUp is the start of this zip's hash, so a reply with other bytes is not the
// wanted version.
const std::string kZip = ZipOf({{"figures/Mon_1.glb", "x"}, {"long.txt", std::string(999, 'x')}});

struct AssetBundleManagerTest : testing::Test {
  httplib::Server server;
  std::thread thread;
  std::string reply = kZip;
  // The handler changes both: asked counts requests, failing is how many of the next ones get a
  // 503. With 2, two requests fail and the third gets the zip.
  int asked = 0, failing = 0;
  AssetBundleManager* bundles = nullptr;

  void SetUp() override {
    const std::string folder = testing::TempDir() + "bundle-manager" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    Files::SetDataFolder(folder);
    server.Get("/assetbundle/prod/gravenmire/android/(.*)/raid",
               [this](const httplib::Request&, httplib::Response& response) {
                 ++asked;
                 if (failing-- > 0) {
                   response.status = 503;
                   return;
                 }
                 response.set_content(reply, "application/zip");
               });
    // Each connection closes after one request, so none is left idle on a worker when TearDown
    // joins the thread.
    server.set_keep_alive_max_count(1);
    // Bound before the thread starts, because the url below needs the port.
    const int port = server.bind_to_any_port("127.0.0.1");
    thread = std::thread([this] { server.listen_after_bind(); });
    AssetBundleManager::url =
        "http://127.0.0.1:" + std::to_string(port) + "/assetbundle/prod/gravenmire/";
    // Created inactive, so that the versions and the preload list are in place before it is
    // switched on.
    bundles = GameObject::Create("bundles", nullptr, false)->Add<AssetBundleManager>();
    bundles->versionList = {{AssetBundleType::RAID, Sha256(kZip).substr(0, 16)}};
    bundles->defaultPreloadAsset.clear();
    bundles->object->SetActive(true);
  }
  void TearDown() override {
    World::Clear();
    server.stop();
    thread.join();
    std::filesystem::remove_all(Files::DataFolder());
  }
  int Load() {
    // Stays -1 if the callback never ran, which tells that apart from 0, a load that failed.
    int answer = -1;
    bundles->LoadAsset(AssetBundleType::RAID, [&](bool held) { answer = held; });
    Http::PollUntilIdle(5);
    return answer;
  }
};

TEST_F(AssetBundleManagerTest, DownloadsOnceAndDropsTheOldVersionOfThisBundleOnly) {
  Files::Write("assetbundles/raid_old", "x");
  // Begins with the same letters but belongs to another bundle, so the match must include the
  // underscore.
  Files::Write("assetbundles/raids_old", "x");
  EXPECT_EQ(Load(), 1);
  EXPECT_TRUE(bundles->HasBundle(AssetBundleType::RAID));
  // Found by file name alone, without the folder figures/ or the ending .glb.
  EXPECT_TRUE(bundles->LoadObjectFromBundle(AssetBundleType::RAID, "Mon_1"));
  EXPECT_FALSE(bundles->LoadObjectFromBundle(AssetBundleType::RAID, "Mon_2"));
  EXPECT_EQ(Files::ReadResource("long.txt"), std::string(999, 'x'));
  EXPECT_FALSE(Files::Exists("assetbundles/raid_old"));
  EXPECT_TRUE(Files::Exists("assetbundles/raids_old"));
  EXPECT_EQ(Load(), 1);
  // The second load is answered from what is already held and sends no request.
  EXPECT_EQ(asked, 1);
  // A disk that fails costs no more than another download.
  bundles->UnLoadAsset(AssetBundleType::RAID);
  const std::string kept = "assetbundles/" + Files::List("assetbundles").front();
  std::string damaged = kZip;
  // One changed bit keeps the length the same, so only a check of the content can notice it.
  damaged[damaged.size() / 2] ^= 1;
  ASSERT_TRUE(Files::Write(kept, damaged));
  EXPECT_EQ(Load(), 1);
  EXPECT_EQ(Files::ReadResource("long.txt"), std::string(999, 'x'));
  bundles->UnLoadAsset(AssetBundleType::RAID);
  EXPECT_FALSE(bundles->HasBundle(AssetBundleType::RAID));
  EXPECT_FALSE(bundles->LoadObjectFromBundle(AssetBundleType::RAID, "Mon_1"));
}

TEST_F(AssetBundleManagerTest, KeepsNothingOfWhatIsNotTheWantedVersion) {
  reply = kZip.substr(0, 10);
  // A cut-off reply leaves no file behind, and the failure isn't remembered: the next load
  // succeeds.
  EXPECT_EQ(Load(), 0);
  EXPECT_TRUE(Files::List("assetbundles").empty());
  reply = kZip;
  EXPECT_EQ(Load(), 1);
}

// Without figures an invisible hero would stand on an empty road.
TEST_F(AssetBundleManagerTest, APreloadIsTriedAgainAndTellsWhatItLacks) {
  const auto preload = [&](std::deque<AssetBundleType> types) {
    bundles->defaultPreloadAsset = std::move(types);
    bundles->LoadDefaultAssetBundle();
    // Goes on after a round that became idle, so that later attempts are carried through too.
    for (int i = 0; i < 8; ++i) Http::PollUntilIdle(5);
    EXPECT_TRUE(bundles->defaultPreloadAsset.empty());
    EXPECT_TRUE(bundles->ReadyToStart());
  };
  failing = 2;
  // SOUND has no entry in versionList. That must not stop the queue from emptying or RAID behind
  // it from loading.
  preload({AssetBundleType::SOUND, AssetBundleType::RAID});
  EXPECT_TRUE(bundles->HasBundle(AssetBundleType::RAID));
  EXPECT_FALSE(bundles->LacksFigures());
  bundles->UnLoadAsset(AssetBundleType::RAID);
  // Unloading leaves the file on disk, so it is removed to force a new download.
  Files::Remove("assetbundles/" + Files::List("assetbundles").front());
  // More failures than the preload makes attempts. It still ends and reports ready, but says that
  // figures are lacking.
  failing = 9;
  preload({AssetBundleType::RAID});
  EXPECT_TRUE(bundles->LacksFigures());
  EXPECT_FALSE(bundles->IsOtherVersion());
  // MAZE isn't in versionList, which is told apart from a download that failed.
  preload({AssetBundleType::MAZE});
  EXPECT_TRUE(bundles->IsOtherVersion());
}

}  // namespace
