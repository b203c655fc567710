/*
 * Backs up the outbox's earned points in the preferences, after each win and each answered batch.
 */
#include "social/players/StatisticsSession.h"

#include "social/players/UnsentPoints.h"

namespace game {

StatisticsSession::StatisticsSession(StatisticsOutbox::Cache& cache, std::string playerId)
    : playerId_(std::move(playerId)),
      outbox_(std::make_shared<StatisticsOutbox>(cache, [this] { KeepPointsStillUnsent(); })) {}

void StatisticsSession::EarnPoints(const std::string& week, const StatisticsOutbox::Earned& earned) {
  outbox_->Earn(week, earned);
  if (!playerId_.empty()) return KeepUnsentPoints(week);
  // Without a player just the sum is kept, with neither board nor receipt: 20 and 5 more make 25.
  UnsentPoints::Keep("", {.points = UnsentPoints::Of("").points + earned.points});
}

void StatisticsSession::KeepUnsentPoints(const std::string& week) {
  const auto [receipt, points] = outbox_->EarnedIn(week);
  UnsentPoints::Keep(playerId_, {week, receipt, points});
}

void StatisticsSession::KeepPointsStillUnsent() {
  // Once all have arrived, EarnedIn gives 0 and Keep deletes the entry.
  const UnsentPoints kept = UnsentPoints::Of(playerId_);
  if (kept.points > 0) KeepUnsentPoints(kept.statistic);
}

}  // namespace game
