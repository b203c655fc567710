/*
 * Writes a file in the background, one write at a time for each writer, with the newest content
 * winning. Write leaves its content in waiting_ and starts WriteWaiting unless that is already
 * running; the loop there goes on until nothing waits. lock_ guards what the two threads share and
 * is released during the slow write itself.
 */
#include "engine/files/FileWriter.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <vector>

#include "engine/base/PerRun.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

std::atomic<bool> writesAtOnce = false;

// Never destroyed, since some writers last as long as the program.
std::vector<FileWriter*>& All() {
  static auto& all = *new std::vector<FileWriter*>;
  return all;
}

}  // namespace

void FileWriter::WriteAtOnce() {
  writesAtOnce = true;
  WhenRunEnds([] { writesAtOnce = false; });
}

bool FileWriter::WritesAtOnce() {
  return writesAtOnce;
}

FileWriter::FileWriter(std::string path, Readers readers) : path_(std::move(path)), readers_(readers) {
  All().push_back(this);
}

FileWriter::~FileWriter() {
  // The background write uses this object, so it has to end before the members go.
  Finish();
  std::erase(All(), this);
}

void FileWriter::Write(std::string content) {
  {
    std::lock_guard guard(lock_);
    // Takes the place of one that waits for the one before it.
    waiting_ = std::move(content);
    refused_.reset();
    // The running loop will pick the content up. If B and C arrive while A is being written, C
    // replaces B and only A and C reach the disk.
    if (std::exchange(isWriting_, true)) return;
    written_ = std::async([this] { WriteWaiting(); });
  }
  // The system may have had no thread to give.
  const bool isPutOff = written_.wait_for(std::chrono::seconds(0)) == std::future_status::deferred;
  // Waits outside the block above, because WriteWaiting takes lock_ itself.
  if (writesAtOnce || isPutOff) written_.wait();
}

bool FileWriter::IsWriting() {
  std::lock_guard guard(lock_);
  return isWriting_;
}

void FileWriter::WriteWaiting() {
  std::unique_lock guard(lock_);
  while (waiting_) {
    std::string content = *std::exchange(waiting_, std::nullopt);
    guard.unlock();
    const bool written =
        readers_ == Readers::Owner ? Files::WritePrivate(path_, content) : Files::Write(path_, content);
    guard.lock();
    hasFailed_ = !written;
    // Kept for TryAgain, unless newer content is waiting to be written anyway.
    if (!written && !waiting_) refused_ = std::move(content);
  }
  isWriting_ = false;
}

bool FileWriter::Finish() {
  // get() leaves the future invalid, so a second Finish returns at once.
  if (written_.valid()) written_.get();
  return !HasFailed();
}

void FileWriter::Delete() {
  // Otherwise a write still under way could bring the file back.
  Finish();
  refused_.reset();
  hasFailed_ = false;
  Files::Delete(path_);
}

bool FileWriter::HasFailed() {
  std::lock_guard guard(lock_);
  return hasFailed_;
}

bool FileWriter::HasAnyFailed() {
  return std::ranges::any_of(All(), &FileWriter::HasFailed);
}

void FileWriter::TryAgain() {
  // A writer that has failed and isn't writing holds its content in refused_. Write receives a
  // copy, so it may clear refused_ first.
  for (FileWriter* writer : All())
    if (writer->HasFailed() && !writer->IsWriting()) writer->Write(*writer->refused_);
}

}  // namespace engine
