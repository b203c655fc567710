#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// A record in which no member has its default, and no two have the same value where that can be helped.
VuvavedPlayerData FullRecord();

}  // namespace game
