/*
 * Feeds a hand-made SuperManager with thrown bubbles and asks which popped or dropped bubbles may
 * fill the meter. Init ties the manager to the launcher, whose BubbleThrownEvent tells it of each
 * shot, so it has to come before the first throw. The answers then depend on the super's color, on
 * the last shot and on whether the bubble popped or dropped.
 */
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "engine/objects/World.h"
#include "rules/supers/SuperBubbles.h"
#include "rules/supers/SuperManager.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using shooter::BubbleType;
using enum shooter::BubbleColorMask;
using enum SuperManager::PopOrDrop;

class SuperManagerTest : public WorldTest {
 protected:
  static shooter::BaseBubble& Make(BubbleType type, shooter::BubbleColorMask color) {
    auto& bubble = engine::NewObject<shooter::BaseBubble>("Bubble");
    bubble.SetBubbleType(type);
    bubble.SetBubbleColorMask(color);
    return bubble;
  }
};

TEST_F(SuperManagerTest, TakesWhatHasItsColor) {
  auto& launcher = engine::NewObject<shooter::BubbleLauncher>("Launcher");
  auto& supers = engine::NewObject<SuperManager>("Supers");
  supers.Init(nullptr, &launcher);
  supers.supersAreEnabled = true;
  supers.superColor = red;
  auto& ball = Make(BubbleType::NormalColored, red);
  auto& twoColors = Make(BubbleType::DoubleColorBubble, red | blue);
  EXPECT_FALSE(supers.CanFillSuperMeter(ball, Pop)) << "before the first shot";

  auto& shot = Make(BubbleType::NormalColored, red);
  launcher.BubbleThrownEvent(&shot);
  EXPECT_TRUE(supers.CanFillSuperMeter(ball, Pop));
  EXPECT_FALSE(supers.CanFillSuperMeter(Make(BubbleType::NormalColored, blue), Pop));
  EXPECT_TRUE(supers.CanFillSuperMeter(twoColors, Pop));
  // The shot has popped and is dealt again while its match still pops.
  shot.SetBubbleColorMask(blue);
  // The same bubble object is blue by now, yet the answer stays, so the shot's color has to be
  // remembered at the throw and not read from the bubble later.
  EXPECT_TRUE(supers.CanFillSuperMeter(twoColors, Pop));
  launcher.BubbleThrownEvent(&shot);
  EXPECT_FALSE(supers.CanFillSuperMeter(twoColors, Pop));
  // A drop doesn't depend on the shot's color: the red half is enough, even after a blue shot.
  EXPECT_TRUE(supers.CanFillSuperMeter(twoColors, Drop));

  launcher.BubbleThrownEvent(&engine::NewObject<NorthSuperBubble>("Super"));
  EXPECT_FALSE(supers.CanFillSuperMeter(ball, Pop)) << "a super doesn't fill the next one";
}

}  // namespace
}  // namespace game
