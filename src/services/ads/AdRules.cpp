/*
 * Turns the remote resources into the plain rule structs that the rest of the ad code reads.
 * Several groups have numbered variants, which are tried in order until one is marked as in use;
 * the others are read from one fixed resource. AdRules::Read runs the groups one after another and
 * writes straight into the existing rules, so a second reading overwrites the first field by
 * field. RewardedAdRules::Allows then maps a placement to its switch.
 */
#include "services/ads/AdRules.h"

#include "content/tables/VEZResourceManager.h"
#include "engine/base/Log.h"

namespace game {
namespace {

// A resource that may be missing, and whose values must be what they are meant to be.
class Attributes {
 public:
  // The resource may turn out null; it is tested at each read, so callers needn't check for it.
  Attributes(const VEZResourceManager& resources, const std::string& id)
      : resource_(resources.GetResource(id)) {}

  int Int(const char* name, int otherwise = 0) const { return Get<int>(name, otherwise); }
  bool Switch(const char* name) const { return Get<bool>(name, false); }
  // A missing resource reads as 0 here, so it counts as not in use and the search moves on.
  bool IsInUse() const { return Int("resourceInUse") == 1; }
  // Some resources say it in words.
  std::string InUseText() const { return Get<std::string>("resourceInUse", "false"); }

 private:
  template <class T>
  T Get(const char* name, const T& otherwise) const {
    // Without the resource each value falls back to its default. The strict read is what can
    // throw, and nothing here catches it, so it ends AdRules::Read.
    return resource_ ? resource_->GetAttributeStrictly<T>(name, otherwise) : otherwise;
  }

  std::shared_ptr<const VEZResource> resource_;
};

// Interstitials have these conditions, too.
void ReadBanner(const Attributes& from, AdBannerRules& rules) {
  rules.enabled = from.Int("enabled") == 1;
  rules.minimumLevel = from.Int("minimumLevel");
  rules.minimumAgeInDays = from.Int("minimumAgeInDays");
  rules.iapGracePeriod = from.Int("iapGracePeriod");
}

void ReadInterstitials(const VEZResourceManager& resources, InterstitialRules& rules) {
  // The first resource in use wins and ends the search. If the second and third are both in use,
  // the third is never read.
  for (const char* id : {"IAD_RULES_CONDITIONS_1", "IAD_RULES_CONDITIONS_2", "IAD_RULES_CONDITIONS_3"}) {
    const Attributes from(resources, id);
    if (!from.IsInUse()) continue;
    // InterstitialRules derives from AdBannerRules, so this fills the inherited half: switch,
    // level, age and grace period.
    ReadBanner(from, rules);
    // A resource that names no cap gets 999 views a day, which in practice is none.
    rules.maxViewsPerDay = from.Int("maxViewsPerDay", 999);
    rules.playsPerView = from.Int("playsPerView", 3);
    rules.location = from.Int("location");
    return;
  }
}

// No mark of use is asked for here, so if the resource is missing, a new reading turns all these
// switches off.
void ReadSwitches(const Attributes& from, RewardedAdRules& rules) {
  rules.allowIngameBooster = from.Switch("allowIngameBooster");
  rules.allowOutOfHearts = from.Switch("allowOutOfHearts");
  rules.allowPrelevelBooster = from.Switch("allowPrelevelBooster");
  rules.allowSecondChance = from.Switch("allowSecondChance");
  rules.allowCollectionCoins = from.Switch("allowCollectionCoins");
  rules.allowEndLevelDoubleWumpleberry = from.Switch("allowEndLevelDoubleWumpleberry");
  rules.useInGameBanners = from.Switch("useInGameBanners");
  rules.allowChooseOneEvenContinue = from.Switch("chooseOneEventContinue");
}

// Serves the shared videos, through the base of RewardedAdRules, as well as the berries. A minimum
// level that isn't given becomes 10, while the other three values become 0.
void ReadDaily(const Attributes& from, DailyAdRules& rules) {
  rules.minHrsSinceInstallToView = from.Int("minHrsSinceInstallToView");
  rules.sharedViewsPerDay = from.Int("sharedMaxViewsPerDay");
  rules.sharedTimer = from.Int("sharedTimer");
  rules.minimumLevel = from.Int("minimumLevel", 10);
}

void ReadSharedConditions(const VEZResourceManager& resources, RewardedAdRules& rules) {
  for (const std::string suffix : {"", "_2", "_3", "_4"}) {
    const Attributes from(resources, "RAD_RULES_CONDITIONS" + suffix);
    if (!from.IsInUse()) continue;
    ReadDaily(from, rules);
    return engine::Log::Info("MINIMUM LEVEL RAD:" + std::to_string(rules.minimumLevel));
  }
}

void ReadCollection(const VEZResourceManager& resources, RewardedAdRules& rules) {
  for (const char* id : {"RAD_RULES_COLLECTION", "RAD_RULES_COLLECTION_2"}) {
    const Attributes from(resources, id);
    // This mark is compared as text, so a "1" doesn't count here, though it does for the berries.
    if (from.InUseText() != "true") continue;
    rules.collectionTimer = from.Int("cadence", 60);
    rules.collectionMaxViews = from.Int("maxViews");
    rules.collectionMinimumLevel = from.Int("minimumLevel");
    return;
  }
}

}  // namespace

// The order decides what survives an error. If a collection value throws, the interstitials,
// switches and shared conditions are already new, while the in-game, berry and banner rules keep
// their former values.
void AdRules::Read(const VEZResourceManager& resources) {
  ReadInterstitials(resources, interstitial);
  ReadSwitches({resources, "RAD_RULES_STATES"}, rewarded);
  ReadSharedConditions(resources, rewarded);
  ReadCollection(resources, rewarded);

  const Attributes inGame(resources, "RAD_RULES_INGAME");
  // These are set even when the resource is missing: one view in 60 minutes.
  rewarded.inGameBooterMaxViews = inGame.Int("maxViews", 1);
  rewarded.inGameTimer = inGame.Int("cadence", 60);

  const Attributes berries(resources, "RAD_RULES_BERRIES_1");
  // If neither spelling matches, the berry rules stay as they were.
  if (berries.InUseText() == "true" || berries.InUseText() == "1") ReadDaily(berries, wumpleberries);

  ReadBanner({resources, "BAD_RULES_CONDITIONS_2"}, banner);
}

bool RewardedAdRules::Allows(AdLocation placement) const {
  using enum AdLocation;
  switch (placement) {
    case OUTOFHEARTS:
      return allowOutOfHearts;
    case PRELEVELBOOSTER:
    // Both kinds of booster before a level hang on one switch.
    case PRERANDOMBOOSTER:
      return allowPrelevelBooster;
    case INGAMEBOOSTER:
      return allowIngameBooster;
    case SECONDCHANCE:
      return allowSecondChance;
    case COLLECTIONCOINS:
      return allowCollectionCoins;
    case POSTLEVELDOUBLEWUMPLEBERRY:
      return allowEndLevelDoubleWumpleberry;
    case FIZZOPRANKEVENT:
      return allowChooseOneEvenContinue;
    // Placements without a switch of their own, such as the banner and the interstitials, are no
    // reward videos and are refused.
    default:
      return false;
  }
}

}  // namespace game
