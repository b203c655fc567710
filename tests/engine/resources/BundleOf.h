/*
 * Puts together a bundle: a head with the name and the size of each file, a line break, then the
 * contents end to end.
 */
#pragma once

#include <map>
#include <stdexcept>
#include <string>

#include "engine/base/Json.h"
#include "engine/files/Files.h"

namespace engine {

// Writes a bundle with these files, as the build does.
inline void WriteBundle(const std::string& path, const std::string& name,
                        const std::map<std::string, std::string>& files) {
  Json sizes = Json::MakeObject();
  std::string contents;
  for (const auto& [file, content] : files) {
    // No offsets are written, so contents must follow in the order of the map: after files of 3
    // and 2 bytes, the next begins at 5.
    sizes.Set(file, content.size());
    contents += content;
  }
  std::string head = Json::MakeObject({{"name", name}, {"files", sizes}}).Write();
  if (!Files::Write(path, head + "\n" + contents)) throw std::runtime_error("cannot write");
}

}  // namespace engine
