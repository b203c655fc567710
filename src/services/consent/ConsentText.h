#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game {

// What the publisher's consent dialog says, in all its languages.
struct ConsentText {
  struct Localization {
    std::string language;  // "ENGLISH", or "DEFAULT".
    std::string header;
    std::string body;
    std::string learnMoreText;
    std::string learnMoreLink;
    std::string confirmText;
    std::string optInText;
    std::string optOutText;
    std::string optOutDetails;
  };

  // Throws JsonError, also for JSON that lacks the stamp, the texts or the words of an answer.
  static ConsentText Parse(std::string_view json);

  // Else the last default, else the first.
  const Localization& In(std::string_view language) const;

  int lastUpdated = 0;  // Newer texts have a higher one.
  std::vector<Localization> texts;
};

}  // namespace game
