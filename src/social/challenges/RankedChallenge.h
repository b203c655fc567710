#pragma once

#include <optional>
#include <string>

#include "engine/data/DateTime.h"
#include "engine/routines/Task.h"
#include "social/challenges/LeaderboardData.h"

namespace game {

struct ChallengeModeData;

// All in which the two challenges with a board differ, so that the same screens serve both.
class RankedChallenge {
 public:
  static const RankedChallenge& Area();
  static const RankedChallenge& Brunko();
  // The remote switch.
  static bool AreBoardsOn();
  // What stands in place of a countdown that has run out.
  static std::string EndedText();

  // Null while there is none.
  virtual const ChallengeModeData* Definition() const = 0;
  // Both are false while the time is unknown.
  virtual bool IsRunning() const = 0;
  virtual bool IsOver() const = 0;
  virtual std::optional<engine::TimeSpan> TimeRemaining() const = 0;
  virtual std::string TimeRemainingText() const = 0;
  virtual bool IsRewardDue() const = 0;
  // The prize goes by it.
  virtual int& PlayerRank() const = 0;
  virtual void ReportEnd(const LeaderboardData& standing) const = 0;

  virtual std::string BoardName() const = 0;
  // Has the LeaderboardController keep the rows around the player.
  virtual engine::Task<> RefreshBoard() const = 0;
  // In the week that the player took part in. Nothing without a score; fails when the board can't be asked.
  engine::Task<std::optional<LeaderboardData>> LookUpPlayer(std::string playerId) const;
  // The same once it is over, and with all points of the player's. Fails while some can't be sent.
  engine::Task<std::optional<LeaderboardData>> LookUpResult(std::string playerId) const;

 protected:
  ~RankedChallenge() = default;

  virtual const std::string& SavedId() const = 0;
  virtual engine::Task<> ReportProgress() const = 0;
};

}  // namespace game
