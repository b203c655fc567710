#pragma once

#include <map>
#include <memory>

#include "engine/objects/Component.h"
#include "events/boards/ILeaderboardProvider.h"
#include "events/challenges/ChallengeLists.h"
#include "foundation/services/Singleton.h"

namespace game {

class ILeaderboard;

// The game's way to the challenges' boards. It picks their provider at start-up, sends scores, keeps what was
// last read of each board, and knows which challenge is meant for the player. While there is no provider,
// nothing is sent and every read is empty. What a provider throws reaches whoever awaits.
class LeaderboardController : public engine::Component, public Singleton<LeaderboardController> {
 public:
  using Rows = std::vector<PlayerLeaderboardEntry>;

  // A challenge's id is "<key>_<reset time>Z_V<version>". Empty, which means the live one, for any other
  // text.
  static std::string VersionOf(const std::string& challengeId);
  static std::optional<engine::DateTime> ResetIn(const std::string& challengeId);

  // Waits for the remote configuration, but not for ever.
  engine::Task<> Init();
  bool GetIsInitialized() const { return Initialized; }
  // True when there is nothing to talk to.
  bool CheckLeaderboardService() const { return !Initialized; }

  // Both also count for the player's team.
  engine::Task<> AddScore(std::string leaderboard, int score);
  // See ILeaderboardProvider.
  engine::Task<> RaiseScore(std::string leaderboard, std::string versionId, int total);
  engine::Task<std::optional<std::string>> GetChallengeLeaderboardVersion(std::string challengeId);
  engine::Task<engine::DateTime> GetLeaderboardReset(std::string leaderboard);

  // The board of the player's area challenge.
  std::string AreaBoardKey();
  // These keep the rows around the player, or the top ones for a player without a score.
  engine::Task<> RefreshAreaChallengeAroundPlayer(std::string leaderboard);
  engine::Task<> RefreshBrunkoChallengeAroundPlayer(std::string leaderboard);
  // Refreshes the area's board. False while there is no provider.
  engine::Task<bool> GetScoresAroundPlayer(std::string leaderboard);
  engine::Task<bool> LoadLeaderboardScores(std::string leaderboard);
  engine::Task<> RefreshPodium();
  // The top rows; they are not kept.
  engine::Task<PlayerLeaderboardScoresPage> RefreshChallengeAroundPlayer(std::string leaderboard);

  // What is kept, after one refresh if nothing is.
  engine::Task<std::optional<Rows>> GetLeaderboard(std::string leaderboard);
  // The player's name on the area's board. Never fails.
  engine::Task<std::optional<std::string>> GetPlayerNameScore();
  // Of the area's board, as last refreshed.
  std::optional<PlayerLeaderboardEntry> GetEntryAroundPlayer(int index);
  std::optional<PlayerLeaderboardEntry> GetPodiumEntry(int index);
  Rows GetPodiumEntries();

  // Null, and the others empty, while the list has no challenge.
  const AreaChallengeData* GetChallengeByPlayerLevel();
  std::string GetAreaChallengeZoneByPlayerLevel();
  std::string GetChallengeBlurbIdByPlayerLevel();
  EventMissionType GetChallengeMissionTypeByPlayerLevel();
  unsigned GetChallengeRewardPoolByPlayerLevel();
  std::string GetBrunkoChallengeByDate();
  // The same, but empty where the list lacks it.
  std::string GetBrunkoChallengeZoneByPlayerLevel();

  ILeaderboardProvider* LeaderboardProvider = nullptr;
  // There is a provider, and the new leaderboards are switched on.
  bool Initialized = false;
  int limitAroundPlayer = 7;
  // By board. A read that fails leaves what an earlier one has brought.
  std::map<std::string, PlayerLeaderboardScores> leaderboardScores;
  std::map<std::string, PlayerLeaderboardScoresPage> leaderboardScoresPage;
  std::shared_ptr<AreaChallengeListWrapper> areaChallengeList;
  std::shared_ptr<BrunkoChallengeListWrapper> brunkoChallengeList;

 protected:
  void OnCreate() override;

 private:
  std::optional<Rows> KeptRows(const std::string& key) const;
  engine::Task<> KeepTopRows(std::string key);
  engine::Task<> KeepRowsAround(std::string key, int rank);

  ILeaderboard* _leaderboardService = nullptr;
};

}  // namespace game
