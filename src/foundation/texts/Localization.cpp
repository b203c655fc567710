#include "foundation/texts/Localization.h"

#include <list>
#include <memory>
#include <ranges>
#include <unordered_map>

#include "engine/base/AcrossRuns.h"
#include "engine/base/PerRun.h"
#include "engine/data/Csv.h"
#include "engine/device/Device.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/downloads/ContentFile.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

// Names the culture in which a language writes its numbers.
constexpr const char* kNumerical = "Numerical";
// The game's own texts, then those that the owners of the characters have to approve.
constexpr const char* kFiles[] = {"Localization.csv", "ApprovalLocalization.csv"};

using Texts = std::unordered_map<std::string, std::string>;
using Lines = std::vector<engine::CsvLine>;

// A table of texts that was read, the line of languages first.
struct Sheet {
  std::shared_ptr<const Lines> lines;
  // Whether its texts replace earlier ones for the same id. Until the first texts are in, the first counts.
  bool replaces = false;
};

engine::PerRun<std::vector<Sheet>> sheets;
// What they say together, for the languages that were asked for: most players read one.
engine::PerRun<std::unordered_map<std::string, Texts>> localizationTable;
engine::PerRun<std::string> s_language([] { return std::string("English"); });
engine::PerRun<engine::CsvLine> s_headerLine;
engine::PerRun<std::list<ContentFile>> files;
engine::PerRun<bool> isInitialized;

std::string WithLineBreaks(std::string text) {
  for (std::size_t at = text.find("\\n"); at != text.npos; at = text.find("\\n", at))
    text.replace(at, 2, "\n");
  return text;
}

void AddColumn(const Sheet& sheet, std::size_t column, Texts& texts) {
  for (const engine::CsvLine& cells : *sheet.lines | std::views::drop(1)) {
    if (cells[0].empty() || column >= cells.size() || cells[column].empty()) continue;
    const auto [text, isNew] = texts.try_emplace(cells[0]);
    if (isNew || sheet.replaces) text->second = WithLineBreaks(cells[column]);
  }
}

// Null for a language that no sheet has.
const Texts* TextsOf(const std::string& language) {
  const auto known = localizationTable->find(language);
  if (known != localizationTable->end()) return &known->second;
  if (language.empty()) return nullptr;
  Texts* texts = nullptr;
  for (const Sheet& sheet : *sheets) {
    const engine::CsvLine& languages = sheet.lines->front();
    for (std::size_t column = 1; column < languages.size(); ++column) {
      if (languages[column] != language) continue;
      if (!texts) texts = &(*localizationTable)[language];
      AddColumn(sheet, column, *texts);
    }
  }
  return texts;
}

const std::string* Find(const std::string& language, const std::string& id) {
  const Texts* texts = TextsOf(language);
  if (!texts) return nullptr;
  const auto text = texts->find(id);
  return text == texts->end() ? nullptr : &text->second;
}

// Throws when the text is no table.
std::shared_ptr<const Lines> ReadLines(std::string csv) {
  std::erase(csv, '\r');
  csv.erase(csv.find_last_not_of(" \t\n") + 1);
  csv.erase(0, csv.find_first_not_of(" \t\n"));
  auto lines = std::make_shared<const Lines>(engine::ReadCsv(csv));
  if (lines->empty() || lines->front().size() < 2)
    throw engine::DataError("the line of languages is missing");
  return lines;
}

// Throws, and leaves everything as it was, when the text is no table.
void AddTexts(const std::string& csv) {
  sheets->push_back(
      {engine::AcrossRuns::Get<const Lines>(csv, [&] { return ReadLines(csv); }), *isInitialized});
  *s_headerLine = sheets->back().lines->front();
  localizationTable->clear();
}

}  // namespace

// --- texts from files ---

