/*
 * Maps a whole file into memory for reading and hands out views that share the mapping.
 */
#include "engine/files/FileView.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

#include "engine/data/DataError.h"

namespace engine {

FileView FileView::Open(const std::string& path) {
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  struct stat about {};
  void* start = MAP_FAILED;
  if (file >= 0 && fstat(file, &about) == 0)
    start = mmap(nullptr, static_cast<std::size_t>(about.st_size), PROT_READ, MAP_PRIVATE, file, 0);
  // Kept before close, which may change errno.
  const int problem = errno;
  if (file >= 0) close(file);
  if (start == MAP_FAILED) throw DataError(path + ": can't be read: " + std::strerror(problem));
  const auto size = static_cast<std::size_t>(about.st_size);
  // The mapping outlasts the closed file. Each Part shares this pointer, so munmap runs when the
  // last view is gone.
  std::shared_ptr<const void> mapping(
      start, [size](const void* mapped) { munmap(const_cast<void*>(mapped), size); });
  return {mapping, static_cast<const std::uint8_t*>(start), size};
}

}  // namespace engine
