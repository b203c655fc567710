/*
 * Checks what the launcher shows of the shots left: the number on its label and the flag for few
 * shots in its animator. The tests change the queue and read the result at once, with no frame
 * between.
 */
#include "BubbleShooterFramework/ShootingTest.h"
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"
#include "BubbleShooterFramework/queue/BubbleQueueLowWarning.h"
#include "engine/animation/Animator.h"
#include "engine/render/TextMesh.h"

namespace shooter {
namespace {

class BubbleCountTest : public ShootingTest {
 protected:
  std::string ShownCount() const { return launcher->Object().GetInChildren<engine::TextMesh>()->text; }
  bool IsWarning() const { return launcher->Object().Get<engine::Animator>()->GetBool("lowBubble"); }
};

TEST_F(BubbleCountTest, LabelFollowsTheShotsLeft) {
  Deal(12);
  EXPECT_EQ(ShownCount(), "12");
  queue->Dequeue();
  EXPECT_EQ(ShownCount(), "11");
}

TEST_F(BubbleCountTest, LabelShowsThatShotsNeverRunOut) {
  queue->isBubbleInfinite = true;
  Deal(12);
  queue->Dequeue();
  EXPECT_EQ(ShownCount(), "");
  // The queue still gives out a bubble, but the count stays at 12.
  EXPECT_EQ(queue->BubbleCount(), 12);
  EXPECT_TRUE(At("Infinity").IsActive());
}

TEST_F(BubbleCountTest, WarnsOfFewShotsDuringPlay) {
  auto* warning = launcher->Object().Get<BubbleQueueLowWarning>();
  queue->SetBubbleCount(5);
  EXPECT_FALSE(IsWarning());
  warning->SetIsGameActive(true);
  // Five is the highest count that warns, and 0 does not, as nothing is left to be short of. The
  // step from 0 to 4 shows that the warning can come back.
  for (auto [count, isLow] : {std::pair(5, true), {6, false}, {5, true}, {1, true}, {0, false}, {4, true}}) {
    queue->SetBubbleCount(count);
    EXPECT_EQ(IsWarning(), isLow) << count;
  }
  warning->SetIsGameActive(false);
  EXPECT_FALSE(IsWarning());
}

}  // namespace
}  // namespace shooter
