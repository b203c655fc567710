/*
 * Moves the player to another location in steps: a limit on how fast taps count, the change of the
 * player's record, and an event to the graph. MakeCurrent has to come before Announce, so that the
 * record already names the new location when the graph hears of it.
 */
#include "village/panes/LocationChange.h"

#include "engine/graphs/StateGraph.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"
#include "village/locations/LocationGoalHud.h"

namespace game {

ENGINE_COMPONENT(LocationFTUEButton);

bool LocationChange::AcceptTap(long long& lastClickedFrame) {
  constexpr int kFramesBetweenTaps = 50;
  // A tap counted at frame 100 makes those at 101 to 149 fail and one at 150 pass. A refused tap
  // leaves lastClickedFrame alone, so tapping on doesn't prolong the wait.
  if (engine::Time::Frame() < lastClickedFrame + kFramesBetweenTaps) {
    LogIt::Log("LocationItemViewModel", "Clicking way too early.");
    return false;
  }
  lastClickedFrame = engine::Time::Frame();
  return true;
}

void LocationChange::MakeCurrent(const std::string& locationId) {
  NewPopupService::Instance()->CloseAllPopups();
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.CurrentCollectionLocationId = locationId;
  // Being in this list is what takes the new badge off the location's card, see
  // LocationItemView::IsNew.
  AddOnce(record.locationsSeenInventory, locationId);
}

void LocationChange::Announce(engine::StateGraph* collectionFsm) {
  if (collectionFsm) collectionFsm->SendEvent(LocationGoalHud::EventName);
}

void LocationFTUEButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_locationID", m_locationID);
}

void LocationFTUEButton::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OnClick", &LocationFTUEButton::OnClick);
}

void LocationFTUEButton::OnClick() {
  LocationChange::MakeCurrent(m_locationID);
  LocationChange::Announce(engine::StateGraph::FindByName("FSM"));
}

}  // namespace game
