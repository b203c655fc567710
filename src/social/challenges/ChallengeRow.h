#pragma once

#include "engine/canvas/RecyclingList.h"
#include "social/challenges/LeaderboardData.h"

namespace engine {
class Animator;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class RewardChestTooltipButton;

// A row of a challenge's board: rank, name, score, and the chest that the rank wins.
class ChallengeRow : public engine::Component, public engine::ListCell<ChallengeSlot> {
 public:
  static constexpr const char* DEFAULT_ACTIVE_PLAYER_NAME_KEY = "AreaChallenge_You";
  // The animator's "State".
  enum State { StartState, ActiveState, DeactiveState };

  void ScrollCellContent(ChallengeSlot& row) override { ForceCellContent(&row); }
  // Null empties it.
  void ForceCellContent(const ChallengeSlot* row);
  void UpdateRank(int rank);
  void ResetData();
  void ActivateLeaderboardItem() { SetState(ActiveState); }
  void DisableLeaderboardItem() { SetState(DeactiveState); }
  void RefreshAnimator();
  // Shows "Wenla B.".
  void HandleFirstLastNameCallback(const std::string& firstName, const std::string& lastName);
  // By rank. Null comes first.
  int CompareTo(const ChallengeRow* other) const { return CompareRanks(this, other); }
  bool IsActivePlayer() const { return m_isActivePlayer; }

  void Fields(engine::Fields& f) override;

  int playerRank = 0;  // One that is authored shows what the rank wins, before anybody has it.

 protected:
  virtual void OfferPrize(RewardChestTooltipButton& chest, int rank) const = 0;
  void OnEnable() override;

 private:
  void SetState(State state);
  std::string NameOf(const ChallengeSlot& row) const;

  engine::Ref<engine::Text> m_playerRank, m_playerName, m_playerScore;
  engine::Ref<engine::ImageView> m_starIconImage;
  engine::Ref<engine::Animator> m_leaderboardAnimator;
  engine::Ref<engine::Text> m_playerCrowns;
  engine::Ref<engine::GameObject> m_playerCrownsObject;
  engine::Ref<engine::GameObject> m_activePlayerBorderObject;
  engine::Ref<RewardChestTooltipButton> m_tooltipButton;
  std::string m_activePlayerNameKey = DEFAULT_ACTIVE_PLAYER_NAME_KEY;
  State currentAnimatorState = StartState;
  bool m_isActivePlayer = false;
};

class AreaLeaderboardItem : public ChallengeRow {
  void OfferPrize(RewardChestTooltipButton& chest, int rank) const override;
};

class BrunkosLeaderboardItem : public ChallengeRow {
  void OfferPrize(RewardChestTooltipButton& chest, int rank) const override;
};

}  // namespace game
