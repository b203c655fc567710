#include <signal.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <string>

// No test cuts the power, so none waits until what it writes has reached the disk: several together spent
// more time on that than on playing. Takes the place of the C library's functions, for the database too.

extern "C" int fsync(int) {
  return 0;
}

extern "C" int fdatasync(int) {
  return 0;
}

// Nor does any need its files later, so they stay in memory where there is room. A disk takes a while for
// each of the thousands that a test makes and removes.

namespace {

namespace fs = std::filesystem;

class FolderInMemory {
 public:
  FolderInMemory() {
    std::error_code problem;
    const fs::space_info space = fs::space(kMemory, problem);
    if (problem || space.available < kEnough || std::getenv("TMPDIR")) return;
    RemoveAbandoned();
    if (fs::create_directory(path_, problem)) setenv("TMPDIR", path_.c_str(), 1);
  }
  ~FolderInMemory() {
    std::error_code ignored;
    if (getpid() == owner_) fs::remove_all(path_, ignored);
  }

 private:
  static constexpr const char* kMemory = "/dev/shm";
  static constexpr std::uintmax_t kEnough = 4'000'000'000;
  static constexpr std::string_view kName = "valley-tests-";

  // Those of tests that were killed.
  static void RemoveAbandoned() {
    std::error_code ignored;
    for (const fs::directory_entry& entry : fs::directory_iterator(kMemory, ignored)) {
      const std::string name = entry.path().filename();
      if (!name.starts_with(kName)) continue;
      const int process = std::atoi(name.c_str() + kName.size());
      if (process > 0 && kill(process, 0) != 0 && errno == ESRCH) fs::remove_all(entry.path(), ignored);
    }
  }

  const pid_t owner_ = getpid();
  const fs::path path_ = fs::path(kMemory) / (std::string(kName) + std::to_string(owner_));
};

const FolderInMemory folderInMemory;

}  // namespace
