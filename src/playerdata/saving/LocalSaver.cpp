/*
 * Turns a record into encrypted text, wraps it with its version in a small JSON entry and keeps
 * that in the preferences under the user's id. Loading takes the same steps backwards, and an
 * entry that fails at one of them is logged and set aside.
 */
#include "playerdata/saving/LocalSaver.h"

#include "engine/base/Log.h"
#include "engine/data/DataError.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/LogIt.h"
#include "foundation/protection/Encryption.h"
#include "playerdata/record/VuvavedPlayerDataConversor.h"

namespace game {
namespace {

using engine::Json;
using engine::Preferences;

std::optional<VuvavedPlayerData> Decode(const std::string& text) {
  try {
    const auto entry = engine::FromJson<SaveEntry>(Json::Parse(text));
    auto record =
        VuvavedPlayerDataConversor::ConvertToVuvavedPlayerData(Encryption::Decrypt(entry.playerDataString));
    // Sends an empty conversion down the same path as other data errors: logged below, then
    // answered with nothing.
    if (!record) throw engine::DataError("The entry holds no record");
    return record;
  } catch (const engine::JsonError& error) {
    engine::Log::Error(std::string("Error: ") + error.what());
  } catch (const engine::DataError& error) {
    LogIt::Error("LocalSaver", "Load received " + Describe(error) + ": " + error.what());
  }
  return {};
}

}  // namespace

void SaveEntry::Fields(engine::Fields& f) {
  f("version", version);
  f("playerDataString", playerDataString);
}

void LocalSaver::Save(const std::string& userId, const VuvavedPlayerData& playerData) {
  const SaveEntry entry{playerData.Version(), Encryption::Encrypt(engine::ToJson(playerData).Write())};
  Preferences::SetText(userId, engine::ToJson(entry).Write());
  Preferences::SaveSoon();
}

std::optional<VuvavedPlayerData> LocalSaver::Load(const std::string& userId) {
  const std::string text = Preferences::GetText(userId);
  if (text.empty()) return {};
  auto record = Decode(text);
  // The entry itself stays where it is, so HasSaveData still says yes. There is one such copy per
  // user: the next unreadable text replaces it.
  if (!record) Preferences::SetText(userId + ".unreadable", text);
  return record;
}

bool LocalSaver::HasSaveData(const std::string& userId) {
  return Preferences::Has(userId);
}

}  // namespace game
