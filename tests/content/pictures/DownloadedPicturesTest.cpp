/*
 * Follows a downloaded picture and its atlas text from the files on disk to an image and a
 * particle system on screen, and checks the texture cache beneath. The fixture builds a small
 * screen with one TPImageEx of either sort, and the tests fetch the two files, damage or delete
 * them on disk and ask again. The banner's alpha is the main probe: 0 while its sprite cannot be
 * shown, about 0.5 once it can. Files on disk and registered atlases outlast a single request, so
 * the order of steps within a test matters.
 */
#include "content/pictures/TextureCache.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/app/Driver.h"
#include "engine/canvas/ImageView.h"
#include "engine/files/Files.h"
#include "engine/resources/Template.h"
#include "events/minimap/MinimapEventData.h"
#include "events/minimap/TPImageEx.h"
#include "foundation/downloads/DownloadManager.h"
#include "support/GameTest.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using engine::Files;
using testing::Contains;
using testing::HasSubstr;

constexpr const char* kPicture = "HarvestSale.png";
constexpr const char* kText = "HarvestSale.txt";

// Serves both to repair a damaged copy and to compare a fetched one. The file has to exist in the
// built content, as the result is dereferenced at once.
std::string Served(const std::string& file) {
  return *Files::ReadText(Files::PathOf(Files::Folder::Built, "Content/Production/" + file));
}

class DownloadedPicturesTest : public GameTest {
 protected:
  void SetUp() override {
    Start("");
    screen_ = &engine::Instantiate(
        engine::BuildTemplate(engine::Json::Parse(R"({"name": "Sale", "Canvas": {}, "children": [
      {"name": "Banner", "Rect": {"size": [1024, 512]}, "Image": {"color": "#FFFFFF80"},
       "TPImageEx": {"m_atlasImageKey": "UIAtlas", "m_atlasTxtKey": "UITxt", "m_imageName": "Banner"}},
      {"name": "Leaves", "scale": 100, "TPParticleSystemEx": {},
       "ParticleSystem": {"bursts": [[0, 12]], "speed": [1, 3], "lifetime": [9, 9]}}]})"),
                              "test"));
    // Leaves is asked for before the test has fetched anything. The test of damaged files relies
    // on this, since after each new SetUp it asks for no picture itself.
    Part<TPImageEx>("Leaves").SetData(kPicture, kText, "Leaf");
    Part<TPImageEx>("Leaves").DownloadImage();
  }
  template <class T>
  T& Part(const char* name) {
    return *screen_->Find(name)->Get<T>();
  }
  void Ask(const char* name, const char* sprite) {
    Part<TPImageEx>(name).SetData(kPicture, kText, sprite);
    Part<TPImageEx>(name).DownloadImage();
  }
  void Download() {
    DownloadManager& downloads = *DownloadManager::Instance();
    for (const char* file : {kPicture, kText}) downloads.Download(file, DownloadPriority::Normal);
    Play().WaitUntil(
        "both files are there",
        [&] { return downloads.IsDownloaded(kPicture) && downloads.IsDownloaded(kText); }, 5);
  }
  // The template's colour ends in 80, which is 128 / 255 or about 0.502, so a shown banner lies
  // within 0.01 of 0.5.
  float Alpha() { return Part<engine::ImageView>("Banner").GetColor().a; }

  engine::Ref<engine::GameObject> screen_;
};

