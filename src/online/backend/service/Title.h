#pragma once

#include "online/backend/BackendRecords.h"
#include "online/backend/service/Call.h"

// What is the same for all players, and what they tell those who run the game. These write the table
// title_data and read the table player_events; no call does either.
namespace online::title {

DataAnswer GetData(Call& call, const KeyList& request);
ServerTime GetTime(Call& call, const Nothing&);
// Only the newest events are kept.
Nothing WriteEvent(Call& call, const PlayerEvent& event);

}  // namespace online::title
