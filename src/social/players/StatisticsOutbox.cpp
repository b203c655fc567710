#include "social/players/StatisticsOutbox.h"

#include <algorithm>
#include <utility>

#include "social/statistics/PfLeaderboards.h"

namespace game {

void StatisticsOutbox::Write(const std::string& name, int value) {
  online::Statistic& statistic = cache_[name];
  int& counted = counted_.try_emplace(name, statistic.value).first->second;
  counted = std::min(counted, value);
  statistic.name = name;
  statistic.value = value;
}

int StatisticsOutbox::CountedOf(const std::string& name) const {
  if (const auto changed = counted_.find(name); changed != counted_.end()) return changed->second;
  const auto cached = cache_.find(name);
  return cached == cache_.end() ? 0 : cached->second.value;
}

void StatisticsOutbox::Send(const std::string& playerId) {
  sendsAgain_ = isSending_;
  if (isSending_ || counted_.empty()) return;

  std::vector<PlayerStatistic> batch;
  for (const auto& [name, counted] : counted_) {
    const online::Statistic& statistic = cache_[name];
    batch.push_back({name, statistic.value});
    if (statistic.version != 0) batch.back().Version = statistic.version;
  }
  isSending_ = true;
  auto onResult = [weak = weak_from_this(), playerId, batch](const GetStatisticListResult& result) {
    const auto self = weak.lock();
    if (!self) return;
    self->isSending_ = false;
    if (result.Statistics.size() == batch.size())
      for (std::size_t i = 0; i < batch.size(); ++i) self->Settle(batch[i], result.Statistics[i]);
    self->onSettled_();
    if (self->sendsAgain_) self->Send(playerId);
  };
  PfModule::Get<PfLeaderboards>().UpdateStatisticListByPlayerID(playerId, batch, onResult);
}

void StatisticsOutbox::Settle(const PlayerStatistic& sent, const online::Statistic& stored) {
  online::Statistic& statistic = cache_[sent.StatisticName];
  int& counted = counted_[sent.StatisticName];
  statistic.version = stored.version;
  if (sent.Version && *sent.Version != stored.version) {
    // The board was reset, and has not taken the value: what the old one never counted goes to the new one.
    statistic.value = stored.value + (statistic.value - counted);
    counted = stored.value;
    sendsAgain_ = true;
  } else if (statistic.value == sent.StatisticValue) {
    counted_.erase(sent.StatisticName);
  } else {
    counted = std::min(sent.StatisticValue, statistic.value);
  }
}

}  // namespace game
