/*
 * Fills a grid with a button for each resource under GYMLEVELSPATH, and starts the level whose
 * button is clicked. InitPopup runs at each intro and renews the paths and the buttons together,
 * because a button knows its level only by its index in m_gymLevels. The level itself is read on
 * the click, by a parser that depends on the path's ending.
 */
#include "tools/debug/popups/GymLevelsPopup.h"

#include <filesystem>

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "services/analytics/Analytics.h"
#include "tools/levels/LevelText.h"

namespace game {

ENGINE_COMPONENT(GymLevelsPopup);

std::shared_ptr<FlatLevelData> GymLevelsPopup::ReadLevel(const std::string& path) {
  std::string content;
  if (!engine::ReadResource(path, content)) {
    LogIt::Error("GymLevelsPopup", path + " can't be read");
    return nullptr;
  }
  // The comparison minds upper and lower case: "a.txt" is read as a level's text, while "a.TXT"
  // goes to the LevelLoader.
  if (!path.ends_with(".txt")) return LevelLoader::Instance().TryLoad(content, path);
  std::vector<std::string> problems;
  auto level = ReadLevelText(content, problems);
  for (const std::string& problem : problems) LogIt::Error("GymLevelsPopup", path + ": " + problem);
  return level;
}

void GymLevelsPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_contentSizeFitter", m_contentSizeFitter);
  f("m_gridParent", m_gridParent);
  f("m_gymItem", m_gymItem);
}

void GymLevelsPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  InitPopup();
}

void GymLevelsPopup::InitPopup() {
  while (!m_gridParent->Children().empty()) engine::DestroyNow(m_gridParent->Children().back());
  m_gymLevels = engine::ListResources(GYMLEVELSPATH);
  for (int index = 0; const std::string& path : m_gymLevels) {
    // Drops the folder and the last ending only: "LevelData/GymLevels/ice.v2.txt" is shown as
    // "ice.v2".
    const std::string name = std::filesystem::path(path).stem().string();
    engine::GameObject& item = engine::Instantiate(m_gymItem, m_gridParent.Get());
    item.SetName(name);
    item.GetInChildren<engine::Text>()->SetText(name);
    // The index is captured by value, since the loop's own variable moves on before a click can
    // come.
    item.GetInChildren<engine::Button>()->Clicked.Add(this, [this, index] { HandleGymButtonClick(index); });
    ++index;
  }
  if (!m_contentSizeFitter) return;
  m_contentSizeFitter->SetEnabled(false);
  m_contentSizeFitter->SetEnabled(true);
}

void GymLevelsPopup::HandleGymButtonClick(int index) {
  const auto level = ReadLevel(m_gymLevels.at(static_cast<std::size_t>(index)));
  // The popup stays as it is, and no load time is tracked for a level that doesn't start.
  if (!level) return;
  shooter::BaseGameInitializer::Start({.levelIndex = kLevelIndex, .gymLevel = level});
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::MINIMAP_GAME);
}

}  // namespace game
