/*
 * Checks sets of bubble colours kept as masks: containment, removal, counting and the two ways to
 * list them. kAll joins the six colours, and the counts and both orders rest on it. Nothing is
 * shared between the tests but that constant.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"

namespace shooter {
namespace {

using enum BubbleColorMask;
constexpr BubbleColorMask kAll = red | yellow | green | blue | purple | teal;

TEST(BubbleColorMaskTest, TestsColours) {
  EXPECT_TRUE(IsColor(red | blue, red));
  EXPECT_TRUE(IsColor(red | blue, colorless));
  // The first mask must contain the whole second one. A mask without colours is therefore found in
  // red | blue.
  EXPECT_FALSE(IsColor(red, red | blue));
  EXPECT_TRUE(HasAtLeastOneColor(red | blue, blue | teal));
  EXPECT_FALSE(HasAtLeastOneColor(red | blue, teal));
  EXPECT_EQ(RemoveColor(red | blue, blue | green), red);
  EXPECT_TRUE(IsEverything(kAll));
  EXPECT_FALSE(IsEverything(RemoveColor(kAll, teal)));
}

TEST(BubbleColorMaskTest, CountsColours) {
  // The complement of colorless counts as 0 colours, so it is neither single nor multiple.
  const struct {
    BubbleColorMask mask;
    int length;
  } cases[] = {{colorless, 0}, {teal, 1}, {red | blue, 2}, {kAll, 6}, {~colorless, 0}};
  for (auto [mask, length] : cases) {
    EXPECT_EQ(GetLength(mask), length);
    EXPECT_EQ(IsSingleColor(mask), length == 1) << length;
    EXPECT_EQ(HasMultipleColors(mask), length > 1) << length;
  }
}

TEST(BubbleColorMaskTest, ListsColoursByValueOrByName) {
  std::vector<BubbleColorMask> seen;
  for (BubbleColorMask color : GetEnumerable(kAll)) {
    seen.push_back(color);
    // Another walk meanwhile doesn't disturb this one.
    for (BubbleColorMask other : GetEnumerable(red | teal)) EXPECT_TRUE(IsSingleColor(other));
  }
  EXPECT_THAT(seen, testing::ElementsAre(red, yellow, green, blue, purple, teal));
  EXPECT_EQ(GetEnumerable(colorless).begin(), GetEnumerable(colorless).end());
  // Split sorts by name, while GetEnumerable above goes by value, from red to teal.
  EXPECT_THAT(Split(kAll), testing::ElementsAre(blue, green, purple, red, teal, yellow));
  EXPECT_THAT(Split(colorless), testing::IsEmpty());
}

}  // namespace
}  // namespace shooter
