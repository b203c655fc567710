#pragma once

#include <optional>
#include <string_view>

#include "content/tables/CohortSheet.h"
#include "engine/objects/Component.h"
#include "foundation/downloads/ContentFile.h"

namespace game {

// Numbers of shots that are tried out in place of those of the level files: a downloaded table with a row
// for each level and a column for each test group.
class ABTesting {
 public:
  static constexpr const char* CSV_FILENAME = "LevelTesting.csv";
  static constexpr const char* DefaultCohort = CohortSheet::kDefaultCohort;

  static ABTesting& Instance();
  ABTesting();

  // Reads the copy on the device, and a newer one when it has come.
  void CheckCdnForUpdatedBubbleCounts();
  // Replaces the rows that the text has, and keeps the others.
  void ReadTable(std::string_view csv);

  // Level numbers begin at 1. Nothing for a level that keeps its own.
  std::optional<int> GetBubbles(int levelNumber) const;
  // For all groups.
  void SetBubbles(int levelNumber, std::optional<int> bubbles);

 private:
  ContentFile file_;
  CohortSheet levels_;
};

// Stands in a scene that comes before the levels.
class ABTestingCheck : public engine::Component {
 protected:
  void OnStart() override { ABTesting::Instance().CheckCdnForUpdatedBubbleCounts(); }
};

}  // namespace game
