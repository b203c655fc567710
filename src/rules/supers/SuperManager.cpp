#include "rules/supers/SuperManager.h"

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "foundation/logging/LogIt.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::IBubble;

ENGINE_COMPONENT(SuperManager);

void SuperManager::Init(shooter::BubbleLauncher& bubbleLauncher) {
  bubbleLauncher.BubbleThrownEvent.Add(this, &SuperManager::OnBubbleThrown);
}

void SuperManager::OnBubbleThrown(IBubble* bubble) {
  lastShot_ = {bubble->GetBubbleType(), bubble->GetBubbleColorMask()};
}

bool SuperManager::IsLastShotOrdinary() const {
  return lastShot_ && (lastShot_->type < BubbleType::SuperBubble || lastShot_->type > BubbleType::VSplit);
}

bool SuperManager::CanFillSuperMeter(const IBubble& bubble, PopOrDrop popOrDrop) const {
  if (!supersAreEnabled || isFillBlocked_ || !IsLastShotOrdinary()) return false;
  const BubbleType type = bubble.GetBubbleType();
  if (type == BubbleType::SuperFillBubble || type == BubbleType::SuperDrainBubble)
    return popOrDrop == PopOrDrop::Pop;
  if (superColor == BubbleColorMask::colorless) return false;
  if (type == BubbleType::DoubleColorBubble) return ColorMatchesDoubleColorBubble(bubble, popOrDrop);
  return type != BubbleType::GhostBubble && bubble.GetBubbleColorMask() == superColor;
}

bool SuperManager::ColorMatchesDoubleColorBubble(const IBubble& bubble, PopOrDrop popOrDrop) const {
  // Both of its halves can be of the one colour.
  if (bubble.GetBubbleColorMask() == superColor) return true;
  switch (popOrDrop) {
    case PopOrDrop::Pop:
      return lastShot_->color == superColor;
    case PopOrDrop::Drop:
      return HasAtLeastOneColor(bubble.GetBubbleColorMask(), superColor);
    case PopOrDrop::Unknown:
      LogIt::Error(this, "CanFillSuperMeter Unexpected popOrDrop:Unknown");
  }
  return false;
}

}  // namespace game
