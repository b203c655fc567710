/*
 * Keeps at most one request for each player in life_requests, and the gifts to it as pairs of
 * asker and giver in life_gifts. The number of lives given is not stored but counted from those
 * pairs. Ask, Give and Withdraw first look at the standing request through FindRequest, which also
 * decides whether it has expired.
 */
#include "online/server/teams/LifeRequests.h"

#include "online/backend/service/Profiles.h"
#include "online/server/boards/Statistics.h"

namespace online::teams::lives {

using engine::Json;
using enum BackendErrorCode;

namespace {

struct Request {
  // In ticks, while the time of writing is stored in Unix milliseconds.
  std::int64_t expiry;
  bool hasExpired;
  int lives;
};

std::optional<Request> FindRequest(PlayerCall& call, std::string_view teamId, std::string_view askerId) {
  std::optional<Row> row = call.db.One(
      "SELECT expiry_ticks, (SELECT count(*) FROM life_gifts WHERE asker = player), written "
      "FROM life_requests JOIN team_members USING (player) WHERE player = ? AND team = ?",
      askerId, teamId);
  // The join with team_members makes this the answer for a player of another team too, so nobody
  // gives or withdraws across teams.
  if (!row) return std::nullopt;
  // One from a clock that ran ahead would stand until the date that was wrong.
  const bool hasExpired = row->Int(0) <= call.now.Ticks() || row->Int(2) > call.now.UnixMilliseconds();
  return Request{row->Int(0), hasExpired, static_cast<int>(row->Int(1))};
}

void Erase(PlayerCall& call, std::string_view askerId) {
  call.db.Run("DELETE FROM life_requests WHERE player = ?", askerId);
}

}  // namespace

void Ask(PlayerCall& call, const Member& asker, Json record) {
  // This also proves that "Profile" is there, which the dereference below relies on.
  Require(record["Profile"]["Expires"].IsInt(), MalformedCall, "A request must say when it expires");
  Json& profile = *record.Find("Profile");
  // The ids are overwritten with the caller's, whatever the game sent. The profile is dropped
  // because RequestsOf adds the present one when it reads.
  profile.Set("ProfileId", asker.playerId);
  profile.Set("EntityId", asker.entityId);
  profile.Remove("PlayerProfile");
  const std::optional<Request> standing = FindRequest(call, asker.teamId, asker.playerId);
  // Without this the insert would meet the old row and change its record alone, and the request
  // would keep its expiry of the past.
  if (standing && standing->hasExpired) Erase(call, asker.playerId);
  // Keeps the record in step with the stored expiry, which a conflict leaves alone: if the request
  // stands until tick 1000 and the new record says 5000, it is written with 1000.
  if (standing && !standing->hasExpired) profile.Set("Expires", standing->expiry);
  call.db.Run(
      "INSERT INTO life_requests VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET record = excluded.record",
      asker.playerId, call.now.UnixMilliseconds(), profile["Expires"].AsInt(), record.Write());
}

void Give(PlayerCall& call, const Member& giver, std::string_view askerId) {
  std::optional<Request> request = FindRequest(call, giver.teamId, askerId);
  Require(request && !request->hasExpired, Forbidden, "This player is not asking for lives");
  // Who repeats a gift has missed the answer to it.
  if (HasGiven(call, giver.playerId, askerId)) return;
  // Checked after HasGiven, so the third giver who repeats the call still gets a success. Counts
  // of 0 to 2 pass, 3 is refused.
  Require(request->lives < kMostPerRequest, Forbidden, "This player has been given enough");
  call.db.Run("INSERT INTO life_gifts VALUES (?, ?)", askerId, giver.playerId);
  statistics::Add(call, askerId, statistics::kHeartsToAdd, 1);
}

bool HasGiven(PlayerCall& call, std::string_view giverId, std::string_view askerId) {
  return call.db.One("SELECT 1 FROM life_gifts WHERE asker = ? AND giver = ?", askerId, giverId).has_value();
}

void Withdraw(PlayerCall& call, const Member& caller, std::string_view askerId) {
  std::optional<Request> request = FindRequest(call, caller.teamId, askerId);
  if (!request) return;
  // Mates may clear away a request that has expired, but not one that stands.
  Require(askerId == caller.playerId || request->hasExpired, Forbidden,
          "This request is another's, and stands");
  Erase(call, askerId);
}

std::vector<TableRow> RequestsOf(PlayerCall& call, std::string_view teamId) {
  std::vector<TableRow> requests;
  for (const Row& row :
       call.db.All("SELECT player, written, record, (SELECT count(*) FROM life_gifts WHERE asker = player) "
                   "FROM life_requests r JOIN team_members USING (player) JOIN players ON id = player "
                   "WHERE team = ? AND written <= ? "
                   "ORDER BY r.rowid",
                   teamId, call.now.UnixMilliseconds())) {
    // Read anew for each request, so a name changed since the asking is shown as it is now.
    const PlayerProfile asker =
        profiles::GetProfile(call, {row.Text(0), {.displayName = true, .statistics = true}});
    Json record = Json::Parse(row.Text(2));
    record.Find("Profile")->Set("PlayerProfile", engine::ToJson(asker));
    // The count from the gifts replaces any number that the game wrote into its record.
    record.Set("Lives", row.Int(3));
    requests.push_back({"", row.Text(0), engine::DateTime::FromUnixMilliseconds(row.Int(1)), record.Write()});
  }
  return requests;
}

}  // namespace online::teams::lives
