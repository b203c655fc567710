#pragma once

#include "engine/objects/Component.h"
#include "playerdata/VuvavedPlayerData.h"

namespace game {

// Owns the player's record.
class VuvavedSaveService : public engine::Component {
 public:
  static inline engine::Ref<VuvavedSaveService> Instance;

  VuvavedPlayerData playerData;
};

}  // namespace game
