/*
 * Drives a BubbleShooter by hand, one step at a time, and checks what each step does to the board,
 * the queue and the events. Load builds a PlainShooter whose StartGame does nothing, so no course
 * of turns interferes; Land then puts a shot at a cell, and Rest or Frames lets time pass.
 * Listener and Manager write what they are told into the shared list heard, which makes the order
 * of calls comparable. The last test covers the manager of processors without a shooter.
 */
#include "BubbleShooterFramework/LevelTest.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/sources/ABTesting.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "BubbleShooterFramework/turns/BubbleShooterProcessorManager.h"

namespace shooter {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

constexpr auto kRed = BubbleColorMask::red, kBlue = BubbleColorMask::blue;

// Overrides StartGame with nothing, so that tests decide when a turn starts and ends, and makes
// GetBubblesToJiggle callable from them.
class PlainShooter : public BubbleShooter {
 public:
  using BubbleShooter::GetBubblesToJiggle;
  void StartGame() override {}
};
ENGINE_COMPONENT(PlainShooter);

// Shared by Listener and Manager so that their calls end up in one order. SetUp clears it; tests
// clear it again between their own stages.
std::vector<std::string> heard;

// Hears everything that a bubble can hear.
class Listener : public BaseBubble,
                 public IHandleInterruptBubbleLanding,
                 public IHandleBubbleTouchBeforeActivation,
                 public IHandleBubbleTouchAfterActivation,
                 public IHandleBubbleLanded,
                 public IHandleBubblePop,
                 public IHandleAdjacentBubbleScheduledToPop,
                 public IHandleTurnStart,
                 public IHandleTurnEnd {
 public:
  // False turns away a shot that is about to land.
  bool letsLand = true;

  bool OnInterruptBubbleLanding(IBubble*, VectorHex) override { return letsLand; }
  void OnBubbleTouchBeforeActivation(IBubble*) override { heard.emplace_back("before"); }
  void OnBubbleTouchAfterActivation(IBubble*) override { heard.emplace_back("after"); }
  void OnBubbleLanded(IBubble*) override { heard.emplace_back("landed"); }
  void OnBubblePopped(IBubble*) override { heard.emplace_back("popped"); }
  void OnBubblePopEnded(IBubble*) override { heard.emplace_back("pop ended"); }
  // The delay is written in tenths of a second, rounded: 0.1 becomes "adjacent in 1".
  void OnAdjacentBubbleScheduledToPop(IBubble*, float delay) override {
    heard.push_back("adjacent in " + std::to_string(std::lround(delay * 10)));
  }
  // A broken kind of bubble must not stop the game.
  void OnTurnStart() override { throw std::runtime_error("broken"); }
  void OnTurnEnd() override { heard.emplace_back("turn end"); }
};

class Manager : public IBubbleManager {
 public:
  void OnBubbleLandedOnBoard(IBubble*, IBubble*, IBoard*) override { heard.emplace_back("managed"); }
  void OnUpdate(IBoard*) override { ++updates; }
  // Static, because AddBubbleManager takes the manager over and the test keeps no pointer to it.
  // It isn't reset between tests.
  static inline int updates = 0;
};

// Sits in layer 1, so it can share a column and row with a coloured bubble of layer 0 and doesn't
// show up in Rows.
class Fog : public BaseBubble {
 public:
  int Layer() const override { return 1; }
};

class BubbleShooterTest : public LevelTest {
 protected:
  void SetUp() override {
    LevelTest::SetUp();
    heard.clear();
  }

