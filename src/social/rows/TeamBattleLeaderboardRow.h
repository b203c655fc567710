#pragma once

#include <functional>

#include "social/rows/EntryInfo.h"
#include "social/rows/RankedRow.h"

namespace game {

class RewardChestTooltipButton;
class RewardPicture;

// A player in a ranking, or with `isGroup` a team in a team battle. Its template is
// "Social/PlayerLeaderboardRow".
class TeamBattleLeaderboardRow : public RankedRow {
 public:
  using Selected = std::function<void(TeamBattleLeaderboardRow&)>;

  // Without an entry it keeps what it shows. `hasReward` shows the weekly prize of the place. The player's
  // own row doesn't answer to taps.
  void SetData(const EntryInfo& data, bool isWeekly, int dataIndex, bool isGroup, bool hasReward,
               Selected cellViewSelected);
  const EntryInfo& Data() const { return _data; }

  void Fields(engine::Fields& f) override;

 private:
  void OnSelected() override;
  void ShowNames(const PlayerLeaderboardEntry& entry);
  void ShowWeeklyPrize(int rank, bool hasReward);

  engine::Ref<engine::Text> textGroupName, textScoreKey;
  engine::Ref<RewardPicture> rewardPicture;
  engine::Ref<RewardChestTooltipButton> m_tooltipButton;  // May be absent.
  float nameYAboveTeam = 0, nameYAlone = 0;

  EntryInfo _data;
  Selected selectedPlayer;
};

}  // namespace game
