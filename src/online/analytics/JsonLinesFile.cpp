/*
 * Queues values in memory and lets one background task write them in batches. Append starts a task
 * only when none is running, and the task goes on until the queue is empty.
 */
#include "online/analytics/JsonLinesFile.h"

#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/files/Files.h"

namespace online {

void JsonLinesFile::Append(engine::Json value) {
  std::lock_guard guard(lock_);
  waiting_.push_back(std::move(value));
  if (!std::exchange(isWriting_, true)) written_ = std::async(std::launch::async, [this] { WriteWaiting(); });
}

// Waits without taking lock_, since the writer needs it to finish.
void JsonLinesFile::Flush() {
  if (written_.valid()) written_.wait();
}

void JsonLinesFile::WriteWaiting() {
  std::unique_lock guard(lock_);
  while (!waiting_.empty()) {
    const std::vector<engine::Json> values = std::exchange(waiting_, {});
    // Released during the slow disk work, so Append hardly waits; what it adds meanwhile is taken
    // in the next round.
    guard.unlock();
    Write(values);
    guard.lock();
  }
  // Cleared under the same hold of the lock that found the queue empty. A value added before is
  // seen by the loop, and one added after starts a new task.
  isWriting_ = false;
}

void JsonLinesFile::Write(const std::vector<engine::Json>& values) const {
  std::error_code seenBelow;
  std::filesystem::create_directories(std::filesystem::path(path_).parent_path(), seenBelow);
  // Opened at the end, so that tellp gives the present size at once.
  const auto open = [this] { return std::ofstream(path_, std::ios::binary | std::ios::app | std::ios::ate); };
  std::ofstream file = open();
  for (const engine::Json& value : values) {
    const std::string line = value.Write() + "\n";
    if (!file) return;
    // At a limit of 1000, a file of 990 bytes takes a line of 10 but is moved away before one of
    // 11.
    if (static_cast<std::size_t>(file.tellp()) + line.size() > maxSize_) {
      file.close();
      if (!engine::Files::Move(path_, path_ + ".1")) return;
      file = open();
    }
    file << line;
  }
}

}  // namespace online
