#pragma once

#include <vector>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// A booster's shot that clears a line of cells from where it lands, one step after the other.
class ZapBubble : public shooter::BaseBubble {
 public:
  struct Step {
    shooter::VectorHex cell;
    int distance;  // From 1.
  };

  // The cells that it clears when it lands in this one. They may lie outside of the board.
  virtual std::vector<Step> Reach(const shooter::IBoard& board, shooter::VectorHex landing) const = 0;
  // What it takes of a cell within its reach.
  std::vector<shooter::IBubble*> BubblesToClear(const shooter::IBoard& board, shooter::VectorHex cell) const;

  void Activate() override;
  void Fields(engine::Fields& f) override;

 private:
  void SchedulePopAtPosition(shooter::VectorHex position, float delayPop);

  Prefab m_perBubblePopVFXPrefab;
  float m_initialActivationDelay = 0.1f;
  float m_perBubblePopDelay = 0.1f;
  float m_screenshakeIntensity = 0;
  float m_perPopScreenshakeIntensity = 0;
};

// Clears its row, to both walls. Where that has nothing to clear, as below a flat edge, it is the row above.
class HorizontalZapBubble : public ZapBubble {
 public:
  std::vector<Step> Reach(const shooter::IBoard& board, shooter::VectorHex landing) const override;

 private:
  std::vector<Step> RowFrom(const shooter::IBoard& board, shooter::VectorHex left,
                            shooter::VectorHex right) const;
};

// Clears a straight strip up the board: two cells in every other row, one in those between.
class VerticalZapBubble : public ZapBubble {
 public:
  static constexpr int AFFECTED_HEIGHT = 9;

  std::vector<Step> Reach(const shooter::IBoard& board, shooter::VectorHex landing) const override;
};

}  // namespace game
