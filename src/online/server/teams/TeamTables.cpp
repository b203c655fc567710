/*
 * Lets the game reach teams through table calls, with one rule object for each kind of table. A
 * rule says which table names it covers and turns reads, writes and deletes into calls on the
 * teams, their members and the life requests. Messages are the exception: they are kept as plain
 * rows, and the rule just checks who reads and who writes. Records that come as text pass through
 * ReadRecord, which bounds their size before parsing them.
 */
#include "online/server/teams/TeamTables.h"

#include <algorithm>
#include <ranges>

#include "engine/device/Settings.h"
#include "online/backend/service/TableFunctions.h"
#include "online/codec/PayloadCodec.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/LifeRequests.h"
#include "online/server/teams/TeamRights.h"

namespace online::teams {

using engine::Json;
using enum BackendErrorCode;

namespace {

// In bytes. It bounds packed texts, records and messages alike, and is checked before any
// unpacking or parsing.
constexpr std::size_t kLargestRecord = 32'000;
// The game reads each team's record and members.
constexpr int kMostToJoin = 8;

void RequireNoPartition(const RowAddress& address) {
  Require(address.partitionKey.empty(), Forbidden, "The tables of teams have no partitions");
}

// A team's record, under its id. It is read as plain JSON, which the game's codec takes too.
class RecordRule final : public TableRule {
 public:
  bool Covers(std::string_view table) const override { return table == "ClanDataTable"; }
  bool HoldsRecords() const override { return true; }

  // The time of the last update serves as the row's timestamp. Each row found costs another query,
  // since Get reads the whole team.
  std::vector<TableRow> Read(PlayerCall& call, const RowQuery& query) const override {
    RequireNoPartition(query.address);
    std::vector<TableRow> found;
    for (const Row& row :
         call.db.All("SELECT id, written FROM teams WHERE id BETWEEN ? AND ? ORDER BY id LIMIT ?",
                     query.address.rowKey, query.LastKey(), query.most))
      found.push_back({"", row.Text(0), engine::DateTime::FromUnixMilliseconds(row.Int(1)),
                       engine::ToJson(Get(call, row.Text(0))).Write()});
    return found;
  }

  // Any member sends the whole record, as old as it may be, so only what members work out is taken.
  void Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const override {
    RequireNoPartition(address);
    // Comes before Get, so an unknown team is refused as one that the caller is no member of.
    RequireRole(call, address.rowKey);
    // Starting from the stored team keeps its description, logo and conditions for joining,
    // whatever the sent record says of them. Update also renews the time by which ToJoin sorts.
    Team team = Get(call, address.rowKey);
    team.levelScore = ReadRequest<Team>(ReadRecord(rawData)).levelScore;
    Update(call, team);
  }
};

// A team's id, under its name. An empty one finds those that the caller can join at once.
class NameRule final : public TableRule {
 public:
  bool Covers(std::string_view table) const override { return table == "ClansReferenceTable"; }

  std::vector<TableRow> Read(PlayerCall& call, const RowQuery& query) const override {
    RequireNoPartition(query.address);
    std::vector<TableRow> found;
    // Both queries must select name, written and id in this order, as the columns are read by
    // position. The id travels as the row's raw data until FormOf renames it.
    for (const Row& row : query.address.rowKey.empty() ? ToJoin(call, query.most) : Named(call, query))
      found.push_back({"", row.Text(0), engine::DateTime::FromUnixMilliseconds(row.Int(1)), row.Text(2)});
    return found;
  }

  Json FormOf(const TableRow& row) const override {
    Json form = TableRule::FormOf(row);
    form.Remove("RawData");
    form.Set("ClanID", row.rawData);
    return form;
  }

  Json ListOf(const std::vector<TableRow>& rows) const override {
    return Json::MakeObject({{"value", TableRule::ListOf(rows)}});
  }

 private:
  static std::vector<Row> Named(PlayerCall& call, const RowQuery& query) {
    return call.db.All(
        "SELECT name, written, id FROM teams WHERE name COLLATE NOCASE BETWEEN ? AND ? "
        "ORDER BY name COLLATE NOCASE LIMIT ?",
        query.address.rowKey, query.LastKey(), query.most);
  }

  // Those that were busy last come first.
  static std::vector<Row> ToJoin(PlayerCall& call, int most) {
    // With a limit of 20 members, a team of 19 is listed and one of 20 is not. A game that asks
    // for 100 rows gets 8 at most, one that asks for 5 gets up to 5. Names settle the order of
    // teams written at the same time.
    return call.db.All(
        "SELECT name, written, id FROM teams WHERE is_open AND minimum_level <= ? "
        "AND (SELECT count(*) FROM team_members WHERE team = id) < ? ORDER BY written DESC, name LIMIT ?",
        statistics::Get(call, call.playerId, statistics::kPlayerLevel), kMostMembers,
        std::min(most, kMostToJoin));
  }
};

// A table that every team has, named by a word and the team's id.
class PerTeamRule : public TableRule {
 public:
  bool Covers(std::string_view table) const override { return table.starts_with(word_); }

