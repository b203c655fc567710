#pragma once

namespace game {

struct VuvavedPlayerData;

// The player then has no seasonal event.
void EndSeasonalEvent(VuvavedPlayerData& record);
// An event's reward is paid once. It leaves a mark among the events played, by which the player's other
// devices learn of it when the records merge.
void EndPaidSeasonalEvent(VuvavedPlayerData& record);
bool WasSeasonalEventPaid(const VuvavedPlayerData& record);

}  // namespace game
