/*
 * Builds small object trees from JSON and drives parts of screens directly: a container by state
 * changes, row pools by borrowing and returning, a loading indicator by timed waits. The last test
 * renders a tutorial screen and compares its pixels. Rows live in the test's world and not inside
 * a pool, so one can be destroyed while a pool still knows it.
 */
#include "engine/animation/Animator.h"
#include "engine/app/Driver.h"
#include "engine/resources/Asset.h"
#include "support/WorldTest.h"
#include "ui/screens/BasicContainer.h"
#include "ui/screens/LoadingIndicator.h"
#include "ui/screens/PoolHelper.h"

namespace game {
namespace {

using ScreenPartsTest = WorldTest;

engine::GameObject& Make(const char* json) {
  return engine::Instantiate(engine::BuildTemplate(engine::Json::Parse(json), "test"));
}

TEST_F(ScreenPartsTest, AScreenSwitchesWhatBelongsToItAndStaysUnderAnOverlay) {
  engine::GameObject& root = Make(R"({"name": "Pane", "children": [
    {"name": "Screen", "Animator": {"controller": "Social/Rankings/View"}, "CanvasGroup": {}, "children": [{"name": "Body"}]},
    {"name": "Sliding", "Animator": {"controller": "Social/Rankings/View"}, "CanvasGroup": {}, "children": [{"name": "Body"}]},
    {"name": "Wanted", "active": false}, {"name": "Unwanted"}]})");
  struct Screen : BasicContainer {
    using BasicContainer::hideObjects, BasicContainer::showObjects;
  };
  auto& screen = root.Find("Screen")->Add<Screen>();
  screen.showObjects = {root.Find("Wanted")};
  // Sliding has an Animator and Unwanted has none, and they are hidden differently: the first
  // stays active with "Show" set to false, the second is switched off.
  screen.hideObjects = {root.Find("Sliding"), root.Find("Unwanted")};
  const auto animator = [&](const char* name) { return root.Find(name)->Get<engine::Animator>(); };
  animator("Sliding")->SetBool("Show", true);

  screen.OnGameStateChange({&screen, false});
  EXPECT_TRUE(root.Find("Wanted")->IsActive() && root.Find("Sliding")->IsActive());
  EXPECT_FALSE(root.Find("Unwanted")->IsActive() || animator("Sliding")->GetBool("Show"));
  // With the popup flag, a state without a screen leaves this one showing; without the flag it
  // hides it.
  screen.OnGameStateChange({nullptr, true});
  EXPECT_TRUE(animator("Screen")->GetBool("Show"));
  screen.OnGameStateChange({nullptr, false});
  EXPECT_FALSE(animator("Screen")->GetBool("Show"));
}

TEST_F(ScreenPartsTest, PooledRowsComeBackUnlessTheyWereDestroyed) {
  const auto prefab =
      engine::BuildTemplate(engine::Json::Parse(R"({"name": "Row", "Animator": {}})"), "test");
  engine::GameObject& list = Make(R"({"name": "List"})");
  PoolHelper<engine::Animator> pool, other;
  const engine::Ref first(&pool.GetEntry(*prefab, list)), second(&pool.GetEntry(*prefab, list));

  pool.ReturnEntry(*first);
  EXPECT_FALSE(first->Object().IsActive());
  // A row given back to one pool is handed out by another of the same type, so the two share their
  // store.
  EXPECT_EQ(first, &other.GetEntry(*prefab, list));
  EXPECT_TRUE(first->Object().IsActive());

  // Both rows are given back before one is destroyed, so a dead row is among the free ones and
  // GetEntry() has to pass over it.
  pool.DisableAllEntries();
  engine::DestroyNow(&second->Object());
  EXPECT_EQ(first, &pool.GetEntry(*prefab, list));
  pool.ClearPool();
  engine::World::Instance().Frame(0);
  EXPECT_TRUE(list.Children().empty());
}

TEST_F(ScreenPartsTest, TheLoadingIndicatorLingersWithoutBlockingAndAShowCancelsItsEnd) {
  engine::Driver play;
  auto& indicator = *engine::Instantiate(engine::Load<engine::Template>("Social/Windows/LoadingPopup"))
                         .Get<LoadingIndicator>();
  indicator.Setup(true);
  indicator.Setup(false);
  play.Wait(2.9);
  EXPECT_TRUE(play.IsShown("Spinner"));
  EXPECT_FALSE(play.IsShown("Shield"));
  // This comes 2.9 s into a linger that is over by 3.1 s. If the pending end survived the call,
  // the spinner would vanish during the next wait.
  indicator.Setup(true);
  play.Wait(4);
  EXPECT_TRUE(play.IsShown("Spinner") && play.IsShown("Shield"));
  indicator.Setup(false);
  play.Wait(3.1);
  EXPECT_FALSE(play.IsShown("Spinner"));
}

TEST_F(ScreenPartsTest, TheScrimAroundASpotlightIsOfOneColour) {
  for (const engine::Vec2 screen : {engine::Vec2{480, 640}, {1080, 1920}, {1170, 2532}}) {
    engine::Driver play(screen);
    Make(R"({"name": "Screen", "Canvas": {}, "children": [{"template": "Tutorials/Spotlight"}]})");
    const engine::Image picture = play.Picture();
    // The leftmost column runs down the whole picture, so a gap or an overlap between pieces of
    // the scrim would show as a row of another colour.
    for (int y = 0; y < picture.height; ++y)
      ASSERT_EQ(picture.At(0, y), picture.At(0, 0)) << picture.width << " wide, row " << y;
  }
}

}  // namespace
}  // namespace game
