/*
 * Gives the parts of an attempt short ways to the VuvavedActualGame on their object, to the
 * player's record and to its saving.
 */
#include "level/attempt/LevelPart.h"

#include "level/play/VuvavedActualGame.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

VuvavedActualGame& LevelPart::Attempt() const {
  return The<VuvavedActualGame>();
}

VuvavedPlayerData& LevelPart::Record() {
  return *VuvavedSaveService::Record();
}

void LevelPart::Save(bool shouldSync) {
  VuvavedSaveService::Instance()->Save(shouldSync);
}

}  // namespace game
