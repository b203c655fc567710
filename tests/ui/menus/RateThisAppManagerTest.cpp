/*
 * Takes the rating manager through real restarts of the world, with only the preferences carried
 * from one start to the next. That shows both how starts are counted and that the player's
 * decisions are stored by the time they are needed.
 */
#include "engine/device/Device.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"
#include "ui/menus/RateThisAppManager.h"

namespace game {
namespace {

using engine::Preferences;

class RateThisAppManagerTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    StartGame();
    // Wipes what the start above has counted, so the first start within a test is number one.
    Preferences::DeleteAll();
  }
  // Ends the game and starts it again.
  static RateThisAppManager& StartGame(int times = 1) {
    for (; times > 0; --times) {
      engine::World::Instance().Quit();
      engine::World::Restart();
      engine::NewObject<RateThisAppManager>("Title");
      // A second manager in the same run must not count as another start.
      engine::NewObject<RateThisAppManager>("Village");
    }
    // With times at 0 nothing restarts and the present manager is returned.
    return *engine::FindFirst<RateThisAppManager>();
  }

  engine::TestFolder folder_;
};

TEST_F(RateThisAppManagerTest, AsksFromTheSecondStartOnUntilThePlayerDecides) {
  EXPECT_FALSE(StartGame().CanPrompt()) << "one start counts once";
  EXPECT_TRUE(StartGame().CanPrompt());

  std::string opened;
  engine::Device::Instance().openUrl = [&](const std::string& url) { opened = url; };
  engine::FindFirst<RateThisAppManager>()->Prompt();
  engine::Device::Instance() = {};
  EXPECT_THAT(opened, testing::StartsWith("https://"));
  EXPECT_FALSE(engine::FindFirst<RateThisAppManager>()->CanPrompt());
  // The prompt itself postpones the next one: one start is too few, the second is enough.
  EXPECT_FALSE(StartGame().CanPrompt());
  EXPECT_TRUE(StartGame().CanPrompt());

  // The reload comes straight after the decision, so the decision must have been saved by the call
  // itself and not at quitting.
  engine::FindFirst<RateThisAppManager>()->NeverAskAgain();
  Preferences::Reload();  // As after a crash.
  EXPECT_FALSE(StartGame(3).CanPrompt());
  engine::FindFirst<RateThisAppManager>()->RemindMeLater();
  Preferences::Reload();
  EXPECT_FALSE(StartGame().CanPrompt());
  EXPECT_TRUE(StartGame().CanPrompt());
  engine::FindFirst<RateThisAppManager>()->Rate();
  engine::FindFirst<RateThisAppManager>()->RemindMeLater();
  EXPECT_FALSE(StartGame(5).CanPrompt());
}

}  // namespace
}  // namespace game
