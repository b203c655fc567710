/*
 * Reads and writes whole files. Both writers fill a second file beside the target and rename it
 * over the target, so a reader finds the old content or the new. Keep adds a hash of the text at
 * the end, and ReadKept hands the text back without it if it still matches. WriteText throws on
 * failure, while Keep returns false.
 */
#include "Files.h"

#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <iterator>
#include <stdexcept>

namespace art {
namespace {

std::string Sum(const std::string& text) {
  const std::size_t sum = std::hash<std::string>()(text);
  return {reinterpret_cast<const char*>(&sum), sizeof sum};
}

}  // namespace

std::string ReadText(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error(file.string() + ": cannot be read");
  return {std::istreambuf_iterator<char>(in), {}};
}

void WriteText(const std::filesystem::path& file, const std::string& text) {
  const std::filesystem::path fresh = file.string() + ".new";
  std::ofstream out(fresh, std::ios::binary);
  out << text;
  if (!out.flush()) {
    std::filesystem::remove(fresh);
    throw std::runtime_error(file.string() + ": cannot be written");
  }
  std::filesystem::rename(fresh, file);
}

bool Keep(const std::filesystem::path& file, const std::string& text) {
  std::error_code failed;
  create_directories(file.parent_path(), failed);
  // Threads that write the same file at once fill one each, and the last rename wins.
  const std::filesystem::path unfinished = file.string() + '.' + std::to_string(gettid());
  if (std::ofstream(unfinished, std::ios::binary) << text << Sum(text) << std::flush) {
    rename(unfinished, file, failed);
    if (!failed) return true;
  }
  remove(unfinished, failed);  // On a full disk, half a file is in the way.
  return false;
}

std::string ReadKept(const std::filesystem::path& file) {
  std::error_code missing;
  if (!is_regular_file(file, missing)) return {};
  std::ifstream in(file, std::ios::binary);
  std::string text(std::istreambuf_iterator<char>(in), {});
  // With sums of 8 bytes, a file of 3 yields those 3 as sum and no text, which cannot match.
  const std::string sum = text.substr(text.size() - std::min(text.size(), sizeof(std::size_t)));
  text.resize(text.size() - sum.size());
  return sum == Sum(text) ? text : std::string();
}

}  // namespace art
