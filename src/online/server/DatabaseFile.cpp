/*
 * Wraps one SQLite connection and turns the library's result codes into DatabaseError. Run takes a
 * kept statement from Prepared, binds the values through Binder, and copies the rows out before it
 * resets the statement; Atomically puts BEGIN and COMMIT around such calls. The library's mutexes
 * are off, so only one thread may use the connection at a time.
 */
#include "online/server/DatabaseFile.h"

#include <sqlite3.h>

#include <cerrno>

namespace online {
namespace {

// Two games that were started with the same save take turns.
constexpr int kBusyMilliseconds = 5000;

// A full quota can come as an I/O error, which only the system's error number tells from a failing
// disk.
DatabaseError::Kind KindOf(int result, int systemError) {
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) return DatabaseError::Kind::Unreadable;
  bool isFull =
      result == SQLITE_FULL || (result == SQLITE_IOERR && (systemError == ENOSPC || systemError == EDQUOT));
  return isFull ? DatabaseError::Kind::Full : DatabaseError::Kind::Other;
}

// An empty text or blob without an address would be bound as NULL.
struct Binder {
  int operator()(std::monostate) const { return sqlite3_bind_null(statement, place); }
  int operator()(std::int64_t number) const { return sqlite3_bind_int64(statement, place, number); }
  int operator()(double number) const { return sqlite3_bind_double(statement, place, number); }
  int operator()(std::string_view text) const {
    // SQLITE_STATIC makes the library keep the address without a copy. That holds because Run
    // stops stepping before the caller's values go, and binds each place anew next time.
    return sqlite3_bind_text64(statement, place, text.empty() ? "" : text.data(), text.size(), SQLITE_STATIC,
                               SQLITE_UTF8);
  }
  int operator()(engine::ByteView bytes) const {
    return bytes.size() == 0
               ? sqlite3_bind_zeroblob(statement, place, 0)
               : sqlite3_bind_blob64(statement, place, bytes.data(), bytes.size(), SQLITE_STATIC);
  }

  sqlite3_stmt* statement;
  int place;
};

Row::Column ReadColumn(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL:
      return {};
    case SQLITE_INTEGER:
      return std::int64_t{sqlite3_column_int64(statement, column)};
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, column);
    default:
      auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
      return std::string(bytes, bytes + sqlite3_column_bytes(statement, column));
  }
}

Row ReadRow(sqlite3_stmt* statement) {
  std::vector<Row::Column> columns;
  for (int column = 0; column < sqlite3_column_count(statement); ++column)
    columns.push_back(ReadColumn(statement, column));
  return Row(std::move(columns));
}

}  // namespace

DatabaseFile::DatabaseFile(const std::string& path) : handle_(nullptr, sqlite3_close) {
  sqlite3* opened = nullptr;
  int result = sqlite3_open_v2(path.c_str(), &opened,
                               SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
  // Even a failed opening usually gives a handle, which holds the message for Check and must be
  // closed.
  handle_.reset(opened);
  Check(result);
  sqlite3_busy_timeout(opened, kBusyMilliseconds);
  // It knows how players sign in on other servers, too.
  std::error_code none;
  std::filesystem::permissions(path, std::filesystem::perms::others_all,
                               std::filesystem::perm_options::remove, none);
}

DatabaseFile::~DatabaseFile() {
  // This comes before handle_ is closed, as sqlite3_close refuses while statements are left.
  for (auto [sql, statement] : statements_) sqlite3_finalize(statement);
}

void DatabaseFile::Check(int result) const {
  if (result == SQLITE_OK || result == SQLITE_DONE) return;
  throw DatabaseError(KindOf(result, sqlite3_system_errno(handle_.get())), sqlite3_errmsg(handle_.get()));
}

void DatabaseFile::RunScript(Sql sql) {
  Check(sqlite3_exec(handle_.get(), sql.text, nullptr, nullptr, nullptr));
}

sqlite3_stmt* DatabaseFile::Prepared(Sql sql) {
  // The key is the address of the text, not its content. That works because Sql is made at compile
  // time from text that stays where it is.
  sqlite3_stmt*& statement = statements_[sql.text];
  if (!statement)
    Check(sqlite3_prepare_v3(handle_.get(), sql.text, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
  return statement;
}

std::vector<Row> DatabaseFile::Run(Sql sql, std::initializer_list<SqlValue> values, std::size_t limit) {
  sqlite3_stmt* statement = Prepared(sql);
  if (sqlite3_bind_parameter_count(statement) != std::ssize(values))
    throw DatabaseError(DatabaseError::Kind::Other, std::string("The values do not fit ") + sql.text);
  // Resets on every way out: a statement left halfway would keep its read open and refuse new
  // values.
  std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> inUse(statement, sqlite3_reset);
  int place = 0;
  for (const SqlValue& value : values) Check(std::visit(Binder{statement, ++place}, value.value));

  std::vector<Row> rows;
  int result = SQLITE_OK;
  while (rows.size() < limit && (result = sqlite3_step(statement)) == SQLITE_ROW)
    rows.push_back(ReadRow(statement));
  // At the limit the last result is still SQLITE_ROW, which Check would take for an error. With a
  // limit of 1 and a row found, the loop ends after one step and the reset's result is checked
  // instead.
  Check(result == SQLITE_ROW ? sqlite3_reset(statement) : result);
  return rows;
}

void DatabaseFile::Atomically(const std::function<void()>& work) {
  // IMMEDIATE takes the write lock now, so the wait for another writer comes before the work and
  // not in its middle. If it fails, there is nothing to roll back.
  Run("BEGIN IMMEDIATE");
  try {
    work();
    Run("COMMIT");
  } catch (...) {
    // After some errors the library has rolled back by itself, and refuses this.
    sqlite3_exec(handle_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
    throw;
  }
}

int DatabaseFile::Changes() const {
  return sqlite3_changes(handle_.get());
}

std::int64_t DatabaseFile::LastRowId() const {
  return sqlite3_last_insert_rowid(handle_.get());
}

void DatabaseFile::CopyTo(DatabaseFile& other) const {
  sqlite3_backup* copy = sqlite3_backup_init(other.handle_.get(), "main", handle_.get(), "main");
  // -1 copies all pages in one step. Errors are kept with the target's handle, so the target
  // checks the result.
  const int result = copy ? sqlite3_backup_step(copy, -1) : SQLITE_ERROR;
  sqlite3_backup_finish(copy);
  other.Check(result);
}

}  // namespace online
