/*
 * Keeps the count for the super meter and works out how full it is. Changing the need, filling and
 * resetting raise the event themselves, but after Increment the caller has to call
 * DispatchChangedEvent.
 */
#include "rules/supers/SuperFillContainer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <string>
#include <utility>

#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"

namespace game {

float SuperFillContainer::FillValue() const {
  if (bubblesNeededForSuper_ < 0) return -1;
  // A need of 0 counts as full, and must not reach the division below.
  if (bubblesNeededForSuper_ == 0) return 1;
  return std::clamp(static_cast<float>(bubblesSoFar_) / static_cast<float>(bubblesNeededForSuper_), 0.f, 1.f);
}

void SuperFillContainer::SetBubblesNeededForSuper(int bubbles) {
  if (std::exchange(bubblesNeededForSuper_, bubbles) != bubbles) DispatchChangedEvent();
}

void SuperFillContainer::Increment(int amount, float fillMultiplier) {
  // Added as long long, since two ints near their limit would overflow.
  const long long sum = static_cast<long long>(bubblesSoFar_) + amount;
  LogIt::Log("Increment bubblesSoFar:" + std::to_string(bubblesSoFar_) + " amount:" + std::to_string(amount) +
             " result:" + std::to_string(sum));
  if (bubblesSoFar_ == std::numeric_limits<int>::max())
    return engine::Log::Error("Holy moly we have a lot of bubbles in our fill container.");
  // Halves go to the even number.
  const double count = std::nearbyint(static_cast<float>(sum) * fillMultiplier);
  // With a count of 4, an amount of 1 and a multiplier of 1.5, 5 * 1.5 = 7.5 becomes 8. Draining
  // stops at 0 and filling at the need.
  bubblesSoFar_ = static_cast<int>(std::clamp<double>(count, 0, std::max(bubblesNeededForSuper_, 0)));
}

void SuperFillContainer::Reset() {
  bubblesSoFar_ = 0;
  // Raised even if the count was 0 already, because SetBubblesNeededForSuper stays silent when the
  // need is the same as before.
  DispatchChangedEvent();
}

void SuperFillContainer::Fill() {
  if (std::exchange(bubblesSoFar_, bubblesNeededForSuper_) != bubblesNeededForSuper_) DispatchChangedEvent();
}

void SuperFillContainer::DispatchChangedEvent() const {
  if (bubblesNeededForSuper_ >= 0) SuperFillChanged(FillValue());
}

}  // namespace game
