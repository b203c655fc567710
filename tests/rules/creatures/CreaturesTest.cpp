/*
 * Checks special bubbles that act after a match, on small boards drawn as pictures whose letters
 * the legend explains. A shot lands and its pops settle, then the handlers that run after popping
 * are told, and the test waits until no turn lock is left. The resulting board is compared with a
 * second picture. Further tests cover state that must not outlive a turn, a level or a stay in the
 * pool.
 */
#include "engine/render/Renderer.h"
#include "rules/KindsTest.h"
#include "rules/shooter/WumpleBoard.h"

namespace shooter {
namespace {

using enum BubbleColorMask;

// Ends with the board heading, so that the rows of a picture can follow directly.
constexpr const char* kLegend = R"(shots: 9
D = r + DragonflyBubble colorMask=blue
E = b + DragonflyBubble colorMask=green
W = r + DragonflyBubble
P = r + LillyPadBubble LillyPadOrientation=right
Q = b + LillyPadBubbleDummy LillyPadOrientation=left
U = DuplicatorBubble
G = GlassBubble
I = IceBubble
K = MagicCauldronBubble isCauldronActive CauldronRadius=2
M = g + MagicMirrorBubble
B = g + ButterflyBubble colorMask=blue
C = g + CoverBubble
S = WoodBubble
board:
)";

class CreaturesTest : public KindsTest {
 protected:
  CreaturesTest() : KindsTest(kLegend) {}

