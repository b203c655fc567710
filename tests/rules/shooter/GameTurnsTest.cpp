#include <gmock/gmock.h>

#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/animation/Animator.h"
#include "engine/app/Driver.h"
#include "engine/graphs/StateGraph.h"
#include "engine/machine/Files.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/shooter/WumpleBoard.h"
#include "support/TestFolder.h"
#include "tools/levels/ChosenLevel.h"

namespace game {
namespace {

class GameTurnsTest : public testing::Test {
 protected:
  void Play(const std::string& text) {
    ASSERT_TRUE(engine::Files::Write(folder_.Path("level.txt"), text));
    chosen_.emplace(folder_.Path("level.txt"));
    driver_.Open("VuvavedGameplay");
    driver_.WaitUntil("the level", [&] { return bool(level_ = engine::FindFirst<VuvavedBubbleShooter>()); });
    WaitForState("Player aims");
  }
  const std::string& State() const { return level_->Object().Get<engine::StateGraph>()->CurrentState(); }
  void WaitForState(const std::string& state) {
    driver_.WaitUntil(state, [&] { return State() == state; }, 30);
  }
  void ShootUp() { driver_.TapAt(engine::Camera::Main()->WorldToScreen({0, 5})); }
  bool IsDim() { return driver_.Find("Celebration/Scrim").Get<engine::Animator>()->GetBool("on"); }

  engine::TestFolder folder_;
  std::optional<ChosenLevel> chosen_;
  engine::Driver driver_{{540, 960}};
  engine::Ref<VuvavedBubbleShooter> level_;
};

TEST_F(GameTurnsTest, ALockHoldsTheTurnEvenAfterTheLastShot) {
  Play("shots: 1\nqueue: r\nboard:\nb b");
  auto& locks = dynamic_cast<WumpleBoard&>(*level_->Board).TurnLocks;
  locks.insert("someone");
  ShootUp();
  driver_.Wait(5);
  EXPECT_EQ(State(), "Special bubbles act");
  locks.clear();
  WaitForState("Lost");
}

TEST_F(GameTurnsTest, AfterTheIntroAShotStillFliesIntoASleepingGhost) {
  Play("shots: 5\nqueue: r\nH = b + GhostBubble\nboard:\nb . . . r H r");
  ShootUp();
  WaitForState("Bubbles pop");
  WaitForState("Player aims");
  EXPECT_EQ(level_->Board->GetBubbleColorsOnBoard(false), shooter::BubbleColorMask::blue);
}

TEST_F(GameTurnsTest, ABigShotIsPraisedAndDimsThePlaceForAWhile) {
  Play("shots: 5\nqueue: r\nsuper: North, red, 30\nboard:\nb r r r r r r r r r b\n r r r r r r r r r r");
  ShootUp();
  WaitForState("Bubbles pop");
  WaitForState("Player aims");
  EXPECT_TRUE(driver_.Find("Praise(Clone)").IsActive());
  EXPECT_TRUE(IsDim());
  driver_.Wait(2);
  EXPECT_FALSE(IsDim());
}

TEST_F(GameTurnsTest, TheWinStaysDimWhateverFireworksComeAroundIt) {
  Play("shots: 5\nqueue: r\nsuper: North, red, 30\nboard:\nr r r r r r r r r r r");
  ShootUp();
  WaitForState("Won");
  level_->BonusFireworksStartedEvent();
  driver_.Wait(3);
  EXPECT_TRUE(IsDim());
}

TEST_F(GameTurnsTest, ABossLevelIsNeverDimmed) {
  Play("mode: BossQuibb\nshots: 9\nfreezeBalls: 1\nF = r + FreezeBall layer=1\nboard:\nb F\n");
  level_->BonusFireworksStartedEvent();
  EXPECT_FALSE(IsDim());
  level_->isWinCheatActivated = true;
  WaitForState("Won");
  EXPECT_FALSE(IsDim());
  EXPECT_TRUE(driver_.Find("WinEffect(Clone)").IsActive());
}

}  // namespace
}  // namespace game
