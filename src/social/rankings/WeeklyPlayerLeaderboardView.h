#pragma once

#include "social/rankings/PlayerRankingList.h"

namespace engine {
class Text;
}

namespace game {

// The week's points of the players in the own bracket of levels. The first look at it in a new week enters
// the player.
class WeeklyPlayerLeaderboardView : public PlayerRankingList {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;
  void OnHide() override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  engine::Routine LoadRows() override;
  std::string LeaderboardKey() const override;
  bool IsWeekly() const override { return true; }

  engine::Routine LoadLeaderboardScores(std::string key);
  engine::Routine UpdateLeaderboardData(std::string key);
  void HandleNetworkError();
  void ShowWeeklyInfoPopup();
  void ShowTimeLeft();

  engine::Ref<engine::Text> timeLeftText;
  engine::Ref<engine::Button> infoButton;  // May be absent.
  std::optional<engine::DateTime> _endTimeEvent;
};

}  // namespace game
