/*
 * Plays whole levels on the real shooter templates and follows their state graph by the names of
 * its states. Play loads a level and starts the game, WaitFor steps frames until a state is
 * reached, and Shoot fires straight up without going through player input. The tests disturb the
 * course on purpose, by destroying bubbles, dropping the board or starting another game, and check
 * that it neither hangs nor ends wrongly. Events of the shooter are used to step in at exact
 * moments of a turn.
 */
#include "BubbleShooterFramework/LevelTest.h"
#include "BubbleShooterFramework/board/ScreenEdges.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"
#include "engine/graphs/StateGraph.h"
#include "engine/physics/Collider.h"
#include "rules/shooter/SegmentedBubbleShooter.h"
#include "services/analytics/FirebaseConstants.h"
#include "support/CapturedLog.h"

namespace shooter {
namespace {

using testing::ElementsAre;

// Lets nothing land.
class Bouncer : public BaseBubble, public IHandleInterruptBubbleLanding {
 public:
  bool OnInterruptBubbleLanding(IBubble*, VectorHex) override { return false; }
};

// Flies past the board and takes some time for it.
class Passer : public BaseBubble, public IDontLandOnBoard {
 public:
  // The turn asks this to learn whether the flight is over; the test decides when by setting
  // isDone.
  bool IsDone() const override { return isDone; }
  void FinishedTrajectory() override {}
  bool isDone = false;
};

// The course of real levels, as their graphs have it.
class TurnsTest : public LevelTest {
 protected:
  void Play(const char* prefab, std::string_view level) {
    shooter_ = &Load(engine::Load<engine::Template>(prefab), Level(level));
    shooter_->StartGame();
  }
  void PlayNormal(std::string_view level) {
    Play("Gameplay/Shooter", level);
    WaitFor("Player aims");
  }

  const std::string& State() const { return shooter_->Object().Get<engine::StateGraph>()->CurrentState(); }
  void WaitFor(const std::string& state) {
    // The state is checked before the first frame, so a state that already holds returns at once.
    // After 1200 frames the test fails with the name of the state it is stuck in.
    for (int frames = 0; State() != state; ++frames) {
      ASSERT_LT(frames, 1200) << "hangs in \"" << State() << "\" instead of \"" << state << "\"";
      Frames(1);
    }
  }
  IBubble* Shoot(IBubble* bubble = nullptr) {
    BubbleLauncher& launcher = *shooter_->GetBubbleLauncher();
    if (!bubble) bubble = shooter_->GetBubbleQueue()->Dequeue();
    TrajectoryData path;
    const engine::Vec2 from = bubble->GetGameObject().transform.Position();
    EXPECT_TRUE(launcher.GetTrajectory(from, {0, 1}, false, path));
    launcher.Shoot(bubble, path, launcher.ShootingSpeed());
    // Makes sure that the aiming state has been left; otherwise a following WaitFor("Player aims")
    // would succeed without a turn.
    EXPECT_EQ(State(), "Shot flies");
    return bubble;
  }

