#pragma once

#include "events/challenges/BaseChallengeManager.h"

namespace game {

// Runs Brunko's challenge, which those who have beaten every level play on the endless ones. Its kinds take
// turns on one board, a week each.
class ChallengeManager
    : public BaseChallengeManager<ChallengeManager, ChallengeModeData, ChallengeModeDatabase> {
 public:
  static void CreateInstance(DownloadManager* downloads);
  // For the calendar; a record with no id when the table has none.
  static ChallengeModeData GetChallengeModeDataBaseByDay(int days);
  // Of the board, as last read; nothing before that.
  static engine::DateTime currentChallengeNextReset() { return LastRound().nextReset; }
  static std::string latestAvailableBrunkoChallengeLeaderboardVersion() { return LastRound().version; }

  ChallengeManager();

 private:
  std::string BoardOf(const std::string& challengeId) const override;
  std::optional<ChallengeModeData> FromList(const std::string& key) const override;
  std::string DueKey() const override;
  bool IsOpenToPlayer(const ChallengeModeData& challenge) const override;
  engine::Task<> Check() override;
  void OnTableDownloaded() override;
  void Note(const std::string& line) const override;
};

}  // namespace game
