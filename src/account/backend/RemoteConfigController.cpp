/*
 * Brings the remote configuration into force without letting a slow network hold up the game for
 * long. `Init` starts `LoadRemoteConfig`, which signs the player in, fetches and hands over to
 * `ApplyRemoteSettings`; `PutInForce` then rebuilds the config object from what the game services
 * hold. When the device is offline or a fetch fails, one background routine keeps trying until
 * `isRemote_` is set. `_loadingRemoteConfig` keeps two loads from overlapping. The static getters
 * read the game services' values directly and not `_configData`.
 */
#include "account/backend/RemoteConfigController.h"

#include "account/login/BackendLogin.h"
#include "account/login/GameServicesSignIn.h"
#include "content/constants/ConfigData.h"
#include "content/constants/GameConstants.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using online::GameServices;

// How long `Init` waits, in real seconds; values from an earlier session make a long wait
// needless.
constexpr double kTimeLimit = 10, kTimeLimitWithEarlierValues = 2;
constexpr double kLoginTimeLimit = 5;
constexpr double kPause = 30;
constexpr int kNoValue = -999;

const engine::Json& ValueOf(const std::string& dataName) {
  return GameServices::Instance().Configuration()[dataName];
}

// Text comes without its JSON quotes and anything else as JSON: "a" gives a, 5 gives 5 and true
// gives true.
std::string TextOf(const engine::Json& value) {
  return value.IsText() ? value.AsText() : value.Write();
}

}  // namespace

ENGINE_COMPONENT(RemoteConfigController);

void RemoteConfigController::OnCreate() {
  // `GetConfigData` dereferences this pointer, so there has to be an object before `Init` has run.
  _configData = std::make_shared<ConfigData>();
  login_ = &Object().Add<BackendLogin>();
  // A later controller stops here: it isn't the instance, isn't kept across scenes and doesn't
  // hook into the loading of resources.
  if (Instance()) return;
  SetInstance(this);
  engine::KeepAcrossScenes(Object());
  GameConstants::ResourcesLoading.Add(this, &LoadAllVEZResources);
}

void RemoteConfigController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("forceLocal", forceLocal);
}

// --- getting it ---

engine::Routine RemoteConfigController::Init() {
  if (forceLocal || !engine::Device::Instance().isOnline()) {
    if (!forceLocal) co_await GameServicesSignIn::RecallLastSession();
    m_isInitialized = true;
    PutInForce();
    // With no pause the catching up waits for the network straight away; under `forceLocal` it
    // does nothing.
    co_return CatchUp(0);
  }
  // Started on its own and not awaited, so that the load goes on after `Init` has given up
  // waiting.
  if (!_loadingRemoteConfig) StartRoutine(LoadRemoteConfig());
  const bool hasEarlier = GameServices::Instance().Configuration().Size() > 0;
  // If the wait starts at second 100, it ends by 102 with earlier values and by 110 without.
  const double end = engine::Time::Real() + (hasEarlier ? kTimeLimitWithEarlierValues : kTimeLimit);
  while (_loadingRemoteConfig && engine::Time::Real() < end) co_await engine::NextFrame();
  if (_loadingRemoteConfig) {
    LogIt::Warn(this, "The remote configuration is late; the game goes on without it.");
    // Leaves `m_isInitialized` alone; the load sets it if it succeeds later. A load that ended in
    // time has already called `PutInForce` itself.
    PutInForce();
  }
}

void RemoteConfigController::PutInForce() {
  // Must come first, as the login below is set up from the new object's provider. Don't hold on to
  // a reference from `GetConfigData` across this call, because the object behind it is replaced.
  _configData = QzScriptableObject::Get<ConfigData>(ValueOf("ConfigData"));
  login_->SetRowByBackendId(_configData->leaderboardProvider == LeaderboardProviders::PlayFab);
  GameConstants::OnVEZResourcesUpdated();
}

void RemoteConfigController::CatchUp(double pause) {
  // A failure inside `LoadUntilThere` leads back here too; the handle is then set, and the running
  // loop makes the next try.
  if (!forceLocal && !catchingUp_) catchingUp_ = StartRoutine(LoadUntilThere(pause));
}

