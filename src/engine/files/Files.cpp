#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/data/Random.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr const char* kName = "valley";

bool Fail(std::string_view what, const std::string& path, const std::string& reason = std::strerror(errno)) {
  Log::Error(std::string(what) + " " + path + ": " + reason);
  return false;
}

// What a write is called until it is whole: "<name>.<process>-<number>.tmp".
constexpr std::string_view kUnfinished = ".tmp";

// True for what another program left; one of our own may be under way.
bool IsLeft(std::string_view name) {
  return name.ends_with(kUnfinished) && name.find("." + std::to_string(getpid()) + "-") == name.npos;
}

bool IsMissing() {
  return errno == ENOENT || errno == ENOTDIR;
}

template <class Iterator>
std::vector<std::string> NamesIn(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (Iterator at(folder, error), end; !error && at != end; at.increment(error))
    if (std::error_code gone; at->is_regular_file(gone))
      names.push_back(at->path().lexically_relative(folder).string());
  if (error && error != std::errc::no_such_file_or_directory) Fail("Cannot list", folder, error.message());
  std::ranges::sort(names);
  return names;
}

class Descriptor {
 public:
  Descriptor(const std::string& path, int flags, mode_t mode = 0666)
      : number_(open(path.c_str(), flags | O_CLOEXEC, mode)) {}
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;
  ~Descriptor() {
    if (number_ >= 0) close(number_);
  }
  explicit operator bool() const { return number_ >= 0; }
  int Number() const { return number_; }

 private:
  int number_;
};

template <class Content>
std::optional<Content> Read(const std::string& path) {
  Descriptor file(path, O_RDONLY);
  if (!file) {
    if (!IsMissing()) Fail("Cannot open", path);
    return {};
  }
  // A byte more than it has, so that one look shows its end. Some files don't tell their size.
  struct stat about {};
  fstat(file.Number(), &about);
  Content content(static_cast<std::size_t>(about.st_size) + 1, 0);
  std::size_t size = 0;
  while (true) {
    if (size == content.size()) content.resize(std::max<std::size_t>(size * 2, 16384));
    ssize_t count = read(file.Number(), content.data() + size, content.size() - size);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) {
      Fail("Cannot read", path);
      return {};
    }
    size += static_cast<std::size_t>(count);
    if (count == 0) break;
  }
  content.resize(size);
  return content;
}

bool WriteAll(int file, ByteView content) {
  for (std::size_t done = 0; done < content.size();) {
    ssize_t count = write(file, content.data() + done, content.size() - done);
    if (count < 0 && errno != EINTR) return false;
    if (count > 0) done += static_cast<std::size_t>(count);
  }
  // Only what has reached the disk may take the place of the old file.
  return fsync(file) == 0;
}

std::string ParentOf(const std::string& path) {
  std::string parent = fs::path(path).parent_path().string();
  return parent.empty() ? "." : parent;
}

std::string HomeFolder(const char* variable, const char* otherwise) {
  // Relative paths in these variables count as unset.
  const char* set = std::getenv(variable);
  if (set && *set == '/') return std::string(set) + "/" + kName;
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : ".") + "/" + otherwise + "/" + kName;
}

fs::path ProgramFolder() {
  std::error_code error;
  return fs::read_symlink("/proc/self/exe", error).parent_path();
}

// Beside the working folder when run from the repository, else beside the program or above it.
std::string FindData() {
  std::error_code error;
  if (fs::is_directory("Data", error)) return fs::absolute("Data").string();
  for (fs::path at = ProgramFolder(); at.has_relative_path(); at = at.parent_path())
    if (fs::is_directory(at / "Data", error)) return (at / "Data").string();
  return "Data";
}

// Comes to exist only when something asks for it.
struct TemporaryFolder {
  ~TemporaryFolder() {
    std::error_code ignored;
    // A forked child leaves it to its parent.
    if (getpid() == owner) fs::remove_all(path, ignored);
  }

  pid_t owner = getpid();
  std::string path = fs::temp_directory_path() / (std::string(kName) + "-" + NewGuidDigits());
};

std::string& PlaceOf(Files::Folder folder) {
  static const TemporaryFolder temporary;
  static std::array<std::string, 4> places{temporary.path + "/persistent", temporary.path + "/cache",
                                           FindData(), ProgramFolder().string()};
  return places[static_cast<std::size_t>(folder)];
}

}  // namespace