  bool IsTurnHeld() const { return !dynamic_cast<game::WumpleBoard&>(*shooter->Board).TurnLocks.empty(); }
  // Waits for locks and pops together, since a creature's action can pop bubbles and a pop can set
  // off another creature.
  void AwaitCreatures() {
    for (int frame = 0; frame < 600 && (IsTurnHeld() || shooter->BubblesArePopping()); ++frame) Frames(1);
    EXPECT_FALSE(IsTurnHeld() || shooter->BubblesArePopping());
  }
  void AfterPops() { Tell(&IHandleBubbleActionAfterPoppingAll::OnBubbleActionAfterPoppingAll); }
  // The order matters: creatures are told only once the pops of the match have settled, and what
  // they do then needs a wait of its own.
  void Play(int col, int row) {
    Land(*shooter, red, col, row);
    Settle();
    AfterPops();
    AwaitCreatures();
  }
  // Counts by prefix, so "Cauldron" takes in both the plain and the obstacle markers.
  int Markers(std::string_view name) const {
    return static_cast<int>(
        std::ranges::count_if(shooter->Board->BubbleContainer().Children(),
                              [&](const auto* child) { return child->Name().starts_with(name); }));
  }
};

TEST_F(CreaturesTest, WhatARedShotSetsOff) {
  // In the first case the shot at column 2 completes three reds, one of them under the dragonfly.
  // Set free, it takes both blues, and the greens at 3 and 6 remain.
  const struct {
    const char* what;
    Picture before;
    int col;
    Picture after;
  } cases[] = {
      {"a dragonfly takes a group of its colour", {"rD.gbbg"}, 2, {"...g..g"}},
      {"two dragonflies take two groups", {"DD.gbbbbgb"}, 2, {"...g....g"}},
      {"a dragonfly without prey", {"rD.g"}, 2, {"...g"}},
      {"a white dragonfly takes an obstacle", {"rW.gSg"}, 2, {"...g.g"}},
      {"a cover goes with what it covers", {"rW.gCg"}, 2, {"...g.g"}},
      {"glass that hangs together", {".GGGbG"}, 0, {"r...bc"}},
      {"ice thaws along its chain", {"rr.IIbI"}, 2, {"...rrbc"}},
      {"ice needs a match", {"b.II"}, 1, {"brcc"}},
      {"a cauldron", {".Kb"}, 0, {"r.b"}},
      {"a mirror turns and matches", {"r.Mrr"}, 1, {}},
      {"a butterfly flies on and uncovers", {"rr.B.yS"}, 2, {"...g.bc"}},
      {"a butterfly with nowhere to go", {"rr.BS..y"}, 2, {"....c..y"}},
  };
  for (const auto& [what, before, col, after] : cases) {
    SCOPED_TRACE(what);
    Begin(before);
    Play(col, 0);
    EXPECT_EQ(Board(), after);
  }
}

TEST_F(CreaturesTest, ADragonflyLeavesAloneWhatHasGoneBackToThePool) {
  Begin({"Wg.S"});
  At(*shooter->Board, 0, 0).Pop();
  ASSERT_TRUE(IsTurnHeld());
  BaseBubble& target = At(*shooter->Board, 3, 0);
  shooter->Board->RemoveCell(3, 0, 0);
  PoolManager::PoolObject(&target.Object());
  IBubble* again =
      MakeBubble(*shooter->GetBubbleDatabase(), BubbleType::WoodBubble, {}, shooter->Board.Get());
  // The pool has handed out the very same object, so its address alone cannot tell the dragonfly
  // that its target is gone.
  ASSERT_EQ(again, &target);
  shooter->Board->SetCell(5, 0, again, 0);
  AwaitCreatures();
  EXPECT_EQ(Board(), Picture{".g...c"});
}

TEST_F(CreaturesTest, DragonfliesThatSendEachOtherOffHoldTheTurnWithoutAGap) {
  Begin({"D.bbE.ggg"});
  At(*shooter->Board, 0, 0).Pop();
  // Stops at the first frame without a lock. The first dragonfly takes the blues with the second
  // one's perch, and that one takes the greens; a gap between the two would leave the greens on
  // the board.
  for (int frame = 0; frame < 600 && IsTurnHeld(); ++frame) Frames(1);
  EXPECT_EQ(Board(), Picture{});
}

TEST_F(CreaturesTest, ThawedIceIsDrawnAsAnyBubbleInItsCell) {
  // Looks the cell up anew on each call, so that it reads whatever bubble is there after the thaw.
  auto order = [&] { return At(*shooter->Board, 3, 0).BubbleArt()->Get<engine::Renderer>()->SortingOrder(); };
  Begin({"rr.I"});
  const int frozen = order();
  Play(2, 0);
  EXPECT_EQ(order(), frozen);
}

TEST_F(CreaturesTest, APadSwapsFromTheSecondTurnAndSinksWhenEmpty) {
  Begin({"PQ"});
  EXPECT_EQ(Board(), Picture{"rb"});
  NextTurn();
  EXPECT_EQ(Board(), Picture{"br"});
  At(*shooter->Board, 0, 0).Pop();
  At(*shooter->Board, 0, 0, 1).Pop();
  NextTurn();
  EXPECT_EQ(Board(), Picture{"r"});
  // One red bubble and the two halves of the pad: the pad stays as long as it carries something.
  EXPECT_EQ(shooter->Board->GetSize(), 3);
  At(*shooter->Board, 0, 0).Pop();
  NextTurn();
  EXPECT_EQ(shooter->Board->GetSize(), 0);
}

TEST_F(CreaturesTest, PodsShareTheColourThatOneSwallowsUntilTheNextLevel) {
  Begin({"U.U"});
  Play(0, 0);
  EXPECT_EQ(Board(), Picture{"r.c"});
  // Column 0 is red right after the shot, but the other pod takes on the colour only at the end of
  // the turn.
  Tell(&IHandleTurnEnd::OnTurnEnd);
  EXPECT_EQ(Board(), Picture{"r.r"});
  Begin({"U"});
  AfterPops();
  Tell(&IHandleTurnEnd::OnTurnEnd);
  EXPECT_EQ(Board(), Picture{"c"});
}

TEST_F(CreaturesTest, ACauldronMarksTheCellsAroundItEveryOtherTurn) {
  // Five bubbles lie within two cells of the cauldron: two reds and a green count as plain, the
  // cover and the wood as obstacles. The blue one is three cells away.
  Begin({"rCKSgb", ".r"});
  for (const int shown : {1, 0, 1}) {
    EXPECT_EQ(Markers("CauldronMarker"), 3 * shown);
    EXPECT_EQ(Markers("CauldronObstacleMarker"), 2 * shown);
    NextTurn();
  }
  // The loop ends on a turn without markers; one more brings them back, so that the drop has
  // something to clear.
  NextTurn();
  At(*shooter->Board, 2, 0).Drop();
  EXPECT_EQ(Markers("Cauldron"), 0);
}

TEST_F(CreaturesTest, AMirrorTakesNoColourOfTheLevelBefore) {
  for (const auto& [color, letter] : {std::pair{blue, 'b'}, {purple, 'p'}}) {
    Begin({"M"});
    Land(*shooter, color, 1, 0);
    // Mirror and shot make only two of a colour, too few for a match, so both stay to be read.
    EXPECT_EQ(Board(), Picture{std::string(2, letter)});
  }
}

// Each level after the first is made of what the one before has given back to the pool.
TEST_F(CreaturesTest, TheTurnEndsAndNothingIsLeftWhateverBefallsThemInTheirAction) {
  enum Fate { Popped, Dropped, AllDropped, Zapped, Painted };
  for (const std::string kind : {"D", "W", "PQ", "U", "GG", "II", "bK", "M", "B"}) {
    for (const Fate fate : {Popped, Dropped, AllDropped, Zapped, Painted}) {
      SCOPED_TRACE(kind + std::to_string(fate));
      Begin({"rr." + kind + "bS"});
      NextTurn();
      const bool isPerched = kind == "D" || kind == "W";
      Land(*shooter, red, 2, 0);
      // A dragonfly sits on a red bubble that is itself part of the match, so it is given more
      // frames than its neighbours.
      Frames(isPerched ? 12 : 3);
      AfterPops();
      Frames(2);
      std::vector<IBubble*> special = shooter->Board->Cells();
      std::erase_if(special, [](IBubble* bubble) {
        return bubble->GetBubbleType() == BubbleType::NormalColored ||
               bubble->GetBubbleType() == BubbleType::WoodBubble;
      });
      // Guards the access to the first element below, and shows that the creature is still there
      // to be interrupted.
      ASSERT_FALSE(special.empty());
      const int col = special[0]->Position().Col();
      if (fate == Popped) special[0]->Pop();
      if (fate == Dropped) special[0]->Drop();
      if (fate == AllDropped) shooter->DropAllBubbles();
      if (fate == Zapped) Shoot(BubbleType::HorizontalZapBubble, 9, 0);
      if (fate == Painted) Shoot(BubbleType::ColorClearBooster, col, 0);
      AwaitCreatures();
      shooter->DropAllBubbles();
      for (int frame = 0; frame < 300 && BubblesOutOfThePool() > 0; ++frame) Frames(1);
      // ASSERT, because a bubble that never came back would spoil the levels that follow.
      ASSERT_EQ(BubblesOutOfThePool(), 0);
    }
  }
}

}  // namespace
}  // namespace shooter
