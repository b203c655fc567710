/*
 * Issues tickets and turns them back into players; the ticket itself goes only to the caller, and
 * rows are found by its hash.
 */
#include "online/backend/service/Sessions.h"

#include "online/identity/Secrets.h"

namespace online::sessions {

std::string Begin(PlayerCall& call) {
  std::string ticket = NewSecret();
  call.db.Run("INSERT INTO sessions (ticket_hash, player, expires) VALUES (?, ?, ?)", HashOfSecret(ticket),
              call.playerId, (call.now + kLifetime).UnixMilliseconds());
  // Offset 16 picks the 17th newest session, which goes along with all older ones. With 16 or
  // fewer the subquery is null, and nothing is deleted.
  call.db.Run(
      "DELETE FROM sessions WHERE player = ?1 AND id <= "
      "(SELECT id FROM sessions WHERE player = ?1 ORDER BY id DESC LIMIT 1 OFFSET ?2)",
      call.playerId, kMostPerPlayer);
  return ticket;
}

std::string PlayerOf(PlayerCall& call, std::string_view ticket) {
  auto row = call.db.One("SELECT player FROM sessions WHERE ticket_hash = ? AND expires > ?",
                         HashOfSecret(ticket), call.now.UnixMilliseconds());
  Require(row.has_value(), BackendErrorCode::NoSession, "This call needs a live session: sign in first");
  return row->Text(0);
}

}  // namespace online::sessions
