/*
 * Answers questions about accounts and profiles, and changes the display name, from the table
 * players. A handler that looks somebody up first passes the requested id through Named, which
 * puts the caller in for an empty id and refuses an unknown one. The resolved id is then compared
 * with the caller's to decide what only the owner gets to see.
 */
#include "online/backend/service/Profiles.h"

#include "online/server/boards/Statistics.h"

namespace online::profiles {

using enum BackendErrorCode;

AccountInfo GetAccountInfo(PlayerCall& call, const AccountInfoRequest& request) {
  AccountInfo info{.playerId = Named(call, request.playerId)};
  // The LEFT JOIN keeps a player who has no row in passwords, and ifnull makes the missing user
  // name an empty text. An inner join would find no row for them, and value() would throw.
  Row row = call.db
                .One(
                    "SELECT display_name, created, ifnull(user_name, '') FROM players LEFT JOIN passwords ON "
                    "player = id "
                    "WHERE id = ?",
                    info.playerId)
                .value();
  info.displayName = row.Text(0);
  info.created = engine::DateTime::FromUnixMilliseconds(row.Int(1));
  // For anybody but the caller the user name stays as the record was initialised.
  if (info.playerId == call.playerId) info.userName = row.Text(2);
  return info;
}

PlayerProfile GetProfile(PlayerCall& call, const ProfileRequest& request) {
  PlayerProfile profile{.playerId = Named(call, request.playerId)};
  Row row =
      call.db.One("SELECT display_name, avatar_url FROM players WHERE id = ?", profile.playerId).value();
  if (request.view.displayName) profile.displayName = row.Text(0);
  if (request.view.avatarUrl) profile.avatarUrl = row.Text(1);
  // The player gets all of their own statistics, others only what ShownOf lets through.
  if (request.view.statistics)
    profile.statistics = profile.playerId == call.playerId ? statistics::AllOf(call, profile.playerId)
                                                           : statistics::ShownOf(call, profile.playerId);
  return profile;
}

DisplayName UpdateDisplayName(PlayerCall& call, const DisplayName& request) {
  RequireText("A name", request.displayName, 3, kLongestName, NameRefused);
  // The length check alone would take three spaces, which is why a name is also tested for being
  // blank.
  Require(!IsBlank(request.displayName), NameRefused, "A name cannot be blank");
  call.db.Run("UPDATE players SET display_name = ? WHERE id = ?", request.displayName, call.playerId);
  return {request.displayName};
}

// Checks the text but stores nothing: the column is written through SetAvatarUrl. The least length
// of 0 lets an empty URL pass.
Nothing UpdateAvatarUrl(PlayerCall&, const AvatarUrl& request) {
  RequireText("The avatar URL", request.avatarUrl, 0);
  return {};
}

bool Exists(PlayerCall& call, std::string_view playerId) {
  return call.db.One("SELECT 1 FROM players WHERE id = ?", playerId).has_value();
}

std::string EntityIdOf(PlayerCall& call, std::string_view playerId) {
  std::optional<Row> row = call.db.One("SELECT entity_id FROM players WHERE id = ?", playerId);
  Require(row.has_value(), NoSuchAccount, "There is no such player");
  return row->Text(0);
}

std::string PlayerOfEntity(PlayerCall& call, std::string_view entityId) {
  std::optional<Row> row = call.db.One("SELECT id FROM players WHERE entity_id = ?", entityId);
  Require(row.has_value(), NoSuchAccount, "There is no such player");
  return row->Text(0);
}

std::string Named(PlayerCall& call, const std::string& playerId) {
  if (playerId.empty()) return call.playerId;
  Require(Exists(call, playerId), NoSuchAccount, "There is no such player");
  return playerId;
}

// An unknown id matches no row, so nothing is written and nothing is refused here.
void SetAvatarUrl(PlayerCall& call, std::string_view playerId, std::string_view avatarUrl) {
  call.db.Run("UPDATE players SET avatar_url = ? WHERE id = ?", avatarUrl, playerId);
}

}  // namespace online::profiles
