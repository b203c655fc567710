#pragma once

#include <string>
#include <vector>

namespace game {

struct VuvavedPlayerData;

// Whether the player has one of these characters or costumes already: then an offer with them is not for him.
// Of decorations there can be many.
bool OwnsAnyOf(const VuvavedPlayerData& record, const std::vector<std::string>& placeables,
               const std::vector<std::string>& costumes);

}  // namespace game
