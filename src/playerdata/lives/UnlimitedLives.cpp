#include "playerdata/lives/UnlimitedLives.h"

#include <algorithm>

#include "foundation/services/ServerTime.h"
#include "playerdata/record/PlayerData.h"

namespace game {

using engine::TimeSpan;

TimeSpan UnlimitedLeft(const IHeart& lives) {
  const engine::DateTimeOffset now = ServerTime::BestGuess();
  return std::max(lives.unlimitedHeartsEndTime - std::max(lives.unlimitedHeartsStartTime, now), TimeSpan());
}

void SetUnlimitedLeft(IHeart& lives, TimeSpan left) {
  lives.unlimitedHeartsStartTime = ServerTime::BestGuess();
  lives.unlimitedHeartsEndTime = lives.unlimitedHeartsStartTime + left;
}

void GrantUnlimited(IHeart& lives, TimeSpan duration) {
  SetUnlimitedLeft(lives, UnlimitedLeft(lives) + duration);
}

}  // namespace game
