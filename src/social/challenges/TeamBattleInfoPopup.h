/*
 * Declares a popup that shows the time left in a team battle and turns clicks into events, leaving
 * the action to whoever listens. The owner sets m_activeChallengeData and then calls InitPopup;
 * from there OnUpdate drives the countdown and calls HandleChallengeExpired at its end.
 */
#pragma once

#include <optional>

#include "events/challenges/ChallengeManager.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

// Tells how a team battle goes, and leads back to its board.
class TeamBattleInfoPopup : public ClosePopup {
 public:
  engine::Event<> ResumeButtonClickedEvent, JoinGroupButtonClickedEvent, LeaderboardButtonClickedEvent;

  void InitPopup();
  void HandleChallengeExpired();
  void HandlePlayerScoresRetrievedFromServer(bool success);
  void HandleResumeButtonClick() { ResumeButtonClickedEvent(); }
  void HandleJoinGroupButtonClick() { JoinGroupButtonClickedEvent(); }
  void HandleLeaderboardButtonClick() { LeaderboardButtonClickedEvent(); }

  void Fields(engine::Fields& f) override;

  std::optional<ActiveChallengeData> m_activeChallengeData;  // Without one, the battle has no end.

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void Bind(bool on);
  void OfferOnlyLeaderboard();

  engine::Ref<engine::Button> m_resumeButton, m_joinTeamButton, m_leaderboardButton;
  engine::Ref<engine::Text> m_challengeTimer;
  engine::Ref<engine::GameObject> clock_;
  // Keeps OnUpdate from handling the end again each time; InitPopup clears it.
  bool m_challengeExpired = false;
};

}  // namespace game
