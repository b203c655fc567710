#pragma once

#include <optional>
#include <string>
#include <vector>

#include "BubbleShooterFramework/data/InfinityLevelDifficulty.h"

namespace game {

// A text in the folder of the levels: "12/level_1234.txt", "Endless/Medium/level_7.txt" or
// "Event/level_7.txt".
struct ShelvedLevel {
  // By its name and its folder; none for one that the game wouldn't load.
  static std::optional<ShelvedLevel> At(const std::string& text);

  bool isEvent = false;
  std::optional<InfinityLevelDifficulty> playlist;  // Of an endless level.
  int number = 0;                                   // From 1 on in each playlist and among those of events.

  bool IsOfMap() const { return !isEvent && !playlist; }

  // Below the folder of the texts, and below "LevelData".
  std::string TextPath() const;
  std::string FilePath() const;

  friend auto operator<=>(const ShelvedLevel&, const ShelvedLevel&) = default;
};

// Those of the map, the endless ones and the events', in order; the gym's aren't among them. A text in
// another place than its name asks for is a problem, and so is a gap in an endless playlist.
std::vector<ShelvedLevel> ListLevelTexts(const std::string& texts, std::vector<std::string>& problems);

// Brings a folder up to date with what the game finds as "LevelData": a level file for each text,
// "LevelMetaData", whose missions are the levels with a captive, and "InfinityLevelsInfo". Only texts that
// have changed are read, or all if the version of the maker has. Answers how many files it made.
int MakeLevelFiles(const std::string& texts, const std::string& files, const std::string& makerVersion,
                   std::vector<std::string>& problems);

}  // namespace game
