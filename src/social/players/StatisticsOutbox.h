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
  // Points that other devices may win too. The back-end adds those that it has not counted under the receipt.
  struct Earned {
    std::string receipt;
    int points = 0;
  };
  void Earn(const std::string& name, const Earned& earned);
  // Those that have not arrived, as far as this device knows.
  Earned EarnedIn(const std::string& name) const;
  void Send(const std::string& playerId);

 private:
  struct Change {
    // How much of the value the back-end has counted already.
    int counted = 0;
    // Empty unless the rest is earned.
    std::string receipt;
  };

  Change& ChangeOf(const std::string& name);
  void Settle(const online::PlayerStatistic& sent, const online::Statistic& stored);

  Cache& cache_;
  std::function<void()> onSettled_;
  std::map<std::string, Change> changes_;
  bool isSending_ = false;
  bool sendsAgain_ = false;
};

}  // namespace game
