/*
 * Settles where the things of a village stand when two records merge. A place is turned into text,
 * the location alone for characters and location plus tile for the rest, so that places can be
 * compared as strings. JoinPlaces looks up each merged thing on both sides and in the common
 * places, copies location and tile from the side it chooses, and ends with CorrectPlacematData.
 */
#include "playerdata/record/Places.h"

#include <algorithm>
#include <vector>

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/RecordRepair.h"

namespace game {
namespace {

// Empty for what is stored. Characters, whose unique id is their own, walk about where they live.
std::string PlaceOf(const NpcPlacematData& thing) {
  if (thing.location == kInventoryLocation) return {};
  const bool canWalk = thing.uniqueNpcId == thing.npcId;
  if (canWalk) return thing.location;
  return thing.location + " " + std::to_string(thing.tilePosition.x) + " " +
         std::to_string(thing.tilePosition.y);
}

// Looks things up in nearly the order in which they are.
class Walk {
 public:
  explicit Walk(const VuvavedPlayerData& record) : things_(record.placematPositions.All()) {}

  // Null for what isn't there.
  const NpcPlacematData* Find(const std::string& uniqueId) {
    const auto isIt = [&](const NpcPlacematData& thing) { return thing.uniqueNpcId == uniqueId; };
    // The search goes on behind the last find and wraps round to the front, so lists in the same
    // order cost about one comparison a thing. A miss leaves next_ as it was.
    auto thing = std::find_if(things_.begin() + next_, things_.end(), isIt);
    if (thing == things_.end()) thing = std::find_if(things_.begin(), things_.begin() + next_, isIt);
    // The second search answers begin() + next_ when it finds nothing, which can be a real
    // element, hence the second test.
    if (thing == things_.end() || !isIt(*thing)) return nullptr;
    next_ = thing - things_.begin() + 1;
    return &*thing;
  }

 private:
  // The record's own list, not a copy: it must outlive the walk and stay unchanged meanwhile.
  const std::vector<NpcPlacematData>& things_;
  std::ptrdiff_t next_ = 0;
};

}  // namespace

Places PlacesOf(const VuvavedPlayerData& record) {
  Places places;
  for (const NpcPlacematData& thing : record.placematPositions.All())
    if (std::string place = PlaceOf(thing); !place.empty()) places[thing.uniqueNpcId] = std::move(place);
  return places;
}

bool HasMovedThings(const VuvavedPlayerData& record, const VuvavedPlayerData& before) {
  Walk there(before);
  return std::ranges::any_of(record.placematPositions.All(), [&](const NpcPlacematData& thing) {
    const NpcPlacematData* known = there.Find(thing.uniqueNpcId);
    return known && !(*known == thing) && PlaceOf(*known) != PlaceOf(thing);
  });
}

void JoinPlaces(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud,
                const Places& common) {
  Walk here(own), there(cloud);
  for (NpcPlacematData& thing : merged.placematPositions.Edit()) {
    const NpcPlacematData *ours = here.Find(thing.uniqueNpcId), *theirs = there.Find(thing.uniqueNpcId);
    if (!ours || !theirs || (*ours == *theirs && *ours == thing)) continue;
    const std::string* before = common.Find(thing.uniqueNpcId);
    // A thing that common lacks was stored then, so a side that has placed it since has moved it.
    const auto hasMoved = [&](const NpcPlacematData& it) { return PlaceOf(it) != (before ? *before : ""); };
    // If it stood at "A 3 4" and only the cloud has it at "A 5 4", the cloud's place is taken; in
    // all other cases the own one.
    const NpcPlacematData& side = hasMoved(*theirs) && !hasMoved(*ours) ? *theirs : *ours;
    if (side.location != kInventoryLocation && !Contains(merged.UnlockedCollectionLocations, side.location))
      continue;
    thing.location = side.location;
    thing.tilePosition = side.tilePosition;
  }
  CorrectPlacematData(merged.placematPositions, merged.UnlockedCollectionLocations);
}

}  // namespace game
