/*
 * Looks up a level's number of shots in a table with level numbers as row ids and test groups as
 * columns. The content file hands its text to ReadTable, which adds it to the rows already there,
 * and GetBubbles picks the column of the player's group.
 */
#include "BubbleShooterFramework/sources/ABTesting.h"

#include "content/constants/GameConstants.h"
#include "engine/base/PerRun.h"
#include "engine/data/Format.h"
#include "engine/objects/GameObject.h"
#include "foundation/downloads/DownloadManager.h"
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
  levels_.Add(csv);
  // A row whose id is not a number is reported but stays in the table.
  for (const auto& [levelNumber, row] : levels_.Rows())
    if (!engine::ParseInt(levelNumber))
      LogIt::Warn("Cannot parse " + levelNumber + " into level number (int)");
}

std::optional<int> ABTesting::GetBubbles(int levelNumber) const {
  const std::string id = std::to_string(levelNumber);
  if (!levels_.Rows().contains(id)) return std::nullopt;
  // The default column serves until the constants are loaded, and also afterwards if they name no
  // group, which is logged.
  std::optional<std::string> group = DefaultCohort;
  if (GameConstants::ConstantsLoaded())
    group = GameConstants::TryGetString(GameConstantsKeys::LevelDataGroup);
  if (!group) LogIt::Error("ABTesting", "Failed to get group.");
  return levels_.GetInt(id, group.value_or(DefaultCohort));
}

void ABTesting::SetBubbles(int levelNumber, std::optional<int> bubbles) {
  // Goes in as a small table of its own: level 12 with 30 shots becomes a heading line and the row
  // "12,30". Without a number the cell is left empty.
  levels_.Add(engine::Format("level,{0}\n{1},{2}", DefaultCohort, levelNumber,
                             bubbles ? std::to_string(*bubbles) : ""));
}

}  // namespace game
