#pragma once

#include <string>

namespace game {

struct VuvavedPlayerData;

// The player then has no seasonal event.
void EndSeasonalEvent(VuvavedPlayerData& record);
// An event's reward is paid once. It leaves a mark among the events played, by which the player's other
// devices learn of it when the records merge. Answers the transaction id for its coins and berries: two
// devices that have paid before they could learn of each other book under the same, and a merge counts that
// once. Empty for a goal that the player has paid for, whose reward is theirs in any case.
std::string EndPaidSeasonalEvent(VuvavedPlayerData& record);
bool WasSeasonalEventPaid(const VuvavedPlayerData& record);

}  // namespace game
