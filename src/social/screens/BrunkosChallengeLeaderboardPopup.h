#pragma once

#include "events/challenges/ChallengeManager.h"
#include "ui/popups/ClosePopup.h"

namespace game {

// The ranks of the weekly challenge. It has no template yet.
class BrunkosChallengeLeaderboardPopup : public ClosePopup {
 public:
  engine::Event<> HomeEvent, CollectEvent, PlayEvent;

  void InitPopup(const std::optional<ActiveChallengeData>&, const std::string& /*playerId*/,
                 bool /*isVictory*/) {}

  int DailyGiveActive = 0;
};

}  // namespace game
