#pragma once

#include "social/rankings/PlayerRankingList.h"

namespace game {

// The players who have won the most levels.
class PlayerLeaderboardView : public PlayerRankingList {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;

 private:
  engine::Routine LoadRows() override;
  std::string LeaderboardKey() const override;
  bool IsWeekly() const override { return false; }
};

}  // namespace game
