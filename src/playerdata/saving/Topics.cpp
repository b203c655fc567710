#include "playerdata/saving/Topics.h"

#include "engine/base/Fields.h"
#include "engine/data/Crypto.h"

namespace game::Topics {
namespace {

// Characters walk about where they live.
std::string PlacesOf(const VuvavedPlayerData& record, bool areCharacters) {
  std::string places;
  for (const NpcPlacematData& thing : record.placematPositions.All())
    if (thing.IsCharacter() == areCharacters && thing.location != kInventoryLocation)
      places += thing.uniqueNpcId + thing.location + (areCharacters ? "" : thing.tilePosition.ToString());
  return places;
}

std::string PrintOf(const std::string& text) {
  return engine::ToHex(engine::Sha256(text)).substr(0, 8);
}

}  // namespace

Prints PrintsOf(const VuvavedPlayerData& record) {
  Prints prints{{kVillage, PrintOf(PlacesOf(record, false))},
                {kHomes, PrintOf(PlacesOf(record, true))},
                {kLives, std::to_string(record.hearts + record.extraHearts)}};
  ForEach([&](const std::string& topic, auto... members) {
    prints[topic] = PrintOf((engine::ToJson(record.*members).Write() + ...));
  });
  return prints;
}

}  // namespace game::Topics
