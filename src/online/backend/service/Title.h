#pragma once

#include "online/backend/BackendRecords.h"
#include "online/backend/service/PlayerCall.h"

// What is the same for all players, and what they tell those who run the game. These write the table
// title_data and read the table player_events; no call does either.
namespace online::title {

DataAnswer GetData(PlayerCall& call, const KeyList& request);
ServerTime GetTime(PlayerCall& call, const Nothing&);
// Only the newest events are kept.
Nothing WriteEvent(PlayerCall& call, const PlayerEvent& event);

}  // namespace online::title
