// Plays anywhere in the game; scripts/monkey runs many of these, or repeats one.

#include <iostream>

#include "whole/monkey/Monkey.h"

namespace game {
namespace {

// The seed picks the starting level by its remainder: seed 2 begins at level 300, and seed 5, with
// remainder 1, at level 30.
constexpr int kLevels[] = {1, 30, 300, 6000};
constexpr int kMovesBetweenChecks = 250;

class MonkeyTest : public testing::WithParamInterface<int>, public Monkey {
 protected:
  MonkeyTest() : Monkey(GetParam()) {}

  // The weights add up to 1000, so 560 reads as 56 percent; changing one shifts the share of the
  // others.
  static constexpr Habit kHabits[] = {{560, &MonkeyTest::TapTarget}, {170, &MonkeyTest::TapAnywhere},
                                      {110, &MonkeyTest::Drag},      {60, &MonkeyTest::BackKey},
                                      {30, &MonkeyTest::Idle},       {25, &MonkeyTest::SwitchAway},
                                      {25, &MonkeyTest::ChangeLine}, {12, &MonkeyTest::JumpClock},
                                      {4, &MonkeyTest::KillNow},     {4, &MonkeyTest::KillWhileSaving}};
};

TEST_P(MonkeyTest, BreaksNothingLosesNothingAndFindsHome) {
  const int level = kLevels[GetParam() % std::size(kLevels)];
  // By default this equals kMovesBetweenChecks, so a run is checked in full once, at its end. With
  // 600 moves that happens after 250, 500 and 600.
  const int allMoves = NumberIn("MONKEY_MOVES", 250);
  BeginAt(level);
  while (moves < allMoves) {
    ++moves;
    Move(kHabits);
    // Too much is wrong at any moment, but too little may only be late, so Lost() waits until he
    // is home.
    ASSERT_EQ(receipts.Doubled(), "") << LastMoves();
    if (moves % kMovesBetweenChecks == 0 || moves == allMoves) {
      ASSERT_TRUE(GoHome()) << LastMoves();
      // A purchase still pending gets one restart to be delivered before it can count as lost.
      if (receipts.IsAnyPending()) {
        Reopen();
        ASSERT_TRUE(GoHome()) << LastMoves();
      }
      ASSERT_EQ(receipts.Lost() + receipts.Doubled(), "") << LastMoves();
    }
    EXPECT_THAT(TakeErrors(), testing::IsEmpty()) << LastMoves();
  }
  std::cout << "Seed " << GetParam() << ": " << moves << " moves from level " << level << ", "
            << receipts.Count() << " purchases, fingerprint " << std::hex << fingerprint << std::dec << "\n";
}

INSTANTIATE_TEST_SUITE_P(Seeds, MonkeyTest, testing::ValuesIn(Monkey::Seeds({0, 1, 2, 3})),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace game
