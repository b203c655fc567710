/*
 * Gets the remote configuration, or the local one when the game is offline, the fetch fails or it
 * takes too long, and has GameConstants rebuild its values from it. Init drives this: it starts
 * LoadRemoteConfig, which signs in, fetches and applies, and waits for it by polling
 * _loadingRemoteConfig. Both outcomes set _configData first and then call
 * GameConstants::OnVEZResourcesUpdated, which calls back into LoadAllVEZResources for the remote
 * entries.
 */
#include "foundation/constants/RemoteConfigController.h"

#include "engine/machine/Device.h"
#include "engine/objects/World.h"
#include "foundation/constants/ConfigData.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using online::GameServices;
using online::GameServicesError;

constexpr double kTimeLimit = 10;
// The fallback of the integer and float getters, by which callers recognize a missing value.
constexpr int kNoValue = -999;

const engine::Json& ValueOf(const std::string& dataName) {
  return GameServices::Get().Configuration()[dataName];
}

}  // namespace

ENGINE_COMPONENT(RemoteConfigController);

void RemoteConfigController::OnCreate() {
  // Gives readers an object to look at before a configuration has arrived.
  _configData = std::make_shared<ConfigData>();
  // A later component doesn't replace the first, and isn't kept across scenes.
  if (Instance()) return;
  SetInstance(this);
  engine::KeepAcrossScenes(Object());
}

void RemoteConfigController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("forceLocal", forceLocal);
}

// --- getting it ---

engine::Routine RemoteConfigController::Init() {
  if (forceLocal || !engine::Device::Get().isOnline()) {
    LoadLocalConfig();
    m_isInitialized = true;
    co_return;
  }
  // A second Init during a fetch joins the wait instead of starting another. The loop below relies
  // on LoadRemoteConfig raising the flag before its first wait.
  if (!_loadingRemoteConfig) StartRoutine(LoadRemoteConfig());
  const double end = engine::Time::Real() + kTimeLimit;
  while (_loadingRemoteConfig && engine::Time::Real() < end) co_await engine::NextFrame();
  // The fetch isn't cancelled. When it ends later, ApplyRemoteSettings still runs and the
  // constants are updated once more.
  if (_loadingRemoteConfig) {
    LogIt::Warn(this, "The remote configuration is late; the game goes on with the local one.");
    LoadLocalConfig();
  }
}

void RemoteConfigController::LoadLocalConfig() {
  // Set before the update, whose event may lead listeners to read it.
  _configData = QzScriptableObject::Get<ConfigData>();
  GameConstants::OnVEZResourcesUpdated();
}

engine::Routine RemoteConfigController::LoadRemoteConfig() {
  _loadingRemoteConfig = true;
  co_await SignIn();
  GameServices::Fetched response = co_await GameServices::Get().FetchConfiguration();
  // Cleared whether or not the fetch succeeded. No wait lies between this and applying the
  // response, so Init resumes with the settings in place.
  _loadingRemoteConfig = false;
  ApplyRemoteSettings(response);
}

// The configuration is there for players without an account too.
engine::Routine RemoteConfigController::SignIn() {
  GameServices& services = GameServices::Get();
  if (!services.PlayerId().empty()) co_return;
  const std::string environment = QzScriptableObject::Get<EnvironmentSelection>()->GetCurrentEnvironment();
  // Who is refused tries once more, as a new player.
  for (int attempt = 0; attempt < 2; ++attempt) {
    try {
      co_await services.Initialize(environment);
      co_await services.SignInAnonymously();
      co_return;
    } catch (const GameServicesError& error) {
      bool isRefused = error.kind == GameServicesError::Kind::Authentication;
      LogIt::Error(this, (isRefused ? "Authentication Error: " : "Request Failed Error: ") +
                             std::to_string(error.code) + " - " + error.what());
      // Only a refusal is worth a second attempt. After other errors the fetch goes ahead without
      // an account.
      if (!isRefused) co_return;
      services.ClearSessionToken();
    }
  }
}

void RemoteConfigController::ApplyRemoteSettings(const GameServices::Fetched& response) {
  if (!response.failure.empty()) {
    LogIt::Error(this, "Error loading remote settings: " + response.failure);
    return LoadLocalConfig();
  }
  // The empty case is tested first; otherwise an empty answer from the server would be reported as
  // a success.
  LogIt::Log(this, GameServices::Get().Configuration().Size() == 0
                       ? "No settings loaded, using default values."
                   : response.isFromServer ? "Remote settings loaded successfully."
                                           : "Using cached values from previous session.");
  _configData = QzScriptableObject::Get<ConfigData>(ValueOf("ConfigData"));
  m_isInitialized = true;
  GameConstants::OnVEZResourcesUpdated();
}

// --- what it says ---

int RemoteConfigController::GetConfigDataFromInt(const std::string& dataName) {
  return static_cast<int>(ValueOf(dataName).AsInt(kNoValue));
}
float RemoteConfigController::GetConfigDataFromFloat(const std::string& dataName) {
  return static_cast<float>(ValueOf(dataName).AsDouble(kNoValue));
}
bool RemoteConfigController::GetConfigDataFromBool(const std::string& dataName) {
  return ValueOf(dataName).AsBool();
}
std::string RemoteConfigController::GetConfigDataFromString(const std::string& dataName) {
  return ValueOf(dataName).AsText();
}
engine::Json RemoteConfigController::GetConfigDataFromJson(const std::string& dataName) {
  return ValueOf(dataName);
}

void RemoteConfigController::LoadAllVEZResources(VEZResourceManager::Resources& resources) {
  for (const auto& [name, value] : GameServices::Get().Configuration().Members()) {
    // A null leaves the local resource of that name as it is.
    if (value.IsNull()) continue;
    // A value on its own is a resource with one attribute of the same name.
    const engine::Json attributes = value.IsObject() ? value : engine::Json::MakeObject({{name, value}});
    // Emptied first, so that attributes of the local resource don't mix with the remote ones.
    VEZResource::AttributeMap& texts = resources[name] = {};
    // Attributes are kept as text: the number 35 becomes "35". Nulls are left out, so that readers
    // use their fallback.
    for (const auto& [attribute, part] : attributes.Members())
      if (!part.IsNull()) texts[attribute] = part.IsText() ? part.AsText() : part.Write();
  }
}

}  // namespace game
