/*
 * Builds what the team calls share: keys and values from the cached player data, errors, and
 * callbacks that turn a server answer into a result. A server function can fail in two ways, with
 * an error inside its answer or through the failure callback. Confirming covers the first and
 * Denying the second, so a call that reports a bool needs both.
 */
#include "account/teams/calls/ClanCalls.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"

namespace game::clan {

online::EntityKey TeamKey(const std::string& clanId) {
  return {clanId, PfConstants::ClanEntityType};
}

std::string CachedTeamId() {
  return PfUserDataClass::HasClan() ? (*PfUserDataClass::ClanData)->clanId : "";
}

int LevelInTeam() {
  return std::max(0, PfUserDataClass::GetPlayerLevel());
}

void CacheRole(ClanRole role) {
  PfUserDataClass::UpdateStatistic(PfConstants::PlayerRoleMemberKey, static_cast<int>(role));
  PfUserDataClass::UpdateStatistic(PfConstants::PlayerIsOnGroupKey, 1);
}

SimpleError ErrorOf(online::BackendErrorCode code, std::string message) {
  return SimpleError::FromTemplate(online::BackendError{code, std::move(message)});
}

// The id goes back on failure too, so the caller can tell which write failed.
OnFunction Confirming(OnResult<ClanIdResult> result, std::string id) {
  return [result = std::move(result), id = std::move(id)](const online::FunctionAnswer& answer) {
    Report(result,
           {!answer.error, answer.error ? SimpleError::FromTemplate(*answer.error) : SimpleError(), id});
  };
}

OnFunction Confirming(OnResult<bool> result) {
  return
      [result = std::move(result)](const online::FunctionAnswer& answer) { Report(result, !answer.error); };
}

OnFailed Denying(OnResult<bool> result) {
  return [result = std::move(result)](const online::BackendError&) { Report(result, false); };
}

std::optional<ClanData> DecodeTeam(const std::string& rawData) {
  std::optional<ClanData> team = Decode<ClanData>(rawData);
  // Data may decode and still be no team.
  if (team && team->clanId.empty()) return std::nullopt;
  return team;
}

}  // namespace game::clan
