/*
 * Collects a download in a part file beside its goal, with a mark in a second file that tells what
 * the part belongs to. GoOn or StartAnew must open the part before Write, and Finish moves it to
 * its real name. A part without a mark counts as empty, so it isn't continued.
 */
#include "engine/web/DownloadFile.h"

#include <unistd.h>

#include <filesystem>

#include "engine/files/Files.h"

namespace engine {
namespace {

// More than the largest save, which lies there twice until it is whole.
constexpr std::int64_t kLeftForSaves = 1 << 18;
constexpr const char* kPart = ".part";

}  // namespace

DownloadFile::DownloadFile(std::string path)
    : path_(std::move(path)), part_(path_ + kPart), mark_(part_ + ".mark"), file_(nullptr, std::fclose) {}

std::string DownloadFile::WholeOf(const std::string& name) {
  // Both "a.zip.part" and "a.zip.part.mark" give "a.zip"; a name without the ending comes back
  // whole.
  return name.substr(0, name.find(kPart));
}

std::int64_t DownloadFile::PartSize() const {
  std::error_code error;
  auto size = std::filesystem::file_size(part_, error);
  return error || PartMark().empty() ? 0 : static_cast<std::int64_t>(size);
}

std::string DownloadFile::PartMark() const {
  return Files::ReadText(mark_).value_or("");
}

bool DownloadFile::HasRoomFor(std::int64_t size) const {
  std::error_code error;
  const auto space = std::filesystem::space(part_, error);
  // Where the size or the free space is unknown, the answer is yes. A size of 1000000 needs
  // 1262144 bytes free.
  return error || size <= 0 || static_cast<std::uintmax_t>(size + kLeftForSaves) <= space.available;
}

bool DownloadFile::Open(const char* mode) {
  file_.reset(std::fopen(part_.c_str(), mode));
  return file_ != nullptr;
}

bool DownloadFile::GoOn() {
  return Open("ab");
}

bool DownloadFile::StartAnew(const std::string& mark) {
  // The old part must be gone before the new mark could be taken for its own.
  Discard();
  if (!Files::CreateFolder(std::filesystem::path(path_).parent_path())) return false;
  return (mark.empty() || Files::Write(mark_, mark)) && Open("wb");
}

bool DownloadFile::Write(ByteView piece) {
  return std::fwrite(piece.data(), 1, piece.size(), file_.get()) == piece.size();
}

bool DownloadFile::Finish() {
  // The bytes must be on the disk before the move, or a crash could leave a broken file under the
  // real name.
  bool written = std::fflush(file_.get()) == 0 && fsync(fileno(file_.get())) == 0;
  file_.reset();
  // The mark goes last, so after a failed move the part can still be continued.
  return written && Files::Move(part_, path_) && Files::Delete(mark_);
}

void DownloadFile::Discard() {
  file_.reset();
  Files::Delete(part_);
  Files::Delete(mark_);
}

}  // namespace engine
