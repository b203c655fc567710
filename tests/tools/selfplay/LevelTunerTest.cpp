/*
 * Checks how levels get their number of shots and how a folder of them is judged. ChooseShots
 * picks a count from the shots that sample games needed, WithShots writes it into the level's
 * text, TuneLevels does so for a list of levels, and CheckLevels plays them again to compare the
 * result with what they say. The command tests write small levels to a temporary folder and read
 * back the output and the files. Workers, tested last, runs jobs so that a crash, exit or hang in
 * one becomes an answer and the others go on.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <csignal>
#include <map>

#include "support/TestFolder.h"
#include "tools/generator/Campaign.h"
#include "tools/selfplay/LevelCheck.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/LevelTuner.h"
#include "tools/selfplay/ShotCount.h"
#include "tools/selfplay/Workers.h"

namespace game {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

TEST(LevelTunerTest, ChoosesTheCountThatSuitsTheDifficulty) {
  using enum generator::Difficulty;
  // The shots that ten games needed, so each game is worth 10 %. With 34 shots the seven games
  // from 22 to 34 are won, hence 70 % for the easy case; 26 shots win three, hence 30 %.
  const std::vector<int> spread = {22, 24, 26, 28, 30, 32, 34, 36, 38, 41};
  const struct {
    const char* name;
    int number;
    generator::Difficulty difficulty;
    // One entry for each game. The chosen count wins the games whose entry is no greater.
    std::vector<int> needed;
    int shots, winRate;
    bool meetsGoal;
  } cases[] = {
      {"easy", 100, Easy, spread, 34, 70, true},
      {"middling", 100, Medium, spread, 26, 30, true},
      {"hard", 100, Hard, spread, 22, 10, true},
      {"too short for a late level", 100, Easy, {8, 9, 10, 11}, 20, 100, false},
      {"but not for an early one", 12, Easy, {8, 9, 10, 11, 12}, 11, 80, true},
      {"the first hard one is kinder", 29, Hard, spread, 28, 40, true},
      {"than those after it", 59, Hard, spread, 26, 30, true},
      {"too long", 100, Easy, {39, 41, 41, 41}, 39, 25, false},
      {"too easy rather than never won", 100, Hard, {30, 30, 30, 41}, 30, 75, false},
      {"the very first", 0, Easy, {4, 5, 6, 9}, 19, 100, true},
  };
  // Some cases show limits that go before the win rate. Level 100 gets 20 shots though 11 would
  // win all its games, and number 0 gets 19 where 9 would do. With 39, 41, 41, 41 the count stays
  // at 39 and 25 %, and the goal counts as missed.
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    generator::LevelPlan plan{{.number = each.number}};
    plan.difficulty = each.difficulty;
    const ShotCount count = ChooseShots(each.needed, ShotGoal::Of(plan));
    EXPECT_EQ(count.shots, each.shots);
    EXPECT_EQ(count.winRate, each.winRate);
    EXPECT_EQ(count.meetsGoal, each.meetsGoal);
  }
}

TEST(LevelTunerTest, RewritesTwoLinesAndNothingElse) {
  const std::string tuned = "// shots: few\nshots: 25\nwinRate: 35  // Measured.\nboard:\nr r";
  // Whether both lines are there, one or none, the result has to be the same: old lines are
  // replaced and absent ones added before the board. The comment "// shots: few" must not be taken
  // for the setting.
  for (const std::string settings : {"shots: 9\nwinRate: 70\n", "shots: 9\n", ""}) {
    const std::string text = "// shots: few\n" + settings + "board:\nr r";
    // A winRate line alone doesn't make a level tuned, as the first of the three texts shows; it
    // takes the remark that it was measured.
    EXPECT_FALSE(IsTuned(text));
    EXPECT_EQ(WithShots(text, {25, 35}), tuned);
  }
  EXPECT_TRUE(IsTuned(tuned));
}

TEST(LevelTunerTest, AGameWithPlentyOfShotsTellsHowFewWinIt) {
  const engine::TestFolder folder;
  const std::string file = folder.Path("bands.txt");
  // The file allows a single shot, too few to win. The games below pass a count of their own,
  // which goes before it.
  ASSERT_TRUE(engine::Files::Write(file, std::string("shots: 1\nqueue: r g b g\nboard:\n"
                                                     "g b b b b b b b b b g\n r r r r r r r r r r\n")));
  const QuickGames games(file);
  for (int seed = 1; seed <= 3; ++seed) {
    const PlayedGame game = games.Play(seed, 30);
    ASSERT_TRUE(game.isWon);
    EXPECT_FALSE(games.Play(seed).isWon);
    // The game used 30 - shotsLeft shots, and it can't have needed fewer than the estimate allows
    // for: the figure may lie above those used, not below.
    EXPECT_GE(game.shotsNeeded, 30 - game.shotsLeft);
    EXPECT_TRUE(games.Play(seed, game.shotsNeeded).isWon);
    // Asks for two fewer, and so leaves open how a game with exactly one fewer ends.
    EXPECT_FALSE(games.Play(seed, game.shotsNeeded - 2).isWon);
  }
}

// A folder of levels whose boards one shot wins, or none.
class LevelCommandsTest : public testing::Test {
 protected:
  static constexpr const char* kSure = "queue: r\nboard:\nr r r r r r r r r r r\n";
  // Two single bubbles of different colours at opposite ends, tested with one shot, which can't
  // clear both.
  static constexpr const char* kHopeless = "board:\nr . . . . . . . . . b\n";
  // The first two shots, of few, have nothing to clear.
  static constexpr const char* kUseless =
      "queue: b b b r b\nboard:\nb b b b b b b b b b b\n r r r r r r r r r r\n";

  // Marks a level as generated. The tuner may then replace its board, and the check holds a fault
  // against both arch and comb.
  static inline const std::string kRecipe = "// recipe: arch + comb, variant 0, length 0\n";

  // Takes the path from the generator's plan, so that the files lie where the commands look for
  // them.
  std::string PathOf(int number) const { return levels_ + "/" + generator::PlanOf(number).TextPath(); }
  void Put(int number, const std::string& text) const {
    ASSERT_TRUE(engine::Files::Write(PathOf(number), text));
  }
  std::string TextOf(int number) const { return engine::Files::ReadText(PathOf(number)).value(); }

  // What it prints, and then what it throws.
  static std::string OutputOf(const std::function<void()>& command) {
    testing::internal::CaptureStdout();
    std::string error;
    try {
      command();
    } catch (const std::runtime_error& thrown) {
      error = std::string("Error: ") + thrown.what();
    }
    return testing::internal::GetCapturedStdout() + error;
  }

  engine::TestFolder folder_;
  // Has to stand after folder_, whose path it needs when it is initialised.
  std::string levels_ = folder_.Path("Levels");
};

TEST_F(LevelCommandsTest, TuningLeavesMeasuredGeneratedLevelsUnlessTheyWasteShotsAndDoesTheRest) {
  // Says 33 shots and 50 %, though one shot wins this board. A level that is tuned again loses
  // these figures; one that is left alone keeps them.
  const std::string stale = WithShots(kSure, {33, 50});
  Put(1, stale);
  Put(2, "shots: many");
  // The same text as level 1, yet this one is left as it is: the number decides here, not the
  // text.
  Put(61, stale);
  const std::string designed = WithShots(kUseless, {9, 100});
  Put(62, designed);
  Put(63, std::string("shots: 33\n") + kSure);
  // Wastes shots like level 62 but has a recipe line, so its board may be made anew, and the old
  // queue is gone afterwards.
  Put(80, kRecipe + WithShots(kUseless, {9, 100}));
  EXPECT_THAT(OutputOf([&] { TuneLevels("1-2,61-63,80", levels_, 2); }),
              AllOf(HasSubstr("2 levels are tuned already"), HasSubstr("level_2.txt: FAILED"),
                    HasSubstr("Error: 1 levels have failed, and 1 miss")));
  EXPECT_THAT(TextOf(1), AllOf(HasSubstr("winRate: 100"), Not(HasSubstr("shots: 33")), HasSubstr("r r r")));
  // A level that can't be read is reported, its text stays, and the levels after it are still
  // tuned.
  EXPECT_EQ(TextOf(2), "shots: many");
  EXPECT_EQ(TextOf(61), stale);
  EXPECT_EQ(TextOf(62), designed);
  EXPECT_THAT(TextOf(63), AllOf(HasSubstr("Measured"), HasSubstr(kSure)));
  EXPECT_THAT(TextOf(80), AllOf(HasSubstr("// recipe: "), Not(HasSubstr("queue: b b b r b"))));
}

TEST_F(LevelCommandsTest, ALevelWithANameOfItsOwnMayBeShort) {
  const std::string file = folder_.Path("mine.txt");
  ASSERT_TRUE(engine::Files::Write(file, std::string("shots: 30\n") + kSure));
  // The least count for numbered levels doesn't apply to a file given by its path, so a single
  // shot is accepted.
  EXPECT_THAT(OutputOf([&] { TuneLevels(file, levels_, 2); }), HasSubstr("1 shots win 100 %"));
}

TEST_F(LevelCommandsTest, TheCheckWantsEveryLevelWonFewUselessShotsAndNineInTenHonest) {
  Put(1, WithShots(kSure, {3, 85}));
  Put(2, WithShots(kSure, {3, 40}));
  Put(3, WithShots(kHopeless, {1, 10}));
  Put(5, WithShots(kUseless, {9, 100}));
  Put(61, kRecipe + WithShots(kUseless, {9, 100}));
  // Level 1 says 85 % and wins 100 %, which is near enough; level 2 says 40 % and isn't. Nine near
  // ones of ten make 90 % and pass, eight of nine make 88.9 % and fail. Level 4 has no file and
  // counts as an error.
  const std::string eightNear = "1,1,1,1,1,1,1,1,";
  const struct {
    std::string levels;
    const char* says;
    bool passes;
  } cases[] = {
      {eightNear + "1,2", "9 (90.0 %) are won as often as they say", true},
      {eightNear + "2", "not won as it says", false},
      {"3", "NEVER WON", false},
      {"5", "too many useless", false},
      {"61", "2 recipes are at fault", false},
      {eightNear + "1,4", "1 hung, crashed or logged an error", false},
  };
  for (const auto& each : cases) {
    const std::string output = OutputOf([&] { CheckLevels(each.levels, levels_, 4, 1); });
    EXPECT_THAT(output, HasSubstr(each.says));
    EXPECT_EQ(output.find("Error: ") == output.npos, each.passes) << output;
  }
}

TEST_F(LevelCommandsTest, TheCheckPlaysOnUntilItIsSureOfAFaultWhichWeighsNoMoreForThat) {
  Put(61, kRecipe + WithShots(kSure, {3, 100}));
  Put(62, kRecipe + WithShots(kSure, {3, 40}));
  // The empty braces leave the number of games open, where the test above fixes it at 4.
  const std::string output = OutputOf([&] { CheckLevels("61,62", levels_, {}, 1); });
  // The 70 % is the plain mean of the stated 100 % and 40 %. The level that needed more games to
  // be sure doesn't pull it to its side.
  EXPECT_THAT(output, HasSubstr("comb                    2    308 100 %   70 %"));
}

TEST(WorkersTest, AJobThatGoesWrongDoesNotStopTheRest) {
  std::map<std::size_t, std::string> answers;
  auto take = [&](std::size_t job, const Workers::Answer& answer) {
    // Appends, so that a job answered twice would show in the comparison.
    answers[job] += (answer.hasFailed ? "failed: " : "") + answer.text;
  };
  // One job for each way to end: an exception, a kill, an exit without an answer, an empty text
  // and a text. The empty text of job 3 is a proper answer and must not be mistaken for the silent
  // exit of job 2.
  auto work = [](std::size_t job) {
    if (job == 0) throw std::runtime_error("Oh no");
    if (job == 1) std::raise(SIGKILL);
    if (job == 2) _exit(0);
    return std::string(job - 3, 'x');
  };
  Workers{.count = 2}.Run(5, work, take);
  EXPECT_THAT(answers,
              ElementsAre(Pair(0, "failed: Oh no"), Pair(1, HasSubstr("failed: the game has crashed")),
                          Pair(2, "failed: the game has quit"), Pair(3, ""), Pair(4, "x")));

  // Needed because take appends, and job 0 already has an answer.
  answers.clear();
  Workers{.longestJob = 1}.Run(
      1,
      [](std::size_t) -> std::string {
        for (;;) pause();
      },
      take);
  EXPECT_EQ(answers[0], "failed: the game hangs");
}

}  // namespace
}  // namespace game
