/*
 * Compares the aim's preview with what the shot then does. The parameterized test shoots each
 * special bubble off both walls and expects the popped cells to equal the marked ones. The others
 * cover the paint bucket, the boosters in the levels that teach them, and a preview that follows a
 * moving finger. Load must come after Begin, because it changes the queue of the open level, and
 * before Aim.
 */
#include "engine/files/Files.h"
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
    // Odd rows have ten cells and start two colours further on. Row 0 runs r g b r and row 1 runs
    // b r g b, so the b at the start of row 1 touches r and g above it.
    std::string text = "shots: 40\nqueue: r r r\nboard:\n";
    for (int row = 0; row < rows; ++row) {
      text += row % 2 ? " " : "";
      for (int col = 0; col < 11 - row % 2; ++col) text += {"rgb"[(col + 2 * (row % 2)) % 3], ' '};
      text += '\n';
    }
    return text;
  }
  // A normal bubble is in the queue already. The paint bucket has a call of its own, and the other
  // kinds are inserted into the queue, which must then be repositioned.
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
      // The added row has the index given by rows, and its width follows from that. After 9 rows
      // it is the odd row 9 with one dot and nine cells, ten in all; after 10 it is an even row of
      // eleven.
      Begin(text);
      Load(GetParam());
      // Off the wall, and into the cell beside it.
      const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
      const float height =
          shooter_->Board->GetWorldPosition(shooter::VectorHex::FromColumnRowCoordinates(0, rows)).y;
      // Points at a spot 5.3 to the side, level with the landing row, and then shortens the offset
      // so that the finger is 4 units from the spawn point.
      Aim(Vec2{static_cast<float>(side) * 5.3f, height - from.y}.Normalized() * 4);
      const Cells marked = MarkedBubbles();
      // Without this, a preview that marks nothing and a shot that pops nothing would agree.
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

TEST_F(PreviewsTest, APaintBucketIsShotOnlyAtWhatItCanPop) {
  for (const bool hitsABubble : {false, true}) {
    // Columns 4 to 6 are open, so an aim straight up meets no bubble, while the one that leans to
    // the right hits the reds there.
    Begin("shots: 9\nqueue: r r r\nboard:\ng r r r . . . r r r g\n");
    Load(BubbleType::ColorClearBooster);
    Aim(hitsABubble ? Vec2{2, 4} : Vec2{0, 4});
    driver_.Release();
    driver_.Frames(2);
    // The bucket stays active when it was let go at nothing, and is used up when it hit a bubble.
    EXPECT_NE(shooter_->IsPaintBucketBoosterActive(), hitsABubble);
    WaitForTurn();
  }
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
    // Ends the aim, so that the next lesson starts with the finger lifted.
    driver_.Release();
  }
}

TEST_F(PreviewsTest, FollowsTheAimAlongTheCeilingAndEndsAfterTheFirstBounce) {
  Begin("shots: 9\nqueue: r r\nboard:\nr . . . . . . . . . r\n");
  // Moves the finger without lifting it, so the same preview has to be updated and not built by a
  // new press.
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
  // An aim this flat would need more than one bounce, so no landing is marked.
  EXPECT_THAT(landingOf({4, 2}), IsEmpty());
  // Back at the earlier aim the same cell is marked, so the empty preview in between left nothing
  // behind.
  EXPECT_EQ(landingOf({-0.5f, 4}), left);
}

}  // namespace
}  // namespace game
