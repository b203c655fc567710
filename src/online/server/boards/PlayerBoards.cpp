/*
 * Answers the calls that change and read players' statistics, and those that show leaderboards
 * made of them. Both writing calls check the whole list with RequireForm before the first write,
 * then pass each statistic to WriteOwn or WriteFor, which pick how it is stored, and count the
 * caller's statistics last. The leaderboard calls that give rows build a Reading, which settles
 * the version of the board and turns its scores into rows with names and profiles.
 */
#include "online/server/boards/PlayerBoards.h"

#include <algorithm>

#include "online/backend/service/Friends.h"
#include "online/backend/service/Profiles.h"
#include "online/server/boards/StatisticDefinitions.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"

namespace online::playerboards {

using enum BackendErrorCode;

namespace {

// The game has some thirty.
constexpr std::size_t kMostStatistics = 200;

// --- writing ---

// These follow from the player's team. The game repeats what the server did, so its writes succeed.
bool IsTheServersToWrite(std::string_view name) {
  return name == statistics::kIsOnGroup || name == statistics::kClanRole;
}

// The owner's are the team's.
bool AreTeamsPoints(PlayerCall& call, std::string_view name) {
  if (name != statistics::kMemberGroupScore) return false;
  const auto caller = teams::MemberOf(call, call.playerId);
  return caller && caller->role == teams::Role::Owner;
}

// The value sent is a change, not a total: with 3 lives left, -2 leaves 1, and a second device
// that also sends -2 is refused, since that would leave -1.
void TakeHearts(PlayerCall& call, int change) {
  Require(change <= 0, Forbidden, "Only team mates give lives");
  const int left = statistics::Get(call, call.playerId, statistics::kHeartsToAdd) + change;
  Require(left >= 0, ItemNotFound, "Another device has taken these lives");
  statistics::Set(call, call.playerId, statistics::kHeartsToAdd, left);
}

// Before the first win the game's level is -1. No ranking that begins anew has less than nothing.
int LeastOf(const std::string& name) {
  return StatisticDefinition::OfPlayers(name).schedule.empty() ? -1 : 0;
}

void SetOwn(PlayerCall& call, const std::string& name, int value) {
  statistics::Set(call, call.playerId, name, std::max(value, LeastOf(name)));
  // The statistic may hold -1, but the team is told 0 at the least.
  if (name == statistics::kPlayerLevel) teams::SetLevel(call, std::max(value, 0));
}

// What is skipped here returns without an error, so that the rest of the list is still written.
void WriteOwn(PlayerCall& call, const PlayerStatistic& sent) {
  const std::string& name = sent.StatisticName;
  const int value = sent.StatisticValue;
  if (IsTheServersToWrite(name) || AreTeamsPoints(call, name)) return;
  // A value for another version than the current one is dropped, or the score of an ended round
  // would land on the new board. No version, or 0, means whichever is current.
  if (sent.Version.value_or(0) != 0 && sent.Version != statistics::BoardOf(call, name).Version()) return;
  if (name == statistics::kHeartsToAdd) return TakeHearts(call, value);
  // A negative value adds 0 to a sum. Sums are tested before Earned, so a receipt sent with one
  // plays no part.
  if (StatisticDefinition::OfPlayers(name).isSum)
    statistics::AddWon(call, call.playerId, name, std::max(value, 0));
  else if (sent.Earned)
    statistics::AddEarned(call, call.playerId, name, *sent.Earned, sent.Receipt);
  else
    SetOwn(call, name, value);
}

void WriteFor(PlayerCall& call, const std::string& playerId, const PlayerStatistic& sent) {
  const std::string& name = sent.StatisticName;
  const bool isOwn = playerId == call.playerId;
  if (name == statistics::kMemberGroupScore) {
    // The team's are sent to its owner, or to whoever was that when the game last looked.
    const auto caller = teams::MemberOf(call, call.playerId);
    // The points go to the caller's team, whoever playerId names. A member who isn't the owner and
    // sends this under their own id falls through to WriteOwn, which keeps it as their own score.
    if (caller && (!isOwn || caller->role == teams::Role::Owner)) {
      Require(sent.StatisticValue >= 0, Forbidden, "Nobody takes points off their team");
      return teams::AddPoints(call, caller->teamId, sent.StatisticValue);
    }
  }
  if (isOwn) return WriteOwn(call, sent);
  // The names let through here are not written either: the call succeeds and changes nothing.
  Require(IsTheServersToWrite(name), Forbidden, "This is another player's statistic");
}

void RequireForm(const std::vector<PlayerStatistic>& sent) {
  RequireSize("The number of statistics", sent.size(), kMostStatistics);
  for (const PlayerStatistic& statistic : sent) {
    RequireText("A statistic's name", statistic.StatisticName);
    // Only the upper end is checked, for both numbers at once: value 0 with 500 earned is judged
    // as 500. Negative values are left to the writing functions.
    statistics::RequireHonest(statistic.StatisticName,
                              std::max(statistic.StatisticValue, statistic.Earned.value_or(0)));
    if (statistic.Earned) RequireText("A receipt", statistic.Receipt);
  }
}

// Counted after the writes, because an update of a name that is already there adds none.
// RequireForm limits one request, this limits what the player has.
void RequireRoom(PlayerCall& call) {
  RequireSize("The number of statistics", statistics::AllOf(call, call.playerId).size(), kMostStatistics);
}

// --- reading ---

// The version of a statistic that a request asks for.
class Reading {
 public:
  Reading(PlayerCall& call, const std::string& statistic, std::optional<int> version)
      : call_(call),
        period_(StatisticDefinition::OfPlayers(statistic).PeriodAt(call.now)),
        board_(call.db, BoardKind::PlayerStatistic, statistic, version.value_or(period_.version)) {
    RequireText("A statistic's name", statistic);
  }

