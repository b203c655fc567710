#pragma once

#include <filesystem>
#include <string>

namespace art {

// These throw std::runtime_error with the name of the file.
std::string ReadText(const std::filesystem::path& file);
// All or nothing: a game that runs may have the old file open, and a build takes half of one for the whole.
void WriteText(const std::filesystem::path& file, const std::string& text);

}  // namespace art
