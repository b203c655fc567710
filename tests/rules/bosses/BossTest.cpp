/*
 * Plays boss levels written as text and checks how the boss loses health, strikes back and is
 * beaten. The fixture loads the boss template, starts the level and steps frames until input is
 * enabled; a turn is then played by dropping chosen freeze balls and firing one shot straight up.
 * Game time passes through Frames, so an expectation speaks of the state after the frames stepped
 * so far. The number given as freezeBalls sets the health, and a fallen ball takes its share: with
 * two, life goes from 1 to 0.5.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/LevelTest.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "rules/bosses/BossAnimationController.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "rules/bosses/FreezeBallBubble.h"
#include "support/CapturedLog.h"

namespace game {
namespace {

using shooter::BubbleColorMask;
using shooter::BubbleType;

class BossTest : public shooter::LevelTest {
 protected:
  static BossBubbleShooter& LoadBoss(std::string_view text) {
    return dynamic_cast<BossBubbleShooter&>(
        Load(engine::Load<engine::Template>("Gameplay/BossShooter"), Level(text)));
  }

  // Steps two frames before the first look, because input may still be enabled at the call and the
  // wait would then end at once. Gives up after 1200 more and returns false, so a stuck level
  // fails its test instead of hanging it.
  bool PlayersTurnComes(const shooter::BubbleShooter& shooter) {
    Frames(2);
    for (int frame = 0; frame < 1200 && !shooter.InputEnabled(); ++frame) Frames(1);
    return shooter.InputEnabled();
  }

  // Lets the freeze balls of these columns fall, and plays a turn whose shot matches nothing.
  void Hit(BossBubbleShooter& boss, std::initializer_list<int> columns, BubbleColorMask color) {
    // The balls fall before the shot, so their damage belongs to the turn that the shot ends.
    for (int col : columns) At(*boss.Board, col, 0).Drop();
    shooter::IBubble* shot = boss.GetBubbleQueue()->Dequeue();
    shot->SetBubbleColorMask(color);
    shooter::BubbleLauncher& launcher = *boss.GetBubbleLauncher();
    shooter::TrajectoryData path;
    // A failed ASSERT leaves only this helper; the calling test goes on.
    ASSERT_TRUE(launcher.GetTrajectory(engine::Vec2(shot->GetGameObject().transform.Position()), {0, 1},
                                       false, path));
    launcher.Shoot(shot, path, launcher.ShootingSpeed());
    ASSERT_TRUE(PlayersTurnComes(boss));
  }

  static std::ptrdiff_t Count(const BossBubbleShooter& boss, BubbleType type) {
    return std::ranges::count(shooter::BoardSnapshot(*boss.Board), type, &shooter::IBubble::GetBubbleType);
  }

  // With a health of four, and one full row.
  BossBubbleShooter& StartBoss(const std::string& attacks) {
    // Each of the four balls is worth 25 percent, so one fallen ball puts the boss exactly on a
    // threshold of 75.
    auto& boss = LoadBoss("mode: BossQuibb\nshots: 9\nfreezeBalls: 4\n" + attacks +
                          "\nF = r + FreezeBall layer=1\nboard:\nF F F F b b b b b b b\n");
    boss.StartGame();
    // EXPECT, since ASSERT cannot be used in a function that returns a value.
    EXPECT_TRUE(PlayersTurnComes(boss));
    return boss;
  }
};

TEST_F(BossTest, AFreezeBallTakesItsCellAndHurtsTheBossOnceWhenItFalls) {
  auto& boss =
      LoadBoss("mode: BossQuibb\nshots: 9\nfreezeBalls: 2\nF = r + FreezeBall layer=1\nboard:\nb F F\n");
  std::vector<float> lives;
  boss.BossLifeChanged.Add(&boss, [&](float life) { lives.push_back(life); });
  boss.StartGame();
  Frames(600);
  auto& ball = At(*boss.Board, 1, 0);
  ASSERT_EQ(ball.GetBubbleType(), shooter::BubbleType::FreezeBall);
  // Popping neither removes the ball nor costs life: the list checked below holds just the one
  // value that the drop reports.
  ball.Pop();
  EXPECT_FALSE(ball.IsPopped());
  ball.Drop();
  Frames(300);
  EXPECT_THAT(lives, testing::ElementsAre(0.5f));
  EXPECT_FALSE(boss.BubblesArePopping());
  EXPECT_FALSE(boss.IsGameWon());
  At(*boss.Board, 2, 0).Drop();
  EXPECT_TRUE(boss.IsGameWon());
}

TEST_F(BossTest, PoppingOneCellOfTheCaptiveTakesItsSevenAndWins) {
  auto& boss = LoadBoss(
      "mode: BossWithNpc\nshots: 9\nN = NpcBubble\nC = NpcBubble npcCenter\n"
      "board:\nb N N\n N C N\n. N N\n");
  EXPECT_EQ(boss.bossLife, 1);
  // This is an edge cell, not the centre at (1, 1). The seven N and C cells go together, which
  // leaves one bubble of eight.
  At(*boss.Board, 1, 0).Pop();
  Frames(120);
  EXPECT_EQ(boss.Board->GetSize(), 1);
  EXPECT_TRUE(boss.IsGameWon());
  EXPECT_TRUE(boss.FinalBossBubbleDropped);
}

TEST_F(BossTest, EachThresholdBringsItsAttackOnceAlsoWhenOneTurnPassesTwo) {
  auto& boss = StartBoss(
      "attack: health 75, stone 1, attacks 2\nattack: health 50, green 1, cover 100, attacks 3\n"
      "attack: health 30, stone 1, cover 100, attacks 1");
  const auto raised = [&] {
    return std::pair(Count(boss, BubbleType::StoneBubble), Count(boss, BubbleType::CoverBubble));
  };
  int strikes = 0;
  boss.BossCounterActivated.Add(&boss, [&] { ++strikes; });
  Hit(boss, {0}, BubbleColorMask::purple);
  EXPECT_THAT(raised(), testing::Pair(2, 0)) << "exactly at the threshold";
  Hit(boss, {}, BubbleColorMask::teal);
  EXPECT_EQ(strikes, 1);

  // Clears the two stones of the first attack, so that the next count shows new ones alone. The
  // loop walks a snapshot because dropping changes the board.
  for (shooter::IBubble* bubble : shooter::BoardSnapshot(*boss.Board))
    if (bubble->GetBubbleType() == BubbleType::StoneBubble) bubble->Drop();
  // Health goes from 75 to 25 and passes 50 and 30 in one turn. Three covered greens and one bare
  // stone give the pair (1, 3), and the counter event fires once for both attacks.
  Hit(boss, {1, 2}, BubbleColorMask::yellow);
  EXPECT_THAT(raised(), testing::Pair(1, 3)) << "only coloured ones are covered";
  EXPECT_EQ(strikes, 2);
  for (const shooter::IBubble* bubble : shooter::BoardSnapshot(*boss.Board))
    EXPECT_GT(bubble->BubbleArt()->transform.LocalScale().x, 0.5f) << "all have flown in";
}

TEST_F(BossTest, AnAttackTakesOnlyCellsThatTouchABubbleAndOneWithoutWeightsHoldsNothingUp) {
  // One ball leaves 75, below both thresholds. The attack without weights ends in a log line, and
  // the other one still runs.
  auto& boss = StartBoss("attack: health 80, attacks 5\nattack: health 90, green 1, attacks 99");
  CapturedLog log;
  Hit(boss, {0}, BubbleColorMask::purple);
  // Far fewer than 99 land. The second row fills up around the purple shot and the third gets just
  // two, so a cell that touches nothing but a bubble of the same attack stays empty.
  EXPECT_THAT(Rows(*boss.Board), testing::ElementsAre(testing::_, testing::MatchesRegex("g{4,5}pg{4,5}"),
                                                      testing::MatchesRegex("[.]+gg")));
  EXPECT_THAT(log.lines, testing::Contains(testing::HasSubstr("Failed to GetCounterAttackBubble")));
}

TEST_F(BossTest, WithoutHisFigureHeStillCastsAndStrikesBack) {
  auto& boss = LoadBoss(
      "mode: BossQuibb\nshots: 9\nfreezeBalls: 2\nattack: health 50, stone 1, attacks 1\n"
      "F = r + FreezeBall layer=1\nboard:\nF F b b b b b b b b b\n");
  // Cleared before the start, so that both the cast and the counter-attack have to manage without
  // it.
  boss.bossAnimationLoader = nullptr;
  CapturedLog log;
  boss.StartGame();
  ASSERT_TRUE(PlayersTurnComes(boss));
  Hit(boss, {0}, BubbleColorMask::purple);
  EXPECT_EQ(boss.bossLife, 0.5f);
  EXPECT_EQ(Count(boss, BubbleType::StoneBubble), 1);
}

TEST_F(BossTest, OneFigureIsLoadedAtATime) {
  using enum Boss;
  auto& loader = engine::NewObject<BossAnimationLoader>("Stage");
  std::vector<BossAnimationController*> answers;
  const auto keep = [&](BossAnimationController* figure) { answers.push_back(figure); };
  CapturedLog log;
  loader.LoadBossAnimation(keep, Morvath);
  loader.LoadBossAnimation(keep, Quibb);
  // No frame has passed yet: the second request is answered with null during its own call, while
  // the first is still loading.
  EXPECT_THAT(answers, testing::ElementsAre(nullptr));
  for (int frame = 0; frame < 600 && loader.IsLoading(); ++frame) Frames(1);
  ASSERT_THAT(answers, testing::ElementsAre(nullptr, testing::NotNull()));
  EXPECT_EQ(answers.back()->Object().Name(), "Morvath(Clone)");
  EXPECT_THAT(log.lines, testing::Contains(testing::HasSubstr("is already running")));
}

TEST_F(BossTest, TheLevelBeginsThoughFreezeBallsLeaveInTheMiddleOfTheirCast) {
  auto& boss =
      LoadBoss("mode: BossQuibb\nshots: 9\nfreezeBalls: 3\nF = r + FreezeBall layer=1\nboard:\nb F F F\n");
  auto& taken = dynamic_cast<FreezeBallBubble&>(At(*boss.Board, 1, 0, 1));
  boss.StartGame();
  for (int frame = 0; frame < 600 && !taken.IsBeingCast(); ++frame) Frames(1);
  Frames(10);
  ASSERT_TRUE(taken.IsBeingCast());
  // The cell is emptied first, while the ball still knows its position. It leaves without a drop,
  // so it must not count as damage.
  boss.Board->RemoveCell(taken.Position(), 1);
  shooter::PoolManager::PoolObject(&taken.Object());
  At(*boss.Board, 2, 0, 1).Drop();
  EXPECT_TRUE(PlayersTurnComes(boss));
  Frames(300);
  EXPECT_EQ(boss.DroppedBalls(), 1);
  // Of the three balls only the last finishes its cast and replaces its red bubble. The blue one
  // and the other two reds make three coloured ones.
  EXPECT_EQ(Count(boss, BubbleType::FreezeBall), 1);
  EXPECT_EQ(Count(boss, BubbleType::NormalColored), 3) << "they took no cell";
  EXPECT_FALSE(boss.BubblesArePopping());
}

}  // namespace
}  // namespace game