  // Without a course of turns: the tests go through it step by step.
  static PlainShooter& Load(const BubbleShooter::Level& level) {
    // The cast holds only because the template names PlainShooter as its component; another type
    // there would make it undefined behaviour.
    return static_cast<PlainShooter&>(LevelTest::Load(TemplateOf(R"({"name":"Shooter","PlainShooter":{
        "m_bubbleDatabase":"Bubbles/BubbleDatabase","m_bubbleLauncherPrefab":"Launcher/BubbleLauncher"}})"),
                                                      level));
  }
  // Bypasses the level loader, so the bubble has to be given its board here as well as its cell.
  // What was in that cell before is not looked at; use an empty one.
  static Listener& PutListener(BubbleShooter& shooter, int col, int row) {
    auto& listener = engine::NewObject<Listener>("Listener");
    listener.SetBoard(shooter.Board.Get());
    shooter.Board->SetCell(col, row, &listener, 0);
    return listener;
  }
  // Until nothing moves any more.
  static void Rest(const BubbleShooter& shooter) {
    int frames = 0;
    // Three separate things can still move. The limit of 600 frames turns an endless wait into a
    // failure, but ASSERT_LT leaves only Rest, and the calling test goes on.
    while (shooter.BubblesArePopping() || shooter.BubblesAreDropping() || shooter.CurrentlyJiggling()) {
      Frames(1);
      ASSERT_LT(++frames, 600) << "something never ends";
    }
  }
};

// --- loading ---

TEST_F(BubbleShooterTest, ChoosesTheNumberOfShots) {
  auto level = Level("shots: 30\nboard:\nr r r");
  auto& shooter = Load(level);
  struct Case {
    std::optional<int> tested;
    bool testing;
    const char* key;
    int shots;
  };
  // The tested count of 12 replaces the level's own 30 in the second case only. A test run, an
  // endless level and a mini map level each keep 30, and so does a level without an entry.
  for (const Case& each : {Case{{}, false, "", 30}, Case{12, false, "", 12}, Case{12, true, "", 30},
                           Case{12, false, "isInfinity", 30}, Case{12, false, "isMiniMapLevel", 30}}) {
    // The table counts levels from 1 and Load from 0: entry 8 belongs to index 7.
    game::ABTesting::Instance().SetBubbles(8, each.tested);
    BaseGameInitializer::SetLevelConfiguration(each.key, true);
    shooter.Load(level, 7, each.testing);
    EXPECT_EQ(shooter.GetBubbleQueue()->BubbleCount(), each.shots) << each.key;
    // The setting outlives the call to Load and would otherwise spoil the next case.
    BaseGameInitializer::SetLevelConfiguration(each.key, false);
  }
  // Zero is an entry like others, unlike nullopt: it is taken over as the count and reported as an
  // error.
  game::ABTesting::Instance().SetBubbles(8, 0);
  shooter.Load(level, 7, false);
  EXPECT_EQ(shooter.GetBubbleQueue()->BubbleCount(), 0);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Received 0 bubble count")));
  // The table is a shared instance, so the entry is removed before other tests load index 7.
  game::ABTesting::Instance().SetBubbles(8, std::nullopt);
}

TEST_F(BubbleShooterTest, LoadsEveryBubbleOfALevel) {
  // Row 0 is empty, so the board begins at row 1. There 1 becomes blue through the randomizer, and
  // X, an unknown number, becomes an Unsupported bubble shown as c. One y wants the cell that r
  // has, the other a column beyond the row; neither is created, and yellow is missing from the
  // level's colours too.
  auto level = Level("random r1: once, blue 1\nX = #9999\nat 0 1: y\nat 10 1: y\nboard:\n. . . .\n r 1 X g");
  auto& shooter = Load(level);
  EXPECT_THAT(Rows(*shooter.Board), ElementsAre("", "rbcg"));
  EXPECT_EQ(At(*shooter.Board, 2, 1).GetBubbleType(), BubbleType::Unsupported);
  EXPECT_THAT(engine::FindAll<BaseBubble>(), testing::SizeIs(4)) << "two have no cell of their own";
  EXPECT_EQ(shooter.FirstRowIndex, 1);
  EXPECT_FLOAT_EQ(shooter.Board->Ceiling()->transform.LocalPosition().y,
                  shooter.Board->GetLocalPosition(VectorHex::FromColumnRowCoordinates(0, 1)).y);
  EXPECT_EQ(shooter.Board->levelBubbleColors, kRed | kBlue | BubbleColorMask::green);

  // Again, on the same board and with a new launcher.
  engine::Ref<BubbleLauncher> launcher = shooter.GetBubbleLauncher();
  // Builds up everything that Init has to undo: a counted turn, a lost game, a pause and a dropped
  // boss.
  shooter.StartTurn();
  shooter.Lose();
  shooter.SetInputEnabled(true);
  shooter.Pause();
  shooter.FinalBossBubbleDropped = true;
  shooter.Init();
  EXPECT_EQ(shooter.TurnCount, 0);
  EXPECT_FALSE(shooter.GameIsOver || shooter.IsPaused() || shooter.FinalBossBubbleDropped);
  shooter.Load(Level("board:\nb"), 0, true);
  EXPECT_FALSE(launcher);
  EXPECT_THAT(Rows(*shooter.Board), ElementsAre("b"));
  // A landing handler left over from the first Load would handle this shot a second time and find
  // its cell taken.
  Land(shooter, kRed, 1, 0);
  EXPECT_THAT(Rows(*shooter.Board), ElementsAre("br"));
  EXPECT_THAT(TakeErrors(), IsEmpty()) << "a shot must land once";
}

