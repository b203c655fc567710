#pragma once

// The coins for a new team are paid before the back-end has made it, and come back if it doesn't.
namespace game::FoundingFee {

void Pay(int coins);
void Settle(bool isFounded);
// For a game that ended before the answer, once the player's team is known.
void SettleAbandoned();

}  // namespace game::FoundingFee
