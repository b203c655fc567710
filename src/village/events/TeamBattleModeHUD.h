#pragma once

#include "village/events/BoardButton.h"

namespace game {

class TeamBattleInfoPopup;
class TeamBattleLeaderboardPresenter;

// The village's button for the team battle. It swaps between the battle's board and the popup that explains
// it.
class TeamBattleModeHUD : public BoardButton {
 public:
  void InitHUD() { PopOn(); }
  // From now on the button is there while the player is in a team.
  void FollowMembership();

  void HandleTeamBattleIconClicked() { OpenTeamBattleLeaderboard(); }
  void OpenTeamBattleLeaderboard(Callback closeCallbackAction = {});
  void OpenTeamBattleInfo(Callback closeCallbackAction = {});

  void HandlePlayTeamBattle();
  void HandleCollectButtonTeamBattle() { HandleCloseTeamBattleLeaderboard(); }
  void HandleInfoButtonTeamBattleLeaderboard();
  void HandleCloseTeamBattleLeaderboard();
  void HandleCloseTeamBattleInfo();

  void Methods(engine::Methods& m) override;

 private:
  engine::Routine ShowWhileInTeam();
  void BindBoard(bool on);
  void BindInfo(bool on);

  engine::Ref<TeamBattleLeaderboardPresenter> m_teamBattleLeaderboardPopup;
  engine::Ref<TeamBattleInfoPopup> m_teamBattleInfoPopup;
  bool followsMembership_ = false;
};

}  // namespace game
