#pragma once

#include <future>
#include <mutex>
#include <optional>
#include <string>
#include <utility>

namespace engine {

// Keeps a file up to date in the background, so that no frame waits for the disk. It always holds a whole
// content: what was written last or, for a moment, one from before.
class FileWriter {
 public:
  explicit FileWriter(std::string path) : path_(std::move(path)) {}
  // What is still to be written gets there.
  ~FileWriter() { Finish(); }

  void Write(std::string content);
  bool IsWriting();
  // Waits until the last content is on the disk; false when it can't get there.
  bool Finish();
  // Whether the disk refused the last content; doesn't wait for one that is under way.
  bool HasFailed();

  // For the rest of this run every write waits for the disk, so that a test knows what is there.
  static void WriteAtOnce();
  static bool WritesAtOnce();

 private:
  void WriteWaiting();

  std::string path_;
  std::mutex lock_;
  std::optional<std::string> waiting_;
  bool isWriting_ = false;
  bool hasFailed_ = false;
  std::future<void> written_;
};

}  // namespace engine
