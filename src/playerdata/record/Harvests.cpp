/*
 * Works out how long the berries still need from the last harvest and a set number of minutes.
 */
#include "playerdata/record/Harvests.h"

#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

engine::TimeSpan TimeUntilRipe(const VuvavedPlayerData& record) {
  const int minutes = GameConstants::GetInt(GameConstantsKeys::WumpleBerriesRefreshDurationInMinutes);
  // Collected at 12:00 with 30 minutes to wait, at 12:10 it gives 20.
  return record.wumpleBerriesLastCollectedTime + engine::TimeSpan::FromMinutes(minutes) -
         ServerTime::BestGuess();
}

}  // namespace game
