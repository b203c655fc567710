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

constexpr double kBetweenTries = 5;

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

ENGINE_COMPONENT(SavingWatch);

void SavingWatch::OnCreate() {
  engine::KeepAcrossScenes(Object());
  StartRoutine(KeepSaving());
}

engine::Routine SavingWatch::KeepSaving() {
  while (true) {
    co_await engine::Until(IsAnythingUnsaved);
    isSaved_ = false;
    const engine::RoutineHandle warning = StartRoutine(Warn());
    while (IsAnythingUnsaved()) {
      co_await engine::RealSeconds(kBetweenTries);
      // As they are now: some of what was refused may have been taken back since.
      engine::Preferences::SaveSoon();
      engine::FileWriter::TryAgain();
      co_await engine::Until([] { return !engine::FileWriter::IsAnyWriting(); });
    }
    isSaved_ = true;
    co_await engine::Until([&] { return !warning.IsRunning(); });
  }
}

// Only as long as it is true, and until the player has closed it: a new scene takes all popups away.
engine::Routine SavingWatch::Warn() {
  bool isRead = false;
  while (!isRead) {
    co_await engine::Until([this] { return isSaved_ || (IsAnythingUnsaved() && MayTell()); });
    if (isSaved_) co_return;
    const engine::Ref news = NewPopupService::Instance()->GetPopup<ClosePopup>("SavingFailedPopup");
    if (!news) co_return;
    const Latch closed(news->CloseEvent);
    const engine::RoutineHandle telling = StartRoutine(ShowUntilClosed(news.Get()));
    co_await engine::Until([&] { return isSaved_ || !telling.IsRunning(); });
    if (telling.IsRunning() && news) news->DispatchCloseEvent();
    co_await engine::Until([&] { return !telling.IsRunning(); });
    isRead = static_cast<bool>(closed);
  }
}

}  // namespace game
