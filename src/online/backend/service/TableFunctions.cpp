/*
 * Takes the parameter of a table call apart, checks its form and hands it to the rule that covers
 * the table. The helpers turn JSON into addresses, queries and row texts, and refuse members of
 * the wrong kind; rights are left to the rule. Insert does its write through Update. Both look at
 * the stored row before the write but complain about it only afterwards, which works because a
 * Refusal undoes what the call wrote.
 */
#include "online/backend/service/TableFunctions.h"

#include <algorithm>

namespace online {

using engine::Json;
using enum BackendErrorCode;

namespace {

constexpr int kMostRows = 100;
constexpr std::size_t kLargestRow = 1'000'000;

// A key may come as a whole number, and an empty one as null.
std::string KeyIn(const Json& parameter, const char* name, std::size_t shortest) {
  const Json& member = parameter[name];
  Require(member.IsText() || member.IsInt() || member.IsNull(), MalformedCall,
          std::string(name) + " is no text");
  // The number 7 becomes the key "7". A null becomes an empty text, which passes only where the
  // shortest length is 0, as for a partition key.
  std::string key = member.IsInt() ? member.Write() : member.AsText();
  RequireText(name, key, shortest);
  return key;
}

RowAddress AddressIn(const Json& parameter, std::size_t shortestRowKey = 1) {
  return {KeyIn(parameter, "tableID", 1), KeyIn(parameter, "partitionKey", 0),
          KeyIn(parameter, "rowKey", shortestRowKey)};
}

// An empty row key is allowed here and makes the query inexact: every key begins with the empty
// text, so the whole partition is meant, up to the limit. An nTop of 7 gives 7 rows at most, while
// 500 or none at all gives 100. The smaller value is taken in 64 bits before the cast, so a huge
// nTop cannot overflow the int.
RowQuery QueryIn(const Json& parameter) {
  const Json& top = parameter["nTop"];
  Require(top.IsNull() || (top.IsInt() && top.AsInt() > 0), MalformedCall,
          "nTop must be a number above zero");
  RowAddress address = AddressIn(parameter, 0);
  bool isExact = !address.rowKey.empty();
  return {std::move(address), isExact,
          static_cast<int>(std::min<std::int64_t>(top.AsInt(kMostRows), kMostRows))};
}

// The answer refers into the parameter, which has to outlive its use.
const std::string& RawDataIn(const Json& parameter) {
  const Json& rawData = parameter["rawData"];
  Require(rawData.IsText(), MalformedCall, "rawData is no text");
  RequireSize("The size of a row", rawData.AsText().size(), kLargestRow);
  return rawData.AsText();
}

}  // namespace

Json TableFunctions::GetRow(PlayerCall& call, const Json& parameter) const {
  const Json& exact = parameter["ExactCoincidence"];
  Require(exact.IsBool() || exact.IsNull(), MalformedCall, "ExactCoincidence must be true or false");
  RowQuery query = QueryIn(parameter);
  // Replaces what QueryIn derived from the key. Without the flag the match is exact, even for an
  // empty key; with false, the first row whose key begins with the given one is meant.
  query.isExact = exact.AsBool(true);
  query.most = 1;
  const TableRule& rule = RuleFor(query.address.table);
  std::vector<TableRow> found = rule.Read(call, query);
  return found.empty() ? Json() : rule.FormOf(found.front());
}

Json TableFunctions::GetRows(PlayerCall& call, const Json& parameter) const {
  RowQuery query = QueryIn(parameter);
  const TableRule& rule = RuleFor(query.address.table);
  return rule.ListOf(rule.Read(call, query));
}

Json TableFunctions::Insert(PlayerCall& call, const Json& parameter) const {
  const RowAddress address = AddressIn(parameter);
  Require(RuleFor(address.table).TakesInserts(), Forbidden, "No row can be inserted into this table");
  // This has to be looked up before the write, after which the row would be there in any case.
  bool wasThere = !rows::Find(call, {address}).empty();
  // Rights come first, so that nobody learns of a row who may not write it. The refusal undoes the write.
  Update(call, parameter);
  Require(!wasThere, RowExists, "The table has a row with this key");
  return {};
}

Json TableFunctions::Update(PlayerCall& call, const Json& parameter) const {
  const RowAddress address = AddressIn(parameter);
  const Json& revision = parameter["revision"];
  Require(revision.IsText() || revision.IsNull(), MalformedCall, "revision is no text");
  // Compared before the write, which would change the stored revision. A null skips the check, so
  // the write goes ahead whatever is there. An empty text fits only while no row is found, since
  // the revision of a row is a hash and never empty.
  const bool isCurrent = revision.IsNull() || revision.AsText() == rows::RevisionOf(call, address);
  // Rights come first, as for an insert.
  RuleFor(address.table).Write(call, address, RawDataIn(parameter));
  Require(isCurrent, RowChanged, "The row has changed since it was read");
  return {};
}

Json TableFunctions::Delete(PlayerCall& call, const Json& parameter) const {
  RowAddress address = AddressIn(parameter);
  RuleFor(address.table).Delete(call, address);
  return {};
}

// A table without a rule answers false here, where the other calls refuse it.
bool TableFunctions::HoldsRecords(std::string_view table) const {
  const TableRule* rule = FindRule(table);
  return rule && rule->HoldsRecords();
}

const TableRule* TableFunctions::FindRule(std::string_view table) const {
  // The first rule that covers the table wins, so the order of the AddRule calls matters if two
  // cover the same one.
  auto rule = std::ranges::find_if(rules_, [&](const auto& candidate) { return candidate->Covers(table); });
  return rule == rules_.end() ? nullptr : rule->get();
}

const TableRule& TableFunctions::RuleFor(std::string_view table) const {
  const TableRule* rule = FindRule(table);
  Require(rule, Forbidden, "There is no such table");
  return *rule;
}

}  // namespace online
