/*
 * Joins two villages in two passes: first it gathers the things of both sides by unique id, the
 * arranged side first, then it moves into storage what has no room or no unlocked location.
 */
#include "playerdata/saving/VillageMerge.h"

#include <unordered_map>

#include "foundation/collections/ListExtensions.h"

namespace game {
namespace {

constexpr int kMostAtOneLocation = 60;

// Both have the same thing.
void Join(NpcPlacematData& known, const NpcPlacematData& other) {
  // Who has put it up knows better than who has yet to.
  const bool wasRefunded = known.wasRefunded || other.wasRefunded;
  // This copies the whole thing, location and tile included, so the refund mark of both is worked
  // out before and put back after.
  if (known.WaitsToBePutUp() && !other.WaitsToBePutUp()) known = other;
  known.wasRefunded = wasRefunded;
}

}  // namespace

PlacematPlayerData MergePlacematPositions(const PlacematPlayerData& arranged, const PlacematPlayerData& other,
                                          const VuvavedPlayerData::Ids& unlockedLocations) {
  PlacematPlayerData merged;
  merged.TileSpacesHaveBeenAssigned = arranged.TileSpacesHaveBeenAssigned || other.TileSpacesHaveBeenAssigned;
  std::vector<NpcPlacematData>& things = merged.Edit();
  std::unordered_map<std::string, std::size_t> places;
  for (const PlacematPlayerData* side : {&arranged, &other})
    for (const NpcPlacematData& thing : side->All()) {
      // The map holds indices, since the vector moves its things as it grows. An id that occurs
      // twice on one side is joined as well.
      const auto [place, isNew] = places.try_emplace(thing.uniqueNpcId, things.size());
      isNew ? things.push_back(thing) : Join(things[place->second], thing);
    }
  std::unordered_map<std::string, int> counts;
  // Things in locked locations aren't counted. With 40 arranged things in a location and 30 more
  // from the other side, the last 10 of those go into storage.
  for (NpcPlacematData& thing : things)
    if (!Contains(unlockedLocations, thing.location) || ++counts[thing.location] > kMostAtOneLocation)
      thing.location = kInventoryLocation;
  return merged;
}

}  // namespace game
