#include "BubbleShooterFramework/turns/TurnHaste.h"

#include <algorithm>
#include <utility>

#include "engine/objects/Time.h"

namespace shooter {

using engine::Time;

void TurnHaste::Begin() {
  isOn_ = true;
  begin_ = Time::Real();
}

void TurnHaste::End() {
  if (std::exchange(isOn_, false)) Time::SetScale(1);
}

void TurnHaste::Update() const {
  constexpr double kUnhurried = 0.4;  // Seconds.
  constexpr double kGain = 16;        // Gentle at first, so that only the longest chains race.
  constexpr double kFastest = 8;
  if (!isOn_) return;
  const double late = std::max(0.0, Time::Real() - begin_ - kUnhurried);
  Time::SetScale(static_cast<float>(std::min(1 + kGain * late * late, kFastest)));
}

}  // namespace shooter
