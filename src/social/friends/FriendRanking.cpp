#include "social/friends/FriendRanking.h"

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfLeaderboards.h"
#include "engine/device/Device.h"
#include "online/backend/client/Backend.h"
#include "ui/screens/AnswerOf.h"

namespace game {
namespace {

// Null before it is known.
engine::Json HasFriends() {
  return RemoteConfigController::GetConfigDataFromJson(PfConstants::EnableFriendSystem);
}

}  // namespace

engine::Task<> FriendRanking::AwaitServer() {
  co_await engine::Until([] {
    // The player's own id comes a little later than the session, and tells their row from a friend's.
    const auto session = online::Backend::Instance().Session();
    const bool isSignedIn = session && session->playerId == PfUserDataClass::PlayerId();
    return (isSignedIn && !HasFriends().IsNull()) || !engine::Device::Instance().isOnline();
  });
}

engine::Task<std::optional<std::vector<PlayerLeaderboardEntry>>> FriendRanking::Read() {
  constexpr int kMost = 50;
  co_await AwaitServer();
  const engine::Json isOn = HasFriends();
  // As in a game that has begun without a network.
  if (isOn.IsNull()) co_return std::nullopt;
  if (!isOn.AsBool()) co_return std::vector<PlayerLeaderboardEntry>();
  PlayerLeaderboardScores ranking = co_await AnswerOf<PlayerLeaderboardScores>([](auto done) {
    PfModule::Get<PfLeaderboards>().GetFriendLeaderboardAroundPlayer(
        PfUserDataClass::PlayerId(), PfConstants::PlayerLevelKey, kMost, done);
  });
  if (!ranking.isSuccess) co_return std::nullopt;
  if (ranking.entries.size() == 1) ranking.entries.clear();
  co_return std::move(ranking.entries);
}

}  // namespace game
