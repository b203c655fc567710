#pragma once

#include "engine/objects/Component.h"
#include "playerdata/lives/IHeartService.h"

namespace game {

struct IHeart;

// Lives that come back one at a time, each so long after `heartReplenishStartTime`. They stand in the
// player's record alone, so every scene can have a service of its own.
class BaseHeartReplenishTimerService : public engine::Component, public IHeartService {
 public:
  static constexpr int MAX_EXTRA_HEARTS = 10;

  int HeartsRemaining() const override;
  int ExtraHearts() const override;
  int MaxHearts() const override;
  bool HasHearts() const { return HeartsRemaining() >= 1 || IsUnlimitedHeartsActive(); }
  // False too while the player needs none.
  bool AreHeartsMissing() const { return HeartsRemaining() < MaxHearts() && !IsUnlimitedHeartsActive(); }
  bool IsUnlimitedHeartsActive() const override { return UnlimitedHeartsTimeLeft().has_value(); }
  std::optional<engine::TimeSpan> UnlimitedHeartsTimeLeft() const override;
  std::optional<engine::TimeSpan> TimeUntilNextHeart() const override;
  engine::TimeSpan TotalHeartRegenTime() const override;

  bool RemoveHeart() override;
  bool AddHeart() override;
  void FillHearts() override;
  // Those beyond the limit become extra lives.
  bool AddExtraHeart(int count);
  // Fills the lives too. Grants add up.
  void GrantUnlimitedHeartsBooster(engine::TimeSpan duration);
  // Grants what is left of the event.
  void SetUnlimitedHeartsEvent(engine::DateTime eventStart, engine::TimeSpan eventDuration);

 protected:
  // Adds the lives that are due.
  void OnUpdate() override;
};

}  // namespace game
