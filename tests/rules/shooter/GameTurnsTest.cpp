/*
 * Plays small levels written as text and checks how the level's state graph moves through its
 * turns: locks, praise and dimming, win and loss, the character's clips, the HUD and the height of
 * the board. Play writes the text, chooses it as the level, opens the gameplay scene and comes
 * back once the graph stands in "Player aims", so a test acts from a settled turn. After that,
 * tests tap or change public members and wait for states by name, which ties them to the names
 * used in the graph.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/board/ScreenEdges.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/characters/BaseNpcAnimationController.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/app/Driver.h"
#include "engine/files/Files.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/sound/AudioClip.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/shooter/WumpleBoard.h"
#include "support/TestFolder.h"
#include "tools/levels/ChosenLevel.h"
#include "ui/audio/AudioManager.h"

namespace game {
namespace {

class GameTurnsTest : public testing::Test {
 protected:
  explicit GameTurnsTest(engine::Vec2 screen = {540, 960}) : driver_(screen) {}

  void Play(const std::string& text) {
    ASSERT_TRUE(engine::Files::Write(folder_.Path("level.txt"), text));
    chosen_.emplace(folder_.Path("level.txt"));
    driver_.Open("VuvavedGameplay");
    // The search runs anew at each poll and stores what it finds, so level_ is set by the time the
    // wait ends.
    driver_.WaitUntil("the level", [&] { return bool(level_ = engine::FindFirst<VuvavedBubbleShooter>()); });
    WaitForState("Player aims");
  }
  const std::string& State() const { return level_->Object().Get<engine::StateGraph>()->CurrentState(); }
  void WaitForState(const std::string& state) {
    driver_.WaitUntil(
        state, [&] { return State() == state; }, 30);
  }
  // The target is given in world units and converted, so the shot goes to the same place of the
  // board on either screen size.
  void ShootUp() { driver_.TapAt(engine::Camera::Main()->WorldToScreen({0, 5})); }
  bool IsDim() { return driver_.Find("Celebration/Scrim").Get<engine::Animator>()->GetBool("on"); }
  WumpleBoard& Board() const { return dynamic_cast<WumpleBoard&>(*level_->Board); }
  engine::SkeletonPlayer& Figure() const {
    return *Board().wumpleAnim->Object().GetInChildren<engine::SkeletonRenderer>()->Player();
  }
  // Runs one action beside the level's turns, and answers the seconds that it took.
  double Run(const std::string& action) {
    // The action gets a graph of its own: "Acts" runs it and passes on to the empty "Done", so the
    // time until "Done" is how long the action held its state. Each call adds one more StateGraph
    // to the level's object and takes none off.
    auto data = std::make_shared<engine::GraphData>();
    data->start = "Acts";
    data->states["Acts"] = {.actions = {engine::Json::Parse(action)}, .on = {}, .then = "Done"};
    data->states["Done"] = {};
    auto& graph = level_->Object().Add<engine::StateGraph>();
    graph.SetGraph(data);
    const double begin = engine::Time::Now();
    driver_.WaitUntil(action, [&] { return graph.CurrentState() == "Done"; });
    return engine::Time::Now() - begin;
  }

  // Members are destroyed from last to first, so the driver goes before the chosen level, and the
  // folder with the level's text goes last.
  engine::TestFolder folder_;
  std::optional<ChosenLevel> chosen_;
  engine::Driver driver_;
  engine::Ref<VuvavedBubbleShooter> level_;
};

TEST_F(GameTurnsTest, ALockHoldsTheTurnEvenAfterTheLastShot) {
  Play("shots: 1\nqueue: r\nboard:\nb b");
  // The red shot matches neither blue bubble, so the level can only be lost. The lock must keep
  // the graph from getting there for as long as it is in the set.
  auto& locks = Board().TurnLocks;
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
  // The mask must be exactly blue, so a single red left on the board, the shot included, would
  // fail here.
  EXPECT_EQ(level_->Board->GetBubbleColorsOnBoard(false), shooter::BubbleColorMask::blue);
}

TEST_F(GameTurnsTest, ABigShotIsPraisedAndDimsThePlaceForTwoSeconds) {
  // The reds are 9 and 10, and the shot makes 20. The blue corners stay, so the turn ends in
  // aiming again and not in a win.
  Play("shots: 5\nqueue: r\nsuper: North, red, 30\nboard:\nb r r r r r r r r r b\n r r r r r r r r r r");
  ShootUp();
  WaitForState("Bubbles pop");
  driver_.WaitUntil("the dusk", [&] { return IsDim(); });
  // The turn has to be back at aiming within the two seconds, or the light would be noticed late
  // and the difference would exceed 2.1.
  const double begin = engine::Time::Now();
  WaitForState("Player aims");
  EXPECT_TRUE(driver_.Find("Praise(Clone)").IsActive());
  driver_.WaitUntil("the light", [&] { return !IsDim(); });
  EXPECT_NEAR(engine::Time::Now() - begin, 2, 0.1);
}

TEST_F(GameTurnsTest, TheWinStaysDimWhateverFireworksComeAroundIt) {
  Play("shots: 5\nqueue: r\nsuper: North, red, 30\nboard:\nr r r r r r r r r r r");
  ShootUp();
  WaitForState("Won");
  level_->BonusFireworksStartedEvent();
  // Three seconds outlast the two of a dusk during play, so a timer started by the fireworks would
  // have brought the light back by now.
  driver_.Wait(3);
  EXPECT_TRUE(IsDim());
}

TEST_F(GameTurnsTest, ABossLevelIsNeverDimmed) {
  Play("mode: BossQuibb\nshots: 9\nfreezeBalls: 1\nF = r + FreezeBall layer=1\nboard:\nb F\n");
  EXPECT_EQ(AudioManager::Instance().GetActiveBackgroundMusic(),
            engine::Load<engine::AudioClip>("Music/Boss"));
  level_->BonusFireworksStartedEvent();
  EXPECT_FALSE(IsDim());
  // The flag alone brings the level to "Won" here, without a shot.
  level_->isWinCheatActivated = true;
  WaitForState("Won");
  EXPECT_FALSE(IsDim());
  EXPECT_TRUE(driver_.Find("WinEffect(Clone)").IsActive());
}

TEST_F(GameTurnsTest, TheCharacterSulksUntilTheSecondChance) {
  Play("shots: 1\nqueue: r\nsuper: Bomb, red, 30\nboard:\nb b");
  std::string lastClip;
  // Only the last finished clip is kept, so "Lose" must have played to its end before GameIsOver
  // turns true.
  Figure().Completed.Add([&](const std::string& clip) { lastClip = clip; });
  ShootUp();
  driver_.WaitUntil("the loss", [&] { return level_->GameIsOver; });
  EXPECT_EQ(lastClip, "Lose");
  level_->SecondChance();
  WaitForState("Player aims");
  EXPECT_EQ(Figure().Playing(0), "idle");
}

TEST_F(GameTurnsTest, AClipHoldsItsStateButALosingOneNeverForLong) {
  Play("shots: 5\nqueue: r\nsuper: North, red, 30\nboard:\nb b");
  const std::string lose = R"({"do": "BubbleShooterAnimSuperWumpleLose"})";
  EXPECT_GT(Run(R"({"do": "PlaySuperWumpleAnimAction", "m_clipName": "Super"})"), 0.5);
  // The upper bound lies below the three seconds measured next, which shows that the clip's own
  // end let the state go and not the time limit.
  EXPECT_THAT(Run(lose), testing::AllOf(testing::Gt(0.5), testing::Lt(2.9)));
  // With the figure switched off the action falls back on its limit of three seconds, so a level
  // can't hang on a clip that never ends.
  Board().wumpleAnim->Object().SetActive(false);
  EXPECT_NEAR(Run(lose), 3, 0.1);
}

TEST_F(GameTurnsTest, AGraphCanHideTheHud) {
  Play("shots: 5\nqueue: r\nboard:\nb b");
  const auto& hud = *engine::FindFirst<VuvavedGameplayHud>();
  ASSERT_TRUE(hud.IsOn());
  Run(R"({"do": "BubbleShooterHideGameplayHudAction"})");
  EXPECT_FALSE(hud.IsOn());
}

class TallScreenTest : public GameTurnsTest {
 protected:
  // 500 by 900 has a width of 0.556 of its height against 0.5625 for the default screen, so it is
  // the taller one in shape despite having fewer pixels.
  TallScreenTest() : GameTurnsTest({500, 900}) {}
};

TEST_F(TallScreenTest, TheBoardHangsLowerOnceHoweverOftenItIsSetUp) {
  Play("shots: 5\nqueue: r\nboard:\nb b");
  // Play has already brought up the board, so a lowering that was added on top at each Init would
  // make the gap larger than 3.3.
  Board().Init();
  EXPECT_NEAR(shooter::ScreenEdges::Now().safeTop - Board().MaxY(), 3.3, 0.01);
}

}  // namespace
}  // namespace game
