#pragma once

#include "online/backend/service/TableRule.h"

namespace online {

// "PlayerData", the cloud copies of the players' records. A player writes and deletes the rows under the own
// player id and custom ids. Whoever is signed in and knows a key reads its row, since visits and pushes need
// that; nobody lists the keys. Friends find each other's latest row by the player id too. Others get a row as
// SharedRecord leaves it, but for who knows an id that signs in. A testers' server lets anybody read and
// write any row whole, for repairs.
class PlayerDataRule final : public TableRule {
 public:
  bool Covers(std::string_view table) const override { return table == "PlayerData"; }

  std::vector<TableRow> Read(PlayerCall& call, const RowQuery& query) const override;
  void Write(PlayerCall& call, const RowAddress& address, std::string_view rawData) const override;
  void Delete(PlayerCall& call, const RowAddress& address) const override;
  bool TakesInserts() const override { return true; }
  // With the revision, for who writes the row next.
  engine::Json FormOf(const TableRow& row) const override;
};

}  // namespace online
