/*
 * Registers the team battle's board and its popup, and binds the board's field by name.
 */
#include "social/challenges/TeamBattleLeaderboardPopup.h"

#include "events/boards/LeaderboardController.h"

namespace game {

ENGINE_COMPONENT(TeamBattleLeaderboard);
ENGINE_COMPONENT(TeamBattleLeaderboardPopup);

bool TeamBattleLeaderboard::IsSwitchedOn() const {
  // The controller is tested before its provider, since Instance can return null.
  return LeaderboardController::Instance() && LeaderboardController::Instance()->LeaderboardProvider;
}

void TeamBattleLeaderboardPopup::Fields(engine::Fields& f) {
  TimedBoardPopup::Fields(f);
  f("m_teamBattleLeaderboard", board_);
}

}  // namespace game
