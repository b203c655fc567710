/*
 * Plays each super in a gym level of its own and checks that the cells marked while aiming are the
 * ones it takes, that it uses up no bubble of the queue and that it empties the meter. The
 * parameter names the level's file, whose path is relative, so the tests must run from the folder
 * that holds Data. A separate test follows the meter's arithmetic.
 */
#include <fstream>
#include <sstream>

#include "rules/AimingTest.h"
#include "rules/shooter/WumpleBoard.h"
#include "rules/supers/SuperManager.h"

namespace game {
namespace {

// In the gym's level for one super.
class SupersTest : public AimingTest, public testing::WithParamInterface<std::string> {
 protected:
  void SetUp() override {
    std::stringstream text;
    text << std::ifstream("Data/Levels/Gym/super_" + GetParam() + ".txt").rdbuf();
    Begin(text.str());
  }
};

TEST_P(SupersTest, IsAFreeShotThatTakesWhatItsPreviewMarks) {
  SuperManager& supers = *SuperManager::Current();
  EXPECT_FALSE(supers.ActivateSuper()) << "the meter is empty";
  EXPECT_TRUE(dynamic_cast<WumpleBoard&>(*shooter_->Board).wumpleAnim);
  Aim({0.2f, 4});
  EXPECT_EQ(MarkedBubbles().size(), 8u) << "the red row and the shot";
  EXPECT_EQ(Shoot().size(), 7u);
  driver_.Wait(2);
  EXPECT_TRUE(supers.IsFull()) << "the red pops have flown to the meter";

  const int shots = shooter_->GetBubbleQueue()->BubbleCount();
  for (Vec2 direction : {Vec2{4, 4.5f}, Vec2{-4, 4.9f}}) {
    supers.Fill();
    shooter_->ActivateSuper();
    Aim(direction);
    const Cells marked = MarkedBubbles();
    EXPECT_THAT(marked, testing::Not(testing::IsEmpty()));
    // For the plain shot above the marks included the shot itself, 8 against 7 taken. For a super
    // both sets must be equal.
    EXPECT_EQ(Shoot(), marked);
    EXPECT_THAT(MarkedBubbles(), testing::IsEmpty());
    EXPECT_EQ(supers.FillValue(), 0);
  }
  EXPECT_EQ(shooter_->GetBubbleQueue()->BubbleCount(), shots);
}

INSTANTIATE_TEST_SUITE_P(Each, SupersTest, testing::Values("bomb", "bounce", "north", "v_split"));

TEST(SuperFillContainerTest, MultipliesTheRunningTotalAndStaysWithinTheMeter) {
  SuperFillContainer meter;
  meter.SetBubblesNeededForSuper(20);
  // Each step is the total plus 1, times 1.15, rounded: 3 gives 4.6 and so 5, 9 gives 11.5 and so
  // 12, and 18 gives 21.85, which is cut to 20.
  for (int expected : {1, 2, 3, 5, 7, 9, 12, 15, 18, 20, 20}) {
    meter.Increment(1, 1.15f);
    EXPECT_EQ(meter.BubblesSoFar(), expected);
  }
  meter.Increment(-25, 1);
  EXPECT_EQ(meter.FillValue(), 0);
}

}  // namespace
}  // namespace game