void Localization::CreateInstance(DownloadManager* downloadManager) {
  const std::string& language = engine::Device::Instance().language;
  SetLanguage(language.empty() ? "English" : language);
  sheets->clear();
  localizationTable->clear();
  *isInitialized = false;
  LoadLocalizationFromCSV(downloadManager);
  *isInitialized = true;
  CheckWeActuallyHaveKeysForOurLanguage();
  Dispatch(LanguageChangeEvent);

  for (ContentFile& file : *files) {
    file.LoadedEvent.Add([] { Dispatch(LanguageChangeEvent); });
    file.KeepFresh(downloadManager);
  }
}

void Localization::LoadLocalizationFromCSV(const DownloadManager* downloadManager) {
  files->clear();
  for (const char* name : kFiles) {
    ContentFile& file =
        files->emplace_back(ContentSource{.fileName = name, .builtIn = name, .protection = Protection::Plain},
                            [](std::string_view csv, ContentFile::Origin) { AddTexts(std::string(csv)); });
    const bool isDownloaded = file.LoadDownloaded(downloadManager);
    // A copy from before the game's last update lacks the texts that came with it.
    const engine::CsvLine languages = *s_headerLine;
    file.LoadBuiltIn();
    if (isDownloaded) *s_headerLine = languages;
  }
}

void Localization::ParseCSV(std::string_view csv) {
  try {
    AddTexts(std::string(csv));
  } catch (const engine::DataError& error) {
    return LogIt::Error("Localization", std::string("ParseCSV: ") + error.what());
  }
  Dispatch(LanguageChangeEvent);
}

// --- the language ---

void Localization::SetLanguage(std::string newLanguage) {
  if (newLanguage == *s_language) return;
  if (ToLower(newLanguage) == "spanish" && engine::Device::Instance().IsInLatinAmerica())
    newLanguage = "LATAM";
  *s_language = std::move(newLanguage);
  Dispatch(LanguageChangeEvent);
}

void Localization::CheckWeActuallyHaveKeysForOurLanguage() {
  if (!TextsOf(*s_language)) SetLanguage(Language::English);
}

const std::string& Localization::GetLanguage() {
  return *s_language;
}

Language Localization::GetLanguageEnum() {
  Language language = Language::English;
  engine::ParseEnum(*s_language, language);
  return language;
}

std::vector<std::string> Localization::GetActiveLanguages() {
  std::vector<std::string> languages = *s_headerLine;
  if (!languages.empty()) languages.erase(languages.begin());
  std::erase(languages, "");
  return languages;
}

// --- texts and numbers ---

std::string Localization::GetText(const std::string& id, const std::string& selectedLanguage) {
  if (!*isInitialized || id.empty()) return {};
  const std::string* text = Find(*s_language, id);
  if (text && !selectedLanguage.empty()) text = Find(selectedLanguage, id);
  return text ? *text : " " + id;
}

bool Localization::HasTextId(const std::string& id) {
  return *isInitialized && !id.empty() && Find(*s_language, id);
}

std::string Localization::ConvertInt(int amount) {
  return ConvertFloat(amount, "N0");
}

std::string Localization::ConvertFloat(double amount, std::string_view format) {
  if (!*isInitialized) return {};
  if (!TextsOf(*s_language)) return " " + *s_language;
  const std::string* culture = Find(*s_language, kNumerical);
  if (!culture) return std::string(" ") + kNumerical;
  return engine::FormatNumber(amount, engine::ParseInt(format.substr(1)).value_or(2), *culture);
}

std::string Localization::ConvertLargeInt(int amount) {
  constexpr float kMost = 100'000;
  if (amount < 100'000 || !HasTextId(kNumerical)) return ConvertInt(amount);
  float value = static_cast<float>(amount) / 1000;
  const char* suffix = "K";
  for (const char* larger : {"M", "B"}) {
    if (value < kMost) break;
    value /= 1000;
    suffix = larger;
  }
  std::string text = ConvertFloat(value, "N2");
  // The larger the number, the fewer of its decimals have room.
  const std::size_t dropped = value >= 10'000 ? 3 : value >= 1'000 ? 1 : 0;
  return text.erase(text.size() - dropped) + suffix;
}

}  // namespace game
