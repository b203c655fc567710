#pragma once

#include <future>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Json.h"

namespace online {

// A file that grows by one JSON value a line, in the background. When it is full it becomes "<path>.1", in
// place of the one before, and begins anew. What the disk refuses is lost.
class JsonLinesFile {
 public:
  JsonLinesFile(std::string path, std::size_t maxSize) : path_(std::move(path)), maxSize_(maxSize) {}
  ~JsonLinesFile() { Flush(); }

  void Append(engine::Json value);
  // Waits until all is written.
  void Flush();

 private:
  void WriteWaiting();
  void Write(const std::vector<engine::Json>& values) const;

  const std::string path_;
  const std::size_t maxSize_;
  std::mutex lock_;
  std::vector<engine::Json> waiting_;
  bool isWriting_ = false;
  std::future<void> written_;
};

}  // namespace online
