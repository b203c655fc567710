#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"

namespace game {

// Every text that the player reads, by language and id.
class Localization {
 public:
  // Texts or language have changed.
  static inline engine::Event<> LanguageChangeEvent;

  // In the current language; a blank and the id for a text that is missing.
  static std::string GetText(const std::string& id);
  static bool HasTextId(const std::string& id);

  // A number as the current language writes it, in a form that Format.h describes: "N0", "N2".
  static std::string ConvertFloat(double amount, std::string_view format);

  // Adds texts: first a line of languages, then one for each id. A cell that is empty leaves the text as it
  // was.
  static void ParseCSV(std::string_view csv);
};

}  // namespace game
