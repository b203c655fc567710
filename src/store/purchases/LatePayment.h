#pragma once

#include "engine/routines/Routine.h"
#include "online/store/PlatformStore.h"

// What is done with a payment that comes while nobody waits for it, perhaps from another of the player's
// devices.
namespace game {

// Until the payment's order is known, which another device may have told the cloud. Asks it for a minute at
// most.
engine::Routine AwaitExplanation(online::Product payment);

// The village gives what was paid for as it opens. This has it do so once more, for what comes later, as soon
// as the player is at rest there. Elsewhere it does nothing: the village is still to open.
engine::Routine GiveInVillage();

}  // namespace game
