/*
 * Holds what the challenge buttons share: waiting until there is something to show, counting down,
 * and leading to the prize or the board. A derived class begins a tap with LeadsToPrize and, if
 * that returns false, passes its popup to OpenBoard. The board's events then come back to
 * CloseBoard, PlayFromBoard or CollectFromBoard, which all tell the waiting caller.
 */
#include "village/events/ChallengeButton.h"

#include "engine/graphs/StateGraph.h"
#include "events/challenges/ChallengeModeData.h"
#include "foundation/objects/Listen.h"
#include "foundation/texts/Localization.h"
#include "services/messages/IAM.h"
#include "social/challenges/RankedChallenge.h"
#include "social/challenges/TimedBoardPopup.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

namespace {

// A default end time counts as unknown, even when a definition exists.
bool IsEndKnown(const RankedChallenge& challenge) {
  const ChallengeModeData* definition = challenge.Definition();
  return definition && definition->parsedEndTime != engine::DateTime() && challenge.TimeRemaining();
}

// Over and paid. The player may never get another one.
bool IsSettled(const RankedChallenge& challenge) {
  return challenge.IsOver() && !challenge.IsRewardDue();
}

}  // namespace

void ChallengeButton::Fields(engine::Fields& f) {
  BoardButton::Fields(f);
  f("m_collectionHud", m_collectionHud);
  f("m_challengeTimer", m_challengeTimer);
  f("m_collectionFSM", m_collectionFSM);
  f("m_pulseBrunkoIcon", m_pulseBrunkoIcon);
}

// The button is off while it waits, so the routine isn't its own; it ends with the button all the same.
void ChallengeButton::InitHUD() {
  // Repeated calls while it waits start no second routine.
  if (!std::exchange(isWaiting_, true)) engine::StartRoutine(ShowOnceKnown());
}

void ChallengeButton::ShowIfRunning() {
  CacheState();
  if (HasState() && kind_.challenge.IsRunning()) InitHUD();
}

engine::Routine ChallengeButton::ShowOnceKnown() {
  while (!IsEndKnown(kind_.challenge) || IsSettled(kind_.challenge)) co_await engine::Seconds(0.1);
  // From here on, another InitHUD may start a new wait.
  isWaiting_ = false;
  // The wait may have been long, so the state is read again, and before the texts, which depend on
  // HasState.
  CacheState();
  PopOn();
  ShowTexts();
}

void ChallengeButton::OnEnable() {
  Localization::LanguageChangeEvent.Add(this, &ChallengeButton::ShowTexts);
  ShowTexts();
}

void ChallengeButton::OnDisable() {
  Localization::LanguageChangeEvent.Remove(this, &ChallengeButton::ShowTexts);
}

void ChallengeButton::OnUpdate() {
  // The label is set only when the remaining time has changed, not in each frame.
  if (kind_.challenge.TimeRemaining() != shownTime_) ShowTimeLeft();
}

void ChallengeButton::ShowTimeLeft() {
  shownTime_ = kind_.challenge.TimeRemaining();
  SetShown(m_pulseBrunkoIcon, kind_.challenge.IsRunning());
  if (HasState())
    SetLabel(m_challengeTimer, kind_.challenge.IsRunning() ? kind_.challenge.TimeRemainingText()
                                                           : Localization::GetText("Expired"));
}

// Keeps the callback in either case. A running challenge leads to the board, and so does one that
// is over with no reward due; only one that is over with its reward due goes to the prize.
bool ChallengeButton::LeadsToPrize(Callback closeCallbackAction) {
  IAM::Request(kind_.messageTrigger);
  KeepCloseCallback(std::move(closeCallbackAction));
  if (kind_.challenge.IsRunning() || !kind_.challenge.IsRewardDue()) return false;
  m_collectionFSM->SendEvent(kind_.rewardEvent);
  return true;
}

void ChallengeButton::OpenBoard(TimedBoardPopup& popup) {
  // Set before Bind, which reads it.
  board_ = &popup;
  Bind(true);
  OpenPopup(&popup, Opening::CloseOthers);
}

void ChallengeButton::Bind(bool on) {
  Listen(on, board_->CloseEvent, this, &ChallengeButton::CloseBoard);
  Listen(on, board_->PlayButtonClickedEvent, this, &ChallengeButton::PlayFromBoard);
  Listen(on, board_->HomeButtonClickedEvent, this, &ChallengeButton::CollectFromBoard);
  Listen(on, board_->CollectButtonClickedEvent, this, &ChallengeButton::CollectFromBoard);
}

void ChallengeButton::CloseBoard() {
  if (board_) {
    // Unbound before it is hidden, so that an event sent by the closing board can't enter here
    // again.
    Bind(false);
    HidePopup(board_.Get());
  }
  TellOfClosing();
}

void ChallengeButton::PlayFromBoard() {
  // The board is closed and the caller told before the level is requested.
  CloseBoard();
  StartLevel();
}

// Serves both the home and the collect button, so leaving a finished board by either leads to the
// prize.
void ChallengeButton::CollectFromBoard() {
  CloseBoard();
  m_collectionFSM->SendEvent(kind_.rewardEvent);
}

}  // namespace game
