/*
 * Covers how asset bundles are chosen, opened, kept and released, first on small bundles written
 * to a test folder, then on the built content, and at last on downloads that reach the screen. The
 * tests share process-wide state: the device, the list of built-in bundles, the folder for built
 * files and the bundle cache. Device and folder are therefore set up before a bundle is asked for,
 * and the teardown puts device, list and folder back. Expected log messages are collected with
 * TakeErrors and compared.
 */
#include "content/bundles/AssetBundleManager.h"
#include "content/bundles/AssetBundleManagerRuntimeConfig.h"
#include "content/bundles/AssetsBundleCache.h"
#include "content/bundles/PredownloadAssets.h"
#include "engine/app/Driver.h"
#include "engine/canvas/ImageView.h"
#include "engine/device/Device.h"
#include "engine/resources/BundleOf.h"
#include "engine/sound/AudioClip.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/services/AssetBundleManagerSettings.h"
#include "support/RunUntil.h"
#include "support/ScreenTest.h"
#include "support/TestFolder.h"
#include "ui/audio/AudioManager.h"

namespace game {
namespace {

class AssetBundleManagerTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    AssetBundleManagerRuntimeConfig::SetAssetBundleManagerRuntimeConfig();
  }
  // The device goes back to its defaults before the configuration is renewed. In the other order
  // the configuration would still reflect the memory size a test had chosen.
  void TearDown() override {
    engine::Device::Instance() = {};
    AssetBundleManagerRuntimeConfig::SetAssetBundleManagerRuntimeConfig();
    AssetBundleManagerSettings::Instance()->m_bundlesIncludedInBuild.clear();
    engine::Files::SetFolder(engine::Files::Folder::Built, built_);
    ScreenTest::TearDown();
  }
  static void UseDeviceWith(int megabytes) {
    engine::Device::Instance().memory = megabytes;
    AssetBundleManagerRuntimeConfig::SetAssetBundleManagerRuntimeConfig();
  }

  engine::TestFolder folder_;
  // Read while the fixture is constructed, before a test can redirect the built folder, so
  // TearDown has the real path to restore.
  const std::string built_ = engine::Files::PathOf(engine::Files::Folder::Built);
};

TEST_F(AssetBundleManagerTest, TakesTheVariantThatSuitsTheDevice) {
  engine::Files::SetFolder(engine::Files::Folder::Built, folder_.Path("built"));
  AssetBundleManagerSettings::Instance()->m_bundlesIncludedInBuild = {"beach.hd"};
  // The bundles below are written straight into folder_ and none to this path, so the answer for
  // "beach" follows from the list of built-in names.
  const std::string shipped = AssetBundleManagerSettings::Instance()->builtInAssetBundlesPath() + "/beach.hd";
  for (const char* name : {"beach", "beach.sd", "beach.hd", "forest", "forest.sd", "desert"})
    engine::WriteBundle(folder_.Path(name), "beach", {});
  auto file = [&](const std::string& name) { return AssetBundleManager::CorrectPath(folder_.Path(name)); };

  // With 2048 MB the built-in hd variant wins over the copies in the folder. "forest" has no hd
  // file and falls back to sd, "desert" has no variant and keeps its plain name, and a path
  // without a file comes back unchanged.
  UseDeviceWith(2048);
  EXPECT_EQ(file("beach"), shipped);
  EXPECT_EQ(file("forest"), folder_.Path("forest.sd"));
  EXPECT_EQ(file("desert"), folder_.Path("desert"));
  EXPECT_EQ(file("nowhere"), folder_.Path("nowhere"));
  // With 512 MB the sd variant is taken, although an hd one is both listed and on disk.
  UseDeviceWith(512);
  EXPECT_EQ(file("beach"), folder_.Path("beach.sd"));
}

TEST_F(AssetBundleManagerTest, OpensABundleOnceItIsThereAndThenKeepsIt) {
  const std::string path = folder_.Path("beach");
  // A failed attempt is not remembered: the same path opens as soon as the file exists.
  EXPECT_FALSE(AssetBundleManager::LoadFromFile(path));
  engine::WriteBundle(path, "beach", {{"Card.template.json", R"({"name": "Card"})"}});
  auto bundle = AssetBundleManager::LoadFromFile(path);
  ASSERT_TRUE(bundle);
  // With the file gone, the second call can succeed only by handing out the bundle that is already
  // open.
  engine::Files::Delete(path);
  EXPECT_EQ(AssetBundleManager::LoadFromFile(path), bundle);
  EXPECT_TRUE(bundle->LoadAsset<engine::Template>("Card"));
}

TEST_F(AssetBundleManagerTest, ADamagedBundleIsFetchedAgainInTheNextRun) {
  ASSERT_TRUE(engine::Files::Write(folder_.Path("beach"), "damaged"));
  engine::Preferences::SetText("fileTimestamp_beach", "1700000000");
  EXPECT_FALSE(AssetBundleManager::LoadFromFile(folder_.Path("beach")));
  EXPECT_EQ(TakeErrors().size(), 1u);
  // The failed opening itself overwrites the stored timestamp, here 1700000000, with -1.
  EXPECT_EQ(engine::Preferences::GetText("fileTimestamp_beach", ""), "-1");
}

