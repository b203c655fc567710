/*
 * Looks up a location's row in a table and hands out its optional parts. Each lookup returns a
 * pointer into locationConfig, so it is good for as long as that list isn't changed.
 */
#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "village/locations/LocationConfigData.h"

namespace game {

// Knows what each location of the village asks for and pays.
class LocationManager : public engine::Component, public Singleton<LocationManager> {
 public:
  // Null for what the table lacks.
  const LocationConfigData* GetLocationConfigData(const std::string& locationId) const {
    // Searched from the front: of two rows with the same id, the first wins.
    for (const LocationConfigData& row : locationConfig)
      if (row.locationId == locationId) return &row;
    return nullptr;
  }
  const LocationRewardConfig* GetLocationRewardConfig(const std::string& locationId) const {
    const LocationConfigData* row = GetLocationConfigData(locationId);
    // Null both for a missing row and for one without a reward.
    return row && row->rewardConfig ? &*row->rewardConfig : nullptr;
  }

  const LocationWumpleData* GetLocationKeyWumple(const std::string& locationId) const {
    const LocationConfigData* row = GetLocationConfigData(locationId);
    return row && row->keyWumple ? &*row->keyWumple : nullptr;
  }

  std::vector<LocationConfigData> locationConfig;
};

}  // namespace game
