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
// A payment is counted under its own name. What it brings and the note that it was given reach the disk in
// one write, and only then the store is told: whenever the game is killed, it is given once.
//
// A save that was put back counts under a new name from then on, so that nothing is taken for what it had
// done before, and its topics are the cloud's; see SaveSeal.h.
//
// Leaves `playerId`, `oldPlayerId` and `device` empty. Without a cloud copy, merge the record with itself.
VuvavedPlayerData MergePlayerData(const VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData);

}  // namespace game
