#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <variant>
#include <vector>

#include "engine/data/Bytes.h"

namespace online {

// The database cannot do what it was asked, and the transaction has changed nothing.
class DatabaseError : public std::runtime_error {
 public:
  enum class Kind { Full, Unreadable, Other };

  DatabaseError(Kind kind, const std::string& message) : std::runtime_error(message), kind(kind) {}

  Kind kind;
};

// SQL that stands in the source. Nothing that came from outside can become one: that is bound to a "?".
struct Sql {
  consteval Sql(const char* text) : text(text) {}
  const char* text;
};

// What is bound to a "?", for the length of the call.
struct SqlValue {
  SqlValue(std::nullptr_t = nullptr) {}
  SqlValue(std::integral auto number) : value(static_cast<std::int64_t>(number)) {}
  SqlValue(double number) : value(number) {}
  SqlValue(const char* text) : value(std::string_view(text)) {}
  SqlValue(std::string_view text) : value(text) {}
  SqlValue(const std::string& text) : value(std::string_view(text)) {}
  SqlValue(const engine::Bytes& bytes) : value(engine::ByteView(bytes)) {}
  template <class T>
  SqlValue(const std::optional<T>& maybe) : SqlValue(maybe ? SqlValue(*maybe) : SqlValue()) {}

  std::variant<std::monostate, std::int64_t, double, std::string_view, engine::ByteView> value;
};

// One row of a result, by columns from 0. NULL, and a value of another kind, read as 0 or empty.
class Row {
 public:
  using Column = std::variant<std::monostate, std::int64_t, double, std::string>;

  explicit Row(std::vector<Column> columns) : columns_(std::move(columns)) {}

  bool IsNull(std::size_t column) const { return columns_.at(column).index() == 0; }
  std::int64_t Int(std::size_t column) const;
  double Double(std::size_t column) const;
  const std::string& Text(std::size_t column) const;

 private:
  std::vector<Column> columns_;
};

class DatabaseFile;

// The only way to read and write. Each statement is prepared once.
//   if (auto row = db.One("SELECT name FROM players WHERE id = ?", id)) name = row->Text(0);
class Transaction {
 public:
  // How many rows it has changed.
  int Run(Sql sql, const auto&... values) { return Change(sql, {SqlValue(values)...}); }
  std::vector<Row> All(Sql sql, const auto&... values) { return Read(sql, {SqlValue(values)...}, SIZE_MAX); }
  std::optional<Row> One(Sql sql, const auto&... values) {
    std::vector<Row> rows = Read(sql, {SqlValue(values)...}, 1);
    return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
  }
  // Of the row that was inserted last.
  std::int64_t LastRowId() const;

 private:
  friend class Database;
  explicit Transaction(DatabaseFile& file) : file_(file) {}

  int Change(Sql sql, std::initializer_list<SqlValue> values);
  std::vector<Row> Read(Sql sql, std::initializer_list<SqlValue> values, std::size_t limit);

  DatabaseFile& file_;
};

// The tables of one topic, as the steps that lead to them; a step may hold several statements. A step that
// has been released never changes: the next one goes at the end.
struct Schema {
  std::string name;
  std::vector<Sql> steps;
};

// All that a server keeps, in one SQLite file that is opened on first use, with a copy beside it
// ("<path>.copy") that is renewed each day. A file that is damaged, or has other tables than this version
// knows, is set aside as "<path>.broken-<n>" and its copy takes its place, or else a new file. On any thread.
class Database {
 public:
  explicit Database(std::string path);
  ~Database();

  // The steps that the file lacks are run before the next transaction.
  void Define(Schema schema);

  // Runs the work, with no other at the same time. When it throws, nothing was written. Never from within
  // another.
  void Transact(const std::function<void(Transaction&)>& work);

 private:
  void Prepare();
  void Open();
  void Upgrade(const Schema& schema);
  void SetAside(const std::string& reason);
  void RenewCopy();

  const std::string path_;
  const std::string copy_ = path_ + ".copy";
  std::mutex lock_;
  std::unique_ptr<DatabaseFile> file_;
  std::vector<Schema> schemas_;
  std::size_t upgraded_ = 0;
  std::filesystem::file_time_type lastCopy_;
  // Found by whoever makes the copy.
  std::atomic<bool> isDamaged_ = false;
  std::jthread copying_;
};

}  // namespace online
