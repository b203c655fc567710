/*
 * Holds the forecast of a shot against what the real board then does. A case loads a small level,
 * asks ShotForecast what a bubble in a given cell would clear, lands the same shot and compares
 * the number of bubbles gone. A second test covers shots that pass through the board and strike
 * bubbles on their way.
 */
#include "BubbleShooterFramework/LevelTest.h"
#include "tools/selfplay/ShotForecast.h"

namespace game {
namespace {

using shooter::BubbleColorMask;
using shooter::VectorHex;

class ShotForecastTest : public shooter::LevelTest {};

struct Shot {
  const char* name;
  const char* level;
  BubbleColorMask color;
  int col, row;
  int cleared;  // Besides the shot.
};

// What the forecast says has to come true.
TEST_F(ShotForecastTest, TellsWhatTheBoardWillDo) {
  using enum BubbleColorMask;
  // In the first case red lands at column 1, row 1 and completes the two reds above it. With them
  // gone, the green and the yellow below hang from nothing, which makes 4 cleared. In the second,
  // two reds are too few and nothing goes.
  const Shot shots[] = {
      {"a match, and what hung from it", "board:\nr r b\n g . b\ny . b", red, 1, 1, 4},
      {"one more that stays", "board:\nr b b", red, 0, 1, 0},
      {"a wildcard joins", "W = WildcardBubble\nboard:\nb b W r r\n . . . b .", red, 2, 1, 4},
      {"a bomb sets off the next", "O = BombBubble\nboard:\nb O O r g\n . . . b .", yellow, 0, 1, 4},
      {"a rainbow takes all groups around it", "N = RainbowBubble\nboard:\nb b N r r g", yellow, 1, 1, 5},
      {"a cover opens first", "C = r + CoverBubble\nboard:\nr C r b", red, 0, 1, 1},
      {"a bird flies off, and drops what it held", "V = BirdBubble\nboard:\nb b b\n V . .\ng . .", red, 1, 1,
       2},
      {"spikes keep the shot off", "S = RetractableSpikeBubble colorMask=red isOn\nboard:\nS b r", blue, 0, 1,
       0},
      {"what floats holds by itself",
       "H = FreeFloatingBubble colorMask=blue\nboard:\nr r . . g\n . . . .\n. . . H y", red, 0, 1, 2},
      {"the empty half of a pad holds too",
       "P = b + LillyPadBubble LillyPadOrientation=right\n"
       "K = LillyPadBubbleDummy LillyPadOrientation=left\nboard:\nb b y r r\n P K . . .\n. . g",
       red, 3, 1, 2},
      {"gum goes by its kind", "U = GumBubble\nboard:\nU U r r", red, 3, 1, 2},
  };
  for (const Shot& shot : shots) {
    SCOPED_TRACE(shot.name);
    auto& level = Load(engine::Load<engine::Template>("Gameplay/Shooter"), Level(shot.level));
    level.StartTurn();
    Frames(1);
    auto& bubble = engine::NewObject<shooter::BaseBubble>("Shot");
    bubble.SetBubbleColorMask(shot.color);
    // The forecast has to come before Land, which changes the board it reads.
    const auto outcome = ShotForecast(*level.Board, level.FirstRowIndex)
                             .Predict(VectorHex::FromColumnRowCoordinates(shot.col, shot.row), bubble);
    EXPECT_EQ(outcome.cleared.size(), shot.cleared);

    const int before = level.Board->GetSize();
    Land(level, shot.color, shot.col, shot.row);
    Frames(120);
    level.DropUnanchoredBubbles();
    // The 1 is the shot itself, which joined the board. In the first case 7 + 1 - 3 gives 5: the 4
    // cleared and the shot.
    EXPECT_EQ(before + 1 - level.Board->GetSize(), shot.cleared + outcome.isShotGone);
    // Clears the world, so the next case doesn't find this level in it.
    engine::World::Restart();
  }
}

TEST_F(ShotForecastTest, AShotThatPassesTouchesNothingBesideItsWay) {
  const auto& level = Load(engine::Load<engine::Template>("Gameplay/Shooter"),
                           Level("O = BombBubble\nboard:\nb . r O b\n . g . ."));
  const VectorHex struck[] = {VectorHex::FromColumnRowCoordinates(2, 0)};
  const auto outcome = ShotForecast(*level.Board, level.FirstRowIndex).PredictPassing(struck);
  // The bomb next to the red bubble isn't struck, so it must not go off.
  EXPECT_EQ(outcome.cleared.size(), 2) << "the red one, and what hung from it";
}

}  // namespace
}  // namespace game
