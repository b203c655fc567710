#include "online/server/Database.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "online/server/DatabaseFile.h"
#include "online/server/DatabaseSalvage.h"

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

void Rename(const std::string& from, const std::string& to) {
  if (!Files::Move(from, to))
    throw DatabaseError(DatabaseError::Kind::Other, "The database is damaged and cannot be set aside");
}

}  // namespace

std::int64_t Row::Int(std::size_t column) const {
  auto* number = std::get_if<std::int64_t>(&columns_.at(column));
  return number ? *number : 0;
}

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
Database::~Database() = default;

void Database::Define(Schema schema) {
  std::lock_guard guard(lock_);
  schemas_.push_back(std::move(schema));
}

void Database::Transact(const std::function<void(Transaction&)>& work) {
  std::lock_guard guard(lock_);
  bool hasBegun = false;
  auto attempt = [&] {
    Prepare();
    hasBegun = true;
    Transaction transaction(*file_);
    file_->Atomically([&] { work(transaction); });
  };
  try {
    return attempt();
  } catch (const DatabaseError& error) {
    if (error.kind != DatabaseError::Kind::Damaged) throw;
    Rescue();
    if (hasBegun) throw;
  }
  attempt();
}

void Database::Prepare() {
  if (!file_) {
    Files::CreateFolder(std::filesystem::absolute(path_).parent_path());
    TakeRescued();
    file_ = std::make_unique<DatabaseFile>(path_);
    // It knows how players sign in on other servers, too.
    std::error_code error;
    std::filesystem::permissions(path_, std::filesystem::perms::others_all,
                                 std::filesystem::perm_options::remove, error);
    upgraded_ = 0;
    isOpened_ = false;
  }
  if (!isOpened_) file_->RunScript(kOpening);
  isOpened_ = true;
  if (upgraded_ == schemas_.size()) return;
  for (; upgraded_ < schemas_.size(); ++upgraded_) file_->Atomically([&] { Upgrade(schemas_[upgraded_]); });
}

void Database::Upgrade(const Schema& schema) {
  Transaction db(*file_);
  auto known = db.One("SELECT version FROM schemas WHERE name = ?", schema.name);
  auto version = static_cast<std::size_t>(known ? known->Int(0) : 0);
  if (version == schema.steps.size()) return;
  if (version > schema.steps.size())
    throw DatabaseError(DatabaseError::Kind::Other,
                        "A newer server has written the tables of " + schema.name);
  for (; version < schema.steps.size(); ++version) file_->RunScript(schema.steps[version]);
  db.Run("INSERT OR REPLACE INTO schemas VALUES (?, ?)", schema.name, version);
}

void Database::Rescue() {
  if (file_) file_->LeaveAsItIs();
  file_.reset();
  const std::string unfinished = rescued_ + "-unfinished";
  std::filesystem::remove(unfinished);
  int rows = 0;
  try {
    rows = SalvageDatabase(path_, unfinished);
  } catch (const DatabaseError& error) {
    // Not even its tables are known. With a full disk all stays as it is, and the next call tries again.
    if (error.kind != DatabaseError::Kind::Damaged) {
      std::filesystem::remove(unfinished);
      throw DatabaseError(
          error.kind,
          engine::Format("The damaged database cannot be rescued, which needs room for two more: {0}",
                         error.what()));
    }
  }
  Rename(unfinished, rescued_);
  engine::Log::Error(
      engine::Format("The server's database is damaged and is set aside as {0}; rows carried over: {1}",
                     TakeRescued(), rows));
}

// Also what a killed server did not get to. Answers where the damaged file is.
std::string Database::TakeRescued() {
  if (!Files::Exists(rescued_)) return {};
  std::string aside;
  for (int number = 1; aside.empty() || Files::Exists(aside); ++number)
    aside = path_ + ".damaged-" + std::to_string(number);
  // The log goes first: it must never meet the new file.
  for (const char* part : {"-wal", "-shm", ""})
    if (Files::Exists(path_ + part)) Rename(path_ + part, aside + part);
  Rename(rescued_, path_);
  return aside;
}

}  // namespace online
