/*
 * Repairs a loaded record in place: first its unlocked locations, then the match between owned ids
 * and placements, then its dates.
 */
#include "playerdata/repair/RecordRepair.h"

#include <unordered_set>

#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/repair/RecordClock.h"

namespace game {

void CorrectPlayerData(VuvavedPlayerData& record) {
  record.CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
  FixUnlockedNpcData(record);
  PutDatesRight(record);
}

void FixUnlockedNpcData(VuvavedPlayerData& record) {
  const WumpleDatabase* placeables = WumpleDatabase::Instance();
  // A record with no placements at all is left as it is, even if its list of unlocked ids has
  // entries.
  if (!placeables || record.placematPositions.All().empty()) return;
  std::vector<NpcPlacematData>& things = record.placematPositions.Edit();
  std::unordered_set<std::string> placed;
  for (const NpcPlacematData& thing : things)
    if (!thing.npcId.empty() && placed.insert(thing.npcId).second) AddOnce(record.unlockedNPCs, thing.npcId);
  // `placed` already has the ids found above, so an id gets one new entry at most, in the
  // inventory; ids without wumple data get none.
  for (const std::string& id : record.unlockedNPCs)
    if (placeables->HasWumpleData(id) && placed.insert(id).second)
      things.emplace_back(id, id, kInventoryLocation, int2{}, false);
}

}  // namespace game