 protected:
  // The word is kept as a view, so it must outlive the rule; the string literals passed below do.
  explicit PerTeamRule(std::string_view word) : word_(word) {}

  // Cuts the word off the table's name: "ClanMembersDataTable" followed by an id leaves the id.
  // Call it just for a table that Covers has accepted, as a name shorter than the word makes
  // substr throw.
  std::string TeamOf(const RowAddress& address) const {
    RequireNoPartition(address);
    return address.table.substr(word_.size());
  }

 private:
  std::string_view word_;
};

class MemberRule final : public PerTeamRule {
 public:
  MemberRule() : PerTeamRule("ClanMembersDataTable") {}

  void Delete(PlayerCall& call, const RowAddress& address) const override {
    // No level share is passed, so the default of Remove applies.
    Remove(call, TeamOf(address), address.rowKey);
  }
};

class LifeRequestRule final : public PerTeamRule {
 public:
  LifeRequestRule() : PerTeamRule("LiveRequestsDataTable") {}
  bool HoldsRecords() const override { return true; }

  void Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const override {
    Member caller = RequireRole(call, TeamOf(address));
    // The row's key decides what a write means: under the caller's own id it is a request for
    // lives, under another player's id a gift to that player.
    if (address.rowKey == caller.playerId)
      lives::Ask(call, caller, ReadRecord(rawData));
    else
      lives::Give(call, caller, address.rowKey);
  }

  void Delete(PlayerCall& call, const RowAddress& address) const override {
    lives::Withdraw(call, RequireRole(call, TeamOf(address)), address.rowKey);
  }
};

// A row for each player, which mates write and only that player reads.
class MessageRule final : public TableRule {
 public:
  // The setting is a list parted by commas, and whole names are compared, so a space after a comma
  // would count as part of the name.
  bool Covers(std::string_view table) const override {
    return std::ranges::any_of(std::views::split(names_, ','),
                               [&](auto name) { return std::ranges::equal(name, table); });
  }

  std::vector<TableRow> Read(PlayerCall& call, const RowQuery& query) const override {
    // A range is refused even if it would find just the caller's row.
    Require(query.isExact && query.address.rowKey == call.playerId, Forbidden, "This message is another's");
    return rows::Find(call, query);
  }

  void Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const override {
    RequireNoPartition(address);
    RequireSize("The size of a message", rawData.size(), kLargestRecord);
    std::optional<Member> receiver = MemberOf(call, address.rowKey);
    // A receiver without a team leaves an empty team id, which no member's team equals, so the
    // caller is refused just as for a player of another team.
    RequireRole(call, receiver ? receiver->teamId : "");
    rows::Put(call, address, rawData);
  }

  bool TakesInserts() const override { return true; }

 private:
  // Read once, when the rule is made; a later change of the setting has no effect on this rule.
  const std::string names_ = engine::Settings::Get("TEAM_MESSAGE_TABLES");
};

}  // namespace

void UnpackRecord(Json& parameter, const char* member) {
  Json* packed = parameter.Find(member);
  // A missing member, an empty text and one above the limit stay as they are. Beyond this line the
  // member is replaced, by readable JSON or by an empty text.
  if (!packed || packed->AsText().empty() || packed->AsText().size() > kLargestRecord) return;
  const auto record = PayloadCodec::ForTeams().TryRead<Json>(packed->AsText());
  *packed = record ? record->Write() : "";
}

Json ReadRecord(std::string_view json) {
  RequireSize("The size of a record", json.size(), kLargestRecord);
  try {
    Json record = Json::Parse(json);
    // JSON that is valid but no object, such as [1], falls through to the same refusal as text
    // that cannot be parsed.
    if (record.IsObject()) return record;
  } catch (const engine::JsonError&) {
    // Refused like any other that is no record.
  }
  throw Refusal(MalformedCall, "The record cannot be read");
}

// The tables take ownership of the rules. No table name can match two of the first four, so their
// order among themselves does not matter.
void AddTableRules(TableFunctions& tables) {
  tables.AddRule(std::make_unique<RecordRule>());
  tables.AddRule(std::make_unique<NameRule>());
  tables.AddRule(std::make_unique<MemberRule>());
  tables.AddRule(std::make_unique<LifeRequestRule>());
  tables.AddRule(std::make_unique<MessageRule>());
}

}  // namespace online::teams
