#pragma once

#include <string>
#include <vector>

#include "account/backend/SimpleError.h"
#include "account/teams/ClanData.h"
#include "account/teams/ClanMember.h"
#include "account/teams/ClanRequestUser.h"
#include "engine/base/OrderedMap.h"

// What the team module is asked, and how its operations end.
namespace game {

struct CreateClanRequest {
  ClanData CustomData;
  // The module fills it in.
  online::EntityKey PlayerEntity;
};

// Of an operation that has only the team's id to tell.
struct ClanIdResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::string ClanID;
};
using CreateClanResult = ClanIdResult;
using JoinClanResult = ClanIdResult;
using AcceptClanInviteResult = ClanIdResult;
using DeclineInviteResult = ClanIdResult;
using LeaveClanResult = ClanIdResult;
using RemoveClanResult = ClanIdResult;
using UpdateClanDataResult = ClanIdResult;

struct GetClanInfoResult {
  bool IsSuccess = false;
  game::ClanData ClanData;
  // Has the code of BackendErrorCode::ItemNotFound when there is no such team.
  SimpleError Error;
};

struct GetClanResult {
  bool IsSuccess = false;
  SimpleError Error;
  game::ClanData ClanData;
};

struct GetClanListResult {
  bool IsSuccess = false;
  SimpleError Error;
  // By team id: the name, or after a complete search the record as JSON.
  engine::OrderedMap<std::string, std::string> Clans;
};

struct GetClanMembershipsResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::vector<ClanMember> Members;
};

struct PfGetClanName {
  bool IsSuccess = false;
  SimpleError Error;
  std::string response;
};

struct AcceptDeclineUserRequestResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::string UserEntityID;
};

struct InviteToClanResult {
  bool IsSuccess = false;
  SimpleError Error;
  engine::DateTime Expires;
  std::string UserEntity;
};

struct GetUserInvitationsResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::vector<InvitationInfo> Invites;
  // The teams that the player has asked and that haven't answered yet.
  std::vector<std::string> Applications;
};

struct GetClanInvitationsResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::vector<ClanInvitationInfo> Invites;
};

struct GetClanRequestedUsersResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::vector<ClanRequestUser> Profiles;
};

struct GetRequestLivesResult {
  bool IsSuccess = false;
  std::vector<ClanRequestUser> Requests;
  SimpleError Error;
};

// Of the player's own request for lives.
struct RequestHeartsResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::int64_t Expires = 0;
};

struct RemoveClanMemberResult {
  bool IsSuccess = false;
  SimpleError Error;
};
using UpdateRoleResult = RemoveClanMemberResult;
using SendHeartResult = RemoveClanMemberResult;

struct RoleCreationResult {
  bool IsSuccess = false;
  SimpleError Error;
  // The back-end's answer; the executer has it, and the module doesn't hand it on.
  engine::Json response;
};
using RoleUpdateResult = RoleCreationResult;

}  // namespace game
