/*
 * Repairs and joins what a record says about its village: which characters and decorations are
 * unlocked, and where each one stands. Two sides are joined entry by entry under a normalised key,
 * and one side's arrangement can then be laid over the result. Other functions keep the list of
 * unlocked ids and the list of placements in step, limit how much stands in one location, and
 * rebuild a village from its snapshot. The storage location serves as the fallback throughout:
 * what has no valid place is kept there, not dropped.
 */
#include "playerdata/saving/RecordRepair.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "content/placeables/CollectionLocationDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/RecordClock.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using Ids = VuvavedPlayerData::Ids;
using Placements = std::vector<NpcPlacematData>;

constexpr int kMostAtOneLocation = 60;
constexpr std::string_view kFirstHouse = "WumpleHouse";

// While there is no database an empty one answers, so callers need no null check.
const WumpleDatabase& Placeables() {
  static const WumpleDatabase none;
  const WumpleDatabase* database = WumpleDatabase::Instance();
  return database ? *database : none;
}

bool IsDecoration(const std::string& id) {
  return Placeables().GetNpcType(id) == NpcType::DECORATION;
}

// A decoration gets a new id of its own, so that two of a kind stay apart. Anything else goes by
// its npcId.
NpcPlacematData InStorage(const std::string& id) {
  return {IsDecoration(id) ? NpcPlacematData::NewUniqueId(id) : id, id, kInventoryLocation, {}, false};
}

bool HasUniqueDecorations(const Placements& placements) {
  return std::any_of(placements.begin(), placements.end(), [](const NpcPlacematData& entry) {
    return !entry.uniqueNpcId.empty() && entry.uniqueNpcId != entry.npcId && IsDecoration(entry.npcId);
  });
}

// Brings an entry into today's form and answers the key by which it is matched with the other side's; an
// empty one for an entry that is to go.
std::string Normalise(NpcPlacematData& entry, const Ids& unlockedLocations, bool hasUniqueDecorations) {
  // Comes first, since the test for the house and the key below both read this id.
  if (entry.uniqueNpcId.empty()) entry.uniqueNpcId = entry.npcId;
  // The house that every new game has is the same house on all devices.
  if (entry.uniqueNpcId == kFirstHouse) entry.uniqueNpcId = NpcPlacematData::FirstUniqueId(entry.npcId);
  if (entry.location.empty()) entry.location = kDefaultLocation;
  // Has to precede the test for storage below: an old decoration in a location that isn't unlocked
  // goes to storage and so keeps its plain id.
  if (!Contains(unlockedLocations, entry.location)) entry.location = kInventoryLocation;

  std::string key = entry.uniqueNpcId;
  if (key.find("GoldBox") != std::string::npos) return {};
  if (key != entry.npcId || entry.location == kInventoryLocation || !IsDecoration(key)) return key;
  // From before decorations had ids of their own. Where some have one, this one was given its own already.
  if (hasUniqueDecorations) return {};
  // The key was taken before and still holds the old id. So if both sides have the same old
  // decoration, each gives it a different new id here, yet they match and one entry remains.
  entry.uniqueNpcId = NpcPlacematData::NewUniqueId(key);
  return key;
}

// What is in storage, or nowhere, goes to its usual tile. A character has no location of its own and follows
// the decoration before it.
void PlaceWhatIsStored(Placements& placements) {
  std::string location = kDefaultLocation;
  for (NpcPlacematData& entry : placements) {
    // Entries that already stand somewhere are skipped and don't change `location`. After a stored
    // decoration that belongs to "Beach" and then one that is already placed, a stored character
    // still goes to "Beach".
    if (!entry.location.empty() && entry.location != kInventoryLocation && entry.location != "0") continue;
    if (const DecorationData* decoration = Placeables().TryGetDecorationData(entry.npcId)) {
      location = decoration->npcUnlockLocation.empty() ? kDefaultLocation : decoration->npcUnlockLocation;
      entry.tilePosition = decoration->defaultTilePosition;
    } else if (const WumpleData* character = Placeables().TryGetWumpleData(entry.npcId)) {
      entry.tilePosition = character->defaultTilePosition;
    }
    // An id that neither table knows gets here too: it takes the location and keeps its tile.
    entry.location = location;
  }
}

// Only adds: the higher level counts, and where the record has an entry with the same two ids, its
// own position stays.
void AddSnapshot(VuvavedPlayerData& record, const BackupData& backup) {
  record.highestLevelCompletedIndex = std::max(record.highestLevelCompletedIndex, backup.highLevelIndex);
  for (const std::string& id : backup.unlockedNpcs) AddOnce(record.unlockedNPCs, id);

  PlacematPlayerData& placemat = record.placematPositions;
  // Leaves the flag for assigned tiles as it was, too.
  if (!placemat.npcs || backup.placematData.All().empty()) return;
  for (const NpcPlacematData& kept : backup.placematData.All()) {
    auto isSame = [&](const auto& entry) {
      return entry.uniqueNpcId == kept.uniqueNpcId && entry.npcId == kept.npcId;
    };
    if (kept.uniqueNpcId.empty() || kept.npcId.empty()) continue;
    if (std::none_of(placemat.npcs->begin(), placemat.npcs->end(), isSame)) placemat.npcs->push_back(kept);
  }
  placemat.TileSpacesHaveBeenAssigned |= backup.placematData.TileSpacesHaveBeenAssigned;
}

// The order matters. Seen things and the snapshot first complete the unlocked ids, then whatever
// is unlocked but has no entry gets one in storage, and only then is everything in storage put
// out.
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

