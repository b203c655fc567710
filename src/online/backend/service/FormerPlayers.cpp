/*
 * Lets the caller inherit from former players, each proven by a token. GiveWay turns a token into
 * a user and the user into a player through PlayerOfNobodyBut, then hands on what that player had
 * to the caller before taking the player off the boards. A token that leads to no such player is
 * passed over and refuses nothing.
 */
#include "online/backend/service/FormerPlayers.h"

#include <algorithm>

#include "online/backend/BackendRecords.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/backend/service/Sessions.h"
#include "online/identity/IdentityStore.h"
#include "online/server/boards/Board.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"

namespace online::formerplayers {
namespace {

constexpr std::size_t kMostTokens = 8;

// The player whom only that user's token signs in.
std::optional<std::string> PlayerOfNobodyBut(PlayerCall& call, IdentityStore& identity,
                                             const std::string& user) {
  if (identity.HasAccount(user)) return std::nullopt;
  // The count includes the custom id's own row, so 1 means no further credential: with an Apple
  // one besides, it is 2 and the player is left alone, as is one with a password.
  const auto row = call.db.One(
      "SELECT player FROM credentials AS own WHERE kind = ? AND subject = ? "
      "AND NOT EXISTS (SELECT 1 FROM passwords WHERE player = own.player) "
      "AND (SELECT count(*) FROM credentials WHERE player = own.player) = 1",
      static_cast<int>(CredentialKind::CustomId), user);
  return row ? std::optional(row->Text(0)) : std::nullopt;
}

void Inherit(PlayerCall& call, const std::string& former) {
  mail::Inherit(call, former);
  friends::Inherit(call, former);
  teams::Inherit(call, former);
  statistics::InheritLives(call, former);
}

}  // namespace

void GiveWay(PlayerCall& call, const std::vector<std::string>& tokens) {
  IdentityStore identity(call.db, call.now);
  // Tokens past the eighth are ignored, not refused.
  for (std::size_t i = 0; i < std::min(tokens.size(), kMostTokens); ++i) {
    const std::optional<std::string> user = identity.Redeem(Issuer::Identity, tokens[i]);
    if (!user) continue;
    const std::optional<std::string> player = PlayerOfNobodyBut(call, identity, *user);
    // The caller's own token may be among them, and must not take the caller off the boards.
    if (!player || player == call.playerId) continue;
    // What is still on its way would bring them back.
    sessions::EndAllOf(call, *player);
    Inherit(call, *player);
    statistics::TakeOverLastWeek(call, *player);
    statistics::TakeOverLastChallenges(call, *player);
    for (const BoardKind kind : {BoardKind::PlayerStatistic, BoardKind::PlayerStatisticLate})
      Board::RemoveEverywhere(call.db, kind, *player);
    Board::RemoveFromGameServices(call.db, Board::kPlayerMark + *player);
    // Whoever goes on with a copy of that game brings them again.
    statistics::ForgetEarned(call, *player);
  }
}

}  // namespace online::formerplayers
