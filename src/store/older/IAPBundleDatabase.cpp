/*
 * Looks up the reward bundles of a cohort in a content table loaded from JSON. IAPBundleManager
 * owns the table: CreateInstance has to run first, since the static lookup goes through that
 * instance and takes the cohort from the game constants. An absent instance, an unloaded table and
 * an unknown id all come back as nullopt. The lookup doesn't test the minimum version; that is a
 * separate call for whoever uses the bundle.
 */
#include "store/older/IAPBundleDatabase.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/device/Version.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/CurrentBundleVersion.h"

namespace game {
namespace {

constexpr const char* kReporter = "IAPBundleDatabase";

// Falls back to 0.0.0 when the version text can't be parsed, which lies below any real minimum.
engine::Version AppVersion() {
  const std::string text = CurrentBundleVersion::Version();
  if (const auto version = engine::Version::Parse(text)) return *version;
  LogIt::Error(kReporter, text.empty()
                              ? "Unexpected appVersionString "
                              : "Unable to parse appVersionString " + text + ". Received no dotted version");
  return {0, 0, 0};
}

}  // namespace

ENGINE_COMPONENT(IAPBundleManager);

void IAPBundleData::Fields(engine::Fields& f) {
  f("bundleId", BundleId);
  f("minVersion", MinVersion);
  f("bundleReward", BundleReward);
}

void IAPBundleCohortDataPair::Fields(engine::Fields& f) {
  f("cohort", cohort);
  // The key in the data is "bundles", although the member is called iapbundles.
  f("bundles", iapbundles);
}

std::optional<IAPBundleData> IAPBundleDatabase::GetIapBundleDataById(const std::string& iapId,
                                                                     const std::string& cohortGroup) const {
  if (!Get()) return std::nullopt;
  for (const IAPBundleCohortDataPair& cohort : *Get())
    for (const IAPBundleData& bundle : cohort.iapbundles)
      if (cohort.cohort == cohortGroup && bundle.BundleId == iapId) return bundle;
  return std::nullopt;
}

// An empty minimum passes whatever the app version is. A minimum that can't be parsed refuses the
// bundle. With the fallback 0.0.0 from AppVersion, a bundle that asks for 1.2.0 is refused too.
bool IAPBundleDatabase::MeetsVersionRequirement(const IAPBundleData& bundle) {
  const engine::Version appVersion = AppVersion();
  if (bundle.MinVersion.empty()) return true;
  if (const auto least = engine::Version::Parse(bundle.MinVersion)) return appVersion >= *least;
  LogIt::Error(kReporter,
               "Unable to parse the minimum version " + bundle.MinVersion + " of " + bundle.BundleId);
  return false;
}

void IAPBundleManager::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<IAPBundleManager>("IAPBundleManager").database.Load(downloadManager);
}

std::optional<IAPBundleData> IAPBundleManager::GetIapBundleData(const std::string& iapId) {
  if (!Instance()) return std::nullopt;
  return Instance()->database.GetIapBundleDataById(
      iapId, GameConstants::GetString(GameConstantsKeys::IAPBundleDataGroup));
}

}  // namespace game
