/*
 * Reads and writes dotted version numbers, with -1 for a part that isn't given.
 */
#include "engine/device/Version.h"

#include <charconv>

namespace engine {

std::optional<Version> Version::Parse(std::string_view text) {
  constexpr const char* kBlanks = " \t\r\n";
  // For blanks alone the first search gives npos, which min cuts to the size, and the second gives
  // npos + 1 = 0: an empty text, which the first from_chars refuses.
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  text = text.substr(0, text.find_last_not_of(kBlanks) + 1);
  Version version;
  const char *at = text.data(), *end = at + text.size();
  int count = 0;
  for (int* part : {&version.first, &version.second, &version.third, &version.fourth}) {
    auto [next, error] = std::from_chars(at, end, *part);
    // from_chars accepts a minus, but negative numbers are kept for missing parts.
    if (error != std::errc() || *at == '-') return {};
    ++count;
    at = next;
    if (at == end || *at != '.') break;
    ++at;
  }
  // The last test catches "1.2.3.4.", where the loop ends after the fourth dot with nothing left.
  return at == end && count >= 2 && end[-1] != '.' ? std::optional(version) : std::nullopt;
}

std::string Version::ToText() const {
  std::string text = std::to_string(first) + "." + std::to_string(second);
  if (third >= 0) text += "." + std::to_string(third);
  if (third >= 0 && fourth >= 0) text += "." + std::to_string(fourth);
  return text;
}

}  // namespace engine
