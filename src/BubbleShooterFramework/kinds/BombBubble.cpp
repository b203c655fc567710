/*
 * Gives the blast the cells around the bomb as its reach, and makes the delay a loadable field.
 */
#include "BubbleShooterFramework/kinds/BombBubble.h"

namespace shooter {

ENGINE_COMPONENT(BombBubble);

void BombBubble::Fields(engine::Fields& f) {
  BlastBubble::Fields(f);
  f("m_delay", m_delay);
}

std::vector<VectorHex> BombBubble::CellsInReach() const {
  const auto neighbors = Position().GetNeighbors();
  return {neighbors.begin(), neighbors.end()};
}

}  // namespace shooter
