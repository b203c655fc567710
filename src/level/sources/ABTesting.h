#pragma once

#include <map>
#include <optional>

#include "engine/base/PerRun.h"

namespace game {

// Numbers of shots that are tried out in place of those of the level files.
class ABTesting {
 public:
  static ABTesting& Instance() {
    static engine::PerRun<ABTesting> instance;
    return *instance;
  }

  // Level numbers begin at 1. Nothing for a level that keeps its own.
  std::optional<int> GetBubbles(int levelNumber) const {
    auto level = m_levels.find(levelNumber);
    return level == m_levels.end() ? std::nullopt : std::optional(level->second);
  }
  void SetBubbles(int levelNumber, std::optional<int> bubbles) {
    if (bubbles) {
      m_levels[levelNumber] = *bubbles;
    } else {
      m_levels.erase(levelNumber);
    }
  }

 private:
  std::map<int, int> m_levels;
};

}  // namespace game
