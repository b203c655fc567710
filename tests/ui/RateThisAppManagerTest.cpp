/*
 * Follows one rating manager through prompting, refusing, postponing and rating. Further starts of
 * the game are imitated by raising the stored start count, which the manager consults each time
 * CanPrompt is called.
 */
#include "engine/machine/Device.h"
#include "engine/machine/TestFolder.h"
#include "support/WorldTest.h"
#include "ui/RateThisAppManager.h"

namespace game {
namespace {

using engine::Preferences;

class RateThisAppManagerTest : public WorldTest {
 protected:
  // As many further starts of the game.
  static void StartGame(int times) {
    Preferences::SetInt("rate_appOpenCount", Preferences::GetInt("rate_appOpenCount") + times);
  }
  engine::TestFolder folder_;
};

TEST_F(RateThisAppManagerTest, AsksFromTheSecondStartOnUntilThePlayerDecides) {
  auto& manager = engine::NewObject<RateThisAppManager>("Rating");
  engine::NewObject<RateThisAppManager>("Second");
  EXPECT_EQ(Preferences::GetInt("rate_appOpenCount"), 1) << "one start counts once";
  EXPECT_FALSE(manager.CanPrompt());
  StartGame(1);
  EXPECT_TRUE(manager.CanPrompt());

  std::string opened;
  engine::Device::Get().openUrl = [&](const std::string& url) { opened = url; };
  manager.Prompt();
  // The handler refers to the local string, so it is taken out before that string goes.
  engine::Device::Get() = {};
  EXPECT_THAT(opened, testing::StartsWith("https://"));
  EXPECT_FALSE(manager.CanPrompt());
  // Having prompted, the manager keeps quiet until two more starts have been counted.
  StartGame(2);
  EXPECT_TRUE(manager.CanPrompt());

  manager.NeverAskAgain();
  EXPECT_FALSE(manager.CanPrompt());
  // Postponing lifts the earlier refusal, again after two starts and not one.
  manager.RemindMeLater();
  StartGame(1);
  EXPECT_FALSE(manager.CanPrompt());
  StartGame(1);
  EXPECT_TRUE(manager.CanPrompt());
  manager.Rate();
  // Once the player has rated, postponing no longer brings the question back.
  manager.RemindMeLater();
  StartGame(5);
  EXPECT_FALSE(manager.CanPrompt());
}

}  // namespace
}  // namespace game
