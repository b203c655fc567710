#include "playerdata/lives/UnlimitedLives.h"

#include <algorithm>
#include <utility>

#include "foundation/services/ServerTime.h"
#include "playerdata/record/PlayerData.h"

namespace game {
namespace {

using engine::TimeSpan;

TimeSpan LeftOf(const UnlimitedTime& time) {
  const engine::DateTimeOffset now = ServerTime::BestGuess();
  return std::max(time.end - std::max(time.start, now), TimeSpan());
}

UnlimitedTime Latest(const IHeart& lives) {
  return {lives.unlimitedHeartsStartTime, lives.unlimitedHeartsEndTime};
}

}  // namespace

TimeSpan UnlimitedLeft(const IHeart& lives) {
  TimeSpan left = LeftOf(Latest(lives));
  for (const UnlimitedTime& other : lives.unlimitedHeartsByOtherClocks) left = std::max(left, LeftOf(other));
  return left;
}

void SetUnlimitedLeft(IHeart& lives, TimeSpan left) {
  lives.unlimitedHeartsStartTime = ServerTime::BestGuess();
  lives.unlimitedHeartsEndTime = lives.unlimitedHeartsStartTime + left;
  lives.unlimitedHeartsByOtherClocks.clear();
}

void GrantUnlimited(IHeart& lives, TimeSpan duration) {
  auto others = std::move(lives.unlimitedHeartsByOtherClocks);
  UnlimitedTime latest = Latest(lives);
  if (latest.end && ServerTime::MayBeByAnotherClock(latest.start.ToUtc()))
    others.push_back(std::exchange(latest, {}));
  for (UnlimitedTime& other : others) other.end = other.end + duration;
  SetUnlimitedLeft(lives, LeftOf(latest) + duration);
  lives.unlimitedHeartsByOtherClocks = std::move(others);
}

void KeepLongestUnlimited(IHeart& lives) {
  for (const UnlimitedTime& other : std::exchange(lives.unlimitedHeartsByOtherClocks, {})) {
    if (other.end <= lives.unlimitedHeartsEndTime) continue;
    lives.unlimitedHeartsStartTime = other.start;
    lives.unlimitedHeartsEndTime = other.end;
  }
}

}  // namespace game