  const Board* operator->() const { return &board_; }

  // nextReset is that of the running period, even when an older version is read.
  LeaderboardAnswer Answer(const std::vector<Score>& scores, const std::optional<ProfileView>& view) const {
    LeaderboardAnswer answer{.version = board_.Version(), .nextReset = period_.nextReset};
    ProfileView withName = view.value_or(ProfileView());
    // Every row shows a name, so it is fetched even if the view leaves it out or there is no view.
    withName.displayName = true;
    for (const Score& score : scores) {
      PlayerProfile profile = profiles::GetProfile(call_, {score.holder, withName});
      answer.rows.push_back({score.holder, profile.displayName, score.position, score.value});
      // The name must be in the row before this moves the profile away.
      if (view) answer.rows.back().profile = std::move(profile);
    }
    return answer;
  }

 private:
  PlayerCall& call_;
  // Must stay declared before board_, whose initialiser reads period_.version.
  Period period_;
  Board board_;
};

}  // namespace

StatisticList GetStatistics(PlayerCall& call, const KeyList& request) {
  StatisticList list{statistics::AllOf(call, call.playerId)};
  std::erase_if(list.statistics,
                [&](const Statistic& statistic) { return !Selects(request.keys, statistic.name); });
  return list;
}

Nothing UpdateStatistics(PlayerCall& call, const StatisticList& request) {
  std::vector<PlayerStatistic> sent;
  for (const auto& [name, value, version] : request.statistics) sent.push_back({name, value, version});
  RequireForm(sent);
  for (const PlayerStatistic& statistic : sent) WriteOwn(call, statistic);
  RequireRoom(call);
  return {};
}

engine::Json UpdateStatisticsOfPlayer(PlayerCall& call, const engine::Json& parameter) {
  const std::string named = parameter["PlayerID"].AsText("");
  RequireText("A player's id", named);
  const std::string playerId = profiles::Named(call, named);
  const auto sent = ReadRequest<std::vector<PlayerStatistic>>(ParseMember(parameter, "Statistics"));
  RequireForm(sent);
  StatisticList list;
  for (const PlayerStatistic& statistic : sent) {
    const std::string& name = statistic.StatisticName;
    WriteFor(call, playerId, statistic);
    // Read back after the write, so the answer tells what is stored even where the value was
    // capped or dropped.
    list.statistics.push_back(
        {name, statistics::Get(call, playerId, name), statistics::BoardOf(call, name).Version()});
  }
  RequireRoom(call);
  return engine::ToJson(list);
}

LeaderboardAnswer GetPage(PlayerCall& call, const LeaderboardRequest& request) {
  Require(request.start >= 0, MalformedCall, "Positions count from 0");
  const Reading board(call, request.statistic, request.version);
  return board.Answer(board->Page(request.start, std::min(request.count, kMostBoardRows)), request.profile);
}

LeaderboardAnswer GetAroundPlayer(PlayerCall& call, const AroundPlayerRequest& request) {
  const Reading board(call, request.statistic, request.version);
  const std::string& playerId = request.playerId.empty() ? call.playerId : request.playerId;
  return board.Answer(board->Around(playerId, std::min(request.count, kMostBoardRows)), request.profile);
}

LeaderboardAnswer GetFriends(PlayerCall& call, const LeaderboardRequest& request) {
  Require(request.start >= 0, MalformedCall, "Positions count from 0");
  const Reading board(call, request.statistic, request.version);
  std::vector<std::string> players = friends::AcceptedOf(call, call.playerId);
  players.push_back(call.playerId);
  std::vector<Score> scores = board->Among(std::move(players));
  std::erase_if(scores, [&](const Score& score) {
    // With start 10 and count 5, positions 10 to 14 stay. The difference can't overflow here, as
    // start + count might.
    return score.position < request.start ||
           score.position - request.start >= std::min(request.count, kMostBoardRows);
  });
  return board.Answer(scores, request.profile);
}

StatisticVersions GetVersions(PlayerCall& call, const StatisticName& request) {
  RequireText("A statistic's name", request.statistic);
  StatisticVersions answer;
  // Counts down from the current version, as 3, 2, 1; a statistic without a schedule has just 1.
  for (int version = statistics::BoardOf(call, request.statistic).Version(); version > 0; --version)
    answer.versions.push_back(version);
  return answer;
}

}  // namespace online::playerboards
