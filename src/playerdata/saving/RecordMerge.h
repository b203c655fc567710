#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// One record of two that were played apart. Each member is of one of four kinds:
//
// - counted: coins, boosters, progress towards a goal. It adds up; see Books.h.
// - collected or reached: places, villagers, levels. Nobody loses any, so it is the union, or the maximum.
// - dated: the later date has the say, also over what goes with it.
// - all else comes by topics from who has changed it last; see Topics.h.
//
// Leaves `playerId`, `oldPlayerId` and `device` empty. Without a cloud copy, merge the record with itself.
VuvavedPlayerData MergePlayerData(const VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData);

}  // namespace game
