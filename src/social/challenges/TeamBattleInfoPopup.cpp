/*
 * Runs the countdown of a team battle and switches the buttons that go with it. OnUpdate writes
 * the time left until the challenge no longer runs, then calls HandleChallengeExpired, whose flag
 * stops further updates. Clicks are bound while the popup is enabled and are just passed on as
 * events. InitPopup reads m_activeChallengeData to decide on the clock, so that has to be set
 * first.
 */
#include "social/challenges/TeamBattleInfoPopup.h"

#include "engine/canvas/Button.h"
#include "events/teambattle/TeamBattleManager.h"
#include "foundation/objects/Listen.h"
#include "social/challenges/RankedChallenge.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(TeamBattleInfoPopup);

void TeamBattleInfoPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_resumeButton", m_resumeButton);
  f("m_joinTeamButton", m_joinTeamButton);
  f("m_leaderboardButton", m_leaderboardButton);
  f("m_challengeTimer", m_challengeTimer);
  f("clock", clock_);
}

void TeamBattleInfoPopup::InitPopup() {
  // A popup that is opened again must count down anew, which the flag would prevent.
  m_challengeExpired = false;
  SetShown(clock_, m_activeChallengeData.has_value());
  OfferOnlyLeaderboard();
}

void TeamBattleInfoPopup::OfferOnlyLeaderboard() {
  SetShown(m_resumeButton, false);
  SetShown(m_joinTeamButton, false);
  SetShown(m_leaderboardButton, true);
}

void TeamBattleInfoPopup::HandleChallengeExpired() {
  m_challengeExpired = true;
  SetLabel(m_challengeTimer, RankedChallenge::EndedText());
  m_joinTeamButton->SetInteractable(false);
  if (TeamBattleManager::ShouldRewardPlayerIfTeamBattleComplete()) OfferOnlyLeaderboard();
}

void TeamBattleInfoPopup::OnUpdate() {
  ClosePopup::OnUpdate();
  // Once expired, the ended text has to stay; without data there is no end to count down to.
  if (m_challengeExpired || !m_activeChallengeData) return;
  if (!ActiveChallengeData::IsRunning()) return HandleChallengeExpired();
  SetLabel(m_challengeTimer, ActiveChallengeData::TimeRemainingText());
}

void TeamBattleInfoPopup::HandlePlayerScoresRetrievedFromServer(bool success) {
  if (success) return m_resumeButton->SetInteractable(true);
  OnCloseClicked();
  // The callback can run after the popup has gone, so it holds a Ref and tests it before use.
  NetworkServiceErrorHandler::CallGenericNoInternetEvent([popup = engine::Ref(this)] {
    if (popup) popup->OnCloseClicked();
  });
}

void TeamBattleInfoPopup::Bind(bool on) {
  using Self = TeamBattleInfoPopup;
  // One method both adds and removes the listeners, so the two can't drift apart. A popup may lack
  // some of the buttons.
  if (m_resumeButton) Listen(on, m_resumeButton->Clicked, this, &Self::HandleResumeButtonClick);
  if (m_joinTeamButton) Listen(on, m_joinTeamButton->Clicked, this, &Self::HandleJoinGroupButtonClick);
  if (m_leaderboardButton)
    Listen(on, m_leaderboardButton->Clicked, this, &Self::HandleLeaderboardButtonClick);
}

void TeamBattleInfoPopup::OnEnable() {
  ClosePopup::OnEnable();
  Bind(true);
}

void TeamBattleInfoPopup::OnDisable() {
  Bind(false);
  ClosePopup::OnDisable();
}

}  // namespace game
