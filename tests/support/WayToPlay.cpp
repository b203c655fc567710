// A GameTest's way through the title.

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "services/consent/AgeGatePopup.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

// The title's budgets together, and a little for the player's answers.
constexpr double kLongestStart = 65;
// The dim layer of the last popup takes touches for so long.
constexpr double kDimFades = 0.4;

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
  Play().Tap("PlayButton");
  const auto fetchUntilOpen = [this] {
    if (IsCalm() && Play().IsShown("ConnectToInternetPopup(Clone)")) Play().Tap("Ok");
    return engine::World::Instance().ActiveSceneName() != "Title" && !shooter::LoadingScreen::IsLoading();
  };
  Play().WaitUntil("the next scene is open", fetchUntilOpen, 30);
}

}  // namespace game
