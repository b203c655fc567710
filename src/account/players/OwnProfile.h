#pragma once

#include <optional>
#include <string>

#include "account/players/AvatarIndexes.h"

namespace engine {
class Fields;
}

namespace game {

// The name and picture that the player had last, on whatever server: one that has none of theirs yet is told.
struct OwnProfile {
  std::string name;
  std::optional<AvatarIndexes> picture;

  static OwnProfile Last();
  static void KeepName(const std::string& name);
  static void KeepPicture(const AvatarIndexes& picture);
  // When somebody else goes on here.
  static void Forget();

  void Fields(engine::Fields& f);
};

}  // namespace game
