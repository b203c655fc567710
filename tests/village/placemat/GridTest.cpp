/*
 * Pins down the geometry of the mat: the search for a vacant tile, the conversion between tiles
 * and positions, and the tiles along a line. Positions outside the grid are included, since the
 * results must stay within it.
 */
#include <climits>

#include "support/WorldTest.h"
#include "village/placemat/LineOverlapCheck.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

// GoogleTest finds this by argument-dependent lookup, so it stands outside the unnamed namespace.
void PrintTo(int2 tile, std::ostream* out) {
  *out << tile.ToString();
}

namespace {

using GridTest = WorldTest;
constexpr int2 kGrid{40, 28};

TEST_F(GridTest, TheNearestVacantTileIsFoundInASpiral) {
  TileSet blocked;
  // Blocking each result makes the next call reveal the spiral's next tile: one step in +x, one in
  // +y, two in -x, two in -y, then three in +x.
  for (int2 expected : {int2{5, 5}, {6, 5}, {6, 6}, {5, 6}, {4, 6}, {4, 5}, {4, 4}, {5, 4}, {6, 4}, {7, 4}}) {
    EXPECT_EQ(BasePlacematGrid::GetNearestVacantTilePosition({5, 5}, 1, kGrid, blocked), expected);
    blocked.Add({expected});
  }
}

TEST_F(GridTest, TheSpiralStartsWithinTheGridAndGivesUpBeforeItsFarEdges) {
  TileSet blocked;
  blocked.Add({{INT_MAX, INT_MIN}, 4});
  // The start is clamped to the last column, 39, and the first row, 0, without overflowing.
  EXPECT_EQ(BasePlacematGrid::GetNearestVacantTilePosition({INT_MAX, INT_MIN}, 2, kGrid, blocked),
            int2(39, 0));
  // Blocks columns 8 to 32 over the full height. The nearest free columns, 7 and 33, are 13 tiles
  // from the start, and the search ends before it reaches them.
  blocked.Add({{8, 0}, {25, 28}});
  EXPECT_EQ(BasePlacematGrid::GetNearestVacantTilePosition({20, 14}, 1, kGrid, blocked), std::nullopt);
}

TEST_F(GridTest, EveryTileIsFoundAgainUnderItsCentreHoweverTheMatIsScaled) {
  auto& mat = *engine::Instantiate(TemplateOf(R"({"name": "Mat", "scale": 0.0052, "position": [3, -1],
      "PlacematViewModel": {"m_gridUnitSize": [50, 50], "m_npcsParent": "."}})"))
                   .Get<PlacematViewModel>();
  for (int2 size : {2, 3})
    for (int2 tile; tile.y <= kGrid.y - size.y; tile = tile + 1)
      EXPECT_EQ(mat.GetTilePosition(mat.GetWorldCenterPosition(tile, size), size), tile);
  // A size of 3 leaves 40 - 3 = 37 as the last column.
  EXPECT_EQ(mat.GetTilePositionFromLocalPosition({1e12f, -1e12f}, 3), int2(37, 0));
  // Column 39 is pulled back to 38 to fit a size of 2. The centre is (38 + 1) * 50 = 1950 from the
  // left edge, less half the width of 2000, which gives 950.
  EXPECT_EQ(mat.GetLocalCenterPositionFromTilePosition({39, 0}, 2), (engine::Vec2{950, -650}));
}

TEST_F(GridTest, AWayFollowsTheStraightLineFromSideToSide) {
  using Way = std::vector<int2>;
  // The start is left out and the end included. Neighbours in the way share a side, so a diagonal
  // is split into two steps.
  EXPECT_EQ(LineOverlapCheck::GetSquaresInPath({0, 0}, {3, 1}), (Way{{1, 0}, {1, 1}, {2, 1}, {3, 1}}));
  EXPECT_EQ(LineOverlapCheck::GetSquaresInPath({0, 0}, {3, 3}),
            (Way{{0, 1}, {1, 1}, {1, 2}, {2, 2}, {3, 2}, {3, 3}}));
  EXPECT_EQ(LineOverlapCheck::GetSquaresInPath({5, 5}, {2, 5}), (Way{{4, 5}, {3, 5}, {2, 5}}));
  EXPECT_EQ(LineOverlapCheck::GetSquaresInPath({5, 5}, {5, 3}), (Way{{5, 4}, {5, 3}}));
  EXPECT_EQ(LineOverlapCheck::GetSquaresInPath({5, 5}, {5, 5}), Way{});
}

}  // namespace
}  // namespace game
