#include "online/backend/service/PlayerDataRule.h"

#include <algorithm>

#include "online/backend/service/Accounts.h"
#include "online/backend/service/Friends.h"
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
  std::vector<TableRow> found = rows::Find(call, query);
  if (found.empty() && friends::AreFriends(call, call.playerId, query.address.rowKey))
    for (RowQuery other = query; const std::string& id : accounts::CustomIdsOf(call, query.address.rowKey)) {
      other.address.rowKey = id;
      std::ranges::copy(rows::Find(call, other), std::back_inserter(found));
    }
  std::ranges::sort(found, std::greater(), &TableRow::written);
  if (found.size() > 1) found.resize(1);
  return found;
}

void PlayerDataRule::Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const {
  if (!address.partitionKey.empty() || !AllowsTesters()) RequireOwn(call, address);
  // A friend's record is also read by the player's id, but under that key nobody would find what is written.
  if (!accounts::IsOwnId(call, address.rowKey))
    Require(!rows::Find(call, {address}).empty(), BackendErrorCode::Forbidden, "There is no such record");
  rows::Put(call, address, rawData);
}

void PlayerDataRule::Delete(PlayerCall& call, const RowAddress& address) const {
  RequireOwn(call, address);
  rows::Erase(call, address);
}

}  // namespace online
