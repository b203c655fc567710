#include "BubbleShooterFramework/turns/TurnHaste.h"

#include <algorithm>
#include <utility>

#include "engine/objects/Time.h"

namespace shooter {

using engine::Time;

void TurnHaste::Begin() {
  isOn_ = true;
  passed_ = 0;
}

void TurnHaste::End() {
  if (std::exchange(isOn_, false)) Time::SetScale(1);
}

void TurnHaste::Update(bool isShotAwaited) {
  constexpr float kUnhurried = 0.35f;  // Seconds.
  constexpr float kGain = 40;          // Gentle at first, so that only the longest chains race.
  constexpr float kFastest = 8;
  constexpr float kLongestFrame = 0.1f;  // A longer one was spent elsewhere, such as in another app.
  if (!isOn_) return;
  if (!isShotAwaited) return Time::SetScale(1);
  passed_ += std::min(Time::RealDelta(), kLongestFrame);
  const float late = std::max(0.0f, passed_ - kUnhurried);
  Time::SetScale(std::min(1 + kGain * late * late, kFastest));
}

}  // namespace shooter
