// How long a player waits from one shot to the next, and what happens on the board meanwhile.

#include <gmock/gmock.h>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "engine/animation/Animator.h"
#include "engine/graphs/StateGraph.h"
#include "level/play/LevelFlowTest.h"
#include "rules/bosses/BossAnimationController.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "rules/bosses/FreezeBallBubble.h"

namespace game {
namespace {

// ShootAt returns at the hit and AwaitAim returns when input is back, so SecondsUntilAim called
// straight after ShootAt measures what the board does after the hit, without the flight of the
// shot.
class RhythmTest : public LevelFlowTest {
 protected:
  static constexpr double kShort = 1.2;

  static const std::string& State() { return Shooter()->Object().Get<engine::StateGraph>()->CurrentState(); }
  static int Home() { return Shooter()->totalCollectionCollected(); }
  // Another level of the same run.
  void Next(std::string_view text) {
    Load(text, 7);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
  }
  void AwaitAim() {
    Play().WaitUntil(
        "the next shot", [] { return Shooter()->InputEnabled(); }, 30);
  }
  void AwaitEnd() {
    Play().WaitUntil(
        "the end", [] { return State() == "Won" || State() == "Lost"; }, 30);
  }
  // Until it has hit.
  void ShootAt(int col, int row = 0) {
    // A tap before input is back would not be a shot, and the wait below could then end on the
    // state of the previous one.
    AwaitAim();
    const auto cell = shooter::VectorHex::FromColumnRowCoordinates(col, row);
    Play().TapAt(engine::Camera::Main()->WorldToScreen(Shooter()->Board->GetWorldPosition(cell)));
    // Both halves are needed: the launcher is also idle before the tap is taken, and input being
    // off says nothing yet about the bubble having landed.
    Play().WaitUntil("the hit", [] {
      return !Shooter()->InputEnabled() && !Shooter()->GetBubbleLauncher()->IsShooting();
    });
  }
  double SecondsUntilAim() {
    const double begin = engine::Time::Real();
    AwaitAim();
    return engine::Time::Real() - begin;
  }
};

// Two Pombles, each under four bubbles of a colour.
std::string TwoPombles(int shots) {
  // The red shot at column 3 joins the reds in columns 0 to 3 and frees the left P; the blue one
  // at column 7 does the same for columns 7 to 10 and the right P. The green at column 5 belongs
  // to neither group.
  return "mode: RescueWumple\nshots: " + std::to_string(shots) +
         "\nqueue: r b g g g\nP = ItemBubble\nboard:\nr r r r . g . b b b b\n P . . . . . . . . P";
}

TEST_F(RhythmTest, APombleFliesHomeWhileThePlayerShootsOnAndOnlyTheLastIsAwaited) {
  Begin(TwoPombles(9));
  ShootAt(3);
  EXPECT_LT(SecondsUntilAim(), kShort);
  EXPECT_EQ(Home(), 0) << "it counts when it arrives";
  ShootAt(7);
  // Input coming back also ends the wait, so if the game offers another shot instead of the win,
  // the next check reports the state it is in.
  Play().WaitUntil("the end", [] { return State() == "Won" || Shooter()->InputEnabled(); });
  EXPECT_EQ(State(), "Won");
  EXPECT_EQ(Home(), 2);
}

TEST_F(RhythmTest, WhateverTheRhythmTheSameShotsWinAndLose) {
  Open(TwoPombles(2));
  Answer("LevelInfoPopup", "Play");
  // The pauses put the second shot at different moments of the first Pomble's flight. The round
  // with pause 0 plays the level opened above, so it needs no Next.
  for (double pause : {0.0, 0.5, 1.7, 2.9, 4.0}) {
    if (pause > 0) Next(TwoPombles(2));
    ShootAt(3);
    AwaitAim();
    Play().Wait(pause);
    ShootAt(7);
    AwaitEnd();
    EXPECT_EQ(State(), "Won") << "with the last shot, after " << pause;
    EXPECT_EQ(Home(), 2) << pause;

    Next(TwoPombles(2));
    ShootAt(3);
    AwaitAim();
    Play().Wait(pause);
    // The second bubble in the queue is blue and column 5 holds the lone green, so nothing
    // matches: both shots are spent and one Pomble is still up.
    ShootAt(5);
    AwaitEnd();
    EXPECT_EQ(State(), "Lost") << pause;
    EXPECT_EQ(Home(), 1) << "before the loss is told, after " << pause;
  }
  Await("SecondChancePopup");
  EXPECT_EQ(Play().TextOf("Stage/Left"), "Pombles left: 1");
  Play().Tap("Free");
  AwaitAim();
  // The level's two shots were used up, so these five come from the second chance.
  EXPECT_EQ(Shots(), 5);
}

TEST_F(RhythmTest, PraiseComesWithTheHit) {
  // The shot joins 18 reds, ten in the top row and eight below. The blue at the right end of the
  // top row is outside the match and still holds the P beside it, so the hit does not win the
  // level.
  Begin(
      "mode: RescueWumple\nshots: 9\nqueue: r g g\nP = ItemBubble\n"
      "board:\nr r r r r r r r r r b\n P r r r r r r r r P\n. . . . . . . . . . b");
  ShootAt(5, 1);
  const double hit = engine::Time::Real();
  Play().WaitUntil("praise", [this] { return Play().IsShown("Praise(Clone)"); });
  EXPECT_LT(engine::Time::Real() - hit, 0.8);
}

TEST_F(RhythmTest, AWinWithTheLastShotIsCelebratedToo) {
  constexpr int kNothingUnlocks = 9;
  Open("shots: 1\nqueue: r\nboard:\nr r", kNothingUnlocks);
  Answer("LevelInfoPopup", "Play");
  // Column 2 is the empty cell beside the two reds, so the one shot makes a group of three and
  // clears the board.
  ShootAt(2);
  const engine::Transform& words = Play().Find("LevelComplete/Banner").transform;
  // Reading time counts from when the banner has grown to nearly full size, not from when it first
  // appears.
  Play().WaitUntil("the words of the win", [&] { return words.LocalScale().x > 0.99f; });
  const double begin = engine::Time::Real();
  Play().WaitUntil("the result", [this] { return Play().IsShown("MissionTallyPopup(Clone)"); });
  EXPECT_GT(engine::Time::Real() - begin, 1.2) << "time to read them";
}

TEST_F(RhythmTest, WhatSpecialBubblesDoIsOverWhenTheNextShotIsAimed) {
  struct Case {
    const char* kind;
    const char* board;
    int col, row;
  };
  // K stands for the bubble under test. Here two of them hang under the matched reds, in kPerched
  // one sits in the row between reds, and in kAround they lie above and below the match.
  const char* const kHanging = "r r r r . g . b b g b\n K K";
  const char* const kPerched = "r K r r . g . b b g b\n . . . . . b b\n. . . . . b";
  const char* const kAround = "b g b K K K g b g b g\n . . . r r\n. . . K K K";
  const Case cases[] = {
      {"GumBubble", kHanging, 3, 0},
      {"BirdBubble", kHanging, 3, 0},
      {"r + DragonflyBubble colorMask=blue", kPerched, 3, 0},
      {"g + MagicMirrorBubble", kAround, 4, 2},
      {"RainbowRockBubble", kAround, 4, 2},
      {"b + ButterflyBubble colorMask=green", "b g b g b g b g b g b\n g b g K r r r g b g", 5, 2},
  };
  // Next needs a run that has already begun, so a plain level opens it and the first case loads
  // like the later ones.
  Open("shots: 9\nqueue: r b\nboard:\nr r b");
  Answer("LevelInfoPopup", "Play");
  for (const Case& each : cases) {
    Next("shots: 9\nqueue: r b g b\nweights: red 1, green 1, blue 1\nK = " + std::string(each.kind) +
         "\nboard:\n" + each.board);
    ShootAt(each.col, each.row);
    EXPECT_LT(SecondsUntilAim(), 3) << each.kind;
    // Once input is back, a bubble with an Animator must be in a resting state; bubbles without
    // one are passed over.
    for (const shooter::IBubble* bubble : shooter::BoardSnapshot(*Shooter()->Board))
      if (const auto* art = bubble->GetGameObject().GetInChildren<engine::Animator>())
        EXPECT_THAT(art->StateName(), testing::AnyOf("Rest", "Still")) << each.kind << " still moves";
  }
}

TEST_F(RhythmTest, TheBoardFollowsSoonWhenItsLowestRowsFall) {
  std::string level = "shots: 9\nqueue: r b\nboard:\n";
  // Rows 0 to 10 are a zigzag chain of single blues, row 11 has three reds, and rows 12 to 17 hang
  // below them. The red shot pops row 11 and drops the rest, which leaves row 10 as the lowest.
  for (int row = 0; row < 11; ++row) level += row % 2 ? " . . . . b\n" : ". . . . . b\n";
  level += " . . r r r\n";
  for (int row = 12; row < 18; ++row) level += row % 2 ? " . . g\n" : ". . y\n";
  Begin(level);
  Shoot();
  Play().WaitUntil("the hit", [] { return State() == "Bubbles pop"; });
  EXPECT_LT(SecondsUntilAim(), kShort);
  EXPECT_EQ(Shooter()->Board->LastOccupiedRow(), 10);
}

class BossRhythmTest : public RhythmTest {
 protected:
  // The cast to a reference throws if the level is not a boss level, so a wrong mode fails here at
  // once.
  static BossBubbleShooter& Boss() { return dynamic_cast<BossBubbleShooter&>(*Shooter()); }
  static std::string Move() {
    return Boss().BossAnimController()->Object().GetInChildren<engine::Animator>()->StateName();
  }
  static bool IsCasting() {
    return std::ranges::any_of(shooter::BoardSnapshot(*Shooter()->Board), [](shooter::IBubble* bubble) {
      const auto* ball = dynamic_cast<FreezeBallBubble*>(bubble);
      return ball && ball->IsBeingCast();
    });
  }
};

// The first of two segments has two balls under four red bubbles, and one under blue ones, whose fall provokes
// all answers at once.
const std::string kTwoWaves =
    "mode: BossQuibb\nshots: 9\nfreezeBalls: 4\nattack: health 40, green 1, attacks 3\n"
    "attack: health 35, green 1, attacks 1\nattack: health 30, green 1, attacks 1\nqueue: r b g g g\n"
    "F = g + FreezeBall layer=1\nboard:\nb b F b b g b b b b b\n .\n.\n .\n.\n .\n.\n .\n.\n .\n"
    "r r r r . g . b b b b\n F F . . . . . . . F\n.\n .\n.\n .\n.\n .\n.\n .";

TEST_F(BossRhythmTest, AWaveIsShortAndItsWindUpIsSeen) {
  Begin(kTwoWaves);
  ShootAt(3);
  ShootAt(7);
  const double hit = engine::Time::Real();
  double windUp = 0;
  Play().WaitUntil("his cast", [&] {
    // Keeps the first moment he is seen in "Cast"; the wait itself goes on until a ball is being
    // cast, and the difference is the wind-up.
    if (Move() == "Cast" && windUp == 0) windUp = engine::Time::Real();
    return IsCasting();
  });
  EXPECT_GT(engine::Time::Real() - windUp, 0.7);
  // The predicate looks at Move before IsCasting, so this also shows that windUp was set and is
  // not still 0.
  EXPECT_EQ(Move(), "Cast");
  AwaitAim();
  EXPECT_LT(engine::Time::Real() - hit, 5);
  EXPECT_EQ(Boss().CurrentSegmentIndex(), 1);
}

TEST_F(BossRhythmTest, ABallFliesToTheBossWhileThePlayerShootsOnAndTheLastOneIsAwaited) {
  Begin(
      "mode: BossQuibb\nshots: 9\nfreezeBalls: 2\nqueue: r b g g g\nF = g + FreezeBall layer=1\n"
      "board:\nr r r r . g . b b b b\n F . . . . . . . . F");
  std::vector<float> lives;
  Boss().BossLifeChanged.Add(Shooter(), [&](float life) { lives.push_back(life); });
  ShootAt(3);
  EXPECT_LT(SecondsUntilAim(), kShort);
  EXPECT_THAT(lives, testing::IsEmpty());
  ShootAt(7);
  AwaitEnd();
  EXPECT_EQ(State(), "Won");
  // Exactly two reports: one per ball, the first with whatever life is left and the second with 0.
  EXPECT_THAT(lives, testing::ElementsAre(testing::_, 0.f)) << "he falls when he is hit";
}

}  // namespace
}  // namespace game
