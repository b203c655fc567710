// The team's record, its members' rows and messages.
#include "account/backend/PfConstants.h"
#include "account/teams/PfClan.h"
#include "account/teams/calls/ClanCalls.h"
#include "account/teams/calls/ClanRows.h"
#include "account/teams/calls/FabClan.h"
#include "account/teams/calls/IFabEntity.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using namespace clan;

// The answer of the three methods that need FabEntity when it is null. It is given before they
// return.
void ReportNoObjects(const OnResult<UpdateClanDataResult>& result) {
  Report(result,
         {.Error = ErrorOf(online::BackendErrorCode::UnknownCall, "The back-end keeps no objects on teams")});
}

}  // namespace

// Writes the whole record into the row that GetClanDataFromAzure reads, with the team's id as the
// row key.
void PfClan::SetOrUpdateClanData(const std::string& clanID, const std::string& data,
                                 OnResult<UpdateClanDataResult> result) {
  // That is what the codec makes of a record that it can't write.
  if (data.empty())
    return Report(result,
                  {.Error = ErrorOf(online::BackendErrorCode::MalformedCall, "The team's record is empty")});
  SetOrUpdateMemberData(PfConstants::ClanCustomDataTable, clanID, data, std::move(result));
}

// Sets one object on the team's entity, not the row in the table of records. The answer carries
// clanID back.
void PfClan::SetOrUpdateClanData(const std::string& clanID, const std::string& dataKey,
                                 const std::string& dataValue, OnResult<UpdateClanDataResult> result) {
  if (!FabEntity) return ReportNoObjects(result);
  FabEntity->SetObjectFunction(TeamKey(clanID), dataKey, dataValue, Confirming(result, clanID),
                               FailureTo(result));
}

// The same for several objects in one call.
void PfClan::SetOrUpdateClanData(const std::string& clanID, const online::TextMap& values,
                                 OnResult<UpdateClanDataResult> result) {
  if (!FabEntity) return ReportNoObjects(result);
  FabEntity->SetObject(TeamKey(clanID), values, Confirming(result, clanID), FailureTo(result));
}

// Uses the SetObject overload that takes no values.
void PfClan::DeleteClanObjects(const std::string& clanID, OnResult<UpdateClanDataResult> result) {
  if (!FabEntity) return ReportNoObjects(result);
  FabEntity->SetObject(TeamKey(clanID), Confirming(result, clanID), FailureTo(result));
}

// Goes through a server function, which gets the member field by field, while
// SetOrUpdateMemberData writes encoded data straight to a table.
void PfClan::SetOrUpdateMemberClanData(const std::string& clanID, const ClanMember& member,
                                       OnResult<UpdateClanDataResult> result) {
  FabClan->UpdateClanMemberData(clanID, member, Confirming(result, clanID), FailureTo(result));
}

// The common table write behind records and messages. For a team's record memberID is the team's
// id, and it comes back in the result in both cases.
void PfClan::SetOrUpdateMemberData(const std::string& tableId, const std::string& memberID,
                                   const std::string& data, OnResult<UpdateClanDataResult> result) {
  FabAzure->UpdateTableData({.TableId = tableId, .RowKey = memberID, .RawData = data},
                            Confirming(result, memberID), FailureTo(result));
}

// Reduces the result to a bool, so the reason for a failure doesn't reach the caller.
void PfClan::SendMessageToMember(const std::string& tableId, const std::string& memberID,
                                 const std::string& zipData, OnResult<bool> result) {
  SetOrUpdateMemberData(tableId, memberID, zipData,
                        [result](const UpdateClanDataResult& written) { Report(result, written.IsSuccess); });
}

// Writes to the message's row by the same path as a new message, and not through DeleteTableData,
// so the call doesn't ask for the row's removal.
void PfClan::DeleteClanWarsMemberMessage(const std::string& tableId, const std::string& memberID,
                                         OnResult<bool> result) {
  SendMessageToMember(tableId, memberID, "", std::move(result));
}

void PfClan::UpdateClanData(const std::string& clan, const std::string& teamName, const ClanData& clanData,
                            OnResult<bool> result) {
  // Two kinds of failure end as false: an answer with an error in it comes through Confirming, and
  // a call that got no answer through Denying.
  FabClan->UpdateClanData(clan, teamName, clanData, Confirming(result), Denying(result));
}

void PfClan::UpdateAvatarUrl(const std::string& clanName, const std::string& playerId,
                             OnResult<bool> result) {
  FabClan->UpdateAvatarUrl(clanName, playerId, Confirming(result), Denying(result));
}

void PfClan::UpdateGroupLogo(int, int, int, OnResult<bool> result) {
  // No server call is made: the caller gets false at once, before the method returns.
  Report(result, false);
}

// The callback gets the team and a flag that says whether there is one. The bool parameter is
// ignored, so it changes nothing in the request.
void PfClan::GetClanDataFromAzure(const std::string& clanId, bool, OnClanData result) {
  auto tell = [result](const std::optional<ClanData>& team) {
    if (result) result(team, team.has_value());
  };
  // An empty row key would list the teams.
  if (clanId.empty()) return tell(std::nullopt);
  // An error in the answer is only logged, and the caller learns of it as a missing team. The row
  // key picks a single record, so only the first row is read. A record without a clanId also
  // counts as no team.
  auto read = [tell](const online::FunctionAnswer& answer) {
    if (answer.error) LogIt::Log(answer.error->message);
    tell(DecodeTeam(answer.result.At(0)["RawData"].AsText()));
  };
  FabAzure->GetDataFromTableExact({.TableId = PfConstants::ClanCustomDataTable, .nTop = 1, .RowKey = clanId},
                                  read, [tell](const online::BackendError&) { tell(std::nullopt); });
}

}  // namespace game
