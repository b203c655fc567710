/*
 * Tests how the special bubble kinds react to shots, pops, drops and turns. The fixture loads the
 * bubble database and a shooter, sets bubbles straight into board cells and calls their handler
 * interfaces by hand where play would do so. Pop delays are recorded from the moment a bubble
 * joins the board, so a test can check the order in which a group bursts as well as what is left.
 * Several tests send a bubble back to its pool and make it again, to see that nothing of one life
 * shows in the next.
 */
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardTest.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/kinds/CoverBubble.h"
#include "BubbleShooterFramework/kinds/DoubleColorBubble.h"
#include "BubbleShooterFramework/kinds/FireballBubble.h"
#include "BubbleShooterFramework/kinds/FogBubble.h"
#include "BubbleShooterFramework/kinds/RetractableSpikeBubble.h"
#include "BubbleShooterFramework/loading/SaveData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextMesh.h"

namespace shooter {
namespace {

using enum BubbleColorMask;
using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Bubbles as they are authored, on a board whose shooter has not begun to play.
class SpecialBubblesTest : public BoardTest {
 protected:
  void SetUp() override {
    BoardTest::SetUp();
    database = engine::Load<BubbleDatabase>("Bubbles/BubbleDatabase");
    shooter = engine::Instantiate(engine::Load<engine::Template>("Gameplay/Shooter")).Get<BubbleShooter>();
    shooter->Board = board;
    shooter->Init();
    // This has to be in place before a test puts its first bubble, since the pop listener is hung
    // on a bubble only when the board reports it as added.
    board->BubbleAddedEvent.Add([this](IBubble* bubble) {
      bubble->PopScheduledEvent.Add([this](IBubble* scheduled, float delay) {
        // Whole hundredths can be compared exactly: a delay of 0.1f is kept as 10. The key is the
        // cell, so a later scheduling in the same cell replaces the earlier one.
        delays[scheduled->Position()] = static_cast<int>(std::lround(delay * 100));
      });
    });
  }

  // The data comes by value, so a caller can reuse its own for several bubbles while col and row
  // are written into the copy. The cell and layer are then asked of the bubble itself, which lets
  // a cover share a cell with the ball beneath it. The cast to a reference throws if the database
  // makes something other than a T.
  template <class T = BaseBubble>
  T& PutKind(BubbleType type, int col, int row, SaveData data = {}) {
    data.Set("col", col);
    data.Set("row", row);
    auto& bubble = dynamic_cast<T&>(*MakeBubble(*database, type, data, board));
    board->SetCell(bubble.Position(), &bubble, bubble.Layer());
    return bubble;
  }
  BaseBubble& PutBall(int col, int row, BubbleColorMask color) {
    return PutKind(BubbleType::NormalColored, col, row, {{"colorMask", color}});
  }

  // Calls a handler on those bubbles of the board that implement it, found by dynamic_cast. The
  // argument types are deduced from the method alone, because type_identity_t keeps the passed
  // values out of the deduction; a BaseBubble* can thus be given where the handler takes an
  // IBubble*.
  template <class Capability, class... Args>
  void Tell(void (Capability::*method)(Args...), std::type_identity_t<Args>... args) {
    for (IBubble* bubble : board->Cells())
      if (auto* capable = dynamic_cast<Capability*>(bubble)) (capable->*method)(args...);
  }
  // What the bubbles beside a shot hear when it has landed and does nothing itself.
  void Touch(IBubble& bubble, IBubble* shot) {
    // The two interfaces are asked for separately, as a kind may implement one, both or neither,
    // and the call before activation has to come first.
    if (auto* handler = dynamic_cast<IHandleBubbleTouchBeforeActivation*>(&bubble))
      handler->OnBubbleTouchBeforeActivation(shot);
    if (auto* handler = dynamic_cast<IHandleBubbleTouchAfterActivation*>(&bubble))
      handler->OnBubbleTouchAfterActivation(shot);
  }
  // When a bubble was told to pop, in hundredths of a second from then; -1 if it wasn't.
  int DelayAt(int col, int row) const {
    auto found = delays.find(VectorHex::FromColumnRowCoordinates(col, row));
    return found == delays.end() ? -1 : found->second;
  }
  bool IsThere(int col, int row, int layer = 0) const { return board->GetCell(col, row, layer) != nullptr; }

