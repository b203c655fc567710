/*
 * Boils each topic of a record down to eight hex digits, by which two states of it can be told
 * apart without keeping either.
 */
#include "playerdata/saving/Topics.h"

#include "engine/base/Fields.h"
#include "engine/data/Crypto.h"

namespace game::Topics {
namespace {

// Characters walk about where they live.
std::string PlacesOf(const VuvavedPlayerData& record) {
  std::string places;
  // Things in storage add nothing, but the order of the list counts: the same things listed
  // otherwise give another print.
  for (const NpcPlacematData& thing : record.placematPositions.All())
    if (thing.location != kInventoryLocation)
      places +=
          thing.uniqueNpcId + thing.location + (thing.IsCharacter() ? "" : thing.tilePosition.ToString());
  return places;
}

std::string FingerprintOf(const std::string& text) {
  return engine::ToHex(engine::Sha256(text)).substr(0, 8);
}

}  // namespace

Fingerprints FingerprintsOf(const VuvavedPlayerData& record) {
  Fingerprints found{{kVillage, FingerprintOf(PlacesOf(record))}};
  ForEach([&](const std::string& topic, auto... members) {
    // Joins the members' JSON in the order that ForEach names them, so another order there changes
    // the print too.
    found[topic] = FingerprintOf((engine::ToJson(record.*members).Write() + ...));
  });
  return found;
}

}  // namespace game::Topics
