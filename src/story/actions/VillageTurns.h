#pragma once

namespace game {

// What the game wants of the player in the village, such as lessons, news and offers, takes turns: two things
// at a visit. What is left waits for another.
class VillageTurns {
 public:
  static void Begin();
  static void End();
  // Whether there is one for what comes next. What came before has taken its own if it has kept the player
  // busy, also with something that he has turned to himself.
  static bool IsNextLeft();
};

}  // namespace game
