/*
 * Draws from a ColorRandomizer a few hundred times and compares the set of colours that came up
 * with the weights it was given. Under RandomMethod::each the draws are independent, while under
 * once GetRandomColor and GetRandomComplementOnce stay on one pair until ResetActiveRandomBubble.
 * Empty weights give colorless.
 */
#include <gmock/gmock.h>

#include <limits>
#include <set>

#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "support/CapturedLog.h"

namespace shooter {
namespace {

using enum BubbleColorMask;

template <class Draw>
std::set<BubbleColorMask> DrawOften(Draw&& draw) {
  // The set forgets order and frequency. A colour with a quarter of the weight is missed by 300
  // draws with a chance of 0.75^300, about 10^-37.
  std::set<BubbleColorMask> drawn;
  for (int i = 0; i < 300; ++i) drawn.insert(draw());
  return drawn;
}

TEST(ColorRandomizerTest, EachBubbleDrawsByWeight) {
  // The weights start with blue, red, green; slots 0, 2 and 5 are filled here. The set sorts by
  // enum value, hence green before blue below.
  ColorRandomizer randomizer(RandomType::r1, RandomMethod::each, {1, 0, 2, 0, 0, 1});
  EXPECT_THAT(DrawOften([&] { return randomizer.GetRandomColor(); }),
              testing::ElementsAre(green, blue, teal));
  game::CapturedLog log;
  EXPECT_EQ(randomizer.GetRandomComplementOnce(), colorless);
  EXPECT_THAT(log.lines, testing::ElementsAre(testing::HasSubstr("GetRandomComplement only works if")));
}

TEST(ColorRandomizerTest, SharesOneDrawAndItsComplement) {
  ColorRandomizer randomizer(RandomType::r1, RandomMethod::once, {1, 1, 1, 0, 0, 0});
  // Asked before a colour was drawn, so the complement has to fix the shared draw itself.
  const BubbleColorMask once = randomizer.GetRandomComplementOnce();
  const BubbleColorMask color = randomizer.GetRandomColor();
  EXPECT_NE(once, color);
  EXPECT_THAT(DrawOften([&] { return randomizer.GetRandomColor(); }), testing::ElementsAre(color));
  EXPECT_THAT(DrawOften([&] { return randomizer.GetRandomComplementOnce(); }), testing::ElementsAre(once));
  std::set<BubbleColorMask> others = {red, green, blue};
  others.erase(color);
  EXPECT_EQ(DrawOften([&] { return randomizer.GetRandomComplementEach(); }), others);
  auto afresh = DrawOften([&] {
    randomizer.ResetActiveRandomBubble();
    return randomizer.GetRandomColor();
  });
  EXPECT_EQ(afresh.size(), 3u);
}

TEST(ColorRandomizerTest, AlwaysFindsTheLastColourWithAWeight) {
  // Between 0 and the smallest number there is nothing, so every other draw hits the upper end.
  constexpr float kLeast = std::numeric_limits<float>::denorm_min();
  ColorRandomizer randomizer(RandomType::r1, RandomMethod::each, {0, kLeast, 0, 0, 0, 0});
  EXPECT_THAT(DrawOften([&] { return randomizer.GetRandomColor(); }), testing::ElementsAre(red));
  ColorRandomizer empty(RandomType::r1, RandomMethod::once, {});
  EXPECT_EQ(empty.GetRandomColor(), colorless);
  EXPECT_EQ(empty.GetRandomComplementOnce(), colorless);
}

}  // namespace
}  // namespace shooter
