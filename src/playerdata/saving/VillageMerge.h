#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Everything that either side has, where it stands on the first. What stands in a location that is not
// unlocked goes into storage.
PlacematPlayerData MergePlacematPositions(const PlacematPlayerData& arranged, const PlacematPlayerData& other,
                                          const VuvavedPlayerData::Ids& unlockedLocations);
// Puts into storage what is too much for a location.
void CorrectPlacematData(PlacematPlayerData& placemat, const VuvavedPlayerData::Ids& unlockedLocations);

}  // namespace game
