/*
 * Lets a simulated player play whole levels and checks how the games end, how supers and useless
 * shots are counted, and that equal seeds give equal games. PlayGame throws when a game goes
 * wrong, and FaultOf turns that into a text, empty for a game without fault. To disturb a running
 * game, a test sets the shared incident before it plays; a frame step calls it once the level
 * begins to wait for the player, and clears it. It therefore has to be set anew for another game.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "engine/resources/Template.h"
#include "foundation/pool/PoolManager.h"
#include "support/FixedLevels.h"
#include "support/TestFolder.h"
#include "tools/generator/Generator.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/MixedLevel.h"

namespace game {
namespace {

using engine::Files;
using testing::AllOf;
using testing::HasSubstr;

// Happens once in the middle of a game, when the level begins to wait for the player, who hasn't chosen yet.
void (*incident)() = nullptr;
// What the frame step saw when it last looked, so that it can tell the beginning of a wait from a
// wait that goes on.
bool isLevelWaiting = false;
// The value itself is not needed: initialising it adds the frame step before any test runs.
[[maybe_unused]] const bool registered = engine::AddFrameStep(engine::FramePhase::Animate, 0, [] {
  if (!incident) return;
  const auto* level = engine::FindFirst<shooter::BubbleShooter>();
  const bool isWaiting = level && level->InputEnabled() && !level->GetBubbleQueue()->IsAnimating();
  // The exchange stands first so that it runs in both cases. Behind "isWaiting &&" it would be
  // skipped when the level stops waiting, the flag would stay true, and no later beginning would
  // be noticed.
  const bool hasBegun = !std::exchange(isLevelWaiting, isWaiting) && isWaiting;
  // A wait that begins before time 5 is let pass, and the incident comes with the next one. The
  // pointer is cleared before the call, so it can't fire twice.
  if (hasBegun && engine::Time::Now() >= 5) std::exchange(incident, nullptr)();
});

class LevelTrialTest : public testing::Test {
 protected:
  // An incident that didn't fire would otherwise strike in the next test.
  ~LevelTrialTest() override { incident = nullptr; }

  // Catches runtime errors alone; an exception of another kind still fails the test itself.
  static std::string FaultOf(const std::string& level) {
    try {
      PlayGame(level, 7, PlayerSkill::fair);
    } catch (const std::runtime_error& error) {
      return error.what();
    }
    return "";
  }

  engine::TestFolder folder_;
};

TEST_F(LevelTrialTest, AShotMayBurnThroughTheBoardInsteadOfLandingOnIt) {
  const std::string files = FixedLevelsFolder();
  for (const std::string& file : Files::List(files)) {
    if (file.starts_with("LevelMetaData")) continue;
    incident = [] {
      auto* queue = engine::FindFirst<shooter::BubbleQueue>();
      queue->InsertBubbleInQueue(shooter::BubbleType::FireballBubble);
      queue->Reposition();
    };
    EXPECT_EQ(FaultOf(files + "/" + file), "");
    // A cleared pointer proves that the fireball really came into the queue. Without this, a game
    // too short for the incident would pass unnoticed.
    EXPECT_FALSE(incident) << file;
  }
}

TEST_F(LevelTrialTest, EveryKindSuperAndModeOfTheGymPlaysToItsEnd) {
  const std::string gym = Files::PathOf(Files::Folder::Data, "Levels/Gym");
  const std::vector<std::string> files = Files::List(gym);
  // With an empty folder the loop below would check nothing and pass.
  ASSERT_THAT(files, testing::Contains("mixed.txt"));
  for (const std::string& file : files) EXPECT_EQ(FaultOf(gym + "/" + file), "");
}

// It ploughs on along its way, and back from a wall.
TEST_F(LevelTrialTest, ASuperThatBouncesIsAimedByAllThatItHits) {
  const std::string gym = Files::PathOf(Files::Folder::Data, "Levels/Gym/super_bounce.txt");
  const std::string file = folder_.Path("level_99.txt");
  ASSERT_TRUE(Files::Write(file, Files::ReadText(gym).value()));
  EXPECT_GE(PlayGame(file, 1, PlayerSkill::expert).mostByASuper, 15);
}

// On the left it marks most. On the right it would cut a string, and 25 would fall.
TEST_F(LevelTrialTest, ASuperIsAimedByItsMarks) {
  const std::string file = folder_.Path("level_99.txt");
  const std::string board =
      "p y b . r r . . b . .\n"
      " b p y . . . . . y .\n"
      "p y b . . . . . b . .\n"
      " b p y . . y b p y b\n"
      "p y b . . b p y b p y\n"
      " b p y . . y b p y b\n"
      "p y b . . b p y b p y\n";
  ASSERT_TRUE(Files::Write(file, "shots: 2\nsuper: North, red, 2\nqueue: r g\nboard:\n" + board));
  EXPECT_EQ(PlayGame(file, 1, PlayerSkill::expert).mostByASuper, 20);
}

TEST_F(LevelTrialTest, MixedLevelsOfEveryModePlayToTheirEndWithBoosters) {
  EXPECT_NO_THROW(PlayMixedLevels(9, 1, PlayerSkill::fair));
  incident = [] { engine::Log::Error("Oh no"); };
  // A logged error by itself has to end the run with an exception. This also shows that the quiet
  // run above means something.
  EXPECT_THROW(PlayMixedLevels(1, 9, PlayerSkill::fair), std::runtime_error);
}

TEST_F(LevelTrialTest, PlaysALevelWithoutBubbles) {
  const std::string file = folder_.Path("empty.txt");
  ASSERT_TRUE(Files::Write(file, std::string("shots: 9\nboard:\n. .\n")));
  const PlayedGame game = PlayGame(file, 7, PlayerSkill::fair);
  EXPECT_TRUE(game.isWon);
  // The board has two empty cells, so the game is won before the first shot and all 9 are left.
  EXPECT_EQ(game.shotsLeft, 9);
}

// The blue row hangs behind the red one, so blue has nothing to clear until red is gone. With "b b
// r" the first shot is useless, as both bubbles at hand are blue; then red is next and a swap
// helps, which makes 1. The count without a swap looks at the first two bubbles, so it is 2 there,
// and still 2 for "b b b r".
TEST_F(LevelTrialTest, AShotIsUselessWhenNeitherTheLoadedNorTheNextBubbleHasAnythingToClear) {
  const struct {
    const char* queue;
    int useless;
    int atFirst;  // Without a swap.
  } cases[] = {{"r b", 0, 0}, {"b r", 0, 1}, {"b b r", 1, 2}, {"b b b r", 2, 2}};
  for (const auto& each : cases) {
    const std::string file = folder_.Path("bands.txt");
    ASSERT_TRUE(Files::Write(file, std::string("shots: 9\nqueue: ") + each.queue +
                                       " r b b\nboard:\nb b b b b b b b b b b\n r r r r r r r r r r\n"));
    const PlayedGame game = QuickGames(file).Play(1);
    EXPECT_EQ(game.uselessShots, each.useless) << each.queue;
    // The useless shots all come at the start, one after the other, so the longest run equals
    // their number.
    EXPECT_EQ(game.uselessInARow, each.useless) << each.queue;
    EXPECT_EQ(game.uselessAtFirst, each.atFirst) << each.queue;
  }
}

TEST_F(LevelTrialTest, AGeneratedLevelBeginsWithTwoBubblesThatHaveSomethingToClear) {
  for (const int level : {216, 234, 344}) {
    const std::string file = folder_.Path("generated.txt");
    ASSERT_TRUE(Files::Write(file, generator::Generate(generator::PlanOf(level))));
    int useless = 0;
    // Adds up six seeds, so a single poor start among them fails the level.
    for (int seed = 1; seed <= 6; ++seed) useless += QuickGames(file).Play(seed).uselessAtFirst;
    EXPECT_EQ(useless, 0) << level;
  }
}

TEST_F(LevelTrialTest, TheSameSeedIsTheSameGame) {
  const PlayedGame first = PlayGame(FixedLevel(20), 3, PlayerSkill::beginner);
  EXPECT_EQ(PlayGame(FixedLevel(20), 3, PlayerSkill::beginner), first);
  // Another seed has to give another game, else the equality above would prove nothing.
  EXPECT_NE(PlayGame(FixedLevel(20), 4, PlayerSkill::beginner), first);

  const std::string file = folder_.Path("mixed.txt");
  for (int seed = 1; seed <= 9; ++seed) {
    ASSERT_TRUE(Files::Write(file, MixedLevelText(seed)));
    // The two games follow each other in one process, so anything the first leaves behind could
    // show as a difference in the second.
    const PlayedGame played = PlayGame(file, seed, PlayerSkill::fair, Help::all);
    EXPECT_EQ(PlayGame(file, seed, PlayerSkill::fair, Help::all), played) << "with all help, seed " << seed;
  }
}

TEST_F(LevelTrialTest, TellsWhereAGameGoesWrong) {
  // The part of a message that leads back to the spot: file, seed, turn and what the player aims
  // at.
  const auto place = AllOf(HasSubstr("level_5.txt, seed 7, turn "), HasSubstr("Player aims"));
  incident = [] { engine::Log::Error("Oh no"); };
  EXPECT_THAT(FaultOf(FixedLevel(5)), HasSubstr("Oh no"));
  // Takes a bubble from the pool and puts it nowhere, so that it is left over.
  incident = [] {
    shooter::PoolManager::GetInstance(engine::Load<engine::Template>("Bubbles/NormalColored"));
  };
  EXPECT_THAT(FaultOf(FixedLevel(5)), AllOf(place, HasSubstr("a bubble is left behind: NormalColored")));
  incident = [] {
    const auto& board = *engine::FindFirst<shooter::BubbleShooter>()->Board;
    board.Cells().front()->GetGameObject().transform.SetLocalScale(0.5f);
  };
  EXPECT_THAT(FaultOf(FixedLevel(5)), HasSubstr("a bubble isn't whole in its cell"));
  incident = [] { engine::FindFirst<shooter::BubbleLauncher>()->SetEnabled(false); };
  EXPECT_THAT(FaultOf(FixedLevel(5)), AllOf(place, HasSubstr("no shot leaves the launcher")));
  // Game time stands still from here on, yet the run has to end with a fault and not wait for
  // good.
  incident = [] { engine::Time::SetScale(0); };
  EXPECT_THAT(FaultOf(FixedLevel(5)), AllOf(place, HasSubstr("seconds in vain")));
}

}  // namespace
}  // namespace game
