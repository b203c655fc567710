#pragma once

#include "engine/base/PerRun.h"

namespace game {

// Set once the player's data has been deleted. The record that is still in play is then written neither to
// the device nor to the cloud, until the next start.
inline engine::PerRun<bool> isSavingStopped;

}  // namespace game
