#include "foundation/constants/GameConstants.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "support/GameTest.h"

namespace game {
namespace {

using testing::Contains;
using testing::HasSubstr;

using ServiceInitializerTest = GameTest;

TEST_F(ServiceInitializerTest, TheGameStartsWithoutAnyServer) {
  Device().settings["SERVER_HOST"] = "http://127.0.0.1:1/";
  Start();
  EXPECT_TRUE(Play().IsShown("PlayButton"));
  Play().WaitUntil("the constants are there", GameConstants::ConstantsLoaded);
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
