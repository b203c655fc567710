#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// For a cloud copy that has just been loaded.
void CorrectPlayerData(VuvavedPlayerData& record);
// Makes the list of what is owned and the placements agree.
void FixUnlockedNpcData(VuvavedPlayerData& record);

}  // namespace game
