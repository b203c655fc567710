// What a player's record knows of the village: who and what is owned, and the locations' coin cycles.

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/data/Crypto.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

template <class Test>
bool IsAnyPlaced(const VuvavedPlayerData& record, Test test) {
  const auto& placements = record.placematPositions.All();
  return std::any_of(placements.begin(), placements.end(), test);
}

bool IsIdTaken(const VuvavedPlayerData& record, const std::string& uniqueId) {
  return IsAnyPlaced(record, [&](const auto& placed) { return placed.uniqueNpcId == uniqueId; });
}

// Zero without a manager or without a configuration for the location.
int MaxExtraVuvaved(const std::string& locationId) {
  const LocationManager* locations = LocationManager::Instance();
  const LocationRewardConfig* rewards = locations ? locations->GetLocationRewardConfig(locationId) : nullptr;
  return rewards ? rewards->maxExtraVuvaved : 0;
}

}  // namespace

VuvavedPlayerData::Ids VuvavedPlayerData::GetOwnedNpcs() const {
  Ids owned;
  // Several copies of a decoration give one entry, in the order of the first placements.
  for (const NpcPlacematData& placement : placematPositions.All()) AddOnce(owned, placement.npcId);
  return owned;
}

bool VuvavedPlayerData::OwnsWumple(const std::string& wumpleId) const {
  return !wumpleId.empty() &&
         IsAnyPlaced(*this, [&](const auto& placed) { return placed.npcId == wumpleId; });
}

// The same on all devices that are given it once.
std::string VuvavedPlayerData::IdOfCopy(const std::string& npcId) const {
  // Outside of a gift that is given once, the copy gets a fresh id.
  if (givenOnce_.empty()) return NpcPlacematData::NewUniqueId(npcId);
  std::string id, gift = givenOnce_;
  // The id is the npcId with the first ten hex digits of the gift's hash. If the gift brings a
  // second copy, the first id is taken, so the text gets a "+" and is hashed again, until an id is
  // free. Devices that hold the same things thus arrive at the same ids in the same order.
  do {
    id = npcId + engine::ToHex(engine::Sha256(gift)).substr(0, 10);
    gift += "+";
  } while (IsIdTaken(*this, id));
  return id;
}

void VuvavedPlayerData::AddNpcToInventory(const std::string& npcId, const WumpleDatabase& npcDatabase,
                                          bool wasPurchased, const std::string& locationId, int2 position,
                                          bool useUniqueId) {
  // An id that the database doesn't know is passed over silently.
  if (!npcDatabase.TryGetBasePlaceableData(npcId)) return;
  NpcPlacematData placement(npcId, npcId, locationId, position, wasPurchased);
  // A character keeps the npcId as its unique id, by which PlaceOf knows that it can walk, and is
  // owned once. Anything else gets an id for the copy, and isn't added if that is taken.
  if (npcDatabase.HasWumpleData(npcId)) {
    if (OwnsWumple(npcId)) return;
  } else {
    placement.uniqueNpcId = useUniqueId ? IdOfCopy(npcId) : NpcPlacematData::FirstUniqueId(npcId);
    if (IsIdTaken(*this, placement.uniqueNpcId)) return;
  }
  // All refusals come before this, so that neither list changes when nothing is added.
  AddOnce(unlockedNPCs, npcId);
  placematPositions.Edit().push_back(std::move(placement));
}

VuvavedPlayerData::Ids VuvavedPlayerData::GetNPCInLocation(const std::string& collectionId, NpcType npcType,
                                                           bool allowDuplicates) const {
  const WumpleDatabase* database = WumpleDatabase::Instance();
  // Types are known only to the database, so without it nothing is found.
  if (!database) return {};
  Ids found;
  for (const NpcPlacematData& placed : placematPositions.All()) {
    if (placed.npcId.empty() || placed.location != collectionId) continue;
    if (database->GetNpcType(placed.npcId) == npcType && (allowDuplicates || !Contains(found, placed.npcId)))
      found.push_back(placed.npcId);
  }
  return found;
}

