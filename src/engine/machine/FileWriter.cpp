/*
 * Writes the newest content to a file in a background task, one write at a time. Write leaves the
 * content in waiting_ and starts a task only if none runs; WriteWaiting takes contents from there
 * until it finds none. The lock covers these hand-overs but not the disk, so a slow write doesn't
 * hold it.
 */
#include "engine/machine/FileWriter.h"

#include <atomic>
#include <chrono>

#include "engine/base/PerRun.h"
#include "engine/machine/Files.h"

namespace engine {
namespace {

std::atomic<bool> writesAtOnce = false;

}  // namespace

void FileWriter::WriteAtOnce() {
  writesAtOnce = true;
  WhenRunEnds([] { writesAtOnce = false; });
}

bool FileWriter::WritesAtOnce() {
  return writesAtOnce;
}

void FileWriter::Write(std::string content) {
  {
    std::lock_guard guard(lock_);
    // Takes the place of one that waits for the one before it.
    waiting_ = std::move(content);
    hasFailed_ = false;
    // The running task looks at waiting_ under this same lock before it ends, so it still finds
    // this content.
    if (std::exchange(isWriting_, true)) return;
    written_ = std::async([this] { WriteWaiting(); });
  }
  // The system may have had no thread to give.
  const bool isPutOff = written_.wait_for(std::chrono::seconds(0)) == std::future_status::deferred;
  if (writesAtOnce || isPutOff) written_.wait();
}

bool FileWriter::IsWriting() {
  std::lock_guard guard(lock_);
  return isWriting_;
}

void FileWriter::WriteWaiting() {
  for (bool written = true;;) {
    std::string content;
    {
      std::lock_guard guard(lock_);
      isWriting_ = waiting_.has_value();
      // A failed write counts only if nothing newer waits, since the next one may still succeed.
      hasFailed_ = !isWriting_ && !written;
      if (!isWriting_) return;
      content = *std::exchange(waiting_, std::nullopt);
    }
    written = Files::Write(path_, content);
  }
}

bool FileWriter::Finish() {
  if (written_.valid()) written_.get();
  return !HasFailed();
}

bool FileWriter::HasFailed() {
  std::lock_guard guard(lock_);
  return hasFailed_;
}

}  // namespace engine
