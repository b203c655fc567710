#include "online/backend/service/PlayerDataRule.h"

#include <algorithm>

#include "online/backend/service/Accounts.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/SharedRecord.h"
#include "online/backend/service/Testers.h"

namespace online {
namespace {

// Of one row, or a list of it.
void ShareOnly(engine::Json& answer) {
  engine::Json* row = !answer.IsArray() ? &answer : answer.Size() > 0 ? &answer.Elements().front() : nullptr;
  if (!row || row->IsNull()) return;
  row->Remove("Revision");
  if (const auto shared = SharedRecord((*row)["RawData"].AsText()))
    row->Set("RawData", *shared);
  else
    answer = answer.IsArray() ? engine::Json::MakeArray() : engine::Json();
}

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
  const std::string& key = query.address.rowKey;
  // Who knows an id that signs in has played as that user: a guest's game adds up with the account's by it.
  if (AllowsTesters() || accounts::IsOwnId(call, key) || accounts::IsCustomId(call, key)) return found;
  for (TableRow& row : found) row.rowKey = key;
  call.afterwards = ShareOnly;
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

engine::Json PlayerDataRule::FormOf(const TableRow& row) const {
  engine::Json form = TableRule::FormOf(row);
  form.Set("Revision", rows::RevisionOf(row));
  return form;
}

}  // namespace online