bool VuvavedPlayerData::IsDecorationBuiltOnLocation(const std::string& decorationId) const {
  const WumpleDatabase* database = WumpleDatabase::Instance();
  const DecorationData* decoration = database ? database->TryGetDecorationData(decorationId) : nullptr;
  // Counts only where the decoration belongs, at its npcUnlockLocation; a copy in storage or
  // elsewhere doesn't.
  return decoration && IsAnyPlaced(*this, [&](const auto& placed) {
           return placed.npcId == decorationId && placed.location == decoration->npcUnlockLocation;
         });
}

void VuvavedPlayerData::AddPlayerLocation(const std::string& locationId) {
  if (!GetPlayerLocation(locationId)) playerLocations.push_back({.locationId = locationId});
}

PlayerRequestLocationData* VuvavedPlayerData::GetPlayerLocation(const std::string& locationId) {
  // Searched from the back, so of several entries for a location the last one counts. The pointer
  // leads into the list and is good only until entries are added or removed.
  for (auto entry = playerLocations.rbegin(); entry != playerLocations.rend(); ++entry)
    if (entry->locationId == locationId) return &*entry;
  return nullptr;
}

void VuvavedPlayerData::SetCoinsCollectedPlayerLocation(const std::string& locationId, bool mainWumple) {
  PlayerRequestLocationData* cycle = GetPlayerLocation(locationId);
  if (!cycle) return;
  // The first coins collected begin the cycle, and later ones leave its date alone. It is the
  // local midnight before: who collects at 18:00 has a cycle from 0:00 of that day.
  if (cycle->lastTimeRequested == -1)
    cycle->lastTimeRequested = ServerTime::Now().ToLocal().Midnight().Ticks();
  if (mainWumple)
    cycle->mainWumpleCollected = true;
  else
    ++cycle->extraWumpleCollected;
}

void VuvavedPlayerData::RefreshPlayerLocation(const std::string& locationId) {
  PlayerRequestLocationData* cycle = GetPlayerLocation(locationId);
  if (!cycle) return;
  // Without the main character, who is counted apart.
  const int extras = static_cast<int>(GetNPCInLocation(locationId, NpcType::WUMPLE, false).size()) - 1;
  // Extras that the location lacks count as collected. With at most 3 and 2 present the count
  // begins at 1, and the two bring it to 3. More extras than the maximum give 0, not a negative
  // count.
  cycle->extraWumpleCollected = std::max(MaxExtraVuvaved(locationId) - extras, 0);
}

void VuvavedPlayerData::CompletePlayerLocationRequest(const std::string& locationId) {
  RefreshPlayerLocation(locationId);
  if (PlayerRequestLocationData* cycle = GetPlayerLocation(locationId)) cycle->isRequested = true;
}

engine::TimeSpan VuvavedPlayerData::TimeUntilRipe() const {
  const int minutes = GameConstants::GetInt(GameConstantsKeys::WumpleBerriesRefreshDurationInMinutes);
  // Zero or less once the berries are ripe: collected at 10:00 with 60 minutes to wait, it is 15
  // minutes at 10:45 and minus 10 at 11:10.
  return wumpleBerriesLastCollectedTime + engine::TimeSpan::FromMinutes(minutes) - ServerTime::Now();
}

void VuvavedPlayerData::ResetPlayerLocationRequest(const std::string& locationId) {
  PlayerRequestLocationData* cycle = GetPlayerLocation(locationId);
  if (!cycle) return;
  // Back to -1, so that the next coins collected begin a new cycle. isRequested stays, for a
  // completed request isn't undone by it, and the refresh sets the count of extras anew from who
  // lives there now.
  cycle->lastTimeRequested = -1;
  cycle->mainWumpleCollected = false;
  RefreshPlayerLocation(locationId);
}

}  // namespace game