TEST_F(AssetBundleManagerTest, AReleasedBundleRefusesAndOpensAgain) {
  const std::string path = folder_.Path("beach");
  engine::WriteBundle(path, "beach", {{"Card.template.json", R"({"name": "Card"})"}});
  auto first = AssetBundleManager::LoadFromFile(path);
  // This call leaves the bundle usable for its holders: a load started afterwards still delivers
  // the card within two frames.
  AssetBundleManager::UnloadBundleIfExists(path);
  auto card = first->LoadAssetAsync<engine::Template>("Card");
  Frames(2);
  ASSERT_TRUE(card.IsDone() && card.Result());

  AssetsBundleCache::Instance().ReleaseBundle(path);
  EXPECT_THROW(first->LoadAsset<engine::Template>("Card"), std::logic_error);
  EXPECT_FALSE(engine::Load<engine::Template>("beach/Card"));
  engine::WriteBundle(path, "beach", {{"Shell.template.json", R"({"name": "Shell"})"}});
  auto second = AssetBundleManager::LoadFromFile(path);
  // Both bundles are named "beach". Unloading the released one a second time must neither disturb
  // its successor nor log another message.
  first->Unload(true);
  EXPECT_TRUE(second->LoadAsset<engine::Template>("Shell"));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("[BUNDLES] Unloading bundle: " + path));

  // Releasing a bundle leaves alone the one that has taken its name.
  engine::WriteBundle(path + "2", "beach", {{"Crab.template.json", R"({"name": "Crab"})"}});
  auto third = AssetBundleManager::LoadFromFile(path + "2");
  AssetsBundleCache::Instance().ReleaseBundle(path);
  EXPECT_TRUE(third->LoadAsset<engine::Template>("Crab"));
  AssetsBundleCache::Instance().Clear();
  EXPECT_TRUE(third->IsUnloaded());
  // One message comes from ReleaseBundle and one from Clear, counted since the errors were last
  // taken.
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(AssetBundleManagerTest, TheVillagesBundlesAreServedWithoutAVariant) {
  // Throws with the bundle's name, so a failure tells which one could not be opened instead of
  // dereferencing an empty pointer.
  auto served = [&](const std::string& name) {
    auto bundle = AssetBundleManager::LoadFromFile(built_ + "/Content/Production/" + name + ".Android");
    return bundle ? bundle : throw std::runtime_error(name + " is not served");
  };
  EXPECT_TRUE(served("cdn-collection-object-prefab-models")->LoadAsset<engine::Template>("SnowWumpleDecor"));
  EXPECT_TRUE(served("cdn-decoration-thumbnails")->LoadAsset<engine::Sprite>("SnowWumpleDecor"));
  EXPECT_TRUE(served("cdn-minimaps")->LoadAsset<engine::Sprite>("Flag"));
  EXPECT_TRUE(served("cdn-collection-parallax-ice")->LoadAsset<engine::Sprite>("winterLocation_Far"));
}

// From the build through the game's own server to the screen.
TEST_F(AssetBundleManagerTest, ScenesShowAndPlayWhatWasDownloaded) {
  DownloadManager::CreateInstance();
  int arrived = 0;
  // The listener is added before the downloads are set up, so no result can be missed. A failure
  // adds 0, which means the wait below ends only after two successes.
  DownloadManager::Instance()->DownloadResultEvent.Add(
      [&](const std::string&, bool success) { arrived += success; });
  PredownloadAssets::Initialize(*DownloadManager::Instance());
  const char* screen = R"(
    {"name": "Hills", "Image": {}, "AssetBundleImageLoader":
      {"AssetBundleName": "bgtextures-v2", "AssetFileName": "WumpleberriesHills", "ImageToFill": "."}},
    {"name": "Stage", "PlayMusicFromCdnOnStart": {"m_musicFilenameWithExtension": "Zinnet.mp3"}})";
  engine::GameObject& early = Show(screen);
  Frames(1);
  EXPECT_FALSE(The<engine::ImageView>("Hills").GetSprite());
  EXPECT_FALSE(AudioManager::Instance().GetActiveBackgroundMusic());
  // The early screen must go, or two objects named "Hills" would exist when the lookup is
  // repeated.
  engine::DestroyNow(&early);

  RunUntil([&] { return arrived == 2; });
  Show(screen);
  Frames(1);
  auto picture = The<engine::ImageView>("Hills").GetSprite();
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->size, engine::Vec2(720, 1260));
  auto music = AudioManager::Instance().GetActiveBackgroundMusic();
  ASSERT_TRUE(music);
  EXPECT_GT(music->Length(), 60);
}

}  // namespace
}  // namespace game
