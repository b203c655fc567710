/*
 * Builds small objects from JSON descriptions, lets frames pass, and compares what the widget
 * components did to font size, rotation, scale, drawing order or interactivity. Show puts the
 * objects into the scene, At and The fetch one by its name, and Frames moves time on so that
 * components get their updates. Where a component lacks what it needs, the errors are taken with
 * TakeErrors and matched in order. The bounds in the checks follow from the sizes, speeds and
 * frame counts given in the same case.
 */
#include "engine/canvas/Text.h"
#include "engine/render/SpriteRenderer.h"
#include "support/ScreenTest.h"
#include "ui/menus/LoadingBubbles.h"
#include "ui/motion/Rotate.h"
#include "ui/motion/SpriteAnimationController.h"
#include "ui/texts/DynamicTextScaleExtentions.h"
#include "ui/widgets/BigSmallScaler.h"
#include "ui/widgets/ButtonLocker.h"
#include "ui/widgets/SetSortingLayer.h"

namespace game {
namespace {

using engine::RectTransform;
using engine::Text;
using testing::ElementsAre;
using testing::HasSubstr;

class WidgetsTest : public ScreenTest {};

TEST_F(WidgetsTest, ATextKeepsTheSizeThatFitsUntilItIsFittedAgain) {
  Show(
      R"({"name": "Label", "Rect": {"size": [200, 60]}, "Text": {"size": 50, "text": "Hi", "wrap": false}})");
  auto& text = The<Text>("Label");
  // At size 50 the long text is wider than the 200 units of its box and may not wrap, so the fit
  // has to bring it below 30, and to a whole number.
  DynamicTextScaleExtentions::UpdateText(&text, "A much longer text");
  Frames(2);
  float small = text.FontSize();
  EXPECT_LT(small, 30);
  EXPECT_EQ(small, std::round(small));
  // A plain SetText does not fit again: the short text stays at the small size until
  // UpdateTextScale is called.
  text.SetText("Hi");
  Frames(2);
  EXPECT_EQ(text.FontSize(), small);
  DynamicTextScaleExtentions::UpdateTextScale(&text);
  Frames(2);
  EXPECT_GT(text.FontSize(), 40) << "it grows again";
  // A null text has to be put up with. There is nothing to compare, the call just has to return.
  DynamicTextScaleExtentions::UpdateText(nullptr, "nobody");
}

TEST_F(WidgetsTest, AThrottledTextIsFittedEverySoOften) {
  Show(
      R"({"name": "Often", "Rect": {"size": [200, 60]}, "Text": {"size": 50, "wrap": false}, "DynamicTextThrottler": {"m_updateFrequency": 0.5}},
          {"name": "Once", "Rect": {"size": [200, 60]}, "Text": {"size": 50, "wrap": false}, "DynamicTextThrottler": {}})");
  Frames(3);
  for (const char* name : {"Often", "Once"}) The<Text>(name).SetText("A much longer text");
  // The first look falls before the next half-second fit is due, the second one, 15 frames later,
  // after it.
  Frames(20);
  EXPECT_GT(The<Text>("Often").FontSize(), 40);
  Frames(15);
  EXPECT_LT(The<Text>("Often").FontSize(), 30);
  Frames(60);
  // Without an update frequency the new text is still unfitted after 95 frames.
  EXPECT_GT(The<Text>("Once").FontSize(), 40);
}

TEST_F(WidgetsTest, ThingsTurnLikeWheelsAndSpinLikeCoins) {
  Show(
      R"({"name": "Wheel", "rotation": 10, "Rotate": {}}, {"name": "Coin", "scale": 2, "Rotate": {"m_rotationAxis": "Y", "m_degreesPerSecond": 90}})");
  Frames(1, 0.25f);
  // From 10 to 100 degrees in a quarter of a second: without settings it turns at 360 degrees a
  // second.
  EXPECT_NEAR(At("Wheel").transform.LocalRotation(), 100, 0.01f);
  Frames(3, 0.25f);
  // After four quarter seconds at 90 degrees a second the coin stands edge-on. A turn about Y
  // shows as a narrower x scale, 2 * cos(90) = 0, while y keeps its 2.
  EXPECT_NEAR(At("Coin").transform.LocalScale().x, 0, 0.01f);
  EXPECT_EQ(At("Coin").transform.LocalScale().y, 2);
}

TEST_F(WidgetsTest, AGroupOfRenderersMovesOverOthersTogether) {
  engine::GameObject& group = engine::Instantiate(TemplateOf(
      R"({"name": "Group", "SortingOrder": {}, "SetSortingLayer": {}, "SpriteRenderer": {"sortingOrder": 3},
                     "children": [{"name": "Part", "SpriteRenderer": {"sortingOrder": -1}}]})"));
  auto orders = [&] {
    std::vector<int> found;
    for (auto* renderer : group.GetAllInChildren<engine::Renderer>())
      found.push_back(renderer->SortingOrder());
    return found;
  };
  group.Get<SortingOrder>()->SetSortingOrder(2);
  // Order 2 lifts both renderers by 100, so 3 becomes 103 and -1 becomes 99, and their order among
  // themselves stays.
  EXPECT_THAT(orders(), ElementsAre(103, 99));
  group.Get<SortingOrder>()->SetSortingOrder(0);
  // Going back to 0 gives the renderers' own orders again, so the lift is not added to what an
  // earlier call left.
  EXPECT_THAT(orders(), ElementsAre(3, -1));
  group.Get<SetSortingLayer>()->SetLayer("OnTop");
  for (auto* renderer : group.GetAllInChildren<engine::Renderer>())
    EXPECT_EQ(renderer->GetSortingLayer().Name(), "OnTop");
}

TEST_F(WidgetsTest, AWidgetGrowsAndComesBackFromWhereverItIs) {
  Show(R"({"name": "Heart", "scale": 2, "BigSmallScaler": {}})");
  auto& scaler = The<BigSmallScaler>("Heart");
  auto scale = [] { return At("Heart").transform.LocalScale().x; };
  scaler.Big();
  Frames(10);
  EXPECT_GT(scale(), 2.5f);
  // Turns back in the middle of the growth. The end must be exactly the 2 it started with, not a
  // scale of 1 and not the size it had when interrupted.
  scaler.Small();
  Frames(30);
  EXPECT_EQ(scale(), 2);
  scaler.Big();
  Frames(30);
  // Big is relative to the object's own scale, here from 2 to 3.
  EXPECT_EQ(scale(), 3);
}

TEST_F(WidgetsTest, AButtonOpensWhenTheLastLockIsGone) {
  Show(
      R"({"name": "Play", "HitArea": {}, "Button": {}, "ButtonLocker": {"m_button": "."}}, {"name": "Lost", "ButtonLocker": {}})");
  auto& locker = The<ButtonLocker>("Play");
  auto& button = The<engine::Button>("Play");
  locker.AddLock("tutorial");
  locker.AddLock("purchase");
  // The same lock twice counts once, so a single RemoveLock frees it.
  locker.AddLock("purchase");
  locker.AddLock("");
  locker.RemoveLock("purchase");
  EXPECT_TRUE(locker.HasLock("tutorial"));
  EXPECT_FALSE(button.IsInteractable());
  locker.RemoveLock("tutorial");
  EXPECT_TRUE(button.IsInteractable());
  // The locker without a button reports it once a frame has passed, and only that one error may
  // come up.
  Frames(1);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("null m_button")));
}

