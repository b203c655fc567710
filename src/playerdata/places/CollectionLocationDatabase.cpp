/*
 * Answers which locations the player has reached, which one is new, and which theme a location
 * belongs to. Most answers come from a walk through the two tables in their order, so that order
 * decides between rows that tie. Whether a location is unlocked is worked out from the highest
 * completed level each time, with one shared rule, and isn't stored here. Lookups hand out copies,
 * so callers hold no pointers into the tables.
 */
#include "playerdata/places/CollectionLocationDatabase.h"

#include <algorithm>

#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/QzScriptableObject.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// The first row with the id wins. The pointer leads into the vector, so it is good only while the
// vector stays unchanged.
template <class Row>
const Row* FindById(const std::vector<Row>& rows, const std::string& id) {
  for (const Row& row : rows)
    if (row.Id == id) return &row;
  return nullptr;
}

bool IsReached(const CollectionLocationData& location, int levelIndex) {
  // Indexes count from 0 and level numbers from 1, so after index 4, which is level 5, level 6 is
  // next: 4 + 2. The sum is made in 64 bits, so that the largest index can't overflow.
  return location.RequiredLevelNumber <= levelIndex + 2LL;
}

}  // namespace

ENGINE_DATA_ASSET(CollectionLocationDatabase);

// Each member is passed with its name as text, so renaming a member alone leaves that text as it
// was.
void LocationParallaxConfigData::Fields(engine::Fields& f) {
  f("AssetBundleVariant", AssetBundleVariant);
  f("PrefabResPath", PrefabResPath);
  f("MainTextureFilename", MainTextureFilename);
}

void CollectionLocationData::Fields(engine::Fields& f) {
  f("Id", Id);
  f("NameLocalizationId", NameLocalizationId);
  f("ParallaxConfigData", ParallaxConfigData);
  f("ThumbnailFilename", ThumbnailFilename);
  f("RequiredLevelNumber", RequiredLevelNumber);
  f("RewardedDecorationId", RewardedDecorationId);
  f("CinematicId", CinematicId);
}

void CollectionThemeData::Fields(engine::Fields& f) {
  f("Id", Id);
  f("NameLocalizationId", NameLocalizationId);
  f("locationIds", locationIds);
}

void CollectionLocationDatabase::Fields(engine::Fields& f) {
  f("m_locations", m_locations);
  f("m_themes", m_themes);
}

const CollectionLocationDatabase& CollectionLocationDatabase::Instance() {
  return *QzScriptableObject::Get<CollectionLocationDatabase>();
}

std::optional<CollectionLocationData> CollectionLocationDatabase::GetLocationData(
    const std::string& locationId) const {
  if (const auto* location = FindById(m_locations, locationId)) return *location;
  // An empty id gets words of its own, as the message would otherwise end without saying what was
  // sought.
  LogIt::Error(this, "Cannot find LocationData for " +
                         (locationId.empty() ? "a null or empty locationId" : "locationId " + locationId));
  return {};
}

bool CollectionLocationDatabase::IsUnlocked(const CollectionLocationData& location,
                                            const VuvavedPlayerData& pData) {
  return IsReached(location, pData.highestLevelCompletedIndex);
}

std::vector<std::string> CollectionLocationDatabase::GetAllUnlockedLocationIds(
    const VuvavedPlayerData& pData) const {
  // The record matters here only for its highest completed level.
  return GetUnlockedLocations(pData.highestLevelCompletedIndex);
}

std::vector<std::string> CollectionLocationDatabase::GetUnlockedLocations(
    int highestCompletedLevelIndex) const {
  std::vector<std::string> ids;
  for (const CollectionLocationData& location : m_locations)
    if (IsReached(location, highestCompletedLevelIndex)) AddOnce(ids, location.Id);
  return ids;
}

bool CollectionLocationDatabase::IsOneOfTheFirst(const std::string& locationId) {
  return locationId == kDefaultLocation || locationId == "gymLocation";
}

std::optional<CollectionLocationData> CollectionLocationDatabase::FindUnseenLocation(
    const VuvavedPlayerData& pData) const {
  // Starts at level 0 with an empty id. A location has to require more than that to take its
  // place.
  CollectionLocationData newest;
  // The ids come from this same table, so each lookup finds a row and can be dereferenced. On a
  // tie std::max keeps its first argument, so the earlier of two locations with the same level
  // stays.
  for (const std::string& id : GetAllUnlockedLocationIds(pData))
    newest = std::max(newest, *GetLocationData(id));
  // An empty id means that no location was picked, so there is nothing to show either.
  const bool isKnown =
      newest.Id.empty() || IsOneOfTheFirst(newest.Id) || Contains(pData.locationsSeenInventory, newest.Id);
  return isKnown ? std::nullopt : std::optional(newest);
}

std::optional<CollectionLocationData> CollectionLocationDatabase::TryGetLocationUnlockedAtLevelIndex(
    int levelIndex) const {
  // The level has to match exactly, where IsReached also takes lower ones: completing index 4
  // finds a location that requires level 6, but not one that requires 5. Of several with that
  // level, the first in the table is returned.
  for (const CollectionLocationData& location : m_locations)
    if (location.RequiredLevelNumber == levelIndex + 2LL) return location;
  return {};
}

CollectionLocationData CollectionLocationDatabase::GetLocationAtLevelIndex(int levelIndex) const {
  const CollectionLocationData* last = nullptr;
  // The table needn't be sorted. A row gives way only to one with a higher or equal level, so on a
  // tie the later one wins, unlike in FindUnseenLocation. With levels 1, 6 and 6, index 4 gives
  // the third row.
  for (const CollectionLocationData& location : m_locations)
    if (IsReached(location, levelIndex) && !(last && location < *last)) last = &location;
  return last ? *last : CollectionLocationData();
}

std::vector<std::string> CollectionLocationDatabase::GetThemes() const {
  std::vector<std::string> ids;
  for (const CollectionThemeData& theme : m_themes) ids.push_back(theme.Id);
  return ids;
}

std::optional<CollectionThemeData> CollectionLocationDatabase::GetThemeData(
    const std::string& themeId) const {
  if (const auto* theme = FindById(m_themes, themeId)) return *theme;
  LogIt::Error(this, "Cannot find ThemeData for " +
                         (themeId.empty() ? "a null or empty themeId" : "locationId " + themeId));
  return {};
}

std::vector<std::string> CollectionLocationDatabase::GetLocationInTheme(const std::string& themeId) const {
  // An unknown theme gives an empty list without an error in the log, unlike GetThemeData.
  const auto* theme = FindById(m_themes, themeId);
  return theme ? theme->locationIds : std::vector<std::string>();
}

std::vector<CollectionLocationData> CollectionLocationDatabase::GetLocationsDataInTheme(
    const std::string& themeId) const {
  std::vector<CollectionLocationData> locations;
  // The result has the length and order of the theme's ids, so positions in the two lists match.
  // Each id that the table lacks also leaves an error in the log.
  for (const std::string& id : GetLocationInTheme(themeId))
    locations.push_back(GetLocationData(id).value_or(CollectionLocationData()));
  return locations;
}

std::string CollectionLocationDatabase::GetThemeByLocationId(const std::string& locationId) const {
  // If several themes list the location, the first one counts.
  for (const CollectionThemeData& theme : m_themes)
    if (Contains(theme.locationIds, locationId)) return theme.Id;
  return {};
}

}  // namespace game