  engine::Ref<BubbleShooter> shooter_;
};

// No colour has three in a row and green is missing, so a green shot pops nothing and the board
// stays.
constexpr const char* kStripes = "shots: 9\nqueue: g g g g\nboard:\nr r b b r r b b r r b";

TEST_F(TurnsTest, GoesFromTurnToTurn) {
  PlayNormal(kStripes);
  EXPECT_TRUE(shooter_->InputEnabled());
  EXPECT_EQ(shooter_->GetBubbleQueue()->Bubbles().size(), 2u);
  Shoot();
  EXPECT_FALSE(shooter_->InputEnabled());
  WaitFor("Player aims");
  // The first turn began before the player could aim, and the second after the shot: one shot, two
  // turns.
  EXPECT_EQ(shooter_->TurnCount, 2);
  EXPECT_EQ(shooter_->GetBubbleQueue()->Bubbles().size(), 2u);
  EXPECT_EQ(shooter_->GetBubbleQueue()->BubbleCount(), 8);
}

// What hangs free in a level falls when its first turn starts.
TEST_F(TurnsTest, TheBoardIsInPlaceBeforeThePlayerAims) {
  // The greens in row 26 have 25 empty rows above them and fall. The board must then move to the
  // row that is left, and the queue must replace its greens, as that colour is gone.
  std::string level = "shots: 9\nqueue: g g\nboard:\nr r b b\n";
  for (int row = 1; row < 26; ++row) level += row % 2 ? " .\n" : ".\n";
  PlayNormal(level + "g g g");
  EXPECT_THAT(Rows(*shooter_->Board), ElementsAre("rrbb"));
  EXPECT_TRUE(ScreenEdges::Now().Show(At(*shooter_->Board, 0, 0).Object().transform.Position().y));
  for (IBubble* bubble : shooter_->GetBubbleQueue()->Bubbles())
    EXPECT_NE(bubble->GetBubbleColorMask(), BubbleColorMask::green);
}

TEST_F(TurnsTest, NoShotHoldsUpTheGame) {
  PlayNormal(kStripes);
  engine::DestroyNow(&Shoot()->GetGameObject());
  WaitFor("Player aims");
  PoolManager::PoolObject(&Shoot()->GetGameObject());
  WaitFor("Player aims");

  // One that passes the board: the turn waits for it, but not once it is gone.
  auto* passer = &engine::NewObject<Passer>("Passer");
  Shoot(passer);
  // The passer isn't done, so the state has to last for as long as that.
  Frames(300);
  EXPECT_EQ(State(), "Shot flies");
  passer->isDone = true;
  WaitFor("Player aims");
  passer = &engine::NewObject<Passer>("Passer");
  Shoot(passer);
  engine::DestroyNow(&passer->Object());
  WaitFor("Player aims");

  auto& bouncer = engine::NewObject<Bouncer>("Bouncer");
  shooter_->Board->SetCell(0, 1, &bouncer, 0);
  IBubble* refused = Shoot();
  WaitFor("Player aims");
  EXPECT_TRUE(refused->IsPopped());
  // While it is on the board, it would refuse the shots that follow too.
  engine::DestroyNow(&bouncer.Object());

  // Destroyed while they pop and while they fall.
  Shoot();
  // Sixty seconds are more than the 300 frames below, so the wait can end only because the bubbles
  // are gone.
  for (IBubble* bubble : shooter_->Board->Cells()) bubble->SchedulePop(60, false);
  WaitFor("Bubbles pop");
  Frames(300);
  EXPECT_EQ(State(), "Bubbles pop");
  for (IBubble* bubble : shooter_->Board->Cells())
    if (bubble->Position().Col() > 2) engine::DestroyNow(&bubble->GetGameObject());
  // A copy of the list, needed because the bubbles leave the board while the loop runs over them.
  const std::vector<IBubble*> falling = shooter_->Board->Cells();
  for (IBubble* bubble : falling) bubble->Drop();
  ASSERT_TRUE(shooter_->BubblesAreDropping());
  for (IBubble* bubble : falling) engine::DestroyNow(&bubble->GetGameObject());
  EXPECT_FALSE(shooter_->BubblesAreDropping());
  WaitFor("Won");
}

TEST_F(TurnsTest, EndsAndGoesOnWithASecondChance) {
  PlayNormal("shots: 1\nboard:\nr r b b");
  std::vector<bool> ends;
  shooter_->GameOverEvent.Add([&](bool won) {
    ends.push_back(won);
    // At once, in the middle of the announcement.
    if (!won) shooter_->SecondChance();
  });
  Shoot();
  WaitFor("Player aims");
  EXPECT_THAT(ends, ElementsAre(false));
  EXPECT_EQ(shooter_->GetBubbleQueue()->BubbleCount(), 5);
  // Won without a shot.
  shooter_->DropAllBubbles();
  WaitFor("Won");
  // The shots that are left have their show first.
  EXPECT_THAT(ends, ElementsAre(false));
  Frames(300);
  EXPECT_THAT(ends, ElementsAre(false, true));
  EXPECT_TRUE(shooter_->GameIsOver);
  // The show counts the label down to 0 while the queue keeps its 5.
  EXPECT_EQ(shooter_->GetBubbleQueue()->BubbleCount(), 5) << "they count for the bonus";
  EXPECT_EQ(engine::FindFirst<BubbleCounterLabel>()->BubbleCount(), 0);
}

TEST_F(TurnsTest, AnotherGameOnTheSameShooterBeginsAnew) {
  PlayNormal("shots: 1\nboard:\nr r b b");
  Shoot();
  WaitFor("Lost");
  shooter_->Init();
  shooter_->Load(Level(kStripes), 0, true);
  // A freshly loaded game must not start by itself: no turn may be counted before StartGame.
  Frames(60);
  EXPECT_EQ(shooter_->TurnCount, 0);
  shooter_->StartGame();
  EXPECT_EQ(State(), "Level comes in");
  WaitFor("Player aims");
  Shoot();
  WaitFor("Player aims");
  EXPECT_EQ(shooter_->TurnCount, 2);
}

TEST_F(TurnsTest, AnotherGameBreaksOffTheShowOfAWin) {
  PlayNormal(kStripes);
  shooter_->DropAllBubbles();
  WaitFor("Won");
  // Long enough for the show to have bubbles in the air, which Init then has to remove along with
  // those on the board and in the queue. The end of the show must not report a win to the new
  // game.
  Frames(20);
  ASSERT_TRUE(shooter_->FireworkLauncher()->HasBubblesInTheAir());
  shooter_->Init();
  Frames(300);
  EXPECT_FALSE(shooter_->GameIsOver);
  EXPECT_THAT(engine::FindAll<IBubble>(), testing::IsEmpty());
}

TEST_F(TurnsTest, WhatTheLastShotBringsDownCanStillWin) {
  PlayNormal("shots: 1\nqueue: g\nboard:\nr r b b g");
  Shoot();
  IBubble& freed = At(*shooter_->Board, 0, 0);
  // The game becomes won only when the fall ends, after the last turn is over. The course
  // therefore has to look again after "Last bubbles fall" before it calls the game lost.
  freed.DropEndEvent.Add([&](IBubble*) { shooter_->isWinCheatActivated = true; });
  shooter_->TurnEndEvent.Add([&] { freed.Drop(); });
  WaitFor("Last bubbles fall");
  WaitFor("Won");
}

TEST_F(TurnsTest, RunsOutOfShotsWithoutAComplaint) {
  // Filled before the log is captured, so that the lines checked below come from the game.
  game::LevelMetaDatabase::Initialize();
  game::CapturedLog log;
  PlayNormal("shots: 2\nqueue: r b\nboard:\nr b");
  Shoot();
  WaitFor("Player aims");
  Shoot();
  WaitFor("Lost");
  EXPECT_THAT(log.lines, testing::Each(testing::Not(testing::ContainsRegex("^(warning|error)"))));
}

TEST_F(TurnsTest, AShotThatClearsAColourDoesNotShiftTheLevelsList) {
  // The first red shot clears the reds, so the third entry of the queue gets another colour but
  // still uses up its place. Green and purple follow as the fourth and fifth; at(1) is the bubble
  // behind the one to be shot next.
  PlayNormal("shots: 9\nqueue: r b r g p\nboard:\nb g p b r r r b g p b");
  auto nextAfterShot = [&] {
    Shoot();
    WaitFor("Player aims");
    return shooter_->GetBubbleQueue()->Bubbles().at(1)->GetBubbleColorMask();
  };
  EXPECT_NE(nextAfterShot(), BubbleColorMask::red);
  EXPECT_EQ(nextAfterShot(), BubbleColorMask::green);
  EXPECT_EQ(nextAfterShot(), BubbleColorMask::purple);
}

TEST_F(TurnsTest, TheBoardMovesToWhatIsLeftAfterLatePops) {
  std::string level = "shots: 9\nboard:\n";
  for (int row = 0; row < 30; ++row) level += row % 2 ? " b\n" : "r\n";
  Play("Gameplay/Shooter", level);
  // Subscribed right after Play, before the first turn starts. Half a second into it the bubble in
  // row 2 pops, the 27 below lose their hold, and the board has to move once more to the two that
  // remain.
  shooter_->TurnStartEvent.Add([&] { At(*shooter_->Board, 0, 2).SchedulePop(0.5f, false); });
  WaitFor("Player aims");
  EXPECT_THAT(Rows(*shooter_->Board), ElementsAre("r", "b"));
  EXPECT_TRUE(ScreenEdges::Now().Show(At(*shooter_->Board, 0, 0).Object().transform.Position().y));
}

TEST_F(TurnsTest, ALevelThatCantBePlayedEnds) {
  // Nothing to free, and no colour to shoot.
  Play("Gameplay/Shooter", "mode: RescueWumple\nshots: 9\nX = StoneBubble\nP = ItemBubble\nboard:\nX P X");
  WaitFor("Lost");
  engine::World::Restart();
  Play("Gameplay/Shooter", "shots: 9\nboard:\n. .");
  WaitFor("Won");
}

TEST_F(TurnsTest, ALevelCanBeLeftWhileItComesIn) {
  Play("Gameplay/Shooter", kStripes);
  Frames(5);
  EXPECT_EQ(State(), "Level comes in");
  // The colliders stay off while the board moves in. Restart then ends the world in the middle of
  // that movement.
  EXPECT_FALSE(shooter_->Board->GetCell(0, 0, 0)->Collider2d()->IsEnabled());
  engine::World::Restart();
}

// What is downloaded may say anything.
TEST_F(TurnsTest, LeavesOutWhatStandsAboveTheBoard) {
  auto level = Level("shots: 9\nboard:\nr r");
  // Only the first bubble is moved far above the board; it is dropped, while its neighbour keeps
  // column 1.
  level->bubbles[0].bubbleData.Set("row", -20);
  level->rowCount = -100;
  for (const char* prefab : {"Gameplay/Shooter", "Gameplay/SegmentedShooter"}) {
    auto& shooter = Load(engine::Load<engine::Template>(prefab), level);
    EXPECT_THAT(Rows(*shooter.Board), ElementsAre(".r")) << prefab;
    engine::World::Restart();
  }
}

TEST_F(TurnsTest, PlaysSegmentsFromTheLowestUp) {
  std::string level = "shots: 9\nboard:\n";
  // Rows 0 to 9 are red, 10 to 19 blue and 20 to 24 green. They are played from the bottom: five
  // green rows, then ten blue, then ten red.
  for (int row = 0; row < 25; ++row)
    level += row % 2 ? " " : "", level += row < 10 ? "r\n" : row < 20 ? "b\n" : "g\n";
  Play("Gameplay/SegmentedShooter", level);
  auto& shooter = static_cast<SegmentedBubbleShooter&>(*shooter_);
  EXPECT_EQ(shooter.SegmentCount(), 3);
  EXPECT_EQ(shooter.LevelData()->bubbleCount, 9) << "it keeps the level";
  EXPECT_EQ(*game::FirebaseConstants::BubbleCountBeginning, 9) << "for the report of its end";
  EXPECT_FLOAT_EQ(shooter.Board->Ceiling()->transform.Position().y,
                  At(*shooter.Board, 0, 0).Object().transform.Position().y);
  // One shot clears them.
  shooter.TurnEndEvent.Add([&] { shooter.DropAllBubbles(); });
  for (const auto& rows : {std::vector<std::string>(5, "g"), std::vector<std::string>(10, "b"),
                           std::vector<std::string>(10, "r")}) {
    WaitFor("Player aims");
    EXPECT_EQ(Rows(*shooter.Board), rows);
    // An earlier segment being cleared must not count as a win.
    EXPECT_FALSE(shooter.IsGameWon());
    Shoot();
  }
  WaitFor("Won");
  EXPECT_FALSE(shooter.LoadNextSegment());
}

}  // namespace
}  // namespace shooter
