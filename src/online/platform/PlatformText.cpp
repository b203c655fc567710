/*
 * Finds the line of Platform/Texts.csv whose first cell is the id asked for, and picks the cell
 * under the device's language. The first line of the table names the languages. All lookups share
 * one kept table, and a component puts the result on its object's text when it is created.
 */
#include "online/platform/PlatformText.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/canvas/Text.h"
#include "engine/data/Csv.h"
#include "engine/device/Device.h"
#include "engine/resources/Asset.h"

namespace online {
namespace {

constexpr const char* kFile = "Platform/Texts.csv";
constexpr std::size_t kEnglish = 1;

std::vector<engine::CsvLine> ReadTexts() {
  std::string csv;
  try {
    if (engine::ReadResource(kFile, csv)) return engine::ReadCsv(csv);
  } catch (const engine::DataError& error) {
    engine::Log::Error(std::string(kFile) + ": " + error.what());
  }
  return {};
}

}  // namespace

ENGINE_COMPONENT(PlatformText);

std::string PlatformText::Get(const std::string& id) {
  static engine::KeptResource<std::vector<engine::CsvLine>> texts(ReadTexts);
  const std::vector<engine::CsvLine>& lines = texts.Get();
  const auto line =
      std::ranges::find(lines, id, [](const engine::CsvLine& cells) -> auto& { return cells[0]; });
  // A line too short for English counts as missing, so the last return has a cell to fall back on.
  if (line == lines.end() || line->size() <= kEnglish) {
    engine::Log::Error(std::string(kFile) + " has no text " + id);
    return id;
  }
  // A line was found, so the table isn't empty and has a first line.
  const engine::CsvLine& languages = lines[0];
  const engine::Device& device = engine::Device::Instance();
  const std::string language = device.language == "Spanish" && device.IsInLatinAmerica() ? "LATAM" : device.language;
  // A line may have fewer cells than the header. A cell left empty falls through to English.
  for (std::size_t i = kEnglish; i < std::min(languages.size(), line->size()); ++i)
    if (languages[i] == language && !(*line)[i].empty()) return (*line)[i];
  return (*line)[kEnglish];
}

void PlatformText::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("id", id_);
}

void PlatformText::OnCreate() {
  Object().GetOrAdd<engine::Text>().SetText(Get(id_));
}

}  // namespace online
