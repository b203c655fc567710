/*
 * Sends a floating bubble upwards, interferes with it halfway and checks that the turn is held
 * during the rise and released afterwards. Each Ending supplies one interference and says whether
 * the bubble still reaches the top.
 */
#include "BubbleShooterFramework/LevelTest.h"
#include "rules/bubbles/FreeFloatingBubble.h"

namespace game {
namespace {

struct Ending {
  const char* name;
  void (*befall)(FreeFloatingBubble&);
  bool arrives = false;
};

class FloatingBubbleTest : public shooter::LevelTest, public testing::WithParamInterface<Ending> {};

TEST_P(FloatingBubbleTest, HoldsTheTurnForItsRiseAndNoLonger) {
  auto& shooter = Load(engine::Load<engine::Template>("Gameplay/Shooter"),
                       Level("shots: 9\nF = FreeFloatingBubble colorMask=blue\n"
                             "board:\nr\n .\n.\n .\n. . . . . F\n"));
  auto& floating = dynamic_cast<FreeFloatingBubble&>(At(*shooter.Board, 5, 4));
  floating.OnTurnEnd();
  while (floating.Position().Row() > 2) Frames(1);
  EXPECT_TRUE(shooter.BubblesArePopping());

  GetParam().befall(floating);
  Frames(300);
  EXPECT_FALSE(shooter.BubblesArePopping());
  EXPECT_FALSE(shooter.BubblesAreDropping());
  // The red bubble stays in each case; arrives adds one as a bool, so 2 are expected when left
  // alone and 1 otherwise.
  EXPECT_EQ(shooter.Board->GetSize(), 1 + GetParam().arrives);
  EXPECT_EQ(shooter.Board->LastOccupiedRow(), 0);
}

// TakenAway empties the cell and pools the bubble without a pop or a drop, so neither of these can
// be what ends the hold there.
const Ending kEndings[] = {
    {"LeftAlone", [](FreeFloatingBubble&) {}, true},
    {"Popped", [](FreeFloatingBubble& bubble) { bubble.Pop(); }},
    {"ZappedACellLater", [](FreeFloatingBubble& bubble) { bubble.SchedulePop(0.1f, true); }},
    {"Dropped", [](FreeFloatingBubble& bubble) { bubble.Drop(); }},
    {"TakenAway", [](FreeFloatingBubble& bubble) {
       bubble.Board()->RemoveCell(bubble.Position(), 0);
       shooter::PoolManager::PoolObject(&bubble.Object());
     }}};

// The names become part of the test names, so they must be unique and free of spaces.
INSTANTIATE_TEST_SUITE_P(All, FloatingBubbleTest, testing::ValuesIn(kEndings),
                         [](const auto& each) { return each.param.name; });

}  // namespace
}  // namespace game
