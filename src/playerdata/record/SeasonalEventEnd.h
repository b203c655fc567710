#pragma once

#include <string>

namespace game {

struct VuvavedPlayerData;

// The player then has no seasonal event.
void EndSeasonalEvent(VuvavedPlayerData& record);
// An event's reward is paid once. It leaves a mark among the events played, by which the player's other
// devices learn of it when the records merge. Answers the transaction id for its coins and berries: two
// devices that have paid before they could learn of each other book under the same, and a merge counts that
// once. A goal that the player has bought has one of its own.
std::string EndPaidSeasonalEvent(VuvavedPlayerData& record);
// The transaction id for the price of the goal. Of two devices that buy it, as they are rewarded once, only
// one pays.
std::string SeasonalPriceId(const VuvavedPlayerData& record);
bool WasSeasonalEventPaid(const VuvavedPlayerData& record);

}  // namespace game
