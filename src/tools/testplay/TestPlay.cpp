#include "tools/testplay/TestPlay.h"

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "level/play/WumpleGameInitializer.h"
#include "tools/testplay/WinProgressPopup.h"
#include "ui/popups/AddedPopups.h"

namespace game {

using Initializer = WumpleGameInitializer;

void InstallTestPlay() {
  *Initializer::testGameTemplate = kPlainTestGame;
  addedPopupKeys->push_back(WinProgressPopup::kKey);
}

void ChooseTestPlay(const std::string& file, const char* testGame) {
  *Initializer::testGameTemplate = testGame;
  Initializer::SetLevelConfiguration(Initializer::isTestingKey, true);
  Initializer::SetLevelConfiguration(Initializer::levelAbsoluteFilepathKey, file);
}

bool CanLoadTestPlay() {
  const auto file = Initializer::GetLevelConfiguration(Initializer::levelAbsoluteFilepathKey, std::string());
  return LevelLoader::Instance().TryLoadFromAbsolutePath(file) != nullptr;
}

}  // namespace game
