#pragma once

#include <string>
#include <vector>

#include "account/backend/FabAzure.h"
#include "account/teams/ClanMember.h"
#include "account/teams/ClanRequestUser.h"

// The shapes in which the server's functions hand back rows of the team tables.
namespace game {

// `RawData` is a ClanMember.
using ClanMemberTable = BaseTable;
// `RowKey` is who asks, and `RawData` a RequestInfo.
struct RequestLivesTable : BaseTable {
  // The signed-in player has sent a life.
  bool IsAnswered = false;

  void Fields(engine::Fields& f);
};

using FunctionResult = TableValue;
using FunctionResultArray = TableResult;
using DetailsFromTable = TableValue;
using ClanDetailsFromTable = TableValue;
using ClanDataListCallback = TableResult;
using ClanWarDetailsFromTable = TableValue;
using ClanWarListCallback = TableResult;

struct RequestLiveInfo {};

struct ClanApplicationCallback {
  std::vector<ClanRequestUser> Profiles;

  void Fields(engine::Fields& f);
};

struct ClanMembersCallback {
  std::vector<ClanMember> Profiles;

  void Fields(engine::Fields& f);
};

// A row of the table of names.
struct CutClanInfo {
  std::string PartitionKey;
  // The team's name.
  std::string RowKey;
  std::string Timestamp;
  std::string ClanID;

  void Fields(engine::Fields& f);
};

struct ClanListCallback {
  std::vector<CutClanInfo> value;

  void Fields(engine::Fields& f);
};

// The same for a team at war.
struct CWCutClanInfo : CutClanInfo {
  std::string ClanData;
  std::string OwnerID;
  std::string ClanPower;

  void Fields(engine::Fields& f);
};

struct CWClanListCallback {
  std::vector<CWCutClanInfo> value;

  void Fields(engine::Fields& f);
};

}  // namespace game
