#pragma once

#include <future>
#include <mutex>
#include <optional>
#include <string>
#include <utility>

namespace engine {

// Keeps a file up to date in the background, so that no frame waits for the disk. It always holds a whole
// content: what was written last or, for a moment, one from before. What the disk refuses waits for TryAgain.
// Main thread only.
class FileWriter {
 public:
  enum class Readers { Everybody, Owner };

  explicit FileWriter(std::string path, Readers readers = Readers::Everybody);
  // What is still to be written gets there, unless the disk refuses it.
  ~FileWriter();

  void Write(std::string content);
  // Nothing is left, neither of the file nor of what was to be written.
  void Delete();
  bool IsWriting();
  // Waits until the last content is on the disk; false when it can't get there.
  bool Finish();
  // Whether the disk refused the last content that was tried; doesn't wait for one that is under way.
  bool HasFailed();

  // The same for all files together.
  static bool HasAnyFailed();
  // Writes what the disk has refused, whichever files it belongs to: there may be room now.
  static void TryAgain();

  // For the rest of this run every write waits for the disk, so that a test knows what is there.
  static void WriteAtOnce();
  static bool WritesAtOnce();

 private:
  void WriteWaiting();

  std::string path_;
  Readers readers_;
  std::mutex lock_;
  std::optional<std::string> waiting_;
  std::optional<std::string> refused_;
  bool isWriting_ = false;
  bool hasFailed_ = false;
  std::future<void> written_;
};

}  // namespace engine
