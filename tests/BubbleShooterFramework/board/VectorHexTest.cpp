/*
 * Tests the arithmetic of hexagonal cells. At names a cell by column and row, and Axial by the
 * coordinates in which distances and turns are simple. The conversion depends on whether a row is
 * odd, so the tests use both kinds and also rows above the board.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/board/VectorHex.h"
#include "support/CapturedLog.h"

namespace shooter {
namespace {

constexpr VectorHex At(int column, int row) {
  return VectorHex::FromColumnRowCoordinates(column, row);
}
constexpr VectorHex Axial(int q, int r) {
  return VectorHex::FromAxialCoordinates(q, r);
}

TEST(VectorHexTest, ColumnsAndRowsComeBackAlsoAboveTheBoard) {
  for (int row = -3; row <= 3; ++row)
    for (int column = -2; column <= 2; ++column) {
      EXPECT_EQ(At(column, row).Col(), column) << row;
      EXPECT_EQ(At(column, row).Row(), row);
    }
  // An odd row is shifted right, also when negative: the column is 1 + (-1 - 1) / 2 = 0. Rounding
  // -1 / 2 towards zero would give 1.
  EXPECT_EQ(At(0, -1), Axial(1, -1));
  EXPECT_EQ(Axial(2, 3).ToString(), "VectorHex [Axial(2, 3), OddR(3, 3), Cube(2, -5, 3)]");
}

TEST(VectorHexTest, NeighboursGoCounterClockwiseFromTheRight) {
  EXPECT_THAT(At(4, 2).GetNeighbors(),
              testing::ElementsAre(At(5, 2), At(4, 1), At(3, 1), At(3, 2), At(3, 3), At(4, 3)));
  // From an odd row the upper neighbours are in columns 5 and 4, from an even one in 4 and 3.
  EXPECT_THAT(At(4, 3).GetNeighbors(),
              testing::ElementsAre(At(5, 3), At(5, 2), At(4, 2), At(3, 3), At(4, 4), At(5, 4)));
  for (VectorHex neighbor : At(4, 3).GetNeighbors()) EXPECT_TRUE(At(4, 3).IsNeighbor(neighbor));
  EXPECT_FALSE(At(4, 3).IsNeighbor(At(4, 3)));
  // One column and one row away, but on the side to which odd rows don't reach.
  EXPECT_FALSE(At(4, 3).IsNeighbor(At(3, 2)));
  // As a cube the step is (1, -5, 4), and its largest part is the distance.
  EXPECT_EQ(At(0, 0).Distance(At(3, 4)), 5);
}

TEST(VectorHexTest, RangeSweepsFromLeftToRight) {
  // Goes through q upwards, and for each q through r downwards.
  EXPECT_THAT(VectorHex::Zero.GetInRange(1),
              testing::ElementsAre(Axial(-1, 1), Axial(-1, 0), Axial(0, 1), Axial(0, 0), Axial(0, -1),
                                   Axial(1, 0), Axial(1, -1)));
  EXPECT_THAT(At(2, 2).GetInRange(0), testing::ElementsAre(At(2, 2)));
  EXPECT_THAT(At(2, 2).GetInRange(-1), testing::IsEmpty());
  std::vector<VectorHex> two = At(2, 2).GetInRange(2);
  // The centre, a ring of 6 and a ring of 12.
  EXPECT_EQ(two.size(), 19u);
  EXPECT_THAT(two, testing::Each(
                       testing::ResultOf([](VectorHex p) { return p.Distance(At(2, 2)); }, testing::Le(2))));
}

TEST(VectorHexTest, RotatesInSixthsEitherWay) {
  game::CapturedLog log;
  const VectorHex center = At(3, 3);
  // Each case starts at the right neighbour. Full turns drop out, so 7 sixths act like 1, and a
  // negative count turns the other way: -8 clockwise is 2 counter-clockwise.
  const struct {
    RotateDirection direction;
    int sixths;
    VectorHex expected;
  } cases[] = {
      {RotateDirection::CounterClockwise, 1, VectorHex::UpRight},
      {RotateDirection::CounterClockwise, 7, VectorHex::UpRight},
      {RotateDirection::CounterClockwise, -1, VectorHex::DownRight},
      {RotateDirection::Clockwise, 1, VectorHex::DownRight},
      {RotateDirection::Clockwise, -8, VectorHex::UpLeft},
      {RotateDirection::Clockwise, 6, VectorHex::Right},
      {RotateDirection::Unknown, 1, VectorHex::Right},
  };
  for (const auto& c : cases)
    EXPECT_EQ((center + VectorHex::Right).RotateAround(center, c.direction, c.sixths), center + c.expected)
        << static_cast<int>(c.direction) << " by " << c.sixths;
  // The unknown direction leaves the cell where it was and is the only case to log an error.
  EXPECT_THAT(log.lines, testing::ElementsAre("error: VectorHex: Pick a direction to rotate"));
  EXPECT_EQ(center.RotateAround(center, RotateDirection::Clockwise, 2), center);
}

}  // namespace
}  // namespace shooter
