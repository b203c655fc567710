#pragma once

#include <unordered_map>

#include "online/server/Database.h"

struct sqlite3;
struct sqlite3_stmt;

namespace online {

// An open SQLite file with its prepared statements; what a Database is made of. All throws DatabaseError.
class DatabaseFile {
 public:
  explicit DatabaseFile(const std::string& path);
  ~DatabaseFile();

  // Several statements without values, not kept.
  void RunScript(Sql sql);
  std::vector<Row> Run(Sql sql, std::initializer_list<SqlValue> values = {}, std::size_t limit = SIZE_MAX);
  // All of the work or none.
  void Atomically(const std::function<void()>& work);
  int Changes() const;
  std::int64_t LastRowId() const;
  // All that is in it when this begins, while others go on writing.
  void CopyTo(DatabaseFile& other) const;

 private:
  void Check(int result) const;
  sqlite3_stmt* Prepared(Sql sql);

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> handle_;
  std::unordered_map<const char*, sqlite3_stmt*> statements_;
};

}  // namespace online
