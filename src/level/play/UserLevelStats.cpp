/*
 * Clears the session's win and loss counters before it has analytics update its session.
 */
#include "level/play/UserLevelStats.h"

#include "services/analytics/Analytics.h"

namespace game {

void UserLevelStats::ResetSessionLevelsStats() {
  *sessionWin = *sessionLose = *sessionSameLevelLose = 0;
  *sessionLastWin = false;
  Analytics::UpdateLevelSession();
}

}  // namespace game
