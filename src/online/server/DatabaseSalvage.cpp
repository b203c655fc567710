#include "online/server/DatabaseSalvage.h"

#include <sqlite3.h>

#include <bit>
#include <deque>
#include <filesystem>
#include <map>
#include <numeric>

#include "engine/machine/Files.h"
#include "engine/machine/Format.h"
#include "online/server/DatabaseFile.h"
#include "online/server/DatabaseOutline.h"
#include "online/server/DatabasePages.h"

namespace online {
namespace {

using engine::Format;

// What a table is sorted by.
using Value = std::variant<std::int64_t, std::string>;
using Key = std::vector<Value>;
using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

// How many are searched in each table; a damaged page uses up some.
constexpr int kMostGaps = 4000;

Statement Prepare(sqlite3* file, const std::string& sql) {
  sqlite3_stmt* made = nullptr;
  const int result = sqlite3_prepare_v2(file, sql.c_str(), -1, &made, nullptr);
  if (result != SQLITE_OK) throw ErrorOf(file, result);
  return {made, sqlite3_finalize};
}

Value ReadValue(sqlite3_stmt* row, int column) {
  if (sqlite3_column_type(row, column) == SQLITE_INTEGER)
    return std::int64_t{sqlite3_column_int64(row, column)};
  auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
  return text ? std::string(text, sqlite3_column_bytes(row, column)) : std::string();
}

Key ReadKey(sqlite3_stmt* row, int size) {
  Key key;
  for (int column = 0; column < size; ++column) key.push_back(ReadValue(row, column));
  return key;
}

void Bind(sqlite3_stmt* statement, int place, const Key& key) {
  for (const Value& value : key)
    if (auto* number = std::get_if<std::int64_t>(&value)) {
      sqlite3_bind_int64(statement, place++, *number);
    } else {
      const auto& text = std::get<std::string>(value);
      sqlite3_bind_text64(statement, place++, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
}

std::vector<std::string> ReadTexts(sqlite3* file, const std::string& sql) {
  std::vector<std::string> texts;
  const Statement rows = Prepare(file, sql);
  int result = SQLITE_OK;
  while ((result = sqlite3_step(rows.get())) == SQLITE_ROW)
    texts.push_back(reinterpret_cast<const char*>(sqlite3_column_text(rows.get(), 0)));
  if (result != SQLITE_DONE) throw ErrorOf(file, result);
  return texts;
}

std::string Joined(const std::vector<std::string>& words, const char* after = "") {
  std::string all;
  for (const std::string& word : words) all += (all.empty() ? "" : ", ") + word + after;
  return all;
}

std::string Places(std::size_t count) {
  return Joined(std::vector<std::string>(count, "?"));
}

// Before or after all that a column can hold whose values are like this one. No table is sorted by negative
// numbers.
Value EndOf(const Value& like, bool isLast) {
  if (like.index() == 0) return isLast ? std::numeric_limits<std::int64_t>::max() : std::int64_t{0};
  return isLast ? "\xFF" : "";
}

std::int64_t Between(std::int64_t low, std::int64_t high) {
  // Rows are counted from 1, so most of a wide range is empty.
  if (high / 4 > low)
    return std::int64_t{1} << (std::bit_width<std::uint64_t>(low) + std::bit_width<std::uint64_t>(high)) / 2;
  return std::midpoint(low, high);
}

std::string Between(const std::string& low, const std::string& high) {
  auto at = [](const std::string& text, std::size_t place) {
    return place < text.size() ? static_cast<unsigned char>(text[place]) : 0;
  };
  std::size_t same = 0;
  while (same < low.size() && at(low, same) == at(high, same)) ++same;
  const int first = at(low, same), last = at(high, same);
  std::string middle = low.substr(0, same) + static_cast<char>((first + last) / 2);
  if (last - first < 2) middle += static_cast<char>((at(low, same + 1) + 256) / 2);
  return middle;
}

Value Between(const Value& low, const Value& high) {
  if (low.index() == 0) return Between(std::get<0>(low), std::get<0>(high));
  return Between(std::get<1>(low), std::get<1>(high));
}

// Rows that could not be read so far. The first key may be of a row, the last is not.
struct Gap {
  // Empty when nothing can be between.
  Key Middle() const {
    Key middle;
    bool isBelow = false, isFound = false;
    for (std::size_t column = 0; column < low.size(); ++column) {
      const Value &first = low[column], last = isBelow ? EndOf(first, true) : high[column];
      if (first.index() != last.index()) return {};
      const Value between = Between(first, last);
      const bool isBetween = !isFound && first < between && between < last;
      middle.push_back(isFound ? EndOf(first, false) : isBetween ? between : first);
      isFound |= isBetween;
      isBelow |= first != last;
    }
    return isFound ? middle : Key();
  }

  Key low, high;
};

// Copies what can be read of one table. It reads from both ends up to the damage, then from the middle of the
// gap that is left, and so on with the smaller gaps.
class TableCopy {
 public:
  TableCopy(sqlite3* damaged, sqlite3* rescued, const std::string& table) : rescued_(rescued) {
    const std::string columnsOf = Format("FROM pragma_table_info('{0}') ", table);
    std::vector<std::string> columns = ReadTexts(rescued, "SELECT name " + columnsOf);
    std::vector<std::string> keys =
        ReadTexts(rescued, "SELECT name " + columnsOf + "WHERE pk > 0 ORDER BY pk");
    std::vector<std::string> kinds =
        ReadTexts(rescued, "SELECT type " + columnsOf + "WHERE pk > 0 ORDER BY pk");
    const bool hasRowId =
        !ReadTexts(rescued, Format("SELECT 1 FROM pragma_table_list WHERE name = '{0}' AND wr = 0", table))
             .empty();
    if (hasRowId) {
      columns.insert(columns.begin(), "rowid");
      keys = {"rowid"};
      kinds = {"INTEGER"};
    }
    Gap all;
    for (const std::string& kind : kinds) {
      const Value like = kind == "INTEGER" ? Value(std::int64_t{0}) : Value("");
      all.low.push_back(EndOf(like, false));
      all.high.push_back(EndOf(like, true));
    }
    gaps_.push_back(std::move(all));

    const std::string places = Places(keys.size()),
                      select =
                          Format("SELECT {0}, {1} FROM {2} WHERE ({0}) >= ({3}) AND ({0}) < ({3}) ORDER BY ",
                                 Joined(keys), Joined(columns), table, places);
    up_ = Prepare(damaged, select + Joined(keys));
    down_ = Prepare(damaged, select + Joined(keys, " DESC"));
    selectAll_ = Format("SELECT {0}, {1} FROM {2} INDEXED BY ", Joined(keys), Joined(columns), table);
    keySize_ = static_cast<int>(keys.size());
    insert_ = Prepare(rescued, Format("INSERT INTO {0} ({1}) VALUES ({2})", table, Joined(columns),
                                      Places(columns.size())));
  }

  // An index that has all columns is a second copy of the table.
  void ReadAgain(sqlite3* damaged, const std::string& index) {
    const Statement rows = Prepare(damaged, selectAll_ + index);
    while (sqlite3_step(rows.get()) == SQLITE_ROW) Insert(rows.get(), keySize_);
  }

  // Answers how many rows have arrived.
  int Run() {
    for (int count = 0; !gaps_.empty() && count < kMostGaps; ++count) {
      Gap gap = std::move(gaps_.front());
      gaps_.pop_front();
      if (Read(up_.get(), gap, gap.low) || Read(down_.get(), gap, gap.high)) continue;
      const Key middle = gap.Middle();
      if (middle.empty()) continue;
      gaps_.push_back({gap.low, middle});
      gaps_.push_back({middle, gap.high});
    }
    return copied_;
  }

 private:
  // Moves one end of the gap as far as it gets. True when nothing is left of the gap.
  bool Read(sqlite3_stmt* rows, const Gap& gap, Key& end) {
    const int size = static_cast<int>(gap.low.size());
    Bind(rows, 1, gap.low);
    Bind(rows, 1 + size, gap.high);
    int result = SQLITE_OK;
    while ((result = sqlite3_step(rows)) == SQLITE_ROW) {
      end = ReadKey(rows, size);
      Insert(rows, size);
    }
    sqlite3_reset(rows);
    return result == SQLITE_DONE;
  }

  void Insert(sqlite3_stmt* row, int from) {
    sqlite3_stmt* insert = insert_.get();
    for (int column = from; column < sqlite3_column_count(row); ++column)
      sqlite3_bind_value(insert, 1 + column - from, sqlite3_column_value(row, column));
    const int result = sqlite3_step(insert);
    if (result == SQLITE_DONE) copied_ += sqlite3_changes(rescued_);
    sqlite3_reset(insert);
    // A row that has arrived before, or whose owner is lost, or nonsense.
    if (result != SQLITE_DONE && result != SQLITE_CONSTRAINT) throw ErrorOf(rescued_, result);
  }

  sqlite3* rescued_;
  std::string selectAll_;
  int keySize_ = 0, copied_ = 0;
  Statement up_{nullptr, sqlite3_finalize}, down_{nullptr, sqlite3_finalize},
      insert_{nullptr, sqlite3_finalize};
  std::deque<Gap> gaps_;
};

void Execute(sqlite3* file, const std::string& sql) {
  const int result = sqlite3_exec(file, sql.c_str(), nullptr, nullptr, nullptr);
  if (result != SQLITE_OK) throw ErrorOf(file, result);
}

// A copy of the damaged file, in which the ways to the rows are mended.
class MendedCopy {
 public:
  MendedCopy(const std::string& damaged, const std::string& path) : files_{path} {
    files_.Remove();
    for (const char* part : {"", "-wal"}) Copy(damaged + part, path + part);
    try {
      Open();
    } catch (const DatabaseError& error) {
      if (error.kind != DatabaseError::Kind::Damaged) throw;
      file_.reset();
      outline::RestoreTables(path, damaged);
      Open();
    }
  }

  const std::string& Path() const { return files_.path; }
  DatabaseFile& File() { return *file_; }
  sqlite3* Handle() const { return file_->Handle(); }

  // Makes the table begin with that page.
  void Begin(const std::string& table, std::uint32_t page) {
    Execute(Handle(),
            Format("PRAGMA writable_schema = ON; UPDATE sqlite_schema SET rootpage = {0} WHERE name = "
                   "'{1}'; PRAGMA writable_schema = RESET",
                   page, table));
  }

 private:
  struct TemporaryFiles {
    ~TemporaryFiles() { Remove(); }
    void Remove() const {
      for (const char* part : {"", "-wal", "-shm", "-journal"}) engine::Files::Delete(path + part);
    }
    std::string path;
  };

  static void Copy(const std::string& from, const std::string& to) {
    std::error_code error;
    if (engine::Files::Exists(from)) std::filesystem::copy_file(from, to, error);
    if (error)
      throw DatabaseError(
          error == std::errc::no_space_on_device ? DatabaseError::Kind::Full : DatabaseError::Kind::Other,
          error.message());
  }

  // With the log's pages in their places.
  void Open() {
    file_.emplace(files_.path);
    file_->RunScript("PRAGMA synchronous = OFF; PRAGMA journal_mode = DELETE");
    file_->Run("SELECT count(sql) FROM sqlite_schema");
  }

  TemporaryFiles files_;
  std::optional<DatabaseFile> file_;
};

// Where the parts begin that a damaged page has cut off, of each table that has one.
using LostParts = std::map<std::string, std::vector<std::uint32_t>>;

LostParts FindLostParts(MendedCopy& damaged) {
  DatabasePages pages(damaged.Path());
  pages.Follow(1);
  std::vector<Row> cut;
  for (Row& tree : damaged.File().Run("SELECT trees.name, rootpage, ncol, wr FROM sqlite_schema AS trees "
                                      "LEFT JOIN pragma_table_list AS tables ON tables.name = trees.name "
                                      "WHERE rootpage > 0"))
    if (!pages.Follow(static_cast<std::uint32_t>(tree.Int(1)))) cut.push_back(std::move(tree));
  LostParts parts;
  for (const Row& tree : cut) {
    const bool isTable = !tree.IsNull(2);
    if (isTable) parts[tree.Text(0)] = pages.LostParts(tree.Int(3) == 0, static_cast<int>(tree.Int(2)));
  }
  return parts;
}

int CopyAll(MendedCopy& damaged, sqlite3* rescued) {
  int copied = 0;
  for (const std::string& sql :
       ReadTexts(damaged.Handle(),
                 "SELECT sql FROM sqlite_schema WHERE sql > '' AND name NOT LIKE 'sqlite_%' ORDER BY rowid"))
    Execute(rescued, sql);
  LostParts lost = FindLostParts(damaged);
  // Numbers that were given to rows since deleted are not given again.
  for (const std::string& table : ReadTexts(
           rescued,
           "SELECT name FROM sqlite_schema WHERE type = 'table' ORDER BY name <> 'sqlite_sequence', rowid")) {
    // What triggers have counted by now fits the rows that are left.
    if (!ReadTexts(rescued, "SELECT 1 FROM " + table + " LIMIT 1").empty()) continue;
    TableCopy copy(damaged.Handle(), rescued, table);
    if (lost.contains(table))
      for (const std::string& index : ReadTexts(
               rescued, Format("SELECT name FROM pragma_index_list('{0}') JOIN sqlite_schema USING (name) "
                               "WHERE partial = 0",
                               table)))
        copy.ReadAgain(damaged.Handle(), index);
    copied += copy.Run();
    for (const std::uint32_t page : lost[table]) {
      damaged.Begin(table, page);
      copied += TableCopy(damaged.Handle(), rescued, table).Run();
    }
  }
  return copied;
}

}  // namespace

int SalvageDatabase(const std::string& damaged, const std::string& rescued) {
  DatabaseFile to(rescued);
  MendedCopy from(damaged, rescued + "-source");
  to.RunScript("PRAGMA journal_mode = MEMORY; PRAGMA foreign_keys = ON");
  int copied = 0;
  to.Atomically([&] {
    copied = CopyAll(from, to.Handle());
    outline::RestoreVersions(to, damaged);
    // Each schema would begin anew, and fail at the tables that are there.
    if (to.Run("SELECT 1 FROM schemas").empty())
      throw DatabaseError(DatabaseError::Kind::Damaged, "Nobody knows how far the tables have come");
  });
  return copied;
}

}  // namespace online
