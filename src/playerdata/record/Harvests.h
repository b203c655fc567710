#pragma once

#include "engine/data/DateTime.h"

namespace game {

struct VuvavedPlayerData;

// Until the bush bears berries again; negative once they are ripe. Not by the device's clock: put right after
// a harvest, it would have the bush bear again at once.
engine::TimeSpan TimeUntilRipe(const VuvavedPlayerData& record);

}  // namespace game
