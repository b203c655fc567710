/*
 * Builds, copies, compares and records the placements of what a player owns. A placement is told
 * apart by its unique id, while several may share one npcId.
 */
#include "content/records/NpcPlacematData.h"

#include "engine/data/Random.h"

namespace game {

// Leaves uniqueNpcId empty, so IsCharacter is false for a nonempty npcId until the caller sets the
// unique id.
NpcPlacematData::NpcPlacematData(std::string npcId) : npcId(std::move(npcId)), location(kDefaultLocation) {}

NpcPlacematData::NpcPlacematData(std::string uniqueNpcId, std::string npcId, std::string location,
                                 int2 tilePosition, bool wasPurchased)
    : uniqueNpcId(std::move(uniqueNpcId)),
      npcId(std::move(npcId)),
      tilePosition(tilePosition),
      location(std::move(location)),
      wasPurchased(wasPurchased) {}

std::string NpcPlacematData::NewUniqueId(const std::string& npcId) {
  // The random tail makes each call give a different id, so call it once per copy and keep the
  // result.
  return npcId + engine::NewGuid().substr(0, 10);
}

NpcPlacematData NpcPlacematData::SetTilePosition(int2 tile) const {
  NpcPlacematData moved = *this;
  moved.tilePosition = tile;
  return moved;
}

std::string NpcPlacematData::ToString() const {
  return "NpcID:" + npcId + ", Unique ID:" + uniqueNpcId + ", Location:" + location;
}

void NpcPlacematData::Fields(engine::Fields& f) {
  // These short keys are the record's format; a changed key no longer matches records already
  // written.
  f("uNId", uniqueNpcId);
  f("nId", npcId);
  f("tP", tilePosition);
  f("l", location);
  f("wP", wasPurchased);
  f("wR", wasRefunded);
}

// Equal placements share a uniqueNpcId, which is all that std::hash reads, so hash and equality
// agree.
bool NpcPlacematData::operator==(const NpcPlacematData& other) const {
  return tilePosition == other.tilePosition && uniqueNpcId == other.uniqueNpcId && npcId == other.npcId &&
         location == other.location;
}

const std::vector<NpcPlacematData>& PlacematPlayerData::All() const {
  // Static, so that the returned reference outlives the call when there is no list.
  static const std::vector<NpcPlacematData> none;
  return npcs ? *npcs : none;
}

void PlacematPlayerData::Fields(engine::Fields& f) {
  f("n", npcs);
  f("tSHBA", TileSpacesHaveBeenAssigned);
}

}  // namespace game
