/*
 * Gathers what has to be sent into one batch, sends it and settles each entry by its answer. Plain
 * values go as they stand in the cache, weekly points as totals under their receipts. What isn't
 * settled stays marked and goes into the next batch.
 */
#include "account/players/StatisticsOutbox.h"

#include <utility>

#include "account/players/WeeklyPoints.h"
#include "account/statistics/PfLeaderboards.h"
#include "playerdata/record/DeviceNotes.h"

namespace game {

void StatisticsOutbox::Write(const std::string& name, int value) {
  cache_[name].name = name;
  cache_[name].value = value;
  written_.insert(name);
}

void StatisticsOutbox::AddWeeklyPoints(const std::string& board, int points) {
  cache_[board].name = board;
  // Not noted in written_, since the board is sent with receipts and not as a plain value.
  cache_[board].value += points;
  weeklyBoard_ = board;
}

std::vector<PlayerStatistic> StatisticsOutbox::Batch() const {
  std::vector<PlayerStatistic> batch;
  for (const std::string& name : written_) batch.push_back({name, cache_.at(name).value});
  if (!entered_.empty()) batch.push_back({.StatisticName = entered_, .Earned = 0, .Receipt = "none"});
  if (weeklyBoard_.empty()) return batch;
  for (const auto& [receipt, server, points, counted, week] : WeeklyPoints::ToSend())
    batch.push_back({weeklyBoard_, cache_.at(weeklyBoard_).value, {}, points, receipt});
  return batch;
}

void StatisticsOutbox::Send(const std::string& playerId) {
  // A call during a batch is just noted, and the answer then starts the next one.
  sendsAgain_ = isSending_;
  if (isSending_) return;
  const std::vector<PlayerStatistic> batch = Batch();
  if (batch.empty()) return;
  isSending_ = true;
  auto onResult = [weak = weak_from_this(), playerId, batch](const GetStatisticListResult& result) {
    const auto self = weak.lock();
    if (!self) return;
    self->isSending_ = false;
    // Answers are matched by position, so a list of another length settles nothing.
    if (result.Statistics.size() == batch.size())
      for (std::size_t i = 0; i < batch.size(); ++i) self->Settle(batch[i], result.Statistics[i]);
    if (self->sendsAgain_) self->Send(playerId);
  };
  PfModule::Get<PfLeaderboards>().UpdateStatisticListByPlayerID(playerId, batch, onResult);
}

void StatisticsOutbox::Settle(const PlayerStatistic& sent, const online::Statistic& stored) {
  online::Statistic& statistic = cache_[sent.StatisticName];
  if (!sent.Earned) {
    // If 5 was sent and 7 written meanwhile, the mark stays and 7 goes next.
    if (statistic.value == sent.StatisticValue) written_.erase(sent.StatisticName);
    return;
  }
  WeeklyPoints::Settle(sent.Receipt, *sent.Earned, stored.version);
  const int rest = WeeklyPoints::NotCounted();
  // With 120 stored and 15 won since, the cache shows 135.
  statistic = {sent.StatisticName, stored.value + rest, stored.version};
  if (rest == 0) weeklyBoard_.clear();
  entered_.clear();
}

}  // namespace game
