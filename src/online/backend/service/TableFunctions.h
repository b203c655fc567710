#pragma once

#include <memory>
#include <vector>

#include "online/backend/service/TableRule.h"

namespace online {

// The five server functions that reach rows of tables. They check the form of their parameter, and leave the
// rest to the table's rule.
class TableFunctions {
 public:
  void AddRule(std::unique_ptr<TableRule> rule) { rules_.push_back(std::move(rule)); }

  // The first row that fits, or null.
  engine::Json GetRow(PlayerCall& call, const engine::Json& parameter) const;
  // A list of the row with that key; for an empty key, of the table's first rows.
  engine::Json GetRows(PlayerCall& call, const engine::Json& parameter) const;
  // Refuses a row that is there. A table exists by its rule, so "createTable" changes nothing.
  engine::Json Insert(PlayerCall& call, const engine::Json& parameter) const;
  // Also makes a row that is missing. Who names the revision that they have read, empty for no row, is
  // refused once there is another: two devices of a player would undo each other's writes.
  engine::Json Update(PlayerCall& call, const engine::Json& parameter) const;
  // A row that is gone already is no error.
  engine::Json Delete(PlayerCall& call, const engine::Json& parameter) const;

  // See the rule.
  bool HoldsRecords(std::string_view table) const;

 private:
  const TableRule* FindRule(std::string_view table) const;
  const TableRule& RuleFor(std::string_view table) const;

  std::vector<std::unique_ptr<TableRule>> rules_;
};

}  // namespace online
