#pragma once

#include <string>
#include <vector>

namespace game {

struct VuvavedPlayerData;

// Whether the player has one of these characters or costumes already: then an offer with them is not for him.
// Of decorations there can be many.
bool OwnsAnyOf(const VuvavedPlayerData& record, const std::vector<std::string>& placeables,
               const std::vector<std::string>& costumes);

// The transaction id for the price of what a player has once at most, and of the first copy of a decoration.
// It is the same on each device: of two that buy it before they can meet, a merge lets one pay.
inline std::string PriceIdOf(const std::string& id) {
  return id + ":bought_spent";
}

}  // namespace game
