#pragma once

#include <string>

#include "engine/machine/DateTime.h"

namespace game {

struct VuvavedPlayerData;

// Where coins and berries are booked that wait on each of the player's devices alike: a villager's coins, the
// thanks for a wish. Devices that took them before they could meet have added to the same entry, and of that
// a merge keeps the larger amount: what one device alone could have taken.
//
// Like OneGrant, but for what comes again and again: the entry stays the same, and leaves no mark each time.
// It is a transaction id; empty, for the device's own book, until the player is known to other devices.
std::string CommonBook(const VuvavedPlayerData& record, const std::string& source);
// For what is there anew each day: devices that took it on different days have each earned theirs.
std::string CommonBook(const VuvavedPlayerData& record, const std::string& source, engine::DateTime day);
// Of a villager for that decoration.
std::string BookOfWish(const VuvavedPlayerData& record, const std::string& decorationId);

}  // namespace game
