#pragma once

#include <string>

#include "engine/routines/Task.h"

namespace engine {
class GameObject;
}

namespace game {

// The pictures that friends, and who asks to be one, have chosen in the game, as of the last reading of them.
class FriendPortraits {
 public:
  // Over when the friends have been asked for anew, or can't be read.
  static engine::Task<> Read();
  // On the ProfilePicture at or below the place, which stays as authored for a stranger. Knows the player's
  // own too.
  static void Show(const engine::GameObject& place, const std::string& playerId);
};

}  // namespace game
