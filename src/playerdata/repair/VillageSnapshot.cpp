/*
 * Restores a village by adding to the record, not by replacing it. applyBackupData decides whether
 * to run; RebuildVillage then gathers ids from the seen inventory and the snapshot into the
 * unlocked list, makes storage entries for those not owned yet, and last gives what is stored a
 * location. The order matters, since the later steps work on what the earlier ones have added.
 */
#include "playerdata/repair/VillageSnapshot.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"

namespace game {
namespace {

using Placements = std::vector<NpcPlacematData>;

// Without a database the lookups go to an empty one, so callers need no null check.
const WumpleDatabase& Placeables() {
  static const WumpleDatabase none;
  const WumpleDatabase* database = WumpleDatabase::Instance();
  return database ? *database : none;
}

// A decoration gets a new unique id, while other kinds use their id for both.
NpcPlacematData InStorage(const std::string& id) {
  const bool isDecoration = Placeables().GetNpcType(id) == NpcType::DECORATION;
  return {isDecoration ? NpcPlacematData::NewUniqueId(id) : id, id, kInventoryLocation, {}, false};
}

// What is in storage, or nowhere, goes to its usual tile. A character has no location of its own and follows
// the decoration before it.
void PlaceWhatIsStored(Placements& placements) {
  // Carried from entry to entry, so the order of the list counts: a stored character after a
  // stored decoration bound for A goes to A, and one before the first such decoration goes to the
  // default.
  std::string location = kDefaultLocation;
  for (NpcPlacematData& entry : placements) {
    if (!entry.location.empty() && entry.location != kInventoryLocation && entry.location != "0") continue;
    if (const DecorationData* decoration = Placeables().TryGetDecorationData(entry.npcId)) {
      location = decoration->npcUnlockLocation.empty() ? kDefaultLocation : decoration->npcUnlockLocation;
      entry.tilePosition = decoration->defaultTilePosition;
    } else if (const WumpleData* character = Placeables().TryGetWumpleData(entry.npcId)) {
      entry.tilePosition = character->defaultTilePosition;
    }
    entry.location = location;
  }
}

void AddSnapshot(VuvavedPlayerData& record, const BackupData& backup) {
  record.highestLevelCompletedIndex = std::max(record.highestLevelCompletedIndex, backup.highLevelIndex);
  for (const std::string& id : backup.unlockedNpcs) AddOnce(record.unlockedNPCs, id);

  PlacematPlayerData& placemat = record.placematPositions;
  // The level and the unlocked ids are merged by now; only the placements are skipped.
  if (!placemat.npcs || backup.placematData.All().empty()) return;
  for (const NpcPlacematData& kept : backup.placematData.All()) {
    auto isSame = [&](const auto& entry) {
      return entry.uniqueNpcId == kept.uniqueNpcId && entry.npcId == kept.npcId;
    };
    if (kept.uniqueNpcId.empty() || kept.npcId.empty()) continue;
    // Where both ids match, the record's own entry wins over the snapshot's.
    if (std::none_of(placemat.npcs->begin(), placemat.npcs->end(), isSame)) placemat.npcs->push_back(kept);
  }
  placemat.TileSpacesHaveBeenAssigned |= backup.placematData.TileSpacesHaveBeenAssigned;
}

void RebuildVillage(VuvavedPlayerData& record) {
  for (const std::string& id : record.vuvavedSeenInventory) AddOnce(record.unlockedNPCs, id);
  if (record.backupData) AddSnapshot(record, *record.backupData);
  Placements& placements = record.placematPositions.Edit();
  std::erase_if(placements, [](const NpcPlacematData& entry) { return entry.npcId.empty(); });
  for (const std::string& id : record.unlockedNPCs)
    if (!id.empty() && !record.OwnsWumple(id)) placements.push_back(InStorage(id));
  PlaceWhatIsStored(placements);
}

}  // namespace

void applyBackupData(VuvavedPlayerData& record, bool force) {
  if (record.wasBackupDataApplied && !force) return;
  const bool rebuilds = record.backupData || force;
  if (rebuilds) RebuildVillage(record);
  // The marks tell support what was done to a record.
  AddOnce(record.swrveIds, rebuilds ? "editor:backupdatafixedold" : "editor:backupdatafixedNOT");
  if (force) AddOnce(record.swrveIds, "editor:backupdatafixedforced");
  // Set even when nothing was rebuilt, so while it stays set a later call needs `force` to do
  // anything.
  record.wasBackupDataApplied = true;
}

}  // namespace game
