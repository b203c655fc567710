#pragma once

namespace game {

// The program of a development build: the game, and all that the tools add to its command line.
void RunWithTools(int count, char** words);

}  // namespace game
