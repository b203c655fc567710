/*
 * Checks the integer pair type: arithmetic by component, lengths, conversion from decimals, the
 * walk along a spiral, and its text and JSON forms. The edge cases matter most, since plain C++
 * leaves several of them undefined: division by zero, overflow, and decimals that do not fit.
 */
#include <gmock/gmock.h>

#include <limits>
#include <set>

#include "engine/render/Texture.h"
#include "foundation/collections/int2.h"

namespace game {
namespace {

using engine::Vec2;

constexpr std::int32_t kSmallest = std::numeric_limits<std::int32_t>::min();

TEST(int2Test, CalculatesByComponent) {
  // Division cuts towards zero, so -7 / 2 is -3. A zero divisor gives 0 for that component, and
  // the smallest number stays itself when divided by -1, as its opposite does not fit.
  EXPECT_EQ(int2(7, -7) / 2, int2(3, -3));
  EXPECT_EQ(int2(5, 5) / int2(0, 5), int2(0, 1));
  EXPECT_EQ(int2(kSmallest, 1) / -1, int2(kSmallest, -1));
  EXPECT_EQ(int2(kSmallest, 1) - 1, int2(std::numeric_limits<std::int32_t>::max(), 0));
  EXPECT_EQ(10 - int2(3, 4), int2(7, 6));
  EXPECT_EQ(1.5f - int2(1, 2), Vec2(0.5f, -0.5f));
  EXPECT_EQ(int2(3, 4) / 2.0f, Vec2(1.5f, 2));
}

TEST(int2Test, Measures) {
  EXPECT_EQ(int2(3, 4).euclideanLength(), 5);
  EXPECT_EQ(int2(3, -4).chebyshevLength(), 4);
  EXPECT_EQ(int2::RectilinearDistance({1, 1}, {-2, 5}), 7);
  EXPECT_EQ(int2(-3, 4).area(), 12);
  EXPECT_EQ(int2(-3, 4).signedArea(), -12);
  // The step is held to 1 unless the last argument lifts the limit; then 1.5 runs on to (15, 30).
  EXPECT_EQ(int2::Lerp(0, {10, 20}, 1.5f), Vec2(10, 20));
  EXPECT_EQ(int2::Lerp(0, {10, 20}, 1.5f, true), Vec2(15, 30));
}

TEST(int2Test, ComesFromDecimalNumbers) {
  EXPECT_EQ(int2(Vec2(-0.5f, 1.9f)), int2(-1, 1));
  EXPECT_EQ(CeilToInt2({-0.5f, 1.1f}), int2(0, 2));
  // Halves go to the even neighbour: 2.5 to 2, but 3.5 to 4.
  EXPECT_EQ(RoundToInt2({2.5f, -2.5f}), int2(2, -2));
  EXPECT_EQ(RoundToInt2({3.5f, 0.49f}), int2(4, 0));
  EXPECT_EQ(GetPosition({-1.5f, 2.5f, 3.5f, 4.5f}), int2(-2, 2));
  EXPECT_EQ(GetSize({-1.5f, 2.5f, 3.5f, 4.5f}), int2(3, 4));
  EXPECT_EQ(int2(Vec2(1e20f, std::nanf(""))), int2(std::numeric_limits<std::int32_t>::max(), kSmallest));
}

TEST(int2Test, SetsAndTellsTheSizeOfATexture) {
  engine::Texture target(4, 3);
  SetResolution(target, 2 * GetResolution(target));
  EXPECT_EQ(GetResolution(target), int2(8, 6));
}

TEST(int2Test, SpiralVisitsEveryCellRingByRing) {
  const int2 start[] = {{0, 0},  {1, 0},  {1, 1},  {0, 1}, {-1, 1}, {-1, 0}, {-1, -1},
                        {0, -1}, {1, -1}, {2, -1}, {2, 0}, {2, 1},  {2, 2},  {1, 2}};
  for (int i = 0; i < 14; ++i) EXPECT_EQ(int2(10, 10).GetSpiralIndex(i), int2(10, 10) + start[i]) << i;

  std::set<std::pair<int, int>> seen;
  for (int i = 0; i < 101 * 101; ++i) {
    int2 cell = int2::zero.GetSpiralIndex(i);
    EXPECT_TRUE(seen.emplace(cell.x, cell.y).second) << i;
    // Ring n ends at index (2n + 1)² - 1. Index 8 gives (3 - 1) / 2 = 1, still ring 1; index 9
    // gives about 1.08, rounded up to ring 2. 101 * 101 cells fill rings 0 to 50.
    EXPECT_EQ(cell.chebyshevLength(), std::ceil((std::sqrt(i + 1.0) - 1) / 2)) << i;
  }
}

TEST(int2Test, ReadsAsTextIndexAndJson) {
  int2 tile(3, -2);
  EXPECT_EQ(tile.ToString(), "[ 3 , -2 ]");
  tile[1] = 5;
  EXPECT_EQ(tile, int2(3, 5));
  try {
    tile[-1] = 0;
    FAIL();
  } catch (const std::out_of_range& error) {
    EXPECT_STREQ(error.what(), "Expected an index of 0 or 1. -1 is out of range");
  }
  EXPECT_EQ(engine::ToJson(tile).Write(), R"({"x":3,"y":5})");
  EXPECT_EQ(engine::FromJson<int2>(engine::ToJson(tile)), tile);
}

}  // namespace
}  // namespace game
