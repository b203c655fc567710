#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

// One bush bears for all of a player's devices, which pick its berries before they can meet; see Harvests.h.
//
// In the order of their times a harvest counts, unless the last that counted was too shortly before: then its
// berries are taken back. So it follows from all the harvests that are known, whoever has met whom first. One
// that comes to light later may give back what an earlier meeting has taken.
namespace game::HarvestSync {

// The two books of the merged record are joined already.
void Join(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud);

}  // namespace game::HarvestSync
