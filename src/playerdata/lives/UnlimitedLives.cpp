#include "playerdata/lives/UnlimitedLives.h"

#include <algorithm>

#include "foundation/services/ServerTime.h"
#include "playerdata/record/PlayerData.h"

namespace game {

engine::TimeSpan UnlimitedLeft(const IHeart& lives) {
  const engine::DateTimeOffset now = ServerTime::BestGuess();
  return std::max(lives.unlimitedHeartsEndTime - std::max(lives.unlimitedHeartsStartTime, now),
                  engine::TimeSpan());
}

void SetUnlimitedLeft(IHeart& lives, engine::TimeSpan left) {
  lives.unlimitedHeartsStartTime = ServerTime::BestGuess();
  lives.unlimitedHeartsEndTime = lives.unlimitedHeartsStartTime + left;
}

}  // namespace game
