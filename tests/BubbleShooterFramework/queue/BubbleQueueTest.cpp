/*
 * Checks the queue of bubbles waiting to be shot: which colours it deals, how many it holds, how
 * they move between their slots and which touches swap them. Most tests set the queue up with Deal
 * and read its colours in slot order. Where something moves, frames are stepped until the
 * animation is over before places or colours are compared.
 */
#include "BubbleShooterFramework/ShootingTest.h"

namespace shooter {
namespace {

using engine::Vec2;
using enum BubbleColorMask;
using testing::ElementsAre;
using testing::Pair;

class BubbleQueueTest : public ShootingTest {
 protected:
  // How far a bubble of the queue moves in one frame at most, until the animation is over.
  float FollowAnimation() {
    // The list is taken once, so the same bubbles are followed even if their order in the queue
    // changes.
    std::vector<IBubble*> bubbles = queue->Bubbles();
    std::vector<Vec2> places;
    float farthest = 0;
    // The second condition lets the first pass run in any case. That pass has no earlier places to
    // compare with and only notes where the bubbles are.
    while (queue->IsAnimating() || places.empty()) {
      std::vector<Vec2> before = std::exchange(places, {});
      for (IBubble* bubble : bubbles) places.push_back(bubble->GetGameObject().transform.Position());
      for (std::size_t i = 0; i < before.size(); ++i)
        farthest = std::max(farthest, Distance(before[i], places[i]));
      Frames(1);
    }
    return farthest;
  }
  void ExpectBubblesInSlots() const {
    std::vector<IBubble*> bubbles = queue->Bubbles();
    for (int i = 0; i < queue->size; ++i)
      EXPECT_EQ(Vec2(bubbles[i]->GetGameObject().transform.Position()), queue->GetPositionOfSpawnPoint(i));
  }
};

TEST_F(BubbleQueueTest, DealsAsLongAsThereAreShots) {
  std::vector<std::pair<int, bool>> counts;
  queue->BubbleCountChangeEvent.Add(
      [&](int count, bool hasBeenLow) { counts.emplace_back(count, hasBeenLow); });
  Deal(6, {red, blue, red});
  EXPECT_THAT(QueuedColors(), ElementsAre(red, blue));
  // Both slots are taken, so nothing is dealt although shots are left.
  EXPECT_FALSE(queue->GenerateNextBubble());
  EXPECT_EQ(queue->Dequeue()->GetBubbleColorMask(), red);
  // The one bubble still waiting is enough for the last shot. With two shots left there is room
  // for another, the second red of the list.
  queue->SetBubbleCount(1);
  EXPECT_FALSE(queue->GenerateNextBubble());
  queue->SetBubbleCount(2);
  EXPECT_TRUE(queue->GenerateNextBubble());
  EXPECT_THAT(QueuedColors(), ElementsAre(blue, red));
  // The flag is false down to 5, turns true at 1 and stays so when the count rises to 2.
  EXPECT_THAT(counts, ElementsAre(Pair(6, false), Pair(5, false), Pair(1, true), Pair(2, true)));
}

TEST_F(BubbleQueueTest, ShowsNoBubbleThatCannotBeShotAnyMore) {
  Deal(9);
  queue->SetBubbleCount(1);
  queue->Reposition();
  EXPECT_FALSE(queue->Bubbles()[1]->GetGameObject().IsActive());
  EXPECT_FALSE(queue->Swap());
}

TEST_F(BubbleQueueTest, DealsColoursOfTheBoardAndChangesThoseThatLeftIt) {
  Put(0, 0, green);
  // Red weighs nine times as much but is not on the board, so only green may be dealt.
  queue->SetBubbleWeights(std::vector<ColorWeightPair>{{red, 9}, {green, 1}});
  Deal(9);
  EXPECT_THAT(QueuedColors(), ElementsAre(green, green));
  // A red bubble is slipped in beside the two green ones, and must turn green as no red is on the
  // board.
  queue->InsertBubbleInQueue(BubbleType::NormalColored)->SetBubbleColorMask(red);
  queue->ReplaceInvalidBubblesOnQueue();
  EXPECT_THAT(QueuedColors(), ElementsAre(green, green, green));
}

TEST_F(BubbleQueueTest, WhereNoColourIsLeftTheWaitingBubblesKeepTheirs) {
  queue->SetBubbleWeights(std::vector<ColorWeightPair>{{red, 1}, {green, 1}, {blue, 1}});
  Deal(9, {red, blue});
  // The board is empty, so there is no colour to change to. Nine rounds make it unlikely that a
  // random change goes unseen.
  for (int shot = 0; shot < 9; ++shot) queue->ReplaceInvalidBubblesOnQueue();
  EXPECT_THAT(QueuedColors(), ElementsAre(red, blue));
}

TEST_F(BubbleQueueTest, AnimationsTakeEveryBubbleSmoothlyToItsSlot) {
  Deal(9);
  for (int size : {2, 4}) {
    SCOPED_TRACE(size);
    if (size == 4) queue->Extend();
    for (int i = 0; i < 2; ++i) {
      IBubble* first = queue->Bubbles().front();
      ASSERT_TRUE(queue->Swap());
      // A second swap is refused while the first is still being shown.
      EXPECT_FALSE(queue->Swap());
      // A bubble that jumped to its slot instead of gliding would go farther than this in one
      // frame.
      EXPECT_LT(FollowAnimation(), 0.6f);
      ExpectBubblesInSlots();
      // A swap sends the first bubble to the last slot, whatever the size of the queue.
      EXPECT_EQ(queue->Bubbles()[size - 1], first);
    }
    engine::Destroy(&queue->Dequeue()->GetGameObject());
    ASSERT_TRUE(queue->GenerateNextBubble());
    ASSERT_TRUE(queue->PlayNextBubbleSequence());
    EXPECT_LT(FollowAnimation(), 0.6f);
    ExpectBubblesInSlots();
  }
}

TEST_F(BubbleQueueTest, TapsThatBeginAndEndOnItSwap) {
  Deal(3, {red, blue, red});
  const Vec2 basket = ToScreen(queue->GetPositionOfSpawnPoint(1)), board = ToScreen({0, 5});
  // The touch ends on the basket but began on the board, so it is not a tap on the queue.
  Swipe(board, basket);
  Release(basket);
  EXPECT_FALSE(queue->IsAnimating());

  struct Case {
    const char* name;
    std::function<void(bool)> forbid;
  } cases[] = {
      {"no input", [&](bool on) { queue->swappingEnabled = !on; }},
      {"locked", [](bool on) { InputLocker::SetAllowedInputs(InputLocker::kAll - on * InputLocker::SWAP); }},
      {"not a bubble to be swapped",
       [&](bool on) {
         queue->ActiveBubble()->SetBubbleType(on ? BubbleType::BounceSuper : BubbleType::NormalColored);
       }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    each.forbid(true);
    Tap(basket);
    EXPECT_FALSE(queue->IsAnimating());
    each.forbid(false);
  }
  Tap(basket);
  EXPECT_TRUE(queue->IsAnimating());
  Frames(60);
  EXPECT_THAT(QueuedColors(), ElementsAre(blue, red));
  const Vec2 activeBubble = ToScreen({0, 0.4f});
  constexpr int kRestingThumb = 2;
  // Another finger stays on the screen throughout, and the tap must still swap.
  Press({0, 960}, kRestingThumb);
  Tap(activeBubble);
  Release({0, 960}, kRestingThumb);
  Frames(60);
  EXPECT_THAT(QueuedColors(), ElementsAre(red, blue));

  // There is nothing to swap with, and it is no shot either.
  engine::Destroy(&queue->Dequeue()->GetGameObject());
  queue->Reposition();
  Tap(activeBubble);
  EXPECT_FALSE(queue->IsAnimating() || launcher->IsShooting());
  // But a drag that leaves the queue aims.
  Swipe(activeBubble, board);
  Release(board);
  EXPECT_TRUE(launcher->IsShooting());
}

TEST_F(BubbleQueueTest, ExchangesAndRemovesBubbles) {
  Deal(5, {red, blue, red});
  const Vec2 place = queue->ActiveBubble()->GetGameObject().transform.Position();
  IBubble* special = queue->ReplaceActiveBubble(BubbleType::StoneBubble);
  ASSERT_TRUE(special);
  EXPECT_EQ(queue->ActiveBubble(), special);
  EXPECT_EQ(Vec2(special->GetGameObject().transform.Position()), place);
  // The stone had taken the place of the first red, so with it gone blue moves up and a red
  // follows.
  queue->RemoveBubble(special);
  EXPECT_FALSE(special->GetGameObject().IsActive());
  EXPECT_THAT(QueuedColors(), ElementsAre(blue, red));
  queue->ClearQueue();
  EXPECT_EQ(queue->ActiveBubble(), nullptr);
  EXPECT_EQ(queue->ReplaceActiveBubble(BubbleType::StoneBubble), nullptr);
}

}  // namespace
}  // namespace shooter
