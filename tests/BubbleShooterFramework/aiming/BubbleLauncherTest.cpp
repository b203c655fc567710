/*
 * Tests the launcher from the aim to the end of the flight. Some tests ask GetTrajectory for a
 * path directly, others send touches, and a few pass Shoot a path made by hand. The fixture notes
 * thrown and landed bubbles in one list, so that a test can check their order and that nothing
 * else was shot. Bubbles turn and stop half a unit before walls and ceiling, which gives the
 * recurring 5 and 8.5.
 */
#include <cmath>

#include "BubbleShooterFramework/ShootingTest.h"
#include "BubbleShooterFramework/aiming/AimLine.h"
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/aiming/NormalAimLine.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"

namespace shooter {
namespace {

using engine::Vec2;
using enum BubbleColorMask;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

// Allows for the rounding that adds up over bounces and many short frames.
MATCHER_P(IsAt, place, "") {
  return Distance(arg, place) < 1e-3f;
}

// Flies on through the bubbles until it has had enough.
class Comet : public BaseBubble, public IDontLandOnBoard, public INotifyWhenShot {
 public:
  // Set by a test to end the flight early. While it is false, only the end of the path stops the
  // comet.
  bool isDone = false;
  int notified = 0, finished = 0;
  bool IsDone() const override { return isDone; }
  void FinishedTrajectory() override { ++finished; }
  void NotifyShot() override { ++notified; }
};
ENGINE_COMPONENT(Comet);

class BubbleLauncherTest : public ShootingTest {
 protected:
  void SetUp() override {
    ShootingTest::SetUp();
    launcher->BubbleThrownEvent.Add([this](IBubble* bubble) {
      happened.push_back({"thrown", bubble, nullptr});
    });
    launcher->BubbleLandedEvent.Add([this](IBubble* bubble, IBubble* hit) {
      happened.push_back({"landed", bubble, hit});
    });
  }

  // Aims from the origin, and checks on the way that the launcher's answer agrees with the path:
  // usable means at least two points.
  std::vector<Vec2> PathTowards(Vec2 direction, bool ignoreBubbles = false) const {
    TrajectoryData trajectory;
    const bool isUsable = launcher->GetTrajectory({}, direction, ignoreBubbles, trajectory);
    EXPECT_EQ(isUsable, trajectory.WayPoints.size() > 1);
    return trajectory.WayPoints;
  }
  void Shoot(Vec2 towards) {
    Press(ToScreen(towards));
    Release(ToScreen(towards));
  }

