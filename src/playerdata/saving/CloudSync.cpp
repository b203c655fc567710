#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

// There is no cloud copy to reach yet.
void VuvavedSaveService::SyncPlayerData(SyncCallback callback) {
  if (callback) callback(false, {});
}

}  // namespace game
