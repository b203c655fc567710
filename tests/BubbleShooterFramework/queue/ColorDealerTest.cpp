/*
 * Checks how the dealer picks the next colour: from the level's list while that colour is in the
 * pool, and by weight otherwise. Weights are chosen so extreme that a random draw has practically
 * one outcome, and the rules that overrule them can be seen.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/queue/ColorDealer.h"
#include "support/CapturedLog.h"

namespace shooter {
namespace {

using enum BubbleColorMask;
using testing::ElementsAre;

class ColorDealerTest : public testing::Test {
 protected:
  void Weigh(std::vector<ColorWeightPair> weights) { dealer.SetBubbleWeights(weights); }
  std::vector<BubbleColorMask> Deal(BubbleColorMask pool, int count) {
    std::vector<BubbleColorMask> dealt;
    for (int i = 0; i < count; ++i) dealt.push_back(dealer.GetNextColor(pool, pool));
    return dealt;
  }

  ColorDealer dealer;
};

TEST_F(ColorDealerTest, DealsTheLevelsListAsFarAsItsColoursAreLeft) {
  Weigh({{red, 1}, {green, 1}, {colorless, 5}});
  dealer.startingBubbles = {red, red, blue, colorless, blue};
  EXPECT_THAT(Deal(red | blue, 3), ElementsAre(red, red, blue));
  // The list goes on at its fourth entry. Colorless cannot be dealt, so the weights decide, and of
  // this pool only green has one; the fifth entry, blue, is taken as it is.
  EXPECT_THAT(Deal(green | blue, 2), ElementsAre(green, blue));
  dealer.Restart();
  // From the start again, both reds are missing from the pool and are replaced by green, then blue
  // comes from the list.
  EXPECT_THAT(Deal(green | blue, 3), ElementsAre(green, green, blue));
}

TEST_F(ColorDealerTest, DealsNoColourThriceInARowWhileThereIsAnother) {
  Weigh({{red, 1e6f}, {blue, 1}});
  std::vector<BubbleColorMask> dealt = Deal(red | blue, 60);
  const std::vector row(3, red);
  EXPECT_EQ(std::ranges::search(dealt, row).size(), 0u);
  // Two reds in a row must occur, or the check above would prove little.
  EXPECT_EQ(std::ranges::search(dealt, std::vector(2, red)).size(), 2u);
  EXPECT_EQ(Deal(red, 3), row);
}

TEST_F(ColorDealerTest, DealsWhatWasPassedOverTooOften) {
  Weigh({{red, 1}, {green, 1}, {blue, 1e-9f}});
  dealer.startingBubbles = {red, green, red, green, red, green, red};
  EXPECT_EQ(Deal(red | green | blue, 7), dealer.startingBubbles);
  // Blue was in the pool seven times without being dealt, so it comes now despite its tiny weight.
  // After that the weights decide again.
  EXPECT_EQ(Deal(red | green | blue, 1).front(), blue);
  EXPECT_THAT(Deal(red | green | blue, 1), ElementsAre(testing::AnyOf(red, green)));
}

TEST_F(ColorDealerTest, HelpsItselfWhereNothingHasAWeight) {
  Weigh({{red, 0}, {green, 0}, {blue, 1}});
  EXPECT_EQ(dealer.GetNextColor(red, red | blue), red);
  // Two colours without any weight leave nothing to choose by. A single one is dealt regardless,
  // and an empty pool falls back on the second argument.
  EXPECT_EQ(dealer.GetNextColor(red | green, red | blue), colorless);
  EXPECT_EQ(dealer.GetNextColor(colorless, red | blue), blue);
}

TEST_F(ColorDealerTest, ReportsARowOfOneColourOnlyWhereTheBoardHasOthers) {
  game::CapturedLog log;
  Weigh({{red, 1}});
  dealer.startingBubbles = {red, red};
  // The three calls with only red on the board neither add to the row nor break it: the first two
  // count 1 and 2, and the last makes it 3.
  for (BubbleColorMask board : {red | blue, red | blue, red, red, red, red | blue}) {
    dealer.GetNextColor(red, red);
    dealer.ValidateColor(red, board);
  }
  EXPECT_THAT(log.lines, ElementsAre(testing::HasSubstr("the same color red 3 times")));
  EXPECT_THAT(log.lines.back(), testing::HasSubstr("colorsOnBoard: red, blue"));

  // One that was dealt in place of a bubble breaks the row.
  log.Take();
  // This blue is never passed to ValidateColor, yet it must end the row of reds, so the two that
  // follow count only 1 and 2.
  dealer.GetNextColor(blue, blue);
  for (int i = 0; i < 2; ++i) dealer.ValidateColor(dealer.GetNextColor(red, red), red | blue);
  EXPECT_THAT(log.lines, testing::IsEmpty());
}

}  // namespace
}  // namespace shooter
