#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/data/Format.h"

namespace game {

class DownloadManager;

// LATAM is the Spanish of Latin America.
enum class Language {
  English,
  French,
  Italian,
  German,
  Spanish,
  Dutch,
  LATAM,
  Portuguese,
  Meow,
  UNDEFINED,
};
ENGINE_ENUM(Language, English, French, Italian, German, Spanish, Dutch, LATAM, Portuguese, Meow, UNDEFINED)

// Every text that the player reads, by language and id, and numbers as the language writes them. A language
// goes by its English name.
class Localization {
 public:
  // Texts or language have changed.
  static inline engine::Event<> LanguageChangeEvent;

  // Reads the texts that are on the device, in whose language the game begins. Newer ones come through the
  // manager, if there is one, while the game runs.
  static void CreateInstance(DownloadManager* downloadManager);

  static void SetLanguage(std::string newLanguage);
  static void SetLanguage(Language language) { SetLanguage(engine::EnumName(language)); }
  static const std::string& GetLanguage();
  // English for a language that has no value of its own.
  static Language GetLanguageEnum();
  // Those of the file that was read last.
  static std::vector<std::string> GetActiveLanguages();

  // In the current language, or in another that is given; a blank and the id for a text that is missing.
  static std::string GetText(const std::string& id, const std::string& selectedLanguage = {});
  static bool HasTextId(const std::string& id);

  // 12,345
  static std::string ConvertInt(int amount);
  // With the decimals that the format names: "N0", "N2".
  static std::string ConvertFloat(double amount, std::string_view format);
  // 123.45K
  static std::string ConvertLargeInt(int amount);

  // Adds texts: first a line of languages, then one for each id. A cell that is empty leaves the text as it
  // was.
  static void ParseCSV(std::string_view csv);

 private:
  static void LoadLocalizationFromCSV(const DownloadManager* downloadManager);
  static void CheckWeActuallyHaveKeysForOurLanguage();
};

}  // namespace game
