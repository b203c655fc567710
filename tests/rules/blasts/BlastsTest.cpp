/*
 * Sets special bubbles on drawn boards and checks what shots, turns and pooling do to them. Each
 * test draws its board with Begin, acts through Shoot or NextTurn, and compares the board as it is
 * drawn afterwards. Begin already tells the bubbles of one turn start, so the first picture shows
 * the board after that. Boards after the first reuse the same shooter and pooled bubbles, so state
 * that a bubble fails to reset shows up in a later case.
 */
#include <map>

#include "BubbleShooterFramework/effects/IPopEffectPoolable.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "rules/KindsTest.h"
#include "rules/blasts/PrimeExplodeBubble.h"
#include "rules/blasts/ThreeWayBlastBubble.h"
#include "rules/supers/SuperFillBubble.h"

namespace shooter {
namespace {

using enum BubbleColorMask;

// Each line gives a letter its bubble, with "+" laying a second one over a coloured one in the
// same cell; tests reach that one at layer 1. The colours r, g and b need no line. The text must
// end with "board:", because Begin appends the rows to it.
constexpr const char* kLegend = R"(shots: 9
G = r + GhostBubble GhostVis
H = r + GhostBubble
C = r + CoverBubble
F = r + SuperFillBubble fillAmount=0
D = r + SuperDrainBubble fillAmount=-2
E = g + BubbleSpawnerBubble direction=2
S = SpikeBubble
W = WoodBubble
L = PlusBubble
P = PrimeExplodeBubble primed
U = PrimeExplodeBubble
R = RainbowRockBubble
T = ThreeWayBlastBubble BlastIndex=0 RotationIndex=1
B = ThreeWayBlastBubble BlastIndex=2 RotationIndex=-1
Z = HorizontalZapBubble
I = IceBubble
K = ItemBubble
V = VerticalZapBubble
board:
)";

class BlastsTest : public KindsTest {
 protected:
  BlastsTest() : KindsTest(kLegend) {}
};

TEST_F(BlastsTest, WhatAShotClears) {
  using enum BubbleType;
  const std::string full = "bbbbbbb";
  // The shot is red whatever its kind. In "a plus without a match" it lands at column 2 beside L,
  // which goes off and leaves "b.r". In "paint by colour" it hits the red at column 0: the other
  // reds go with their ghost and fill, the covered one loses its cover and shows as r, and the
  // wood stays as c.
  const struct {
    const char* what;
    Picture before;
    BubbleType shot;
    int col, row;
    Picture after;
  } cases[] = {
      {"a zap spares its like and what is covered", {"bZVWC.GbL"}, HorizontalZapBubble, 5, 0, {".c..r"}},
      {"a zap at the wall", {".bb", "bb"}, HorizontalZapBubble, 0, 0, {"", "bb"}},
      {"a zap below a flat edge", {full, full}, HorizontalZapBubble, 3, 2, {full}},
      {"up from an odd row", {full, full, full}, VerticalZapBubble, 2, 3, {"bb..bbb", "bb.bbbb", "bb..bbb"}},
      {"up from an even row", {full, full}, VerticalZapBubble, 2, 2, {"bb.bbbb", "b..bbbb"}},
      {"a spike", {"bS"}, NormalColored, 2, 0, {"bc"}},
      {"a plus without a match", {"bL"}, NormalColored, 2, 0, {"b.r"}},
      {"primed", {"bbbbP"}, NormalColored, 5, 0, {"bb"}},
      {"not primed", {"bbbbU"}, NormalColored, 5, 0, {"bbbb.r"}},
      {"rocks in a chain", {"gbbRR"}, NormalColored, 5, 0, {"g"}},
      {"a rock beside a match", {"gbbRrr"}, NormalColored, 6, 0, {"g"}},
      {"a wedge",
       {full, full, full, "...T"},
       NormalColored,
       3,
       4,
       {"bb....b", "bb...bb", "bbb..bb", "", "...r"}},
      {"a ghost with its match", {"bGr"}, NormalColored, 3, 0, {"b"}},
      {"a spawner and its parent", {"bE"}, NormalColored, 2, 0, {"b.r"}},
      {"paint by colour", {"rbCGFrW"}, ColorClearBooster, 0, 0, {".br...c"}},
      {"paint by kind", {"WbWSW"}, ColorClearBooster, 0, 0, {".b.c"}},
      {"paint sets off the primed", {"Ubbbbbbbb", "......P"}, ColorClearBooster, 0, 0, {".bbbb"}},
      {"paint sets off plus bubbles", {"LbL"}, ColorClearBooster, 0, 0, {".b"}},
      {"paint on frozen ice", {"IbIW"}, ColorClearBooster, 0, 0, {".b.c"}},
      {"paint on a Pomble", {"KbK"}, ColorClearBooster, 0, 0, {"cbc"}},
      {"paint that hits nothing", {"r"}, ColorClearBooster, 4, 0, {"r"}},
  };
  for (const auto& [what, before, shot, col, row, after] : cases) {
    SCOPED_TRACE(what);
    Begin(before);
    Shoot(shot, col, row);
    Settle();
    EXPECT_EQ(Board(), after);
  }
}

// The bucket hits column 0 of row 14. The red twelve rows up in row 2 is reached, the one in row 1
// is not. The delay grows by 0.1 for each cell of distance: 12 cells give 1.2, and the red three
// columns along gets 0.3.
TEST_F(BlastsTest, PaintSpreadsFromTheHitAndReachesTwelveRowsUp) {
  Picture rows(15, "b");
  rows[1] = rows[2] = "r";
  rows[14] = "rbbr";
  Begin(rows);
  std::map<int, float> delays;
  for (IBubble* bubble : shooter->Board->Cells())
    bubble->PopScheduledEvent.Add([&](IBubble* scheduled, float delay) {
      // Row and column make one sortable key, so 1403 is column 3 of row 14.
      delays[scheduled->Position().Row() * 100 + scheduled->Position().Col()] = delay;
    });
  Shoot(BubbleType::ColorClearBooster, 0, 14);
  using testing::FloatEq, testing::Pair;
  EXPECT_THAT(delays,
              testing::ElementsAre(Pair(200, FloatEq(1.2f)), Pair(1400, 0), Pair(1403, FloatEq(0.3f))));
}

TEST_F(BlastsTest, AnInvisibleGhostLetsAShotIntoItsCellUntilItReturns) {
  Begin({"bH"});
  EXPECT_EQ(Board(), Picture{"b"});
  Land(*shooter, green, 1, 0);
  EXPECT_EQ(Board(), Picture{"bg"});
  NextTurn();
  // The ghost comes back at the turn and its red takes the cell from the green that had landed
  // there.
  EXPECT_EQ(Board(), Picture{"br"});
  EXPECT_TRUE(At(*shooter->Board, 1, 0).Collider2d()->IsEnabled());
  EXPECT_TRUE(At(*shooter->Board, 1, 0, 1).GetSaveData().Find("GhostVis")->AsBool());
}

TEST_F(BlastsTest, ASpawnerPushesPlainBubblesAlongUntilTheRowEnds) {
  Begin({"..rEbW"});
  EXPECT_EQ(Board(), Picture{"..rcbc"});
  // Each turn puts a new green beside the spawner and moves the others one cell to the left. In
  // the third turn the row is full and nothing changes; the bubbles to the right never move.
  for (const char* row : {".rgcbc", "rggcbc", "rggcbc"}) {
    NextTurn();
    EXPECT_EQ(Board(), Picture{row});
  }
  // They arrive without it.
  At(*shooter->Board, 3, 0, 1).Pop();
  Frames(45);
  for (IBubble* bubble : shooter->Board->Cells())
    EXPECT_LT(Distance(engine::Vec2(bubble->GetGameObject().transform.Position()),
                       shooter->Board->GetWorldPosition(bubble->Position())),
              0.01f);
}

TEST_F(BlastsTest, SavedValuesAndTheirTurns) {
  Begin({"TBPF"});
  auto& forwards = dynamic_cast<game::ThreeWayBlastBubble&>(At(*shooter->Board, 0, 0));
  auto& backwards = dynamic_cast<game::ThreeWayBlastBubble&>(At(*shooter->Board, 1, 0));
  // The forward index goes from 0 to 1, -1 and 0, the backward one from 2 to 1, 0 and 2. Both
  // repeat after three turns, but the forward one has -1 where the other has 2.
  for (const auto& indices : {std::pair{1, 1}, {-1, 0}, {0, 2}}) {
    NextTurn();
    EXPECT_EQ(std::pair(forwards.BlastIndex(), backwards.BlastIndex()), indices);
  }
  // The legend primes this bubble, and the turns have taken that away again.
  EXPECT_FALSE(dynamic_cast<game::PrimeExplodeBubble&>(At(*shooter->Board, 2, 0)).Primed());
  EXPECT_EQ(dynamic_cast<game::SuperFillBubble&>(At(*shooter->Board, 3, 0, 1)).FillAmount(), 1);
}

// Each level after the first is made of what the one before has given back to the pool.
TEST_F(BlastsTest, NoKindIsLeftOverWhateverBefallsItInTheMiddleOfItsAction) {
  using enum BubbleType;
  enum Fate { Popped, Dropped, Zapped, Painted };
  for (const char kind : std::string("GHFDESWLPURTZV")) {
    for (const Fate fate : {Popped, Dropped, Zapped, Painted}) {
      for (const bool isSetOff : {false, true}) {
        SCOPED_TRACE(testing::Message() << kind << fate << isSetOff);
        const bool isZap = kind == 'Z' || kind == 'V';
        // A zap that is to be set off is shot into the cell instead of being drawn there, so the
        // cell starts empty.
        Begin({"rrbbrr", std::string("r.r") + (isZap && isSetOff ? '.' : kind)});
        NextTurn();
        Frames(3);
        if (isSetOff && isZap) Shoot(kind == 'Z' ? HorizontalZapBubble : VerticalZapBubble, 3, 1);
        // Takes the covering bubble if there is one, else the one beneath. It is looked up before
        // the red shot lands, because that shot may clear the cell.
        IBubble* top = shooter->Board->GetCell(3, 1, 1);
        if (!top) top = shooter->Board->GetCell(3, 1, 0);
        if (isSetOff && !isZap) Shoot(NormalColored, 3, 2);
        if (fate == Popped) top->Pop();
        // The shot may have taken it off the board already, and then there is nothing to drop.
        if (fate == Dropped && top->IsOnBoard()) top->Drop();
        if (fate == Zapped) Shoot(HorizontalZapBubble, 8, 1);
        // Asked again after the shot: if the cell is empty by now, or held a zap, the paint goes
        // to the red at the start of the row instead.
        const bool canBeHit = !isZap && shooter->Board->GetCell(3, 1, 0);
        if (fate == Painted) Shoot(ColorClearBooster, canBeHit ? 3 : 0, 1);
        Settle();
        shooter->DropAllBubbles();
        for (int frame = 0; frame < 300 && BubblesOutOfThePool() > 0; ++frame) Frames(1);
        ASSERT_EQ(BubblesOutOfThePool(), 0);
      }
    }
  }
}

TEST_F(BlastsTest, APopEffectReportsItsArrivalOnce) {
  Begin({"r"});
  // After one frame the effect is still on its way, and giving it back to the pool has to report
  // the arrival. After 70 it has arrived by itself, and the pool must not report it again.
  for (const int frames : {1, 70}) {
    engine::GameObject& effect =
        *PoolManager::GetInstance(engine::Load<engine::Template>("Bubbles/Effects/PopRed"));
    auto& flight = *effect.Get<IPopEffectPoolable>();
    int arrivals = 0;
    flight.EffectReachedTarget.Add([&] { ++arrivals; });
    flight.InitTarget(&engine::NewObject("Meter"));
    effect.Get<engine::ParticleSystem>()->Play();
    Frames(frames);
    EXPECT_EQ(arrivals, frames > 1);
    PoolManager::PoolObject(&effect);
    EXPECT_EQ(arrivals, 1);
    // The handler refers to a counter of this round, and the pool may hand out the same effect in
    // the next.
    flight.EffectReachedTarget.Clear();
  }
}

}  // namespace
}  // namespace shooter
