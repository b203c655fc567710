/*
 * Writes the new location into the player's record and then tells the village's graph, with a
 * brake for taps that come too fast.
 */
#include "village/locations/LocationChange.h"

#include "engine/graphs/StateGraph.h"
#include "engine/objects/Time.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"

namespace game {

bool LocationChange::AcceptTap(long long& lastClickedFrame) {
  constexpr int kFramesBetweenTaps = 50;
  // After a tap at frame 100, those up to 149 are refused and 150 counts. A refused tap doesn't
  // move the mark, so impatient tapping can't prolong the wait.
  if (engine::Time::Frame() < lastClickedFrame + kFramesBetweenTaps) {
    LogIt::Log("LocationItemViewModel", "Clicking way too early.");
    return false;
  }
  lastClickedFrame = engine::Time::Frame();
  return true;
}

void LocationChange::GoTo(const std::string& locationId, engine::StateGraph* village,
                          const std::string& event) {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // The record comes before the event, since whoever handles that reads the new location from it.
  record.CurrentCollectionLocationId = locationId;
  AddOnce(record.locationsSeenInventory, locationId);
  if (village) village->SendEvent(event);
}

void LocationChange::GoToPicked(const std::string& locationId, engine::StateGraph* village,
                                const std::string& event) {
  NewPopupService::Instance()->CloseAllPopups();
  GoTo(locationId, village, event);
}

}  // namespace game
