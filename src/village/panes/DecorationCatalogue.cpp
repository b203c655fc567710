/*
 * Takes a snapshot of the decorations, grouped by home location, from the database and the
 * player's record. The constructor makes the rows through RowOf, which counts stored copies and
 * works out the price, and tallies the unseen ones by theme. The queries read only that snapshot
 * and the location's decoration set: GetDecorationsForLocationType picks the mandatory rows or the
 * others, and GetShownRows filters and sorts the result. Purchases or moves made later don't show
 * in the rows until a new catalogue is built.
 */
#include "village/panes/DecorationCatalogue.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "village/prices/NpcItemPriceABTesting.h"

namespace game {
namespace {

// Counts copies in the inventory location. An entry whose uniqueNpcId equals its npcId is left
// out, even if it lies there.
int CountStored(const std::string& decorationId, const VuvavedPlayerData& record) {
  return static_cast<int>(std::ranges::count_if(record.placematPositions.All(), [&](const auto& placed) {
    return placed.npcId == decorationId && placed.location == kInventoryLocation &&
           placed.uniqueNpcId != placed.npcId;
  }));
}

// The first copy costs the full price, taken from the price test if there is one with a value for
// this decoration, and otherwise from the decoration itself. Further copies cost a percentage that
// depends on how many were bought before.
int PriceOf(const DecorationData& decoration, const VuvavedPlayerData& record) {
  constexpr std::array kScales{GameConstantsKeys::DecorationPriceScalePercentage1,
                               GameConstantsKeys::DecorationPriceScalePercentage2,
                               GameConstantsKeys::DecorationPriceScalePercentage3};
  const NpcItemPriceABTesting* test = NpcItemPriceABTesting::Instance();
  const int price = test ? test->GetNpcPrice(decoration.id).value_or(decoration.price) : decoration.price;
  const int bought = DecorationCatalogue::GetPurchaseCountForDecoration(decoration.id, record);
  if (bought == 0) return price;
  // One bought picks the first scale, two the second, and three or more the third: for 5 the index
  // is min(5, 3) - 1 = 2. The return for 0 has to come before this, as 0 - 1 would wrap around in
  // the unsigned index.
  const int percentage = GameConstants::GetInt(kScales[std::min<std::size_t>(bought, kScales.size()) - 1]);
  // The cast drops the fraction: 150 percent of 25 is 37.5 and costs 37.
  return static_cast<int>(static_cast<float>(percentage) / 100 * static_cast<float>(price));
}

DecorationItemData RowOf(const DecorationData& decoration, bool isForSale, const VuvavedPlayerData& record) {
  const int stored = CountStored(decoration.id, record);
  // A stored copy keeps a decoration unlocked after it has gone off sale: with isForSale false and
  // 2 stored, it isn't buyable but is unlocked.
  const bool isBuyable = isForSale && decoration.isAvailable, isUnlocked = isBuyable || stored > 0;
  // A locked row is marked as seen, which keeps it out of the unseen tally; an unlocked one is
  // seen once its id is in decorationsSeenInventory.
  return {.decorationId = decoration.id,
          .isUnlocked = isUnlocked,
          .isStored = stored > 0,
          .quantityStored = stored,
          .decorationData = decoration,
          .isBuyable = isBuyable,
          .npcItemPrice = PriceOf(decoration, record),
          .isSeenByPlayer = !isUnlocked || Contains(record.decorationsSeenInventory, decoration.id),
          .unlockLevel = decoration.levelUnlock,
          .isMysteryItem = decoration.isMysteryItem,
          .isAvailable = decoration.isAvailable,
          .sortingIndex = decoration.sortingIndex,
          .defaultTilePosition = decoration.defaultTilePosition};
}

}  // namespace

DecorationCatalogue::DecorationCatalogue(const WumpleDatabase& wumpleDb, const VuvavedPlayerData& record) {
  const auto& locations = CollectionLocationDatabase::Instance();
  // The index operator creates an empty list for each location, so one without decorations is
  // found with no rows, while an unknown one isn't found at all.
  for (const CollectionLocationData& location : locations.GetAllLocations()) m_allDecorations[location.Id];
  const std::vector<std::string> forSale = wumpleDb.GetBuyableDecorationIds(
      locations.GetAllUnlockedLocationIds(record), record.highestLevelCompletedIndex + 2, false);

  for (const DecorationData& decoration : wumpleDb.GetAllDecorations()) {
    const std::string& home = decoration.npcUnlockLocation;
    // A decoration without a home goes to the default location. One whose home isn't listed is
    // skipped: it gets no row, Find doesn't know it, and it isn't counted as unseen.
    const auto rows = m_allDecorations.find(home.empty() ? kDefaultLocation : home);
    if (rows == m_allDecorations.end()) continue;
    rows->second.push_back(RowOf(decoration, Contains(forSale, decoration.id), record));
    if (!rows->second.back().isSeenByPlayer) ++m_unseenNpcCount[decoration.npcThemeType];
  }
}

const DecorationCatalogue::Rows* DecorationCatalogue::GetDecorationsForLocation(
    const std::string& locationId) const {
  const auto rows = m_allDecorations.find(locationId);
  return rows == m_allDecorations.end() ? nullptr : &rows->second;
}

// Goes through the rows of one location after another. The pointer leads into the catalogue's own
// rows, so it must not outlive the catalogue or be kept when that is replaced.
const DecorationItemData* DecorationCatalogue::Find(const std::string& decorationId) const {
  for (const auto& [location, rows] : m_allDecorations)
    for (const DecorationItemData& row : rows)
      if (row.decorationId == decorationId) return &row;
  return nullptr;
}

DecorationCatalogue::Rows DecorationCatalogue::GetDecorationsForLocationType(const std::string& locationId,
                                                                             bool mandatory) const {
  const Rows* all = GetDecorationsForLocation(locationId);
  Rows rows = all ? *all : Rows();
  if (const LocationDecorationSet* set = LocationManager::Instance()->GetLocationDecorationSet(locationId))
    std::erase_if(rows, [&](const DecorationItemData& row) {
      // Erases where membership and the flag differ, so one test serves both halves: with
      // `mandatory` true the listed rows stay, with false the others.
      return Contains(set->mandatoryDecorations, row.decorationId) != mandatory;
    });
  return rows;
}

DecorationCatalogue::Rows DecorationCatalogue::GetShownRows(const std::string& locationId,
                                                            bool mandatory) const {
  Rows rows = GetDecorationsForLocationType(locationId, mandatory);
  std::erase_if(rows, [&](const DecorationItemData& row) {
    const bool canBeHad = row.decorationData.isRainbowChestable || row.decorationData.isPurchaseable;
    // A stored copy keeps its row even if no more can be had, but being unavailable removes the
    // row whatever is stored.
    return !row.isAvailable || (row.quantityStored == 0 && !canBeHad);
  });
  // Stable, so rows of equal rank stay in the order in which the database gave them.
  std::ranges::stable_sort(rows, DecorationsSorter());
  return rows;
}

int DecorationCatalogue::GetUnseenNpcCountForTheme(const std::string& themeId) const {
  const auto count = m_unseenNpcCount.find(themeId);
  return count == m_unseenNpcCount.end() ? 0 : count->second;
}

int DecorationCatalogue::GetPurchaseCountForDecoration(const std::string& decorationId,
                                                       const VuvavedPlayerData& record) {
  // Stored and placed copies count alike, since the location isn't checked. Copies that came
  // without a purchase don't count, and so don't affect the price of the next one.
  return static_cast<int>(std::ranges::count_if(record.placematPositions.All(), [&](const auto& placed) {
    return placed.npcId == decorationId && placed.wasPurchased;
  }));
}

bool DecorationsSorter::operator()(const DecorationItemData& x, const DecorationItemData& y) const {
  const auto rank = [](const DecorationItemData& row) {
    // Tuples compare from the left and false comes before true, hence the negations. Locked rows
    // all get 0 in place of their sorting index, so among those with the same unlock level the
    // index has no say.
    return std::tuple(!row.isAvailable, !row.isStored, !row.isUnlocked, row.unlockLevel,
                      row.isUnlocked ? row.sortingIndex : 0);
  };
  return rank(x) < rank(y);
}

}  // namespace game
