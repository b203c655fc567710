/*
 * Turns board operations into back-end calls and the answers into the game's rows. Each call
 * passes through Ask, which makes a callback request awaitable. TryToRead wraps it where a failure
 * should become an empty result; AddScore and GetPlayerScore use Ask directly, so that their
 * failures reach the caller.
 */
#include "events/boards/PfLeaderboard.h"

#include <charconv>
#include <stdexcept>

#include "foundation/logging/LogIt.h"
#include "online/backend/BoardCalls.h"
#include "online/backend/client/Backend.h"

namespace game {
namespace {

using engine::Task;
using online::LeaderboardAnswer;
namespace calls = online::calls;

constexpr char kReporter[] = "PfLeaderboard";

// From the next frame on. An error is logged, and fails the task.
template <class Kind>
Task<typename Kind::Answer> Ask(Kind call, typename Kind::Request request, std::string leaderboard) {
  // Keeps the interface's promise that nothing finishes within the starting call, even if the
  // back-end answers at once.
  co_await engine::NextFrame();
  // Both callbacks hold a copy, and whichever runs settles the task awaited below.
  const engine::TaskSource<typename Kind::Answer> source;
  online::Backend::Instance().Call(
      call, request, [source](const typename Kind::Answer& answer) { source.Set(answer); },
      [source, what = std::string(call.name) + " failed for " + leaderboard +
                      ": "](const online::BackendError& error) {
        LogIt::Error(kReporter, what + error.message);
        source.Fail(std::make_exception_ptr(std::runtime_error(what + error.message)));
      });
  co_return co_await source.GetTask();
}

// None after an error.
template <class Kind>
Task<std::optional<typename Kind::Answer>> TryToRead(Kind call, typename Kind::Request request) {
  try {
    co_return co_await Ask(call, request, request.statistic);
  } catch (const std::runtime_error&) {
    // Ask has logged the error already. Exceptions other than runtime_error pass through.
    co_return std::nullopt;
  }
}

std::vector<PlayerLeaderboardEntry> RowsOf(const std::optional<LeaderboardAnswer>& answer) {
  std::vector<PlayerLeaderboardEntry> rows;
  if (!answer) return rows;
  // Positions count from 0 and ranks from 1, so position 0 becomes rank 1.
  for (const online::LeaderboardRow& row : answer->rows)
    rows.push_back({.playerID = row.playerId,
                    .playerName = row.displayName,
                    .score = row.value,
                    .rank = row.position + 1});
  return rows;
}

Task<PlayerLeaderboardScoresPage> ReadPage(online::LeaderboardRequest request) {
  const std::optional<LeaderboardAnswer> answer = co_await TryToRead(calls::kGetLeaderboard, request);
  std::vector<PlayerLeaderboardEntry> rows = RowsOf(answer);
  // Braces evaluate from left to right, so the size is taken before the rows are moved away. The
  // last value marks a failed read, which lets the controller tell it from an empty board.
  co_return PlayerLeaderboardScoresPage{request.start, request.count, static_cast<int>(rows.size()),
                                        std::move(rows), !answer};
}

// An empty id gives no number, which leaves the request on the live version.
std::optional<int> VersionNumber(const std::string& id) {
  if (id.empty()) return std::nullopt;
  int version = 0;
  const auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), version);
  // from_chars is content with a leading number: "12a" yields 12 and stops at the "a". Comparing
  // the end rejects that, and the error code rejects text without digits or a number too large for
  // int.
  if (error != std::errc() || end != id.data() + id.size())
    throw std::runtime_error("No leaderboard has the version \"" + id + "\"");
  return version;
}

}  // namespace

Task<PlayerLeaderboardScoresPage> PfLeaderboard::GetScores(std::string leaderboard, int offset, int limit) {
  return ReadPage({.statistic = std::move(leaderboard),
                   .start = offset,
                   .count = limit,
                   .profile = online::ProfileView{.displayName = true, .statistics = true}});
}

Task<> PfLeaderboard::AddScore(std::string leaderboard, std::int64_t score) {
  const online::StatisticList update{{{.name = leaderboard, .value = static_cast<std::int32_t>(score)}}};
  // Throws if the update fails, so the line below is logged only for a score that was accepted.
  co_await Ask(calls::kUpdateStatistics, update, leaderboard);
  LogIt::Log(kReporter, "Sent a score to " + leaderboard);
}

Task<PlayerLeaderboardScoresPage> PfLeaderboard::GetPaginatedScores(std::string leaderboard, int offset,
                                                                    int limit) {
  return ReadPage({.statistic = std::move(leaderboard), .start = offset, .count = limit});
}

Task<std::optional<PlayerLeaderboardScores>> PfLeaderboard::GetLeaderboardAroundPlayer(
    std::string leaderboard, int rangeLimit) {
  // A range of 3 asks for 3 + 1 + 3 = 7 rows.
  const online::AroundPlayerRequest request{.statistic = leaderboard, .count = 2 * rangeLimit + 1};
  // The optional is filled even after a failed read; KeepRowsAround recognises the failure by the
  // empty list.
  co_return PlayerLeaderboardScores{
      .entries = RowsOf(co_await TryToRead(calls::kGetLeaderboardAroundPlayer, request))};
}

Task<std::optional<PlayerLeaderboardEntry>> PfLeaderboard::GetPlayerScore(std::string leaderboard,
                                                                          std::string versionId) {
  // A count of 1 leaves just the player's own row. A malformed version throws here, before
  // anything is sent.
  const online::AroundPlayerRequest request{
      .statistic = leaderboard, .count = 1, .version = VersionNumber(versionId)};
  const std::vector<PlayerLeaderboardEntry> rows =
      RowsOf(co_await Ask(calls::kGetLeaderboardAroundPlayer, request, leaderboard));
  if (!rows.empty()) co_return rows.front();
  // As it is for everybody when a challenge begins.
  LogIt::Log(kReporter, "No entry was found for the player on " + leaderboard);
  co_return std::nullopt;
}

Task<std::optional<std::string>> PfLeaderboard::GetLastLeaderboardVersion(std::string leaderboard) {
  const auto answer = co_await TryToRead(calls::kGetStatisticVersions, {leaderboard});
  if (!answer) co_return std::nullopt;
  // Relies on the back-end listing the current version first. It is returned as text because
  // RaiseScore compares it with the version from a challenge's id.
  if (!answer->versions.empty()) co_return std::to_string(answer->versions.front());
  LogIt::Error(kReporter, "No versions were found of " + leaderboard);
  co_return std::nullopt;
}

Task<engine::DateTime> PfLeaderboard::GetNextLeaderboardReset(std::string leaderboard) {
  // The reset time comes along with an ordinary page, whose rows are ignored here.
  const auto answer = co_await TryToRead(calls::kGetLeaderboard, {.statistic = leaderboard});
  if (answer && answer->nextReset) co_return *answer->nextReset;
  // A failed read was logged by Ask, so only an answer without a reset is reported.
  if (answer) LogIt::Error(kReporter, "The leaderboard " + leaderboard + " does not reset on a schedule");
  co_return engine::DateTime();
}

}  // namespace game
