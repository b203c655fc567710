#pragma once

#include <functional>
#include <string>

#include "engine/routines/Task.h"
#include "social/players/AvatarIndexes.h"

namespace game {

// Answers the id of the text that says what was not saved; an empty one if all was. What the player has
// changed is kept until the server has answered: after a kill, or when somebody signs in who goes on in the
// player's place, it is told by CheckProfile. It's taken back after a few seconds without an answer, but only
// while the player awaits that word: who has turned to something else takes it for saved, and so it will be.
engine::Task<std::string> SaveNameAndPicture(std::string name, AvatarIndexes picture,
                                             std::function<bool()> isAwaited);

}  // namespace game
