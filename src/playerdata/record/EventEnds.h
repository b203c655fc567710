#pragma once

namespace game {

struct VuvavedPlayerData;

// The player then has no seasonal event, and no event map.
void EndSeasonalEvent(VuvavedPlayerData& record);
void EndEventMap(VuvavedPlayerData& record);

}  // namespace game
