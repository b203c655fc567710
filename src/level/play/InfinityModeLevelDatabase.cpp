/*
 * Chooses and loads endless levels from the built-in resources. GetInfinityLevel first tries to
 * resume the level named in a text and otherwise draws a number from the shuffle bag of the
 * difficulty that the cycle gives. Both ways end in Load, which also notes the level's text in
 * loadedInfinityLevelInfo. The list of played numbers belongs to the caller.
 */
#include "level/play/InfinityModeLevelDatabase.h"

#include <algorithm>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "engine/base/Fields.h"
#include "engine/data/Format.h"
#include "engine/resources/Asset.h"
#include "foundation/collections/ShuffleBag.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using Level = InfinityModeLevelDatabase::Level;
using Bags = std::map<InfinityLevelDifficulty, ShuffleBag<int>>;
using enum InfinityLevelDifficulty;

constexpr const char* kEndlessReporter = "InfinityModeLevelDatabase";
constexpr const char* kFolder = "LevelData/EndlessPlaylist/";
constexpr InfinityLevelDifficulty kCycle[] = {Easy,   Easy,   Medium, Medium, Hard,   Medium, Hard,
                                              Easy,   Medium, Medium, Hard,   Medium, Hard,   Easy,
                                              Medium, Medium, Hard,   Medium, Hard,   Hard};

struct InfinityLevelsJsonInfo {
  int easyLevelsCount = 0;
  int mediumLevelsCount = 0;
  int hardLevelsCount = 0;

  void Fields(engine::Fields& f) {
    f("easyLevelsCount", easyLevelsCount);
    f("mediumLevelsCount", mediumLevelsCount);
    f("hardLevelsCount", hardLevelsCount);
  }
};

// Numbers run from 1 to the count, so a count of 3 gives 1, 2 and 3. Without the info file, or
// with a count of 0, a difficulty gets no bag here and Pick reports it.
Bags FillBags() {
  Bags bags;
  std::string json;
  if (!engine::ReadResource(std::string(kFolder) + "InfinityLevelsInfo.txt", json)) return bags;
  const auto info = engine::FromJson<InfinityLevelsJsonInfo>(engine::Json::Parse(json));
  for (auto [difficulty, count] : {std::pair(Easy, info.easyLevelsCount),
                                   {Medium, info.mediumLevelsCount},
                                   {Hard, info.hardLevelsCount}})
    for (int number = 1; number <= count; ++number) bags[difficulty].Add(number);
  return bags;
}

engine::PerRun<Bags> shuffleBags(FillBags);
engine::PerRun<Level> m_currentLevelData;

std::string NameOf(InfinityLevelDifficulty difficulty) {
  return std::string(engine::EnumName(difficulty));
}

// For Medium and 7 the path is LevelData/EndlessPlaylist/MediumLevels/level_7. The text is set
// before the load, so it names the level even if that yields null.
Level Load(InfinityLevelDifficulty difficulty, int number) {
  *InfinityModeLevelDatabase::loadedInfinityLevelInfo = NameOf(difficulty) + "," + std::to_string(number);
  return LevelLoader::Instance().TryLoadFromResourcesPath(kFolder + NameOf(difficulty) + "Levels/level_" +
                                                          std::to_string(number));
}

// "Easy,12" gives Easy and 12; what follows a second comma is ignored. Null for a text without a
// comma, a number or a known difficulty makes GetInfinityLevel pick anew.
Level Resume(std::string_view text) {
  const size_t comma = text.find(',');
  if (comma == text.npos) return nullptr;
  const std::string_view rest = text.substr(comma + 1);
  const std::optional<int> number = engine::ParseInt(rest.substr(0, rest.find(',')));
  InfinityLevelDifficulty difficulty{};
  return number && engine::ParseEnum(text.substr(0, comma), difficulty) ? Load(difficulty, *number) : nullptr;
}

Level Pick(InfinityLevelDifficulty difficulty, std::vector<int>& played) {
  ShuffleBag<int>& bag = (*shuffleBags)[difficulty];
  if (bag.Size() == 0) {
    LogIt::Error(kEndlessReporter, "There are no levels of the difficulty " + NameOf(difficulty));
    return nullptr;
  }
  // With 3 levels in the bag and 3 noted, the round is over and each may come again.
  if (std::ssize(played) == bag.Size()) played.clear();
  int number = bag.Next(), tries = bag.Size() + 10;
  // A draw may hit a noted number. For a bag of 3, the list is cleared after 13 redraws, which
  // ends the loop even if the list holds every number in the bag, as it can when the count has
  // shrunk.
  while (std::ranges::count(played, number) > 0) {
    number = bag.Next();
    if (--tries == 0) played.clear();
  }
  played.push_back(number);
  LogIt::Log("Loaded Infinity level :" + std::to_string(number) + "---- Difficulty:" + NameOf(difficulty));
  return Load(difficulty, number);
}

}  // namespace

InfinityLevelDifficulty InfinityModeLevelDatabase::DifficultyAfter(int levelsCompleted) {
  // The remainder of a negative number would index before the array. The cycle has 20 entries: 24
  // completed gives entry 4, Hard, and 20 starts over with Easy.
  return levelsCompleted < 0 ? Easy : kCycle[levelsCompleted % std::ssize(kCycle)];
}

Level InfinityModeLevelDatabase::GetInfinityLevel(int highestInfinityLevelPlayed, LevelsPlayed& levelsPlayed,
                                                  const std::string& currentInfinityLevelInfo) {
  const Level begun = Resume(currentInfinityLevelInfo);
  const InfinityLevelDifficulty difficulty = DifficultyAfter(highestInfinityLevelPlayed);
  // Stored even when null, so a failed choice replaces the earlier level. A resumed level is not
  // added to the played list.
  return *m_currentLevelData = begun ? begun : Pick(difficulty, levelsPlayed[difficulty]);
}

Level InfinityModeLevelDatabase::GetCurrentInfinityLevelData() {
  if (!*m_currentLevelData) LogIt::Error(kEndlessReporter, "The current level data value is not assigned.");
  return *m_currentLevelData;
}

}  // namespace game
