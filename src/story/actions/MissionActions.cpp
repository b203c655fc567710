// The questions and small steps around a mission's reward.

#include "playerdata/record/VuvavedPlayerData.h"
#include "progression/missions/MissionService.h"
#include "story/actions/CollectionAction.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudGoals.h"

namespace game {
namespace {

// Whether the last level has freed somebody who is still to be paid out.
class WasWumpleCollectedAction : public CollectionDecision {
  bool Holds() override { return MissionService::IsRewardDue(); }
};
ENGINE_GRAPH_ACTION(WasWumpleCollectedAction);

// Until the player taps it.
class ShowMissionCompleteHudAction : public CollectionAction {
  void Enter() override {
    const engine::Ref<CollectionHudGoals> goals = hud().goals;
    if (!goals->m_missionCompleteHud) return Finish();
    goals->ShowMissionCompleteHud([goals, finish = Finisher()] {
      goals->HideMissionCompleteHud();
      finish();
    });
  }
};
ENGINE_GRAPH_ACTION(ShowMissionCompleteHudAction);

class ShowMissionGoalHudAction : public CollectionStep {
  void Do() override { hud().goals->UpdateMissionGoalHud(); }
};
ENGINE_GRAPH_ACTION(ShowMissionGoalHudAction);

}  // namespace
}  // namespace game
