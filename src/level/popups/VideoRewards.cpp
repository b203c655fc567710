/*
 * Puts one booster or one heart into the player's data and then saves; the save comes last so that
 * it includes the gift.
 */
#include "level/popups/VideoRewards.h"

#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {

void GiveBoosterForVideo(BoosterType booster) {
  VuvavedSaveService::Record()->boosterInventory.Add(booster, 1);
  VuvavedSaveService::Instance()->Save(false);
}

void GiveLifeForVideo() {
  HeartService::Any().AddHeart();
  Analytics::Lives_Event(LifeEffector::VIDEO, -1);
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
