#include <gmock/gmock.h>

#include "BubbleShooterFramework/LevelTest.h"
#include "rules/bosses/BossBubbleShooter.h"

namespace game {
namespace {

class BossTest : public shooter::LevelTest {
 protected:
  static BossBubbleShooter& LoadBoss(std::string_view text) {
    return dynamic_cast<BossBubbleShooter&>(
        Load(engine::Load<engine::Template>("Gameplay/BossShooter"), Level(text)));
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
  At(*boss.Board, 1, 0).Pop();
  Frames(120);
  EXPECT_EQ(boss.Board->GetSize(), 1);
  EXPECT_TRUE(boss.IsGameWon());
  EXPECT_TRUE(boss.FinalBossBubbleDropped);
}

}  // namespace
}  // namespace game
