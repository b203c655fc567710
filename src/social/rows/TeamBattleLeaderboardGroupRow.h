#pragma once

#include <functional>

#include "social/rows/EntryInfo.h"
#include "social/rows/RankedRow.h"

namespace game {

// A team in the ranking of teams. Its template is "Social/GroupLeaderboardRow".
class TeamBattleLeaderboardGroupRow : public RankedRow {
 public:
  using Selected = std::function<void(TeamBattleLeaderboardGroupRow&)>;

  void SetData(const GroupEntryInfo& data, int dataIndex, Selected cellViewSelected);
  const GroupEntryInfo& Data() const { return _data; }

 private:
  void OnSelected() override;

  GroupEntryInfo _data;
  Selected selectedPlayer;
};

}  // namespace game
