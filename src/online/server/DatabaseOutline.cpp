/*
 * Keeps a database's table list and schema versions as JSON, and writes them back into a damaged
 * copy. Keep reads both lists from the open file. RestoreTables takes a path, since it overwrites
 * the first page before it opens the file. RestoreVersions takes an open file that must already
 * have the schemas table, so a lost table list has to be restored first.
 */
#include "online/server/DatabaseOutline.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/machine/Files.h"
#include "online/server/DatabaseFile.h"

namespace online::outline {

using engine::Files;
using engine::Json;

namespace {

constexpr const char *kTables = "tables", *kVersions = "versions";

std::string PlaceOf(const std::string& path) {
  return path + ".outline";
}

Json ToList(const std::vector<Row>& rows, const std::vector<const char*>& names) {
  Json list = Json::MakeArray();
  for (const Row& row : rows) {
    Json entry = Json::MakeObject();
    // Row::Text is empty for a number, so rootpage and version are stored as integers. NULL gets
    // no entry, and RestoreTables turns a missing sql into NULL again.
    for (std::size_t column = 0; column < names.size(); ++column)
      if (const std::string& text = row.Text(column); !text.empty())
        entry.Set(names[column], text);
      else if (!row.IsNull(column))
        entry.Set(names[column], row.Int(column));
    list.Add(std::move(entry));
  }
  return list;
}

// A missing outline is read as an empty object, and one that does not parse gives an empty value
// instead of an error.
Json Read(const std::string& path, const char* list) try {
  return Json::Parse(Files::ReadText(PlaceOf(path)).value_or("{}"))[list];
} catch (const engine::JsonError&) {
  return {};
}

// Makes the first page that of a database without tables. What the other pages hold stays.
void ClearList(const std::string& copy, std::uintmax_t pages) {
  const std::string empty = copy + "-empty";
  // A new file stays empty until something is written, and setting user_version writes its first
  // page. The connection closes with this statement, before the file is read.
  DatabaseFile(empty).RunScript("PRAGMA user_version = 1");
  std::string page = Files::ReadText(empty).value_or("");
  Files::Delete(empty);
  // Without the number of pages, the file's size counts.
  constexpr std::size_t kCount = 28;
  page.replace(kCount, 4, 4, '\0');
  std::error_code error;
  // Pages count from 1, so a last root of 12 needs 12 pages, which is 49152 bytes at 4096 each.
  // The copy's pages must be as large as a new file's.
  if (std::filesystem::file_size(copy, error) < pages * page.size())
    std::filesystem::resize_file(copy, pages * page.size(), error);
  std::fstream(copy, std::ios::in | std::ios::out | std::ios::binary).write(page.data(), std::ssize(page));
}

}  // namespace

void Keep(DatabaseFile& file, const std::string& path) {
  const Json now = Json::MakeObject(
      {{kTables, ToList(file.Run("SELECT type, name, tbl_name, rootpage, sql FROM sqlite_schema "
                                 "ORDER BY rowid"),
                        {"type", "name", "table", "page", "sql"})},
       {kVersions, ToList(file.Run("SELECT name, version FROM schemas"), {"name", "version"})}});
  const std::string text = now.Write(), place = PlaceOf(path);
  if (Files::ReadText(place) != text && !Files::Write(place, text))
    engine::Log::Warning("The server's database has no outline, which damage to it may need");
}

void RestoreTables(const std::string& copy, const std::string& path) {
  const Json tables = Read(path, kTables);
  if (tables.Size() == 0) return;
  // Where the file was cut off before the beginning of a table, the library would refuse them all.
  std::int64_t last = 0;
  for (const Json& table : tables.Elements()) last = std::max(last, table["page"].AsInt());
  ClearList(copy, static_cast<std::uintmax_t>(last));
  DatabaseFile file(copy);
  // Without this the library refuses to insert into sqlite_schema.
  file.RunScript("PRAGMA writable_schema = ON");
  file.Atomically([&] {
    for (const Json& table : tables.Elements())
      file.Run("INSERT INTO sqlite_schema VALUES (?, ?, ?, ?, ?)",
               {table["type"].AsText(), table["name"].AsText(), table["table"].AsText(),
                table["page"].AsInt(), table.Has("sql") ? SqlValue(table["sql"].AsText()) : SqlValue()});
  });
}

void RestoreVersions(DatabaseFile& copy, const std::string& path) {
  const Json versions = Read(path, kVersions);
  // A version that the copy still has wins over the outline's.
  for (const Json& schema : versions.Elements())
    copy.Run("INSERT OR IGNORE INTO schemas VALUES (?, ?)",
             {schema["name"].AsText(), schema["version"].AsInt()});
}

}  // namespace online::outline
