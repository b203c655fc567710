/*
 * Declares the back-end calls that list, join, leave and manage groups, with their invitations,
 * applications and roles, once as an interface and once as the class that carries them out. The
 * calls return nothing: an outcome arrives through onAnswer or onFailed, so code that depends on
 * it belongs in those callbacks. Entities and groups travel as the same key type, and a call that
 * names both takes the entity first and the group after it. Each answer has its own type, from a
 * bare online::Nothing to whole lists.
 */
#pragma once

#include <string>

#include "account/backend/FabExecuter.h"
#include "account/teams/ClanResults.h"
#include "online/backend/GroupCalls.h"

namespace game {

// The id of a role among the group's own: "Owner".
std::string GroupRoleId(ClanRole role);

// The back-end's calls about groups, as which it knows teams.
class IFabGroup {
 public:
  using Key = online::EntityKey;
  using OnDone = OnAnswer<online::Nothing>;

  virtual void GetGroupList(const Key& entity, OnAnswer<online::GroupList> onAnswer, OnFailed onFailed) = 0;
  // Both arguments are a Key, so the compiler accepts them swapped; the entity that wants in comes
  // first.
  virtual void SendJoinRequest(const Key& entityToJoin, const Key& groupToJoin,
                               OnAnswer<online::GroupOpportunity> onAnswer, OnFailed onFailed) = 0;
  // OnDone answers with online::Nothing, so what callers learn is that onAnswer came and not
  // onFailed.
  virtual void LeaveGroup(const Key& entityToLeave, const Key& group, OnDone onAnswer, OnFailed onFailed) = 0;
  // Answers with one GroupOpportunity, as SendJoinRequest does, where the calls that list
  // invitations and applications answer with GroupOpportunities.
  virtual void InviteToGroup(const Key& entityToInvite, const Key& group,
                             OnAnswer<online::GroupOpportunity> onAnswer, OnFailed onFailed) = 0;
  // Asks from the player's side, hence the player's key; GetClanInvitationList asks from the
  // team's.
  virtual void GetUserInvitationList(const Key& playerEntity, OnAnswer<online::GroupOpportunities> onAnswer,
                                     OnFailed onFailed) = 0;
  // Of the cached team.
  virtual void GetClanInvitationList(OnAnswer<online::GroupOpportunities> onAnswer, OnFailed onFailed) = 0;
  virtual void DeclineInvitation(const Key& entityToDecline, const Key& group, OnDone onAnswer,
                                 OnFailed onFailed) = 0;
  // The group alone is enough to list applications, but accepting or removing one also takes the
  // entity, which tells the applications of a group apart.
  virtual void GetGroupApplication(const Key& group, OnAnswer<online::GroupOpportunities> onAnswer,
                                   OnFailed onFailed) = 0;
  virtual void AcceptGroupApplication(const Key& entityToAccept, const Key& group, OnDone onAnswer,
                                      OnFailed onFailed) = 0;
  virtual void RemoveGroupApplication(const Key& entityToDecline, const Key& group, OnDone onAnswer,
                                      OnFailed onFailed) = 0;
  virtual void RemoveGroupMember(const Key& entityToRemove, const Key& group, OnDone onAnswer,
                                 OnFailed onFailed) = 0;
  // Takes the enum, where UpdateRole takes the id as text. GroupRoleId turns the one into the
  // other.
  virtual void CreateRole(ClanRole roleID, const std::string& roleName, const Key& group,
                          OnAnswer<RoleCreationResult> onAnswer, OnFailed onFailed) = 0;
  virtual void UpdateRole(const std::string& roleID, const std::string& roleName, const Key& group,
                          OnAnswer<RoleUpdateResult> onAnswer, OnFailed onFailed) = 0;
  // Takes the id as plain text, not as a Key like the other calls that name a group.
  virtual void GetGroupByID(const std::string& clan, OnAnswer<online::GroupInfo> onAnswer,
                            OnFailed onFailed) = 0;

 protected:
  // Protected and not virtual, so nobody can delete an object through an IFabGroup pointer;
  // whoever owns it must hold the concrete class.
  ~IFabGroup() = default;
};

// Code that only needs the shared calls can hold an IFabGroup, but UpdateRoleMember is declared
// here alone and needs a FabGroup. A changed signature must change in both classes, or override
// stops the build.
class FabGroup : public FabExecuter, public IFabGroup {
 public:
  void GetGroupList(const Key& entity, OnAnswer<online::GroupList> onAnswer, OnFailed onFailed) override;
  void SendJoinRequest(const Key& entityToJoin, const Key& groupToJoin,
                       OnAnswer<online::GroupOpportunity> onAnswer, OnFailed onFailed) override;
  void LeaveGroup(const Key& entityToLeave, const Key& group, OnDone onAnswer, OnFailed onFailed) override;
  void InviteToGroup(const Key& entityToInvite, const Key& group, OnAnswer<online::GroupOpportunity> onAnswer,
                     OnFailed onFailed) override;
  void GetUserInvitationList(const Key& playerEntity, OnAnswer<online::GroupOpportunities> onAnswer,
                             OnFailed onFailed) override;
  // The one call without a key or an id: which team it asks about depends on what is cached.
  void GetClanInvitationList(OnAnswer<online::GroupOpportunities> onAnswer, OnFailed onFailed) override;
  void DeclineInvitation(const Key& entityToDecline, const Key& group, OnDone onAnswer,
                         OnFailed onFailed) override;
  void GetGroupApplication(const Key& group, OnAnswer<online::GroupOpportunities> onAnswer,
                           OnFailed onFailed) override;
  void AcceptGroupApplication(const Key& entityToAccept, const Key& group, OnDone onAnswer,
                              OnFailed onFailed) override;
  void RemoveGroupApplication(const Key& entityToDecline, const Key& group, OnDone onAnswer,
                              OnFailed onFailed) override;
  void RemoveGroupMember(const Key& entityToRemove, const Key& group, OnDone onAnswer,
                         OnFailed onFailed) override;
  void CreateRole(ClanRole roleID, const std::string& roleName, const Key& group,
                  OnAnswer<RoleCreationResult> onAnswer, OnFailed onFailed) override;
  void UpdateRole(const std::string& roleID, const std::string& roleName, const Key& group,
                  OnAnswer<RoleUpdateResult> onAnswer, OnFailed onFailed) override;
  void GetGroupByID(const std::string& clan, OnAnswer<online::GroupInfo> onAnswer,
                    OnFailed onFailed) override;
  // A group role is only a label: rights go by the statistic "ClanRole".
  void UpdateRoleMember(const Key& entityToUpdate, const Key& group, const std::string& destinationID,
                        OnDone onAnswer, OnFailed onFailed);
};

}  // namespace game