// --- landing ---

TEST_F(BubbleShooterTest, AShotMatchesAndPopsFromTheHit) {
  // The shot at 1 1 touches the red at 1 0, and the match runs on through 0 0 to 0 1. Four reds
  // pop, and the other colours stay as they were.
  auto& shooter = Load(Level("board:\nr r b b g\n r . b p"));
  Land(shooter, kRed, 1, 1);
  EXPECT_TRUE(shooter.BubblesArePopping());
  EXPECT_TRUE(shooter.CurrentlyJiggling());
  Rest(shooter);
  EXPECT_THAT(Rows(*shooter.Board), ElementsAre("..bbg", "..bp"));
  // A pair stays.
  Land(shooter, BubbleColorMask::green, 4, 1);
  Rest(shooter);
  EXPECT_THAT(Rows(*shooter.Board), ElementsAre("..bbg", "..bpg"));
}

TEST_F(BubbleShooterTest, TellsTheBubblesInOrder) {
  auto& shooter = Load(Level("board:\nr r . b"));
  Listener& listener = PutListener(shooter, 2, 0);
  shooter.AddBubbleManager(std::make_unique<Manager>());
  // The shot and the reds at columns 1 and 0 pop after 0, 0.1 and 0.2 seconds. The listener at
  // column 2 touches the first two, hence "adjacent in 0" and "adjacent in 1" but no 2. Scheduling
  // falls between the two touch calls, and the managers come last.
  BaseBubble& shot = Land(shooter, kRed, 1, 1);
  EXPECT_THAT(heard, ElementsAre("before", "adjacent in 0", "adjacent in 1", "after", "landed", "managed"));
  heard.clear();
  Rest(shooter);
  // Rest ends when the pops no longer hold up the game; going back to the pool may take longer.
  Frames(120);
  EXPECT_THAT(heard,
              UnorderedElementsAre("popped", "popped", "popped", "pop ended", "pop ended", "pop ended"));
  EXPECT_FALSE(shot.Object().IsActive()) << "back in the pool";
  EXPECT_GT(Manager::updates, 120);

  heard.clear();
  // A refused shot pops by itself. No touch, landing or manager call is made for it, and the
  // bubbles on the board stay.
  listener.letsLand = false;
  BaseBubble& refused = Land(shooter, kBlue, 2, 1);
  EXPECT_TRUE(refused.IsPopped());
  EXPECT_THAT(heard, IsEmpty());
  Frames(120);
  EXPECT_FALSE(refused.Object().IsActive());
  EXPECT_THAT(Rows(*shooter.Board), ElementsAre("..cb"));
}

TEST_F(BubbleShooterTest, AShotWithoutRoomTakesTheCellBelowIt) {
  // The cell 0 0 and its neighbours 1 0 and 0 1 are all taken, so there is no free cell to move
  // to. The red one at 0 0 pops, and the blue shot gets its place.
  auto& shooter = Load(Level("board:\nr b r\n b r\nr b r"));
  Land(shooter, kBlue, 0, 0);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("popping the blocking bubble")));
  EXPECT_EQ(shooter.Board->GetCell(0, 0, 0)->GetBubbleColorMask(), kBlue);
}

