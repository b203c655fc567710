/*
 * Builds a new database from a damaged one by running its stored CREATE statements and copying its
 * rows. Each table is read once from either end, so that rows on both sides of a damaged place are
 * reached. All writing is one transaction, so a failed write leaves none of it.
 */
#include "online/server/DatabaseSalvage.h"

#include <sqlite3.h>

#include "engine/data/Format.h"
#include "online/server/DatabaseFile.h"

namespace online {
namespace {

using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

Statement Prepare(sqlite3* file, const std::string& sql) {
  sqlite3_stmt* made = nullptr;
  const int result = sqlite3_prepare_v2(file, sql.c_str(), -1, &made, nullptr);
  if (result != SQLITE_OK) throw ErrorOf(file, result);
  return {made, sqlite3_finalize};
}

// Up to the end or the first damage. A row that is there already is left out.
int Copy(sqlite3* from, sqlite3* to, const std::string& table) {
  const Statement rows = Prepare(from, "SELECT * FROM " + table);
  std::string places = "?";
  for (int column = 1; column < sqlite3_column_count(rows.get()); ++column) places += ", ?";
  const Statement insert =
      Prepare(to, engine::Format("INSERT OR IGNORE INTO {0} VALUES ({1})", table, places));
  int copied = 0;
  // Damage ends the loop just as the last row does; only a failure to write throws.
  while (sqlite3_step(rows.get()) == SQLITE_ROW) {
    for (int column = 0; column < sqlite3_column_count(rows.get()); ++column)
      sqlite3_bind_value(insert.get(), 1 + column, sqlite3_column_value(rows.get(), column));
    if (const int result = sqlite3_step(insert.get()); result != SQLITE_DONE) throw ErrorOf(to, result);
    copied += sqlite3_changes(to);
    sqlite3_reset(insert.get());
  }
  return copied;
}

}  // namespace

int SalvageDatabase(const std::string& damaged, const std::string& rescued) {
  DatabaseFile from(damaged), to(rescued);
  from.LeaveAsItIs();
  int copied = 0;
  to.Atomically([&] {
    // Triggers come last, or they would fire on the rows being copied. Entries without sql are
    // left out, as the library makes such indexes itself along with the table.
    for (const Row& part :
         from.Run("SELECT type, name, sql FROM sqlite_schema "
                  "WHERE sql > '' AND name NOT LIKE 'sqlite_%' ORDER BY type = 'trigger', rowid")) {
      sqlite3_exec(to.Handle(), part.Text(2).c_str(), nullptr, nullptr, nullptr);
      if (part.Text(0) != "table") continue;
      for (const Sql& end :
           {Sql("PRAGMA reverse_unordered_selects = OFF"), Sql("PRAGMA reverse_unordered_selects = ON")}) {
        // If rows 41 to 60 of 100 cannot be read, the first pass brings 1 to 40 and the second 100
        // down to 61.
        from.RunScript(end);
        copied += Copy(from.Handle(), to.Handle(), part.Text(1));
      }
    }
  });
  return copied;
}

}  // namespace online
