/*
 * Shows small layouts written as JSON on a test screen and checks helpers that depend on screen
 * size, visibility, time or taps. A test builds its layout with Show, fetches components by object
 * name, changes something and reads the result, after some frames where the effect takes time. The
 * global device is changed by the link test, which also puts it back.
 */
#include "engine/device/Device.h"
#include "foundation/objects/ByModelUtility.h"
#include "foundation/objects/RendererExtensions.h"
#include "support/ScreenTest.h"
#include "support/TestResources.h"
#include "ui/meters/UIImageFillMeter.h"

namespace game {
namespace {

using engine::ImageView;

class ScreenHelpersTest : public ScreenTest {};

TEST_F(ScreenHelpersTest, TallScreensNeedAdjustment) {
  EXPECT_FALSE(ByModelUtility::IsDeviceNeedsAdjustment());
  // 1944 / 1080 is 1.8, slightly taller than 16:9, which is about 1.78.
  engine::Screen::Resize({1080, 1944});
  EXPECT_TRUE(ByModelUtility::IsDeviceNeedsAdjustment());
}

TEST_F(ScreenHelpersTest, TellsWhetherARectangleIsOnTheScreen) {
  Show(R"({"name": "Row", "Rect": {"anchor": "center", "size": [200, 100]}})");
  auto& row = The<engine::RectTransform>("Row");
  // The offsets fit a screen of 1080 by 1920 measured from its centre. At x = 500 the row spans
  // 400 to 600 and crosses the edge at 540; at 640 it starts exactly at 540, and touching the edge
  // does not count as visible.
  struct {
    engine::Vec2 offset;
    bool any, all;
  } cases[] = {
      {{0, 0}, true, true}, {{500, 0}, true, false}, {{640, 0}, false, false}, {{0, -960}, true, false}};
  for (const auto& each : cases) {
    row.SetAnchoredPosition(each.offset);
    EXPECT_EQ(IsVisibleFrom(row), each.any) << each.offset.x;
    EXPECT_EQ(IsFullyVisibleFrom(row), each.all) << each.offset.x;
  }
  row.Object().SetParent(nullptr, false);
  EXPECT_FALSE(IsVisibleFrom(row)) << "outside a canvas";
}

TEST_F(ScreenHelpersTest, AFillMeterTakesTheSameTimeForEveryWay) {
  Show(R"({"name": "Bar", "Image": {}, "UIImageFillMeter": {"m_image": "."}})");
  auto& meter = The<UIImageFillMeter>("Bar");
  auto& image = The<ImageView>("Bar");
  meter.SetInitialValue(0);
  // Both ways take half a second whatever their length. After 0.25 seconds the bar is halfway, at
  // 0.5 and then at 0.8; after 0.625 it rests exactly on the target without overshooting.
  for (float target : {1.0f, 0.6f}) {
    float start = image.FillAmount();
    meter.SetFillAmount(target);
    Frames(2, 0.125f);
    EXPECT_NEAR(image.FillAmount(), (start + target) / 2, 1e-4f);
    Frames(3, 0.125f);
    EXPECT_EQ(image.FillAmount(), target);
  }
  // An initial value is shown at once, with no frame in between.
  meter.SetInitialValue(0.2f);
  EXPECT_EQ(image.FillAmount(), 0.2f);
}

TEST_F(ScreenHelpersTest, APrefabLoaderHasItsCopyOnlyWhileItIsOn) {
  TestResources resources;
  resources.Write("Card.template.json", R"({"name": "Card"})");
  Show(
      R"({"name": "Slot", "scale": 2, "UIPrefabLoader": {"targetRect": "Slot", "prefabPathToInstantiate": "Card"}},
          {"name": "Lost", "UIPrefabLoader": {"prefabPathToInstantiate": "nowhere"}})");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("UIPrefabLoader: There is no template nowhere"));
  engine::GameObject& slot = At("Slot");
  // The second round proves that switching the slot on again makes a new copy straight away,
  // whereas the removal is checked after a frame.
  for (int i = 0; i < 2; ++i) {
    ASSERT_EQ(slot.Children().size(), 1u);
    // The slot is scaled by 2, but the copy keeps its own scale of 1 relative to it.
    EXPECT_EQ(slot.Children()[0]->transform.LocalScale(), engine::Vec2(1, 1));
    slot.SetActive(false);
    Frames(1);
    EXPECT_TRUE(slot.Children().empty());
    slot.SetActive(true);
  }
}

TEST_F(ScreenHelpersTest, ALinkButtonOpensItsAddress) {
  std::vector<std::string> opened;
  engine::Device::Instance().openUrl = [&](const std::string& url) { opened.push_back(url); };
  // The second button has no address, so tapping it must open nothing. Its offset of 300 keeps the
  // two areas, each 100 high, apart.
  Show(R"({"name": "Link", "Rect": {"size": [200, 100]}, "HitArea": {}, "Button": {},
           "ClickToUri": {"m_uriToOpen": "https://example.com"}},
          {"name": "Empty", "Rect": {"offset": [0, 300], "size": [200, 100]}, "HitArea": {}, "Button": {}, "ClickToUri": {}})");
  Tap("Link");
  Tap("Empty");
  EXPECT_THAT(opened, testing::ElementsAre("https://example.com"));
  // The handler refers to the local list, so it must not stay in the global device after the test.
  engine::Device::Instance() = {};
}

}  // namespace
}  // namespace game
