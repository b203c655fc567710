/*
 * Turns the events of a level into steps to show and conditions to close by. A handler finds a
 * step in level_ and gives it to ShowFtue, which ignores null and queues the rest, or it reports
 * to CloseEvent, which acts only when the step on screen closes on that condition. The ListenTo
 * methods bind and unbind by the same list, so the object they read must still be set when they
 * run with false. LeaveLevel undoes it all when a scene goes.
 */
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogIt.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/WumpleLevelInfoPopup.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperBubbles.h"
#include "rules/supers/SuperManager.h"

namespace game {

using OpenOn = Ftue::OpenCondition;

namespace {

constexpr double kBossRecovery = 2.7;  // From a hit until he has shown what he thinks of it.
constexpr int kMostLowBubblesHints = 3;

}  // namespace

// --- listening ---

void FtueManager::SetActualGame(VuvavedActualGame* game) {
  FtueManager* self = Instance();
  if (!self) return;
  // Unbinding comes before the pointer changes, since ListenToGame reads m_vuvavedActualGame. A
  // null game is allowed: the second call then returns at once.
  self->ListenToGame(false);
  self->m_vuvavedActualGame = game;
  self->ListenToGame(true);
}

void FtueManager::SetBubbleShooter(VuvavedBubbleShooter* shooter) {
  FtueManager* self = Instance();
  if (!self) return;
  self->ListenToShooter(false);
  self->m_bubbleShooter = shooter;
  // The old shooter is already unbound and the pointer null here, so the handlers that test
  // m_bubbleShooter do nothing.
  if (!shooter) return LogIt::Error(self, "Cannot bind to a null m_bubbleShooter");
  self->ListenToShooter(true);
}

void FtueManager::ListenToGame(bool on) {
  if (!m_vuvavedActualGame) return;
  Listen(on, m_vuvavedActualGame->LevelInfoPopupOpened, &FtueManager::OnLevelInfoPopupOpened);
  Listen(on, m_vuvavedActualGame->LevelInfoPopupClosed, &FtueManager::OnLevelInfoPopupClosed);
}

// Without a booster bar neither event is bound. Unbinding needs m_levelInfoPopup, so it has to run
// before that is cleared.
void FtueManager::ListenToLevelInfoPopup(bool on) {
  LevelInfoBoosterHud* bar = m_levelInfoPopup ? m_levelInfoPopup->Boosters() : nullptr;
  if (!bar) return;
  Listen(on, m_levelInfoPopup->IntroStartEvent, &FtueManager::KeepStartInFront);
  Listen(on, bar->ToggleRequested, &FtueManager::OnBoosterToggled);
}

void FtueManager::ListenToShooter(bool on) {
  VuvavedBubbleShooter* shooter = m_bubbleShooter.Get();
  if (!shooter) return;
  Listen(on, shooter->TurnStartEvent, &FtueManager::OnTurnStart);
  Listen(on, shooter->TurnEndEvent, &FtueManager::OnTurnEnd);
  Listen(on, shooter->FirstActionEvent, &FtueManager::OnFirstAction);
  Listen(on, shooter->ActionEvent, &FtueManager::OnAction);
  Listen(on, shooter->WinEventStart, &FtueManager::OnWinStart);
  Listen(on, shooter->GameOverEvent, &FtueManager::OnGameOver);
  Listen(on, shooter->BubbleQueueSetEvent, &FtueManager::OnQueueSet);
  // The queue may not exist yet; OnQueueSet then binds the one that comes later.
  if (auto* queue = shooter->GetBubbleQueue())
    Listen(on, queue->BubbleCountChangeEvent, &FtueManager::OnBubbleCountChanged);
  if (auto* launcher = shooter->GetBubbleLauncher())
    Listen(on, launcher->BubbleThrownEvent, &FtueManager::OnBubbleThrown);
  if (SuperManager* super = shooter->super()) {
    Listen(on, super->SuperCompletelyFilled, &FtueManager::OnSuperFilled);
    Listen(on, super->SuperActivatedEvent, &FtueManager::OnSuperActivated);
  }
  if (auto* boss = dynamic_cast<BossBubbleShooter*>(shooter)) {
    Listen(on, boss->BossLifeChanged, &FtueManager::OnBossLifeChanged);
    Listen(on, boss->BossCounterActivated, &FtueManager::ShowFreeze);
  }
}

void FtueManager::OnQueueSet(shooter::BubbleQueue* queue) {
  if (queue) Listen(true, queue->BubbleCountChangeEvent, &FtueManager::OnBubbleCountChanged);
}

void FtueManager::OnSceneUnloaded(const std::string& scene) {
  if (scene != "EmptyScene") LeaveLevel();
}

// The order matters. With canShowFtues off no sequel gets queued, and DropSteps puts back the
// value it found, so it stays off. The popup is forgotten before DropSteps, so that CloseCurrent
// ends the step without closing the popup itself. The listeners go before the pointers they are
// reached through.
void FtueManager::LeaveLevel() {
  level_.canShowFtues = false;
  StopAllRoutines();
  // The popup service takes down what is open by itself.
  if (m_curShownPopup) m_curShownPopup->IntroStartEvent.Remove(this, &FtueManager::FillPopup);
  m_curShownPopup = nullptr;
  DropSteps();
  ListenToLevelInfoPopup(false);
  ListenToShooter(false);
  ListenToGame(false);
  m_levelInfoPopup = nullptr;
  m_bubbleShooter = nullptr;
  m_vuvavedActualGame = nullptr;
}

// --- before the level ---

void FtueManager::OnLevelInfoPopupOpened(WumpleLevelInfoPopup& popup) {
  m_levelInfoPopup = &popup;
  ListenToLevelInfoPopup(true);
  ShowFtue(level_.Find(OpenOn::START));
}

// A START step that is still waiting needs no care here: CanBeFollowed turns it down once
// m_levelInfoPopup is null.
void FtueManager::OnLevelInfoPopupClosed(WumpleLevelInfoPopup&) {
  ListenToLevelInfoPopup(false);
  m_levelInfoPopup = nullptr;
  if (m_curShownFtue && m_curShownFtue->openCondition == OpenOn::START) CloseCurrent();
}

// Any booster other than StarShower and SuperFill counts as more bubbles.
void FtueManager::OnBoosterToggled(BoosterType booster) {
  CloseEvent(booster == BoosterType::StarShower  ? Close::STARSHOWERTOGGLE
             : booster == BoosterType::SuperFill ? Close::SUPERFILLTOGGLE
                                                 : Close::MOREBUBBLESTOGGLE);
}

// --- turns ---

void FtueManager::OnTurnStart() {
  // The exchange empties the list, so an obstacle's step is asked for on one turn start only.
  // These go before the step of the turn, which is found by its count as text, such as "3".
  for (Ftue* obstacle : std::exchange(level_.obstaclesFtues, {})) ShowFtue(obstacle);
  if (m_bubbleShooter) ShowFtue(level_.Find(OpenOn::TURN, std::to_string(m_bubbleShooter->TurnCount)));
}

void FtueManager::OnTurnEnd() {
  // Closing comes first, because CheckRows gives up while a step is on screen.
  CloseEvent(Close::TURN_END);
  CheckRows();
}

// Of the steps that are due, takes the one with the smallest row in its parameter; one whose
// parameter is no number is passed over. With rows 7 and 4 it keeps 4, and shows that step once
// the board's highest destroyed row is 4 or less. The step for 7 is not tried on that turn, even
// if its row has been reached.
void FtueManager::CheckRows() {
  if (!m_bubbleShooter || !m_bubbleShooter->Board || m_curShownFtue || !MayShowSteps()) return;
  Ftue* highest = nullptr;
  int highestRow = 0;
  for (Ftue& step : m_ftues) {
    if (step.openCondition != OpenOn::HIGHEST_ROW_DESTROYED || !IsDue(step)) continue;
    const std::optional<int> row = engine::ParseInt(step.openConditionParam);
    if (!row || (highest && *row >= highestRow)) continue;
    highest = &step;
    highestRow = *row;
  }
  if (highest && !highest->shown && m_bubbleShooter->Board->GetHighestDestroyedBubbleRow() <= highestRow)
    ShowFtue(highest);
}

void FtueManager::OnBubbleThrown(shooter::IBubble* bubble) {
  // Throwing a super ends the block that CloseCurrent set after the step that taught the meter.
  if (level_.hasBlockedSuper && dynamic_cast<const BaseSuperBubble*>(bubble)) SetSuperBlocked(false);
  if (VuvavedBubbleShooter::BoosterOf(*bubble) != BoosterType::None) level_.hasShotBooster = true;
}

// The offer of more bubbles goes before the hint about few bubbles when both fit the same count.
// It comes only if it has never been shown, is switched on, the count equals the constant exactly,
// and the player is far enough: a highest completed index of 8 gives 10, which meets an unlock
// level of 10.
void FtueManager::OnBubbleCountChanged(int count, bool hasBeenLow) {
  using Keys = GameConstantsKeys;
  Ftue* more = level_.Find(OpenOn::MORE_BUBBLES_INGAME_SHOWN);
  if (more && more->shownCount == 0 && GameConstants::GetInt(Keys::MoreBubblesInGameIsEnabled) != 0 &&
      count == GameConstants::GetInt(Keys::MoreBubblesInGameBubblesLeftToActivate) &&
      VuvavedSaveService::Record()->highestLevelCompletedIndex + 2 >=
          GameConstants::GetInt(Keys::MoreBubblesInGameLevelUnlock))
    return ShowFtue(more);
  Ftue* low = level_.Find(OpenOn::LOW_BUBBLES, std::to_string(count));
  if (low && !hasBeenLow && low->shownCount <= kMostLowBubblesHints) ShowFtue(low);
}

// --- supers and bosses ---

void FtueManager::OnSuperFilled() {
  // A step that opens on the full meter takes the event for itself; the one on screen hears of
  // SUPER_FULL only when there is none.
  if (Ftue* step = level_.Take(OpenOn::SUPER_FULL)) return ShowFtue(step);
  CloseEvent(Close::SUPER_FULL);
}

void FtueManager::OnSuperActivated() {
  // The step that asked for the tap closes first, and its sequel, if it has one, is queued before
  // the step for the activation.
  CloseEvent(Close::TAP_SUPER);
  ShowFtue(level_.Take(OpenOn::SUPER_ACTIVATED));
}

// Each change of life starts its own wait. Several may end in ShowFreeze, but a step that was
// shown, is on screen or already waits isn't queued again. LeaveLevel stops the waits that still
// run.
void FtueManager::OnBossLifeChanged(float) {
  StartRoutine(ShowFreezeLater());
}

engine::Routine FtueManager::ShowFreezeLater() {
  co_await engine::Seconds(kBossRecovery);
  ShowFreeze();
}

void FtueManager::ShowFreeze() {
  if (Ftue* step = level_.Find(OpenOn::FREEZE); step && !step->shown) ShowFtue(step);
}

// --- the end ---

// The game hears of the win after us, and saves it with our marks.
void FtueManager::OnWinStart() {
  // DropSteps restores the flag it finds, so clearing it here keeps steps away for the rest of the
  // level. It also has to run before CompleteClosedSteps, since closing the current step may add
  // it to completedFtues.
  level_.canShowFtues = false;
  DropSteps();
  CompleteClosedSteps();
}

// A step that stayed would hold the buttons of the popups that follow.
void FtueManager::OnGameOver(bool win) {
  // Unlike at the start of a win, canShowFtues keeps its value. After a loss the closed steps are
  // not marked complete here.
  DropSteps();
  if (win) CompleteClosedSteps();
}

// Emptying the list as it is read means a second call, from OnGameOver after OnWinStart, finds
// nothing to mark twice.
void FtueManager::CompleteClosedSteps() {
  for (const Ftue* step : std::exchange(level_.completedFtues, {})) SetComplete(*step);
}

}  // namespace game
