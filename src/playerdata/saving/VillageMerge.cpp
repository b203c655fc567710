#include "playerdata/saving/VillageMerge.h"

#include <unordered_map>

#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"

namespace game {
namespace {

using Ids = VuvavedPlayerData::Ids;

constexpr int kMostAtOneLocation = 60;

bool IsDecoration(const std::string& id) {
  const WumpleDatabase* placeables = WumpleDatabase::Instance();
  return placeables && placeables->GetNpcType(id) == NpcType::DECORATION;
}

// The older layout left out what went without saying.
NpcPlacematData InTodaysForm(NpcPlacematData thing, const Ids& unlockedLocations) {
  if (thing.uniqueNpcId.empty()) thing.uniqueNpcId = thing.npcId;
  if (thing.uniqueNpcId == thing.npcId && IsDecoration(thing.npcId))
    thing.uniqueNpcId = NpcPlacematData::FirstUniqueId(thing.npcId);
  if (thing.location.empty()) thing.location = kDefaultLocation;
  if (!Contains(unlockedLocations, thing.location)) thing.location = kInventoryLocation;
  return thing;
}

// Both have the same thing.
void Join(NpcPlacematData& known, const NpcPlacematData& other) {
  // Who has put it up knows better than who has yet to.
  const bool wasRefunded = known.wasRefunded || other.wasRefunded;
  if (known.WaitsToBePutUp() && !other.WaitsToBePutUp()) known = other;
  known.wasRefunded = wasRefunded;
}

// What is too much for its location goes into storage.
void CorrectPlacematData(PlacematPlayerData& placemat, const Ids& unlockedLocations) {
  std::unordered_map<std::string, int> counts;
  for (NpcPlacematData& thing : placemat.Edit())
    if (Contains(unlockedLocations, thing.location) && ++counts[thing.location] > kMostAtOneLocation)
      thing.location = kInventoryLocation;
}

}  // namespace

PlacematPlayerData MergePlacematPositions(const PlacematPlayerData& arranged, const PlacematPlayerData& other,
                                          const Ids& unlockedLocations) {
  PlacematPlayerData merged;
  merged.TileSpacesHaveBeenAssigned = arranged.TileSpacesHaveBeenAssigned || other.TileSpacesHaveBeenAssigned;
  std::vector<NpcPlacematData>& things = merged.Edit();
  std::unordered_map<std::string, std::size_t> places;
  for (const PlacematPlayerData* side : {&arranged, &other}) {
    for (const NpcPlacematData& stored : side->All()) {
      NpcPlacematData thing = InTodaysForm(stored, unlockedLocations);
      const std::string& id = thing.uniqueNpcId;
      if (id.empty() || id.find("GoldBox") != std::string::npos) continue;
      const auto [place, isNew] = places.try_emplace(id, things.size());
      if (isNew)
        things.push_back(std::move(thing));
      else
        Join(things[place->second], thing);
    }
  }
  CorrectPlacematData(merged, unlockedLocations);
  return merged;
}

}  // namespace game
