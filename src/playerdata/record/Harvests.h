#pragma once

#include <string>

#include "engine/machine/DateTime.h"

namespace game {

struct VuvavedPlayerData;

// The bush bears berries some time after the last harvest, on each of the player's devices alike. So a
// harvest is a OneGrant whose id tells when it was: of two that are nearer to each other than berries take to
// ripen, only one counts.
//
// Empty, as a game of its own has a bush of its own, until the player is known to other devices.
std::string HarvestId(const VuvavedPlayerData& record, engine::DateTime when);
bool IsSameHarvest(const std::string& grantId, const std::string& other);

engine::TimeSpan TimeToRipen();

}  // namespace game
