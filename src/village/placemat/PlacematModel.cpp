/*
 * Gives access to the placements in a player's record, either the one that the save service holds
 * or one that was handed in. All, Find and Add are built on the virtual Npcs and SetNpcs and so
 * work for both. A missing record is no failure for readers, who get null or something empty;
 * writers log an error and change nothing.
 */
#include "village/placemat/PlacematModel.h"

#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

// LocationId returns a reference, so the empty answer has to outlive the call.
const std::string kNowhere;

// Null stands for a missing record as well as for a record without a list; a list that is merely
// empty is returned as such.
std::vector<NpcPlacematData>* NpcsOf(VuvavedPlayerData* record) {
  return record && record->placematPositions.npcs ? &*record->placematPositions.npcs : nullptr;
}

}  // namespace

const std::vector<NpcPlacematData>& IPlacematModel::All() const {
  static const std::vector<NpcPlacematData> none;
  const auto* npcs = Npcs();
  return npcs ? *npcs : none;
}

// Points into the record's own list, so changes made through it are changes to the record.
NpcPlacematData* IPlacematModel::Find(const std::string& uniqueNpcId) const {
  if (auto* npcs = Npcs())
    for (NpcPlacematData& placement : *npcs)
      if (placement.uniqueNpcId == uniqueNpcId) return &placement;
  return nullptr;
}

// Works on a copy and puts it in place of the list, which also creates one in a record that had
// none. Pointers from Find are invalid afterwards.
void IPlacematModel::Add(NpcPlacematData placement) {
  std::vector<NpcPlacematData> npcs = All();
  npcs.push_back(std::move(placement));
  SetNpcs(std::move(npcs));
}

// --- the local player ---

VuvavedPlayerData* LocalPlayerPlacematModel::PlayerData() const {
  // Asked for at each call, so the model follows the service should it come to hold another
  // record.
  return VuvavedSaveService::Record();
}

std::vector<NpcPlacematData>* LocalPlayerPlacematModel::Npcs() const {
  // Only a missing record is worth a warning; a record without a list is not.
  if (!PlayerData()) LogIt::Warn(this, "Cannot find player data to get Npcs.");
  return NpcsOf(PlayerData());
}

void LocalPlayerPlacematModel::SetNpcs(std::vector<NpcPlacematData> npcs) {
  LogIt::Brask(this, "Setting Npcs");
  if (!PlayerData()) return LogIt::Error(this, "Cannot find a playerData to set Npcs.");
  PlayerData()->placematPositions.npcs = std::move(npcs);
}

const std::string& LocalPlayerPlacematModel::LocationId() const {
  if (PlayerData()) return PlayerData()->CurrentCollectionLocationId;
  LogIt::Warn(this, "Cannot find playerData to get LocationId.");
  return kNowhere;
}

void LocalPlayerPlacematModel::SetLocationId(const std::string& locationId) {
  if (!PlayerData()) return LogIt::Error(this, "Cannot find a playerData to set LocationId.");
  PlayerData()->CurrentCollectionLocationId = locationId;
}

// --- any record ---

std::vector<NpcPlacematData>* CachedPlacematModel::Npcs() const {
  return NpcsOf(PlayerData());
}

void CachedPlacematModel::SetNpcs(std::vector<NpcPlacematData> npcs) {
  if (!playerData_) return LogIt::Error(this, "Cannot set Npcs on a null PlayerData.");
  playerData_->placematPositions.npcs = std::move(npcs);
}

const std::string& CachedPlacematModel::LocationId() const {
  return playerData_ ? playerData_->CurrentCollectionLocationId : kNowhere;
}

void CachedPlacematModel::SetLocationId(const std::string& locationId) {
  if (!playerData_) return LogIt::Error(this, "Cannot set LocationId on a null PlayerData");
  playerData_->CurrentCollectionLocationId = locationId;
}

}  // namespace game
