#pragma once

#include <string>

namespace game {

struct VuvavedPlayerData;

// An event's prize is paid once. It leaves a mark among the events played, by which the player's other
// devices learn of it when the records merge.
//
// The mark is also the transaction id for the prize's coins and berries: two devices that have paid before
// they could learn of each other book under the same, and a merge counts that once. That of a challenge is
// its week's then: a player wins one prize for each, on whichever server, and in whichever area.
std::string PaidMark(const std::string& eventId);
// Answers the mark.
std::string MarkPaid(VuvavedPlayerData& record, const std::string& eventId);
bool WasPaid(const VuvavedPlayerData& record, const std::string& eventId);

// A challenge that ends without the player's part is told of once, on whichever device. It isn't paid then:
// another device may have won its prize, with points that are yet to arrive.
void MarkTold(VuvavedPlayerData& record, const std::string& challengeId);
bool WasTold(const VuvavedPlayerData& record, const std::string& challengeId);
// One that has no place for the player's points never will: they came too late, or to another server.
void MarkMissed(VuvavedPlayerData& record, const std::string& challengeId);
bool WasMissed(const VuvavedPlayerData& record, const std::string& challengeId);

}  // namespace game
