/*
 * Shortens a last name to its first letter and puts it after the first name.
 */
#include "social/rows/ShortName.h"

#include <algorithm>

#include "foundation/logging/LogIt.h"

namespace game {

std::string ShortName(const std::string& firstName, const std::string& lastName) {
  if (firstName.empty() && lastName.empty()) LogIt::Error("ShortName", "Got no first name or last name");
  if (firstName.empty() || lastName.empty()) return firstName;
  const auto beginsLetter = [](char byte) { return (byte & 0xC0) != 0x80; };
  // Skips UTF-8 continuation bytes, so a letter of several bytes stays whole. "Berg" ends up as
  // "B.", but a last name of one letter gets no dot, as nothing was cut.
  const auto second = std::find_if(lastName.begin() + 1, lastName.end(), beginsLetter);
  return firstName + " " + std::string(lastName.begin(), second) + (second == lastName.end() ? "" : ".");
}

}  // namespace game
