#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "online/backend/BoardCalls.h"

namespace game {

// Knows which of the player's cached statistics were written on this device and have not arrived yet, and
// sends just those: the others may have been changed on the back-end meanwhile. One batch is on its way at a
// time, so that an older value never overtakes a newer one.
class StatisticsOutbox : public std::enable_shared_from_this<StatisticsOutbox> {
 public:
  using Cache = std::map<std::string, online::Statistic>;

  // `onSettled` hears of every batch that was answered.
  StatisticsOutbox(Cache& cache, std::function<void()> onSettled)
      : cache_(cache), onSettled_(std::move(onSettled)) {}

  void Write(const std::string& name, int value);
  // What the back-end has of this statistic, as far as this device knows.
  int CountedOf(const std::string& name) const;
  void Send(const std::string& playerId);

 private:
  void Settle(const online::PlayerStatistic& sent, const online::Statistic& stored);

  Cache& cache_;
  std::function<void()> onSettled_;
  // Of each that is to be sent, how much of its value the back-end has counted already.
  std::map<std::string, int> counted_;
  bool isSending_ = false;
  bool sendsAgain_ = false;
};

}  // namespace game
