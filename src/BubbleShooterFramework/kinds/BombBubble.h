/*
 * A blast of one step: every cell in reach gets the same delay, 0.4 unless the field is set
 * otherwise.
 */
#pragma once

#include "BubbleShooterFramework/bubbles/BlastBubble.h"

namespace shooter {

// Takes its neighbours along.
class BombBubble : public BlastBubble {
 public:
  std::vector<VectorHex> CellsInReach() const override;
  void Fields(engine::Fields& f) override;

 protected:
  float DelayOf(VectorHex) const override { return m_delay; }

 private:
  float m_delay = 0.4f;
};

}  // namespace shooter
