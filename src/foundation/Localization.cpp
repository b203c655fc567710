#include "foundation/Localization.h"

#include <unordered_map>

#include "engine/machine/Csv.h"

namespace game {
namespace {

using Texts = std::unordered_map<std::string, std::string>;

std::unordered_map<std::string, Texts> localizationTable;
std::string s_language = "English";

}  // namespace

std::string Localization::GetText(const std::string& id) {
  const Texts& texts = localizationTable[s_language];
  auto text = texts.find(id);
  return text == texts.end() ? " " + id : text->second;
}

bool Localization::HasTextId(const std::string& id) {
  return localizationTable[s_language].contains(id);
}

void Localization::ParseCSV(std::string_view csv) {
  engine::CsvLine languages;
  engine::ReadCsv(csv, [&](int index, const engine::CsvLine& cells) {
    if (index == 0) languages = cells;
    for (std::size_t i = 1; index > 0 && i < std::min(cells.size(), languages.size()); ++i)
      if (!cells[i].empty()) localizationTable[languages[i]][cells[0]] = cells[i];
  });
}

}  // namespace game
