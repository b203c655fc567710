#pragma once

#include <string>

namespace game {

struct VuvavedPlayerData;

// A record has one active seasonal event. What was done in others is kept by their ids: another device may
// have done the rest, or have begun the next while one that was reached waits here to be paid.

// The player then has no seasonal event.
void EndSeasonalEvent(VuvavedPlayerData& record);
// The same, for one that isn't paid.
void SetSeasonalEventAside(VuvavedPlayerData& record);
// Until it is paid, no event that another device has begun takes its place.
void MarkSeasonalEventReached(VuvavedPlayerData& record);
bool WasSeasonalEventReached(const VuvavedPlayerData& record);
// Marks the reward as paid, and answers the transaction id for it; see PaidPrize.h. A goal that the player
// has bought has one of its own.
std::string EndPaidSeasonalEvent(VuvavedPlayerData& record);
// The transaction id for the price of the goal. Of two devices that buy it, as they are rewarded once, only
// one pays.
std::string SeasonalPriceId(const std::string& eventId);
bool WasSeasonalEventBought(const VuvavedPlayerData& record, const std::string& eventId);
bool WasSeasonalEventPaid(const VuvavedPlayerData& record, const std::string& eventId);

}  // namespace game
