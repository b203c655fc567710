#pragma once

#include <string>

#include "engine/base/OrderedMap.h"

namespace game {

struct VuvavedPlayerData;

// Where the things of a village stand, by their unique ids; what is missing is stored. Of two devices the one
// that has moved a thing since both had it in the same place knows where it belongs now.
using Places = engine::OrderedMap<std::string, std::string>;

Places PlacesOf(const VuvavedPlayerData& record);
// What is new doesn't count.
bool HasMovedThings(const VuvavedPlayerData& record, const VuvavedPlayerData& before);
// Puts what both have where it belongs. `common` is where things stood when the two last met. What both have
// moved since stands where it does on the own side, which has come last.
void JoinPlaces(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud,
                const Places& common);

}  // namespace game
