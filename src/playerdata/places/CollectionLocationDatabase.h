#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/records/NpcPlacematData.h"
#include "engine/resources/Asset.h"

namespace game {

struct VuvavedPlayerData;

enum class ParallaxAssetsBundleVariant {
  common,
  village,
  jungle,
  theater,
  beach,
  desert,
  ice,
  space,
  forest
};
ENGINE_ENUM(ParallaxAssetsBundleVariant, common, village, jungle, theater, beach, desert, ice, space, forest)

// The background of a location.
struct LocationParallaxConfigData {
  ParallaxAssetsBundleVariant AssetBundleVariant = ParallaxAssetsBundleVariant::common;
  std::string PrefabResPath;
  std::string MainTextureFilename;

  void Fields(engine::Fields& f);
};

struct CollectionLocationData {
  std::string Id;
  std::string NameLocalizationId;
  LocationParallaxConfigData ParallaxConfigData;
  std::string ThumbnailFilename;
  int RequiredLevelNumber = 0;
  std::string RewardedDecorationId;
  std::string CinematicId;  // Plays when the location is first reached.

  void Fields(engine::Fields& f);
  bool operator<(const CollectionLocationData& other) const {
    return RequiredLevelNumber < other.RequiredLevelNumber;
  }
};

struct CollectionThemeData {
  std::string Id;
  std::string NameLocalizationId;
  std::vector<std::string> locationIds;

  void Fields(engine::Fields& f);
};

// The locations of the village and the themes that group them. A location is unlocked as soon as its level is
// the next to play.
class CollectionLocationDatabase : public engine::DataAsset {
 public:
  static constexpr const char* INVENTORYLOCATION = kInventoryLocation;
  static constexpr const char* DEFAULTLOCATION = kDefaultLocation;

  static const CollectionLocationDatabase& Instance();

  // Nothing, and an error in the log, for an unknown id.
  std::optional<CollectionLocationData> GetLocationData(const std::string& locationId) const;
  const std::vector<CollectionLocationData>& GetAllLocations() const { return m_locations; }
  static bool IsUnlocked(const CollectionLocationData& location, const VuvavedPlayerData& pData);
  std::vector<std::string> GetAllUnlockedLocationIds(const VuvavedPlayerData& pData) const;
  // In the table's order, each once.
  std::vector<std::string> GetUnlockedLocations(int highestCompletedLevelIndex) const;
  // The tutorials introduce these two.
  static bool IsOneOfTheFirst(const std::string& locationId);
  // The newest that is unlocked and no tutorial introduces, until the player has seen it.
  std::optional<CollectionLocationData> FindUnseenLocation(const VuvavedPlayerData& pData) const;
  // The one that completing this very level unlocks.
  std::optional<CollectionLocationData> TryGetLocationUnlockedAtLevelIndex(int levelIndex) const;
  // The last one that is unlocked by then; an empty record when none is.
  CollectionLocationData GetLocationAtLevelIndex(int levelIndex) const;

  std::vector<std::string> GetThemes() const;
  std::optional<CollectionThemeData> GetThemeData(const std::string& themeId) const;
  std::vector<std::string> GetLocationInTheme(const std::string& themeId) const;
  // With an empty record for an id that the table lacks.
  std::vector<CollectionLocationData> GetLocationsDataInTheme(const std::string& themeId) const;
  // Empty for a location in no theme.
  std::string GetThemeByLocationId(const std::string& locationId) const;

  void Fields(engine::Fields& f) override;

  std::vector<CollectionLocationData> m_locations;
  std::vector<CollectionThemeData> m_themes;
};

}  // namespace game
