#include "BubbleShooterFramework/loading/BaseGameInitializer.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/base/PerRun.h"
#include "engine/objects/GameObject.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "services/ads/Advertising.h"

namespace shooter {

engine::OrderedMap<std::string, std::any>& BaseGameInitializer::levelConfiguration() {
  static engine::PerRun<engine::OrderedMap<std::string, std::any>> configuration;
  return *configuration;
}

void BaseGameInitializer::PlayLevel(const std::string& sceneName, bool shouldShowBanner) {
  if (shouldShowBanner) game::Advertising::ShowAdBanner();
  LoadingScreen::LoadLevel(sceneName);
}

void BaseGameInitializer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_hud", m_hud);
}

void BaseGameInitializer::OnStart() {
  const bool isTesting = GetLevelConfiguration(isTestingKey, false);
  const Level level = GetLevelData();
  isTesting ? InitalizeTestGame(level) : InitializeGame(level);
}

}  // namespace shooter
