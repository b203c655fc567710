#pragma once

#include "content/tables/ContentTable.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "playerdata/places/LocationConfigData.h"

namespace game {

class VuvavedSaveService;
struct PlayerRequestLocationData;

using LocationConfigDatabase = ContentTable<std::vector<LocationConfigData>>;

// Knows what each location of the village asks for and pays. The content server can replace the table, so
// copy what is kept beyond the frame.
class LocationManager : public engine::Component, public Singleton<LocationManager> {
 public:
  static constexpr const char* jsonFileName = "LocationConfigDatabase.json";

  static void CreateInstance(VuvavedSaveService& saveService, DownloadManager* downloadManager);
  // Loads the table, enters the unlocked locations in the record and ends harvest cycles that have run out.
  void Init(VuvavedSaveService& saveService, DownloadManager* downloadManager);

  // Null for what the table lacks.
  const LocationConfigData* GetLocationConfigData(const std::string& locationId) const;
  const LocationWumpleData* GetLocationKeyWumple(const std::string& locationId) const;
  const LocationDecorationSet* GetLocationDecorationSet(const std::string& locationId) const;
  const LocationRewardConfig* GetLocationRewardConfig(const std::string& locationId) const;
  // All hours of a harvest have passed, and the next one may begin.
  bool HasEnded(const PlayerRequestLocationData& harvest) const;
  // In any location.
  bool IsMandatoryDecoration(const std::string& npcDataId) const;
  // What has to stand in a location for its chest, in the table's order. Nothing where there is no chest.
  static std::vector<std::string> GetMandatoryDecorations(const std::string& locationId);
  // Those of them that don't stand there.
  static std::vector<std::string> GetMissingDecorations(const std::string& locationId);

  LocationConfigDatabase locationConfig{{.fileName = jsonFileName, .builtIn = jsonFileName}};
};

}  // namespace game
