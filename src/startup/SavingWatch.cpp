#include "startup/SavingWatch.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "story/cinematics/CutsceneDirector.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

bool IsAnythingUnsaved() {
  return engine::Preferences::HasFailed() || engine::FileWriter::HasAnyFailed();
}

// Neither a win nor the opening story is covered.
bool IsPlayersTurn() {
  const auto* level = engine::FindFirst<shooter::BubbleShooter>();
  return level ? level->InputEnabled() : !engine::FindFirst<CutsceneDirector>();
}

bool MayTell() {
  return ArePopupsAtRest() && !shooter::LoadingScreen::IsLoading() && IsPlayersTurn();
}

}  // namespace

engine::Routine TellOfFullDisk() {
  // Until the player has closed it: a new scene takes all popups away.
  for (bool isRead = false; !isRead;) {
    co_await engine::Until([] { return IsAnythingUnsaved() && MayTell(); });
    auto* news = NewPopupService::Instance()->GetPopup<ClosePopup>("SavingFailedPopup");
    if (!news) co_return;
    const Latch closed(news->CloseEvent);
    co_await ShowUntilClosed(news);
    isRead = static_cast<bool>(closed);
  }
}

}  // namespace game
