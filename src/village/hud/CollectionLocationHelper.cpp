/*
 * Puts one location on sale by writing its id and end time into the player's record, for as many
 * hours as the game constants say, unless an earlier sale still runs.
 */
#include "village/hud/CollectionLocationHelper.h"

#include "content/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

void CollectionLocationHelper::StartLocationSaleIfNoneRunning(const std::string& newLocationIdForSale,
                                                              VuvavedSaveService* saveService) {
  constexpr const char* kName = "CollectionLocationHelper";
  if (newLocationIdForSale.empty())
    return LogIt::Error(kName, "Cannot start a new location sale for a missing newLocationIdForSale");
  if (!saveService) return LogIt::Error(kName, "Cannot start a new location sale with missing playerData");

  VuvavedPlayerData& record = saveService->playerData;
  const engine::DateTime now = ServerTime::Now();
  // The end itself still belongs to the sale: with an end at tick 1000, a call at 1000 changes
  // nothing and one at 1001 starts the next. Without an id no sale counts as running, whatever the
  // end time says.
  if (!record.NewLocationIdForSale.empty() && now.Ticks() <= record.NewLocationSaleEndTime) return;
  if (!GameConstants::ConstantsLoaded()) return;
  const int hours = GameConstants::TryGetInt(GameConstantsKeys::LocationSaleIamHourLength).value_or(0);
  // A missing constant has become 0 above. Stopping here leaves the record untouched, so a later
  // call can still start the sale.
  if (hours <= 0) return;

  const engine::DateTime end = now + engine::TimeSpan::FromHours(hours);
  record.NewLocationIdForSale = newLocationIdForSale;
  record.NewLocationSaleEndTime = end.Ticks();
  LogIt::Brask(kName, "Set new location sale for " + newLocationIdForSale + " to end at " +
                          end.Format(GameConstants::EVENT_DATE_FORMAT));
}

}  // namespace game
