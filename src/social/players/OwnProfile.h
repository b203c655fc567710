#pragma once

#include <optional>
#include <string>

#include "social/players/AvatarIndexes.h"

namespace engine {
class Fields;
}

namespace game {

// The name and picture that the player had last, on whatever server: one that doesn't know them yet is told.
// They stand in the preferences, one entry for each user of the identity service.
struct OwnProfile {
  std::string name;
  // None until the player has chosen one.
  std::optional<AvatarIndexes> picture;

  static OwnProfile Last();
  // Unless this device has made it up.
  static void KeepName(const std::string& name);
  // Whether the name that this device has made up is that of somebody who takes turns on it with the player.
  static bool IsMadeUpNameTaken();
  static void KeepPicture(const AvatarIndexes& picture);
  // For who goes on with the same game as another user.
  static void BringAlong(const std::string& userBefore, const std::string& userId);

  void Fields(engine::Fields& f);
};

}  // namespace game
