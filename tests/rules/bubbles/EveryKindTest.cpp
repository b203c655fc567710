/*
 * Runs the same two checks on each entry of LooseBubbles, placed as X beside the cell where a shot
 * lands. One compares the number of bubbles that vanish with the forecast, the other compares what
 * paint removes with the bubbles marked for it. Both predictions are taken before the board
 * changes.
 */
#include "BubbleShooterFramework/LevelTest.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "rules/blasts/ColorClearBoosterBubbleManager.h"
#include "tools/selfplay/MixedLevel.h"
#include "tools/selfplay/ShotForecast.h"

namespace shooter {
namespace {

// A new kind takes part without being listed.
class EveryKindTest : public LevelTest, public testing::WithParamInterface<std::string_view> {
 protected:
  // The bubble X beside the cell (2, 1), where shots land.
  void Begin(std::string_view ceiling = "r b g b r") {
    level =
        &Load(engine::Load<engine::Template>("Gameplay/Shooter"),
              Level("X = " + std::string(GetParam()) + "\nboard:\n" + std::string(ceiling) + "\n . X . .\n"));
    BoardSnapshot(*level->Board).Tell<IHandlePreScrollInitialisation>([](auto& bubble) {
      bubble.OnPreScroll();
    });
    level->StartTurn();
    Frames(2);
  }
  // A bubble on layer 1 lies over the one in the cell itself, so it is preferred when there is
  // one.
  IBubble& Special() const {
    IBubble* top = level->Board->GetCell(1, 1, 1);
    return top ? *top : At(*level->Board, 1, 1);
  }
  void Settle() {
    for (int frame = 0; frame < 900 && (level->BubblesArePopping() || level->BubblesAreDropping()); ++frame)
      Frames(1);
    EXPECT_FALSE(level->BubblesArePopping() || level->BubblesAreDropping());
  }

  BubbleShooter* level = nullptr;
};

TEST_P(EveryKindTest, DoesWhatItsForecastSaysWhenAShotLandsOrMatchesBesideIt) {
  using enum BubbleColorMask;
  // Yellow matches nothing in the ceiling. Blue touches the two blues above (2, 1) and makes a
  // match of three.
  for (const auto& [color, ceiling] : {std::pair{yellow, "r b g b r"}, {blue, "r g b b r"}}) {
    SCOPED_TRACE(ceiling);
    Begin(ceiling);
    auto& shot = engine::NewObject<BaseBubble>("Shot");
    shot.SetBubbleColorMask(color);
    const auto outcome = game::ShotForecast(*level->Board, level->FirstRowIndex)
                             .Predict(VectorHex::FromColumnRowCoordinates(2, 1), shot);
    const int before = level->Board->GetSize();
    Land(*level, color, 2, 1);
    Settle();
    level->DropUnanchoredBubbles();
    // The shot adds one to the board. Were just the blue match to go from six bubbles, 6 + 1 - 4 =
    // 3 would equal two cleared plus the shot itself.
    EXPECT_EQ(before + 1 - level->Board->GetSize(), std::ssize(outcome.cleared) + outcome.isShotGone);
    engine::World::Restart();
  }
}

TEST_P(EveryKindTest, GoesWithPaintAsTheAimLineMarksItAndLeavesNothingBehind) {
  Begin();
  // Ids are kept rather than pointers, because the bubbles are taken off the board before the
  // comparison.
  std::set<int> marked;
  for (const auto& each :
       game::ColorClearBoosterBubbleManager::CalculateBubblesToPop(Special(), *level->Board))
    marked.insert(each.bubble->Id());
  IBubble* bucket =
      MakeBubble(*level->GetBubbleDatabase(), BubbleType::ColorClearBooster, {}, level->Board.Get());
  level->GetBubbleLauncher()->BubbleLandedEvent(bucket, &Special());
  Settle();
  for (const IBubble* bubble : level->Board->Cells()) EXPECT_FALSE(marked.contains(bubble->Id()));
  level->DropAllBubbles();
  Settle();
  EXPECT_EQ(level->Board->GetSize(), 0);
}

INSTANTIATE_TEST_SUITE_P(All, EveryKindTest, testing::ValuesIn(game::LooseBubbles()));

}  // namespace
}  // namespace shooter
