#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>

#include "online/backend/BoardCalls.h"

namespace game {

// Knows which of the player's cached statistics were written on this device and have not arrived yet, and
// sends just those: the others may have been changed on the back-end meanwhile. One batch is on its way at a
// time, so that an older value never overtakes a newer one. There is a new one for each sign-in, so a late
// answer for the player before finds it gone.
class StatisticsOutbox : public std::enable_shared_from_this<StatisticsOutbox> {
 public:
  using Cache = std::map<std::string, online::Statistic>;

  // Without a player until the first sign-in.
  explicit StatisticsOutbox(Cache& cache, std::string playerId = {})
      : cache_(cache), playerId_(std::move(playerId)) {}

  const std::string& PlayerId() const { return playerId_; }
  void Write(const std::string& name, int value);
  // The next batch has the player's WeeklyPoints for the board of that name, so many of which are new to it.
  void AddWeeklyPoints(const std::string& board, int points);
  // It puts the player on the board, also without points.
  void Enter(const std::string& board) { entered_ = board; }
  void Send(const std::string& playerId);
  bool IsSending() const { return isSending_; }

 private:
  std::vector<online::PlayerStatistic> Batch() const;
  void Settle(const online::PlayerStatistic& sent, const online::Statistic& stored);

  Cache& cache_;
  std::string playerId_;
  std::set<std::string> written_;
  // Empty once that has arrived.
  std::string weeklyBoard_, entered_;
  bool isSending_ = false;
  bool sendsAgain_ = false;
};

}  // namespace game
