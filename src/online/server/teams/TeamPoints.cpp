#include "online/server/teams/TeamPoints.h"

#include <algorithm>

#include "online/server/boards/Statistics.h"

namespace online::teams::points {
namespace {

using statistics::kMemberGroupScore;

// Two challenges run at a time. Their boards take as much, see Statistics.json: a few days without a network
// may arrive at once.
constexpr std::int64_t kMostInAMinute = 2 * 50, kMostAtOnce = 2 * 30'000, kMinute = 60'000;
constexpr std::int64_t kSaved = kMostAtOnce / kMostInAMinute * kMinute;
// The sum of all shares fits a number.
constexpr std::int64_t kLargestShare = 100'000'000;

void Show(PlayerCall& call, std::string_view playerId, int points) {
  if (statistics::Get(call, playerId, kMemberGroupScore) != points)
    statistics::Set(call, playerId, kMemberGroupScore, points);
}

}  // namespace

void Add(PlayerCall& call, const Member& member, int count) {
  const Row share =
      call.db.One("SELECT points, points_until FROM team_members WHERE player = ?", member.playerId).value();
  const std::int64_t now = call.now.UnixMilliseconds(), until = share.Int(1);
  // Up to here the time has been played for. It is later than now only after the clock was put back.
  const std::int64_t from = until > now ? now - kSaved : std::max(until, now - kSaved);
  const std::int64_t counted =
      std::min({std::int64_t{count}, (now - from) * kMostInAMinute / kMinute, kLargestShare - share.Int(0)});
  if (counted <= 0) return;
  call.db.Run("UPDATE team_members SET points = points + ?, points_until = ? WHERE player = ?", counted,
              from + counted * kMinute / kMostInAMinute, member.playerId);
  Update(call, member.teamId);
}

void Update(PlayerCall& call, std::string_view teamId) {
  const auto sum = call.db.One(
      "SELECT ifnull(sum(points), 0) FROM team_members WHERE team = ?", teamId);
  const int points = static_cast<int>(sum->Int(0)),
            before = statistics::GetOfTeam(call, teamId, kMemberGroupScore);
  if (points != before) statistics::AddToTeam(call, teamId, kMemberGroupScore, points - before);
  Show(call, Get(call, teamId).ownerId, points);
}

void ShowShare(PlayerCall& call, std::string_view playerId) {
  const auto share = call.db.One("SELECT points FROM team_members WHERE player = ?", playerId);
  Show(call, playerId, share ? static_cast<int>(share->Int(0)) : 0);
}

}  // namespace online::teams::points
