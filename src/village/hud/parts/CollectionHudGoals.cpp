/*
 * Shows the village's goals and answers taps on them. The goal button follows the next mission
 * that is not yet won, and a tap on it opens a popup that can lead on to the level. The button for
 * a won mission runs whatever call-back was last handed in. Both start hidden and appear only when
 * UpdateMissionGoalHud or ShowMissionCompleteHud is called.
 */
#include "village/hud/parts/CollectionHudGoals.h"

#include "content/placeables/WumpleDatabase.h"
#include "foundation/objects/Listen.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionHuds.h"
#include "progression/missions/MissionService.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/locations/LocationGoalHud.h"
#include "village/quests/MissionPopups.h"

namespace game {

ENGINE_COMPONENT(CollectionHudGoals);

void CollectionHudGoals::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_missionGoalHud", m_missionGoalHud);
  f("m_missionCompleteHud", m_missionCompleteHud);
  f("m_locationGoalHud", m_locationGoalHud);
}

void CollectionHudGoals::Subscribe(bool on) {
  // A change of location sets the location's hud up again by the same call as on start.
  Listen(on, CollectionPanesController::OnLocationChange, this, &Self::InitLocationGoalHud);
  if (m_missionGoalHud) Listen(on, m_missionGoalHud->ClickEvent, this, &Self::OnMissionGoalHudClicked);
  if (m_missionCompleteHud)
    Listen(on, m_missionCompleteHud->ClickEvent, this, &Self::OnMissionCompleteHudClicked);
}

void CollectionHudGoals::OnStart() {
  if (!VuvavedSaveService::Record()) return;
  SetShown(m_missionGoalHud, false);
  HideMissionCompleteHud();
  InitLocationGoalHud();
}

void CollectionHudGoals::InitLocationGoalHud() {
  if (m_locationGoalHud) m_locationGoalHud->SetElement(false);
}

// --- the next mission ---

void CollectionHudGoals::UpdateMissionGoalHud() {
  // May be empty when no mission is left. An empty optional compares as less than any number, so
  // the test below is then false and the button is hidden. With level index 9 as the highest won,
  // a mission at 12 is shown and one at 9 is not.
  const std::optional<int> levelIndex = MissionService::GetNextMissionLevelIndex();
  // One that is won has a button of its own.
  const bool isAhead = levelIndex > VuvavedSaveService::Record()->highestLevelCompletedIndex;
  SetShown(m_missionGoalHud, isAhead);
  // Indices count from zero and the player's levels from one, so index 12 is shown as level 13.
  if (isAhead && m_missionGoalHud)
    m_missionGoalHud->SetUI(*levelIndex + 1, MissionService::Instance()->GetMissionRewardIcon());
}

void CollectionHudGoals::OnMissionGoalHudClicked() {
  // Read again at the tap, so the popup shows the mission as it stands now and not as it was when
  // the button was last updated.
  const std::optional<int> levelIndex = MissionService::GetNextMissionLevelIndex();
  auto* popup = GetPopup<MissionGoalPopup>("MissionGoalPopup");
  if (!levelIndex || !popup) return;
  popup->SetGoalLevel(*levelIndex + 1);
  popup->SetRewardIcon(MissionService::Instance()->GetMissionRewardIcon());
  const std::string reward = MissionService::GetNpcRewardForMission(*levelIndex);
  // The tooltip is for rewards that the wumple database does not know; one that it has goes
  // without.
  popup->SetRewardToolTipEnabled(!Hub().m_wumpleDatabase->HasWumpleData(reward));
  ListenTo(*popup, true);
  OpenPopup(popup);
}

void CollectionHudGoals::ListenTo(MissionGoalPopup& popup, bool on) {
  Listen(on, popup.ConfirmEvent, this, &Self::OnMissionGoalPopupConfirmClicked);
  Listen(on, popup.CancelEvent, this, &Self::CloseMissionGoalPopup);
}

// Called only while the popup is up, by its own two events. The handlers come off before it is
// hidden, to match OnMissionGoalHudClicked, which puts them on.
void CollectionHudGoals::CloseMissionGoalPopup() {
  auto* popup = GetPopup<MissionGoalPopup>("MissionGoalPopup");
  ListenTo(*popup, false);
  HidePopup(popup);
}

void CollectionHudGoals::OnMissionGoalPopupConfirmClicked() {
  // The popup is closed and its handlers are off before the game is asked for, so nothing of it is
  // left open behind the level.
  CloseMissionGoalPopup();
  Hub().HandleGameplayRequested();
}

// --- a mission that is won ---

void CollectionHudGoals::ShowMissionCompleteHud(std::function<void()> callback) {
  onMissionComplete_ = std::move(callback);
  SetShown(m_missionCompleteHud, true);
}

void CollectionHudGoals::HideMissionCompleteHud() {
  // The stored call-back is kept; only the next ShowMissionCompleteHud replaces it.
  SetShown(m_missionCompleteHud, false);
}

void CollectionHudGoals::OnMissionCompleteHudClicked() {
  // A copy, for it may put another in its place.
  if (const auto callback = onMissionComplete_) callback();
}

}  // namespace game
