#pragma once

#include "social/rankings/RankingList.h"
#include "social/rows/EntryInfo.h"

namespace game {

class TeamBattleLeaderboardRow;

// A ranking of players by one of their statistics. A tap on a row opens that player's card.
class PlayerRankingList : public RankingList {
 public:
  void Initialize(UIStateManager& service) override;
  // In this order, and from the top.
  void SetEntries(std::vector<PlayerLeaderboardEntry> entries);

  int CellCount(engine::RecyclingList&) override { return static_cast<int>(_data.size()); }
  engine::GameObject& CellFor(engine::RecyclingList&, int index) override;

 protected:
  virtual std::string LeaderboardKey() const = 0;
  // Its rows show points and prizes, in place of levels.
  virtual bool IsWeekly() const = 0;

 private:
  engine::Routine GetPlayerScore() override;
  void SetPlayerData(const EntryInfo& entry);
  void CellViewSelected(TeamBattleLeaderboardRow& row);

  std::shared_ptr<engine::Template> playerLeaderboardCellView;
  std::vector<EntryInfo> _data;
};

}  // namespace game