  std::shared_ptr<BubbleDatabase> database;
  BubbleShooter* shooter = nullptr;
  std::unordered_map<VectorHex, int> delays;
};

TEST_F(SpecialBubblesTest, RainbowPopsTheGroupsAroundIt) {
  //  r r * x b b     x is red and blue, and there is a way round to the last blue one
  PutBall(0, 0, red);
  PutBall(1, 0, red);
  IBubble& rainbow = PutKind(BubbleType::RainbowBubble, 2, 0);
  PutBall(3, 0, red | blue);
  PutBall(4, 0, blue);
  PutBall(5, 0, blue);
  IBubble& bomb = PutKind(BubbleType::BombBubble, 2, 1);
  PutBall(9, 0, red);
  // The bomb touches the rainbow but belongs to no colour group. It is expected to go off rather
  // than just pop, so its activation is watched, and it gets a few frames to happen.
  bool wentOff = false;
  bomb.ActivateEvent.Add([&](IBubble*) { wentOff = true; });
  // The shot lies far away and is green, which none of the groups has, so what pops does so
  // because of the rainbow and not because of a colour match.
  Touch(rainbow, &PutBall(9, 9, green));
  // The rainbow and its neighbours in the row start at 0, and each step further into a group adds
  // 10. On the left (0, 0) is one step behind (1, 0); on the right (4, 0) and (5, 0) are one and
  // two steps behind (3, 0), whose blue half joins it to them.
  EXPECT_THAT(
      (std::vector{DelayAt(1, 0), DelayAt(0, 0), DelayAt(2, 0), DelayAt(3, 0), DelayAt(4, 0), DelayAt(5, 0)}),
      ElementsAre(0, 10, 0, 0, 10, 20));
  // It is as red as the left group but not connected to it.
  EXPECT_EQ(DelayAt(9, 0), -1);
  Frames(3);
  EXPECT_TRUE(wentOff);
}

TEST_F(SpecialBubblesTest, BombTakesItsNeighboursAlong) {
  IBubble& bomb = PutKind(BubbleType::BombBubble, 2, 2);
  PutKind(BubbleType::BombBubble, 3, 2);
  PutKind(BubbleType::StoneBubble, 4, 2);
  PutKind(BubbleType::CatMatBubble, 1, 2);
  PutBall(6, 2, red);
  IBubble& shot = PutBall(2, 3, red);
  // A locked bomb must ignore the touch altogether, which shows in no pop being scheduled. One
  // RemoveLock makes up for one AddLock, after which the same touch sets it off.
  bomb.AddLock();
  Touch(bomb, &shot);
  EXPECT_THAT(delays, IsEmpty());
  bomb.RemoveLock();
  Touch(bomb, &shot);
  Frames(100);
  EXPECT_FALSE(IsThere(2, 2) || IsThere(2, 3) || IsThere(3, 2));
  // The stone is two columns from the first bomb and so not its neighbour. Only the bomb at (3, 2)
  // between them can reach it.
  EXPECT_FALSE(IsThere(4, 2)) << "the second bomb went off too";
  EXPECT_TRUE(IsThere(1, 2)) << "nothing pops a cat's mat";
  EXPECT_TRUE(IsThere(6, 2));
}

TEST_F(SpecialBubblesTest, WildcardTakesTheColorThatTouchesIt) {
  IBubble& wildcard = PutKind(BubbleType::WildcardBubble, 1, 0);
  // A shot of two colours gives the wildcard none to choose, so it stays colorless and can still
  // take one later.
  Touch(wildcard, &PutBall(5, 5, red | blue));
  EXPECT_EQ(wildcard.GetBubbleColorMask(), colorless);
  PutBall(2, 0, green);
  IBubble& shot = PutBall(0, 0, green);
  // The touch must come before the activation: only once the wildcard has turned green does it
  // join the two green balls. The group then pops through it, at 0, 10 and 20.
  Touch(wildcard, &shot);
  shot.Activate();
  EXPECT_THAT((std::vector{DelayAt(0, 0), DelayAt(1, 0), DelayAt(2, 0)}), ElementsAre(0, 10, 20));
  Frames(60);
  EXPECT_EQ(PutKind(BubbleType::WildcardBubble, 1, 0).GetBubbleColorMask(), colorless) << "in its next life";
}

TEST_F(SpecialBubblesTest, MorphKeepsToColorsThatAreOnTheBoard) {
  IBubble &morph = PutKind(BubbleType::MorphBubble, 0, 0), &other = PutKind(BubbleType::MorphBubble, 1, 0);
  // Green belongs to the level but lies nowhere on the board, so a morph may turn only red or blue
  // here.
  board->levelBubbleColors = red | blue | green;
  auto turn = [&] {
    Tell(&IHandleTurnStart::OnTurnStart);
    Frames(1);
    return morph.GetBubbleColorMask();
  };
  // Morphs do not count as a source of colours for each other; with two of them alone on the board
  // both stay colorless.
  EXPECT_EQ(turn(), colorless) << "there are no other colours";
  IBubble& ball = PutBall(5, 0, red);
  PutBall(6, 0, blue);
  // Where the cycle begins is left open, so the two turns are compared without regard to order.
  // With two colours to go round, the third turn has to bring back the first.
  const BubbleColorMask first = turn(), second = turn();
  EXPECT_THAT((std::vector{first, second}), UnorderedElementsAre(red, blue));
  EXPECT_EQ(turn(), first);
  EXPECT_TRUE(HasColor(other.GetBubbleColorMask()));
  // None of the level's colours is left, only one that came later.
  board->RemoveCell(6, 0, 0);
  // Teal is on the board but not in levelBubbleColors, so there is nothing to change to, and the
  // morph keeps the colour of its last turn.
  ball.SetBubbleColorMask(teal);
  EXPECT_EQ(turn(), first);
}

TEST_F(SpecialBubblesTest, BirdLeavesWhenOnlyBirdsAreLeft) {
  PutKind(BubbleType::BirdBubble, 0, 0);
  PutKind(BubbleType::BirdBubble, 1, 0);
  PutBall(2, 0, red);
  IBubble& last = PutBall(0, 1, red);
  // One red ball is still left after this, so the birds must stay.
  board->GetCell(2, 0, 0)->Pop();
  EXPECT_THAT(delays, IsEmpty());
  last.Pop();
  // Both birds are told to go at the same time, 0.7 seconds after the last other bubble pops, and
  // not one after the other as in a colour group.
  EXPECT_THAT((std::vector{DelayAt(0, 0), DelayAt(1, 0)}), ElementsAre(70, 70));
}

TEST_F(SpecialBubblesTest, FireballBurnsSixRows) {
  // However far it comes in a frame.
  for (float step : {0.2f, 1.0f, 3.0f}) {
    board->ClearAndDestroyBubbles();
    // Seven balls stand in the column, one more than the fireball can burn. It rises from row 10
    // and so takes rows 8, 7, 6, 5, 4 and 3, leaving row 2.
    for (int row = 2; row <= 8; ++row) PutBall(3, row, red);
    // Two columns beside the path, this one must survive although it is in a row that burns.
    PutBall(5, 8, red);
    auto& fireball =
        dynamic_cast<FireballBubble&>(*MakeBubble(*database, BubbleType::FireballBubble, {}, board));
    // A quarter of a unit to the side, the path does not run exactly through the centres of the
    // balls.
    Vec2 place = board->GetWorldPosition(VectorHex::FromColumnRowCoordinates(3, 10)) + Vec2{0.25f, 0};
    fireball.Object().SetLayer(kQueueLayer);
    fireball.Activate();
    // The test moves the fireball itself, by one step after each frame. The limit of 200 frames
    // ends the loop if the fireball is never done.
    for (int i = 0; i < 200 && !fireball.IsDone(); ++i, place.y += step) {
      fireball.GetTransform().SetPosition(place);
      Frames(1);
    }
    Frames(5);
    EXPECT_TRUE(fireball.IsPopped());
    for (int row = 2; row <= 8; ++row) EXPECT_EQ(IsThere(3, row), row == 2) << row << " at " << step;
    EXPECT_TRUE(IsThere(5, 8));
  }

  // One that is stopped gives up as well.
  auto& stopped =
      dynamic_cast<FireballBubble&>(*MakeBubble(*database, BubbleType::FireballBubble, {}, board));
  // Nobody moves this one, so it has to notice by itself that it stands still; otherwise it would
  // wait for rows it never reaches.
  stopped.Activate();
  Frames(3);
  EXPECT_TRUE(stopped.IsDone());
}

TEST_F(SpecialBubblesTest, GumFliesBackIntoTheQueue) {
  BubbleQueue& queue = *shooter->GetBubbleQueue();
  // Ten shots are plenty, so the queue is not kept short by the count when the gums arrive.
  queue.SetBubbleCount(10);
  int ends = 0;
  auto drop = [&](int count) {
    for (int i = 0; i < count; ++i) {
      IBubble& gum = PutKind(BubbleType::GumBubble, i, 0);
      gum.DropEndEvent.Add([&](IBubble*) { ++ends; });
      gum.Drop();
    }
    // The flight takes time, and the end of the drop is counted only when the gum has arrived.
    Frames(120);
  };
  drop(2);
  EXPECT_EQ(ends, 2);
  ASSERT_EQ(queue.Bubbles().size(), 2u);
  EXPECT_EQ(queue.ActiveBubble()->GetBubbleType(), BubbleType::GumBubble);
  EXPECT_EQ(Vec2(queue.ActiveBubble()->GetGameObject().transform.Position()),
            queue.GetPositionOfSpawnPoint(0));
  // The third gum finishes its drop like the others, so nothing waits for it forever, but the
  // queue does not grow beyond its two.
  drop(1);
  EXPECT_EQ(ends, 3);
  EXPECT_EQ(queue.Bubbles().size(), 2u) << "two are enough";

  for (int col : {0, 1}) PutKind(BubbleType::GumBubble, col, 0);
  // Gums also form a group with each other: activating the one at the end sends the pop down the
  // row in steps of 10.
  PutKind(BubbleType::GumBubble, 2, 0).Activate();
  EXPECT_THAT((std::vector{DelayAt(2, 0), DelayAt(1, 0), DelayAt(0, 0)}), ElementsAre(0, 10, 20));
}

TEST_F(SpecialBubblesTest, CoverTakesTheFirstHit) {
  IBubble& ball = PutBall(2, 0, red);
  auto& cover = PutKind<CoverBubble>(BubbleType::CoverBubble, 2, 0);
  // Ball and cover share a cell, the ball on layer 0 and the cover on layer 1. After the start of
  // the turn the ball can no longer be popped.
  Tell(&IHandleTurnStart::OnTurnStart);
  EXPECT_FALSE(ball.IsPoppable());
  // The first hit is for the cover alone. Were the second one counted in the same frame, it would
  // be handed on to the ball at once.
  cover.SchedulePop(0.1f, false);
  cover.SchedulePop(0.5f, false);
  EXPECT_FALSE(ball.IsScheduledToPop()) << "two hits of one frame are one";
  Frames(1);
  // One frame later a hit counts again. The cover is already on its way out, so this one goes to
  // the ball, which is found scheduled once the cover has gone.
  cover.SchedulePop(0.5f, false);
  Frames(9);
  EXPECT_TRUE(ball.IsPoppable());
  EXPECT_TRUE(ball.IsScheduledToPop());
  EXPECT_FALSE(IsThere(2, 0, 1));

  // What it covers may be taken away by force and come back elsewhere.
  board->Clear();
  IBubble& forced = PutBall(4, 0, red);
  auto& second = PutKind<CoverBubble>(BubbleType::CoverBubble, 4, 0);
  Tell(&IHandleTurnStart::OnTurnStart);
  // Pop works here even though the ball is not poppable, and leaves the cover behind without its
  // ball.
  forced.Pop();
  Frames(60);
  IBubble& reborn = PutBall(6, 0, red);
  // The rest proves something only if the pool returns the same object, for then a cover that
  // still held on to its old ball would reach the one at (6, 0).
  ASSERT_EQ(&reborn, &forced);
  second.Drop();
  EXPECT_TRUE(reborn.IsPoppable());
}

TEST_F(SpecialBubblesTest, FogGoesWithWhatItHides) {
  for (bool drops : {true, false}) {
    IBubble& ball = PutBall(2, 0, red);
    PutKind(BubbleType::FogBubble, 2, 0);
    Tell(&IHandleTurnStart::OnTurnStart);
    // Unlike a cover, fog does not protect the ball beneath it.
    EXPECT_TRUE(ball.IsPoppable());
    drops ? ball.Drop() : ball.Pop();
    // No frame has passed, so the fog must leave its cell in the same call that pops or drops the
    // ball.
    EXPECT_FALSE(IsThere(2, 0, 1));
  }
  auto put = [&]() -> FogBubble& {
    PutBall(2, 0, red);
    auto& fog = PutKind<FogBubble>(BubbleType::FogBubble, 2, 0);
    Tell(&IHandleTurnStart::OnTurnStart);
    return fog;
  };
  // The fog is put before the ball, since the object of a call is evaluated before its arguments.
  // A ball landing seven columns away does not lift it.
  put().OnBubbleLanded(&PutBall(9, 0, red));
  EXPECT_TRUE(IsThere(2, 0, 1));
  // This ball lands right beside the fog. Fog lifted in this way leaves the hidden ball where it
  // is.
  Tell(&IHandleBubbleLanded::OnBubbleLanded, &PutBall(3, 0, red));
  EXPECT_FALSE(IsThere(2, 0, 1));
  EXPECT_TRUE(IsThere(2, 0, 0));
  // Off the screen its pop is over at once.
  for (float height : {0.0f, 50.0f}) {
    board->GetTransform().SetPosition({0, height});
    FogBubble& destroyed = put();
    // With this condition the fog takes the ball along, whereas a landing beside it only uncovers
    // the ball.
    destroyed.SetWasPoppedBy(PopCondition::Destroyed);
    destroyed.Pop();
    EXPECT_FALSE(IsThere(2, 0, 0)) << height;
  }
  // What it hid has left without a word, and begun another life.
  board->GetTransform().SetPosition({0, 0});
  FogBubble& late = put();
  IBubble* hidden = late.AffectedBubble();
  // RemoveCell and the pool together take the ball away without a pop or a drop, so the fog hears
  // of neither.
  board->RemoveCell(2, 0, 0);
  PoolManager::PoolObject(&hidden->GetGameObject());
  // The same object now lives at (7, 0). When the fog pops it must not take this ball along,
  // though the pointer it had is the same.
  ASSERT_EQ(&PutBall(7, 0, red), hidden);
  late.SetWasPoppedBy(PopCondition::Destroyed);
  late.Pop();
  EXPECT_TRUE(IsThere(7, 0));
}

TEST_F(SpecialBubblesTest, FoamBurstsOnTheWayOfAShot) {
  for (int row : {0, 2, 4}) PutKind(BubbleType::FoamBubble, 3, row);
  PutKind(BubbleType::FoamBubble, 6, 2);
  Tell(&IHandleTurnStart::OnTurnStart);
  BaseBubble& shot = Make(plain);
  auto flyTo = [&](int col, int row) {
    shot.GetTransform().SetPosition(board->GetWorldPosition(VectorHex::FromColumnRowCoordinates(col, row)));
    // Each move is followed by one frame, so the foam sees only the place where the shot has got
    // to and not the way between.
    Frames(1, 0.021f);
  };
  flyTo(3, 6);
  Tell(&IHandleBubbleThrown::OnBubbleThrown, &shot);
  flyTo(3, 6);
  EXPECT_TRUE(IsThere(3, 4));
  // The shot jumps from row 6 to row -1 within one frame and never stands on a foam. All three in
  // the column must burst all the same, which needs the stretch between two places to be checked,
  // not just the new place.
  flyTo(3, -1);
  EXPECT_FALSE(IsThere(3, 0) || IsThere(3, 2) || IsThere(3, 4));
  EXPECT_TRUE(IsThere(6, 2));
  Tell(&IHandleTurnEnd::OnTurnEnd);
  // The shot now stands right in the foam's cell, but the turn has ended and it is no longer
  // followed.
  flyTo(6, 2);
  EXPECT_TRUE(IsThere(6, 2)) << "the shot is over";

  // It bursts the last foam, which would have heard it land, and is shot again in another life.
  for (int life = 0; life < 2; ++life) {
    // The first round uses the foam that was left at (6, 2) above; it bursts there, so the second
    // round needs another.
    if (life > 0) PutKind(BubbleType::FoamBubble, 6, 2);
    Tell(&IHandleTurnStart::OnTurnStart);
    flyTo(6, 5);
    Tell(&IHandleBubbleThrown::OnBubbleThrown, &shot);
    flyTo(6, 5);
    flyTo(6, 0);
    EXPECT_FALSE(IsThere(6, 2)) << life;
    PoolManager::PoolObject(&shot.Object());
    Frames(2);
    // The pool has to return the same object, or the reference would not be the bubble that is
    // shot in the next round.
    ASSERT_EQ(&Make(plain), &shot);
  }
}

TEST_F(SpecialBubblesTest, FoamLeavesItsCellToAShotThatEndsThere) {
  // The position is copied because the foam itself is about to go.
  const VectorHex cell = PutKind(BubbleType::FoamBubble, 3, 0).Position();
  Tell(&IHandleTurnStart::OnTurnStart);
  BaseBubble& shot = Make(plain);
  shot.GetTransform().SetPosition(board->GetWorldPosition(cell) - Vec2{0, 2});
  Tell(&IHandleBubbleThrown::OnBubbleThrown, &shot);
  shot.GetTransform().SetPosition(board->GetWorldPosition(cell));
  // The landing is announced with no frame since the shot was moved, so the foam must clear its
  // cell in answer to this event. The shot then takes that cell on layer 0.
  shooter->GetBubbleLauncher()->BubbleLandedEvent(&shot, nullptr);
  EXPECT_EQ(board->GetCell(cell, 0), &shot);
}

TEST_F(SpecialBubblesTest, ABubbleThatPopsInItsFallEndsBoth) {
  IBubble& freed = PutBall(0, 0, red);
  // Only the type is changed, the object stays a plain ball. The shooter goes by the type when it
  // notes the drop of the final boss.
  freed.SetBubbleType(BubbleType::NpcBubble);
  int popEnds = 0;
  freed.PopEndEvent.Add([&](IBubble*) { ++popEnds; });
  freed.Drop();
  Frames(5);
  // The pop begins while the fall is still going on. It must end once, and the drop must still be
  // reported to the shooter, before the bubble is switched off.
  freed.PopIgnoreDrop();
  Frames(120);
  EXPECT_EQ(popEnds, 1);
  EXPECT_TRUE(shooter->FinalBossBubbleDropped);
  EXPECT_FALSE(freed.GetGameObject().IsActive());
}

TEST_F(SpecialBubblesTest, SpikesPopPlainShots) {
  auto& spike =
      PutKind<RetractableSpikeBubble>(BubbleType::RetractableSpikeBubble, 0, 0, {{"colorMask", red}});
  IBubble& plainShot = PutBall(1, 0, green);
  IBubble& special = PutKind(BubbleType::IngredientBubble, 0, 1, {{"colorMask", green}});
  // The spike starts drawn in, so a touch does the shot no harm.
  Touch(spike, &plainShot);
  EXPECT_FALSE(plainShot.IsPopped());
  // The end of the turn brings the spike out. That has to show in four places together: it cannot
  // be popped, its animator knows, its save data says so, and it pops what touches it.
  Tell(&IHandleTurnEnd::OnTurnEnd);
  EXPECT_FALSE(spike.IsPoppable());
  EXPECT_TRUE(spike.BubbleArt()->Get<engine::Animator>()->GetBool("On"));
  EXPECT_EQ(spike.GetSaveData().Find("isOn")->AsBool(), true);
  // It has the same colour as the plain shot and is spared for its kind alone.
  Touch(spike, &special);
  EXPECT_FALSE(special.IsPopped());
  Touch(spike, &plainShot);
  EXPECT_TRUE(plainShot.IsPopped());

  // It leaves the board while its spikes are out, so the next life would begin with them out if
  // they were not reset.
  spike.Drop();
  Frames(150);
  auto& reborn =
      PutKind<RetractableSpikeBubble>(BubbleType::RetractableSpikeBubble, 4, 0, {{"colorMask", red}});
  ASSERT_EQ(&reborn, &spike);
  EXPECT_TRUE(reborn.IsPoppable());
  EXPECT_FALSE(reborn.IsOn());
}

TEST_F(SpecialBubblesTest, IngredientShowsOnItsBubbleInEveryColor) {
  IBubble& bubble = PutKind(BubbleType::IngredientBubble, 0, 0, {{"colorMask", red}, {"ingredientType", 2}});
  for (BubbleColorMask color : {red, blue}) {
    // The sprite is looked at after each change of colour, since the picture of the bubble changes
    // then and that of the ingredient must not.
    bubble.SetBubbleColorMask(color);
    EXPECT_EQ(bubble.BubbleArt()->Find("Find")->Get<engine::SpriteRenderer>()->sprite,
              engine::Load<engine::Sprite>("Bubbles/Ingredients/Beet"));
  }
}

TEST_F(SpecialBubblesTest, DoubleColorMatchesBothAndBurstsInTheShotsColor) {
  const SaveData redAndBlue = {{"LeftColor", red}, {"RightColor", blue}};
  auto& bubble = PutKind<DoubleColorBubble>(BubbleType::DoubleColorBubble, 1, 0, redAndBlue);
  EXPECT_EQ(bubble.GetBubbleColorMask(), red | blue);
  Frames(1);
  auto pictures = [&] {
    std::vector<std::string> names;
    for (auto* half : bubble.Object().GetAllInChildren<engine::SpriteRenderer>())
      names.push_back(half->sprite->Path());
    return names;
  };
  EXPECT_THAT(pictures(), ElementsAre("Bubbles/DoubleLeftRed", "Bubbles/DoubleRightBlue"));

  PutBall(0, 0, blue);
  IBubble& shot = PutBall(2, 0, blue);
  Tell(&IHandleBubbleThrown::OnBubbleThrown, &shot);
  shot.Activate();
  // The shot pops at 0 and this bubble one step later, at 10, joined to it by its blue half.
  EXPECT_EQ(DelayAt(1, 0), 10);
  Frames(10);
  // Either colour would suit the bubble; the effect has to be the blue one because the shot is
  // blue. Its own two halves are hidden by then.
  EXPECT_NE(engine::FindObject("PopBlue(Poolable)"), nullptr);
  EXPECT_THAT(pictures(), IsEmpty());
  Frames(60);

  // The same object must come back for this to show that the hidden halves are drawn again.
  ASSERT_EQ(&PutKind(BubbleType::DoubleColorBubble, 5, 0, redAndBlue), &bubble);
  Frames(1);
  EXPECT_THAT(pictures(), ElementsAre("Bubbles/DoubleLeftRed", "Bubbles/DoubleRightBlue"))
      << "in its next life";
}

// Those of a later segment are switched off until it comes.
TEST_F(SpecialBubblesTest, ShowsItsStateAfterItWasSwitchedOff) {
  auto& spike = PutKind<RetractableSpikeBubble>(BubbleType::RetractableSpikeBubble, 0, 0,
                                                {{"colorMask", red}, {"isOn", true}});
  auto& twoColors = PutKind<DoubleColorBubble>(BubbleType::DoubleColorBubble, 1, 0,
                                               {{"LeftColor", red}, {"RightColor", blue}});
  // Both bubbles go off first and then on again, with no frame between their making and this, so
  // their state has to reach the animator and the sprites after they are back.
  for (bool isActive : {false, true})
    for (BaseBubble* bubble : std::initializer_list<BaseBubble*>{&spike, &twoColors})
      bubble->Object().SetActive(isActive);
  Frames(1);
  EXPECT_TRUE(spike.BubbleArt()->Get<engine::Animator>()->IsInState("Opening"));
  EXPECT_EQ(twoColors.Object().GetInChildren<engine::SpriteRenderer>()->sprite->Path(),
            "Bubbles/DoubleLeftRed");
}

TEST_F(SpecialBubblesTest, DoubleColorDrawsEachHalf) {
  // Only the type r3 has a randomizer. One weight of the two is zero, so the draw leaves nothing
  // to chance and is expected to be red.
  const ColorRandomizers level = {
      {RandomType::r3, std::make_shared<ColorRandomizer>(RandomType::r3, RandomMethod::once,
                                                         ColorRandomizer::Weights{0, 1})}};
  const SaveData random = {{"LeftColor", 2},
                           {"isLeftRandomizable", true},
                           {"leftRandomType", 3},
                           {"RightColor", 4},
                           {"isRightRandomizable", true},
                           {"rightRandomType", 9},
                           {"isRightRandomComplement", true},
                           {"rightRandomComplementMethod", 2}};
  auto& bubble = PutKind<DoubleColorBubble>(BubbleType::DoubleColorBubble, 1, 0, random);
  bubble.TakePlaceholder(level);
  // The left half awaits its draw and adds no colour yet. The right half asks for type 9, which
  // the level lacks, so it keeps its authored colour, 4, which is green.
  EXPECT_EQ(bubble.GetBubbleColorMask(), green) << "the level has no randomizer for the right half";
  EXPECT_EQ(bubble.Object().GetInChildren<engine::TextMesh>()->text, "R3");
  // The draw replaces the placeholder: the left half gets its colour, and the label "R3" has to
  // vanish.
  bubble.TakeColor(level);
  EXPECT_EQ(bubble.LeftColor(), red);
  EXPECT_EQ(bubble.RightColor(), green);
  EXPECT_EQ(bubble.Object().GetInChildren<engine::TextMesh>()->text, "");
}

TEST_F(SpecialBubblesTest, ANewLifeKeepsNothingOfALevelBefore) {
  struct Case {
    BubbleType type;
    SaveData colors;  // What every level says of such a bubble.
    SaveData rest;
  };
  for (const auto& [type, colors, rest] :
       {Case{BubbleType::NormalColored,
             {{"colorMask", red}},
             {{"isRandomizable", true}, {"randomType", 3}, {"isRandomComplement", true}}},
        Case{BubbleType::IngredientBubble, {{"colorMask", red}}, {{"ingredientType", 5}}},
        Case{BubbleType::DoubleColorBubble,
             {{"LeftColor", red}, {"RightColor", blue}},
             {{"isLeftRandomizable", true}, {"rightRandomType", 9}}}}) {
    // Gives a bubble one whole life and returns it with what it would save. The data is taken
    // before the bubble goes to the pool, while it still belongs to this life.
    auto live = [&, type = type](const SaveData& data) {
      BaseBubble& bubble = PutKind(type, 0, 0, data);
      SaveData kept = bubble.GetSaveData();
      board->RemoveCell(0, 0, 0);
      PoolManager::PoolObject(&bubble.Object());
      return std::pair(&bubble, kept);
    };
    const auto fresh = live(colors);
    SaveData all = colors;
    for (const auto& [key, value] : rest) all.Set(key, value);
    // The additional keys must leave a trace in the save data, or the next comparison would hold
    // even if nothing were ever reset.
    EXPECT_NE(live(all).second, fresh.second);
    // The pair holds the pointer too, so this also checks that the very object which had the
    // additional keys has come back.
    EXPECT_EQ(live(colors), fresh) << engine::EnumName(type);
  }
}

}  // namespace
}  // namespace shooter
