/*
 * Checks tweens of position, scale, rotation, colour and plain values by running frames of fixed
 * length and comparing numbers after each stretch. The frames move the tweens on, and callbacks
 * given to OnEnd leave a word in a shared list, so that both the results and the order of endings
 * can be checked. Two small components stand in as targets that are reached through named fields
 * or through a pair of methods.
 */
#include "engine/animation/Tween.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Lamp : public Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    // AlphaTo looks for "color.a", so the lamp can be dimmed only under this name.
    f("color", color);
  }
  void OnFieldsChanged() override { ++changes; }
  Color color;
  int changes = 0;
};

// Overrides no Fields, so AlphaTo finds nothing to change here, while ScrollTo works through the
// two methods.
struct Scroller : Component {
  Vec2 NormalizedPosition() const { return position; }
  void SetNormalizedPosition(Vec2 to) { position = to; }
  Vec2 position{0.25f, 0};
};

class TweenTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    // The parent will stand at x = 10, so that world and local places differ: world 14 is local 4,
    // and X() gives the local one.
    object = &NewObject("ball", &NewObject("ground"));
    object->Parent()->transform.SetLocalPosition({10, 0});
  }
  // A frame is a quarter of a second, so that times come out even.
  static void Quarters(int count) { Frames(count, 0.25f); }
  float X() const { return object->transform.LocalPosition().x; }
  float Y() const { return object->transform.LocalPosition().y; }
  // Keeps only the pointer to the word, so the word must outlive the tween, as a literal does.
  std::function<void()> Say(const char* word) {
    return [this, word] { said.emplace_back(word); };
  }

  GameObject* object = nullptr;
  std::vector<std::string> said;
};

TEST_F(TweenTest, RunsFromWhereThingsStandWhenItsDelayIsOver) {
  Tween tween = MoveTo(*object, {14, kKeep}, 1).With(Ease::Linear).After(0.5f).OnEnd(Say("there"));
  // Moved while the delay still runs. The tween must start from here: on its way from local 2 to
  // local 4 it stands at 3 after half of its second.
  object->transform.SetLocalPosition({2, 7});
  Quarters(2);
  EXPECT_FLOAT_EQ(X(), 2);
  Quarters(2);
  EXPECT_FLOAT_EQ(X(), 3);
  EXPECT_TRUE(tween.IsRunning());
  object->transform.SetLocalPosition({X(), 8});
  Quarters(2);
  EXPECT_FLOAT_EQ(X(), 4);
  EXPECT_FLOAT_EQ(Y(), 8) << "an axis left alone can be moved by others";
  EXPECT_FALSE(tween.IsRunning());
  EXPECT_THAT(said, ElementsAre("there"));
}

TEST_F(TweenTest, TakesEasingsAndAuthoredCurves) {
  // InQuad squares the half to a quarter: 1 + (3 - 1) * 0.25 = 1.5.
  ScaleTo(*object, 3, 1).With(Ease::InQuad);
  Quarters(2);
  EXPECT_FLOAT_EQ(object->transform.LocalScale().x, 1.5f);
  // The curve reaches 1 at half time and falls back to 0.5, so the tween ends at 4 and not at 8.
  LocalMoveTo(*object, {8, 0}, 1).With(Curve({{0, 0}, {0.5f, 1}, {1, 0.5f}}));
  Quarters(2);
  EXPECT_FLOAT_EQ(X(), 8);
  Quarters(2);
  EXPECT_FLOAT_EQ(X(), 4);
}

TEST_F(TweenTest, MovesByOffsetsAddUp) {
  // All three change the same position, so each may only add its own share. The second starts when
  // the first is over and takes its 3 back.
  MoveBy(*object, {0, 3}, 1).With(Ease::OutCirc);
  MoveBy(*object, {0, -3}, 1).With(Ease::InCirc).After(1);
  LocalMoveBy(*object, {4, 0}, 2).With(Ease::Linear);
  Quarters(4);
  EXPECT_NEAR(Y(), 3, 1e-5f);
  EXPECT_NEAR(X(), 2, 1e-5f);
  Quarters(4);
  EXPECT_NEAR(Y(), 0, 1e-5f);
  EXPECT_NEAR(X(), 4, 1e-5f);
}

TEST_F(TweenTest, GoesBackAndForth) {
  Tween hover = LocalMoveBy(*object, {0, 1}, 0.5f).With(Ease::Linear).BackAndForth();
  for (float height : {0.5f, 1.0f, 0.5f, 0.0f, 0.5f, 1.0f}) {
    Quarters(1);
    EXPECT_NEAR(Y(), height, 1e-5f);
  }
  // With the 6 before, 6007 quarters have passed. Back and forth takes 4, which leaves 3 over: on
  // the way back, at half height.
  Quarters(4001);
  EXPECT_NEAR(Y(), 0.5f, 1e-3f) << "still exact after a long time";
  hover.Complete();
  EXPECT_NEAR(Y(), 1, 1e-3f);
  EXPECT_FALSE(hover.IsRunning());
}

