/*
 * Looks single values up in the remote configuration and fills in the caller's default where there
 * is none; an empty key is logged and treated like a missing one.
 */
#include "account/backend/EngineRemoteSettings.h"

#include "account/backend/RemoteConfigController.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

engine::Json Find(const std::string& key) {
  if (!key.empty()) return RemoteConfigController::GetConfigDataFromJson(key);
  LogIt::Error("EngineRemoteSettings", "Cannot TryGetInt a null or empty key.");
  return {};
}

template <class T>
T DefaultOf(const std::map<std::string, T>& defaults, const std::string& key) {
  const auto found = defaults.find(key);
  return found == defaults.end() ? T() : found->second;
}

}  // namespace

bool EngineRemoteSettings::TryGetInt(const std::string& key, int& remoteValue) const {
  const engine::Json value = Find(key);
  remoteValue = static_cast<int>(value.AsInt(DefaultOf(_integerDefaults, key)));
  return !value.IsNull();
}

bool EngineRemoteSettings::TryGetString(const std::string& key, std::string& remoteValue) const {
  const engine::Json value = Find(key);
  // The type is tested apart from the presence: a remote value that isn't text gives the default,
  // yet the method returns true, since the key has a value.
  remoteValue = value.IsText() ? value.AsText() : DefaultOf(_stringDefaults, key);
  return !value.IsNull();
}

}  // namespace game
