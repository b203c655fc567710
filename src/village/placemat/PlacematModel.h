#pragma once

#include <memory>
#include <string>
#include <vector>

#include "content/records/NpcPlacematData.h"

namespace game {

struct VuvavedPlayerData;

// The placements of one player, as the village screen reads and writes them. It changes the record in memory
// only.
class IPlacematModel {
 public:
  virtual ~IPlacematModel() = default;

  // Those of all locations and of the storage. Null without a record, or for a record that has none.
  virtual std::vector<NpcPlacematData>* Npcs() const = 0;
  virtual void SetNpcs(std::vector<NpcPlacematData> npcs) = 0;
  // The location that is shown; empty without a record.
  virtual const std::string& LocationId() const = 0;
  virtual void SetLocationId(const std::string& locationId) = 0;
  virtual bool PickUpAndStorageAllowed() const = 0;
  virtual VuvavedPlayerData* PlayerData() const = 0;

  // For those to whom missing placements are no placements.
  const std::vector<NpcPlacematData>& All() const;
  // The first placement with that id, or null. It lasts until one is added.
  NpcPlacematData* Find(const std::string& uniqueNpcId) const;
  void Add(NpcPlacematData placement);
};

// The village of who plays on this device.
class LocalPlayerPlacematModel : public IPlacematModel {
 public:
  std::vector<NpcPlacematData>* Npcs() const override;
  void SetNpcs(std::vector<NpcPlacematData> npcs) override;
  const std::string& LocationId() const override;
  void SetLocationId(const std::string& locationId) override;
  bool PickUpAndStorageAllowed() const override { return true; }
  VuvavedPlayerData* PlayerData() const override;
};

// The village in any record, such as a friend's.
class CachedPlacematModel : public IPlacematModel {
 public:
  CachedPlacematModel(std::shared_ptr<VuvavedPlayerData> pData, bool allowPickingUpAndStoring)
      : playerData_(std::move(pData)), pickUpAndStorageAllowed_(allowPickingUpAndStoring) {}

  std::vector<NpcPlacematData>* Npcs() const override;
  void SetNpcs(std::vector<NpcPlacematData> npcs) override;
  const std::string& LocationId() const override;
  void SetLocationId(const std::string& locationId) override;
  bool PickUpAndStorageAllowed() const override { return pickUpAndStorageAllowed_; }
  VuvavedPlayerData* PlayerData() const override { return playerData_.get(); }

 private:
  std::shared_ptr<VuvavedPlayerData> playerData_;
  bool pickUpAndStorageAllowed_;
};

}  // namespace game
