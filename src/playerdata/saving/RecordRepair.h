#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Everything that either side has placed; what stands in a location that is not unlocked goes into storage.
PlacematPlayerData MergePlacematPositions(const PlacematPlayerData& local, const PlacematPlayerData& remote,
                                          const VuvavedPlayerData::Ids& unlockedLocations);
// Puts what both have where it is in the first record.
void ArrangeAs(const VuvavedPlayerData& side, VuvavedPlayerData& merged);
// Puts into storage what is too much for a location.
void CorrectPlacematData(PlacematPlayerData& placemat, const VuvavedPlayerData::Ids& unlockedLocations);

// Reads in the table of all that can be placed, for which the frame that repairs and merges has no time.
void PrepareRepairs();
// For a cloud copy that has just been loaded.
void CorrectPlayerData(VuvavedPlayerData& record);
// Makes the list of what is owned and the placements agree.
void FixUnlockedNpcData(VuvavedPlayerData& record);

// Brings back what the record's snapshot has and the record has lost: once, unless it is forced.
void applyBackupData(VuvavedPlayerData& record, bool force);
// The first time, the repaired record also becomes the one in play.
void ApplyBackupDataIfNeeded(VuvavedPlayerData& merged);

}  // namespace game
