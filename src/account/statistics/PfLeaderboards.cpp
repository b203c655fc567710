/*
 * Reads and writes player statistics and turns backend answers into the results the game shows.
 * Leaderboard pages go through Read, which calls Backend directly and builds each row with
 * EntryOf; the other operations go through the FabLeaderboard executer. A failure becomes an error
 * text in the same result type as a success, so a caller has one callback to handle. The task
 * versions wrap these callbacks in a TaskSource.
 */
#include "account/statistics/PfLeaderboards.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/statistics/FabLeaderboard.h"
#include "account/statistics/PlayerLeaderboardEntry.h"
#include "account/teams/ClanMember.h"
#include "engine/base/Log.h"
#include "online/backend/client/Backend.h"

namespace game {

using engine::Task;
using namespace online;

namespace {

// Replaces the limit that callers of GetFriendLeaderboardAroundPlayer pass.
constexpr int kFriendRows = 50;
// EntryOf needs avatarUrl and statistics from the profile; leave either out of the request and the
// clan name or the picture indices have no source.
constexpr ProfileView kShownProfile{.displayName = true, .avatarUrl = true, .statistics = true};

// The statistics that hold the three pictures of a row.
struct Pictures {
  const char *background, *frame, *avatar;
};
// The order must follow the fields of Pictures: background, frame, avatar.
constexpr Pictures kPortrait{PfConstants::PlayerBaseShield, PfConstants::PlayerFrameShield,
                             PfConstants::PlayerBaseAvatar};
constexpr Pictures kLogo{PfConstants::ClanBackgroundIndex, PfConstants::ClanFrameIndex,
                         PfConstants::ClanIconIndex};

FabLeaderboard& Executer() {
  return FabExecuter::Get<FabLeaderboard>();
}

template <class Result>
auto ErrorTextTo(OnResult<Result> callback) {
  // The parameter is generic so that one handler serves both a BackendError and the error inside a
  // FunctionAnswer. Only Error is filled in; the rest of the result keeps its defaults.
  return [callback = std::move(callback)](const auto& error) {
    Result result;
    result.Error = SimpleError::FromTemplate(error).ToString();
    if (callback) callback(result);
  };
}

// A statistic the profile lacks counts as 0, so a row without a stored frame shows frame index 0.
// If a name occurs twice, the first one wins.
int ValueOf(const PlayerProfile& profile, std::string_view name) {
  const auto found = std::ranges::find(profile.statistics, name, &Statistic::name);
  return found == profile.statistics.end() ? 0 : found->value;
}

// Positions count from 0 and ranks from 1, so position 0 becomes rank 1 and position 49 becomes
// rank 50.
PlayerLeaderboardEntry EntryOf(const LeaderboardRow& row, const Pictures& pictures) {
  PlayerLeaderboardEntry entry{
      .playerID = row.playerId, .playerName = row.displayName, .score = row.value, .rank = row.position + 1};
  // Reads that don't ask for a profile can end here, with the clan name and picture indices left
  // at their defaults.
  if (!row.profile) return entry;
  // The clan name is taken from the profile's avatarUrl field; the pictures come from statistics
  // instead.
  entry.clanName = row.profile->avatarUrl;
  entry.backgroundIndex = ValueOf(*row.profile, pictures.background);
  entry.frameIndex = ValueOf(*row.profile, pictures.frame);
  entry.avatarIndex = ValueOf(*row.profile, pictures.avatar);
  return entry;
}

// What a read makes of its answer.
struct Presentation {
  Pictures pictures = kPortrait;
  // Rows with this player id get isPlayer set.
  std::string markedPlayer;
  // Whether the result also carries the time of the next reset and the version of the leaderboard.
  bool tellsPeriod = false;
};

// Kind is deduced from the call alone, because Kind::Request is a non-deduced context. That is
// what lets callers pass the request as a braced list. The handlers hold copies of how and
// callback, so they don't depend on the caller's variables when the answer arrives.
template <class Kind>
void Read(Kind call, const typename Kind::Request& request, Presentation how,
          OnResult<PlayerLeaderboardScores> callback) {
  auto onAnswer = [how, callback](const LeaderboardAnswer& answer) {
    PlayerLeaderboardScores scores{.isSuccess = true};
    for (const LeaderboardRow& row : answer.rows) {
      scores.entries.push_back(EntryOf(row, how.pictures));
      scores.entries.back().isPlayer = row.playerId == how.markedPlayer;
    }
    if (how.tellsPeriod) {
      scores.timeLeft = answer.nextReset;
      scores.version = answer.version;
    }
    if (callback) callback(scores);
  };
  // A failure reaches the same callback as a success, with only the error text set.
  Backend::Instance().Call(call, request, onAnswer, [callback](const BackendError& error) {
    if (callback) callback({.error = SimpleError::FromTemplate(error).ToString()});
  });
}

}  // namespace

void PfLeaderboards::UpdateStatisticList(const std::string& playerID,
                                         const std::vector<PlayerStatistic>& statistics,
                                         OnResult<BaseResult> callback) {
  // Reuses the fuller update and passes its result on as a BaseResult, so the caller sees the
  // outcome but not the returned statistics.
  UpdateStatisticListByPlayerID(playerID, statistics, [callback](const BaseResult& result) {
    if (callback) callback(result);
  });
}

void PfLeaderboards::UpdateStatisticListByPlayerID(const std::string& playerId,
                                                   const std::vector<PlayerStatistic>& statistics,
                                                   OnResult<GetStatisticListResult> callback) {
  auto onAnswer = [callback](const FunctionAnswer& answer) {
    // The update runs as a function whose own failure arrives as a normal answer. Without this
    // test it would be reported as a success.
    if (answer.error) return ErrorTextTo(callback)(*answer.error);
    if (callback) callback({{.IsSuccess = true}, engine::FromJson<StatisticList>(answer.result).statistics});
  };
  Executer().UpdateStatisticListByPlayerID(playerId, statistics, onAnswer, ErrorTextTo(callback));
}

void PfLeaderboards::UpdatePlayerStatisticList(const std::vector<PlayerStatistic>& statistics,
                                               OnResult<BaseResult> callback) {
  Executer().UpdateStatisticList(statistics, SuccessTo(callback), ErrorTextTo(callback));
}

void PfLeaderboards::UpdatePlayerPlayerGroupScore(const ClanMember& member, OnAnswer<Nothing> onSuccess,
                                                  OnFailed onError) {
  // Only playerScore is read from the member; the member's id plays no part in the write.
  Executer().UpdateStatisticList(
      {{PfConstants::PlayerGroupScoreKey, member.playerScore}},
      [onSuccess](const Nothing& answer) {
        engine::Log::Info("Player statistics updated successfully");
        if (onSuccess) onSuccess(answer);
      },
      [onError](const BackendError& error) {
        engine::Log::Error("Error updating player statistics");
        if (onError) onError(error);
      });
}

void PfLeaderboards::GetPlayerStatisticList(const std::string& playerID, const std::string& statisticName,
                                            OnResult<GetStatisticResult> callback) {
  auto onAnswer = [statisticName, callback](const LeaderboardAnswer& answer) {
    // The statistic is read as a leaderboard, so its value is that of the first row. No row gives
    // 0, and the result is still a success.
    const int value = answer.rows.empty() ? 0 : answer.rows.front().value;
    if (callback) callback({{.IsSuccess = true}, {statisticName, value}});
  };
  Executer().GetPlayerStatistic(playerID, statisticName, onAnswer, ErrorTextTo(callback));
}

void PfLeaderboards::GetPlayerStatisticsList(const std::vector<std::string>& statistics,
                                             OnResult<GetStatisticListResult> callback) {
  auto onAnswer = [callback](const StatisticList& answer) {
    if (callback) callback({{.IsSuccess = true}, answer.statistics});
  };
  Executer().GetPlayerStatisticList(statistics, onAnswer, ErrorTextTo(callback));
}

void PfLeaderboards::GetLeaderboardByPlayerID(const std::string& playerID, const std::string& leaderboard,
                                              int limit, OnResult<PlayerLeaderboardScores> callback) {
  // The default Presentation gives portrait pictures, marks no player and leaves out the reset
  // time and version.
  Read(calls::kGetLeaderboardAroundPlayer,
       {.statistic = leaderboard, .playerId = playerID, .count = limit, .profile = kShownProfile}, {},
       std::move(callback));
}

void PfLeaderboards::GetFriendLeaderboardAroundPlayer(const std::string& playerId,
                                                      const std::string& leaderboard, int,
                                                      OnResult<PlayerLeaderboardScores> callback) {
  // The request names no player: playerId serves only to mark a row in the answer. No profile is
  // asked for either.
  Read(calls::kGetFriendLeaderboard, {.statistic = leaderboard, .count = kFriendRows},
       {.markedPlayer = playerId}, std::move(callback));
}

void PfLeaderboards::GetLeaderboard(bool isGroupLeaderboard, const std::string& leaderboard,
                                    int startPosition, int maxResultsCount,
                                    OnResult<PlayerLeaderboardScores> callback) {
  // Without a session this falls back to the player id of a default SessionContext, so the page
  // can still be requested.
  const std::string player = Backend::Instance().Session().value_or(SessionContext()).playerId;
  Read(calls::kGetLeaderboard,
       {.statistic = leaderboard, .start = startPosition, .count = maxResultsCount, .profile = kShownProfile},
       {.pictures = isGroupLeaderboard ? kLogo : kPortrait, .markedPlayer = player, .tellsPeriod = true},
       std::move(callback));
}

// The text parameter is taken by value because the coroutine suspends before it uses it; a
// reference could outlive the caller's string.
Task<PlayerLeaderboardScores> PfLeaderboards::GetLeaderboard(bool isGroupLeaderboard, std::string leaderboard,
                                                             int startPosition, int maxResultsCount) {
  co_await engine::NextFrame();
  const engine::TaskSource<PlayerLeaderboardScores> scores;
  // The callback also runs on failure, so the awaiting code resumes with an error result and
  // doesn't wait forever. The lambda holds its own copy of the TaskSource.
  GetLeaderboard(isGroupLeaderboard, leaderboard, startPosition, maxResultsCount,
                 [scores](const auto& read) { scores.Set(read); });
  co_return co_await scores.GetTask();
}

Task<PlayerLeaderboardScores> PfLeaderboards::GetPlayerScore(std::string playerId, std::string leaderboard,
                                                             int versionId) {
  co_await engine::NextFrame();
  const engine::TaskSource<PlayerLeaderboardScores> scores;
  // A count of 1 around the player narrows the read to the player's own row, and versionId selects
  // which period of the leaderboard is read.
  Read(calls::kGetLeaderboardAroundPlayer,
       {.statistic = leaderboard, .playerId = playerId, .count = 1, .version = versionId}, {},
       [scores](const auto& read) { scores.Set(read); });
  co_return co_await scores.GetTask();
}

}  // namespace game
