#pragma once

#include "events/challenges/ChallengeManager.h"
#include "social/challenges/ChallengeBoard.h"
#include "social/challenges/TimedBoardPopup.h"

namespace game {

// The board of Brunko's challenge as a team battle shows it. It is read whenever there is a provider.
class TeamBattleLeaderboard : public ChallengeBoard {
 public:
  using TeamBattleItemData = ChallengeSlot;

  TeamBattleLeaderboard() : ChallengeBoard(RankedChallenge::Brunko()) {}

 private:
  bool IsSwitchedOn() const override;
};

// That board with its countdown, under the popup key "TeamBattleTimedPopup". The key of this class's
// name belongs to the TeamBattleLeaderboardPresenter.
class TeamBattleLeaderboardPopup : public TimedBoardPopup {
 public:
  void InitPopup(const std::optional<ActiveChallengeData>& data, const std::string& currentUserId,
                 bool isVictoryPopup) {
    Prepare(data.has_value(), currentUserId, isVictoryPopup);
  }

  void Fields(engine::Fields& f) override;
};

}  // namespace game
