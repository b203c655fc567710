/*
 * Checks the direction helpers: snapping to eight directions, signed angles in degrees, and random
 * vectors.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/data/Random.h"
#include "foundation/collections/VectorHelper.h"

namespace game::VectorHelper {
namespace {

using engine::Vec2;
using engine::Vec3;

TEST(VectorHelperTest, SnapsToTheCompass) {
  // Each direction covers 45 degrees, so the borders lie 22.5 degrees off the axes, where the
  // slope is about 0.41421357. The last two cases sit on such a border, and both go to the
  // clockwise neighbour.
  const std::pair<Vec2, Vec2> cases[] = {
      {{5, 0}, {5, 0}},   {{1, -0.1f}, {1, 0}}, {{1, -10}, {0, -1}},        {{-2, -2}, {-1, -1}},
      {{-3, 2}, {-1, 1}}, {{-1, 3}, {0, 1}},    {{1, 0.41421357f}, {1, 0}}, {{1, -0.41421357f}, {1, -1}}};
  for (const auto& [v, snapped] : cases)
    EXPECT_EQ(SnapToEightWayCompassDirectionsNormalized(v), snapped) << v.x << ", " << v.y;
}

TEST(VectorHelperTest, AnglesTurnCounterClockwise) {
  EXPECT_FLOAT_EQ(SignedAngle({-1, 0}), 180);
  EXPECT_FLOAT_EQ(SignedAngleTo({1, 0}, {0, 1}), 90);
  EXPECT_FLOAT_EQ(SignedAngleTo({0, 1}, {1, 0}), -90);
  // Seen along an axis that points the other way, a turn of 45 degrees counts as -45. The length
  // of the axis does not matter, and a zero axis gives 0.
  EXPECT_FLOAT_EQ(SignedAngleTo(Vec3{1, 0, 0}, Vec3{1, 1, 0}, Vec3{0, 0, -7}), -45);
  EXPECT_EQ(SignedAngleTo(Vec3{1, 0, 0}, Vec3{1, 1, 0}, Vec3{}), 0);
}

TEST(VectorHelperTest, RandomVectorsPointIntoEveryQuarter) {
  // A fixed seed makes the 50 draws the same on every run.
  engine::Random::Shared().Seed(1);
  std::set<std::pair<bool, bool>> quarters;
  for (int i = 0; i < 50; ++i) {
    const Vec2 v = GetNonZeroVector2();
    quarters.emplace(v.x < 0, v.y < 0);
  }
  EXPECT_EQ(quarters.size(), 4u);
}

}  // namespace
}  // namespace game::VectorHelper