std::string Files::PathOf(Folder folder, std::string_view name) {
  const std::string& place = PlaceOf(folder);
  if (folder == Folder::Persistent || folder == Folder::Cache) CreateFolder(place);
  return name.empty() ? place : place + "/" + std::string(name);
}

void Files::UsePlayersFolders() {
  SetFolder(Folder::Persistent, HomeFolder("XDG_DATA_HOME", ".local/share"));
  SetFolder(Folder::Cache, HomeFolder("XDG_CACHE_HOME", ".cache"));
}

// The system takes the lock back from a program that is gone. Where it knows no such locks, nobody is kept
// out.
bool Files::ClaimPlayersFolder() {
  static std::optional<Descriptor> claim;
  claim.emplace(PathOf(Folder::Persistent, "in-use"), O_RDWR | O_CREAT);
  return !*claim || flock(claim->Number(), LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

void Files::DeleteUnfinished(Folder folder) {
  const std::string place = PathOf(folder);
  for (const std::string& name : ListAll(place))
    if (IsLeft(name)) Delete(place + "/" + name);
}

void Files::SetFolder(Folder folder, std::string path) {
  PlaceOf(folder) = std::move(path);
}

bool Files::Exists(const std::string& path) {
  return access(path.c_str(), F_OK) == 0;
}

std::string Files::ChangeOf(const std::string& path) {
  struct stat about {};
  if (stat(path.c_str(), &about) != 0) return {};
  return std::to_string(about.st_ctim.tv_sec) + "." + std::to_string(about.st_ctim.tv_nsec);
}

std::optional<std::string> Files::ReadText(const std::string& path) {
  auto text = Read<std::string>(path);
  if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
  return text;
}

std::optional<Bytes> Files::ReadBytes(const std::string& path) {
  return Read<Bytes>(path);
}

// A name of its own for each write, so that neither threads nor processes meet in one file.
static std::string NameOfWrite(const std::string& path) {
  static std::atomic<int> writes = 0;
  return path + "." + std::to_string(getpid()) + "-" + std::to_string(++writes) + std::string(kUnfinished);
}

static bool Replace(const std::string& path, ByteView content, mode_t mode) {
  if (!Files::CreateFolder(ParentOf(path))) return false;
  const std::string fresh = NameOfWrite(path);
  Descriptor file(fresh, O_WRONLY | O_CREAT | O_TRUNC, mode);
  bool written = (file || Fail("Cannot create", fresh)) &&
                 (WriteAll(file.Number(), content) || Fail("Cannot write", fresh)) &&
                 Files::Move(fresh, path);
  if (!written) unlink(fresh.c_str());
  return written;
}

bool Files::Write(const std::string& path, ByteView content) {
  return Replace(path, content, 0666);
}

bool Files::WritePrivate(const std::string& path, ByteView content) {
  return Replace(path, content, 0600);
}

bool Files::Move(const std::string& from, const std::string& to) {
  if (rename(from.c_str(), to.c_str()) != 0) return Fail("Cannot move " + from + " to", to);
  // The new name is on the disk once its folder is; some file systems need no such call and refuse it.
  Descriptor folder(ParentOf(to), O_RDONLY | O_DIRECTORY);
  return (folder && fsync(folder.Number()) == 0) || errno == EINVAL || Fail("Cannot secure", to);
}

std::optional<std::string> Files::SetAside(const std::string& path) {
  for (int number = 1;; ++number) {
    const std::string other = path + ".broken-" + std::to_string(number);
    if (!Exists(other)) return Move(path, other) ? std::optional(other) : std::nullopt;
  }
}

bool Files::Delete(const std::string& path) {
  return remove(path.c_str()) == 0 || IsMissing() || Fail("Cannot delete", path);
}

bool Files::CreateFolder(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  return !error || Fail("Cannot make the folder", path, error.message());
}

std::vector<std::string> Files::List(const std::string& folder) {
  return NamesIn<fs::directory_iterator>(folder);
}

std::vector<std::string> Files::ListAll(const std::string& folder) {
  return NamesIn<fs::recursive_directory_iterator>(folder);
}

}  // namespace engine
