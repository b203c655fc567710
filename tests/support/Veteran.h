/*
 * Edits a player record in place until it looks like that of an experienced player: progress,
 * starting gifts, tutorials seen and locations opened. It saves nothing itself, so a caller who
 * needs the record on disk must save it afterwards.
 */
#pragma once

#include "content/constants/GameConstants.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

// Somebody who has won so many levels, knows every tutorial of the village, and has collected all that it
// would give on arrival.
inline void MakeVeteranOf(VuvavedPlayerData& record, int levelsWon) {
  // Indices count from zero, the other from one: 20 levels won give index 19 here and 20 in
  // lastLevelCompleted.
  record.highestLevelCompletedIndex = levelsWon - 1;
  record.lastLevelCompleted = levelsWon;
  record.levelIndexOfLastCollectedMissionReward = levelsWon - 1;
  // Coins and berries are booked under the same guid, so a record that already has its coins gets
  // neither again.
  if (!record.coinTransactions.Has(record.NewCoinsGuid)) {
    record.AddCoins(GameConstants::GetInt(GameConstantsKeys::NewUserCoins), record.NewCoinsGuid);
    record.AddWumpleBerries(GameConstants::GetInt(GameConstantsKeys::NewUserBerries), record.NewCoinsGuid);
  }
  record.dailyGiftLastTimeAwarded = engine::DateTime::Now();
  record.completedFtues.insert(
      record.completedFtues.end(),
      {"zinnetFTUE", "brunFTUE", "quilFTUE", "tumbFTUE", "rLFTUE", "lMFTUE", "dMFTUE", "remFTUE", "rem2FTUE",
       "rem3FTUE", "warFTUE", "INITIAL_LOCATION_FTUE", "SOCIAL_CONFIGURE_FTUE",
       "vuvaved_initial_ftue_play_button"});
  for (bool* isKnown :
       {&record.hasSeenQuestFtue, &record.shopFTUEPopupShown, &record.coinShopFTUEPopupShown,
        &record.wumpleberryFTUEShown, &record.wumpleberryDecorationsFTUEShown, &record.wumpleRequestFTUEShown,
        &record.placementStorageFTUEShown, &record.rewardedAdsFTUEShown, &record.carouselFTUEShown})
    *isKnown = true;
  // Must come before the lines below, which copy the unlocked locations as they stand now.
  record.CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
  record.locationsSeenInventory = record.locationsSeenFirstTimeInventory = record.UnlockedCollectionLocations;
  record.RewardedDecorationLocations = record.UnlockedCollectionLocations;
  for (const std::string& location : record.UnlockedCollectionLocations) record.AddPlayerLocation(location);
}

}  // namespace game
