/*
 * Runs the pause popup and the way out of a level. Quitting before the first shot is free and goes
 * straight to the world map, while later a warning comes first, and its confirmation ends in
 * LevelLoss::GiveUp. The shooter is paused while either popup is open, and the warning's text is
 * kept up to date on every update.
 */
#include "level/attempt/LevelPause.h"

#include "events/minimap/MinimapEventManager.h"
#include "level/attempt/LevelAbsence.h"
#include "level/attempt/LevelLoss.h"
#include "level/attempt/UnplayedGoods.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/PausePopup.h"
#include "level/popups/QuitWarningPopups.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "services/analytics/UserLevelStats.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(LevelPause);

void LevelPause::Pause() {
  const VuvavedActualGame& attempt = Attempt();
  // A new player's first level can't be left, and shows no button for it.
  if (attempt.LevelIndex() == -1) return;
  // A popup that is open or still moving has precedence, so two quick clicks don't open the pause
  // twice.
  if (attempt.Popups().IsAnyPopupOpen() || attempt.Popups().IsTransitioning()) return;
  if (attempt.Shooter()->TurnCount > 0 && attempt.Shooter()->InputEnabled()) OpenPausePopup();
}

void LevelPause::OpenPausePopup() {
  const VuvavedActualGame& attempt = Attempt();
  auto* popup = popup_.Take<PausePopup>(attempt.Popups(), "PausePopup");
  attempt.Shooter()->Pause();
  popup->SetLevelIndex(attempt.LevelIndex());
  popup_.Hear(popup->SfxToggleEvent, this, &LevelPause::OnPausePopupSfxToggled);
  popup_.Hear(popup->BgmToggleEvent, this, &LevelPause::OnPausePopupBgmToggled);
  popup_.Hear(popup->QuitEvent, this, &LevelPause::OnPausePopupQuitClicked);
  popup_.Hear(popup->CloseEvent, this, &LevelPause::ClosePausePopup);
  popup_.Open();
}

void LevelPause::ClosePausePopup() {
  Attempt().Shooter()->Resume();
  popup_.Close();
}

void LevelPause::OnPausePopupSfxToggled(bool isOn) {
  AudioManager::Instance().SetSoundEffectsVolume(isOn ? 1 : 0);
}

void LevelPause::OnPausePopupBgmToggled(bool isOn) {
  AudioManager::Instance().SetBackgroundMusicVolume(isOn ? 1 : 0);
}

void LevelPause::OnPausePopupQuitClicked() {
  // This also resumes the shooter; OpenQuitConfirmationPopup pauses it again for the warning.
  ClosePausePopup();
  Attempt().HasShot() ? OpenQuitConfirmationPopup() : LeaveUnplayed();
}

void LevelPause::LeaveUnplayed() {
  The<LevelAbsence>().End();
  UserLevelStats::FinishTracking(LevelOutcome::QUIT, false);
  Attempt().Shooter()->StopSuperLoopSfx();
  // The refund runs before the save, as its argument, so the returned boosters are in the saved
  // record. Its result decides whether the save is synced.
  Save(The<UnplayedGoods>().RefundBoosters());
  Advertising::DestroyAdBanner();
  Attempt().GoToWorldMap();
}

// --- quitting ---

ConfirmCancelPopup* LevelPause::FindWarning() const {
  // Both chooses the warning and fills in its current values, so OnUpdate calls it just for the
  // refresh and drops the result.
  const VuvavedActualGame& attempt = Attempt();
  const bool isUnlimited = attempt.Hearts().IsUnlimitedHeartsActive();
  if (const auto event = MinimapEventManager::ShownEvent();
      event && attempt.isMinimapLevel && attempt.IsRoguelikeEvent()) {
    auto* popup =
        attempt.Popups().GetPopup<MinimapLoseProgressWarningPopup>("MinimapLoseProgressWarningPopup");
    // Counts the levels that would still follow this one: of 10 levels, at index 3, that is 10 - 3
    // - 1 = 6.
    popup->UpdateData(isUnlimited, event->numberOfLevels() - attempt.LevelIndex() - 1);
    return popup;
  }
  auto* popup = attempt.Popups().GetPopup<LoseHeartWarningPopup>("LoseHeartWarningPopup");
  popup->UpdateData(isUnlimited, attempt.CrownsAtStake());
  return popup;
}

void LevelPause::OpenQuitConfirmationPopup() {
  Attempt().Shooter()->Pause();
  ConfirmCancelPopup* popup = FindWarning();
  question_.Take(Attempt().Popups(), popup);
  question_.Hear(popup->ConfirmEvent, this, &LevelPause::OnQuitConfirmationConfirmClicked);
  question_.Hear(popup->CancelEvent, this, &LevelPause::OnQuitConfirmationCancelClicked);
  question_.Open(Opening::InFront);
}

// Unlimited lives may end while the player is making up his mind.
void LevelPause::OnUpdate() {
  if (question_.Get()) FindWarning();
}

void LevelPause::OnQuitConfirmationConfirmClicked() {
  // The attempt is tracked as quit before GiveUp changes lives, streak and boosters.
  Attempt().HandleEndLevelTracking(LevelOutcome::QUIT, false);
  Attempt().Shooter()->StopSuperLoopSfx();
  question_.Close();
  The<LevelLoss>().GiveUp(true);
}

void LevelPause::OnQuitConfirmationCancelClicked() {
  // The shooter isn't resumed here, because the pause popup follows at once. Resume is left to
  // ClosePausePopup.
  question_.Close();
  OpenPausePopup();
}

}  // namespace game
