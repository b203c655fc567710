/*
 * Translates between a theme's name and the file entries of an event. Applying a theme pairs its
 * files by position with a fixed list of roles; recognising one compares the event's files and its
 * win image with those of each theme. No theme name is written into the event, so it is worked out
 * from the files whenever it is needed.
 */
#include "tools/eventseditor/MinimapEventThemes.h"

#include <array>

#include "engine/base/Log.h"
#include "events/minimap/MinimapEventData.h"

namespace game {

ENGINE_COMPONENT(MinimapEventThemes);

namespace {

// Entry i here takes file i of a theme, so this order has to match that of filesToDownload.
constexpr std::array kRoles = {"ContentAtlas", "ContentTxt",           "UIAtlas", "UITxt", "BGAtlas",
                               "BGTxt",        "PostCard_Boosters.png"};
constexpr const char* kMapScene = "VuvavedMiniMap";

}  // namespace

void MinimapThemeData::Fields(engine::Fields& f) {
  f("name", name);
  f("filesToDownload", filesToDownload);
  f("facebookWinImageId", facebookWinImageId);
  f("loadFilesBeforeSceneLoad", loadFilesBeforeSceneLoad);
}

void MinimapEventThemes::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_minimapThemes", m_minimapThemes);
}

std::vector<std::string> MinimapEventThemes::GetAllThemeNames() const {
  std::vector<std::string> names;
  for (const MinimapThemeData& theme : m_minimapThemes) names.push_back(theme.name);
  return names;
}

void MinimapEventThemes::ModifyEventDataBasedOnTheme(const std::string& themeName,
                                                     MinimapEventData& event) const {
  const auto theme =
      std::ranges::find(m_minimapThemes.rbegin(), m_minimapThemes.rend(), themeName, &MinimapThemeData::name);
  if (theme == m_minimapThemes.rend()) return;
  const std::vector<std::string>& files = theme->filesToDownload;
  // A wrong number is logged either way. Six files leave the event unchanged; of eight the first
  // seven are used.
  if (files.size() != kRoles.size())
    engine::Log::Error("The number of files to download for minimap theme : " + themeName +
                       " seems incorrect");
  if (files.size() < kRoles.size()) return;
  event.filesToDownload.clear();
  for (std::size_t i = 0; i < kRoles.size(); ++i) event.filesToDownload[kRoles[i]] = files[i];
  event.facebookWinImage_id = theme->facebookWinImageId;
  event.loadFilesBeforeSceneLoad = {{kMapScene, theme->loadFilesBeforeSceneLoad}};
}

std::string MinimapEventThemes::GetThemeNameBasedOnEventData(const MinimapEventData& event) const {
  std::vector<std::string> files;
  for (const auto& [role, file] : event.filesToDownload) files.push_back(file);
  std::string name;
  // Repeated names count too: "a", "", "b" matches "", "b", "a", but not "a", "b", "b". Themes
  // that differ only in loadFilesBeforeSceneLoad can't be told apart here.
  for (const MinimapThemeData& theme : m_minimapThemes)
    if (CompareLists(files, theme.filesToDownload) && event.facebookWinImage_id == theme.facebookWinImageId)
      name = theme.name;
  return name;
}

}  // namespace game