TEST_F(WidgetsTest, ALoadingIndicatorSaysWhenItCantBeShown) {
  Show(R"({"name": "Lost", "LoadingBubbles": {}})");
  auto& loading = The<LoadingBubbles>("Lost");
  loading.SetIsOn(true);
  EXPECT_FALSE(loading.IsOn());
  // Both the setting and the asking report the missing animator, two errors for each call, in the
  // order of the calls.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("null m_animator"), HasSubstr("Unable to set"),
                                        HasSubstr("null m_animator"), HasSubstr("Unable to get")));
}

TEST_F(WidgetsTest, RowsAndLabelsFitTheirWidth) {
  const std::string child = R"({"name": "Child", "Rect": {"size": [100, 10]}})";
  Show(
      R"({"name": "Row", "HorizontalLayout": {"padding": [10, 0, 10, 0], "spacing": 5}, "ManualContentSizeFitter": {},
           "Rect": {"size": [1, 40]}, "children": [)" +
      child + R"(, {"name": "Wide", "scale": 2, "Rect": {"size": [50, 10]}},
           {"name": "Off", "active": false, "Rect": {"size": [500, 10]}}]},
          {"name": "Small", "Rect": {"size": [100, 10]}, "ScaleToPreferredWidth": {"m_preferredWidth": 200}},
          {"name": "Fits", "Rect": {"size": [200, 10]}, "ScaleToPreferredWidth": {"m_preferredWidth": 180}})");
  Frames(1);
  // Padding 10 + 10, spacing 5, the child's 100 and the wide one's 50 * 2 make 225. The inactive
  // child takes no room, and the height is left alone.
  EXPECT_EQ(RectTransform::Of(At("Row")).Size(), engine::Vec2(225, 40));
  // 200 / 100 would be twice the size, but the growth stops at 1.2. Shrinking to 180 / 200 = 0.9
  // goes through as it is.
  EXPECT_FLOAT_EQ(At("Small").transform.LocalScale().x, 1.2f);
  EXPECT_FLOAT_EQ(At("Fits").transform.LocalScale().x, 0.9f);
}

TEST_F(WidgetsTest, AnimatedObjectsAreFoundByName) {
  Show(
      R"({"name": "Frog", "active": false}, {"name": "Stage", "SpriteAnimationController": {"animationList": [
      {"name": "jump", "image": "Frog"}, {"name": "jump", "image": "Stage"}]}})");
  auto& stage = The<SpriteAnimationController>("Stage");
  // The first of two entries with one name wins, and its object is found although it is inactive.
  EXPECT_EQ(stage.GetAnimation("jump")->Name(), "Frog");
  EXPECT_FALSE(stage.GetAnimation("sing"));
}

}  // namespace
}  // namespace game
