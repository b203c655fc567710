/*
 * Closes a lost or abandoned attempt. Lose offers a second chance first, while GiveUp is final: it
 * settles boosters, life, streak and event progress, saves, and then opens one of two popups, for
 * the main game or for an event's map. Their answers lead to ReplayLostLevel or LeaveLostLevel,
 * which close the tracking before the level goes. Without a heart, the replay passes through
 * OutOfLives, which calls back here once the player is helped or has declined.
 */
#include "level/attempt/LevelLoss.h"

#include <algorithm>
#include <utility>

#include "engine/files/Preferences.h"
#include "events/calendar/RunningEvents.h"
#include "events/hearts/UnlimitedHeartsEventPopup.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/logging/LogIt.h"
#include "level/attempt/LevelAbsence.h"
#include "level/attempt/OutOfLives.h"
#include "level/attempt/SecondChance.h"
#include "level/attempt/UnplayedGoods.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/VuvavedLosePopup.h"
#include "level/popups/WumpleMinimapLosePopup.h"
#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"

namespace game {

namespace {

using Stats = UserLevelStats;

}  // namespace

ENGINE_COMPONENT(LevelLoss);

void LevelLoss::Lose() {
  // GiveUp sets this flag, so a last shot that is spent after it opens no second chance and takes
  // no second life. The counting below goes on either way.
  if (!didTriggerGameLossPopup)
    Attempt().HasMapEnded() ? GiveUp(false) : The<SecondChance>().OpenSecondChancePopup();
  Stats::StopFPS();
  RequestLossMessage(Attempt().IsBossLevel() ? "iam.game.bossLevelFail" : "iam.game.levelFail");
  // Losses in a row start at 1 after a win and grow by one otherwise: win, loss, loss gives 1,
  // then 2. The exchange clears the mark of the win in the same step.
  ++*Stats::sessionLose;
  *Stats::sessionSameLevelLose =
      std::exchange(*Stats::sessionLastWin, false) ? 1 : *Stats::sessionSameLevelLose + 1;
  Analytics::UpdateLevelSession();
}

void LevelLoss::RequestLossMessage(const std::string& trigger, std::function<void(bool)> onDismissed) const {
  // A closed record has counted its attempt already.
  const int count = engine::Preferences::GetInt(Stats::kAttemptsKey) + (*Stats::isTracking ? 1 : 0);
  // With level index 4, two counted attempts and a record that is still open, the message gets
  // level number 5 and amount 3.
  IAM::Request(
      trigger,
      {{"levelNumber", std::to_string(Attempt().LevelIndex() + 1)}, {"amount", std::to_string(count)}},
      std::move(onDismissed));
}

void LevelLoss::GiveUp(bool didQuit) {
  didJustQuit = didQuit;
  // What an absence took must be back before the real loss is booked, or life and streak would be
  // charged twice.
  The<LevelAbsence>().End();
  The<UnplayedGoods>().RefundBoosters();
  // From here on IsLost is true, which keeps LevelAbsence from booking this attempt again.
  didTriggerGameLossPopup = true;
  // Lives may have become unlimited since the level began.
  JoinRunningEvents();
  // Kept for the popup, which tells the player whether the loss has cost a life.
  hasCostLife_ = TakeLife();
  const bool isMinimapLevel = Attempt().isMinimapLevel;
  // Saved with the life, or closing the game now would spare the player the way back to the event's start.
  VuvavedPlayerData& record = Record();
  // With a progress of 5 and 3 crowns at stake, 2 remain. A viewed progress of 5 then drops to 2
  // as well, while a viewed 1 stays, so the viewed value never exceeds the real one here.
  record.currentStreakProgress -= Attempt().CrownsAtStake();
  record.userViewedStreakProgress = std::min(record.userViewedStreakProgress, record.currentStreakProgress);
  if (auto* events = MinimapEventManager::Instance(); events && isMinimapLevel) events->RecordLevelLoss();
  Save(!didJustQuit);
  isMinimapLevel ? AnnounceMinimapLoss() : OpenLosePopup();
}

bool LevelLoss::TakeLife() {
  HeartService& hearts = Attempt().Hearts();
  if (hearts.IsUnlimitedHeartsActive()) return false;
  // The count is asked first, so RemoveHeart isn't called on an empty stock. Either failure is
  // only logged, and the loss goes on as one that cost nothing.
  if (hearts.HeartsRemaining() < 1 || !hearts.RemoveHeart()) {
    LogIt::Warn(this, "Why are we trying to remove a heart the player doesn't have?");
    return false;
  }
  Analytics::Lives_Event(didJustQuit ? LifeEffector::LEVELQUIT : LifeEffector::LEVELLOST, -1);
  return true;
}

void LevelLoss::FinishLostAttempt(bool retried) {
  Attempt().HandleEndLevelTracking(didJustQuit ? LevelOutcome::QUIT : LevelOutcome::LOST, retried);
}

void LevelLoss::ReplayLostLevel() {
  if (Attempt().HasMapEnded()) return LeaveLostLevel();
  // Joined before the hearts are checked, since an event may have made lives unlimited and the
  // replay then needs no heart.
  JoinRunningEvents();
  // The tracking stays open here. OutOfLives calls this method again when the player has got a
  // life, and only then is the attempt finished and replayed.
  if (!Attempt().Hearts().HasHearts()) return The<OutOfLives>().OpenNoHeartsPopup();
  FinishLostAttempt(true);
  Attempt().Replay();
}

void LevelLoss::LeaveLostLevel() {
  Advertising::PlayInterstitial(1);
  Advertising::DestroyAdBanner();
  FinishLostAttempt(false);
  Attempt().GoToWorldMap();
}

// --- the popup after a lost level ---

void LevelLoss::OpenLosePopup() {
  VuvavedActualGame& attempt = Attempt();
  auto* popup = popup_.Take<VuvavedLosePopup>(attempt.Popups(), "VuvavedLosePopup");
  popup_.Hear(popup->PlayEvent, this, &LevelLoss::OnLosePopupReplayClicked);
  popup_.Hear(popup->CancelEvent, this, &LevelLoss::OnLosePopupQuitClicked);
  popup_.Hear(popup->Lives().PlusClickEvent, this, &LevelLoss::OnLosePopupHeartCounterClicked);
  // It comes back when the player has asked for a life. Each loss has one choice of boosters, and one video.
  if (!std::exchange(wasPopupOpen_, true)) {
    popup->hasGrantedAdBooster = false;
    attempt.Boosters().ChooseNone();
  }
  popup->SetLevelIndex(attempt.LevelIndex());
  popup->UpdateLevelInfoPopupData(attempt.StreakLevel(), StreakEventsManager::GetActiveEvent().has_value(),
                                  &attempt.Hearts());
  popup->SetEnding(didJustQuit, hasCostLife_);
  attempt.Boosters().BindTo(*popup, attempt.Popups(), attempt.m_iconDatabase);
  IAM::Request("iam.game.levelEnd");
  popup_.Open();
}

void LevelLoss::CloseLosePopup() {
  VuvavedActualGame& attempt = Attempt();
  // Undoes the BindTo of OpenLosePopup while the popup is still open.
  attempt.Boosters().UnbindFrom(*attempt.Popups().GetPopup<VuvavedLosePopup>("VuvavedLosePopup"));
  popup_.Close();
}

void LevelLoss::OnLosePopupReplayClicked(int) {
  Advertising::PlayInterstitial(1);
  CloseLosePopup();
  ReplayLostLevel();
}

void LevelLoss::OnLosePopupQuitClicked() {
  // No interstitial here, unlike in the replay: LeaveLostLevel plays it.
  CloseLosePopup();
  LeaveLostLevel();
}

void LevelLoss::OnLosePopupHeartCounterClicked() {
  const HeartService& hearts = Attempt().Hearts();
  if (hearts.IsUnlimitedHeartsActive()) {
    StartRoutine(UnlimitedHeartsEventPopup::Tell());
    return;
  }
  // With all hearts in place there is nothing to ask for, and the popup stays. Otherwise it makes
  // way for the offer of lives, and comes back through OpenLosePopup if that is declined.
  if (!hearts.AreHeartsMissing()) return;
  CloseLosePopup();
  The<OutOfLives>().OpenNoHeartsPopup();
}

// --- on an event's map ---

void LevelLoss::AnnounceMinimapLoss() {
  // The popup waits until the message is dismissed, and the player must not shoot in the meantime.
  Attempt().Shooter()->SetInputEnabled(false);
  // This popup has no choice of boosters, and the old ones are spent.
  StartBoosters::Clear();
  if (Attempt().HasMapEnded()) return LeaveLostLevel();
  // The dismissal may come after the level is gone, so the callback tests its Ref before it opens
  // the popup.
  RequestLossMessage(didJustQuit ? "iam.game.levelQuit" : "iam.game.levelFail_retry",
                     [self = engine::Ref(this)](bool) {
                       if (self) self->OpenMinimapLosePopup();
                     });
}

void LevelLoss::OpenMinimapLosePopup() {
  auto* popup = popup_.Take<WumpleMinimapLosePopup>(Attempt().Popups(), "WumpleMinimapLosePopup");
  popup->SetEnding(didJustQuit);
  popup_.Hear(popup->ConfirmEvent, this, &LevelLoss::OnMinimapLosePopupReplayClicked);
  popup_.Hear(popup->CancelEvent, this, &LevelLoss::OnMinimapLosePopupQuitClicked);
  popup_.Open();
}

void LevelLoss::OnMinimapLosePopupReplayClicked() {
  // A click that comes while the level is being left must not finish the attempt once more.
  if (Attempt().IsLeaving()) return;
  Advertising::DestroyAdBanner();
  popup_.Close();
  // In a roguelike event a new try doesn't restart this level but leads back to the map. It is
  // still tracked as retried, and needs its own interstitial, since LeaveLostLevel isn't used.
  if (!VuvavedActualGame::IsRoguelikeEvent()) return ReplayLostLevel();
  Advertising::PlayInterstitial(1);
  FinishLostAttempt(true);
  Attempt().GoToWorldMap();
}

void LevelLoss::OnMinimapLosePopupQuitClicked() {
  popup_.Close();
  LeaveLostLevel();
}

}  // namespace game
