/*
 * Keeps the levels' meta data in two forms built from one JSON text: a list sorted by index for
 * those who want all of it, and a map behind IsMissionLevel. Initialize reads the resource and
 * passes its text to InitializeFrom; one of the two has to run before the first lookup.
 */
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/base/Fields.h"
#include "engine/base/PerRun.h"
#include "engine/resources/Asset.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

engine::PerRun<std::optional<std::map<int, LevelMetaData>>> s_metaDataTable;
engine::PerRun<std::optional<std::vector<LevelMetaData>>> s_metaDataList;

}  // namespace

void LevelMetaData::Fields(engine::Fields& f) {
  f("levelIndex", levelIndex);
  f("isMissionLevel", isMissionLevel);
}

void LevelMetaDatabase::Initialize() {
  // Set even if the resource is missing, so that lookups then find an empty table and don't warn
  // about a skipped start-up.
  s_metaDataTable->emplace();
  std::string json;
  if (!engine::ReadResource("LevelData/LevelMetaData.txt", json))
    return LogIt::Warn("Couldn't find LevelMetaData from disk.");
  InitializeFrom(json);
}

void LevelMetaDatabase::InitializeFrom(std::string_view json) {
  auto& table = s_metaDataTable->emplace();
  auto& list = s_metaDataList->emplace();
  if (json.empty()) return LogIt::Warn("LevelMetaData file is null or empty.");
  try {
    list = engine::FromJson<std::vector<LevelMetaData>>(engine::Json::Parse(json));
  } catch (const std::exception&) {
    return LogIt::Warn("Couln't parse LevelMetaData file.");
  }
  // Stable, so entries with the same index keep their file order and the first wins in the table.
  // With {3, true} before {3, false}, the list holds both and level 3 is a mission.
  std::stable_sort(list.begin(), list.end(), [](const LevelMetaData& a, const LevelMetaData& b) {
    return a.levelIndex < b.levelIndex;
  });
  for (const LevelMetaData& level : list)
    if (!table.emplace(level.levelIndex, level).second)
      LogIt::Warn("Found duplicate level index " + std::to_string(level.levelIndex) +
                  " when parsing LevelMetaData.");
}

bool LevelMetaDatabase::IsMissionLevel(int levelIndex) {
  const auto& table = *s_metaDataTable;
  if (!table) {
    LogIt::Warn("Accessing LevelMetaDatabase before it was initialized.");
    return false;
  }
  const auto level = table->find(levelIndex);
  return levelIndex < 1 || (level != table->end() && level->second.isMissionLevel);
}

const std::vector<LevelMetaData>* LevelMetaDatabase::GetAllLevelMetaData() {
  return *s_metaDataList ? &**s_metaDataList : nullptr;
}

}  // namespace game
