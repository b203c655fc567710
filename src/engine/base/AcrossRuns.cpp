/*
 * Holds the kept values in one map for the whole process, by type first and then by key, so the
 * same key may serve different types. Find answers null for what was never added; Add replaces an
 * earlier value.
 */
#include "engine/base/AcrossRuns.h"

#include <map>
#include <unordered_map>

namespace engine {
namespace {

using Values = std::unordered_map<std::string, std::shared_ptr<const void>>;

// Never destroyed: what is kept may use other statics.
std::map<std::type_index, Values>& Kept() {
  static auto& kept = *new std::map<std::type_index, Values>;
  return kept;
}

}  // namespace

std::shared_ptr<const void> AcrossRuns::Find(std::type_index type, const std::string& key) {
  const Values& values = Kept()[type];
  const auto found = values.find(key);
  return found == values.end() ? nullptr : found->second;
}

void AcrossRuns::Add(std::type_index type, const std::string& key, std::shared_ptr<const void> made) {
  Kept()[type][key] = std::move(made);
}

}  // namespace engine
