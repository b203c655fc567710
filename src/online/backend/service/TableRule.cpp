/*
 * Keeps the rows of many tables in the one SQL table table_rows, and gives rules their default
 * behaviour, which is to refuse reading, writing and deleting. The functions in rows ask for no
 * rights, so a rule has to settle these itself. Answers are formed by FormOf, which ListOf calls
 * for each row, so a rule that overrides FormOf changes its lists too.
 */
#include "online/backend/service/TableRule.h"

#include "engine/data/Crypto.h"

namespace online {

// An exact query has the same key at both ends and so matches one row at most. For the beginning
// "ab" the range takes in "ab" and "abc", but not "ac".
std::string RowQuery::LastKey() const {
  // No UTF-8 text has this byte, so it sorts behind whatever follows the beginning.
  return isExact ? address.rowKey : address.rowKey + '\xFF';
}

void TableRow::Fields(engine::Fields& f) {
  f("PartitionKey", partitionKey);
  f("RowKey", rowKey);
  f("Timestamp", written);
  f("RawData", rawData);
}

std::vector<TableRow> rows::Find(PlayerCall& call, const RowQuery& query) {
  const RowAddress& at = query.address;
  std::vector<TableRow> found;
  // BETWEEN includes both ends. The order makes the limit predictable: it keeps the lowest keys.
  for (const Row& row : call.db.All(
           "SELECT row_key, written, raw_data FROM table_rows "
           "WHERE table_id = ? AND partition_key = ? AND row_key BETWEEN ? AND ? ORDER BY row_key LIMIT ?",
           at.table, at.partitionKey, at.rowKey, query.LastKey(), query.most))
    found.push_back(
        {at.partitionKey, row.Text(0), engine::DateTime::FromUnixMilliseconds(row.Int(1)), row.Text(2)});
  return found;
}

void rows::Put(PlayerCall& call, const RowAddress& address, std::string_view rawData) {
  // The values stand in the order of the columns in the schema, so both must change together. A
  // conflict means that the three-part primary key exists already; then only the time and the text
  // are replaced.
  call.db.Run(
      "INSERT INTO table_rows VALUES (?, ?, ?, ?, ?) "
      "ON CONFLICT DO UPDATE SET written = excluded.written, raw_data = excluded.raw_data",
      address.table, address.partitionKey, address.rowKey, call.now.UnixMilliseconds(), rawData);
}

void rows::Erase(PlayerCall& call, const RowAddress& address) {
  call.db.Run("DELETE FROM table_rows WHERE table_id = ? AND partition_key = ? AND row_key = ?",
              address.table, address.partitionKey, address.rowKey);
}

// Depends on the text alone: writing the same text again moves the time but keeps the revision.
std::string rows::RevisionOf(const TableRow& row) {
  return engine::ToHex(engine::Md5(row.rawData));
}

std::string rows::RevisionOf(PlayerCall& call, const RowAddress& address) {
  // The braces leave the query at its defaults, an exact key and one row.
  const std::vector<TableRow> found = Find(call, {address});
  return found.empty() ? "" : RevisionOf(found.front());
}

std::vector<TableRow> TableRule::Read(PlayerCall&, const RowQuery&) const {
  throw Refusal(BackendErrorCode::Forbidden, "This table cannot be read");
}

void TableRule::Write(PlayerCall&, const RowAddress&, std::string_view) const {
  throw Refusal(BackendErrorCode::Forbidden, "This table cannot be written");
}

void TableRule::Delete(PlayerCall&, const RowAddress&) const {
  throw Refusal(BackendErrorCode::Forbidden, "No row of this table can be deleted");
}

engine::Json TableRule::FormOf(const TableRow& row) const {
  return engine::ToJson(row);
}

engine::Json TableRule::ListOf(const std::vector<TableRow>& rows) const {
  engine::Json list = engine::Json::MakeArray();
  for (const TableRow& row : rows) list.Add(FormOf(row));
  return list;
}

}  // namespace online
