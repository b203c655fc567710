#pragma once

#include <memory>
#include <string>

#include "social/players/StatisticsOutbox.h"

namespace game {

// What one player writes between two sign-ins. A late answer for the player before finds it gone. Weekly
// points are on the disk until they have arrived, so that a game that ends before loses none.
class StatisticsSession {
 public:
  // Without a player until the first sign-in.
  explicit StatisticsSession(StatisticsOutbox::Cache& cache, std::string playerId = {});
  StatisticsSession(const StatisticsSession&) = delete;

  const std::string& PlayerId() const { return playerId_; }
  StatisticsOutbox& Outbox() { return *outbox_; }
  // For the board of that name.
  void EarnPoints(const std::string& week, const StatisticsOutbox::Earned& earned);

 private:
  void KeepUnsentPoints(const std::string& week);
  void KeepPointsStillUnsent();

  std::string playerId_;
  std::shared_ptr<StatisticsOutbox> outbox_;
};

}  // namespace game
