/*
 * Checks two things a start relies on: that the game runs on its built-in values and templates
 * when no server answers, and that work handed over by other threads is done on the engine thread,
 * in order, in later frames.
 */
#include <thread>

#include "content/constants/GameConstants.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "startup/ThreadManager.h"
#include "support/GameTest.h"

namespace game {
namespace {

using testing::Contains;
using testing::HasSubstr;

using ServiceInitializerTest = GameTest;

TEST_F(ServiceInitializerTest, TheGameStartsWithoutAnyServer) {
  // Nothing is expected to listen on this port, so requests fail quickly.
  Device().settings["SERVER_HOST"] = "http://127.0.0.1:1/";
  StartToPlay();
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

TEST_F(ServiceInitializerTest, WorkOfOtherThreadsRunsInOrderAndAFailureBlocksNothing) {
  Start("");
  std::string done;
  // Called from the engine thread itself, the work runs at once, without waiting for a frame.
  ThreadManager::RunOnEngineThread([&] { done += "here "; });
  std::thread([&] {
    ThreadManager::RunOnEngineThread([&] { done += "first "; });
    // Null is passed over without an error: the only error expected at the end is "broken".
    ThreadManager::RunOnEngineThread(nullptr);
    ThreadManager::RunOnEngineThread([] { throw std::runtime_error("broken"); });
    ThreadManager::RunOnEngineThread(
        [&] { done += ThreadManager::EngineThreadIsActive() ? "last" : "elsewhere"; });
  }).join();
  // The join ensures that all four calls have been made, so this shows that their work waits for a
  // frame.
  EXPECT_EQ(done, "here ");
  Play().Frames(2);
  EXPECT_EQ(done, "here first last");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("broken")));
}

}  // namespace
}  // namespace game
