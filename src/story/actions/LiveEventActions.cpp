// The actions that set the live events and their buttons up, and introduce them. A button that the scene
// lacks has nothing to show.

#include "engine/base/PerRun.h"
#include "events/calendar/RunningEvents.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/minimap/MinimapEventPopups.h"
#include "foundation/logging/LogIt.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "progression/missions/MissionService.h"
#include "services/messages/IAM.h"
#include "story/actions/CollectionAction.h"
#include "story/actions/VillageTurns.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/events/AreaChallengeModeHUD.h"
#include "village/events/ChallengeModeHUD.h"
#include "village/events/SeasonalEventHUD.h"
#include "village/events/VuvavedMinimapEventHUD.h"
#include "village/hud/CollectionController.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudEvents.h"

namespace game {
namespace {

// What ran when the village last showed it.
engine::PerRun<std::vector<std::string>> shownEvents;

// Until an event begins or ends, or a sync has told of a mission that is to be paid.
class AwaitEventDateAction : public CollectionAction {
  void Enter() override { FinishAfter(AwaitDate()); }

  // Polls once a second against the list that ShowLiveEventsAction stored. If A was shown and only
  // A runs on entry, the start of B ends the loop and new turns begin. If B already runs on entry,
  // the loop is skipped, and the step ends after the last second without new turns.
  static engine::Routine AwaitDate() {
    // What changed during the visit gives what is owed, and no more turns.
    const bool isNewVisit = RunningEvents() == *shownEvents;
    while (RunningEvents() == *shownEvents && !MissionService::IsRewardDue()) co_await engine::Seconds(1);
    // The server's time is told in whole seconds, and may have yet to get there.
    co_await engine::Seconds(1);
    // Decided before the loop, because the same comparison may give another answer by now. A
    // mission reward that falls due ends the wait too, and begins turns if the lists matched on
    // entry.
    if (isNewVisit) VillageTurns::Begin();
  }
};
ENGINE_GRAPH_ACTION(AwaitEventDateAction);

// Brings the HUD up to date, then stores the running events as the baseline for
// AwaitEventDateAction. With an outdated baseline that wait would see a difference at once and
// end.
class ShowLiveEventsAction : public CollectionStep {
  void Do() override {
    hud().events->ShowWhatRuns();
    if (hud().m_seasonalEventHud) hud().m_seasonalEventHud->Refresh();
    *shownEvents = RunningEvents();
  }
};
ENGINE_GRAPH_ACTION(ShowLiveEventsAction);

// --- seasonal events ---

class InitializeSeasonalEventHUDAction : public CollectionAction {
  // Finisher gives a callback that ends the step, so Enter can return while the HUD is still at
  // work.
  void Enter() override { SeasonalEventHUD::Initialize(Finisher()); }
};
ENGINE_GRAPH_ACTION(InitializeSeasonalEventHUDAction);

class CheckSeasonalEventHUDAction : public CollectionAction {
  void Enter() override { SeasonalEventHUD::CheckEvent(Finisher()); }
};
ENGINE_GRAPH_ACTION(CheckSeasonalEventHUDAction);

class PopSeasonalQuestRewardIfCompletedAction : public CollectionAction {
  void Enter() override {
    // Without the HUD nobody would call the finisher, and the step would not end.
    if (!hud().m_seasonalEventHud) return Finish();
    hud().m_seasonalEventHud->OpenRewardSequencePopup(Finisher());
  }
};
ENGINE_GRAPH_ACTION(PopSeasonalQuestRewardIfCompletedAction);

// --- event maps ---

class InitializeMinimapEventHUDAction : public CollectionAction {
  void Enter() override {
    if (!hud().m_minimapHud) return Finish();
    // Both callbacks hold their own copy of finish, as they may run after Enter has returned. A
    // HUD that is not shown ends the step directly. Otherwise the step lasts until the message has
    // answered, whatever the answer is.
    hud().m_minimapHud->Init([finish = Finisher()](bool isShown) {
      if (!isShown) return finish();
      IAM::Request("iam.screen.initializedMinimap", {}, [finish](bool) { finish(); });
    });
  }
};
ENGINE_GRAPH_ACTION(InitializeMinimapEventHUDAction);

class CheckStateMinimapEventHUDAction : public CollectionAction {
  void Enter() override {
    if (!hud().m_minimapHud) return Finish();
    hud().m_minimapHud->CheckState(Finisher());
  }
};
ENGINE_GRAPH_ACTION(CheckStateMinimapEventHUDAction);

class TellOfMissedMapAction : public CollectionAction {
  // Tell is started only for a map whose time has run out. It waits for the telling to end before
  // the HUD is refreshed.
  void Enter() override { MinimapEventManager::HasRunOutOfTime() ? FinishAfter(Tell()) : Finish(); }
  engine::Routine Tell() {
    co_await TellOfMissedMap();
    hud().events->ShowWhatRuns();  // Joins the next.
  }
};
ENGINE_GRAPH_ACTION(TellOfMissedMapAction);

// --- Brunko's challenge ---

class InitializeBrunkosChallengeModeAction : public CollectionStep {
  void Do() override { collectionController().InitializeChallengesMode(); }
};
ENGINE_GRAPH_ACTION(InitializeBrunkosChallengeModeAction);

class InitializeBrunkosChallengeHUD : public CollectionStep {
  void Do() override {
    if (hud().m_challengeModeHud) hud().m_challengeModeHud->InitHUD();
  }
};
ENGINE_GRAPH_ACTION(InitializeBrunkosChallengeHUD);

// Once for each challenge.
class PopBrunkosLeaderboardFirstTimeAction : public ShowPopupAction {
  void Enter() override {
    if (!ChallengeManager::challengeIsInProgress() || !hud().m_challengeModeHud) return Finish();
    const auto challenge = ChallengeManager::GetCurrentChallengeState();
    // An empty id would leave the bare key prefix below, and all such challenges would share one
    // flag.
    if (!challenge || challenge->challengeId.empty()) {
      LogIt::Error(this, "Challenge in progress and active challenge mismatch.");
      return Finish();
    }
    // A challenge with the id "c7" gets the key "KEY_FIRSTTIME_LEADERBOARDOPENc7", so the next id
    // opens the leaderboard anew.
    const std::string key = "KEY_FIRSTTIME_LEADERBOARDOPEN" + challenge->challengeId;
    if (SecurePlayerPrefs::GetInt(key) != 0) return Finish();
    hud().m_challengeModeHud->OpenBrunkosChallengeLeaderboard(Finisher());
    // Stored as soon as the leaderboard was asked for, without waiting for the player to close it.
    SecurePlayerPrefs::SetInt(key, 1);
    SecurePlayerPrefs::Save();
  }
};
ENGINE_GRAPH_ACTION(PopBrunkosLeaderboardFirstTimeAction);

// --- the challenge of an area ---

class InitializeAreaChallengeModeAction : public CollectionStep {
  void Do() override { collectionController().InitializeAreaChallengesMode(); }
};
ENGINE_GRAPH_ACTION(InitializeAreaChallengeModeAction);

// Brunko's challenge comes first.
class InitializeAreaChallengeHUD : public CollectionStep {
  void Do() override {
    if (!ChallengeManager::challengeIsInProgress() && hud().m_areaChallengeModeHud)
      hud().m_areaChallengeModeHud->InitHUD();
  }
};
ENGINE_GRAPH_ACTION(InitializeAreaChallengeHUD);

// Opens the advice on a running area challenge the first time. Unlike the leaderboard above, it
// builds no key of its own: AreaChallengeManager answers whether this is the first time and is
// told once it was shown.
class PopAreaChallengeLeaderboardFirstTimeAction : public ShowPopupAction {
  void Enter() override {
    const bool isNew =
        AreaChallengeManager::challengeIsInProgress() && AreaChallengeManager::IsFirstTimeOnAreaChallenge();
    if (!isNew || !hud().m_areaChallengeModeHud) return Finish();
    hud().m_areaChallengeModeHud->OpenAreaChallengeAdvise(Finisher());
    // Reached only if the HUD was there to open the advice, so a scene without it does not use up
    // the first time.
    AreaChallengeManager::SetFirstTimeChallengeShowed();
  }
};
ENGINE_GRAPH_ACTION(PopAreaChallengeLeaderboardFirstTimeAction);

}  // namespace
}  // namespace game
