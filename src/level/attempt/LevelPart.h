#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"

namespace game {

class VuvavedActualGame;
struct VuvavedPlayerData;

// Something that can happen in an attempt at a level: a win, a loss, a pause... It stands beside the
// VuvavedActualGame, which knows the attempt and all the ways out.
class LevelPart : public engine::Component {
 protected:
  VuvavedActualGame& Attempt() const;
  template <class Part>
  Part& The() const {
    return *Object().Get<Part>();
  }

  static VuvavedPlayerData& Record();
  static void Save(bool shouldSync);
};

}  // namespace game
