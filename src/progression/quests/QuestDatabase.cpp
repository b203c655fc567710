/*
 * Holds the quest table and answers lookups by cohort and id. Parse is handed to the ContentTable
 * as its reader and rejects a faulty table by throwing. The lookups hand out pointers into the
 * current rows, so a caller must copy what it needs beyond the next table change.
 */
#include "progression/quests/QuestDatabase.h"

#include <set>

#include "engine/base/Log.h"
#include "engine/data/DataError.h"
#include "foundation/downloads/DownloadManager.h"

namespace game {
namespace {

// One bad row rejects the whole text. Uniqueness is by cohort and id together: the same id may
// stand in two cohorts, but not twice in one.
QuestDatabase::Rows Parse(std::string_view text, ContentFile::Origin origin) {
  auto rows = ContentTable<QuestDatabase::Rows>::ParseJson(text, origin);
  std::set<std::pair<std::string, std::string>> known;
  for (const QuestData& row : rows) {
    // A row without a cohort isn't checked and stays in the rows, but GetTable never yields it.
    if (row.cohort.empty()) continue;
    if (row.id.empty()) throw engine::DataError("a quest has no id");
    // With a goal of 0, a quest would be complete at progress 0 before the player did anything.
    if (row.goalAmount < 1) throw engine::DataError("the quest " + row.id + " has no goal");
    if (!known.emplace(row.cohort, row.id).second)
      throw engine::DataError("the quest " + row.id + " stands twice in " + row.cohort);
  }
  return rows;
}

}  // namespace

QuestDatabase::QuestDatabase()
    : m_questDataList({.fileName = jsonFileName, .builtIn = "QuestDatabase.json"}, Parse) {}

void QuestDatabase::Load(DownloadManager* downloads) {
  // Added before Load, so that a check made during loading is heard too. An unusable table is
  // logged only if the download is there and up to date.
  m_questDataList.CheckedEvent.Add(this, [downloads](bool isUsable) {
    if (!isUsable && downloads->IsDownloadedAndUpToDate(jsonFileName))
      engine::Log::Error("Error loading Quest from CDN, using built-in Database");
  });
  m_questDataList.Load(downloads);
}

std::vector<const QuestData*> QuestDatabase::GetTable(const std::string& cohort) const {
  std::vector<const QuestData*> rows;
  // Before the first data AllRows is null, so the table has to be tested before the loop
  // dereferences it.
  if (cohort.empty() || !m_questDataList) return rows;
  for (const QuestData& row : *AllRows())
    if (row.cohort == cohort) rows.push_back(&row);
  return rows;
}

const QuestData* QuestDatabase::GetQuestData(const std::string& id, const std::string& cohort) const {
  for (const QuestData* row : GetTable(cohort))
    if (row->id == id) return row;
  return nullptr;
}

}  // namespace game
