/*
 * Looks texts up in one table, by language and then by id. The table is built on first use from
 * the CSV that comes with the game, and later CSVs are merged over it cell by cell, so newer texts
 * win. After a merge LanguageChangeEvent tells listeners to refresh.
 */
#include "foundation/Localization.h"

#include <unordered_map>

#include "engine/machine/Csv.h"
#include "engine/machine/Format.h"
#include "engine/resources/Asset.h"

namespace game {
namespace {

using Texts = std::unordered_map<std::string, std::string>;

using Table = std::unordered_map<std::string, Texts>;

std::string s_language = "English";

void AddTexts(Table& table, std::string_view csv) {
  engine::CsvLine languages;
  engine::ReadCsv(csv, [&](int index, const engine::CsvLine& cells) {
    if (index == 0) languages = cells;
    for (std::size_t i = 1; index > 0 && i < std::min(cells.size(), languages.size()); ++i)
      if (!cells[i].empty()) table[languages[i]][cells[0]] = cells[i];
  });
}

// Begins with the texts that come with the game.
Table& LocalizationTable() {
  static Table table = [] {
    Table builtIn;
    std::string csv;
    if (engine::ReadResource("Localization.csv", csv)) AddTexts(builtIn, csv);
    return builtIn;
  }();
  return table;
}

}  // namespace

std::string Localization::GetText(const std::string& id) {
  // For a language without texts this adds an empty entry, so the search below just fails.
  const Texts& texts = LocalizationTable()[s_language];
  auto text = texts.find(id);
  return text == texts.end() ? " " + id : text->second;
}

bool Localization::HasTextId(const std::string& id) {
  return LocalizationTable()[s_language].contains(id);
}

std::string Localization::ConvertFloat(double amount, std::string_view format) {
  const std::string kCulture = "Numerical";
  engine::NumberCulture culture;
  // Asked first, because for a missing text GetText would return the id, which is no culture.
  if (HasTextId(kCulture)) culture = engine::NumberCulture::Of(GetText(kCulture));
  return engine::FormatNumber(amount, format, culture);
}

void Localization::ParseCSV(std::string_view csv) {
  AddTexts(LocalizationTable(), csv);
  LanguageChangeEvent();
}

}  // namespace game
