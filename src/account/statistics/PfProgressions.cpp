/*
 * Offers team leaderboards and statistics to the game on top of FabProgression, turning two
 * backend callbacks into one result callback. Reads pass through RowsTo or a local handler on
 * success and through Failing on error; writes report a plain bool through OutcomeTo. Two
 * operations take several steps: a group leaderboard looks up a name for each row after the page
 * arrives, and a group level update may first read the stored metadata.
 */
#include "account/statistics/PfProgressions.h"

#include <charconv>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/FabProgression.h"
#include "online/backend/client/Backend.h"

namespace game {

using engine::Task;
using namespace online;

namespace {

// Serves both as the name to show and as the mark by which NameTeams leaves a row's rank alone.
constexpr char kUnknownTeam[] = "Unknown";

FabProgression& Progressions() {
  return FabExecuter::Get<FabProgression>();
}

// An empty answer can't be read.
template <class Result>
OnFailed Failing(OnResult<Result> callback, std::string emptyAnswer) {
  // UnreadableAnswer is reported with the caller's fixed text, and other errors keep the backend's
  // own. The callback is held by value because it is needed after the calling method has returned.
  return [callback = std::move(callback), emptyAnswer = std::move(emptyAnswer)](const BackendError& error) {
    const bool isEmpty = error.code == BackendErrorCode::UnreadableAnswer;
    if (callback)
      callback(
          {.Error = isEmpty ? SimpleError::FromTemplate(emptyAnswer) : SimpleError::FromTemplate(error)});
  };
}

constexpr char kNoLeaderboard[] = "Failed to get leaderboard";
constexpr char kNoStatistics[] = "Failed to get statistics";

enum class Tell { Rows, RowsAndVersion };

auto RowsTo(OnResult<GetLeaderboardResult> callback, Tell tell) {
  return [callback = std::move(callback), tell](const EntityLeaderboardAnswer& answer) {
    GetLeaderboardResult result{.IsSuccess = true, .Rankings = answer.rankings, .Columns = answer.columns};
    // With Tell::Rows the Version field keeps its default, so it says nothing about the
    // leaderboard's real version.
    if (tell == Tell::RowsAndVersion) result.Version = answer.version;
    if (callback) callback(result);
  };
}

// Both call-backs of a write.
struct OutcomeTo {
  // One type with two overloads lets a write pass the same object for success and for failure.
  OnResult<bool> callback;

