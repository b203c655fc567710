/*
 * Loads a table of bubble counts through the download manager and answers what count a level
 * should use for the player's group. The table has a row for each level and a column for each
 * group. ReadTable fills m_levels, GetBubbles looks the group up in it, and SetBubbles overrides a
 * single level.
 */
#include "level/sources/ABTesting.h"

#include "content/downloads/DownloadManager.h"
#include "engine/base/PerRun.h"
#include "engine/machine/Csv.h"
#include "engine/machine/Format.h"
#include "engine/objects/GameObject.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(ABTestingCheck);

ABTesting& ABTesting::Instance() {
  static engine::PerRun<ABTesting> instance;
  return *instance;
}

ABTesting::ABTesting()
    : file_({.fileName = CSV_FILENAME, .builtIn = {}, .protection = Protection::EncipheredOrPlain},
            [this](std::string_view csv, ContentFile::Origin) { ReadTable(csv); }) {}

void ABTesting::CheckCdnForUpdatedBubbleCounts() {
  file_.Load(DownloadManager::Instance());
}

void ABTesting::ReadTable(std::string_view csv) {
  engine::CsvLine header;
  engine::ReadCsv(csv, [&](int index, const engine::CsvLine& cells) {
    if (index == 0) {
      header = cells;
      return;
    }
    const std::optional<int> levelNumber = engine::ParseInt(cells.front());
    if (!levelNumber) return LogIt::Warn("Cannot parse " + cells.front() + " into level number (int)");
    // A level listed twice keeps only its later row. Empty cells are left out, so that GetBubbles
    // falls back to the default group: with the header "level,A,B", the line "12,30," stores just
    // A = 30 for level 12.
    Row& row = m_levels[*levelNumber] = {};
    for (size_t column = 1; column < std::min(header.size(), cells.size()); ++column)
      if (!header[column].empty() && !cells[column].empty()) row[header[column]] = cells[column];
  });
}

std::optional<int> ABTesting::GetBubbles(int levelNumber) const {
  const auto level = m_levels.find(levelNumber);
  if (level == m_levels.end()) return std::nullopt;
  const Row& row = level->second;
  // Until the constants are loaded, the player counts as one of the default group.
  std::optional<std::string> group = DefaultCohort;
  if (GameConstants::ConstantsLoaded())
    group = GameConstants::TryGetString(GameConstantsKeys::LevelDataGroup);
  if (!group) LogIt::Error("ABTesting", "Failed to get group.");
  auto cell = row.find(group.value_or(DefaultCohort));
  if (cell == row.end()) cell = row.find(DefaultCohort);
  return cell == row.end() ? std::nullopt : engine::ParseInt(cell->second);
}

void ABTesting::SetBubbles(int levelNumber, std::optional<int> bubbles) {
  // Drops the counts of all groups, so the one default cell written next is what every group
  // finds.
  m_levels.erase(levelNumber);
  if (bubbles) m_levels[levelNumber][DefaultCohort] = std::to_string(*bubbles);
}

}  // namespace game
