#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "BubbleShooterFramework/aiming/AimLine.h"
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/app/Driver.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "level/data/FlatLevelData.h"
#include "level/data/LevelLoader.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/shooter/WumpleBoard.h"
#include "rules/supers/SuperManager.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

using engine::Vec2;
using shooter::BaseGameInitializer;
using Cells = std::set<std::string>;

// In the gym's level for one super.
class SupersTest : public testing::TestWithParam<std::string> {
 protected:
  void SetUp() override {
    std::stringstream text;
    text << std::ifstream("Data/Levels/Gym/super_" + GetParam() + ".txt").rdbuf();
    std::vector<std::string> problems;
    auto level = ReadLevelText(text.str(), problems);
    ASSERT_TRUE(level && LevelLoader::Instance().Save(file_, *level));
    BaseGameInitializer::SetLevelConfiguration(BaseGameInitializer::isTestingKey, true);
    BaseGameInitializer::SetLevelConfiguration(BaseGameInitializer::levelAbsoluteFilepathKey, file_);
    driver_.Open("VuvavedGameplay");
    driver_.WaitUntil("the scene", [&] { return shooter_ = engine::FindFirst<VuvavedBubbleShooter>(); });
    WaitForTurn();
  }
  ~SupersTest() override {
    std::filesystem::remove(file_);
    BaseGameInitializer::SetLevelConfiguration(BaseGameInitializer::isTestingKey, false);
  }

  void WaitForTurn() {
    const auto& graph = *shooter_->Object().Get<engine::StateGraph>();
    driver_.WaitUntil("the turn", [&] { return graph.CurrentState() == "Player aims"; }, 30);
  }
  void Aim(Vec2 direction) {
    const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
    driver_.Press(engine::Camera::Main()->WorldToScreen(from + direction));
    driver_.Frames(15);
  }
  Cells MarkedBubbles() const {
    Cells cells;
    for (auto* marker :
         shooter_->GetBubbleLauncher()->GetAimLine()->Object().GetAllInChildren<engine::Renderer>())
      if (marker->Object().Name().starts_with("ImpactFilled"))
        cells.insert(shooter_->Board->GetIndexFromWorldPoint(marker->GetTransform().Position()).ToString());
    return cells;
  }
  // Lets go, and answers which of the bubbles that were on the board popped.
  Cells Shoot() {
    auto popped = std::make_shared<Cells>();
    for (shooter::IBubble* bubble : shooter_->Board->Cells())
      bubble->PopEvent.Add([=](shooter::IBubble* gone) { popped->insert(gone->Position().ToString()); });
    driver_.Release();
    driver_.Frames(5);
    WaitForTurn();
    return *popped;
  }

  engine::Driver driver_;
  std::string file_ =
      std::filesystem::temp_directory_path() / ("supers" + std::to_string(getpid()) + ".bytes");
  VuvavedBubbleShooter* shooter_ = nullptr;
};

TEST_P(SupersTest, IsAFreeShotThatTakesWhatItsPreviewMarks) {
  SuperManager& supers = *SuperManager::Current();
  EXPECT_FALSE(supers.ActivateSuper()) << "the meter is empty";
  EXPECT_TRUE(dynamic_cast<WumpleBoard&>(*shooter_->Board).wumpleAnim);
  Aim({0.2f, 4});
  EXPECT_EQ(MarkedBubbles().size(), 8u) << "the red row and the shot";
  EXPECT_EQ(Shoot().size(), 7u);
  driver_.Wait(2);
  EXPECT_TRUE(supers.IsFull()) << "the red pops have flown to the meter";

  const int shots = shooter_->GetBubbleQueue()->BubbleCount();
  for (Vec2 direction : {Vec2{4, 4.5f}, Vec2{-4, 4.9f}}) {
    supers.Fill();
    shooter_->ActivateSuper();
    Aim(direction);
    const Cells marked = MarkedBubbles();
    EXPECT_THAT(marked, testing::Not(testing::IsEmpty()));
    EXPECT_EQ(Shoot(), marked);
    EXPECT_THAT(MarkedBubbles(), testing::IsEmpty());
    EXPECT_EQ(supers.FillValue(), 0);
  }
  EXPECT_EQ(shooter_->GetBubbleQueue()->BubbleCount(), shots);
}

INSTANTIATE_TEST_SUITE_P(Each, SupersTest, testing::Values("bomb", "bounce", "north", "v_split"));

TEST(SuperFillContainerTest, MultipliesTheRunningTotalAndStaysWithinTheMeter) {
  SuperFillContainer meter;
  meter.SetBubblesNeededForSuper(20);
  for (int expected : {1, 2, 3, 5, 7, 9, 12, 15, 18, 20, 20}) {
    meter.Increment(1, 1.15f);
    EXPECT_EQ(meter.BubblesSoFar(), expected);
  }
  meter.Increment(-25, 1);
  EXPECT_EQ(meter.FillValue(), 0);
}

}  // namespace
}  // namespace game
