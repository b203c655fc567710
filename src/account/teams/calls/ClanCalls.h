#pragma once

#include <string>
#include <type_traits>

#include "account/backend/FabExecuter.h"
#include "account/backend/PfModule.h"
#include "account/teams/ClanResults.h"
#include "online/codec/PayloadCodec.h"

// What the source files of the team module share.
namespace game::clan {

using OnFunction = OnAnswer<online::FunctionAnswer>;

online::EntityKey TeamKey(const std::string& clanId);
// Empty without a team.
std::string CachedTeamId();
// What the player counts for in a team: 0 before the first win, when the level is -1.
int LevelInTeam();
// Sets the cached "ClanRole" and "IsOnGroup".
void CacheRole(ClanRole role);

SimpleError ErrorOf(online::BackendErrorCode code, std::string message);

template <class Result>
void Report(const OnResult<Result>& result, const std::type_identity_t<Result>& value) {
  if (result) result(value);
}

// Takes the answer of a server function: its error is reported, and its result goes to `next`.
template <class Result, class Next>
OnFunction Checked(OnResult<Result> result, Next next) {
  return [result = std::move(result), next = std::move(next)](const online::FunctionAnswer& answer) {
    if (answer.error) return Report(result, {.Error = SimpleError::FromTemplate(*answer.error)});
    next(answer.result);
  };
}

// The same for a result that must be a `Value`.
template <class Value, class Result, class Next>
OnFunction Reading(OnResult<Result> result, Next next) {
  return Checked(result, [result, next = std::move(next)](const engine::Json& json) {
    if (std::optional<Value> value = online::PayloadCodec::Fitting<Value>(json)) return next(*value);
    Report(result,
           {.Error = ErrorOf(online::BackendErrorCode::UnreadableAnswer, "The answer cannot be read")});
  });
}

// For a function of which only success counts.
OnFunction Confirming(OnResult<ClanIdResult> result, std::string id);
OnFunction Confirming(OnResult<bool> result);
OnFailed Denying(OnResult<bool> result);

template <class Record>
std::optional<Record> Decode(const std::string& rawData) {
  return online::PayloadCodec::ForTeams().TryRead<Record>(rawData);
}
// Of a row's raw data; nothing for what is no team's record.
std::optional<ClanData> DecodeTeam(const std::string& rawData);

}  // namespace game::clan
