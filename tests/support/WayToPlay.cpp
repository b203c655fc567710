// A GameTest's way through the title and the village.

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/device/Input.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/AgeGatePopup.h"
#include "services/messages/IAM.h"
#include "story/cinematics/CutsceneDirector.h"
#include "support/GameTest.h"
#include "support/Veteran.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

// The title's budgets together, and a little for the player's answers.
constexpr double kLongestStart = 65;
// The dim layer of the last popup takes touches for so long.
constexpr double kDimFades = 0.4;
// How it all began, told to a new player.
constexpr double kStoryLasts = 16;

bool IsCalm() {
  return !NewPopupService::Instance()->IsTransitioning();
}

}  // namespace

void GameTest::StartToPlay() {
  Start();
  ReachPlay();
}

void GameTest::ReachPlay() {
  const auto answerUntilPlay = [this] {
    if (!IsCalm()) return false;
    if (auto* ageGate = dynamic_cast<AgeGatePopup*>(NewPopupService::Instance()->ActivePopup())) {
      ageGate->AgeReceived(30);
      return false;
    }
    if (auto* form = engine::FindFirst<online::PlatformSheet>()) {
      form->Close("Agree");
      return false;
    }
    return Play().IsShown("PlayButton");
  };
  Play().WaitUntil("the title offers Play", answerUntilPlay, kLongestStart);
  Play().Wait(kDimFades);
}

void GameTest::EnterGame() {
  const std::string from = engine::World::Instance().ActiveSceneName();
  Play().Tap("PlayButton");
  const auto fetchUntilOpen = [&] {
    if (IsCalm() && Play().IsShown("ConnectToInternetPopup(Clone)")) Play().Tap("Ok");
    // The first press tells of a new challenge.
    if (IsCalm() && Play().IsShown("AreaChallengeAdvisePopup(Clone)")) {
      AwaitVillage();
      Play().Tap("PlayButton");
    }
    const std::string& scene = engine::World::Instance().ActiveSceneName();
    return scene != from && scene != CutsceneDirector::kScene && !shooter::LoadingScreen::IsLoading();
  };
  Play().WaitUntil("the next scene is open", fetchUntilOpen, 30 + kStoryLasts);
}

void GameTest::MakeVeteran(int levelsWon) {
  MakeVeteranOf(*VuvavedSaveService::Record(), levelsWon);
}

void GameTest::StartInVillage(int levelsWon, const std::function<void()>& prepare) {
  StartToPlay();
  MakeVeteran(levelsWon);
  if (prepare) prepare();
  EnterGame();
  AwaitVillage();
}

void GameTest::AwaitVillage() {
  const auto closeUntilAtRest = [this] {
    const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
    if (!graph || shooter::LoadingScreen::IsLoading() || !IsCalm()) return false;
    if (!NewPopupService::Instance()->ActivePopup() && !engine::Input::IsAllTaken())
      return graph->CurrentState() == "Rest" && IAM::InAppMessageStatus() == IAMState::IDLE;
    Play().Back();
    return false;
  };
  Play().WaitUntil("the village is at rest", closeUntilAtRest, 40);
  Play().Wait(kDimFades);
}

void GameTest::EnterLevel() {
  // Play doesn't answer while the village asks for messages.
  Play().WaitUntil("no message is asked for", [] { return IAM::InAppMessageStatus() == IAMState::IDLE; });
  EnterGame();
}

}  // namespace game