TEST_F(BubbleShooterTest, JigglesTwoRingsAndComesToRest) {
  auto& shooter = Load(Level("board:\nr b g r b g\n . . b"));
  BaseBubble& near = At(*shooter.Board, 2, 0);
  // Columns lie one unit apart, so home - 1 is where the bubble at column 1 has to come to rest.
  const float home = near.Object().transform.Position().x;
  Land(shooter, kRed, 1, 1);
  // The first ring around 1 1 holds 1 0, 2 0 and 2 1, the second 0 0 and 3 0. Column 4 is three
  // steps away, and the shot itself doesn't count.
  EXPECT_THAT(shooter.GetBubblesToJiggle(1, 1), testing::SizeIs(5));
  EXPECT_NEAR(near.Object().transform.Position().x, home + 0.075f, 0.001f);
  // One that pops on the way stays where it is.
  near.Pop();
  Rest(shooter);
  // The next shot may be aimed now, and the line would jump with whatever still moves.
  EXPECT_FLOAT_EQ(At(*shooter.Board, 1, 0).Object().transform.Position().x, home - 1);
}

// --- falling ---

TEST_F(BubbleShooterTest, DropsWhatHangsFree) {
  struct Case {
    const char* name;
    const char* board;
    std::vector<std::string> left;
    int popping = -1;  // A column of the first row whose bubble is about to pop.
    bool hasFog = false;
  };
  // A bubble stays if a chain of neighbours leads from it to the first row. The fog at 0 1 closes
  // such a chain from r to the g in row 2. With r about to pop, both greens of the fourth case
  // hang from it alone and fall; in the fifth, r lies beside b, which keeps it and the greens
  // below in place.
  const Case cases[] = {
      {"chains hold", "r . b\n r . \n. b g", {"r.b", "r", ".bg"}},
      {"islands fall", "r . b\n . . \nr g g", {"r.b"}},
      {"also in another layer", "r . b\n . .\n. g .", {"r.b", "", ".g"}, -1, true},
      {"what pops holds nothing", ". r .\n g .\ng . .", {".r"}, 1},
      {"but beside an anchor it does", "b r .\n . g\n. . g", {"br", ".g", "..g"}, 1},
  };
  for (const Case& each : cases) {
    auto& shooter = Load(Level("board:\n" + std::string(each.board)));
    if (each.hasFog) shooter.Board->SetCell(0, 1, &engine::NewObject<Fog>("Fog"), 1);
    // Five seconds are far longer than the check takes, so the bubble is still in its cell when
    // Rows is read.
    if (each.popping >= 0) At(*shooter.Board, each.popping, 0).SchedulePop(5, false);
    shooter.DropUnanchoredBubbles();
    EXPECT_THAT(Rows(*shooter.Board), testing::ElementsAreArray(each.left)) << each.name;
    engine::World::Restart();
  }
}

// --- what the turns wait for ---

TEST_F(BubbleShooterTest, NobodyWaitsForWhatIsGone) {
  auto& shooter = Load(Level("board:\nr b g r b g r b"));
  const IBoard& board = *shooter.Board;
  At(board, 0, 0).SchedulePop(100, false);
  // A second, independent reason to wait. It still holds after the bubble with the pending pop is
  // destroyed, and ends only with the unlock.
  At(board, 1, 0).LockBoard();
  EXPECT_TRUE(shooter.BubblesArePopping());
  engine::DestroyNow(&At(board, 0, 0).Object());
  EXPECT_TRUE(shooter.BubblesArePopping());
  At(board, 1, 0).UnlockBoard();
  EXPECT_FALSE(shooter.BubblesArePopping());

  // Locked for good, but off the board.
  At(board, 1, 0).LockBoard();
  shooter.Board->RemoveCell(1, 0, 0);
  EXPECT_FALSE(shooter.BubblesArePopping());

  // Neither bubble gets to finish its fall: one is destroyed, the other returned to the pool. A
  // wait that counts on the end of the fall would never be over.
  BaseBubble &destroyed = At(board, 2, 0), &pooled = At(board, 3, 0);
  destroyed.Drop();
  pooled.Drop();
  EXPECT_TRUE(shooter.BubblesAreDropping());
  engine::DestroyNow(&destroyed.Object());
  PoolManager::PoolObject(&pooled);
  EXPECT_FALSE(shooter.BubblesAreDropping());
}

// --- turns and ends ---

