/*
 * Checks assets that are loaded on demand: how long they are held, what a request allows while it
 * is under way, and how failures are reported. Behaviours and builders that use such assets
 * follow, for sprites, placed templates and skeleton figures. The fixture writes a small template
 * and a proxy to it, which most loading tests name by path.
 */
#include "engine/animation/SkeletonRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "foundation/assets/AssetBundleUtility.h"
#include "foundation/assets/DelayedAsset.h"
#include "foundation/assets/RootConstants.h"
#include "foundation/assets/SpineBuilder.h"
#include "support/TestResources.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class LateAssetsTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    resources_.Write("Tree.template.json", R"({"name": "Tree", "position": [3, 4]})");
    // Oak holds no template of its own; it only points to Tree, so loading it has to end at the
    // same kind of asset.
    resources_.Write("Oak.json",
                     R"({"type": "DelayedAssetProxy", "asset": "Tree", "assetTypeString": "Template"})");
  }
  static DelayedAsset Named(std::string path, std::string type = "Template") {
    DelayedAsset asset;
    asset.assetRelativePath = std::move(path);
    asset.assetTypeString = std::move(type);
    return asset;
  }

  TestResources resources_;
};

TEST_F(LateAssetsTest, AnAssetIsHeldFromLoadToUnloadAlsoBehindAProxy) {
  for (const char* path : {"Tree", "Oak"}) {
    DelayedAsset delayed = Named(path);
    // Only weak pointers are kept, so the delayed asset alone holds what it loaded. A strong one
    // here would keep the asset alive past Unload() and fail the check below.
    std::weak_ptr<engine::Asset> tree = delayed.Load<engine::Template>();
    ASSERT_FALSE(tree.expired()) << path;
    std::weak_ptr<engine::Asset> loaded = delayed.LoadedAsset();
    // After a finished Load() the request is complete at once and can be read without any frames
    // passing.
    EXPECT_EQ(delayed.LoadAsync()->Asset(), loaded.lock());
    delayed.Unload();
    EXPECT_TRUE(tree.expired() && loaded.expired()) << path;
    // Unloading isn't final: the same object can load again.
    EXPECT_NE(delayed.Load(), nullptr);
  }
}

TEST_F(LateAssetsTest, ARequestUnderWayCanBeNeitherReadNorUnloaded) {
  DelayedAsset delayed = Named("Tree");
  auto request = delayed.LoadAsync();
  engine::Task<> done = request->Done();
  // A second call joins the running request instead of starting another.
  EXPECT_EQ(delayed.LoadAsync(), request);
  EXPECT_EQ(delayed.LoadedAsset(), nullptr);
  EXPECT_THROW(request->Asset(), std::logic_error);
  EXPECT_THROW(delayed.Unload(), std::logic_error);
  EXPECT_FALSE(done.IsDone());
  // Loading moves on with the frames; until they have passed, reading the request or unloading
  // throws.
  Frames(3);
  EXPECT_TRUE(done.IsDone());
  EXPECT_EQ(delayed.LoadedAsset(), engine::Load<engine::Template>("Tree"));
}

TEST_F(LateAssetsTest, WrongNamesAreReportedAndEmptyOnesAreNot) {
  EXPECT_EQ(Named("").Load(), nullptr);
  EXPECT_EQ(Named("").LoadAsync(), nullptr);
  EXPECT_EQ(Named("Tree", "Plant").Load(), nullptr);
  // The delayed asset is a temporary and gone after this line, so the request has to finish on its
  // own. A wrong path shows only then, as a null asset and an error.
  auto request = Named("Bush").LoadAsync();
  Frames(3);
  EXPECT_EQ(request->Asset(), nullptr);
  EXPECT_EQ(AssetBundleUtility::GetPlatformForAssetBundles("Toaster"), "");
  // Exactly three errors: the two empty paths above gave null without one.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Plant"), HasSubstr("Bush"), HasSubstr("Toaster")));
}

TEST_F(LateAssetsTest, ASpriteIsLetGoWhenItsLoaderSaysSo) {
  // The word is pasted into the JSON as the value of m_unloadOnDestroy. With "false" the sprite
  // goes as soon as the object is switched off, with "true" it outlasts that.
  for (std::string keeps : {"false", "true"}) {
    engine::GameObject& leaf =
        engine::Instantiate(TemplateOf(R"({"name": "Leaf", "SpriteRenderer": {}, "DelayedSpriteLoader": {
      "spriteReference": {"assetRelativePath": "UI/IconProfile", "assetTypeString": "Sprite"},
      "m_spriteRendererToLoadSpriteIn": ".", "m_unloadOnDestroy": )" +
                                       keeps + "}}"));
    // A reference to the renderer's own field, so the checks below see it change. A copy would
    // hold the sprite and hide the unloading.
    const auto& sprite = leaf.Get<engine::SpriteRenderer>()->sprite;
    EXPECT_NE(sprite, nullptr);
    leaf.SetActive(false);
    EXPECT_EQ(sprite != nullptr, keeps == "true");
    leaf.SetActive(true);
    EXPECT_NE(sprite, nullptr);
  }
}

TEST_F(LateAssetsTest, APlacedTemplateStandsRightOnItsPlace) {
  engine::GameObject& place = engine::Instantiate(
      TemplateOf(R"({"name": "Place", "position": [1, 2], "PrefabPlacement": {"m_prefab": "Tree"}})"));
  ASSERT_EQ(place.Children().size(), 1u);
  // Tree's own position has y = 4, but the placed copy stands at the place's y = 2: the template's
  // position must not be added.
  EXPECT_EQ(place.Children()[0]->transform.Position().y, 2);
  EXPECT_EQ(RootConstants::GetPath(typeid(engine::Template)), "Assets/Prefabs/");
}

TEST_F(LateAssetsTest, AFigureIsBuiltOfTextsAndPages) {
  const char* atlas = R"({"pages": ["a.png"], "sprites": {"body": {"page": 0, "rect": [0, 0, 100, 50],
    "offset": [0, 0], "size": [100, 50], "pivot": [0.5, 0.5], "border": [0, 0, 0, 0]}}})";
  const char* skeleton = R"({"scale": 1, "bones": {"body": {}}, "slots": {"body": {}}})";
  const SpineBuilder::Textures pages = {std::make_shared<engine::Texture>(128, 128)};
  // The body is 100 pixels wide, which at scale 1 makes one unit; the bounds are twice that.
  engine::GameObject* figure = SpineBuilder::CreateInstance(atlas, skeleton, pages);
  ASSERT_NE(figure, nullptr);
  EXPECT_NEAR(figure->Get<engine::SkeletonRenderer>()->Bounds().width, 2, 0.001)
      << "one unit, and room to move";

  // A missing page and an unreadable skeleton each give null and one error, never a half-built
  // figure.
  EXPECT_EQ(SpineBuilder::CreateInstance(atlas, skeleton, {}), nullptr);
  EXPECT_EQ(SpineBuilder::CreateInstance(atlas, "{", pages), nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("a.png is missing"), HasSubstr("SpineBuilder")));
}

}  // namespace
}  // namespace game
