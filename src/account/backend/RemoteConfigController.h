#pragma once

#include <memory>
#include <optional>
#include <string>

#include "content/tables/VEZResourceManager.h"
#include "engine/base/Json.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "online/GameServices.h"

namespace game {

class BackendLogin;
class ConfigData;

// Fetches the remote configuration, and has the player signed in on the way; what fails for want of a network
// is made up for when there is one. The first controller stays for the whole run.
class RemoteConfigController : public engine::Component, public Singleton<RemoteConfigController> {
 public:
  // Ends when a configuration is in force: the remote one or, without a network or after ten seconds, that of
  // the last session. A remote one that comes later still takes its place.
  engine::Routine Init();
  // A local or a fetched configuration is in force; false after a fetch that failed.
  bool IsInitialized() const { return m_isInitialized; }
  const ConfigData& GetConfigData() const { return *_configData; }

  // Values of the remote configuration. One that isn't there is -999, false, empty or null.
  static int GetConfigDataFromInt(const std::string& dataName);
  static float GetConfigDataFromFloat(const std::string& dataName);
  static bool GetConfigDataFromBool(const std::string& dataName);
  static std::string GetConfigDataFromString(const std::string& dataName);
  static engine::Json GetConfigDataFromJson(const std::string& dataName);
  // Of a value like {"attributes": [{"key": "a", "value": "1"}]}. Nothing, and a line in the log, for any
  // other.
  static std::optional<VEZResource::AttributeMap> GetResourceAttributes(const std::string& configKey);
  // Puts them all into the table of resources, each in place of a local one.
  static void LoadAllVEZResources(VEZResourceManager::Resources& resources);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Routine LoadRemoteConfig();
  // After a pause, in real seconds, and again after each failure.
  void CatchUp(double pause);
  engine::Routine LoadUntilThere(double pause);
  // The values that the game services have, and the game's own for all others.
  void PutInForce();
  void ApplyRemoteSettings(const online::GameServices::Fetched& response);

  // Never asks the game services.
  bool forceLocal = false;
  bool _loadingRemoteConfig = false;
  bool m_isInitialized = false;
  bool isRemote_ = false;
  std::shared_ptr<ConfigData> _configData;

  engine::Ref<BackendLogin> login_;
  engine::RoutineHandle catchingUp_;
};

}  // namespace game
