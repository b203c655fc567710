#pragma once

#include <string>
#include <vector>

#include "content/tables/ContentTable.h"
#include "progression/quests/QuestData.h"

namespace game {

// The quests that can be given: those that come with the game, until a download replaces them. A copy that
// can't be used, such as one with an id twice in a cohort, changes nothing.
class QuestDatabase : public engine::Trackable {
 public:
  static constexpr const char* jsonFileName = "QuestDatabaseV2.json";

  using Rows = std::vector<QuestData>;

  QuestDatabase();
  void Load(DownloadManager* downloads);
  void UpdateData(Rows rows) { m_questDataList.UpdateData(std::move(rows)); }
  // Another one with each change; null before the first.
  const std::shared_ptr<const Rows>& AllRows() const { return m_questDataList.Get(); }

  // In the table's order; they hold until it changes. An empty cohort has none.
  std::vector<const QuestData*> GetTable(const std::string& cohort) const;
  const QuestData* GetQuestData(const std::string& id, const std::string& cohort) const;

  // In the enciphered form in which the table is served.
  bool LoadFromJsonFile(const std::string& path) { return m_questDataList.LoadFromJsonFile(path); }
  bool LoadFromJsonString(std::string_view text) { return m_questDataList.LoadFromJsonString(text); }
  // Adds the ending.
  bool SaveToJson(const std::string& fileName) const { return m_questDataList.SaveToJson(fileName); }

 private:
  ContentTable<Rows> m_questDataList;
};

}  // namespace game
