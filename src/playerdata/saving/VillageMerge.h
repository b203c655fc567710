#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Everything that either side has, where it stands on the first. What stands in a location that is not
// unlocked goes into storage, and so does what is too much for one.
PlacematPlayerData MergePlacematPositions(const PlacematPlayerData& arranged, const PlacematPlayerData& other,
                                          const VuvavedPlayerData::Ids& unlockedLocations);

}  // namespace game
