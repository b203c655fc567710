#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "BubbleShooterFramework/data/InfinityLevelDifficulty.h"
#include "engine/base/PerRun.h"

namespace game {

struct FlatLevelData;

// The playlist of the endless mode. Difficulties follow a cycle, and no level of one comes again before all
// the others have.
class InfinityModeLevelDatabase {
 public:
  using Level = std::shared_ptr<FlatLevelData>;
  using LevelsPlayed = std::map<InfinityLevelDifficulty, std::vector<int>>;

  // The level loaded last, as the record keeps it for resuming: "Easy,12".
  static inline engine::PerRun<std::string> loadedInfinityLevelInfo;

  // Resumes the level that the text names. Where it names none, picks the next and notes it as played.
  static Level GetInfinityLevel(int highestInfinityLevelPlayed, LevelsPlayed& levelsPlayed,
                                const std::string& currentInfinityLevelInfo);
  // The one chosen last; null, with an error in the log, when there is none.
  static Level GetCurrentInfinityLevelData();
  static InfinityLevelDifficulty DifficultyAfter(int levelsCompleted);
};

}  // namespace game
