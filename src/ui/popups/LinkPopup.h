#pragma once

#include "engine/base/PerRun.h"

namespace game {

// A popup that a command of Deeplinks has opened is up. Who closes it clears this; the village and the level
// wait for that.
inline engine::PerRun<bool> deeplinkPopupOpen;

}  // namespace game
