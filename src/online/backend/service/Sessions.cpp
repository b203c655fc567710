#include "online/backend/service/Sessions.h"

#include "online/identity/Secrets.h"
#include "online/server/Database.h"

namespace online::sessions {

std::string Begin(Call& call) {
  std::string ticket = NewSecret();
  call.database.Run("INSERT INTO sessions (ticket_hash, player, expires) VALUES (?, ?, ?)", HashOfSecret(ticket),
                    call.playerId, (call.now + kLifetime).UnixMilliseconds());
  call.database.Run(
      "DELETE FROM sessions WHERE id IN "
      "(SELECT id FROM sessions WHERE player = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
      call.playerId, kMostPerPlayer);
  return ticket;
}

std::string PlayerOf(Call& call, std::string_view ticket) {
  auto row = call.database.Query("SELECT player FROM sessions WHERE ticket_hash = ? AND expires > ?",
                                 HashOfSecret(ticket), call.now.UnixMilliseconds());
  Require(row.Next(), BackendErrorCode::NoSession, "This call needs a live session: sign in first");
  return row.Text(0);
}

}  // namespace online::sessions
