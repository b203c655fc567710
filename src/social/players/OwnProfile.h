#pragma once

#include <optional>
#include <string>

#include "social/players/AvatarIndexes.h"

namespace engine {
class Fields;
}

namespace game {

// The name and picture that the player had last, on whatever server: one that has none of theirs yet is told.
// They stand in the preferences, one entry for each user of the identity service.
struct OwnProfile {
  std::string name;
  std::optional<AvatarIndexes> picture;

  static OwnProfile Last();
  static void KeepName(const std::string& name);
  static void KeepPicture(const AvatarIndexes& picture);
  // For who goes on with the same game as another user.
  static void BringAlong(const std::string& userBefore, const std::string& userId);

  void Fields(engine::Fields& f);
};

}  // namespace game
