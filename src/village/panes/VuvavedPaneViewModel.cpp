/*
 * Turns the character database, the player's record and the next mission's reward into the cards
 * that the pane shows. The constructor sets the database and then runs RebuildList, which sorts
 * the characters, drops those not to be shown and makes each card with ItemOf. The same pass
 * changes the record: it adds owned ids that unlockedNPCs lacks, replaces the seen list and saves.
 */
#include "village/panes/VuvavedPaneViewModel.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "engine/graphs/StateGraph.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"

namespace game {
namespace {

// A locked character counts as seen, so that only an owned one can be reported as new. The seen
// list must still be the one from the last rebuild when this runs.
VuvavedItemData ItemOf(const WumpleData& character, const VuvavedPlayerData& record) {
  const bool isOwned = Contains(record.unlockedNPCs, character.id);
  const bool isStored = std::ranges::any_of(record.placematPositions.All(), [&](const auto& placed) {
    return placed.npcId == character.id && placed.location == kInventoryLocation;
  });
  return {.wumpleId = character.id,
          .isUnlocked = isOwned,
          .isStored = isStored,
          .wumpleData = character,
          .isSeenByPlayer = !isOwned || Contains(record.vuvavedSeenInventory, character.id)};
}

}  // namespace

VuvavedPaneViewModel::VuvavedPaneViewModel(const WumpleDatabase* wumpleDb, bool shouldBadge,
                                           engine::StateGraph* collectionFsm, PlaceAction npcPlaceAction)
    : collectionFsm_(collectionFsm), m_shouldBadge(shouldBadge), NpcPlaceAction(std::move(npcPlaceAction)) {
  // This has to come before RebuildList, which dereferences the database pointer.
  SetWumpleDb(wumpleDb);
  RebuildList();
}

engine::StateGraph* VuvavedPaneViewModel::CollectionFSM() const {
  return collectionFsm_.Get();
}

void VuvavedPaneViewModel::PlaceWumple(engine::Vec3 position, const std::string& npcId) {
  // A copy: placing may close the pane, and end this view-model.
  if (const PlaceAction place = NpcPlaceAction) place(position, npcId);
}

void VuvavedPaneViewModel::RebuildList() {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  std::vector<WumpleData> characters = m_wumpleDb->GetAllVuvaved();
  // Highest level first, and the database's order among equals. The order also decides which
  // characters get the limited places for sale.
  std::ranges::stable_sort(characters, std::greater(), &WumpleData::levelToUnlock);

  const std::optional<int> mission = MissionService::GetNextMissionLevelIndex();
  const std::string captive = mission ? MissionService::GetNpcRewardForMission(*mission) : "";
  m_vuvavedList.clear();
  std::vector<std::string> owned;
  int forSale = 0;
  for (const WumpleData& character : characters) {
    // A new record places Zinnet without listing her, and a locked card couldn't bring her out of storage.
    if (record.OwnsWumple(character.id)) AddOnce(record.unlockedNPCs, character.id);
    VuvavedItemData item = ItemOf(character, record);
    if (item.isUnlocked) {
      AddOnce(owned, character.id);
      // With several new ones the last in the order wins, which is the one with the lowest level.
      // Without a new one the former id stays until ClearRecent.
      if (!item.isSeenByPlayer) m_recentlyUnlockedWumpleId = character.id;
    } else if (record.highestLevelCompletedIndex + 2 < character.levelToUnlock || character.id == captive ||
               (character.price > 0 && ++forSale > maxPurchasableVuvaved)) {
      // With highestLevelCompletedIndex at 5, level 7 is still listed and level 8 isn't. The count
      // for sale is raised last in the condition, so characters dropped for their level or as the
      // captive use up none of the three places, nor do those with a price of 0.
      continue;
    }
    m_vuvavedList.push_back(std::move(item));
  }
  // Replaced only after the loop, because ItemOf compares with the old list; earlier, each owned
  // character would already count as seen.
  record.vuvavedSeenInventory = std::move(owned);
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
