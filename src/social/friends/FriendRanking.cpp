#include "social/friends/FriendRanking.h"

#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "social/players/PfUserDataClass.h"
#include "social/statistics/PfLeaderboards.h"
#include "ui/screens/AnswerOf.h"

namespace game {

engine::Task<std::optional<std::vector<PlayerLeaderboardEntry>>> FriendRanking::Read() {
  constexpr int kMost = 50;
  const engine::Json isOn = RemoteConfigController::GetConfigDataFromJson(PfConstants::EnableFriendSystem);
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
