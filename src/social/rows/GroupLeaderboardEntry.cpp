/*
 * Binds the parts of a team's challenge entry to their field names; the members are public, for
 * other code to fill.
 */
#include "social/rows/GroupLeaderboardEntry.h"

#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"

namespace game {

ENGINE_COMPONENT(GroupLeaderboardEntry);

void GroupLeaderboardEntry::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("groupName", groupName);
  f("position", position);
  f("avatar", avatar);
  f("levelIndex", levelIndex);
}

}  // namespace game
