#include "playerdata/saving/LocalSaver.h"

#include "engine/base/Log.h"
#include "engine/data/DataError.h"
#include "engine/device/Version.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/LogIt.h"
#include "foundation/protection/Encryption.h"
#include "foundation/protection/StringCompression.h"
#include "playerdata/record/VuvavedPlayerDataConversor.h"

namespace game {
namespace {

using engine::Json;
using engine::Preferences;

void Report(const std::string& operation, const std::exception& error) {
  LogIt::Error("LocalSaver", operation + " received " + Describe(error) + ": " + error.what());
}

std::optional<VuvavedPlayerData> Decode(const std::string& text) {
  try {
    const auto entry = engine::FromJson<SaveEntry>(Json::Parse(text));
    auto record =
        VuvavedPlayerDataConversor::ConvertToVuvavedPlayerData(Encryption::Decrypt(entry.playerDataString));
    if (!record) throw engine::DataError("The entry holds no record");
    return record;
  } catch (const engine::JsonError& error) {
    engine::Log::Error(std::string("Error: ") + error.what());
  } catch (const engine::DataError& error) {
    Report("Load", error);
  }
  return {};
}

}  // namespace

void SaveEntry::Fields(engine::Fields& f) {
  f("version", version);
  f("playerDataString", playerDataString);
}

void LocalSaver::Save(const std::string& userId, const VuvavedPlayerData& playerData) {
  try {
    const SaveEntry entry{playerData.Version(), GetPlayerDataString(playerData)};
    Preferences::SetText(userId, engine::ToJson(entry).Write());
  } catch (const std::exception& error) {
    return Report("GetPlayerDataString", error);
  }
  Preferences::SaveSoon();
}

std::optional<VuvavedPlayerData> LocalSaver::Load(const std::string& userId) {
  const std::string text = Preferences::GetText(userId);
  if (text.empty()) return {};
  auto record = Decode(text);
  if (!record) Preferences::SetText(userId + ".unreadable", text);
  return record;
}

bool LocalSaver::HasSaveData(const std::string& userId) {
  return Preferences::Has(userId);
}

// The game's own version takes the last way.
std::string LocalSaver::GetPlayerDataString(const VuvavedPlayerData& playerData) {
  const auto version = engine::Version::Parse(playerData.Version());
  if (!version) throw engine::DataError("\"" + playerData.Version() + "\" is no version number");
  const std::string text = engine::ToJson(playerData).Write();
  if (*version < engine::Version{0, 2}) return text;
  if (*version < engine::Version{0, 3}) return Encryption::EncryptBytesToString(StringCompression::Zip(text));
  return Encryption::Encrypt(text);
}

}  // namespace game