TEST_F(TweenTest, EndsForATargetWithOrWithoutCompleting) {
  Lamp& lamp = object->Add<Lamp>();
  GameObject& other = NewObject("other");
  LocalMoveTo(*object, {8, 0}, 1).OnEnd(Say("moved"));
  AlphaTo(lamp, 0, 1).OnEnd(Say("dimmed"));
  ScaleTo(other, 0, 1).OnEnd(Say("other"));
  Quarters(1);
  // Stopping leaves the alpha where it is and drops the callback. Completing jumps to the goal and
  // calls back.
  StopTweens(lamp);
  CompleteTweens(*object);
  EXPECT_FLOAT_EQ(X(), 8);
  EXPECT_GT(lamp.color.a, 0);
  EXPECT_THAT(said, ElementsAre("moved"));

  ColorTo(lamp, {0, 0, 0}, 1);
  StopTweens(*object);
  Quarters(3);
  EXPECT_EQ(lamp.color.r, 1) << "an object's tweens include those of its components";
  EXPECT_THAT(said, ElementsAre("moved", "other"));
}

TEST_F(TweenTest, NeverCallsForWhatIsGone) {
  GameObject& owner = NewObject("owner");
  // The target lives on here. Only the owner given to OnEnd goes, and the callback with it.
  LocalMoveTo(*object, {8, 0}, 0.5f).OnEnd(Say("owner is gone"), &owner);
  GameObject& gone = NewObject("gone");
  Tween lost = ScaleTo(gone, 2, 0.5f).OnEnd(Say("target is gone"));
  DestroyNow(&gone);
  DestroyNow(&owner);
  lost.Complete();
  Quarters(6);
  EXPECT_THAT(said, ElementsAre());
}

TEST_F(TweenTest, JumpsPunchesAndShakesEndWhereTheyShould) {
  JumpTo(*object, {18, 0}, 2, 1, 1).With(Ease::Linear);
  Quarters(2);
  EXPECT_FLOAT_EQ(X(), 4);
  EXPECT_FLOAT_EQ(Y(), 2);
  Quarters(2);
  EXPECT_FLOAT_EQ(Y(), 0);

  PunchScale(*object, {0.3f, 0.3f}, 0.5f, 5);
  ShakePosition(*object, 1, {.strength = 1, .vibrations = 20, .randomness = 60});
  ShakeRotation(*object, 1, {.strength = 20, .randomness = 10, .fadeOut = false});
  float widest = 0, farthest = 0, steepest = 0;
  // The frames must outlast the longest effects, which take one second, since the checks below
  // expect rest. The extremes show that each effect gets near its strength without exceeding it,
  // such as a scale of 1 + 0.3.
  for (int i = 0; i < 70; ++i) {
    Frames(1);
    widest = std::max(widest, object->transform.LocalScale().x);
    farthest = std::max(farthest, (object->transform.LocalPosition() - Vec3{8, 0}).Length());
    steepest = std::max(steepest, std::abs(object->transform.LocalRotation()));
  }
  EXPECT_THAT(widest, testing::AllOf(testing::Gt(1.1f), testing::Le(1.3f)));
  EXPECT_THAT(farthest, testing::AllOf(testing::Gt(0.5f), testing::Le(1.0f)));
  EXPECT_THAT(steepest, testing::AllOf(testing::Gt(15.0f), testing::Le(20.0f)));
  EXPECT_NEAR(object->transform.LocalScale().x, 1, 1e-4f);
  EXPECT_NEAR(X(), 8, 1e-4f);
  EXPECT_NEAR(object->transform.LocalRotation(), 0, 1e-3f);

  object->transform.SetLocalRotation(170);
  // It is 20 degrees over the half turn, but 340 through 0, where the long way would be at half
  // time.
  RotateTo(*object, -170, 1).With(Ease::Linear);
  Quarters(2);
  EXPECT_NEAR(std::remainder(object->transform.LocalRotation(), 360.0f), -180, 1e-3f) << "the short way";
}

TEST_F(TweenTest, CountsAndSetsFields) {
  std::vector<int> counted;
  TweenValue(*object, 0, 4, 1, [&](int value) { counted.push_back(value); }).With(Ease::Linear);
  Lamp& lamp = object->Add<Lamp>();
  ColorTo(lamp, {0, 1, 1, 1}, 1).With(Ease::Linear);
  auto& scroller = object->Add<Scroller>();
  ScrollTo(scroller, {kKeep, 1}, 1).With(Ease::Linear);
  // The missing field is logged at once, yet the tween still runs to its end and calls back.
  AlphaTo(scroller, 1, 0.5f).OnEnd(Say("all the same"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Scroller) has no field \"color.a\"")));
  Quarters(2);
  EXPECT_FLOAT_EQ(lamp.color.r, 0.5f);
  EXPECT_EQ(scroller.position, (Vec2{0.25f, 0.5f}));
  EXPECT_EQ(lamp.changes, 2);
  EXPECT_THAT(said, ElementsAre("all the same"));
  Quarters(2);
  EXPECT_THAT(counted, ElementsAre(1, 2, 3, 4));
}

TEST_F(TweenTest, CallBacksMayStartAndStopTweens) {
  LocalMoveTo(*object, {1, 0}, 0.25f).OnEnd([this] {
    // This also ends the scaling, which was started later and has not changed anything yet, so the
    // scale stays 1. The new move begins with the next frame.
    StopTweens(*object);
    LocalMoveTo(*object, {5, 0}, 0.25f).OnEnd([] { throw std::runtime_error("broken"); });
  });
  Tween stopped = ScaleTo(*object, 4, 0.25f);
  Quarters(1);
  EXPECT_FLOAT_EQ(X(), 1);
  EXPECT_FLOAT_EQ(object->transform.LocalScale().x, 1);
  Quarters(1);
  EXPECT_FLOAT_EQ(X(), 5);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("broken")));
}

}  // namespace
}  // namespace engine
