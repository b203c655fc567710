#pragma once

#include <memory>
#include <string>

#include "engine/data/Bytes.h"

namespace engine {

// The bytes of a file, or of a part of it, each of which comes into memory when it is looked at. They stay as
// they were when another file takes the place of this one. May be read on any thread.
class FileView {
 public:
  FileView() = default;  // Of nothing.
  // Throws DataError for a file that can't be read.
  static FileView Open(const std::string& path);

  const std::uint8_t* data() const { return data_; }
  std::size_t size() const { return size_; }
  // Must lie within.
  FileView Part(std::size_t start, std::size_t size) const { return {mapping_, data_ + start, size}; }

 private:
  FileView(std::shared_ptr<const void> mapping, const std::uint8_t* data, std::size_t size)
      : mapping_(std::move(mapping)), data_(data), size_(size) {}

  std::shared_ptr<const void> mapping_;
  const std::uint8_t* data_ = nullptr;
  std::size_t size_ = 0;
};

}  // namespace engine
