#include "online/analytics/JsonLinesFile.h"

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace online {
namespace {

// Values come in bursts, and each burst is one write.
constexpr std::chrono::milliseconds kGathering{100};
// More than this waits only for a disk that hangs, and must not fill the memory.
constexpr std::size_t kMaxWaiting = 10'000;

std::size_t SizeOf(const std::string& path) {
  std::error_code missing;
  const std::size_t size = std::filesystem::file_size(path, missing);
  return missing ? 0 : size;
}

// As a game leaves it that was killed while it wrote.
bool EndsWithinLine(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return file.seekg(-1, std::ios::end) && file.get() != '\n';
}

}  // namespace

JsonLinesFile::JsonLinesFile(std::string path, std::size_t maxSize)
    : path_(std::move(path)), maxSize_(maxSize), worker_(&JsonLinesFile::Work, this) {}

JsonLinesFile::~JsonLinesFile() {
  {
    std::lock_guard guard(lock_);
    isClosing_ = true;
  }
  changed_.notify_all();
  worker_.join();
}

void JsonLinesFile::Append(engine::Json value) {
  std::lock_guard guard(lock_);
  if (waiting_.size() >= kMaxWaiting) return;
  waiting_.push_back(std::move(value));
  if (waiting_.size() == 1) changed_.notify_all();
}

void JsonLinesFile::Flush() {
  std::unique_lock guard(lock_);
  isHurried_ = true;
  changed_.notify_all();
  changed_.wait(guard, [this] { return waiting_.empty() && !isWriting_; });
  isHurried_ = false;
}

void JsonLinesFile::Work() {
  std::unique_lock guard(lock_);
  while (true) {
    changed_.wait(guard, [this] { return isClosing_ || !waiting_.empty(); });
    if (waiting_.empty()) return;
    changed_.wait_for(guard, kGathering, [this] { return isClosing_ || isHurried_; });

    std::vector<engine::Json> values = std::exchange(waiting_, {});
    isWriting_ = true;
    guard.unlock();
    Write(values);
    values.clear();
    guard.lock();
    isWriting_ = false;
    changed_.notify_all();
  }
}

void JsonLinesFile::Write(const std::vector<engine::Json>& values) {
  std::string text = EndsWithinLine(path_) ? "\n" : "";
  std::size_t size = SizeOf(path_);
  for (const engine::Json& value : values) {
    const std::string line = value.Write() + "\n";
    if (line.size() > maxSize_) continue;
    if (size + text.size() + line.size() > maxSize_) {
      if (!WriteText(text) || !engine::Files::Move(path_, path_ + ".1")) return;
      text.clear();
      size = 0;
    }
    text += line;
  }
  WriteText(text);
}

bool JsonLinesFile::WriteText(const std::string& text) {
  std::error_code seenBelow;
  std::filesystem::create_directories(std::filesystem::path(path_).parent_path(), seenBelow);
  std::ofstream file(path_, std::ios::binary | std::ios::app);
  const bool isWritten = static_cast<bool>(file << text << std::flush);
  if (!isWritten && !hasFailed_) engine::Log::Error("Cannot append to " + path_);
  hasFailed_ = !isWritten;
  return isWritten;
}

}  // namespace online
