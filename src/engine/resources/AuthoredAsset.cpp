/*
 * Reads a JSON file together with the chain of files named as "base", and lays the groups of each
 * file over those of the one it builds on.
 */
#include "engine/resources/AuthoredAsset.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {
namespace {

Json Read(const std::string& path, const std::string& ending, std::vector<std::string> above) {
  Json json = ReadJsonResource(path + ending);
  const std::string base = json["base"].AsText();
  if (base.empty()) return json;
  above.push_back(path);
  // The file itself is already in the list, so one that names itself is caught too.
  if (std::ranges::find(above, base) != above.end()) {
    Log::Error(path + ending + ": such files build on one another in a circle");
    return {};
  }
  Json whole = Read(base, ending, std::move(above));
  if (whole.IsNull()) {
    Log::Error(path + ending + ": can't build on \"" + base + "\"");
    return {};
  }
  json.Remove("base");
  for (const auto& [name, group] : json.Members()) {
    Json* present = whole.Find(name);
    if (!present || !group.IsObject()) {
      whole.Set(name, group);
    } else {
      // Within a group, {"a":1,"b":2} in the base and {"b":3} here give {"a":1,"b":3}.
      for (const auto& [entry, value] : group.Members()) present->Set(entry, value);
    }
  }
  return whole;
}

}  // namespace

Json ReadWithBase(const std::string& path, const std::string& ending) {
  return Read(path, ending, {});
}

}  // namespace engine
