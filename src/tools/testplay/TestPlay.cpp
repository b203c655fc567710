/*
 * Tells the gameplay scene which level file to try out and with which test game. The choice is
 * held in the initializer's template and configuration; TestPlayFile reads the path back from
 * there, and CanLoadTestPlay loads that file anew, so its answer reflects the file at that moment.
 */
#include "tools/testplay/TestPlay.h"

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "level/play/WumpleGameInitializer.h"
#include "tools/testplay/WinProgressPopup.h"
#include "ui/popups/AddedPopups.h"

namespace game {

using Initializer = WumpleGameInitializer;

void InstallTestPlay() {
  *Initializer::testGameTemplate = kPlainTestGame;
  addedPopupKeys->push_back(WinProgressPopup::kKey);
}

void ChooseTestPlay(const std::string& file, const char* testGame, int levelIndex) {
  *Initializer::testGameTemplate = testGame;
  Initializer::Choose({.levelIndex = levelIndex, .testFile = file});
}

std::string TestPlayFile() {
  return Initializer::GetLevelConfiguration(Initializer::levelAbsoluteFilepathKey, std::string());
}

bool CanLoadTestPlay() {
  return LevelLoader::Instance().TryLoadFromAbsolutePath(TestPlayFile()) != nullptr;
}

}  // namespace game
