/*
 * Converts a player's record to the text of a cloud row and back. Write wraps the record in a
 * container with its time and ids and puts a signature beside it. Read unwraps the container, also
 * where it is stored as quoted text, and picks the reader that suits the record's layout.
 */
#include "playerdata/cloud/CloudBody.h"

#include "engine/base/Log.h"
#include "engine/machine/Crypto.h"
#include "playerdata/record/VuvavedPlayerDataConversor.h"
#include "services/publisher/Keys.h"

namespace game::CloudBody {
namespace {

using engine::Json;
using Conversor = VuvavedPlayerDataConversor;

// When the check itself throws, the error is logged and the record is handled as one in the
// current layout.
bool IsCurrentLayout(const Json& record) try {
  return Conversor::IsCurrentLayout(record);
} catch (const engine::DataError& error) {
  engine::Log::Error(error.what());
  return true;
}

std::optional<VuvavedPlayerData> GetPlayerDataContainer(const Json& container) {
  // Older versions stored it as a quoted text.
  if (container.IsText()) return GetPlayerDataContainer(Json::Parse(container.AsText()));
  const Json& record = container["playerdata"];
  // A container without a record gives nothing rather than an empty player, which a caller could
  // take for real progress.
  if (!record.IsObject()) return {};
  return IsCurrentLayout(record) ? Conversor::ReadCurrentLayout(record) : Conversor::ReadOlderLayout(record);
}

}  // namespace

std::string Write(const VuvavedPlayerData& record, engine::DateTime time) {
  // One text serves both the container and the signature, so the signature can be recomputed from
  // what the row holds.
  const std::string milliseconds = std::to_string(time.UnixMilliseconds());
  Json container = Json::MakeObject({{"time", milliseconds}, {"playerid", record.playerId}});
  if (!record.facebookId.empty()) container.Set("facebookId", record.facebookId);
  if (!record.appleId.empty()) container.Set("appleId", record.appleId);
  container.Set("playerdata", engine::ToJson(record));

  Json body;
  // The order of the three parts is part of the format: player id, key, milliseconds.
  body.Set("signature", engine::ToHex(engine::Md5(record.playerId + Keys::LAMBDA_SEC_SIG() + milliseconds)));
  body.Set("playerData", std::move(container));
  return body.WriteAscii();
}

std::optional<VuvavedPlayerData> Read(std::string_view body) try {
  return GetPlayerDataContainer(Json::Parse(body)["playerData"]);
} catch (const engine::JsonError&) {
  // Text that isn't JSON gives the same answer as a body without a record.
  return {};
}

}  // namespace game::CloudBody
