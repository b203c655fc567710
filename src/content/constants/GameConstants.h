#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "content/constants/ConstantsRecords.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/tables/VEZResourceManager.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "foundation/collections/IntRange.h"

namespace engine {
class FormatValue;
}

namespace game {

// The numbers and texts that tune the game. They start with built-in values; each time the remote
// configuration has been fetched, what it says replaces them. Asking too early, or for what isn't there, is
// noted in the log.
class GameConstants : public engine::Component {
 public:
  using Keys = GameConstantsKeys;

  // How the windows of events are written.
  static constexpr std::string_view EVENT_DATE_FORMAT = "MM/dd/yyyy HH:mm:ss";

  // True from the first update on. The event comes with every one.
  static bool ConstantsLoaded();
  static inline engine::Event<> ConstantsLoadedEvent;
  // Raised by each update with the local resources: who has remote ones puts them in their place.
  static inline engine::Event<VEZResourceManager::Resources&> ResourcesLoading;
  // What the last update has read.
  static inline engine::PerRun<VEZResourceManager> Resources;

  // 0 or "-" for a key that isn't there.
  static int GetInt(const std::string& key);
  static float GetFloat(const std::string& key);
  static std::string GetString(const std::string& key);
  static std::optional<int> TryGetInt(const std::string& key);
  static std::optional<float> TryGetFloat(const std::string& key);
  static std::optional<std::string> TryGetString(const std::string& key);
  static std::optional<IntRange> TryGetIntRange(const std::string& key);

  // The last level that this version of the game can play.
  static int GetMaxLevel();

  // --- the store; products are named as the platform's store does ---

  static int GetCoinQuantityForIap(const std::string& productId);
  // Null for an unknown product.
  static const IapResource* GetInfoForIap(const std::string& productId,
                                          bool disableConstantsLoadedError = false);
  // An item of the layout for the village; null for an unknown product.
  static std::shared_ptr<StoreItemData> GetStoreItemDataInfo(const std::string& productId);
  // The bundle that a remote resource describes; one without an id when there is none.
  static std::shared_ptr<StoreItemData> GetStoreItemBundleId(const std::string& bundleId);
  // For how many days a purchase keeps interstitial ads away.
  static int GetInterstitialGracePeriod(const std::string& productId);

  // Makes the tables anew from the built-in values, the local resources and the remote configuration.
  static void OnVEZResourcesUpdated();
  // The start of a run, for a test.
  static void Reset();

  // Makes this the component that the constants speak as in the log, unless there is one.
  void Init();
  static const GameConstants* Source();
  static void LogError(const std::string& text);
  // Notes what a remote value replaces.
  static void LogUpdate(const std::string& key, const engine::FormatValue& local,
                        const engine::FormatValue& remote);

  static inline engine::OrderedMap<std::string, int> ints;
  static inline engine::OrderedMap<std::string, float> floats;
  static inline engine::OrderedMap<std::string, std::string> strings;
  static inline game::NotificationRules NotificationRules;
  static inline std::array<IapResource, 12> CoinpackInfos;
  static inline std::vector<std::shared_ptr<StoreItemData>> StoreItemDataInfos;
  static inline std::vector<game::RetryOfferConfig> RetryOfferConfig;
  // What the store shows in the village, and elsewhere.
  static inline ShortStoreLayout StoreItemLayout;
  static inline ShortStoreLayout StoreGameplayItemLayout;

  // By the game's version, or its first two numbers.
  static inline engine::OrderedMap<std::string, int> VersionedMaxLevelNumber;
  // In days, by product without the package; "DEFAULT" stands for all others.
  static inline engine::OrderedMap<std::string, int> iapAdGracePeriods;

 private:
  static void LoadDefaults();
  static void UpdateValues(const VEZResourceManager& resources);
  static void UpdateStore(const VEZResourceManager& resources);
};

}  // namespace game
