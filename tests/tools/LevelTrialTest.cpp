/*
 * Plays levels automatically and checks the outcome: that the shipped ones run without a fault,
 * that their files match the texts they are made from, that a seed decides the game, and that a
 * fault is reported with its place. For the last, a test stores a function in sabotage, which a
 * frame step calls in the middle of the game that FaultOf plays.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/BubbleLauncher.h"
#include "BubbleShooterFramework/BubbleQueue.h"
#include "BubbleShooterFramework/PoolManager.h"
#include "engine/base/Log.h"
#include "engine/machine/Files.h"
#include "engine/machine/TestFolder.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "engine/resources/Template.h"
#include "tools/LevelText.h"
#include "tools/LevelTrial.h"

namespace game {
namespace {

using engine::Files;
using testing::AllOf;
using testing::HasSubstr;
using testing::IsEmpty;

// Stands between a level and its smooth course.
void (*sabotage)() = nullptr;
// Waits until the game's clock has passed 5 seconds, so that play is under way. The exchange
// clears the pointer before the call, so each sabotage strikes once.
[[maybe_unused]] const bool registered = engine::AddFrameStep(engine::FramePhase::Animate, 0, [] {
  if (sabotage && engine::Time::Now() > 5) std::exchange(sabotage, nullptr)();
});

class LevelTrialTest : public testing::Test {
 protected:
  // One that has not struck yet would otherwise hit the next test's game.
  ~LevelTrialTest() override { sabotage = nullptr; }

  // Empty when the game ends without a runtime_error; an exception of another kind goes through to
  // the test.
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

TEST_F(LevelTrialTest, EveryLevelCanBePlayed) {
  const std::string files = engine::ResourceFolder() + "/LevelData";
  // An expectation that fails doesn't end the loop, so one run names all levels that have a fault.
  for (const std::string& file : Files::List(files)) EXPECT_EQ(FaultOf(files + "/" + file), "");
}

// After a change: build/game --convert-level Data/Levels --to Data/Resources/LevelData
TEST_F(LevelTrialTest, LevelFilesAreMadeOfTheirTexts) {
  std::vector<std::string> problems;
  ConvertLevel(Files::PathOf(Files::Folder::Data, "Levels"), folder_.Path("levels"), problems);
  EXPECT_THAT(problems, IsEmpty());
  for (const std::string& file : Files::List(folder_.Path("levels")))
    EXPECT_TRUE(Files::ReadBytes(folder_.Path("levels/" + file)) ==
                Files::ReadBytes(engine::ResourceFolder() + "/LevelData/" + file))
        << file;
}

TEST_F(LevelTrialTest, TheSameSeedIsTheSameGame) {
  // Level and skill stay the same throughout, so only the seed, 3 or 4, can make the difference.
  const PlayedGame first = PlayGame("20", 3, PlayerSkill::beginner);
  EXPECT_EQ(PlayGame("20", 3, PlayerSkill::beginner), first);
  EXPECT_NE(PlayGame("20", 4, PlayerSkill::beginner), first);
}

TEST_F(LevelTrialTest, TellsWhereAGameGoesWrong) {
  const auto place = AllOf(HasSubstr("Level 5, seed 7, turn "), HasSubstr("Player aims"));
  sabotage = [] { engine::Log::Error("Oh no"); };
  EXPECT_THAT(FaultOf("5"), HasSubstr("Oh no"));
  // Takes a bubble from the pool and never gives it back, which the trial has to notice.
  sabotage = [] {
    shooter::PoolManager::GetInstance(engine::Load<engine::Template>("Bubbles/ColoredBubble"));
  };
  EXPECT_THAT(FaultOf("5"), AllOf(place, HasSubstr("a bubble is left behind: ColoredBubble")));
  sabotage = [] { engine::FindFirst<shooter::BubbleLauncher>()->SetEnabled(false); };
  EXPECT_THAT(FaultOf("5"), AllOf(place, HasSubstr("no shot leaves the launcher")));
  // With the scale at 0 the game's time stands still, so the wait for the end of the turn has to
  // fail.
  sabotage = [] { engine::Time::SetScale(0); };
  EXPECT_THAT(FaultOf("5"), HasSubstr("the turn is over"));
}

}  // namespace
}  // namespace game
