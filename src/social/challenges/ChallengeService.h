#pragma once

#include <string>
#include <vector>

#include "engine/routines/Task.h"
#include "social/challenges/IChallengeService.h"

namespace game {

class ChallengeConfigList;
class GroupLeaderboardEntry;
class IGroupService;
class ILeaderboard;
class ResourceService;
struct PlayerLeaderboardEntry;
struct PlayerLeaderboardScores;

// Writes and reads the points of the team battle. They are the statistic "MemberGroupScore": the owner's
// holds the team's points, every other member's the own. Nobody hears whether a write has arrived, and
// without a team there is none.
class ChallengeService : public IChallengeService {
 public:
  static constexpr int kNoScore = -1;

  ChallengeService(ILeaderboard& leaderboardService, ResourceService& resourceService,
                   ChallengeConfigList& challengeLibrary, IGroupService& groupService);

  void UpdateGroupScore(int scoreToUpdate);
  // Adds to the player's own row of the member list.
  void UpdateMemberScore(int score);

  // kNoScore for a player without one, and when it can't be read.
  engine::Task<int> GetGroupMemberScore(std::string playerId);
  // The owners of the teams around the player's, each with the team's points for a score.
  engine::Task<std::vector<PlayerLeaderboardEntry>> GetGroupLeaderboard();

  engine::Task<> FetchAndInstantiateClanEntries(engine::Ref<engine::GameObject> parentTransform) override;
  engine::Task<> FetchAndInstantiateClanMemberEntries(engine::Ref<engine::GameObject> parentTransform);
  void ClearExistingEntries();

  // These do nothing; the team battle's screens make their own rows.
  void CreateInstance() {}
  void Initialize() {}
  void UpdateFriendScore() {}
  void InstantiateClanEntry(const PlayerLeaderboardEntry&, engine::GameObject*) {}

  std::vector<engine::Ref<GroupLeaderboardEntry>> playerEntries;
  ResourceService& m_resourceService;
  ChallengeConfigList& m_challengeConfigData;

 private:
  engine::Task<PlayerLeaderboardScores> ReadAround(const std::string& playerId, const std::string& statistic,
                                                   int rows);
  void Show(const PlayerLeaderboardScores& scores, engine::GameObject* parent);

  ILeaderboard& m_leaderboardService;
  IGroupService& m_groupService;
};

}  // namespace game
