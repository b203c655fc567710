/*
 * Write and Earn change the cache at once and note in changes_ how much of the value the back-end
 * had counted. Send makes one batch of the notes, and Settle fits each answer into the cache.
 */
#include "social/players/StatisticsOutbox.h"

#include <algorithm>
#include <utility>

#include "engine/machine/Random.h"
#include "social/statistics/PfLeaderboards.h"

namespace game {

// Call it before changing the value: a new note takes the present one as counted, an existing note
// stays.
StatisticsOutbox::Change& StatisticsOutbox::ChangeOf(const std::string& name) {
  online::Statistic& statistic = cache_[name];
  statistic.name = name;
  return changes_.try_emplace(name, Change{statistic.value}).first->second;
}

void StatisticsOutbox::Write(const std::string& name, int value) {
  Change& change = ChangeOf(name);
  // Keeps the earned part from going below 0 when a lower value is written.
  change.counted = std::min(change.counted, value);
  cache_[name].value = value;
}

void StatisticsOutbox::Earn(const std::string& name, const Earned& earned) {
  Change& change = ChangeOf(name);
  if (change.receipt.empty()) change.receipt = earned.receipt.empty() ? engine::NewGuid() : earned.receipt;
  cache_[name].value += earned.points;
}

StatisticsOutbox::Earned StatisticsOutbox::EarnedIn(const std::string& name) const {
  const auto change = changes_.find(name);
  if (change == changes_.end()) return {};
  return {change->second.receipt, cache_.at(name).value - change->second.counted};
}

void StatisticsOutbox::Send(const std::string& playerId) {
  // While a batch is on its way, this just asks for another after the answer.
  sendsAgain_ = isSending_;
  if (isSending_ || changes_.empty()) return;

  std::vector<PlayerStatistic> batch;
  for (const auto& [name, change] : changes_) {
    const online::Statistic& statistic = cache_[name];
    PlayerStatistic& sent = batch.emplace_back(PlayerStatistic{name, statistic.value});
    if (statistic.version != 0) sent.Version = statistic.version;
    if (change.receipt.empty()) continue;
    sent.Earned = statistic.value - change.counted;
    sent.Receipt = change.receipt;
  }
  isSending_ = true;
  auto onResult = [weak = weak_from_this(), playerId, batch](const GetStatisticListResult& result) {
    const auto self = weak.lock();
    if (!self) return;
    self->isSending_ = false;
    // Another length means no usable answer; the changes stay for the next Send.
    if (result.Statistics.size() == batch.size())
      for (std::size_t i = 0; i < batch.size(); ++i) self->Settle(batch[i], result.Statistics[i]);
    self->onSettled_();
    if (self->sendsAgain_) self->Send(playerId);
  };
  PfModule::Get<PfLeaderboards>().UpdateStatisticListByPlayerID(playerId, batch, onResult);
}

void StatisticsOutbox::Settle(const PlayerStatistic& sent, const online::Statistic& stored) {
  online::Statistic& statistic = cache_[sent.StatisticName];
  Change& change = changes_[sent.StatisticName];
  // A board that was reset has not taken the value: what the old one never counted goes to the new one.
  const bool isTaken = !sent.Version || *sent.Version == stored.version;
  // What came after sending, or all that is uncounted if the board was reset. With 130 sent, 150
  // now and 170 stored, 20 are left and the value becomes 190.
  const int rest = statistic.value - (isTaken ? sent.StatisticValue : change.counted);
  statistic.version = stored.version;
  if (!isTaken || sent.Earned) {
    statistic.value = stored.value + rest;
    change.counted = stored.value;
  } else {
    change.counted = std::min(sent.StatisticValue, statistic.value);
  }
  if (!isTaken) {
    sendsAgain_ = true;
  } else if (rest == 0) {
    changes_.erase(sent.StatisticName);
  } else if (sent.Earned) {
    // The old receipt is settled, so later points need their own.
    change.receipt = engine::NewGuid();
  }
}

}  // namespace game
