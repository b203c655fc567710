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

TEST_F(PreviewsTest, ThePaintBucketIsAimedAtAStoneWithoutAnError) {
  Begin("shots: 9\nS = StoneBubble\nboard:\nr r r r r r r r r r r\n S S S S S S S S S S\n");
  Load(BubbleType::ColorClearBooster);
  CapturedLog log;
  Aim({0.2f, 4});
  EXPECT_EQ(Marked("ImpactLanding").size(), 1u);
  EXPECT_THAT(MarkedBubbles(), IsEmpty());
  EXPECT_THAT(log.lines, testing::Not(testing::Contains(testing::StartsWith("error"))));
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
