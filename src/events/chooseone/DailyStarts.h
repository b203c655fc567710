#pragma once

#include "engine/data/DateTime.h"

namespace game {

struct VuvavedPlayerData;

// The record's count of the box games begun today. A day ends at the device's own midnight, by the servers'
// clock, and its first start is free. Nothing here saves.
class DailyStarts {
 public:
  explicit DailyStarts(VuvavedPlayerData& record) : record_(record) {}

  // Forgets the starts of a day that is over.
  void ApplyDailyReset();
  void CountStart();

  int Count() const;
  // Until the day of the last start ends; zero or less when it has.
  engine::TimeSpan TimeLeft() const;

 private:
  VuvavedPlayerData& record_;
};

}  // namespace game
