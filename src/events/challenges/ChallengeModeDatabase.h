#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "events/challenges/ChallengeModeData.h"

namespace game {

// The challenges of the time before the boards reset by themselves, each with dates of its own. None is
// started from here any more; a player who still has one finds it here.
template <class Definition>
struct ChallengeTable {
  // Says in the log why not, unless the game is merely too old for it.
  static bool IsEligible(const Definition& challenge);

  // These two know only the eligible ones.
  std::vector<Definition> GetChallenges() const;
  const Definition* GetChallengeInfo(const std::string& challengeId) const;

  // "12-24-2027 18:00:00" is UTC; any other form is on the device's clock.
  void ParseDates();

  // --- for those who edit the table ---

  // Throws engine::DataError, and is then unchanged.
  void LoadFromJson(const std::string& path);
  // To that path and ".json". False when it can't be written.
  bool SaveToJson(const std::string& filename) const;
  // A short challenge every 25 minutes, for 30 days.
  void GenerateTests();

  void Fields(engine::Fields& f);

  std::vector<Definition> data;
};

// Brunko's challenges under any name.
struct ChallengeModeDatabase2 : ChallengeTable<ChallengeModeData> {
  // The last that still runs in so many days; without one, a record with no id.
  ChallengeModeData GetNextChallengeModeData(int days) const;

  // From the working folder, as for the others.
  void TestLoadFromJson() { LoadFromJson("ChallengeList.json"); }
};

struct ChallengeModeDatabase : ChallengeModeDatabase2 {
  static constexpr const char* DEFAULT_JSON_FILENAME = "ChallengeList.json";
  static constexpr const char* DEFAULT_JSON_NAME = "ChallengeList";
  static constexpr const char* kBuiltIn = "ChallengeModeDatabase.json";

  // Into the working folder.
  bool SaveToJson() const { return ChallengeTable::SaveToJson(DEFAULT_JSON_NAME); }
  // For the button of that name in the table's editor.
  bool JsonFromGoogle() const { return SaveToJson(); }
};

struct AreaChallengeModeDatabase : ChallengeTable<AreaChallengeModeData> {
  static constexpr const char* DEFAULT_JSON_FILENAME = "AreaChallengeList.json";
  static constexpr const char* DEFAULT_JSON_NAME = "AreaChallengeList";
  static constexpr const char* kBuiltIn = "AreaChallengeModeDatabase.json";

  // The current one, or else the last that starts within so many days; without one, a record with no id.
  AreaChallengeModeData GetNextAreaChallengeModeData(int days) const;

  void TestLoadFromJson() { LoadFromJson(DEFAULT_JSON_FILENAME); }
};

}  // namespace game
