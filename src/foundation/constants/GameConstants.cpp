/*
 * Holds the game's settings in tables by name and answers lookups from them. Built-in defaults
 * fill the tables first; OnVEZResourcesUpdated then lays the local resources and the remote
 * configuration over them, raises constantsLoaded and dispatches ConstantsLoadedEvent. Lookups
 * work before that too, but they return defaults and leave a line in the log. The tables are
 * static and shared, so the update steps write straight into them, and their order decides which
 * value wins.
 */
#include "foundation/constants/GameConstants.h"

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
#include "playerdata/backend/RemoteConfigController.h"
#include "services/ads/Advertising.h"
#include "services/publisher/VEZManager.h"
#include "store/campaigns/VEZCampaignManager.h"

namespace game {
namespace {

// The first component to run Init. It serves only as the source named in log lines, so lookups
// work without it.
engine::Ref<GameConstants> instance;
bool constantsLoaded = false;
// Shared by GetInt and GetFloat: whichever runs early first uses up the single warning until
// Reset.
bool reportedNotLoaded = false;

void NoteIfNotLoaded(const std::string& caller) {
  if (!constantsLoaded) GameConstants::LogError(caller + " is running before ConstantsLoaded");
}

// Numbers are asked for so often that one line must do.
void WarnIfNotLoaded(const std::string& caller) {
  // The loaded flag is tested first, so that the exchange marks the warning as given only when it
  // is really due.
  if (constantsLoaded || std::exchange(reportedNotLoaded, true)) return;
  LogIt::Warn(instance.Get(), caller + " is running before ConstantsLoaded");
}

// Returns a copy, or nothing after logging the missing key under the caller's name. Each getter
// picks its own substitute for nothing.
template <class T>
std::optional<T> Ask(const std::string& caller, const engine::OrderedMap<std::string, T>& table,
                     const std::string& key) {
  const T* value = table.Find(key);
  if (value) return *value;
  GameConstants::LogError(caller + (key.empty() ? " got a null or empty key" : " cannot find key " + key));
  return {};
}

// Keeps the first two numbers of a version, so 2.13.4 becomes "2.13". Development builds and texts
// that can't be parsed count as "0.0", the latter with an error.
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
  GameConstants::Reset();
  return true;
}();

void GameConstants::Init() {
  // Later components leave the first one in place.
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

// Drops the overrides along with both flags, so the next run starts from the same state as the
// first.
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
  // An unknown key logs an error and reads as 0, which a caller can't tell from a stored 0;
  // TryGetInt keeps the two apart.
  return Ask("GetInt", ints, key).value_or(0);
}

float GameConstants::GetFloat(const std::string& key) {
  WarnIfNotLoaded("GetFloat");
  return Ask("GetFloat", floats, key).value_or(0);
}

std::string GameConstants::GetString(const std::string& key) {
  NoteIfNotLoaded("GetString");
  // An unknown key yields "-", an empty one an empty string.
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

// Unlike the other lookups this one is silent about a missing key, so callers can use it to probe.
// The note on running early comes only when there is a value.
std::optional<std::string> GameConstants::TryGetString(const std::string& key) {
  const std::string* value = strings.Find(key);
  if (!value) return {};
  NoteIfNotLoaded("TryGetString(" + key + ", out string)");
  return *value;
}

// Text that doesn't parse as a range is logged and then treated like a missing key.
std::optional<IntRange> GameConstants::TryGetIntRange(const std::string& key) {
  std::optional<std::string> text = TryGetString(key);
  if (!text) return {};
  try {
    return IntRange(*text);
  } catch (const engine::DataError& error) {
    LogError(key + " is no range: " + error.what());
    return {};
  }
}

// Looks for the full version first, then for its short form, and settles for 100. On 1.24.3 an
// entry for "1.24.3" wins over one for "1.24".
int GameConstants::GetMaxLevel() {
  const std::string& version = engine::Device::Instance().version;
  const std::string shortVersion = ShortVersion(version);
  for (const std::string& known : {version, shortVersion})
    if (const int* level = VersionedMaxLevelNumber.Find(known)) return *level;
  // Versions 0.x and 1.x may go without an entry; for others the gap is logged, though they get
  // 100 as well.
  if (!shortVersion.starts_with("0.") && !shortVersion.starts_with("1."))
    LogError("Unexpected shortVersion " + shortVersion);
  return 100;
}

// --- updating ---

namespace {

using Resource = std::shared_ptr<const VEZResource>;
using Resources = VEZResourceManager;

// A value on its own comes as a resource with one attribute, both of the same name.
template <class T>
void UpdateTable(const Resources& resources, engine::OrderedMap<std::string, T>& table) {
  // Walks the keys that are already there, so a remote name without a built-in default adds
  // nothing. The defaults must therefore be loaded before.
  for (auto& [key, value] : table) {
    Resource resource = resources.FindResource(key);
    if (!resource) continue;
    // The present value is the fallback for a resource that lacks the attribute.
    T remote = resource->GetAttribute<T>(key, value);
    // Has to come before the assignment, while the local value still exists.
    GameConstants::LogUpdate(key, value, remote);
    value = remote;
  }
}

// Of a group's numbered variants, the first one in use names the group.
void UpdateGroup(const Resources& resources, const std::string& key, const std::string& name) {
  std::string& value = GameConstants::strings[key];
  // Stops at the first number without a resource: with variants 1 and 3 but no 2, variant 3 is
  // never looked at.
  for (int number = 1; Resource variant = resources.FindResource(key + "_" + std::to_string(number));
       ++number) {
    // Lowercasing lets "True" pass as well; a variant that doesn't say counts as not in use.
    std::string inUse = ToLower(variant->GetAttribute<std::string>("resourceInUse", "false"));
    if (inUse != "true" && inUse != "1") continue;
    // The attribute carries the key without the number: LEVEL_DATA_GROUP_2 holds an attribute
    // LEVEL_DATA_GROUP.
    std::string remote = variant->GetAttribute<std::string>(key, value);
    GameConstants::LogUpdate(key, value, remote);
    CorvaneLog::Log(GameConstants::Source(), "Overriding " + name + " value of " + value + " to " + remote);
    value = remote;
    return;
  }
}

// Each attribute is a version with its highest level, in the forms GetMaxLevel looks up. Texts
// that aren't numbers are skipped, and versions not mentioned keep their entry.
void UpdateMaxLevels(const Resources& resources) {
  Resource levels = resources.FindResource("MAX_LEVELS_ALLOWED_TO_PLAY");
  if (!levels) return;
  for (const auto& [version, text] : levels->Attributes)
    if (std::optional<int> level = engine::ParseInt(text))
      GameConstants::VersionedMaxLevelNumber[version] = *level;
}

// Constants whose resource, or attribute, has another name.
void UpdateRenamed(const Resources& resources) {
  // The last column applies only when the resource is there without the attribute. If the resource
  // is missing, the constant keeps the value it had.
  const struct {
    const char* resource;
    const char* attribute;
    const char* key;
    int otherwise;
  } numbers[] = {
      {"USE_ZENDESK_CLIENT", "USE_ANDROID", "USE_ZENDESK_CLIENT", 0},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "IsActive", "MORE_BUBBLES_IN_GAME_ENABLED", 1},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "LevelUnlock", "MORE_BUBBLES_IN_GAME_LEVL_UNLOCK", 35},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "BubblesLeftToActivate",
       "MORE_BUBBLES_IN_GAME_BUBBLES_LEFT_TO_ACTIVATE", 10},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "Quantity", "MORE_BUBBLES_IN_GAME_QUANTITY", 10},
  };
  auto& ints = GameConstants::ints;
  // Without its resource there is no such client.
  ints["USE_ZENDESK_CLIENT"] = 0;
  for (const auto& each : numbers)
    if (Resource resource = resources.FindResource(each.resource))
      ints[each.key] = resource->GetAttribute<int>(each.attribute, each.otherwise);

  // Here the fallback is the present value, so a partial resource changes just the scores it
  // names.
  if (Resource scores = resources.FindResource("SCORE_CALCULATION_ATTRIBUTES"))
    for (const char* key : {"BUBBLES_REMOVED_SCORE_MULTIPLIER", "ITEM_RESCUE_SCORE_MULTIPLIER",
                            "BUBBLES_REMAINING_SCORE_MULTIPLIER"})
      ints[key] = scores->GetAttribute<int>(key, ints[key]);
  // Flags live in the integer table as 0 or 1.
  if (Resource adBooster = resources.FindResource("AD_BOOSTER_REWARD_CONFIG"))
    ints["AD_BOOSTER_POPUP_INGAME"] = adBooster->GetAttribute<bool>("isEnabled", false);
  if (Resource adFree = resources.FindResource("AD_FREE_CONFIGURATION")) {
    ints["AD_FREE_IS_ENABLED"] = adFree->GetAttribute<bool>("isEnabled", false);
    const char* sku = "AD_FREE_LIFETIME_PURCHASE_SKU";
    // A resource that names no SKU clears the one held so far.
    GameConstants::strings[sku] = adFree->GetAttribute<std::string>(sku, "");
  }
}

