/*
 * Draws many values to check the ranges of the generator, then compares seeded and unseeded
 * generators and the shape of new identifiers.
 */
#include <gmock/gmock.h>

#include <climits>
#include <set>

#include "engine/data/Random.h"

namespace engine {
namespace {

TEST(RandomTest, StaysInItsRangesAndReachesTheirEnds) {
  Random random(1);
  std::set<int> seen;
  float lowest = 1, highest = 0;
  // The upper end is exclusive, so 2 never comes. With four possible values, 1000 draws missing
  // one of them is practically impossible.
  for (int i = 0; i < 1000; ++i) seen.insert(random.Int(-2, 2));
  EXPECT_THAT(seen, testing::ElementsAre(-2, -1, 0, 1));
  // An empty or reversed range gives its lower end.
  EXPECT_EQ(random.Int(5, 5), 5);
  EXPECT_EQ(random.Int(5, 2), 5);
  bool negative = false, positive = false;
  // The width of this range does not fit into an int, so a plain subtraction would overflow.
  for (int i = 0; i < 100; ++i) (random.Int(INT_MIN, INT_MAX) < 0 ? negative : positive) = true;
  EXPECT_TRUE(negative && positive);

  for (int i = 0; i < 100'000; ++i) {
    // Rounding may land on the upper end of a float range, so that is allowed here, while Double
    // has to stay below 1.
    float value = random.Float(0.1f, 0.3f);
    ASSERT_TRUE(value >= 0.1f && value <= 0.3f);
    lowest = std::min(lowest, value);
    highest = std::max(highest, value);
    ASSERT_LT(random.Double(), 1);
  }
  EXPECT_NEAR(lowest, 0.1f, 1e-4f);
  EXPECT_NEAR(highest, 0.3f, 1e-4f);
}

TEST(RandomTest, OneSeedGivesOneRow) {
  Random a(7), b;
  b.Seed(7);
  int first = a.Int(0, INT_MAX);
  EXPECT_EQ(first, b.Int(0, INT_MAX));
  EXPECT_NE(first, a.Int(0, INT_MAX));
  // Without a seed, two generators must start differently.
  EXPECT_NE(Random().Int(0, INT_MAX), Random().Int(0, INT_MAX));
}

TEST(RandomTest, MakesNewIdentifiers) {
  // The fixed 4 and the digit from 8 to b mark a random UUID of version 4.
  EXPECT_THAT(NewGuid(),
              testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
  EXPECT_THAT(NewGuidDigits(), testing::MatchesRegex("[0-9a-f]{32}"));
  EXPECT_NE(NewGuid(), NewGuid());
}

}  // namespace
}  // namespace engine
