#pragma once

#include <string>

#include "engine/base/Json.h"

namespace game {

// Stores a player's record with these members in the preferences, as a save would, and makes its user the
// current one. Members that an earlier save or call stored stay unless they are named.
void StoreRecord(const engine::Json& members, const std::string& userId);
// The current user's record as it is stored; null when there is none.
engine::Json StoredRecord();

}  // namespace game
