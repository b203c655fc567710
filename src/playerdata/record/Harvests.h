#pragma once

#include <string>

#include "engine/machine/DateTime.h"

namespace game {

struct VuvavedPlayerData;

// What waits on each of the player's devices alike: berries on the bush, villagers' coins, the thanks for a
// wish. These are ids for a OneGrant, by which the devices know what is the same though they took it before
// they could meet.
//
// Empty, as a game of its own has a bush and villagers of its own, until the player is known to other
// devices.

// The bush bears berries some time after the last harvest. So the id tells when that was, and how long
// berries took to ripen then: of two that are nearer to each other, only one counts.
std::string HarvestId(const VuvavedPlayerData& record, engine::DateTime when);
bool IsHarvest(const std::string& grantId);
bool IsSameHarvest(const std::string& grantId, const std::string& other);

engine::TimeSpan TimeToRipen();
// Not by the device's clock: put right after a harvest, it would have the bush bear again at once. Negative
// once the berries are ripe.
engine::TimeSpan TimeUntilRipe(const VuvavedPlayerData& record);

// Of the so manieth villager of a place who gives coins on that day. The key villager is number 0.
std::string VillagersCoinsId(const VuvavedPlayerData& record, const std::string& locationId, int number,
                             engine::DateTime day);

// The next that the villager may get for that decoration, who may ask for it again.
std::string WishId(const VuvavedPlayerData& record, const std::string& villagerId,
                   const std::string& decorationId);

}  // namespace game
