/*
 * Tests the game's own rules on top of the shooter: collecting, quests, scoring, boosters, streak
 * rewards and losing. LoadLevel builds a level without starting it, for tests that act on the
 * board directly; Play also starts it and lets 300 frames pass. Both record published quest events
 * in quests_ and keep the queue in queue_, so either must run before a test uses these.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/LevelTest.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "account/players/PfUserDataClass.h"
#include "content/records/QuestEventBus.h"
#include "events/streak/StreakEventsManager.h"
#include "rules/boosters/BoosterSequences.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/UserLevelStats.h"

namespace game {
namespace {

using shooter::BubbleType;
using testing::ElementsAre;
using testing::Pair;

class GameShooterTest : public shooter::LevelTest {
 protected:
  VuvavedBubbleShooter& LoadLevel(std::string_view text) {
    auto& game = dynamic_cast<VuvavedBubbleShooter&>(
        Load(engine::Load<engine::Template>("Gameplay/Shooter"), Level(text)));
    queue_ = game.GetBubbleQueue();
    QuestEventBus::Published.Add(&game, [this](QuestType quest, int count, const std::string&) {
      quests_.emplace_back(quest, count);
    });
    return game;
  }
  VuvavedBubbleShooter& Play(std::string_view text) {
    auto& game = LoadLevel(text);
    game.StartGame();
    Frames(300);
    return game;
  }

  shooter::BubbleQueue* queue_ = nullptr;
  std::vector<std::pair<QuestType, int>> quests_;
};

TEST_F(GameShooterTest, EachPombleCountsWhenItArrivesAndTheLastOneWins) {
  auto& game = Play("mode: RescueWumple\nshots: 5\nP = ItemBubble\nboard:\nr P P\n");
  int updates = 0;
  game.CollectionCountUpdated.Add(&game, [&] { ++updates; });
  for (int col : {1, 2}) {
    At(*game.Board, col, 0).Drop();
    Frames(10);
    // Ten frames after the drop the item is still on its way, so the count lags by one; for column
    // 2 this also shows that the win waits for the arrival.
    EXPECT_EQ(updates, col - 1);
    EXPECT_FALSE(game.IsGameWon());
    Frames(240);
    EXPECT_EQ(updates, col);
  }
  EXPECT_TRUE(game.IsGameWon());
  // Both items are published as a single event with a count of 2.
  game.TriggerNewBubblesPoppedQuest();
  EXPECT_THAT(quests_, testing::Contains(Pair(QuestType::collectItem, 2)));
}

TEST_F(GameShooterTest, ACaptiveCountsOnceAndBringsFireworks) {
  auto& game = Play(
      "mode: RescueWumple\nshots: 9\nP = ItemBubble\nN = NpcBubble\nC = NpcBubble npcCenter\n"
      "board:\nb N N P P\n N C N\n. N N\n");
  int fireworks = 0;
  game.BonusFireworksStartedEvent.Add(&game, [&] { ++fireworks; });
  At(*game.Board, 1, 0).Pop();
  // Seven cells leave the board but make one captive, and the level is won although two items were
  // never collected.
  EXPECT_EQ(game.totalCollectionCollected(), 1);
  EXPECT_EQ(fireworks, 1);
  EXPECT_TRUE(game.IsGameWon());
}

TEST_F(GameShooterTest, PopsArePublishedOnceAndAWinScoresForTheWeek) {
  auto& game = LoadLevel("shots: 5\nboard:\nr r y t b\n");
  // Pops and drops count alike: three popped and one dropped make four, and the reds are one of
  // each.
  for (int col : {0, 2, 3}) At(*game.Board, col, 0).Pop();
  At(*game.Board, 1, 0).Drop();
  game.TriggerNewBubblesPoppedQuest();
  auto points = [] { return PfUserDataClass::GetStatistic(PfUserDataClass::GetWeeklyLeaderboardKey(false)); };
  const int before = points();
  game.Win();
  // The list is exact, so it also shows that winning does not publish the pops a second time and
  // that teal has no entry of its own.
  EXPECT_THAT(quests_, ElementsAre(Pair(QuestType::popAnyBubble, 4), Pair(QuestType::popRedBubble, 2),
                                   Pair(QuestType::popYellowBubble, 1), Pair(QuestType::beatLevel, 1)));
  EXPECT_EQ(points(), before + 5);

  using shooter::BaseGameInitializer;
  BaseGameInitializer::SetLevelConfiguration(BaseGameInitializer::isMiniMapLevel, true);
  game.Win();
  // The setting is not tied to this level, so it is put back for whatever runs next.
  BaseGameInitializer::SetLevelConfiguration(BaseGameInitializer::isMiniMapLevel, false);
  EXPECT_EQ(points(), before + 5);
}

TEST_F(GameShooterTest, APlusBubbleRefillsAnEmptyQueueUnlessItFalls) {
  auto& game = LoadLevel("shots: 1\nP = PlusBubble\nboard:\nr P r P\n");
  queue_->SetBubbleCount(0);
  // A fall gives nothing, so the three shots counted below come from the popped one alone.
  At(*game.Board, 3, 0).Drop();
  EXPECT_EQ(queue_->BubbleCount(), 0);
  At(*game.Board, 1, 0).Pop();
  Frames(60);
  EXPECT_EQ(queue_->BubbleCount(), 3);
  // Three shots are counted, but just one bubble exists in the queue.
  EXPECT_EQ(queue_->Bubbles().size(), 1u);
}

TEST_F(GameShooterTest, ABoosterSwitchedOffLeavesShotsAndLayersAsTheyWere) {
  auto& game = Play("shots: 5\nboard:\nr b\n");
  const shooter::IBubble* first = queue_->ActiveBubble();
  auto layer = [&] { return At(*game.Board, 0, 0).Object().Layer(); };
  using enum BoosterType;
  for (BoosterType booster : {RainbowBubble, HorizontalZap, VerticalZap, ColorClear}) {
    SCOPED_TRACE(engine::EnumName(booster));
    ASSERT_TRUE(game.ActivateBoosterBubble(booster));
    // The booster comes on top of the five shots; switching it off must bring back the same active
    // bubble, not merely the same count.
    EXPECT_EQ(queue_->BubbleCount(), 6);
    // ColorClear is the one booster here that moves the board's bubbles to another layer, so that
    // move has to be undone as well.
    EXPECT_EQ(layer(), booster == ColorClear ? shooter::kSinkHoleLayer : shooter::kBoardLayer);
    game.DeactivateBoosterBubble(booster);
    EXPECT_EQ(queue_->BubbleCount(), 5);
    EXPECT_EQ(queue_->ActiveBubble(), first);
    EXPECT_EQ(layer(), shooter::kBoardLayer);
  }
}

TEST_F(GameShooterTest, BoughtBubblesHoldTheSlingUntilTheyAreThere) {
  auto& game = Play("shots: 1\nboard:\nr b\n");
  game.ActivateAddMoreBubbles(5);
  Frames(10);
  // Without this lock the player could shoot while the bought bubbles are still being added.
  // Afterwards 1 + 5 = 6 shots are counted, two of them present as bubbles.
  EXPECT_FALSE(game.GetBubbleLauncher()->shootingEnabled);
  Frames(120);
  EXPECT_TRUE(game.GetBubbleLauncher()->shootingEnabled);
  EXPECT_EQ(queue_->BubbleCount(), 6);
  EXPECT_EQ(queue_->Bubbles().size(), 2u);
}

TEST_F(GameShooterTest, AStreakGivesTheRewardsOfItsStepsOnly) {
  auto& game = Play("shots: 5\nboard:\nr b\n");
  StreakEventData streak;
  streak.m_firstStreakReward.booster = BoosterType::MoreBubbles;
  streak.m_secondStreakReward.booster = BoosterType::VerticalZap;
  streak.m_thirdStreakReward.booster = BoosterType::IncreasedSuperFillRate;
  const struct {
    int progress, shots;
    float fillRate;
  } cases[] = {{0, 0, 1}, {1, 3, 1}, {2, 4, 1}, {5, 4, 1.15f}};
  for (const auto& [progress, shots, fillRate] : cases) {
    SCOPED_TRACE(progress);
    // The cases share one level and its queue keeps growing, so the count is read afresh each
    // time. Progress must not fall from case to case, as rewards already given stay.
    const int before = queue_->BubbleCount();
    game.StartRoutine(game.Object().Get<BoosterSequences>()->Streak(streak, progress));
    Frames(300);
    EXPECT_EQ(queue_->BubbleCount() - before, shots);
    EXPECT_EQ(game.IsStreakBooster(*queue_->ActiveBubble()), progress >= 2);
    EXPECT_EQ(game.super()->fillMultiplier, fillRate);
  }
}

TEST_F(GameShooterTest, TheLossEmptiesTheQueueBeforeItIsAnnounced) {
  auto& game = Play("shots: 5\nboard:\nr b\n");
  // Puts a booster into the queue, so that there is something to remove even with the count at
  // zero.
  game.ActivateRainbowBubble();
  queue_->SetBubbleCount(0);
  // Empty until the event comes, which keeps a loss that was never announced apart from a queue
  // with no bubbles. The size is read inside the handler because the order of the two is what
  // matters.
  std::optional<size_t> left;
  game.GameOverEvent.Add(&game, [&](bool) { left = queue_->Bubbles().size(); });
  game.Lose();
  Frames(170);
  EXPECT_EQ(left, 0u);
}

}  // namespace
}  // namespace game
