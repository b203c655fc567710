/*
 * Converts between a player's record and the JSON body that is stored for it in the cloud.
 */
#include "account/cloud/CloudBody.h"

#include "account/cloud/Keys.h"
#include "engine/data/Crypto.h"
#include "playerdata/record/VuvavedPlayerDataConversor.h"

namespace game::CloudBody {

using engine::Json;

Json Make(const VuvavedPlayerData& record, engine::DateTime time) {
  // This one text goes into both "time" and the signature, which would otherwise not match each
  // other.
  const std::string milliseconds = std::to_string(time.UnixMilliseconds());
  Json container = Json::MakeObject({{"time", milliseconds}, {"playerid", record.playerId}});
  if (!record.facebookId.empty()) container.Set("facebookId", record.facebookId);
  if (!record.appleId.empty()) container.Set("appleId", record.appleId);
  container.Set("playerdata", engine::ToJson(record));

  Json body;
  body.Set("signature", engine::ToHex(engine::Md5(record.playerId + Keys::LAMBDA_SEC_SIG() + milliseconds)));
  body.Set("playerData", std::move(container));
  return body;
}

// The handler covers the whole function: a body that raises a `JsonError` reads as no record,
// while other exceptions pass through to the caller.
std::optional<VuvavedPlayerData> Read(const Json& body) try {
  return VuvavedPlayerDataConversor::GetPlayerDataContainer(body["playerData"]);
} catch (const engine::JsonError&) {
  return {};
}

}  // namespace game::CloudBody
