/*
 * Keeps unlimited lives as a start and an end on the server's clock, and hands out counted lives.
 * A grant reads what is left and writes it back, longer, from now on.
 */
#include "playerdata/lives/UnlimitedLives.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/lives/BaseHeartReplenishTimerService.h"
#include "playerdata/record/PlayerData.h"

namespace game {

using engine::TimeSpan;

TimeSpan UnlimitedLeft(const IHeart& lives) {
  const engine::DateTimeOffset now = ServerTime::Now();
  // A start that is still to come replaces now, so the wait before it isn't counted. An end that
  // has passed gives a negative span, which becomes zero.
  return std::max(lives.unlimitedHeartsEndTime - std::max(lives.unlimitedHeartsStartTime, now), TimeSpan());
}

void SetUnlimitedLeft(IHeart& lives, TimeSpan left) {
  lives.unlimitedHeartsStartTime = ServerTime::Now();
  lives.unlimitedHeartsEndTime = lives.unlimitedHeartsStartTime + left;
}

void GrantUnlimited(IHeart& lives, TimeSpan duration) {
  SetUnlimitedLeft(lives, UnlimitedLeft(lives) + duration);
}

void AddLives(IHeart& lives, int count) {
  const int missing =
      GameConstants::GetInt(GameConstantsKeys::MaxHeartLimit) - lives.hearts - lives.extraHearts;
  // With a limit of 5, 4 hearts, no extras and a count of 3, one life fills the gap and two become
  // extras if there is room. A negative count adds nothing.
  const int regular = std::clamp(missing, 0, std::max(count, 0));
  const int room = BaseHeartReplenishTimerService::MAX_EXTRA_HEARTS - lives.extraHearts;
  lives.hearts += regular;
  lives.extraHearts += std::clamp(count - regular, 0, std::max(room, 0));
}

}  // namespace game
