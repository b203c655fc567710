#pragma once

#include <memory>

#include "engine/resources/Asset.h"

namespace engine {

// An asset out of its file: null for a file that isn't there, or that `bool T::Read(json, reader)` finds
// unusable. What is wrong goes to the log.
template <class T>
std::shared_ptr<Asset> ReadAuthored(const Json& json, const std::string& file) {
  if (json.IsNull()) return nullptr;
  auto asset = std::make_shared<T>();
  FieldReader reader(FieldReader::Source::Authored, file);
  bool usable = asset->Read(json, reader);
  LogProblems(reader);
  return usable ? asset : nullptr;
}

// The JSON of a file, with what it takes over from the one that it names as its "base", if any: of the groups
// that both have, entries of the same name are replaced whole.
Json ReadWithBase(const std::string& path, const std::string& ending);

}  // namespace engine
