#pragma once

#include <memory>

#include "engine/base/AcrossRuns.h"
#include "engine/base/Fields.h"
#include "foundation/downloads/ContentFile.h"

namespace game {

namespace detail {
// Throws engine::DataError for a text of which any part can't be read. A downloaded one may have members that
// this version of the game doesn't know.
void ReadJsonTable(std::string_view text, ContentFile::Origin origin, void* table,
                   const engine::FieldOps& ops);
}  // namespace detail

// A table that the content server can replace as a whole; a manager holds one for the whole run:
//
//   ContentTable<std::vector<QuestData>> quests_{{.fileName = "Quests.json", .builtIn = "Quests.json"}};
//   quests_.LoadedEvent.Add(this, &QuestManager::OnNewQuests);
//   quests_.Load(downloadManager);
//
// T is whatever Fields can read as JSON, or any type with a parser. A copy that can't be read leaves the
// table as it was.
template <class T>
class ContentTable : public ContentFile {
 public:
  // Throws for a text that it can't use.
  using Parser = T (*)(std::string_view text, Origin origin);

  explicit ContentTable(ContentSource source, Parser parse = ParseJson)
      : ContentFile(std::move(source), [this, parse](std::string_view text, Origin origin) {
          UpdateData(parse(text, origin));
        }) {}

  // Null until a copy has been read. Who keeps rows beyond the frame keeps this with them: a download may
  // come.
  const std::shared_ptr<const T>& Get() const { return table_; }
  const T* operator->() const { return table_.get(); }
  explicit operator bool() const { return table_ != nullptr; }
  // To rows from elsewhere, such as a template or a test.
  void UpdateData(T table) { table_ = std::make_shared<const T>(std::move(table)); }

  // The copy that is served, for tools. Saving adds the ending.
  bool LoadFromJsonFile(const std::string& path) { return LoadFromFile(path); }
  bool LoadFromJsonString(std::string_view served) { return LoadFromString(served); }
  bool SaveToJson(const std::string& filename) const {
    return table_ && WriteServed(filename + ".json", engine::ToJson(*table_).Write());
  }

  // What T reads of the text must not depend on the clock or the zone: a parser does that with the result.
  static T ParseJson(std::string_view text, Origin origin) {
    const std::string key = (origin == Origin::BuiltIn ? "built-in " : "downloaded ") + std::string(text);
    return engine::AcrossRuns::Copy<T>(key, [&] {
      T table{};
      detail::ReadJsonTable(text, origin, &table, engine::FieldOpsOf<T>());
      return table;
    });
  }

 private:
  std::shared_ptr<const T> table_;
};

}  // namespace game