TEST_F(DownloadedPicturesTest, AnImageStaysClearUntilItsAtlasIsWhole) {
  Ask("Banner", "Banner");
  Play().Wait(1);
  EXPECT_EQ(Alpha(), 0);

  Download();
  const std::string text = Served(kText);
  // Each round spoils one file in its own way: a picture that is no image, a text cut in half, and
  // a text that parses but lists nothing. The file is restored at the end of the round, so the
  // next one again has a single fault.
  for (auto [file, damaged] : {std::pair(kPicture, std::string("garbled")),
                               {kText, text.substr(0, text.size() / 2)},
                               {kText, "{}"}}) {
    const std::string path = DownloadManager::Instance()->GetDownloadedFilePath(file);
    ASSERT_TRUE(Files::Write(path, damaged));
    Ask("Banner", "Banner");
    Play().Wait(1);
    EXPECT_EQ(Alpha(), 0);
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Not able to download from url :file://" + path)));
    ASSERT_TRUE(Files::Write(path, Served(file)));
  }

  Ask("Banner", "Banner");
  Ask("Leaves", "Leaf");
  Play().Wait(1);
  EXPECT_NEAR(Alpha(), 0.5, 0.01);
  // The sprite keeps its own size, 512 by 256, although the banner's rectangle is 1024 by 512.
  EXPECT_EQ(Part<engine::ImageView>("Banner").GetSprite()->size, engine::Vec2(512, 256));
  ASSERT_TRUE(Part<engine::ParticleSystem>("Leaves").sprite);
  EXPECT_EQ(Part<engine::ParticleSystem>("Leaves").sprite->Name(), "Leaf");
  Picture("downloaded-atlas");

  // A registered atlas needs its files no more.
  Files::Delete(DownloadManager::Instance()->GetDownloadedFilePath(kPicture));
  // There is no wait between asking and checking, because a registered atlas answers within the
  // call. A name it lacks clears the banner, and the next good name brings it back.
  Ask("Banner", "Nothing");
  EXPECT_EQ(Alpha(), 0);
  Ask("Banner", "Leaf");
  EXPECT_NEAR(Alpha(), 0.5, 0.01);
}

TEST_F(DownloadedPicturesTest, WhatArrivedDamagedIsFetchedAgainInTheNextRun) {
  AllowErrors("HarvestSale");
  AllowErrors("null atlasName");
  Download();
  for (const char* file : {kPicture, kText}) {
    const std::string path = DownloadManager::Instance()->GetDownloadedFilePath(file);
    // The file is changed between two runs. The first SetUp starts a run that finds and reports
    // the damage, the second one a run that must end with the same bytes as the built content.
    Quit();
    ASSERT_TRUE(Files::Write(path, "garbled"));
    SetUp();
    Play().WaitUntil(
        "the damage is told", [&] { return Log().find(path + " Error") != std::string::npos; }, 5);
    Quit();
    SetUp();
    Play().WaitUntil(
        "it is whole", [&] { return Files::ReadText(path) == Served(file); }, 5);
  }
}

TEST_F(DownloadedPicturesTest, AnEventNamesTheFilesByTheirRoles) {
  Download();
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("null atlasName"))) << "there is no event";
  // The template gives the banner only the keys UIAtlas and UITxt. The event maps them to file
  // names, so the banner can load nothing before InitFor.
  const MinimapEventData event{.filesToDownload = {{"UIAtlas", kPicture}, {"UITxt", kText}}};
  Part<TPImageEx>("Banner").InitFor(&event);
  Play().WaitUntil(
      "the banner shows", [&] { return Alpha() > 0; }, 1);
}

TEST_F(DownloadedPicturesTest, TheCacheSharesAPictureAndForgetsAFailure) {
  AllowErrors("null atlasName");
  AllowErrors("Null asset even though keepWaiting is false");
  engine::TestFolder folder;
  const std::string path = folder.Path("picture.png");
  TextureCache cache;
  const auto finish = [&](TextureResourceRequest& request) {
    Play().WaitUntil(
        "it has ended", [&] { return !request.keepWaiting(); }, 1);
    return request.Asset;
  };
  EXPECT_EQ(cache.LoadTextureAsync("")->Error, "Missing textureLocalPath.");
  // The same path is asked for before and after the file exists. The second request succeeds only
  // because the first failure was not kept.
  EXPECT_FALSE(finish(*cache.LoadTextureAsync(path)));

  ASSERT_TRUE(Files::Write(path, Served(kPicture)));
  const auto texture = finish(*cache.LoadTextureAsync(path));
  ASSERT_TRUE(texture);
  EXPECT_EQ(cache.LoadTextureAsync(path)->Asset, texture);

  int calls = 0;
  TextureResourceRequest request("file://" + path, [&](TextureResourceRequest&) { ++calls; });
  EXPECT_TRUE(finish(request));
  // The request has already ended, so one more poll must not run the callback a second time.
  request.keepWaiting();
  EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace game
