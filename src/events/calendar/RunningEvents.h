#pragma once

#include <string>
#include <vector>

namespace game {

// Takes part in whatever is open to the player now, without a word: the village tells of it when it has a
// turn for that. A level counts only for what was joined before it. A map and a goal wait until the village
// has told that the last one has ended. A streak is joined as it is introduced or chosen in the events'
// list, a challenge by the title and the village, once the prize of the one before was given.
void JoinRunningEvents();

// What the calendar has for this moment. Two answers that differ tell that an event has begun or ended.
std::vector<std::string> RunningEvents();

}  // namespace game
