#pragma once

#include <string>

#include "engine/routines/Routine.h"

// What is done with a payment that comes while nobody waits for it, perhaps from another of the player's
// devices.
namespace game {

// Until it is known what a payment for the product is for. Asks the cloud, for a minute at most.
engine::Routine AwaitExplanation(std::string productId);

// The village gives what was paid for as it opens. This has it do so once more, for what comes later, as soon
// as the player is at rest there. Elsewhere it does nothing: the village is still to open.
engine::Routine GiveInVillage();

}  // namespace game