  void operator()(const FunctionAnswer& answer) const {
    // The call can succeed while the function fails, so the answer counts as true only when it
    // holds no error.
    if (callback) callback(!answer.error);
  }
  void operator()(const BackendError&) const {
    if (callback) callback(false);
  }
};

}  // namespace

// Scores are stored as text, and only the first one is read. A missing statistic or an empty score
// list gives 0.
int GetStatisticsResult::ScoreOf(const std::string& name) const {
  const auto found = Statistics.find(name);
  if (found == Statistics.end() || found->second.scores.empty()) return 0;
  const std::string& text = found->second.scores.front();
  int score = 0;
  // Parsing stops at the first character that doesn't fit, so "12.5" gives 12. Text that doesn't
  // start with a number, or a number too large for int, leaves score at 0.
  std::from_chars(text.data(), text.data() + text.size(), score);
  return score;
}

void PfProgressions::GetLeaderboard(const std::string& leaderboardName, std::optional<int> startingPosition,
                                    int maxResults, OnResult<GetLeaderboardResult> onSuccess) {
  // The request takes the maximum before the starting position, the reverse of this method's
  // parameters. onSuccess is copied into both handlers, so it must not be moved into the first.
  Progressions().GetLeaderboard({leaderboardName, maxResults, startingPosition},
                                RowsTo(onSuccess, Tell::Rows), Failing(onSuccess, kNoLeaderboard));
}

void PfProgressions::GetGroupLeaderboard(const std::string& leaderboardName,
                                         std::optional<int> startingPosition, int maxResults,
                                         OnResult<GetLeaderboardResult> onSuccess) {
  // Gets the page first and names its teams afterwards. A failed page goes the same way: with no
  // rows to look up, it reaches onSuccess with its error.
  GetLeaderboard(leaderboardName, startingPosition, maxResults,
                 [startingPosition, onSuccess](const GetLeaderboardResult& page) {
                   // Without a starting position the ranks count from 1. The module is fetched
                   // anew, so the lambda need not hold this.
                   Get<PfProgressions>().NameTeams(page, startingPosition.value_or(1), onSuccess);
                 });
}

// page and onSuccess are taken by value because they are used after the coroutine has suspended.
Task<> PfProgressions::NameTeams(GetLeaderboardResult page, int firstRank,
                                 OnResult<GetLeaderboardResult> onSuccess) {
  std::vector<Task<EntityLeaderboardRow>> lookups;
  // The lookups are all created before the first is awaited, and in row order, so lookup i belongs
  // to row i.
  for (const EntityLeaderboardRow& row : page.Rankings) lookups.push_back(GetGroupInfoAsync(row));
  for (std::size_t i = 0; i < lookups.size(); ++i) {
    EntityLeaderboardRow& row = page.Rankings[i];
    row = co_await lookups[i];
    // A known team's rank comes from its place on the page: with firstRank 11, the row at index 2
    // gets 13. A team that no longer exists keeps the rank the backend gave it.
    if (row.displayName != kUnknownTeam) row.rank = firstRank + static_cast<int>(i);
  }
  if (onSuccess) onSuccess(page);
}

// Returns a copy of the row with its displayName filled in. A failed lookup also sets a name, so
// the await below ends either way and one bad row doesn't hold up the page.
Task<EntityLeaderboardRow> PfProgressions::GetGroupInfoAsync(EntityLeaderboardRow rank) {
  const engine::TaskSource<std::string> name;
  Backend::Instance().Call(
      calls::kGetGroup, {rank.entity}, [name](const GroupInfo& group) { name.Set(group.groupName); },
      [name](const BackendError& error) {
        // Only a missing team is called unknown. Other errors give an empty name, and NameTeams
        // still numbers such a row.
        name.Set(error.code == BackendErrorCode::NoSuchTeam ? kUnknownTeam : "");
      });
  rank.displayName = co_await name.GetTask();
  co_return rank;
}

void PfProgressions::GetLeaderboardForEntities(const std::string& leaderboardName,
                                               const std::vector<std::string>& entityIds,
                                               OnResult<GetLeaderboardResult> onSuccess) {
  Progressions().GetLeaderboardForEntities({leaderboardName, entityIds},
                                           RowsTo(onSuccess, Tell::RowsAndVersion),
                                           Failing(onSuccess, kNoLeaderboard));
}

void PfProgressions::GetLeaderboardAroundEntity(const std::string& leaderboardName, const EntityKey& entity,
                                                int maxSurroundingEntries, int version,
                                                OnResult<GetLeaderboardResult> onSuccess) {
  Progressions().GetLeaderboardAroundEntity({leaderboardName, entity, maxSurroundingEntries, version},
                                            RowsTo(onSuccess, Tell::RowsAndVersion),
                                            Failing(onSuccess, kNoLeaderboard));
}

void PfProgressions::GetFriendLeaderboardForEntity(const std::string& leaderboardName,
                                                   const EntityKey& entity, int version,
                                                   OnResult<GetLeaderboardResult> onSuccess) {
  // Designated fields are used because the number of surrounding entries is skipped and stays at
  // its default.
  Progressions().GetFriendLeaderboardForEntity(
      {.leaderboardName = leaderboardName, .entity = entity, .version = version},
      RowsTo(onSuccess, Tell::RowsAndVersion), Failing(onSuccess, kNoLeaderboard));
}

void PfProgressions::UpdateLeaderboardEntries(const std::string& leaderboardName,
                                              const std::vector<LeaderboardEntryUpdate>& entries,
                                              OnResult<bool> onSuccess) {
  Progressions().UpdateLeaderboardEntries({leaderboardName, entries}, OutcomeTo{onSuccess},
                                          OutcomeTo{onSuccess});
}

// Sends a delete request for the given rows, using only their entity ids. No callbacks are passed,
// so the caller isn't told the outcome.
void PfProgressions::DeleteEntriesErrorLog(const std::string& leaderboardName,
                                           const std::vector<EntityLeaderboardRow>& toDelete) {
  EntityListRequest request{leaderboardName};
  for (const EntityLeaderboardRow& row : toDelete) request.entityIds.push_back(row.entity.id);
  Backend::Instance().Call(calls::kDeleteLeaderboardEntries, request);
}

void PfProgressions::UpdateStatistics(const EntityKey& entity, const std::vector<StatisticUpdate>& statistics,
                                      OnResult<bool> onSuccess) {
  Progressions().UpdateStatistics({entity, statistics}, OutcomeTo{onSuccess}, OutcomeTo{onSuccess});
}

void PfProgressions::GetStatistics(const EntityKey& entity, OnResult<GetStatisticsResult> onSuccess) {
  auto onAnswer = [onSuccess](const EntityStatisticsAnswer& answer) {
    // The values follow the order of the result's fields: success, statistics, column details.
    if (onSuccess) onSuccess({true, answer.statistics, answer.columnDetails});
  };
  Progressions().GetStatistics({entity}, onAnswer, Failing(onSuccess, kNoStatistics));
}

void PfProgressions::GetStatisticsForEntities(const std::vector<EntityKey>& entities,
                                              OnResult<GetStatisticsForEntitiesResult> onSuccess) {
  auto onAnswer = [onSuccess](const EntitiesStatisticsAnswer& answer) {
    if (onSuccess) onSuccess({true, answer.entitiesStatistics, answer.columnDetails});
  };
  Progressions().GetStatisticsForEntities({entities}, onAnswer, Failing(onSuccess, kNoStatistics));
}

// Writes the level with the logo as its metadata. If no logo is given, the stored metadata is read
// first and sent back with the new value, so that the update carries the existing logo.
void PfProgressions::AddToGroupLevel(const std::string& teamId, int levels, const std::string& logo,
                                     OnResult<bool> onSuccess) {
  const EntityKey team{teamId, kGroupEntityType};
  const auto add = [team, levels, onSuccess](const std::string& metadata) {
    // The score is sent as text, so 3 levels become "3". This can run after AddToGroupLevel has
    // returned, hence the captured copies and the fresh module lookup.
    Get<PfProgressions>().UpdateStatistics(
        team, {{PfConstants::GroupLevelScoreKey, {std::to_string(levels)}, metadata}}, onSuccess);
  };
  if (!logo.empty()) return add(logo);
  // stored is taken by value because operator[] below may insert an entry. A team without the
  // statistic therefore gets empty metadata.
  GetStatistics(team, [add, onSuccess](GetStatisticsResult stored) {
    if (stored.IsSuccess) return add(stored.Statistics[PfConstants::GroupLevelScoreKey].metadata);
    // If the read fails, nothing is written and the caller gets false.
    if (onSuccess) onSuccess(false);
  });
}

void PfProgressions::UpdateGroupLevelScore(int score) {
  // Does nothing without a team; the test also guards the dereference of ClanData. The score is
  // passed on as the number of levels.
  if (PfUserDataClass::HasClan()) AddToGroupLevel((*PfUserDataClass::ClanData)->clanId, score);
}

}  // namespace game
