#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/data/DateTime.h"

namespace game {

// The player's lives, as a level sees them. Who changes them saves the record.
class IHeartService {
 public:
  // With the extra lives; -1 without a record.
  virtual int HeartsRemaining() const = 0;
  virtual int ExtraHearts() const = 0;
  virtual int MaxHearts() const = 0;
  virtual bool IsUnlimitedHeartsActive() const = 0;
  virtual std::optional<engine::TimeSpan> UnlimitedHeartsTimeLeft() const = 0;
  // Nothing while the lives are full.
  virtual std::optional<engine::TimeSpan> TimeUntilNextHeart() const = 0;
  // How long one life takes to come back.
  virtual engine::TimeSpan TotalHeartRegenTime() const = 0;

  // False where there is none to use. Costs nothing while lives are unlimited.
  virtual bool RemoveHeart() = 0;
  // False while the lives are full.
  virtual bool AddHeart() = 0;
  virtual void FillHearts() = 0;

  // With the new total.
  engine::Event<int> HeartCountChanged;

 protected:
  ~IHeartService() = default;
};

}  // namespace game
