#pragma once

#include <condition_variable>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Json.h"

namespace online {

// A file that grows by one JSON value a line, on a thread of its own: who appends never waits for the disk.
// When it is full it becomes "<path>.1", in place of the one before, and begins anew.
class JsonLinesFile {
 public:
  JsonLinesFile(std::string path, std::size_t maxSize);
  // What is still to be written gets there.
  ~JsonLinesFile();

  void Append(engine::Json value);
  // Waits until all is written, or given up on.
  void Flush();

 private:
  void Work();
  void Write(const std::vector<engine::Json>& values);
  bool WriteText(const std::string& text);

  const std::string path_;
  const std::size_t maxSize_;
  bool hasFailed_ = false;

  std::mutex lock_;
  std::condition_variable changed_;
  std::vector<engine::Json> waiting_;
  bool isWriting_ = false;
  bool isHurried_ = false;
  bool isClosing_ = false;
  std::thread worker_;
};

}  // namespace online
