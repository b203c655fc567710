#include "engine/machine/FileWriter.h"

#include "engine/machine/Files.h"

namespace engine {

void FileWriter::Write(std::string content) {
  std::lock_guard guard(lock_);
  // Takes the place of one that waits for the one before it.
  waiting_ = std::move(content);
  if (std::exchange(isWriting_, true)) return;
  written_ = std::async(std::launch::async, [this] { return WriteWaiting(); });
}

bool FileWriter::WriteWaiting() {
  for (bool written = true;;) {
    std::string content;
    {
      std::lock_guard guard(lock_);
      isWriting_ = waiting_.has_value();
      if (!isWriting_) return written;
      content = *std::exchange(waiting_, std::nullopt);
    }
    written = Files::Write(path_, content);
  }
}

bool FileWriter::Finish() {
  return !written_.valid() || written_.get();
}

}  // namespace engine
