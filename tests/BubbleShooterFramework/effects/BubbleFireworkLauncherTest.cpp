/*
 * Watches the show in which bubbles that are left over are launched and popped. The launcher is
 * set up with board and queue, then its events are noted with the time at which they come. Show
 * runs one whole display, and the tests compare the spacing of the launches and the number of
 * starts and ends.
 */
#include "BubbleShooterFramework/ShootingTest.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"

namespace shooter {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

class BubbleFireworkLauncherTest : public ShootingTest {
 protected:
  void SetUp() override {
    ShootingTest::SetUp();
    fireworks = launcher->Object().Get<BubbleFireworkLauncher>();
    fireworks->Init(board, queue);
    fireworks->BubbleFireworkStartEvent.Add([this] { starts.push_back(Seconds()); });
    fireworks->BubbleFireworkEndEvent.Add([this] { ends.push_back(Seconds()); });
  }
  static float Seconds() { return static_cast<float>(engine::Time::Now()); }

  // Until the last bubble has popped; answers when each was launched.
  std::vector<float> Show(int bubbles) {
    std::vector<float> launches;
    int pops = 0;
    fireworks->BubbleLaunchedEvent.Add([&](IBubble*) { launches.push_back(Seconds()); });
    fireworks->BubblePopEndedEvent.Add([&](IBubble* bubble) {
      ++pops;
      EXPECT_EQ(bubble->GetGameObject().Layer(), kFallingLayer);
    });
    fireworks->StartBubbleFireworks(bubbles);
    // The launcher drops these handlers when its show is over, which is the sign to stop. The
    // limit is 600 frames, or 6 seconds.
    for (int i = 0; i < 600 && fireworks->BubblePopEndedEvent.HasHandlers(); ++i) Frames(1, 0.01f);
    EXPECT_EQ(pops, bubbles);
    EXPECT_EQ(engine::FindAll<IBubble>().size(), 0u);
    return launches;
  }

  BubbleFireworkLauncher* fireworks = nullptr;
  std::vector<float> starts, ends;
};

TEST_F(BubbleFireworkLauncherTest, LaunchesEveryShotThatIsLeft) {
  Deal(9);
  std::vector<float> launches = Show(5);
  EXPECT_EQ(launches.size(), 5u);
  // Five launches have four gaps of about 0.1 seconds; the end follows one more gap later, at 0.5.
  EXPECT_THAT(launches.back() - launches.front(), FloatNear(0.4f, 0.05f));
  EXPECT_THAT(ends, ElementsAre(FloatNear(launches.front() + 0.5f, 0.07f)));
  fireworks->Finish();
}

TEST_F(BubbleFireworkLauncherTest, HurriesWhereThereAreMany) {
  std::vector<float> launches = Show(30);
  // At 0.1 seconds each, the 29 gaps would take 2.9 seconds; with many bubbles they shrink to
  // about half.
  EXPECT_THAT(launches.back() - launches.front(), FloatNear(1.5f, 0.35f));
  EXPECT_EQ(ends.size(), 1u);
  // A show without bubbles still reports one start and one end.
  Show(0);
  EXPECT_EQ(starts.size(), 2u);
  EXPECT_EQ(ends.size(), 2u);
}

}  // namespace
}  // namespace shooter
