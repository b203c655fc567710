#pragma once

#include <algorithm>
#include <vector>

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "engine/objects/GameObject.h"

namespace shooter {

// Which bubbles are popping or falling, so that the turn waits for them. Asks the bubbles themselves whether
// they are still at it, so that one that was destroyed or given back to the pool half-way holds nobody up.
class MotionBook {
 public:
  void NotePop(IBubble& bubble) { popping_.emplace_back(&bubble); }
  void NoteDrop(IBubble& bubble) { dropping_.emplace_back(&bubble); }

  bool IsAnythingPopping() const {
    return !StillAtIt(popping_, [](const IBubble& bubble) { return bubble.IsScheduledToPop(); }).empty();
  }
  bool IsAnythingDropping() const { return !Dropping().empty(); }
  int CountDropping(BubbleType type) const {
    return static_cast<int>(std::ranges::count_if(
        Dropping(), [type](const auto& bubble) { return bubble->GetBubbleType() == type; }));
  }

 private:
  using Bubbles = std::vector<engine::Ref<IBubble>>;

  const Bubbles& Dropping() const {
    return StillAtIt(dropping_, [](const IBubble& bubble) { return bubble.IsDropped(); });
  }
  template <class Test>
  static const Bubbles& StillAtIt(Bubbles& bubbles, Test isAtIt) {
    std::erase_if(bubbles, [&](const engine::Ref<IBubble>& bubble) {
      return !bubble || !bubble->GetGameObject().IsActive() || !isAtIt(*bubble);
    });
    return bubbles;
  }

  mutable Bubbles popping_, dropping_;
};

}  // namespace shooter
