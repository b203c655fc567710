/*
 * Plays single levels through a simulated 1080 by 1920 screen and checks the board, queue and
 * layout that result. Play turns level text into a temporary file, chooses it for test play and
 * opens the scene, which must reach "Player aims" before a test may shoot. Tests then tap at world
 * positions and follow the shot by the state names of the shooter's StateGraph. The destructor
 * removes the file and takes back the testing flag, which is static configuration.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/app/Driver.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "tools/levels/LevelText.h"
#include "tools/testplay/TestPlay.h"

namespace game {
namespace {

using engine::Vec2;
using shooter::BaseGameInitializer;
using shooter::BubbleShooter;

// Plays a level in its scene, as a player does.
class GameplayTest : public testing::Test {
 protected:
  void Play(std::string_view text) {
    std::vector<std::string> problems;
    auto level = ReadLevelText(text, problems);
    ASSERT_THAT(problems, testing::IsEmpty());
    ASSERT_TRUE(LevelLoader::Instance().Save(file_, *level));
    ChooseTestPlay(file_);
    Open();
  }
  void Open() {
    driver_.Open("VuvavedGameplay");
    shooter_ = Await<BubbleShooter>();
    WaitForState("Player aims");
  }
  ~GameplayTest() override {
    std::filesystem::remove(file_);
    BaseGameInitializer::SetLevelConfiguration(BaseGameInitializer::isTestingKey, false);
  }

  template <class T>
  T* Await() {
    T* found = nullptr;
    // The assignment is also the condition: a null pointer keeps the wait going and the first
    // object found ends it.
    driver_.WaitUntil("the scene", [&] { return found = engine::FindFirst<T>(); });
    return found;
  }
  const std::string& State() const { return shooter_->Object().Get<engine::StateGraph>()->CurrentState(); }
  void WaitForState(const std::string& state) {
    driver_.WaitUntil(
        state, [&] { return State() == state; }, 30);
  }
  void ShootAt(Vec2 place) { driver_.TapAt(engine::Camera::Main()->WorldToScreen(place)); }

  engine::Driver driver_{{1080, 1920}};
  // The process id keeps test processes that run side by side from overwriting each other's level.
  std::string file_ =
      std::filesystem::temp_directory_path() / ("gameplay" + std::to_string(getpid()) + ".bytes");
  engine::Ref<BubbleShooter> shooter_;
};

TEST_F(GameplayTest, ChosenBoostersPlayBeforeTheFirstShot) {
  StartBoosters::Set(BoosterType::MoreBubbles, true);
  StartBoosters::Set(BoosterType::StarShower, true);
  Play("shots: 1\nqueue: r r\nboard:\n. . r r r r r r r");
  StartBoosters::Clear();
  // One shot plus three from MoreBubbles gives 4, while the queue still holds its two reds.
  EXPECT_EQ(shooter_->GetBubbleQueue()->BubbleCount(), 4);
  EXPECT_EQ(shooter_->GetBubbleQueue()->Bubbles().size(), 2u);
  const auto bubbles = shooter_->Board->Cells();
  EXPECT_EQ(bubbles.size(), 7u);
  EXPECT_EQ(std::ranges::count(bubbles, shooter::BubbleType::BombBubble, &shooter::IBubble::GetBubbleType),
            5);
}

TEST_F(GameplayTest, APombleFreedByTheLastShotWins) {
  Play("mode: RescueWumple\nshots: 1\nqueue: r\nP = ItemBubble\nboard:\nb . . r r r\n . . . P");
  // Column 5 is the last of the three reds that P hangs from. The blue in column 0 stays, so the
  // win comes from freeing P and not from clearing the board.
  ShootAt(shooter_->Board->GetCell(5, 0, 0)->GetGameObject().transform.Position());
  WaitForState("Won");
}

TEST_F(GameplayTest, TheBucketIsAFreeShotAndGivesTheBoardItsLayerBack) {
  Play("shots: 2\nboard:\nr b . . r r r . . b r");
  const engine::GameObject& blue = shooter_->Board->GetCell(1, 0, 0)->GetGameObject();
  const int layer = blue.Layer();
  ASSERT_TRUE(dynamic_cast<VuvavedBubbleShooter&>(*shooter_).ActivateColorClearBoosterBubble());
  ShootAt({0, 5});
  // Right after the tap the state may still be "Player aims", so waiting for that alone could end
  // before the shot has flown.
  WaitForState("Shot flies");
  WaitForState("Player aims");
  // The five reds go and the two blues stay, which also keeps the reference to the blue at column
  // 1 valid.
  EXPECT_EQ(shooter_->Board->GetSize(), 2);
  EXPECT_EQ(blue.Layer(), layer);
  EXPECT_EQ(shooter_->GetBubbleQueue()->BubbleCount(), 2);
}

TEST_F(GameplayTest, NothingHidesInANotchOrBehindTheEdge) {
  engine::Screen::Resize({1080, 2520}, {0, 60, 1080, 2340});
  Play("shots: 5\nboard:\nr r b");
  auto depth = [&] {
    // Two frames let camera and layout follow a resize before anything is measured.
    driver_.Frames(2);
    const float edge = engine::Camera::Main()->ScreenToWorld(engine::Screen::SafeArea().Max()).y;
    return edge - shooter_->Board->GetCell(0, 0, 0)->GetGameObject().transform.Position().y;
  };
  const float before = depth();
  // The safe area ends at 60 + 2340 = 2400, so a point at 2405 lies just beyond it.
  EXPECT_FALSE(engine::RectTransform::Of(driver_.Find("Pause")).ContainsScreenPoint({1000, 2405}));
  for (const engine::Vec2 unfolded : {engine::Vec2{1080, 1920}, engine::Vec2{1440, 1920}}) {
    engine::Screen::Resize(unfolded);
    EXPECT_NEAR(depth(), before - 1, 1e-3f) << "where a level that starts there hangs, or lessons cover it";
  }
  engine::Screen::Resize({1080, 2520});
  EXPECT_NEAR(depth(), before, 1e-3f);
}

}  // namespace
}  // namespace game
