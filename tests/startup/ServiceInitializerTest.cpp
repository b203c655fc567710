#include "engine/app/Driver.h"
#include "engine/machine/Device.h"
#include "engine/machine/Settings.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "startup/ServiceInitializer.h"
#include "support/RunUntil.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"
#include "ui/views/UIStateManager.h"

namespace game {
namespace {

using testing::Contains;
using testing::HasSubstr;

class ServiceInitializerTest : public WorldTest {
 protected:
  void TearDown() override {
    ServiceLocator& services = ServiceLocator::Instance();
    services.RemoveService<ResourcePrefabsList>();
    services.RemoveService<ResourceService>();
    services.RemoveService<UIStateManager>();
    GameConstants::Reset();
    engine::Device::Get() = {};
    engine::Settings::Reload();
    WorldTest::TearDown();
  }

  engine::TestFolder folder_;
};

TEST_F(ServiceInitializerTest, TheGameStartsWithoutAnyServer) {
  for (const char* host : {"CONTENT_MANIFEST_HOST", "CONTENT_STORAGE_HOST", "GAME_SERVICES_HOST",
                           "SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"})
    engine::Settings::Set(host, "http://127.0.0.1:1/");
  engine::Device::Get().isOnline = [] { return true; };
  engine::Driver driver;
  ServiceInitializer::Initialize();
  driver.Open("Title");
  EXPECT_TRUE(driver.IsShown("PlayButton"));
  RunUntil(GameConstants::ConstantsLoaded);
  EXPECT_EQ(GameConstants::GetInt("HEART_LIMIT"), 5);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Error loading remote settings")));

  auto& resources = ServiceLocator::Instance().GetService<ResourceService>();
  for (const auto& prefab :
       {resources.GetGroupEntryPrefab(), resources.GetCreateProfileButtonPrefab(),
        resources.GetPlayerSlotProfileButtonPrefab(), resources.GetLeaderboardRow(),
        resources.GetGroupLeaderboardRow(), resources.GetMemberRow(), resources.GetClanJoinRequestRow(),
        resources.GetSendLivesRequestRow(), resources.GetSendLivesPlayerRequestRow()})
    EXPECT_TRUE(prefab);
}

}  // namespace
}  // namespace game
