#pragma once

#include <string>

#include "engine/base/Json.h"

namespace game {

// Stores a player's record with these members in the preferences, as a save would, and makes its user the
// current one. Members go by their stored keys ("lLC"). Those that are not named are a new player's, or stay
// as an earlier save or call stored them.
void StoreRecord(const engine::Json& members, const std::string& userId);
// The current user's record as it is stored; null when there is none.
engine::Json StoredRecord();

}  // namespace game
