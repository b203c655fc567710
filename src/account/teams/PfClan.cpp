// Founding, finding and joining teams.
#include "account/teams/PfClan.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfProgressions.h"
#include "account/teams/calls/ClanCalls.h"
#include "account/teams/calls/ClanRows.h"
#include "account/teams/calls/FabClan.h"
#include "account/teams/calls/FabGroup.h"

namespace game {
namespace {

using namespace clan;
using engine::Json;

// Bounds the cost of a search: with completeData each team found takes a read of its record, its
// scores and its members, so 100 teams can mean about 300 reads.
constexpr int kMostSearchRows = 100;
// What a back-end answers for a team without a table of members.
constexpr int kNoMemberTable = 1470;

// Maps team id to name, the row key of this table. The first row of an id wins: rows (a, Foxes)
// and (a, Wolves) give only a = Foxes.
GetClanListResult NamesOf(const ClanListCallback& rows) {
  GetClanListResult names{.IsSuccess = true};
  for (const CutClanInfo& row : rows.value)
    if (!names.Clans.Has(row.ClanID)) names.Clans[row.ClanID] = row.RowKey;
  return names;
}

// Leaves out a team whose record can't be read.
engine::Task<> ReadRecords(PfClan& module, GetClanListResult names, OnResult<GetClanListResult> result) {
  // Gets one entry for each team that is finished, empty if its record couldn't be read, so its
  // size counts the answers. It is shared because the callbacks fill it in after the loop has
  // moved on.
  auto read = std::make_shared<std::map<std::string, std::optional<ClanData>>>();
  for (const auto& [id, name] : names.Clans) {
    // Awaiting this waits only until the request is sent, as GetClanInfo ends there; the answers
    // come later and in any order. Passing false keeps the teams found from replacing the player's
    // cached one.
    co_await module.GetClanInfo(id, false, [&module, read, id](const GetClanInfoResult& info) {
      // The entry is already empty when operator[] makes it, but it must be made: without it the
      // wait below would never reach its count.
      if (!info.IsSuccess) return (*read)[id].reset();
      // The size of the list read now replaces the stored member count, with 1 standing in when
      // the list can't be read. If the player is in that team, this also refreshes the cached
      // list.
      module.GetClanMembers(id, [read, id, team = info.ClanData](const GetClanMembershipsResult& members) {
        (*read)[id].emplace(team).clanMemberCount =
            members.IsSuccess ? static_cast<int>(members.Members.size()) : 1;
      });
    });
  }
  // Failed teams have entries too, so one bad record can't hold this up. With no teams found, 0
  // equals 0 and the condition holds from the start.
  co_await engine::Until([&] { return read->size() == names.Clans.size(); });

  // Each id now has an entry, so at() can't throw. The result counts as a success even if no
  // record could be read; the list is then empty.
  GetClanListResult records{.IsSuccess = true};
  for (const auto& [id, name] : names.Clans)
    if (const std::optional<ClanData>& team = read->at(id)) records.Clans[id] = engine::ToJson(*team).Write();
  Report(result, records);
}

// The list also tells what others have changed: the player's role, and the team's owner and size.
void CacheIfOwnTeam(const std::string& clanID, const std::vector<ClanMember>& members,
                    const std::string& playerId) {
  const auto own = std::ranges::find(members, playerId, &ClanMember::playerId);
  const bool isCachedTeam = PfUserDataClass::HasClan() && CachedTeamId() == clanID;
  // The list matters if the player is in it, even when no team is cached yet, or if it belongs to
  // the cached team. Any other team's list must not replace the cached one.
  if (own == members.end() && !isCachedTeam) return;
  *PfUserDataClass::ClanMembers = members;
  // The cached team's list no longer has the player, so there is no role to take from it; the
  // cached role, owner and size stay as they were.
  if (own == members.end()) return;
  CacheRole(own->Role());
  // Past this point the cached team is dereferenced and changed, so it must exist and be the team
  // that the list belongs to.
  if (!isCachedTeam) return;
  ClanData& team = **PfUserDataClass::ClanData;
  team.clanMemberCount = static_cast<int>(members.size());
  if (auto owner = std::ranges::find(members, ClanRole::Owner, &ClanMember::Role); owner != members.end())
    team.ownerId = owner->playerId;
}

}  // namespace

// The pointers are null until this has run, so no operation may come before it. The types are
// written with game:: because the members of the same name hide them inside the class.
void PfClan::Init() {
  FabGroup = &FabExecuter::Get<game::FabGroup>();
  FabClan = &FabExecuter::Get<game::FabClan>();
  FabAzure = &FabExecuter::Get<game::FabAzure>();
  Profile = &Get<PfProfile>();
}

void PfClan::CreateClan(CreateClanRequest request, OnResult<CreateClanResult> result) {
  // Owner and entity are taken from the signed-in profile, whatever the caller filled in.
  request.CustomData.ownerId = Profile->PlayerID;
  request.PlayerEntity = Profile->EntityKey();
  // The role is cached before anyone is told, so both the callback and the OnCreateClan listeners
  // already find the player to be the owner.
  auto created = [this, result](const std::string& id) {
    CacheRole(ClanRole::Owner);
    const CreateClanResult done{.IsSuccess = true, .ClanID = id};
    Report(result, done);
    OnCreateClan(done);
  };
  FabClan->CreateClan(request, Reading<std::string>(result, created), FailureTo(result));
}

// The id is taken by value because the body resumes a frame later, when a string that the caller
// passed may be gone.
engine::Task<> PfClan::GetClanInfo(std::string clanID, bool cacheClanInfo,
                                   OnResult<GetClanInfoResult> result) {
  co_await engine::NextFrame();
  auto read = [this, cacheClanInfo, result](const Json& row) {
    using enum online::BackendErrorCode;
    // A null row means that the team doesn't exist, which is kept apart from a row that exists but
    // can't be decoded. Callers can tell the two by the error code.
    if (row.IsNull()) return Report(result, {.Error = ErrorOf(ItemNotFound, "There is no such team")});
    const std::optional<ClanData> team = DecodeTeam(GetRawDataField(row.Write()));
    if (!team)
      return Report(result, {.Error = ErrorOf(UnreadableAnswer, "The team's record cannot be read")});
    ReportWithScores(*team, cacheClanInfo, result);
  };
  // This table is keyed by team id, unlike ClansTableID, whose row key is the team's name.
  FabAzure->GetDataFromTable(true, {.TableId = PfConstants::ClanCustomDataTable, .nTop = 1, .RowKey = clanID},
                             Checked(result, read), FailureTo(result));
}

void PfClan::ReportWithScores(const ClanData& stored, bool cacheClanInfo,
                              OnResult<GetClanInfoResult> result) {
  // The capture copies the team although it came in by reference, since the scores may arrive
  // after the caller's object is gone.
  Get<PfProgressions>().GetStatistics(TeamKey(stored.clanId), [=, this](const GetStatisticsResult& scores) {
    ClanData team = stored;
    // Scores are an extra: if they can't be read, those stored in the record stay and the result
    // is still a success.
    if (scores.IsSuccess) {
      team.clanLevelScore = GetClanScoreFromGroupLevelScore(PfConstants::GroupLevelScoreKey, scores, team);
      team.clanScore = GetClanScoreFromGroupLevelScore(PfConstants::PlayerGroupScoreKey, scores, team);
    }
    // Cached before the report, so the callback and the OnGetClanData listeners can read the new
    // team from PfUserDataClass.
    if (cacheClanInfo) *PfUserDataClass::ClanData = team;
    Report(result, {.IsSuccess = true, .ClanData = team});
    OnGetClanData({.IsSuccess = true, .ClanData = team});
  });
}

void PfClan::GetClanList(OnResult<GetClanListResult> result) {
  auto listed = [result](const ClanListCallback& rows) { Report(result, NamesOf(rows)); };
  FabAzure->GetDataFromTableExact(
      {.TableId = PfConstants::ClansTableID, .nTop = PfConstants::MaxClanFetchCount},
      Reading<ClanListCallback>(result, listed), FailureTo(result));
}

void PfClan::SearchClanByName(const std::string& clanName, OnResult<GetClanListResult> result,
                              bool completeData) {
  auto found = [this, result, completeData](const ClanListCallback& rows) {
    if (!completeData) return Report(result, NamesOf(rows));
    // Not awaited: this callback returns at once, and ReadRecords, which owns its copy of the
    // names, reports when the last team is in.
    ReadRecords(*this, NamesOf(rows), result);
  };
  FabAzure->GetDataFromTableExact(
      {.TableId = PfConstants::ClansTableID, .nTop = kMostSearchRows, .RowKey = clanName},
      Reading<ClanListCallback>(result, found), FailureTo(result));
}

// Success means that the application was sent, not that the player is in the team, so nothing is
// cached and OnJoinClan isn't fired.
void PfClan::JoinClanRequest(const std::string& clanID, OnResult<JoinClanResult> result) {
  auto applied = [=](const online::GroupOpportunity&) {
    Report(result, {.IsSuccess = true, .ClanID = clanID});
  };
  FabGroup->SendJoinRequest(Profile->EntityKey(), TeamKey(clanID), applied, FailureTo(result));
}

void PfClan::AddUserToClan(const std::string& clanId, const std::string& profileId, const ClanMember& member,
                           OnResult<JoinClanResult> result) {
  // Treats the added user as the signed-in player: it caches the Member role and adds
  // LevelInTeam() to the team's total. OnJoinClan fires before the callback, the reverse of
  // CreateClan's order.
  auto joined = [this, clanId, result](const Json&) {
    CacheRole(ClanRole::Member);
    UpdateGroupScore(clanId, LevelInTeam());
    const JoinClanResult done{.IsSuccess = true, .ClanID = clanId};
    OnJoinClan(done);
    Report(result, done);
  };
  FabClan->AddUserToClan(clanId, profileId, member, Checked(result, joined), FailureTo(result));
}

void PfClan::GetClanMembers(const std::string& clanID, OnResult<GetClanMembershipsResult> result) {
  auto read = [this, clanID, result](const std::vector<ClanMemberTable>& rows) {
    GetClanMembershipsResult list{.IsSuccess = true};
    // Rows that can't be decoded or have no player id are skipped, so the list can be shorter than
    // the table: 5 rows, one without an id, count as 4 members.
    for (const ClanMemberTable& row : rows)
      if (auto member = Decode<ClanMember>(row.RawData); member && !member->playerId.empty())
        list.Members.push_back(std::move(*member));
    CacheIfOwnTeam(clanID, list.Members, Profile->PlayerID);
    Report(result, list);
  };
  // A team without a member table is reported as a success with no members, and the cache isn't
  // touched. Leave relies on this to go on to the group for such a team.
  auto failed = [result](const online::BackendError& error) {
    if (static_cast<int>(error.code) == kNoMemberTable) return Report(result, {.IsSuccess = true});
    FailureTo(result)(error);
  };
  FabClan->GetClanMember(clanID, Reading<std::vector<ClanMemberTable>>(result, read), failed);
}

// Nothing is awaited here; co_return makes this the coroutine that its return type asks for, and
// the name arrives through the callback.
engine::Task<> PfClan::GetClanNameByClanID(const std::string& clanID, OnResult<PfGetClanName> result) {
  auto read = [result](const online::GroupInfo& group) {
    Report(result, {.IsSuccess = true, .response = group.groupName});
  };
  FabGroup->GetGroupByID(clanID, read, FailureTo(result));
  co_return;
}

void PfClan::UpdateGroupScore(const std::string& clanId, int score) {
  Get<PfProgressions>().AddToGroupLevel(clanId, score);
}

int PfClan::GetClanScoreFromGroupLevelScore(const std::string& key, const GetStatisticsResult& scoreResult,
                                            const ClanData&) {
  return scoreResult.ScoreOf(key);
}

// The pointer leads into the cached list itself, so a write through it changes the cache, as
// UpdateRoleMember does on purpose.
ClanMember* PfClan::GetClanMember(const std::string& playerID) {
  if (!*PfUserDataClass::ClanMembers) return nullptr;
  std::vector<ClanMember>& members = **PfUserDataClass::ClanMembers;
  const auto found = std::ranges::find(members, playerID, &ClanMember::playerId);
  return found == members.end() ? nullptr : &*found;
}

// For {"RawData":"abc"} this gives abc. A parse error is caught here so that it can't escape from
// the back-end callback in which GetClanInfo calls this.
std::string PfClan::GetRawDataField(std::string_view rawData) {
  try {
    return Json::Parse(rawData)["RawData"].AsText();
  } catch (const engine::JsonError&) {
    return {};
  }
}

}  // namespace game
