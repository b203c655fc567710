/*
 * Takes the player to the location named in m_locationID; OnClick only hands the id and the graph
 * on, and checks neither a lock nor the time between taps.
 */
#include "village/panes/LocationFTUEButton.h"

#include "engine/objects/Methods.h"
#include "village/locations/LocationChange.h"

namespace game {

ENGINE_COMPONENT(LocationFTUEButton);

void LocationFTUEButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_locationID", m_locationID);
}

void LocationFTUEButton::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OnClick", &LocationFTUEButton::OnClick);
}

void LocationFTUEButton::OnClick() {
  LocationChange::GoToPicked(m_locationID, LocationGoalHud::GetFSM());
}

}  // namespace game
