// Leaving a team, and removing its members or all of it.
#include <algorithm>

#include "account/backend/FabAzure.h"
#include "account/backend/IProfile.h"
#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/PfClan.h"
#include "account/teams/calls/ClanCalls.h"
#include "account/teams/calls/FabClan.h"
#include "account/teams/calls/FabGroup.h"
#include "ui/screens/AnswerOf.h"

namespace game {

using namespace clan;

void PfClan::LeaveClan(const std::string& clanID, OnResult<LeaveClanResult> result) {
  // The task isn't awaited. Leave takes the id by value, so it keeps its own copy after this
  // method has returned.
  Leave(clanID, std::move(result));
}

// The server is left whole by each step, so a second try after a failure goes on from where the first ended.
engine::Task<> PfClan::Leave(std::string clanID, OnResult<LeaveClanResult> result) {
  co_await engine::NextFrame();
  // Reads the list anew instead of trusting the cache, since the owner and the choice of an heir
  // depend on it. AnswerOf turns the callback into a value to await.
  GetClanMembershipsResult read =
      co_await AnswerOf<GetClanMembershipsResult>([&](auto done) { GetClanMembers(clanID, done); });
  if (!read.IsSuccess) co_return Report(result, {.Error = read.Error});

  const auto own = std::ranges::find(read.Members, Profile->PlayerID, &ClanMember::playerId);
  // Only an owner has to hand over first. Anyone else, including a player missing from the list,
  // goes straight on to leaving the group.
  if (own != read.Members.end() && own->Role() == ClanRole::Owner) {
    // The leaver goes first, so that an empty list means the last member and the heir can't be the
    // leaver.
    read.Members.erase(own);
    if (read.Members.empty()) co_return Report(result, co_await Dissolve(clanID));
    // The highest role inherits, and the first in the list wins a tie: of the roles 1, 2, 2 the
    // second member is taken. The list can't be empty here.
    const std::string heir = std::ranges::max_element(read.Members, {}, &ClanMember::playerRole)->playerId;
    const ClanIdResult crowned = co_await AnswerOf<ClanIdResult>([&](OnResult<ClanIdResult> done) {
      FabClan->UpdatePlayerStatistic(heir, clanID, PfConstants::PlayerRoleMemberKey,
                                     static_cast<int>(ClanRole::Owner), Confirming(done, clanID),
                                     FailureTo(done));
    });
    // Without a confirmed new owner the player stays in the team.
    if (!crowned.IsSuccess) co_return Report(result, crowned);
  }
  LeaveFromPlayFabGroup(clanID, result);
}

engine::Task<ClanIdResult> PfClan::Dissolve(std::string clanID) {
  // The name comes from the cached team, or from a default ClanData if none is cached. The cache
  // is cleared only once the server has removed the team.
  const ClanIdResult removed = co_await AnswerOf<ClanIdResult>(
      [&](auto done) { RemoveClan(clanID, PfUserDataClass::ClanData->value_or(ClanData()).clanName, done); });
  if (removed.IsSuccess) PfUserDataClass::ForgetClan();
  co_return removed;
}

void PfClan::LeaveFromPlayFabGroup(const std::string& clanID, OnResult<LeaveClanResult> result) {
  auto left = [=, this](const online::Nothing&) {
    // The cache is cleared before the callback and OnLeaveClan, so neither still sees the old
    // team.
    PfUserDataClass::ForgetClan();
    const LeaveClanResult done{.IsSuccess = true, .ClanID = clanID};
    Report(result, done);
    OnLeaveClan(done);
  };
  FabGroup->LeaveGroup(Profile->EntityKey(), TeamKey(clanID), left, FailureTo(result));
}

void PfClan::RemoveClan(const std::string& clanID, const std::string& clanName,
                        OnResult<RemoveClanResult> result) {
  FabClan->RemoveClan(clanID, clanName, Confirming(result, clanID), FailureTo(result));
}

// Takes the member out of the group only; RemoveClanMemberFromClanData deletes the row in the
// member table.
void PfClan::RemoveClanMember(const std::string& entityID, const std::string& clanID,
                              OnResult<RemoveClanMemberResult> result) {
  FabGroup->RemoveGroupMember({entityID, Profile->EntityType}, TeamKey(clanID), SuccessTo(result),
                              FailureTo(result));
}

void PfClan::RemoveClanMemberFromClanData(const std::string&, const std::string& clanId,
                                          const std::string& playerId, OnResult<bool> result) {
  // Each team has its own member table, named by the constant followed by the team id, with the
  // player id as row key. That is why the entity id isn't needed.
  FabAzure->DeleteTableData({.TableId = PfConstants::ClanMembersDataTable + clanId, .RowKey = playerId},
                            Confirming(result), Denying(result));
}

}  // namespace game
