/*
 * Declares the button for Brunko's challenge: public methods for taps and board actions that
 * forward to ChallengeButton, and the state that the base class asks for.
 */
#pragma once

#include "events/challenges/ChallengeManager.h"
#include "village/events/ChallengeButton.h"

namespace game {

// The village's button for Brunko's challenge.
class ChallengeModeHUD : public ChallengeButton {
 public:
  ChallengeModeHUD();

  void HandleBrunkosIconClicked() { OpenBrunkosChallengeLeaderboard(); }
  void OpenBrunkosChallengeLeaderboard(Callback closeCallbackAction = {});
  void HandlePlayBrunkosChallengeLeaderboard() { PlayFromBoard(); }
  void CloseBrunkosChallengeLeaderboard() { CloseBoard(); }
  void HandleCollectButtonBrunkosChallengeLeaderboard() { CollectFromBoard(); }

  void Methods(engine::Methods& m) override;

 private:
  // A snapshot that stays as it is until the next call.
  void CacheState() override { m_activeChallengeData = ChallengeManager::GetCurrentChallengeState(); }
  bool HasState() const override { return m_activeChallengeData.has_value(); }
  void StartLevel() override;

  // Empty while no challenge state has been read or none exists.
  std::optional<ActiveChallengeData> m_activeChallengeData;
};

}  // namespace game
