#include "engine/machine/FileWriter.h"

#include <atomic>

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

void FileWriter::Write(std::string content) {
  {
    std::lock_guard guard(lock_);
    // Takes the place of one that waits for the one before it.
    waiting_ = std::move(content);
    hasFailed_ = false;
    if (std::exchange(isWriting_, true)) return;
    written_ = std::async(std::launch::async, [this] { WriteWaiting(); });
  }
  if (writesAtOnce) written_.wait();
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
