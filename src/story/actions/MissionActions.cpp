// The questions and small steps around a mission's reward.

#include "engine/objects/Time.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "progression/missions/MissionService.h"
#include "story/actions/CollectionAction.h"
#include "village/hud/AllInputLocked.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudGoals.h"

namespace game {
namespace {

// Whether the last level has freed somebody who is still to be paid out.
class WasWumpleCollectedAction : public CollectionDecision {
  bool Holds() override { return MissionService::IsRewardDue(); }
};
ENGINE_GRAPH_ACTION(WasWumpleCollectedAction);

// Until the player taps it. With a longest wait nothing else can be done meanwhile.
class ShowMissionCompleteHudAction : public CollectionAction {
  void Fields(engine::Fields& f) override { f("longestWait", longestWait); }
  void Enter() override {
    if (!hud().goals->m_missionCompleteHud) return Finish();
    FinishAfter(Show());
  }

  engine::Routine Show() {
    std::optional<AllInputLocked> lock;
    if (longestWait > 0) lock.emplace();
    const auto isTapped = std::make_shared<bool>(false);
    hud().goals->ShowMissionCompleteHud([isTapped] { *isTapped = true; });
    const double latest = engine::Time::Now() + longestWait;
    co_await engine::Until([&] { return *isTapped || (lock && engine::Time::Now() >= latest); });
    hud().goals->HideMissionCompleteHud();
  }

  double longestWait = 0;  // Seconds; 0 for no end.
};
ENGINE_GRAPH_ACTION(ShowMissionCompleteHudAction);

class ShowMissionGoalHudAction : public CollectionStep {
  void Do() override { hud().goals->UpdateMissionGoalHud(); }
};
ENGINE_GRAPH_ACTION(ShowMissionGoalHudAction);

}  // namespace
}  // namespace game
