/*
 * Runs callers' work as transactions on one SQLite file, one at a time under a lock. Transact lets
 * Prepare open the file and run the schema steps it lacks, then does the work, and starts a copy
 * on another thread when one is due. SetAside closes an unreadable file and moves it away, so that
 * Open finds none and puts the copy in its place or begins anew. The copying thread reports damage
 * through isDamaged_, which the next Transact acts on.
 */
#include "online/server/Database.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "online/server/DatabaseFile.h"

namespace online {
namespace {

using engine::Files;

// A commit outlasts the server at once, and a power cut as soon as the library has flushed its log.
constexpr Sql kOpening = R"(
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  PRAGMA foreign_keys = ON;
  PRAGMA cache_size = -64000;
  PRAGMA temp_store = MEMORY;
  CREATE TABLE IF NOT EXISTS schemas (name TEXT PRIMARY KEY, version INTEGER NOT NULL);
)";

using Clock = std::filesystem::file_time_type::clock;
constexpr std::chrono::hours kBetweenCopies{24};

// What turns out to be damaged takes no earlier copy's place.
void Copy(const std::string& path, const std::string& copy) {
  const std::string unfinished = copy + "-unfinished";
  Files::Delete(unfinished);
  {
    // The copying thread needs a connection of its own, because DatabaseFile opens without the
    // library's mutexes and transactions may be using theirs. Both files close with this block,
    // before the move.
    DatabaseFile from(path), to(unfinished);
    from.CopyTo(to);
    const std::string result = to.Run("PRAGMA quick_check(1)").at(0).Text(0);
    if (result != "ok") throw DatabaseError(DatabaseError::Kind::Unreadable, result);
  }
  if (!Files::Move(unfinished, copy))
    throw DatabaseError(DatabaseError::Kind::Other, "It cannot take the earlier one's place");
}

}  // namespace

std::int64_t Row::Int(std::size_t column) const {
  auto* number = std::get_if<std::int64_t>(&columns_.at(column));
  return number ? *number : 0;
}

// An integer is converted, so 3 reads as 3.0, while Int gives 0 for a column that holds 2.5.
double Row::Double(std::size_t column) const {
  auto* number = std::get_if<double>(&columns_.at(column));
  return number ? *number : static_cast<double>(Int(column));
}

const std::string& Row::Text(std::size_t column) const {
  static const std::string kNone;
  auto* text = std::get_if<std::string>(&columns_.at(column));
  return text ? *text : kNone;
}

std::int64_t Transaction::LastRowId() const {
  return file_.LastRowId();
}

int Transaction::Change(Sql sql, std::initializer_list<SqlValue> values) {
  file_.Run(sql, values);
  return file_.Changes();
}

std::vector<Row> Transaction::Read(Sql sql, std::initializer_list<SqlValue> values, std::size_t limit) {
  return file_.Run(sql, values, limit);
}

Database::Database(std::string path) : path_(std::move(path)) {}
// Stands here because the header only declares DatabaseFile, and file_ needs the whole type to
// delete it.
Database::~Database() = default;

void Database::Define(Schema schema) {
  std::lock_guard guard(lock_);
  schemas_.push_back(std::move(schema));
}

void Database::Transact(const std::function<void(Transaction&)>& work) {
  std::lock_guard guard(lock_);
  if (isDamaged_.exchange(false)) SetAside("its daily copy is damaged");
  Prepare();
  try {
    Transaction transaction(*file_);
    file_->Atomically([&] { work(transaction); });
  } catch (const DatabaseError& error) {
    // The work is already rolled back. The caller still gets the error, and the next call meets
    // the file that replaces this one.
    if (error.kind == DatabaseError::Kind::Unreadable) SetAside(error.what());
    throw;
  }
  if (Clock::now() > lastCopy_ + kBetweenCopies) RenewCopy();
}

void Database::Prepare() {
  // A new file is the third at most.
  for (int attempt = 1;; ++attempt) try {
      if (!file_) Open();
      // upgraded_ moves on only after a schema is committed, so a failed one is tried again and
      // those defined later are still picked up.
      for (; upgraded_ < schemas_.size(); ++upgraded_)
        file_->Atomically([&] { Upgrade(schemas_[upgraded_]); });
      return;
    } catch (const DatabaseError& error) {
      if (error.kind != DatabaseError::Kind::Unreadable || attempt == 3) throw;
      SetAside(error.what());
    }
}

// Once the copy has been moved into place, none is left: last_write_time then gives the lowest
// time there is, and Transact makes a new copy after its work.
void Database::Open() {
  Files::CreateFolder(std::filesystem::absolute(path_).parent_path());
  std::error_code hasNone;
  // An empty file is what a full disk leaves of a copy.
  const bool isThere = std::filesystem::file_size(path_, hasNone) > 0 && !hasNone;
  if (!isThere) {
    // The log of a file that is gone must never meet another.
    for (const char* log : {"-wal", "-shm"}) Files::Delete(path_ + log);
    if (Files::Exists(copy_) && !Files::Move(copy_, path_))
      throw DatabaseError(DatabaseError::Kind::Other, "The database's copy cannot take its place");
  }
  // A new file has nothing to copy yet.
  lastCopy_ = Files::Exists(path_) ? std::filesystem::last_write_time(copy_, hasNone) : Clock::now();
  auto opened = std::make_unique<DatabaseFile>(path_);
  opened->RunScript(kOpening);
  file_ = std::move(opened);
  upgraded_ = 0;
}

// Runs within Atomically, so the steps and the new number are written together or not at all. With
// 2 recorded and 4 steps, steps[2] and steps[3] run and 4 is recorded; an unlisted schema starts
// from 0.
void Database::Upgrade(const Schema& schema) {
  Transaction db(*file_);
  auto known = db.One("SELECT version FROM schemas WHERE name = ?", schema.name);
  auto version = static_cast<std::size_t>(known ? known->Int(0) : 0);
  if (version == schema.steps.size()) return;
  if (version > schema.steps.size())
    throw DatabaseError(DatabaseError::Kind::Unreadable,
                        "another version wrote the tables of " + schema.name);
  for (; version < schema.steps.size(); ++version) file_->RunScript(schema.steps[version]);
  db.Run("INSERT OR REPLACE INTO schemas VALUES (?, ?)", schema.name, version);
}

void Database::SetAside(const std::string& reason) {
  // Waits for a running copy, which reads the file and may replace copy_. The file must be closed,
  // too, before it is moved.
  copying_ = {};
  file_.reset();
  const std::optional<std::string> aside = Files::SetAside(path_);
  if (!aside) throw DatabaseError(DatabaseError::Kind::Other, "The database cannot be read or set aside");
  engine::Log::Error(engine::Format(
      "The server's database cannot be read ({0}) and is set aside as {1}; {2}", reason, *aside,
      Files::Exists(copy_) ? "its last daily copy takes its place" : "a new one begins"));
}

void Database::RenewCopy() {
  // Set at the start, so a copy that fails is not tried again with each transaction that follows.
  lastCopy_ = Clock::now();
  copying_ = std::jthread([this] {
    try {
      Copy(path_, copy_);
    } catch (const DatabaseError& error) {
      isDamaged_ = error.kind == DatabaseError::Kind::Unreadable;
      Files::Delete(copy_ + "-unfinished");  // It may have filled the disk.
      engine::Log::Error(std::string("The database's daily copy fails: ") + error.what());
    }
  });
}

}  // namespace online
