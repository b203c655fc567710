#pragma once

#include <functional>

#include "village/hud/parts/CollectionHudPart.h"

namespace game {

class LocationGoalHud;
class MissionCompleteHud;
class MissionGoalHud;
class MissionGoalPopup;

// What the village has the player aim at: the next mission, the one that is won, and the current location.
class CollectionHudGoals : public CollectionHudPart {
 public:
  void UpdateMissionGoalHud();
  void OnMissionGoalHudClicked();
  // The call-back answers a tap on it, in place of any earlier one.
  void ShowMissionCompleteHud(std::function<void()> callback);
  void HideMissionCompleteHud();
  void InitLocationGoalHud();

  void Fields(engine::Fields& f) override;

  // Both may be absent.
  engine::Ref<MissionCompleteHud> m_missionCompleteHud;
  engine::Ref<LocationGoalHud> m_locationGoalHud;

 protected:
  void Subscribe(bool on) override;
  void OnStart() override;

 private:
  using Self = CollectionHudGoals;

  void OnMissionCompleteHudClicked();
  void ListenTo(MissionGoalPopup& popup, bool on);
  void CloseMissionGoalPopup();
  void OnMissionGoalPopupConfirmClicked();

  engine::Ref<MissionGoalHud> m_missionGoalHud;
  std::function<void()> onMissionComplete_;
};

}  // namespace game