TEST_F(BubbleShooterTest, RunsTurnsAndEnds) {
  auto& shooter = Load(Level("shots: 2\nboard:\nr . b\n . ."));
  PutListener(shooter, 0, 1);
  std::vector<std::string> events;
  shooter.TurnStartEvent.Add([&] { events.emplace_back("start"); });
  shooter.TurnEndEvent.Add([&] { events.emplace_back("end"); });
  shooter.WinEventStart.Add([&] { events.emplace_back("win"); });
  shooter.GameOverEvent.Add([&](bool won) {
    events.emplace_back(won ? "won" : "lost");
    // GameIsOver has to be set before the event, since handlers may ask for it.
    EXPECT_TRUE(shooter.GameIsOver);
  });

  // The listener throws here. The error is logged, yet the turn is counted and TurnStartEvent
  // still goes out.
  shooter.StartTurn();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("broken")));
  EXPECT_EQ(shooter.TurnCount, 1);
  shooter.EndTurn();
  EXPECT_THAT(heard, ElementsAre("turn end"));
  EXPECT_FALSE(shooter.IsGameWon());
  shooter.Lose();
  shooter.Win();
  EXPECT_THAT(events, ElementsAre("start", "end", "lost", "win", "won"));

  // With no shots left the game counts as lost. SecondChance grants five and puts two of them on
  // show in the queue again.
  shooter.GetBubbleQueue()->SetBubbleCount(0);
  EXPECT_TRUE(shooter.IsGameLost());
  shooter.SecondChance();
  EXPECT_FALSE(shooter.GameIsOver || shooter.IsGameLost());
  EXPECT_EQ(shooter.GetBubbleQueue()->BubbleCount(), 5);
  EXPECT_EQ(shooter.GetBubbleQueue()->Bubbles().size(), 2u);
}

TEST_F(BubbleShooterTest, ResumesOnlyWhatThePauseStopped) {
  auto& shooter = Load(Level("board:\nr"));
  int changes = 0;
  shooter.InputEnabledChangeEvent.Add([&](bool) { ++changes; });
  shooter.Pause();
  shooter.Resume();
  EXPECT_FALSE(shooter.InputEnabled());
  shooter.SetInputEnabled(true);
  shooter.Pause();
  // A second pause must not overwrite what the first one remembered, or Resume would leave the
  // input off.
  shooter.Pause();
  EXPECT_FALSE(shooter.GetBubbleLauncher()->shootingEnabled || shooter.GetBubbleQueue()->swappingEnabled);
  shooter.Resume();
  shooter.SetInputEnabled(true);
  EXPECT_TRUE(shooter.GetBubbleLauncher()->shootingEnabled && shooter.GetBubbleQueue()->swappingEnabled);
  // Counted are switching on, the first effective pause and its resume. Pausing with input off,
  // pausing twice and enabling what is already on announce nothing.
  EXPECT_EQ(changes, 3);
}

using ProcessorManagerTest = WorldTest;

TEST_F(ProcessorManagerTest, KeepsOneProcessorForEachPriority) {
  struct Processor : IProcessor {
    explicit Processor(float priority) : priority(priority) {}
    float Priority() const override { return priority; }
    float priority;
  } late(2), early(1), replaced(1), stranger(3);
  BubbleShooterProcessorManager manager(nullptr);
  // The processors go in out of order, and early takes priority 1 from replaced without an error.
  // Null is reported and left out.
  for (Processor* each : {&late, &replaced, &early, static_cast<Processor*>(nullptr)})
    manager.RegisterProcessor(each);
  // Removal compares the processor as well as its priority: replaced finds early in its place and
  // must not remove it, and nothing is registered under 3.
  for (Processor* each : {&replaced, &stranger, static_cast<Processor*>(nullptr)})
    manager.UnregisterProcessor(each);
  using testing::HasSubstr, testing::Pair;
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("RegisterProcessor experienced a null."),
                                                 HasSubstr("processor mismatch"),
                                                 HasSubstr("Unable to unregister processor"),
                                                 HasSubstr("UnregisterProcessor experienced a null.")));
  EXPECT_THAT(manager.Processors(), testing::ElementsAre(Pair(1, &early), Pair(2, &late)));
  manager.UnregisterProcessor(&early);
  EXPECT_THAT(manager.Processors(), testing::ElementsAre(Pair(2, &late)));
}

}  // namespace
}  // namespace shooter
