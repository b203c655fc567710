#pragma once

#include <string>

namespace game {

struct VuvavedPlayerData;

// The player then has no seasonal event.
void EndSeasonalEvent(VuvavedPlayerData& record);
// Until it is paid, no event that another device has begun takes its place.
void MarkSeasonalEventReached(VuvavedPlayerData& record);
bool WasSeasonalEventReached(const VuvavedPlayerData& record);
// Marks the reward as paid, and answers the transaction id for it; see PaidPrize.h. A goal that the player
// has bought has one of its own.
std::string EndPaidSeasonalEvent(VuvavedPlayerData& record);
// The transaction id for the price of the goal. Of two devices that buy it, as they are rewarded once, only
// one pays.
std::string SeasonalPriceId(const VuvavedPlayerData& record);
bool WasSeasonalEventPaid(const VuvavedPlayerData& record);

}  // namespace game
