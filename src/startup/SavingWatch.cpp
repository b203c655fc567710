#include "startup/SavingWatch.h"

#include "engine/machine/FileWriter.h"
#include "engine/machine/Preferences.h"
#include "engine/objects/World.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

constexpr double kBetweenTries = 5;

bool IsAnythingUnsaved() {
  return engine::Preferences::HasFailed() || engine::FileWriter::HasAnyFailed();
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
    const engine::RoutineHandle warning = StartRoutine(Warn());
    while (IsAnythingUnsaved()) {
      engine::FileWriter::TryAgain();
      co_await engine::RealSeconds(kBetweenTries);
    }
    co_await engine::Until([&] { return !warning.IsRunning(); });
  }
}

engine::Routine SavingWatch::Warn() {
  co_await engine::Until(ArePopupsAtRest);
  co_await ShowUntilClosed(NewPopupService::Instance()->GetPopup<ClosePopup>("SavingFailedPopup"));
}

}  // namespace game
