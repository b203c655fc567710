/*
 * Base for popups that name a level and let the player start it or back out. Both ways out are
 * reported through events, PlayEvent with the stored index and CancelEvent without data, so
 * SetLevelIndex has to be called before the player can confirm. Input locks can hold back either
 * button, and the back button follows the close button.
 */
#include "level/popups/LevelInfoPopup.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/canvas/Button.h"
#include "level/hud/LevelTitle.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

using shooter::InputLocker;

void LevelInfoPopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("confirmButton", confirmButton);
  f("closeButton", closeButton);
  f("levelText", levelText);
  f("m_boosterHud", m_boosterHud);
}

void LevelInfoPopup::SetLevelIndex(int levelIndex) {
  m_levelIndex = levelIndex;
  SetLabel(levelText, TitleOfLevel(levelIndex));
}

void LevelInfoPopup::ToggleCloseButton(bool enabled) {
  SetShown(closeButton, enabled);
}

LevelInfoBoosterHud* LevelInfoPopup::Boosters() const {
  return m_boosterHud.Get();
}

void LevelInfoPopup::OnCreate() {
  AnimatorPopup::OnCreate();
  confirmButton->Clicked.Add(this, &LevelInfoPopup::OnConfirmClicked);
  closeButton->Clicked.Add(this, &LevelInfoPopup::OnCloseClicked);
}

void LevelInfoPopup::OnConfirmClicked() {
  // A lesson that is about to open over it comes now or never, and so do the boosters that it gives.
  if (InputLocker::IsLocked(InputLocker::PLAY_LEVEL) || FtueManager::IsStartAwaited()) return;
  if (VuvavedPlayerData* record = VuvavedSaveService::Record()) {
    // Counted before the interstitial is asked for, so that this play is already included when the
    // ad call runs.
    ++record->interstitialPlaysSinceView;
    VuvavedSaveService::Instance()->Save(false);
  }
  Advertising::PlayInterstitial(0);
  // Comes last, after the count is saved and the ad requested, because its handlers may lead away
  // from this popup.
  PlayEvent(m_levelIndex);
}

void LevelInfoPopup::OnCloseClicked() {
  // With nobody listening, the close button does nothing at all: no abort is logged and the
  // level's tracking goes on.
  if (InputLocker::IsLocked(InputLocker::OTHER) || !CancelEvent.HasHandlers()) return;
  CancelEvent();
  Analytics::Basic_Event("levelAbort");
  UserLevelStats::FinishTracking(LevelOutcome::QUIT, false);
}

void LevelInfoPopup::OnBackButton() {
  // Without the X there is only the way into the level.
  if (IsReady() && closeButton->Object().IsActiveSelf()) OnCloseClicked();
}

}  // namespace game
