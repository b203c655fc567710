/*
 * Registers the team battle board and its popup, and adds the board to TimedBoardPopup's fields.
 */
#include "social/teambattle/TeamBattleLeaderboardPopup.h"

namespace game {

ENGINE_COMPONENT(TeamBattleLeaderboard);
ENGINE_COMPONENT(TeamBattleLeaderboardPopup);

void TeamBattleLeaderboardPopup::Fields(engine::Fields& f) {
  TimedBoardPopup::Fields(f);
  f("m_teamBattleLeaderboard", board_);
}

}  // namespace game
