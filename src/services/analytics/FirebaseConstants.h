#pragma once

namespace game {

// What analytics tells of the level under way.
class FirebaseConstants {
 public:
  static inline int BubbleCountBeginning = 0;
};

}  // namespace game
