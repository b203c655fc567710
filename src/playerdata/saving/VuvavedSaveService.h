#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Owns the player's record.
class VuvavedSaveService : public engine::Component, public Singleton<VuvavedSaveService> {
 public:
  VuvavedPlayerData playerData;
};

}  // namespace game
