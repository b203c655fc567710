/*
 * Brings the game's configuration into force, from the remote service or else from local values,
 * and logs the player in to the back-end on the side. Init starts LoadRemoteConfig, which signs
 * in, gives the login a moment, fetches and then applies the answer; when that is late or the
 * device is offline, local values serve meanwhile. Both ways end in PutInForce. Login and
 * configuration finish in either order, so each calls ChoosePlayFabId, which works from what is
 * known by then. The getters read the fetched configuration directly, not the ConfigData object.
 */
#include "playerdata/backend/RemoteConfigController.h"

#include "engine/machine/Device.h"
#include "engine/machine/Settings.h"
#include "engine/objects/World.h"
#include "foundation/constants/ConfigData.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"
#include "online/backend/client/Backend.h"
#include "playerdata/backend/PfAuth.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"
#include "social/providers/LeaderboardController.h"

namespace game {
namespace {

using online::GameServices;
using online::GameServicesError;

constexpr double kTimeLimit = 10;
constexpr double kLoginTimeLimit = 5;
constexpr double kLoginPause = 30;
// The fallback for numbers in the getters below; callers must take it for "no value" and not for a
// setting.
constexpr int kNoValue = -999;

const engine::Json& ValueOf(const std::string& dataName) {
  return GameServices::Instance().Configuration()[dataName];
}

std::string Environment() {
  return QzScriptableObject::Get<EnvironmentSelection>()->GetCurrentEnvironment();
}

std::string IdentityUserId() {
  return FirebaseManager::Instance() ? FirebaseManager::Instance()->UserId : "";
}

// Texts go without quotes and anything else as its JSON: "abc" stays abc, and the number 5 becomes
// the text 5.
std::string TextOf(const engine::Json& value) {
  return value.IsText() ? value.AsText() : value.Write();
}

}  // namespace

ENGINE_COMPONENT(RemoteConfigController);

void RemoteConfigController::OnCreate() {
  _configData = std::make_shared<ConfigData>();
  // A second component gets a ConfigData of its own but leaves the first as the instance, and
  // isn't kept across scenes.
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
  // Offline, the local values are final for now and Init ends at once. One background routine
  // waits for the network, unless the local values are forced; catchingUp_ keeps a further Init
  // from starting another.
  if (forceLocal || !engine::Device::Instance().isOnline()) {
    LoadLocalConfig();
    m_isInitialized = true;
    if (!forceLocal && !catchingUp_) catchingUp_ = StartRoutine(LoadWhenOnline());
    co_return;
  }
  // A load that is already running is waited for and not started again.
  if (!_loadingRemoteConfig) StartRoutine(LoadRemoteConfig());
  const double end = engine::Time::Real() + kTimeLimit;
  while (_loadingRemoteConfig && engine::Time::Real() < end) co_await engine::NextFrame();
  // The late load isn't stopped: when it ends, ApplyRemoteSettings replaces what is put in force
  // here.
  if (_loadingRemoteConfig) {
    LogIt::Warn(this, "The remote configuration is late; the game goes on with the local one.");
    LoadLocalConfig();
  }
}

void RemoteConfigController::LoadLocalConfig() {
  // Takes the same path with nothing remote, so that the steps that follow a new configuration run
  // here too.
  PutInForce({});
}

void RemoteConfigController::PutInForce(const engine::Json& remoteConfigData) {
  // The data and the flag come before ChoosePlayFabId, which reads both.
  _configData = QzScriptableObject::Get<ConfigData>(remoteConfigData);
  hasConfiguration_ = true;
  ChoosePlayFabId();
  GameConstants::OnVEZResourcesUpdated();
}

engine::Routine RemoteConfigController::LoadWhenOnline() {
  co_await engine::Until([] { return engine::Device::Instance().isOnline(); });
  // Init may have been called again and have started a load while this waited.
  if (!_loadingRemoteConfig) co_await LoadRemoteConfig();
  // Without a configuration nobody kept them.
  LeaderboardController* leaderboards = LeaderboardController::Instance();
  if (leaderboards && !leaderboards->Initialized) leaderboards->Init();
}

engine::Routine RemoteConfigController::LoadRemoteConfig() {
  // Set before the first wait, because Init looks at it right after starting this routine.
  _loadingRemoteConfig = true;
  co_await SignIn();
  if (auto* saveService = VuvavedSaveService::Instance())
    saveService->vezId = GameServices::Instance().PlayerId();

  // The login runs as a routine of its own and goes on after the limit below. While it still waits
  // for an identity, isLoggingIn_ is false, and the fetch follows without a pause.
  if (!isLoggingIn_) StartLogin();
  const double end = engine::Time::Real() + kLoginTimeLimit;
  while (isLoggingIn_ && engine::Time::Real() < end) co_await engine::NextFrame();

  // Must be set before the fetch. Only "staging" gets the staging configuration; any other
  // environment gets the production one.
  GameServices::Instance().environmentId = engine::Settings::Get(
      Environment() == "staging" ? "REMOTE_CONFIG_ID_STAGING" : "REMOTE_CONFIG_ID_PRODUCTION");
  GameServices::Fetched response = co_await GameServices::Instance().FetchConfiguration();
  // No wait lies between this and the next line, so Init doesn't see the load as over before its
  // result is applied.
  _loadingRemoteConfig = false;
  ApplyRemoteSettings(response);
}

// The configuration is there for players without an account too.
engine::Routine RemoteConfigController::SignIn() {
  GameServices& services = GameServices::Instance();
  // Already signed in, by an earlier load for instance.
  if (!services.PlayerId().empty()) co_return;
  // Who is refused tries once more, as a new player.
  for (int attempt = 0; attempt < 2; ++attempt) {
    try {
      co_await services.Initialize(Environment());
      co_await services.SignInAnonymously();
      co_return;
    } catch (const GameServicesError& error) {
      bool isRefused = error.kind == GameServicesError::Kind::Authentication;
      LogIt::Error(this, (isRefused ? "Authentication Error: " : "Request Failed Error: ") +
                             std::to_string(error.code) + " - " + error.what());
      // Only a refusal earns the second attempt. A failed request is logged and ends here, and
      // LoadRemoteConfig goes on to the fetch all the same.
      if (!isRefused) co_return;
      services.ClearSessionToken();
    }
  }
}

void RemoteConfigController::StartLogin() {
  // Stops the loop of an earlier call, so that no two of them send logins side by side.
  login_.Stop();
  login_ = StartRoutine(LoginWithPlayFab());
}

// The identity service may answer after the title has stopped waiting for it, and the back-end later still.
engine::Routine RemoteConfigController::LoginWithPlayFab() {
  co_await engine::Until([] { return !IdentityUserId().empty(); });
  // The identity's id serves until the back-end has answered, and for good if that never happens.
  ChoosePlayFabId();
  while (!online::Backend::Instance().IsLoggedIn()) {
    // Set before the call: if the answer came inside it, setting this afterwards would undo
    // OnLogin, and the wait below would not end.
    isLoggingIn_ = true;
    // The callback holds a Ref and not a bare pointer, so an answer that outlives this component
    // is dropped.
    PfModule::Get<PfAuth>().LoginWithCustomID(
        IdentityUserId(), true,
        [self = engine::Ref<RemoteConfigController>(this)](const PfLoginResult& result) {
          if (self) self->OnLogin(result);
        });
    co_await engine::Until([this] { return !isLoggingIn_; });
    // After a failure the loop rests for 30 seconds and tries again, until there is a login.
    if (!online::Backend::Instance().IsLoggedIn()) co_await engine::RealSeconds(kLoginPause);
  }
}

engine::Task<bool> RemoteConfigController::LoginAgain() {
  PfModule::Get<PfAuth>().Logout();
  // Otherwise ChoosePlayFabId could still hand out the id of the login that was just given up.
  backendPlayerId_.clear();
  // The answer to a login that is on its way is a failure now, and that attempt's.
  co_await engine::Until([this] { return !isLoggingIn_; });
  StartLogin();
  // Waits for the first attempt only. If that fails, the caller hears false while LoginWithPlayFab
  // keeps trying in the background.
  co_await engine::Until([this] { return !isLoggingIn_; });
  co_return online::Backend::Instance().IsLoggedIn();
}

void RemoteConfigController::OnLogin(const PfLoginResult& result) {
  // Cleared for failures too, since LoadRemoteConfig, LoginWithPlayFab and LoginAgain wait for it.
  isLoggingIn_ = false;
  if (!result.IsSuccess) return;
  backendPlayerId_ = result.PlayerId;
  ChoosePlayFabId();
}

// The configuration says who keeps the leaderboards, and so by which id the player is known. Login and
// configuration come in either order.
void RemoteConfigController::ChoosePlayFabId() {
  const bool isBackends =
      hasConfiguration_ && _configData->leaderboardProvider == LeaderboardProviders::PlayFab;
  // The back-end's id counts only when the configuration names PlayFab and a login has delivered
  // one; in all other cases it is the identity's.
  const std::string id = isBackends && !backendPlayerId_.empty() ? backendPlayerId_ : IdentityUserId();
  // An empty id doesn't overwrite one that is already there.
  if (VuvavedSaveService::Instance() && !id.empty()) VuvavedSaveService::Instance()->playFabId = id;
}

void RemoteConfigController::ApplyRemoteSettings(const GameServices::Fetched& response) {
  // A failed fetch still leaves the game with a configuration, the local one.
  if (!response.failure.empty()) {
    LogIt::Error(this, "Error loading remote settings: " + response.failure);
    return LoadLocalConfig();
  }
  LogIt::Log(this, GameServices::Instance().Configuration().Size() == 0
                       ? "No settings loaded, using default values."
                   : response.isFromServer ? "Remote settings loaded successfully."
                                           : "Using cached values from previous session.");
  m_isInitialized = true;
  PutInForce(ValueOf("ConfigData"));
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
  // The caller gets no map at all here, which differs from the empty map of a resource whose list
  // is empty.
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
  // An entry {"key": "speed", "value": 5} becomes "speed" with the text "5". Entries with a null
  // value are left out, and of two with the same key the later one wins.
  for (const engine::Json& attribute : value["attributes"].Elements())
    if (!attribute["value"].IsNull()) attributes[attribute["key"].AsText()] = TextOf(attribute["value"]);
  return attributes;
}

void RemoteConfigController::LoadAllVEZResources(VEZResourceManager::Resources& resources) {
  // {"coins": 5} gives a resource "coins" whose attribute "coins" is "5". Resources that the
  // configuration doesn't mention stay as they were.
  for (const auto& [name, value] : GameServices::Instance().Configuration().Members()) {
    if (value.IsNull()) continue;
    // A value on its own is a resource with one attribute of the same name.
    const engine::Json attributes = value.IsObject() ? value : engine::Json::MakeObject({{name, value}});
    // Emptied first, so that an attribute which the configuration no longer has doesn't linger
    // from an earlier load.
    VEZResource::AttributeMap& texts = resources[name] = {};
    for (const auto& [attribute, part] : attributes.Members())
      if (!part.IsNull()) texts[attribute] = TextOf(part);
  }
}

}  // namespace game
