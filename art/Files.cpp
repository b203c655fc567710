#include "Files.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

namespace art {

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

}  // namespace art
