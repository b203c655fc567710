/*
 * Keeps a player's record in the preferences in two layers: under the user's id stands an entry in
 * readable JSON, and its "playerDataString" holds the record's own JSON, encrypted. A separate key
 * names the current user, through which StoredRecord finds its way back.
 */
#include "support/PreparedRecord.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "foundation/protection/Encryption.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::Json;
using engine::Preferences;

constexpr const char* kCurrentUser = "currentUserId";

Json RecordOf(const std::string& userId) {
  if (!Preferences::Has(userId)) return {};
  const Json entry = Json::Parse(Preferences::GetText(userId));
  return Json::Parse(Encryption::Decrypt(entry["playerDataString"].AsText()));
}

}  // namespace

void StoreRecord(const Json& members, const std::string& userId) {
  Json record = RecordOf(userId);
  // Only for a user without an entry; otherwise a second call builds on what the first stored.
  if (record.IsNull()) record = engine::ToJson(VuvavedSaveService::NewSave());
  for (const auto& [name, value] : members.Members()) record.Set(name, value);
  Json entry;
  entry.Set("version", record["version"]);
  entry.Set("playerDataString", Encryption::Encrypt(record.Write()));
  Preferences::SetText(userId, entry.Write());
  Preferences::SetText(kCurrentUser, userId);
  Preferences::Save();
}

Json StoredRecord() {
  return RecordOf(Preferences::GetText(kCurrentUser));
}

}  // namespace game
