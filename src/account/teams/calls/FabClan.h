/*
 * Declares the server functions for teams as an interface and the class that calls them. Every
 * method returns nothing and reports through one of two callbacks: onAnswer gets the function's
 * answer, which may hold an error, and onFailed is for a call that brought no answer. The answers
 * are untyped, so callers such as PfClan read them with the helpers Confirming, Checked and
 * Reading. GetUserClan belongs to FabClan alone and can't be reached through IFabClan.
 */
#pragma once

#include <string>

#include "account/backend/FabExecuter.h"
#include "account/teams/ClanResults.h"

namespace game {

// The server's functions for teams. One that ran and failed is an answer, with an error in it.
class IFabClan {
 public:
  using OnFunction = OnAnswer<online::FunctionAnswer>;

  // Answers the new team's id.
  virtual void CreateClan(const CreateClanRequest& request, OnFunction onAnswer, OnFailed onFailed) = 0;
  // Needs the name as well as the id; the two must belong to the same team.
  virtual void RemoveClan(const std::string& clanID, const std::string& clanName, OnFunction onAnswer,
                          OnFailed onFailed) = 0;
  // The caller fills in the member's role, level, score and avatar indexes, and they are sent as
  // given.
  virtual void AddUserToClan(const std::string& clanId, const std::string& profileId,
                             const ClanMember& member, OnFunction onAnswer, OnFailed onFailed) = 0;
  // The name comes from teamName; clanData.clanName is not read.
  virtual void UpdateClanData(const std::string& clanId, const std::string& teamName,
                              const ClanData& clanData, OnFunction onAnswer, OnFailed onFailed) = 0;
  // The server takes `score` off the team's total of levels.
  virtual void RemovePlayerFromClan(const std::string& clanId, const std::string& playerId, int score,
                                    OnFunction onAnswer, OnFailed onFailed) = 0;
  // The player and the team are both given by id, and the value goes out unchecked against any
  // range.
  virtual void UpdatePlayerStatistic(const std::string& player, const std::string& clan,
                                     const std::string& statisticName, int value, OnFunction onAnswer,
                                     OnFailed onFailed) = 0;
  // Answers a list of ClanMemberTable.
  virtual void GetClanMember(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) = 0;
  // Answers a list of RequestLivesTable.
  virtual void GetRequestLives(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) = 0;
  // Takes no name, level or avatar, since the implementation reads them from the cached data of
  // the signed-in player. It therefore can't accept on behalf of someone else.
  virtual void AcceptClanInvite(const std::string& clanID, const std::string& entityID, OnFunction onAnswer,
                                OnFailed onFailed) = 0;
  // Answers a ClanApplicationCallback.
  virtual void GetClanJoinRequests(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) = 0;
  // The applicant is named by two ids, which are both strings, so swapping them would still
  // compile.
  virtual void AcceptGroupApplication(const std::string& clanID, const std::string& entityID,
                                      const std::string& playerID, OnFunction onAnswer,
                                      OnFailed onFailed) = 0;
  // Sends the whole member and not just what changed, so fill in every field first: one left at
  // its default goes out as that default.
  virtual void UpdateClanMemberData(const std::string& clanId, const ClanMember& member, OnFunction onAnswer,
                                    OnFailed onFailed) = 0;
  // The entity comes first and the team second, the reverse of RemovePlayerFromClan.
  virtual void RemoveClanMemberFromClanData(const std::string& entityId, const std::string& clanId,
                                            OnFunction onAnswer, OnFailed onFailed) = 0;
  // Finds the team by name and not by id, unlike the other methods.
  virtual void UpdateAvatarUrl(const std::string& clanName, const std::string& playerId, OnFunction onAnswer,
                               OnFailed onFailed) = 0;

 protected:
  // Protected and not virtual, so nobody can delete an object through IFabClan. Whoever owns it
  // must hold it as a FabClan.
  ~IFabClan() = default;
};

// Adds no fields of its own, so whatever a later step needs must travel in the callbacks.
class FabClan : public FabExecuter, public IFabClan {
 public:
  // Calls onFailed before it returns if the record can't be encoded, so the caller must be ready
  // for that.
  void CreateClan(const CreateClanRequest& request, OnFunction onAnswer, OnFailed onFailed) override;
  void RemoveClan(const std::string& clanID, const std::string& clanName, OnFunction onAnswer,
                  OnFailed onFailed) override;
  void AddUserToClan(const std::string& clanId, const std::string& profileId, const ClanMember& member,
                     OnFunction onAnswer, OnFailed onFailed) override;
  void UpdateClanData(const std::string& clanId, const std::string& teamName, const ClanData& clanData,
                      OnFunction onAnswer, OnFailed onFailed) override;
  void RemovePlayerFromClan(const std::string& clanId, const std::string& playerId, int score,
                            OnFunction onAnswer, OnFailed onFailed) override;
  void UpdatePlayerStatistic(const std::string& player, const std::string& clan,
                             const std::string& statisticName, int value, OnFunction onAnswer,
                             OnFailed onFailed) override;
  void GetClanMember(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) override;
  void GetRequestLives(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) override;
  // Needs the player's name and statistics to be loaded.
  void AcceptClanInvite(const std::string& clanID, const std::string& entityID, OnFunction onAnswer,
                        OnFailed onFailed) override;
  void GetClanJoinRequests(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) override;
  void AcceptGroupApplication(const std::string& clanID, const std::string& entityID,
                              const std::string& playerID, OnFunction onAnswer, OnFailed onFailed) override;
  void UpdateClanMemberData(const std::string& clanId, const ClanMember& member, OnFunction onAnswer,
                            OnFailed onFailed) override;
  void RemoveClanMemberFromClanData(const std::string& entityId, const std::string& clanId,
                                    OnFunction onAnswer, OnFailed onFailed) override;
  void UpdateAvatarUrl(const std::string& clanName, const std::string& playerId, OnFunction onAnswer,
                       OnFailed onFailed) override;
  // Answers the player's teams as an online::GroupList.
  void GetUserClan(const std::string& entityID, OnFunction onAnswer, OnFailed onFailed);
};

}  // namespace game
