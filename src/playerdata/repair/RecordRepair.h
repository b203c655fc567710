#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Reads in the table of all that can be placed, for which the frame that repairs and merges has no time.
void PrepareRepairs();
// For a cloud copy that has just been loaded.
void CorrectPlayerData(VuvavedPlayerData& record);
// Makes the list of what is owned and the placements agree.
void FixUnlockedNpcData(VuvavedPlayerData& record);

}  // namespace game