  struct Happening {
    std::string what;
    IBubble* bubble;
    IBubble* hit;
    // Compares bubbles by address, so an expected list names the very objects that flew and were
    // hit.
    bool operator==(const Happening&) const = default;
  };
  std::vector<Happening> happened;
};

TEST_F(BubbleLauncherTest, BouncesOffTheWallsUntilSomethingStopsIt) {
  EXPECT_THAT(PathTowards({0, 1}), ElementsAre(IsAt(Vec2(0, 0)), IsAt(Vec2(0, 8.5f))));
  EXPECT_THAT(PathTowards({1, 1}), ElementsAre(IsAt(Vec2(0, 0)), IsAt(Vec2(5, 5)), testing::_));

  // Column 5 of an even row is centred 5.5 from the board's left edge, which puts this bubble at x
  // = 0.
  const Vec2 bubble = board->GetWorldPosition(VectorHex::FromColumnRowCoordinates(5, 4));
  BaseBubble& hit = Put(5, 4);
  TrajectoryData straight;
  ASSERT_TRUE(launcher->GetTrajectory({bubble.x, 0}, {0, 1}, false, straight));
  EXPECT_EQ(straight.HitBubble, &hit);
  // Centres of two touching bubbles are one unit apart.
  EXPECT_THAT(straight.WayPoints.back(), IsAt(bubble - Vec2(0, 1)));
  // Set aside, bubbles don't keep it off.
  hit.Object().SetLayer(kSinkHoleLayer);
  ASSERT_TRUE(launcher->GetTrajectory({bubble.x, 0}, {0, 1}, false, straight));
  EXPECT_THAT(straight.WayPoints.back(), IsAt(bubble));
  // It squeezes past what it only grazes.
  hit.Object().SetLayer(kBoardLayer);
  // At 0.75 to the side the two circles would overlap, yet this counts as a graze. The trajectory
  // held a hit from the first call, so the null below also shows that it is reset.
  ASSERT_TRUE(launcher->GetTrajectory({bubble.x + 0.75f, 0}, {0, 1}, false, straight));
  EXPECT_EQ(straight.HitBubble, nullptr);
  ASSERT_TRUE(launcher->GetTrajectory({bubble.x, 0}, {0, 1}, true, straight));
  EXPECT_THAT(straight.WayPoints.back(), IsAt(Vec2(bubble.x, 8.5f)));
}

TEST_F(BubbleLauncherTest, RefusesWhatIsTooFlatOrTooLong) {
  const auto at = [](float degrees) {
    // The length of 3 shows that a direction needn't be normalised.
    return Vec2{std::cos(degrees * engine::kDegrees), std::sin(degrees * engine::kDegrees)} * 3;
  };
  // The limits themselves, 25 and 155 degrees, are still allowed.
  for (float degrees : {25.0f, 90.0f, 155.0f}) EXPECT_THAT(PathTowards(at(degrees)), SizeIs(testing::Gt(1)));
  for (float degrees : {24.9f, 155.1f, 0.0f, 180.0f, -90.0f})
    EXPECT_THAT(PathTowards(at(degrees)), SizeIs(0));
  EXPECT_THAT(PathTowards({}), SizeIs(0));

  // The first leg is half as wide as the others, so that bounces come at heights 5, 15, 25...
  At("Ceiling").transform.SetPosition({0, 80.9f});
  // The underside is at 79.9, so the shot stops at 79.4 after eight bounces at 5 to 75. With start
  // and end that makes ten points.
  EXPECT_THAT(PathTowards({1, 1}), SizeIs(10));
  // Ten units more let in a ninth bounce at 85. The eleventh point makes the path too long, and it
  // is refused as a whole.
  At("Ceiling").transform.SetPosition({0, 90.9f});
  EXPECT_THAT(PathTowards({1, 1}), SizeIs(0));
}

TEST_F(BubbleLauncherTest, ShootsWhereTheLineEndsAtAnyFrameRate) {
  BaseBubble& hit = Put(0, 1);
  for (float frame : {1 / 120.0f, 1 / 60.0f, 0.07f, 2.0f}) {
    SCOPED_TRACE(frame);
    happened.clear();
    queue->ClearQueue();
    Deal(3);
    // The shot turns at the left wall, at about (-5, 6.67), and meets the bubble shortly after,
    // hence three points.
    Press(ToScreen({-3, 4}));
    TrajectoryData expected;
    ASSERT_TRUE(launcher->GetTrajectory({}, {-3, 4}, false, expected));
    ASSERT_THAT(expected.WayPoints, SizeIs(3));
    IBubble* shot = queue->ActiveBubble();
    const engine::Transform& place = shot->GetGameObject().transform;

    // Sent without running a frame, so that the loop's first one, at the length under test,
    // handles the release.
    engine::Input::TouchUp(1, ToScreen({-3, 4}));
    float flown = 0;
    // The frame runs in the condition, so the body sees only frames after which the shot is still
    // flying. A long frame may end the flight before the body runs at all.
    for (Vec2 before; Frames(1, frame), launcher->IsShooting(); before = place.Position()) {
      // At full speed, also around the corner.
      flown += frame * launcher->ShootingSpeed();
      const float first = Distance(expected.WayPoints[0], expected.WayPoints[1]);
      const Vec2 from = flown < first ? expected.WayPoints[0] : expected.WayPoints[1];
      const Vec2 to = flown < first ? expected.WayPoints[1] : expected.WayPoints[2];
      const float along = flown < first ? flown : flown - first;
      // Past the last leg there is no point to compare with. The end is checked after the loop.
      if (along >= Distance(from, to)) continue;
      EXPECT_THAT(Vec2(place.Position()), IsAt(from + (to - from).Normalized() * along));
    }
    EXPECT_THAT(Vec2(place.Position()), IsAt(expected.WayPoints.back()));
    EXPECT_EQ(happened, (std::vector<Happening>{{"thrown", shot, nullptr}, {"landed", shot, &hit}}));
    EXPECT_EQ(launcher->LastBubbleShot(), shot);
    // Otherwise it would still stand at the end of the path that the next round takes.
    engine::Destroy(&shot->GetGameObject());
  }
}

TEST_F(BubbleLauncherTest, AFlickThatFitsIntoAFrameShootsWhereItEnds) {
  Deal(3);
  const engine::Transform& shot = queue->ActiveBubble()->GetGameObject().transform;
  // Down, move and up arrive with no frame between them. The press points right and the release
  // left, so a negative x shows that the release decides.
  engine::Input::TouchDown(1, ToScreen({3, 4}));
  engine::Input::TouchMove(1, ToScreen({-3, 4}));
  engine::Input::TouchUp(1, ToScreen({-3, 4}));
  Frames(5);
  EXPECT_TRUE(launcher->IsShooting());
  EXPECT_LT(shot.Position().x, 0);
}

TEST_F(BubbleLauncherTest, ShowsTheLineInTheFrameOfTheTouch) {
  Deal(3, {blue, red});
  const auto* line = launcher->GetAimLine()->Object().Get<NormalAimLine>();
  Press(ToScreen({-3, 4}));
  const Vec2 up = Vec2(-3, 4).Normalized();
  ASSERT_THAT(line->Points(), SizeIs(3));
  // The line starts 0.8 from the bubble's centre, not at it.
  EXPECT_THAT(line->Points()[0], IsAt(up * 0.8f));
  // The direction is (-0.6, 0.8), so the wall contact at x = -5 lies 5 / 0.6, or about 8.33, units
  // along it.
  EXPECT_THAT(line->Points()[1], IsAt(up * (5 / 0.6f)));
  // After the bounce the line shows no more than 2 units of the path.
  EXPECT_THAT(Distance(line->Points()[1], line->Points()[2]), testing::Le(2.001f));
  EXPECT_THAT(line->AimLineCircles(), testing::Not(testing::IsEmpty()));
  engine::Input::TouchMove(1, ToScreen({0, 4}));
  Frames(1);
  // Straight up, the line is drawn to the ceiling at 9, though the bubble itself stops at 8.5.
  EXPECT_THAT(line->Points(), ElementsAre(IsAt(Vec2(0, 0.8f)), IsAt(Vec2(0, 9))));
}

TEST_F(BubbleLauncherTest, AFingerThatIsBackOnTheSlingOrBelowKeepsTheShot) {
  Deal(3);
  const auto* line = launcher->GetAimLine()->Object().Get<NormalAimLine>();
  // One point is below, one nearly on the bubble and one about 0.86 away. The last has an angle
  // that would be allowed, so there it is the distance that calls the shot off.
  for (const Vec2 back : {Vec2{0, -4}, Vec2{0, 0.1f}, Vec2{0.5f, 0.7f}}) {
    Press(ToScreen({-3, 4}));
    EXPECT_THAT(line->Points(), SizeIs(3));
    engine::Input::TouchMove(1, ToScreen(back));
    Frames(1);
    EXPECT_THAT(line->Points(), SizeIs(0)) << back.y;
    Release(ToScreen(back));
    EXPECT_THAT(happened, SizeIs(0)) << back.y;
  }
}

TEST_F(BubbleLauncherTest, NeitherAThumbThatRestsNorASecondFingerTakesTheAim) {
  Deal(3);
  // Finger 1 rests on a place in the queue, finger 2 aims straight up, and finger 3 comes later
  // and points elsewhere. Only the release of finger 2 may shoot.
  const Vec2 basket = ToScreen(queue->GetPositionOfSpawnPoint(1)), target = ToScreen({0, 4});
  Press(basket, 1);
  Press(target, 2);
  Press(ToScreen({-3, 4}), 3);
  Release(target, 2);
  ASSERT_THAT(happened, SizeIs(1));
  while (launcher->IsShooting()) Frames(1);
  EXPECT_THAT(Vec2(happened[0].bubble->GetGameObject().transform.Position()), IsAt(Vec2(0, 8.5f)));
  Release(ToScreen({-3, 4}), 3);
  Release(ToScreen({-3, 4}), 1);
  EXPECT_THAT(happened, SizeIs(2)) << "it landed, and no other was shot";

  // The device takes a finger away while another rests.
  Press(basket, 1);
  Press(target, 2);
  engine::Input::TouchCancel(2);
  Frames(1);
  Release(basket, 1);
  // Gives the queue time to come to rest in case the release moved it, as a moving queue refuses
  // shots.
  Frames(60);
  Shoot({0, 4});
  EXPECT_TRUE(launcher->IsShooting());
}

TEST_F(BubbleLauncherTest, DoesNotShootWhileSomethingForbidsIt) {
  Deal(3);
  struct Case {
    const char* name;
    // Called with true to impose the obstacle and with false to lift it. Each is lifted before the
    // next, so that a refusal has a single cause.
    std::function<void(bool)> forbid;
  } cases[] = {
      {"no input", [&](bool on) { launcher->shootingEnabled = !on; }},
      {"locked", [](bool on) { InputLocker::SetAllowedInputs(InputLocker::kAll - on * InputLocker::SHOOT); }},
      {"in the background", [](bool on) { engine::World::Instance().Focus(!on); }},
      {"the queue moves", [&](bool on) { on ? void(queue->Swap()) : Frames(60); }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    each.forbid(true);
    Shoot({0, 4});
    EXPECT_FALSE(launcher->IsShooting());
    each.forbid(false);
  }
  // A press that began for something else.
  Press(ToScreen({0, 4}));
  // Set between press and release, this makes the launcher ignore the release.
  launcher->firstTouch = true;
  Release(ToScreen({0, 4}));
  EXPECT_THAT(happened, SizeIs(0));
  Shoot({0, 4});
  EXPECT_TRUE(launcher->IsShooting());
  // The first shot is still in the air, so the list keeps its one throw.
  Shoot({0, 4});
  EXPECT_THAT(happened, SizeIs(1));
}

TEST_F(BubbleLauncherTest, RefusesShotsWithoutEffect) {
  Deal(9);
  BaseBubble& item = Put(5, 0);
  item.SetBubbleType(BubbleType::ItemBubble);
  int kept = 0;
  launcher->ShotKeptEvent.Add([&] { ++kept; });
  // The first direction is about 27 degrees, steep enough for the general limit of 25 but refused
  // for this type of bubble. The second is about 50 and flies. The count stays at 1 because only
  // the refusal raises the event.
  for (const auto& [towards, isShot] : {std::pair(Vec2{1, 0.5f}, false), {Vec2{1, 1.2f}, true}}) {
    queue->ActiveBubble()->SetBubbleType(BubbleType::BounceSuper);
    Shoot(towards * 3);
    EXPECT_EQ(launcher->IsShooting(), isShot);
    EXPECT_EQ(kept, 1) << "or nobody is told why";
    Frames(90);
    queue->Reposition();
  }
  launcher->IsWasted = [](const TrajectoryData& path) {
    return !path.HitBubble || path.HitBubble->GetBubbleType() == BubbleType::ItemBubble;
  };
  for (const Vec2 towards : {Vec2{0, 4}, Vec2{2, 4}}) {
    Shoot(towards * 3);
    EXPECT_FALSE(launcher->IsShooting()) << "at what it can't use, and at nothing";
  }
  // Only the type changes. The same shot at the same bubble is now worth taking.
  item.SetBubbleType(BubbleType::NormalColored);
  Shoot({0, 4});
  EXPECT_TRUE(launcher->IsShooting());
}

TEST_F(BubbleLauncherTest, SomeShotsFlyThroughAllBubbles) {
  Deal(3);
  Put(5, 4);
  auto& comet = engine::NewObject<Comet>("Comet");
  // Repositioned after this, the queue has the comet as its active bubble, and the next touch
  // shoots it.
  queue->InsertBubbleInQueue(&comet);
  queue->Reposition();
  Shoot({0, 4});
  EXPECT_EQ(comet.notified, 1);
  while (launcher->IsShooting()) Frames(1);
  EXPECT_THAT(Vec2(comet.GetTransform().Position()), IsAt(Vec2(0, 8.5f)));
  EXPECT_EQ(comet.finished, 1);
  // Just the throw: a bubble that doesn't land on the board raises no landed event.
  EXPECT_THAT(happened, SizeIs(1));

  TrajectoryData path{{{0, 0}, {5, 5}, {0, 9}}, nullptr};
  // The path is over 13 units long, but a comet that is done ends its flight in the next frame and
  // still hears that it finished.
  comet.isDone = true;
  launcher->Shoot(&comet, path, 30);
  Frames(1);
  EXPECT_FALSE(launcher->IsShooting());
  EXPECT_EQ(comet.finished, 2);
}

TEST_F(BubbleLauncherTest, EndsEveryFlight) {
  Deal(3);
  IBubble* shot = queue->Dequeue();
  // Equal neighbouring points make legs of length zero at both ends. The flight must get over them
  // and end exactly at the last point.
  launcher->Shoot(shot, {{{0, 0}, {0, 0}, {0, 1}, {0, 1}}, nullptr}, 30);
  // Refused with an error while the first shot flies, and without disturbing it: one throw and one
  // landing follow.
  launcher->Shoot(shot, {}, 30);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Attempting to Shoot while we are already shooting.")));
  Frames(3);
  EXPECT_THAT(happened, SizeIs(2));
  EXPECT_EQ(Vec2(shot->GetGameObject().transform.Position()), Vec2(0, 1));
  // One that is gone before its end leaves the way free.
  shot = queue->Dequeue();
  // So slow that the bubble is destroyed well before the end at 9.
  launcher->Shoot(shot, {{{0, 0}, {0, 9}}, nullptr}, 1);
  engine::Destroy(&shot->GetGameObject());
  Frames(2);
  EXPECT_FALSE(launcher->IsShooting());
}

}  // namespace
}  // namespace shooter
