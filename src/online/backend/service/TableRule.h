#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "online/backend/service/PlayerCall.h"

namespace online {

struct RowAddress {
  std::string table;
  std::string partitionKey;
  std::string rowKey;
};

struct RowQuery {
  RowAddress address;
  // Otherwise all rows whose key begins with the address's are meant.
  bool isExact = true;
  int most = 1;

  // The keys that are meant lie between the address's and this one.
  std::string LastKey() const;
};

struct TableRow {
  std::string partitionKey;
  std::string rowKey;
  engine::DateTime written;
  std::string rawData;

  void Fields(engine::Fields& f);
};

// The rows of all tables, without regard to rights. A table's name is a value like its keys.
namespace rows {

std::vector<TableRow> Find(PlayerCall& call, const RowQuery& query);
void Put(PlayerCall& call, const RowAddress& address, std::string_view rawData);
void Erase(PlayerCall& call, const RowAddress& address);
// Another one whenever the row has changed. Empty while there is none that could be read.
std::string RevisionOf(const TableRow& row);
std::string RevisionOf(PlayerCall& call, const RowAddress& address);

}  // namespace rows

// Decides what the table functions do with one table, or with a family of them. What a rule doesn't override
// is refused, and so is every table that no rule covers.
class TableRule {
 public:
  virtual ~TableRule() = default;

  virtual bool Covers(std::string_view table) const = 0;

  virtual std::vector<TableRow> Read(PlayerCall& call, const RowQuery& query) const;
  // Makes the row, or replaces it.
  virtual void Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const;
  virtual void Delete(PlayerCall& call, const RowAddress& address) const;
  // Only a table that is kept in `rows` can tell a new row from one that is there.
  virtual bool TakesInserts() const { return false; }
  // Whether what is written is a record that the team codec has packed. The rule gets it unpacked.
  virtual bool HoldsRecords() const { return false; }

  // The form in which a row is answered.
  virtual engine::Json FormOf(const TableRow& row) const;
  // The form in which a list of rows is answered: an array, unless a table's readers expect another.
  virtual engine::Json ListOf(const std::vector<TableRow>& rows) const;
};

}  // namespace online