PlacematPlayerData MergePlacematPositions(const PlacematPlayerData& local, const PlacematPlayerData& remote,
                                          const Ids& unlockedLocations) {
  // Asked of both sides before either is normalised, because the answer decides whether old
  // entries are dropped on both.
  const bool hasUniqueDecorations = HasUniqueDecorations(local.All()) || HasUniqueDecorations(remote.All());
  PlacematPlayerData merged;
  merged.TileSpacesHaveBeenAssigned = local.TileSpacesHaveBeenAssigned || remote.TileSpacesHaveBeenAssigned;
  Placements& placements = merged.Edit();
  // From the key to an index in `placements`. A pointer would not outlast the growth of that
  // vector.
  std::unordered_map<std::string, std::size_t> places;
  auto take = [&](const PlacematPlayerData& side, bool replaces) {
    // A copy, since Normalise changes the entry and it may be moved from, while the side must stay
    // as it is.
    for (NpcPlacematData entry : side.All()) {
      std::string key = Normalise(entry, unlockedLocations, hasUniqueDecorations);
      if (key.empty()) continue;
      const auto [place, isNew] = places.try_emplace(std::move(key), placements.size());
      if (isNew) {
        placements.push_back(std::move(entry));
        continue;
      }
      // The bonus for building it is paid once. Whoever has put it up knows better than who has yet to.
      NpcPlacematData& known = placements[place->second];
      // Read before the move below, and kept whichever entry wins.
      const bool wasRefunded = known.wasRefunded || entry.wasRefunded;
      const bool isUpOnOne = known.WaitsToBePutUp() != entry.WaitsToBePutUp();
      // If just one of the two is up, that one is kept, from whichever side. Otherwise `replaces`
      // decides: with 12 local entries and 15 remote ones the remote entry wins, with 12 each the
      // local one stays.
      if (isUpOnOne ? known.WaitsToBePutUp() : replaces) known = std::move(entry);
      known.wasRefunded = wasRefunded;
    }
  };
  take(local, false);
  // The side that has more is taken to be the newer, and says where things stand.
  take(remote, remote.All().size() > local.All().size());
  return merged;
}

// Only moves what `merged` already has, and neither adds nor removes anything. The map points into
// the entries of `side`, so they must not change meanwhile.
void ArrangeAs(const VuvavedPlayerData& side, VuvavedPlayerData& merged) {
  std::unordered_map<std::string_view, const NpcPlacematData*> places;
  for (const NpcPlacematData& thing : side.placematPositions.All()) places[thing.uniqueNpcId] = &thing;
  for (NpcPlacematData& thing : merged.placematPositions.Edit()) {
    const auto place = places.find(thing.uniqueNpcId);
    // One that the device has yet to put up may stand on the other.
    if (place == places.end() || place->second->WaitsToBePutUp()) continue;
    // Characters walk about there.
    if (thing.IsCharacter() && thing.location == place->second->location) continue;
    thing.location = place->second->location;
    thing.tilePosition = place->second->tilePosition;
  }
}

// Counts in list order, so with 61 things in one unlocked location the last of them goes to
// storage. Entries in other locations are neither counted nor moved.
void CorrectPlacematData(PlacematPlayerData& placemat, const Ids& unlockedLocations) {
  if (!placemat.npcs) return;
  std::unordered_map<std::string, int> counts;
  for (NpcPlacematData& entry : *placemat.npcs)
    if (Contains(unlockedLocations, entry.location) && ++counts[entry.location] > kMostAtOneLocation)
      entry.location = kInventoryLocation;
}

// The answer is dropped. The call is made for what the first use sets up, such as the static in
// Placeables.
void PrepareRepairs() {
  Placeables().GetNpcType({});
}

void CorrectPlayerData(VuvavedPlayerData& record) {
  record.CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
  record.CorrectRewardedDecorationLocation();
  FixUnlockedNpcData(record);
  PutDatesRight(record);
}

// Works both ways. With A and B placed and B and C unlocked, A becomes unlocked, and C gets an
// entry in storage if it has character data. A record without placements is left alone.
void FixUnlockedNpcData(VuvavedPlayerData& record) {
  if (record.placematPositions.All().empty()) return;
  Placements& placements = record.placematPositions.Edit();
  std::unordered_set<std::string> placed;
  for (const NpcPlacematData& entry : placements)
    if (!entry.npcId.empty() && placed.insert(entry.npcId).second) AddOnce(record.unlockedNPCs, entry.npcId);
  // The insert also keeps an id that is listed twice from getting two entries.
  for (const std::string& id : record.unlockedNPCs)
    if (Placeables().HasWumpleData(id) && placed.insert(id).second) placements.push_back(InStorage(id));
}

// `force` overrides the mark of an earlier run and rebuilds even without a snapshot. With neither,
// the record is only marked, and later calls without `force` return at once.
void applyBackupData(VuvavedPlayerData& record, bool force) {
  if (record.wasBackupDataApplied && !force) return;
  const bool rebuilds = record.backupData || force;
  if (rebuilds) RebuildVillage(record);
  // The marks tell support what was done to a record.
  AddOnce(record.swrveIds, rebuilds ? "editor:backupdatafixedold" : "editor:backupdatafixedNOT");
  if (force) AddOnce(record.swrveIds, "editor:backupdatafixedforced");
  record.wasBackupDataApplied = true;
}

void ApplyBackupDataIfNeeded(VuvavedPlayerData& merged) {
  if (merged.wasBackupDataApplied) return;
  applyBackupData(merged, false);
  // The record in play is replaced as a whole, or it would go on without what was just rebuilt.
  // There may be none.
  if (VuvavedPlayerData* inPlay = VuvavedSaveService::Record()) *inPlay = merged;
}

}  // namespace game
