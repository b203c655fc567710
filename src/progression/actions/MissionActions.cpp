// The questions and small steps around a mission's reward.

#include "playerdata/record/VuvavedPlayerData.h"
#include "progression/actions/CollectionAction.h"
#include "progression/missions/MissionService.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

class HasNextMissionAction : public CollectionDecision {
  bool Holds() override { return MissionService::HasNextMission(); }
};
ENGINE_GRAPH_ACTION(HasNextMissionAction);

class IsMissionInProgressAction : public CollectionDecision {
  bool Holds() override {
    return MissionService::HasNextMission() || !MissionService::HasCollectedLastMissionReward();
  }
};
ENGINE_GRAPH_ACTION(IsMissionInProgressAction);

// Whether the last level has freed somebody who is still to be paid out.
class WasWumpleCollectedAction : public CollectionDecision {
  bool Holds() override {
    return MissionService::IsMissionLevel(Record().highestLevelCompletedIndex) &&
           !MissionService::HasCollectedLastMissionReward();
  }
};
ENGINE_GRAPH_ACTION(WasWumpleCollectedAction);

// A mission needs no accepting.
class AcceptCurrentMissionAction : public CollectionStep {};
ENGINE_GRAPH_ACTION(AcceptCurrentMissionAction);

class CompleteMissionAction : public CollectionStep {
  void Do() override { MissionService::SetMissionRewardCollected(Record().highestLevelCompletedIndex); }
};
ENGINE_GRAPH_ACTION(CompleteMissionAction);

class ShowMissionCompleteHudAction : public CollectionAction {
  void Enter() override {
    if (!hud().m_missionCompleteHud) return Finish();
    hud().ShowMissionCompleteHud([hub = References().m_hud, finish = Finisher()] {
      const auto finishAfterHiding = finish;  // Hiding it may forget this call-back.
      hub->HideMissionCompleteHud();
      finishAfterHiding();
    });
  }
};
ENGINE_GRAPH_ACTION(ShowMissionCompleteHudAction);

class ShowMissionGoalHudAction : public CollectionStep {
  void Do() override { hud().UpdateMissionGoalHud(); }
};
ENGINE_GRAPH_ACTION(ShowMissionGoalHudAction);

}  // namespace
}  // namespace game
