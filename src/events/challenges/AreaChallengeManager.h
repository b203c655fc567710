#pragma once

#include "events/challenges/BaseChallengeManager.h"

namespace game {

// Runs the challenges of the zones, each on a board of its own, for players who have levels ahead of them.
// Who moves on to another zone stays in the old one's challenge until its prize is collected.
class AreaChallengeManager
    : public BaseChallengeManager<AreaChallengeManager, AreaChallengeModeData, AreaChallengeModeDatabase> {
 public:
  static void CreateInstance(DownloadManager* downloads);
  // For the number of the level that the player is to play next.
  static bool IsChallengeUnlocked(int currentLevel, const AreaChallengeModeData& data);

  // For the calendar; a record with no id when there is none.
  static AreaChallengeModeData GetChallengeModeDataBaseByDay(int days);
  // The current one, or else that of the player's zone.
  static AreaChallengeModeData GetNextAreaChallengeModeData();
  // Of the board that matters to the player, as last read; nothing before that.
  static engine::DateTime currentAreaChallengeNextReset() { return LastRound().nextReset; }
  static std::string latestAvailableAreaChallengeLeaderboardVersion() { return LastRound().version; }

  // Whether one runs that the player has not been told of.
  static bool IsFirstTimeOnAreaChallenge();
  static void SetFirstTimeChallengeShowed();

  AreaChallengeManager();

 private:
  std::string BoardOf(const std::string& challengeId) const override;
  std::optional<AreaChallengeModeData> FromList(const std::string& key) const override;
  std::string DueKey() const override;
  bool IsOpenToPlayer(const AreaChallengeModeData& challenge) const override;
  engine::Task<> Check() override;
  void OnRoundRead() override;

  void UpdateChallengeId(const AreaChallengeModeData& data);
};

}  // namespace game