engine::Routine RemoteConfigController::LoadUntilThere(double pause) {
  // The given pause holds for the first try only: after an offline start the pauses are 0, 30, 30
  // and so on.
  for (; !isRemote_; pause = kPause) {
    co_await engine::RealSeconds(pause);
    co_await engine::Until([this] { return engine::Device::Instance().isOnline() && !_loadingRemoteConfig; });
    // Asked again because the load that was just waited for may have succeeded.
    if (!isRemote_) co_await LoadRemoteConfig();
  }
}

engine::Routine RemoteConfigController::LoadRemoteConfig() {
  // Set before the first wait, so that neither `Init` nor the catching up begins a second load.
  _loadingRemoteConfig = true;
  // The configuration is there for players without an account too.
  co_await GameServicesSignIn::Run();
  if (auto* saveService = VuvavedSaveService::Instance())
    saveService->vezId = GameServices::Instance().PlayerId();

  login_->Begin();
  // A login that takes longer isn't stopped; the fetch merely goes ahead without it.
  const double end = engine::Time::Real() + kLoginTimeLimit;
  while (login_->IsUnderWay() && engine::Time::Real() < end) co_await engine::NextFrame();

  // Has to be set before the fetch below.
  GameServices::Instance().environmentId =
      engine::Settings::Get(GameServicesSignIn::Environment() == "staging" ? "REMOTE_CONFIG_ID_STAGING"
                                                                           : "REMOTE_CONFIG_ID_PRODUCTION");
  GameServices::Fetched response = co_await GameServices::Instance().FetchConfiguration();
  // Nothing is awaited between this and the next line, so `Init` can't find the load finished
  // before its outcome has been applied.
  _loadingRemoteConfig = false;
  ApplyRemoteSettings(response);
}

void RemoteConfigController::ApplyRemoteSettings(const GameServices::Fetched& response) {
  if (!response.failure.empty()) {
    LogIt::Error(this, "Error loading remote settings: " + response.failure);
    PutInForce();
    return CatchUp(kPause);
  }
  LogIt::Log(this, GameServices::Instance().Configuration().Size() == 0
                       ? "No settings loaded, using default values."
                   : response.isFromServer ? "Remote settings loaded successfully."
                                           : "Using cached values from previous session.");
  // Cached values or an empty configuration count as there too; only a reported failure keeps the
  // catching up going.
  m_isInitialized = isRemote_ = true;
  PutInForce();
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

std::optional<VEZResource::AttributeMap> RemoteConfigController::GetResourceAttributes(
    const std::string& configKey) {
  const engine::Json& value = ValueOf(configKey);
  if (value.IsNull()) {
    LogIt::Warn("RemoteConfigController", "RemoteConfig key '" + configKey + "' is empty or missing.");
    return {};
  }
  if (!value["attributes"].IsArray()) {
    LogIt::Error("RemoteConfigController", "Failed to parse RemoteConfig key '" + configKey +
                                               "' to attributes: it has no list of them");
    return {};
  }
  VEZResource::AttributeMap attributes;
  // Entries without a value are left out, and of two with the same key the later wins: "a" with
  // "1" and then with 2 gives "2".
  for (const engine::Json& attribute : value["attributes"].Elements())
    if (!attribute["value"].IsNull()) attributes[attribute["key"].AsText()] = TextOf(attribute["value"]);
  return attributes;
}

void RemoteConfigController::LoadAllVEZResources(VEZResourceManager::Resources& resources) {
  for (const auto& [name, value] : GameServices::Instance().Configuration().Members()) {
    // A null leaves a local resource of that name as it is.
    if (value.IsNull()) continue;
    // A value on its own is a resource with one attribute of the same name.
    const engine::Json attributes = value.IsObject() ? value : engine::Json::MakeObject({{name, value}});
    // Starts from an empty map, so attributes that only the local resource had are gone. A plain
    // "speed": 5 becomes the resource "speed" with the attribute "speed" = "5".
    VEZResource::AttributeMap& texts = resources[name] = {};
    for (const auto& [attribute, part] : attributes.Members())
      if (!part.IsNull()) texts[attribute] = TextOf(part);
  }
}

}  // namespace game
