#include "online/backend/service/PlayerDataRule.h"

#include "online/backend/service/Accounts.h"
#include "online/backend/service/Testers.h"

namespace online {
namespace {

void RequireOwn(PlayerCall& call, const RowAddress& address) {
  Require(address.partitionKey.empty() && accounts::IsOwnId(call, address.rowKey),
          BackendErrorCode::Forbidden, "This row is not the player's own");
}

}  // namespace

std::vector<TableRow> PlayerDataRule::Read(PlayerCall& call, const RowQuery& query) const {
  Require(query.isExact, BackendErrorCode::Forbidden, "A player's record is read by its exact key");
  return rows::Find(call, query);
}

void PlayerDataRule::Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const {
  if (!address.partitionKey.empty() || !AllowsTesters()) RequireOwn(call, address);
  rows::Put(call, address, rawData);
}

void PlayerDataRule::Delete(PlayerCall& call, const RowAddress& address) const {
  RequireOwn(call, address);
  rows::Erase(call, address);
}

}  // namespace online