void UpdateNotificationRules(const Resources& resources) {
  using Rules = NotificationRules;
  // Ties each attribute name to the member it sets. A new rule needs a row here to be
  // configurable.
  const std::pair<const char*, bool Rules::*> switches[] = {
      {"allow4hrRetention", &Rules::allow4hrRetention},
      {"allowHeartsRefilled", &Rules::allowHeartsRefilled},
      {"allowCoinsReady", &Rules::allowCoinsReady},
      {"allowCoinBagReady", &Rules::allowCoinBagReady},
      {"allowPassedFriend", &Rules::allowPassedFriend},
      {"allowSendHearts", &Rules::allowSendHearts},
      {"allowUnlockedWumple", &Rules::allowUnlockedWumple},
      {"allowHeartsRequested", &Rules::allowHeartsRequested},
      {"allowLteStarted", &Rules::allowLteStarted},
      {"allowNewFriendPlaying", &Rules::allowNewFriendPlaying},
  };
  Resource rules = resources.FindResource("NOTIFICATION_RULES");
  if (!rules) return;
  // Once the resource exists every listed rule is written, and one it leaves out counts as
  // allowed.
  for (auto [name, rule] : switches)
    GameConstants::NotificationRules.*rule = rules->GetAttribute<bool>(name, true);
}

