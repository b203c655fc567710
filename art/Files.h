#pragma once

#include <filesystem>
#include <string>

namespace art {

// These throw std::runtime_error with the name of the file.
std::string ReadText(const std::filesystem::path& file);
// All or nothing: a game that runs may have the old file open, and a build takes half of one for the whole.
void WriteText(const std::filesystem::path& file, const std::string& text);

// For what builds share, any of which may be writing the same, or have been stopped. The file ends in a sum,
// which those who read pictures skip.
bool Keep(const std::filesystem::path& file, const std::string& text);
// Empty if it is missing, or damaged since it was written.
std::string ReadKept(const std::filesystem::path& file);

}  // namespace art
