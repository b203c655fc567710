/*
 * Answers lookups in the static tables of tuning values and rebuilds those tables on each update.
 * The built-in values are filled in during static initialization, so lookups work before any
 * update, but they are noted in the log as early. An update gathers the resources, resets the
 * tables, lays the new values over them and then tells the listeners.
 */
#include "content/constants/GameConstants.h"

#include "content/tables/LocalRemoteVars.h"
#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/data/DataError.h"
#include "engine/data/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Version.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

engine::Ref<GameConstants> instance;
bool constantsLoaded = false;
bool reportedNotLoaded = false;

// Logs on every early call, unlike WarnIfNotLoaded.
void NoteIfNotLoaded(const std::string& caller) {
  if (!constantsLoaded) GameConstants::LogError(caller + " is running before ConstantsLoaded");
}

// Numbers are asked for so often that one line must do.
void WarnIfNotLoaded(const std::string& caller) {
  // The exchange sets the flag while reading it, so the first early call warns and later ones stay
  // silent until Reset.
  if (constantsLoaded || std::exchange(reportedNotLoaded, true)) return;
  LogIt::Warn(instance.Get(), caller + " is running before ConstantsLoaded");
}

template <class T>
std::optional<T> Ask(const std::string& caller, const engine::OrderedMap<std::string, T>& table,
                     const std::string& key) {
  const T* value = table.Find(key);
  if (value) return *value;
  GameConstants::LogError(caller + (key.empty() ? " got a null or empty key" : " cannot find key " + key));
  return {};
}

// Gives the first two numbers of a version, such as "1.1" for 1.1.4. Development builds and
// unreadable versions become "0.0".
std::string ShortVersion(const std::string& version) {
  if (version == "DEV_BUILD" || version == "DEV BUILD") return "0.0";
  if (std::optional<engine::Version> parsed = engine::Version::Parse(version))
    return std::to_string(parsed->first) + "." + std::to_string(parsed->second);
  GameConstants::LogError(version.empty() ? "Received null or empty versionString"
                                          : "Got a versionString of no known form: " + version);
  return "0.0";
}

}  // namespace

ENGINE_COMPONENT(GameConstants);

// The built-in values hold before anything runs.
[[maybe_unused]] static const bool begun = [] {
  // The tables are inline statics of the header included above, so they are constructed before
  // this fills them.
  GameConstants::Reset();
  return true;
}();

void GameConstants::Init() {
  // The first component stays the log's source; later ones change nothing here.
  if (!instance) instance = this;
  engine::WhenRunEnds(Reset);
}

const GameConstants* GameConstants::Source() {
  return instance.Get();
}

void GameConstants::LogError(const std::string& text) {
  CorvaneLog::Error(Source(), text);
}

void GameConstants::LogUpdate(const std::string& key, const engine::FormatValue& local,
                              const engine::FormatValue& remote) {
  engine::Log::Info(engine::Format("> {0}\n      Local: {1}  |  Remote: {2}", key, local, remote));
}

void GameConstants::Reset() {
  LoadDefaults();
  constantsLoaded = reportedNotLoaded = false;
}

bool GameConstants::ConstantsLoaded() {
  return constantsLoaded;
}

// --- asking ---

int GameConstants::GetInt(const std::string& key) {
  WarnIfNotLoaded("GetInt");
  return Ask("GetInt", ints, key).value_or(0);
}

float GameConstants::GetFloat(const std::string& key) {
  WarnIfNotLoaded("GetFloat");
  return Ask("GetFloat", floats, key).value_or(0);
}

std::string GameConstants::GetString(const std::string& key) {
  NoteIfNotLoaded("GetString");
  // An empty key gives an empty text, an unknown one "-".
  return Ask("GetString", strings, key).value_or(key.empty() ? "" : "-");
}

std::optional<int> GameConstants::TryGetInt(const std::string& key) {
  NoteIfNotLoaded("TryGetInt");
  return Ask("TryGetInt", ints, key);
}

std::optional<float> GameConstants::TryGetFloat(const std::string& key) {
  NoteIfNotLoaded("TryGetFloat");
  return Ask("TryGetFloat", floats, key);
}

std::optional<std::string> GameConstants::TryGetString(const std::string& key) {
  // A missing key returns here without a log entry, unlike in the other TryGet lookups for single
  // values.
  const std::string* value = strings.Find(key);
  if (!value) return {};
  NoteIfNotLoaded("TryGetString(" + key + ", out string)");
  return *value;
}

std::optional<IntRange> GameConstants::TryGetIntRange(const std::string& key) {
  std::optional<std::string> text = TryGetString(key);
  if (!text) return {};
  // Text that doesn't parse is logged and treated like a missing range.
  try {
    return IntRange(*text);
  } catch (const engine::DataError& error) {
    LogError(key + " is no range: " + error.what());
    return {};
  }
}

int GameConstants::GetMaxLevel() {
  const std::string& version = engine::Device::Instance().version;
  const std::string shortVersion = ShortVersion(version);
  // The full version goes first, so an entry for one exact release beats the shared one. With the
  // built-in table, 1.1.4 has no entry of its own and gets 150 from "1.1".
  for (const std::string& known : {version, shortVersion})
    if (const int* level = VersionedMaxLevelNumber.Find(known)) return *level;
  if (!shortVersion.starts_with("0.") && !shortVersion.starts_with("1."))
    LogError("Unexpected shortVersion " + shortVersion);
  return 100;
}

// --- updating ---

void GameConstants::OnVEZResourcesUpdated() {
  VEZResourceManager::Resources table = LocalResourceManager::LoadFromScriptableObject();
  // Handlers get the table by reference, so their changes must be made before it is parsed below.
  ResourcesLoading(table);
  Resources->SetResourcesFromJSON(table);

  // Starting from the built-in values again keeps a key that has left the configuration from
  // holding its value from the last update.
  LoadDefaults();
  UpdateValues(*Resources);
  UpdateStore(*Resources);
  // Set before the event, so that listeners can ask for values without being logged as early.
  constantsLoaded = true;
  Dispatch(ConstantsLoadedEvent);
}

}  // namespace game
