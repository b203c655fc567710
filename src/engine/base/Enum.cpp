/*
 * Splits an enumeration's list of names into pairs with its values and searches them in order, so
 * the first match wins in either direction.
 */
#include "engine/base/Enum.h"

#include <algorithm>

namespace engine {

// Takes the first name off the list: "Apple, Pear" stores "Apple" and leaves " Pear", trimmed in
// its turn. Entries point into the given text, which must outlive them.
void EnumTable::Add(std::string_view& names, long long value) {
  std::size_t comma = std::min(names.find(','), names.size());
  std::string_view name = names.substr(0, comma);
  names.remove_prefix(std::min(comma + 1, names.size()));
  name.remove_prefix(std::min(name.find_first_not_of(" \n\t"), name.size()));
  name = name.substr(0, name.find_last_not_of(" \n\t") + 1);
  entries_.emplace_back(name, value);
}

std::string_view EnumTable::NameOf(long long value) const {
  auto found = std::ranges::find(entries_, value, [](const auto& entry) { return entry.second; });
  return found == entries_.end() ? std::string_view{} : found->first;
}

const long long* EnumTable::ValueOf(std::string_view name) const {
  auto found = std::ranges::find(entries_, name, [](const auto& entry) { return entry.first; });
  return found == entries_.end() ? nullptr : &found->second;
}

}  // namespace engine
