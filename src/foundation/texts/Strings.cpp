/*
 * Cleans, cuts up and parses short texts of data. Most functions work on their own copy, but Trim
 * returns a view that lives no longer than the caller's text.
 */
#include "foundation/texts/Strings.h"

#include "engine/base/Json.h"

#include <algorithm>

namespace game {

std::string ToLower(std::string text) {
  std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; });
  return text;
}

std::string Without(std::string text, std::string_view part) {
  // The search goes on from the cut, so a part that forms across it stays: "aabb" without "ab"
  // gives "ab".
  for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at))
    text.erase(at, part.size());
  return text;
}

std::string Replace(std::string text, std::string_view part, std::string_view with) {
  // Steps over what was put in, or a replacement that contains the part would never end: "a" to
  // "aa" turns "aba" into "aabaa".
  for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at + with.size()))
    text.replace(at, part.size(), with);
  return text;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  // In a text of blanks nothing is found, so min takes its whole length; below, npos + 1 wraps to
  // zero and the result is empty.
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

std::vector<std::string> SplitList(std::string_view text, char separator) {
  std::vector<std::string> entries;
  while (!text.empty()) {
    std::string_view entry = text.substr(0, text.find(separator));
    // Takes the separator along with the entry; the last entry has none, hence the min.
    text.remove_prefix(std::min(entry.size() + 1, text.size()));
    entry = Trim(entry);
    if (!entry.empty()) entries.emplace_back(entry);
  }
  return entries;
}

engine::Json ReadObject(std::string_view text) {
  try {
    engine::Json json = engine::Json::Parse(text);
    return json.IsObject() ? json : nullptr;
  } catch (const engine::JsonError&) {
    return nullptr;
  }
}

}  // namespace game
