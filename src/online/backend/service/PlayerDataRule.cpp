#include "online/backend/service/PlayerDataRule.h"

#include <algorithm>

#include "online/backend/service/Accounts.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/SharedRecord.h"
#include "online/backend/service/Testers.h"

namespace online {
namespace {

// In bytes, for all rows of a player: far above the one save that the game keeps.
constexpr std::int64_t kShareOfTheDisk = 2'000'000;

std::int64_t StoredBeside(PlayerCall& call, const RowAddress& address) {
  // A text's length would be told in characters, and only up to the first zero.
  const auto sum = call.db.One(
      "SELECT sum(length(CAST(raw_data AS BLOB))) FROM table_rows "
      "WHERE table_id = ?1 AND partition_key = '' AND row_key != ?2 AND row_key IN "
      "(SELECT ?3 UNION SELECT subject FROM credentials WHERE player = ?3 AND kind = ?4)",
      address.table, address.rowKey, call.playerId, static_cast<int>(CredentialKind::CustomId));
  return sum->Int(0);
}

// Of one row, or a list of it.
void ShareOnly(engine::Json& answer, const std::vector<std::string>& secrets, std::string_view key,
               const std::function<void()>& takeTurn) {
  engine::Json* row = !answer.IsArray() ? &answer : answer.Size() > 0 ? &answer.Elements().front() : nullptr;
  if (!row || row->IsNull()) return;
  row->Remove("Revision");
  if (const auto shared = SharedRecord((*row)["RawData"].AsText(), secrets, key, takeTurn))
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
  if (AllowsTesters() || accounts::IsOwnId(call, key)) return found;
  for (TableRow& row : found) row.rowKey = key;
  call.afterwards = [secrets = accounts::SecretsOf(call, key), key](engine::Json& answer,
                                                                    const auto& takeTurn) {
    ShareOnly(answer, secrets, key, takeTurn);
  };
  return found;
}

void PlayerDataRule::Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const {
  if (!address.partitionKey.empty() || !AllowsTesters()) RequireOwn(call, address);
  // A friend's record is also read by the player's id, but under that key nobody would find what is written.
  if (!accounts::IsOwnId(call, address.rowKey))
    Require(!rows::Find(call, {address}).empty(), BackendErrorCode::Forbidden, "There is no such record");
  Require(StoredBeside(call, address) + std::ssize(rawData) <= kShareOfTheDisk,
          BackendErrorCode::LimitReached, "The player has no room for more");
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
