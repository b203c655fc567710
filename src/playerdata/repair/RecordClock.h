#pragma once

#include "engine/data/DateTime.h"

namespace game {

struct VuvavedPlayerData;

// The device's clock may have been wrong when something was noted, or be wrong now. What has been done can't
// lie ahead: such a date becomes now, so that whoever waits from it on waits no longer than usual, and gets
// nothing early either. True when one was changed.
//
// A new date that the player waits from, or that a merge compares, needs a line there, and so does a new end:
// it is stored with its start, for what is left is never more than what was granted.
bool PutDatesRight(VuvavedPlayerData& record);

}  // namespace game
