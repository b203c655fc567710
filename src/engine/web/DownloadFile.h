#pragma once

#include <cstdint>
#include <cstdio>
#include <memory>
#include <string>

#include "engine/data/Bytes.h"

namespace engine {

// A file that takes its place only when it is whole. Until then it grows beside it, with the server's mark of
// the content that it is a part of, so that a later transfer can go on with it.
class DownloadFile {
 public:
  explicit DownloadFile(std::string path);
  // The name of the file that this one is a part of; its own for a whole one.
  static std::string WholeOf(const std::string& name);

  // What an earlier transfer left, if its content has a mark.
  std::int64_t PartSize() const;
  std::string PartMark() const;

  // For so many bytes more. True where nobody can tell.
  bool HasRoomFor(std::int64_t size) const;

  bool GoOn();
  bool StartAnew(const std::string& mark);
  bool Write(ByteView piece);
  bool Finish();
  void Discard();

 private:
  bool Open(const char* mode);

  std::string path_;
  std::string part_;
  std::string mark_;
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> file_;
};

}  // namespace engine
