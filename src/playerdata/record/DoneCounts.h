#pragma once

#include <string>

#include "engine/base/OrderedMap.h"

namespace game {

struct VuvavedPlayerData;

// The numbers of a record that count what was done: for a goal, on a day, or ever. Each has a name that says
// for what, so that the next goal begins anew. What two devices have done adds up.
//
// How far somebody is in an order that all devices share is none of them: a level of an event's map, or the
// day's second box game, is the same on each.
using DoneCounts = engine::OrderedMap<std::string, double>;

// Those above 0.
DoneCounts CountsOf(const VuvavedPlayerData& record);
// Gives the merged record what was done on either side. `common` is what both had counted when they last met.
void AddUpCounts(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud,
                 const DoneCounts& common);
// By as much as they grew from one to the other.
void Grow(DoneCounts& counts, const DoneCounts& from, const DoneCounts& to);

}  // namespace game
