#pragma once

#include <functional>
#include <string>
#include <vector>

#include "online/backend/BackendRecords.h"

namespace online {

class Server;
struct PlayerCall;

// Fills a test's server with players and teams; a real one starts empty.
//
//   Crowd crowd(EmbeddedServer());
//   Crowd::Team foxes = crowd.AddTeam({.name = "Foxes", .members = 19});
//   Backend::Instance().Call(calls::kInviteToGroup, {...}, onResult, onError, foxes.members[0].session);
class Crowd {
 public:
  struct PlayerPlan {
    // Made up when empty. A game or client signs in to the player with the name as its custom id.
    std::string name;
    int level = 30;
    // Beside level and avatar.
    std::vector<Statistic> statistics;
  };
  struct TeamPlan {
    // Made up when empty.
    std::string name;
    // So many new players are in it: the owner, then a co-leader, then plain members.
    int members = 3;
    bool isOpen = true;
    int minimumLevel = 1;
  };

  struct Player {
    std::string id;
    std::string name;
    EntityKey entity;
    SessionContext session;
  };
  struct Team {
    std::string id;
    std::string name;
    EntityKey entity;
    std::vector<Player> members;
  };

  explicit Crowd(Server& server);

  Player AddPlayer(const PlayerPlan& plan);
  // Of various names, levels and avatars, the same in every run; each also has a score on these boards.
  std::vector<Player> AddPlayers(int count, const std::vector<std::string>& boards = {});
  Team AddTeam(const TeamPlan& plan);
  // Of various names, sizes and logos; every third is closed.
  std::vector<Team> AddTeams(int count);

  // For any player of the server, such as the game's own. Role 0 is a member, 1 a co-leader; with 2 the
  // owner hands over.
  void Join(const std::string& teamId, const std::string& playerId, int role = 0);
  void Apply(const std::string& teamId, const std::string& playerId);
  void Invite(const std::string& teamId, const std::string& playerId);
  // A request that stands for a day by the server's clock.
  void AskForLives(const std::string& playerId);
  // From a new friend. It waits in the player's mail.
  void SendLife(const std::string& playerId);

  // Any other work, in one transaction and as that player.
  void As(const std::string& playerId, const std::function<void(PlayerCall&)>& work);

 private:
  Player Make(PlayerCall& call, PlayerPlan plan, int index);
  Team Make(PlayerCall& call, TeamPlan plan);

  Server& server_;
};

}  // namespace online
