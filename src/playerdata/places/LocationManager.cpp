/*
 * Looks up what a location asks for and pays, and brings the player's record in line with it at
 * the start. CreateInstance makes the component from its template, and Init loads the table before
 * it goes through the unlocked locations, because judging a harvest needs the rewards. The getters
 * share one row lookup and give null when the table, the row or the part is absent. The static
 * methods turn that into empty lists, so they can be called before there is an instance.
 */
#include "playerdata/places/LocationManager.h"

#include <algorithm>

#include "content/placeables/PlaceableData.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_COMPONENT(LocationManager);

namespace {

// Takes the part as a pointer to member, so one function serves each optional part of a row. The
// result points into the row itself and not to a copy.
template <class Part>
const Part* PartOf(const LocationConfigData* row, std::optional<Part> LocationConfigData::*part) {
  return row && row->*part ? &*(row->*part) : nullptr;
}

}  // namespace

void LocationManager::CreateInstance(VuvavedSaveService& saveService, DownloadManager* downloadManager) {
  auto& manager =
      *engine::Instantiate(engine::Load<engine::Template>("LocationManager")).Get<LocationManager>();
  // An object that doesn't become the instance is left without a table and doesn't touch the
  // record.
  if (manager.BecomeInstance()) manager.Init(saveService, downloadManager);
}

void LocationManager::Init(VuvavedSaveService& saveService, DownloadManager* downloadManager) {
  locationConfig.Load(downloadManager);
  VuvavedPlayerData& record = saveService.playerData;
  for (const std::string& id : CollectionLocationDatabase::Instance().GetAllUnlockedLocationIds(record)) {
    // Has to come first: the next line dereferences the record's entry for this location.
    record.AddPlayerLocation(id);
    if (HasEnded(*record.GetPlayerLocation(id))) record.ResetPlayerLocationRequest(id);
  }
}

const LocationConfigData* LocationManager::GetLocationConfigData(const std::string& locationId) const {
  if (!locationConfig) return nullptr;
  // The first row with the id wins.
  const auto row = std::ranges::find(*locationConfig.Get(), locationId, &LocationConfigData::locationId);
  return row == locationConfig->end() ? nullptr : &*row;
}

const LocationWumpleData* LocationManager::GetLocationKeyWumple(const std::string& locationId) const {
  return PartOf(GetLocationConfigData(locationId), &LocationConfigData::keyWumple);
}

const LocationDecorationSet* LocationManager::GetLocationDecorationSet(const std::string& locationId) const {
  return PartOf(GetLocationConfigData(locationId), &LocationConfigData::decorationSet);
}

const LocationRewardConfig* LocationManager::GetLocationRewardConfig(const std::string& locationId) const {
  return PartOf(GetLocationConfigData(locationId), &LocationConfigData::rewardConfig);
}

bool LocationManager::HasEnded(const PlayerRequestLocationData& harvest) const {
  const LocationRewardConfig* rewards = GetLocationRewardConfig(harvest.locationId);
  // A time of -1 means that no harvest has begun. Without rewards there is no cooldown to measure,
  // so such a harvest doesn't count as ended and Init leaves it alone.
  if (!rewards || harvest.lastTimeRequested == -1) return false;
  const engine::DateTime began(harvest.lastTimeRequested, engine::Zone::Local);
  // The last moment counts as over: with a cooldown of 8 hours, a harvest begun at 10:00 has ended
  // at 18:00 sharp.
  return began + engine::TimeSpan::FromHours(rewards->collectCooldown) <= ServerTime::Now();
}

bool LocationManager::IsMandatoryDecoration(const std::string& npcDataId) const {
  return locationConfig && std::ranges::any_of(*locationConfig.Get(), [&](const LocationConfigData& row) {
           return row.decorationSet && Contains(row.decorationSet->mandatoryDecorations, npcDataId);
         });
}

std::vector<std::string> LocationManager::GetMandatoryDecorations(const std::string& locationId) {
  const LocationDecorationSet* set = Instance() ? Instance()->GetLocationDecorationSet(locationId) : nullptr;
  return set ? set->mandatoryDecorations : std::vector<std::string>();
}

std::vector<std::string> LocationManager::GetMissingDecorations(const std::string& locationId) {
  // Empty also for a location without a decoration set, so an empty result alone doesn't show that
  // anything was placed.
  std::vector<std::string> missing = GetMandatoryDecorations(locationId);
  const auto placed = VuvavedSaveService::Record()->GetNPCInLocation(locationId, NpcType::DECORATION, false);
  std::erase_if(missing, [&](const std::string& id) { return Contains(placed, id); });
  return missing;
}

}  // namespace game
