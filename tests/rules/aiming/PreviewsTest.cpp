#include "engine/machine/Files.h"
#include "rules/AimingTest.h"
#include "support/CapturedLog.h"

namespace game {
namespace {

using shooter::BubbleType;
using testing::IsEmpty;

class PreviewsTest : public AimingTest {
 protected:
  // No two neighbours have one colour, so a rainbow takes no more than it touches.
  static std::string Checkered(int rows) {
    std::string text = "shots: 40\nqueue: r r r\nboard:\n";
    for (int row = 0; row < rows; ++row) {
      text += row % 2 ? " " : "";
      for (int col = 0; col < 11 - row % 2; ++col) text += {"rgb"[(col + 2 * (row % 2)) % 3], ' '};
      text += '\n';
    }
    return text;
  }
  void Load(BubbleType type) {
    if (type == BubbleType::NormalColored) return;
    if (type == BubbleType::ColorClearBooster) {
      shooter_->ActivateColorClearBoosterBubble();
    } else {
      shooter_->GetBubbleQueue()->InsertBubbleInQueue(type);
      shooter_->GetBubbleQueue()->Reposition();
    }
    driver_.Wait(0.5);
  }
};

class EachPreviewTest : public PreviewsTest, public testing::WithParamInterface<BubbleType> {};

TEST_P(EachPreviewTest, MarksWhatTheShotTakesAtBothWallsOnOddAndEvenRows) {
  for (int rows : {9, 10})
    for (int side : {-1, 1}) {
      SCOPED_TRACE(testing::Message() << rows << " rows, side " << side);
      // Two bubbles in the row of the landing, for the zap that runs along it.
      std::string text = Checkered(rows) + (rows % 2 ? " . " : ". . ") + ". . . y p . . . .\n";
      Begin(text);
      Load(GetParam());
      // Off the wall, and into the cell beside it.
      const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
      const float height =
          shooter_->Board->GetWorldPosition(shooter::VectorHex::FromColumnRowCoordinates(0, rows)).y;
      Aim(Vec2{static_cast<float>(side) * 5.3f, height - from.y}.Normalized() * 4);
      const Cells marked = MarkedBubbles();
      EXPECT_THAT(marked, testing::Not(IsEmpty()));
      EXPECT_EQ(Shoot(), marked);
      EXPECT_THAT(Marked("Impact"), IsEmpty());
    }
}

INSTANTIATE_TEST_SUITE_P(Shots, EachPreviewTest,
                         testing::Values(BubbleType::RainbowBubble, BubbleType::SuperBubble,
                                         BubbleType::BounceSuper, BubbleType::NorthSuper, BubbleType::VSplit,
                                         BubbleType::HorizontalZapBubble, BubbleType::ColorClearBooster,
                                         BubbleType::VerticalZapBubble));

TEST_F(PreviewsTest, WhatIsPaidForStaysInTheSlingWhereItWouldClearNothing) {
  using enum BubbleType;
  const std::string full = "r r r r r r r r r r r\n", hole = "r . . . . . . . . . r\n";
  const std::string items = "S S S S S S S S S S S\n", shifted = " S S S S S S S S S S\n";
  const struct {
    const char* what;
    BubbleType shot;
    std::string board;
    bool isKept;
  } cases[] = {
      {"a flat edge", HorizontalZapBubble, full, true},
      {"a row in which something hangs", HorizontalZapBubble, full + " r . . . . . . . . .\n", false},
      {"a flat edge with a bomb", HorizontalZapBubble, "r r r r B B B r r r r\n", false},
      {"the bare ceiling", VerticalZapBubble, hole, true},
      {"an edge, upwards", VerticalZapBubble, full, false},
      {"the bare ceiling", RainbowBubble, hole, true},
      {"what nothing pops", RainbowBubble, full + shifted, true},
      {"the bare ceiling", SuperBubble, hole, true},
      {"the bare ceiling", NorthSuper, hole, true},
      {"the bare ceiling", VSplit, hole, true},
      {"the bare ceiling", BounceSuper, hole, true},
      {"what it reaches behind the first", SuperBubble, full + shifted, false},
      {"a board where it can do nothing", SuperBubble, full + shifted + items + shifted, false},
      {"a Pomble", ColorClearBooster, full + shifted, true},
      {"a stone", ColorClearBooster, full + " T T T T T T T T T T\n", true},
      {"a flower", ColorClearBooster, full + " F F F F F F F F F F\n", true},
      {"sludge", ColorClearBooster, full + " W W W W W W W W W W\n", true},
      {"a flower beside a rainbow", ColorClearBooster, full + " F F F F N F F F F F\n", false},
      {"an edge behind foam", HorizontalZapBubble, full + " . . . . . O . . . .\n", false},
  };
  CapturedLog log;
  for (const auto& [what, shot, board, isKept] : cases) {
    SCOPED_TRACE(engine::EnumName(shot) + " at " + what);
    Begin("shots: 9\nB = BombBubble\nS = ItemBubble\nT = StoneBubble\nF = FloatingFlower\n"
          "W = SwampSludgeBubble\nN = RainbowBubble\nO = FoamBubble\nboard:\n" + board);
    Load(shot);
    Aim({0.2f, 4});
    EXPECT_EQ(Marked("Impact").empty(), isKept);
    driver_.Release();
    driver_.Frames(2);
    EXPECT_EQ(shooter_->BoosterOrSuperIsActiveInLauncher(), isKept);
    driver_.Wait(1);
  }
  EXPECT_THAT(log.lines, testing::Not(testing::Contains(testing::StartsWith("error"))));
}

TEST_F(PreviewsTest, ABoosterClearsSomethingInTheLevelThatTeachesIt) {
  const std::pair<BoosterType, int> lessons[] = {{BoosterType::RainbowBubble, 10},
                                                 {BoosterType::HorizontalZap, 15},
                                                 {BoosterType::VerticalZap, 20},
                                                 {BoosterType::ColorClear, 24}};
  for (const auto& [booster, level] : lessons) {
    Begin(*engine::Files::ReadText("Data/Levels/0/level_" + std::to_string(level) + ".txt"));
    ASSERT_TRUE(shooter_->ActivateBoosterBubble(booster));
    driver_.Wait(0.5);
    Aim({0.01f, 4});
    EXPECT_THAT(MarkedBubbles(), testing::Not(IsEmpty())) << engine::EnumName(booster);
    driver_.Release();
  }
}

TEST_F(PreviewsTest, BombsThatTheShotSetsOffAreMarkedWithAllThatTheyTake) {
  const std::pair<std::string, std::size_t> boards[] = {
      {"r g r g r B r g r g b\n", 3},
      // One bomb sets off the next, and the third is too far away.
      {"r g r g r g r g r g b\n g r g r B r B r g r\nr g r g r B r g r g r\n", 8},
      // The shot makes a match, too.
      {"r g r g r g b g r g r\n g r g r g b r g r g\nr g r g r B b g r g r\n", 6},
  };
  for (const auto& [board, count] : boards) {
    SCOPED_TRACE(board);
    Begin("shots: 9\nqueue: b b\nB = BombBubble\nboard:\n" + board);
    Aim({0.2f, 4});
    Cells marked = MarkedBubbles();
    for (const std::string& landing : Marked("ImpactEmpty")) EXPECT_EQ(marked.erase(landing), 1u);
    EXPECT_EQ(marked.size(), count);
    EXPECT_EQ(Shoot(), marked);
  }
}

// Or the line would jump under a finger that keeps still.
TEST_F(PreviewsTest, AimingBeginsWhenEveryBubbleHasReachedItsCell) {
  Begin(R"(shots: 9
queue: b b b b
P = r + LillyPadBubble LillyPadOrientation=right
Q = g + LillyPadBubbleDummy LillyPadOrientation=left
E = g + BubbleSpawnerBubble direction=2
board:
r g r g r g r g r g r
 . . . P Q . . E . .
)");
  for (int turn = 0; turn < 3; ++turn) {
    Aim({-3, 4});
    Shoot();
    for (const shooter::IBubble* bubble : shooter_->Board->Cells())
      EXPECT_LT(Distance(Vec2(bubble->GetGameObject().transform.Position()),
                         shooter_->Board->GetWorldPosition(bubble->Position())),
                0.01f)
          << turn << ": " << engine::EnumName(bubble->GetBubbleType());
  }
}

TEST_F(PreviewsTest, FollowsTheAimAlongTheCeilingAndEndsAfterTheFirstBounce) {
  Begin("shots: 9\nqueue: r r\nboard:\nr . . . . . . . . . r\n");
  const auto landingOf = [&](Vec2 direction) {
    const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
    driver_.Move(engine::Camera::Main()->WorldToScreen(from + direction));
    driver_.Frames(2);
    return Marked("Impact");
  };
  Aim({0, 4});
  const Cells left = landingOf({-0.5f, 4});
  EXPECT_EQ(left.size(), 1u);
  EXPECT_NE(landingOf({0.5f, 4}), left);
  EXPECT_THAT(landingOf({4, 2}), IsEmpty());
  EXPECT_EQ(landingOf({-0.5f, 4}), left);
}

}  // namespace
}  // namespace game
