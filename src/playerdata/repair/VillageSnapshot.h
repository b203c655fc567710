#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Operators can put a snapshot into the record of a player whose village has lost something. This brings back
// what the snapshot has and the record lacks: once, unless it is forced.
void applyBackupData(VuvavedPlayerData& record, bool force);

}  // namespace game
