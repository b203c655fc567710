#pragma once

#include <string>
#include <vector>

namespace game {

// Takes part in whatever is open to the player now, without a word: the village introduces it on the next
// arrival. A level counts only for what was joined before it. The event maps join by themselves, and a
// challenge when the end of the one before is told.
void JoinRunningEvents();

// What the calendar has for this moment. Two answers that differ tell that an event has begun or ended.
std::vector<std::string> RunningEvents();

}  // namespace game
