#pragma once

#include <string>

namespace game {

// The two games that try a level out. The plain one has the game's own popups and leads to the title; the
// editor's shows statistics and leads back to the editor.
inline constexpr const char* kPlainTestGame = "TestPlay/TestGame";
inline constexpr const char* kEditorsTestGame = "TestPlay/VuvavedTestGame";

// Gives the game the plain test game, and the popup of the other.
void InstallTestPlay();

// From now on the gameplay scene tries out the level file at that path, until another level is started. Its
// title and its backdrop go by the index.
void ChooseTestPlay(const std::string& file, const char* testGame = kPlainTestGame, int levelIndex = 0);
std::string TestPlayFile();
// Whether that file is still there, and a level.
bool CanLoadTestPlay();

}  // namespace game