// What these texts are when their resource is there, but doesn't name a value.
void UpdateUnnamedTexts(const Resources& resources) {
  const std::pair<const char*, const char*> texts[] = {{"GAMEPLAY_WUMPLE_SKIN", "_Default"},
                                                       {"CHOOSE_ONE_EVENT_ACTIVE", "False"},
                                                       {"FTUE_ABTEST_GROUP", "CONTROL"},
                                                       {"FTUE_DATA_GROUP", "CONTROL"},
                                                       {"THEME", "Theme"}};
  // Has to run after UpdateTable, which would keep the present value when the attribute is
  // missing; these fixed texts replace that.
  for (auto [key, otherwise] : texts)
    if (Resource resource = resources.FindResource(key))
      GameConstants::strings[key] = resource->GetAttribute<std::string>(key, otherwise);
}

// A price that is missing, zero or negative leaves the present sale price alone.
void UpdateSalePrice(const Resource& resource, const std::string& key) {
  if (int price = resource->GetAttribute<int>(key, 0); price > 0) GameConstants::ints[key] = price;
}

// Sale prices are attributes inside the resource of the regular price, where UpdateTable, which
// looks for a resource named like the key, doesn't find them.
void UpdateSalePrices(const Resources& resources) {
  const std::string secondChance = "SECOND_CHANCE_COST_";
  for (int attempt = 1;; ++attempt) {
    const std::string number = std::to_string(attempt);
    Resource resource = resources.FindResource(secondChance + number);
    // The attempts end at the first gap in the numbers. SECOND_CHANCE_COST_2 carries the attribute
    // SECOND_CHANCE_COST_SALE_2.
    if (!resource) break;
    UpdateSalePrice(resource, secondChance + "SALE_" + number);
  }
  for (const char* booster :
       {"AIMLINE", "MOREBUBBLES", "QUEUEEXTEND", "RAINBOWBUBBLE", "HORIZONTALZAP", "VERTICALZAP",
        "COLORCLEAR", "SUPERFILL", "SUPERFILLINLEVEL", "STARSHOWER", "MOREBUBBLESINGAME"}) {
    const std::string key = std::string("BOOSTERPRICE_") + booster;
    if (Resource resource = resources.FindResource(key)) UpdateSalePrice(resource, key + "_SALE");
  }
}

void UpdateCampaigns(const Resources& resources) {
  const Resource resource = resources.FindResource("Campaigns");
  if (!resource) return;
  // The exception ends up in TryStep, which logs it and lets the update go on.
  if (!VEZCampaignManager::Instance()) throw std::runtime_error("There is no campaign manager");
  VEZCampaignManager::Instance()->LoadCampaignsFromJson(
      resource->GetAttribute<std::string>("Campaigns", "Campaigns"));
}

// What goes wrong in another subsystem must not leave the constants unloaded.
void TryStep(const std::function<void()>& step) {
  // Covers only what derives from std::exception; the steps run outside TryStep let their
  // exceptions through, and then the constants stay unloaded.
  try {
    step();
  } catch (const std::exception& error) {
    GameConstants::LogError(std::string("OnVEZResourcesUpdated error: ") + error.what());
  }
}

}  // namespace

// Rebuilds everything from scratch, so it can run again whenever a newer configuration arrives.
void GameConstants::OnVEZResourcesUpdated() {
  Resources& resources = VEZManager::Instance().SDK.ResourceManager;
  Resources::Resources table = LocalResourceManager::LoadFromScriptableObject();
  // Comes after the local table, because a remote entry replaces the local one of the same name.
  RemoteConfigController::LoadAllVEZResources(table);
  resources.SetResourcesFromJSON(table);
  // The table is moved away here, so this must follow its last use above.
  if (auto* controller = RemoteConfigController::Instance()) controller->UserResources = std::move(table);

  // Without fresh defaults, an override from an earlier update would outlive its removal from the
  // configuration.
  LoadDefaults();
  // The generic pass goes first; the special steps after it refine or replace what it wrote.
  UpdateTable(resources, ints);
  UpdateTable(resources, strings);
  UpdateTable(resources, floats);
  UpdateGroup(resources, "LEVEL_DATA_GROUP", "LevelDataGroup");
  UpdateGroup(resources, "LEVEL_STRUCTURE_GROUP", "LevelStructureGroup");
  UpdateMaxLevels(resources);
  UpdateRenamed(resources);
  UpdateNotificationRules(resources);
  UpdateSalePrices(resources);
  UpdateStore(resources);
  UpdateUnnamedTexts(resources);
  TryStep([&] { UpdateCampaigns(resources); });
  TryStep(Advertising::OnVEZResourcesUpdated);

  // Set before the event, so that listeners can ask for constants without being logged as early.
  constantsLoaded = true;
  Dispatch(ConstantsLoadedEvent);
}

}  // namespace game
