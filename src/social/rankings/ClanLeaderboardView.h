#pragma once

#include "social/rankings/RankingList.h"
#include "social/rows/EntryInfo.h"

namespace game {

class TeamBattleLeaderboardGroupRow;

// The teams whose members have won the most levels. A tap on a row opens that team's card.
class ClanLeaderboardView : public RankingList {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;

  int CellCount(engine::RecyclingList&) override { return static_cast<int>(_data.size()); }
  engine::GameObject& CellFor(engine::RecyclingList&, int index) override;

 private:
  engine::Routine LoadRows() override;
  engine::Routine GetPlayerScore() override;
  bool IsScrollShown(bool isPinned) const override;
  void SetEntries(const std::vector<online::EntityLeaderboardRow>& entries);
  void SetPlayerData(const GroupEntryInfo& entry);
  void CellViewSelected(TeamBattleLeaderboardGroupRow& row);

  std::shared_ptr<engine::Template> playerLeaderboardCellView;
  std::vector<GroupEntryInfo> _data;
  std::string pinnedTeamId_;
};

}  // namespace game
