#pragma once

#include <string>
#include <string_view>

namespace game {

// Every text that the player reads, by language and id.
class Localization {
 public:
  // In the current language; a blank and the id for a text that is missing.
  static std::string GetText(const std::string& id);
  static bool HasTextId(const std::string& id);

  // Adds texts: first a line of languages, then one for each id. A cell that is empty leaves the text as it
  // was.
  static void ParseCSV(std::string_view csv);
};

}  // namespace game
