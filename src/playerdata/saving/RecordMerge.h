#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// One record of two copies that were played apart. Leaves `playerId`, `oldPlayerId` and `copy` empty. Without
// a cloud copy, merge the record with itself.
VuvavedPlayerData MergePlayerData(const VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData);

}  // namespace game
