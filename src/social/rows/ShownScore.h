#pragma once

#include "engine/data/Format.h"
#include "foundation/texts/Localization.h"
#include "online/backend/BoardCalls.h"

namespace game {

// A team's score, as its row in a ranking and its card show it.
inline std::string ShownScore(const online::EntityLeaderboardRow& entry) {
  return Localization::ConvertInt(entry.scores.empty() ? 0
                                                       : engine::ParseInt(entry.scores.front()).value_or(0));
}

}  // namespace game
