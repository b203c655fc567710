#pragma once

#include <atomic>
#include <condition_variable>
#include <unordered_map>

#include "online/server/Database.h"

struct sqlite3;
struct sqlite3_stmt;

namespace online {

DatabaseError ErrorOf(sqlite3* file, int result);

// An open SQLite file with its prepared statements; what a Database is made of. All throws DatabaseError.
class DatabaseFile {
 public:
  explicit DatabaseFile(const std::string& path);
  ~DatabaseFile();

  // Several statements without values, not kept.
  void RunScript(Sql sql);
  std::vector<Row> Run(Sql sql, std::initializer_list<SqlValue> values = {}, std::size_t limit = SIZE_MAX);
  // All of the work or none. True when it has changed rows.
  bool Atomically(const std::function<void()>& work);
  int Changes() const;
  std::int64_t LastRowId() const;
  sqlite3* Handle() const { return handle_.get(); }
  // Closing then writes nothing more into the file.
  void LeaveAsItIs();

  // Waits until what is committed by now is on the disk. Other threads may work with the file meanwhile;
  // those who wait together share one flush.
  void Flush();
  // Moves a log that has grown long into the file. The library would do it within a commit, while everybody
  // waits; this holds the lock of the others only for the last few pages. It throws nothing.
  void ShortenLog(std::mutex& others);

 private:
  void Check(int result) const;
  sqlite3_stmt* Prepared(Sql sql);
  void CopyLog();

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> handle_;
  std::unordered_map<const char*, sqlite3_stmt*> statements_;

  std::string path_;
  bool isLeft_ = false;
  std::atomic<int> logPages_ = 0;
  std::mutex shortening_;

  std::mutex flushLock_;
  std::condition_variable flushEnded_;
  std::uint64_t asked_ = 0, flushed_ = 0;
  bool isFlushing_ = false;
};

}  // namespace online
