/*
 * Runs a challenge popup in which a countdown, a board and the buttons depend on each other.
 * Prepare sets the state before the opening, OnIntroEnd then asks the board for its rows, and
 * their arrival in HandlePlayerScoresRetrievedFromServer either unlocks play or leads to closing.
 * Meanwhile OnUpdate writes the remaining time until the challenge stops running and
 * HandleChallengeExpired takes over. The flags m_challengeExpired and hasFailed_ carry what has
 * happened from one of these steps to the next.
 */
#include "social/challenges/TimedBoardPopup.h"

#include "engine/canvas/Button.h"
#include "events/challenges/ChallengeModeData.h"
#include "foundation/objects/Listen.h"
#include "foundation/texts/Localization.h"
#include "social/challenges/ChallengeBoard.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void TimedBoardPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_homeButton", m_homeButton);
  f("m_playButton", m_playButton);
  f("m_collectButton", m_collectButton);
  f("m_challengeTimer", m_challengeTimer);
  f("m_challengeObjectiveText", m_challengeObjectiveText);
  f("m_alertBadgeObject", m_alertBadgeObject);
}

void TimedBoardPopup::Prepare(bool hasChallenge, const std::string& playerId, bool isVictoryFlow) {
  const RankedChallenge& challenge = board_->Challenge();
  hasChallenge_ = hasChallenge;
  currentPlayerId = playerId;
  m_isVictoryFlow = isVictoryFlow;
  // Both flags go back before the expiry call below, which sets m_challengeExpired again when
  // there is no challenge.
  m_challengeExpired = hasFailed_ = false;
  m_playButton->SetInteractable(false);
  if (!hasChallenge) HandleChallengeExpired();
  if (const ChallengeModeData* definition = challenge.Definition())
    SetLabel(m_challengeObjectiveText, Localization::GetText(definition->blurbId));

  // Returning here keeps the lines below from bringing play back.
  if (isVictoryFlow && challenge.IsOver()) return OfferOnlyCollect();
  SetShown(m_playButton, true);
  SetShown(m_homeButton, isVictoryFlow);
  SetShown(m_collectButton, false);
}

void TimedBoardPopup::OfferOnlyCollect() {
  SetShown(m_homeButton, false);
  SetShown(m_playButton, false);
  SetShown(m_collectButton, true);
}

void TimedBoardPopup::HandleChallengeExpired() {
  m_challengeExpired = true;
  SetLabel(m_challengeTimer, RankedChallenge::EndedText());
  SetLabel(m_challengeObjectiveText, Localization::GetText("Challenge_Ended"));
  m_playButton->SetInteractable(false);
  // In the victory flow collect is the way on even if no reward is due; elsewhere it takes a due
  // reward.
  if (m_isVictoryFlow || board_->Challenge().IsRewardDue()) OfferOnlyCollect();
}

void TimedBoardPopup::OnUpdate() {
  ClosePopup::OnUpdate();
  // HandleChallengeExpired sets the flag tested here, so the expiry is handled once and not on
  // every frame.
  if (m_challengeExpired || !hasChallenge_) return;
  if (!board_->Challenge().IsRunning()) return HandleChallengeExpired();
  SetLabel(m_challengeTimer, board_->Challenge().TimeRemainingText());
}

void TimedBoardPopup::HandlePlayerScoresRetrievedFromServer(bool success) {
  // The rows may come after the countdown has run out, and then play must stay locked.
  if (success) return m_playButton->SetInteractable(!m_challengeExpired);
  // Set before the message comes up, since OnIntroEnd reads it when the popup returns.
  hasFailed_ = true;
  if (!m_isVictoryFlow) {
    OnCloseClicked();
    return NetworkServiceErrorHandler::CallGenericNoInternetEvent();
  }
  // Closing leaves the level's scene, which would take the message with it.
  NetworkServiceErrorHandler::CallGenericNoInternetEvent([popup = engine::Ref(this)] {
    // The popup may be gone when this runs, hence the test.
    if (popup) popup->OnCloseClicked();
  });
}

void TimedBoardPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  SetShown(m_alertBadgeObject, DailyGiveActive > 0);
  SetShown(board_, false);
}

void TimedBoardPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  if (hasFailed_) return;  // It has only come back from behind the message, in order to close.
  SetShown(board_, true);
  // Listening starts before the board is asked, so that even an immediate answer is heard.
  Listen(true, board_->PlayerScoresRetrievedEvent, this,
         &TimedBoardPopup::HandlePlayerScoresRetrievedFromServer);
  board_->InitializeLeaderboard(currentPlayerId);
}

void TimedBoardPopup::OnOutroStart() {
  // From here on a late answer can no longer unlock play or close the popup a second time.
  board_->PlayerScoresRetrievedEvent.Remove(this, &TimedBoardPopup::HandlePlayerScoresRetrievedFromServer);
  SetShown(board_, false);
  ClosePopup::OnOutroStart();
}

void TimedBoardPopup::Bind(bool on) {
  if (m_playButton) Listen(on, m_playButton->Clicked, this, &TimedBoardPopup::HandlePlayButtonClick);
  if (m_collectButton) Listen(on, m_collectButton->Clicked, this, &TimedBoardPopup::HandleCollectButtonClick);
  if (m_homeButton) Listen(on, m_homeButton->Clicked, this, &TimedBoardPopup::HandleHomeButtonClick);
}

void TimedBoardPopup::OnEnable() {
  ClosePopup::OnEnable();
  Bind(true);
}

void TimedBoardPopup::OnDisable() {
  Bind(false);
  ClosePopup::OnDisable();
}

}  // namespace game
