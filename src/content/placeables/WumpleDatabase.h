#pragma once

#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "content/placeables/PlaceableData.h"
#include "engine/resources/Asset.h"

namespace game {

// The art that all characters of one gender share.
struct DefaultAnimationData {
  std::string SkeletonJsonFilepath;
  std::string AtlasFilepath;
  std::string CommonTextureFilePath;
  std::string CommonHDTextureFilePath;
  std::string AnimatorFilePath;
  std::string graphicResourcePath;

  void Fields(engine::Fields& f);
};

struct SharedDecorationData {
  std::string graphicResourcePath;

  void Fields(engine::Fields& f);
};

// Every character and decoration of the village, from the asset "NpcDatabase". Records are the same when
// their ids are; their addresses may differ. A level number is the highest completed level index + 2.
class WumpleDatabase : public engine::DataAsset {
 public:
  // This run's copy of the asset. Null, and an error in the log, while there is none.
  static WumpleDatabase* Instance();

  const std::vector<WumpleData>& GetAllVuvaved() const { return wumpleDataCollection; }
  const std::vector<DecorationData>& GetAllDecorations() const { return decorationDataCollection; }

  // Null for an unknown id. Of two records with one id the first counts, and a character before a decoration.
  const WumpleData* TryGetWumpleData(const std::string& id) const;
  const DecorationData* TryGetDecorationData(const std::string& id) const;
  const BasePlaceableData* TryGetBasePlaceableData(const std::string& id) const;
  // For an unknown id a record without one, of 2 x 2 tiles.
  const BasePlaceableData& GetBasePlaceableData(const std::string& id) const;
  bool HasWumpleData(const std::string& id) const { return TryGetWumpleData(id) != nullptr; }
  bool HasDecorationData(const std::string& id) const { return TryGetDecorationData(id) != nullptr; }
  NpcType GetNpcType(const std::string& id) const;

  // Null, or an empty id, when nobody is left to draw. From the same row of chance two devices draw the same,
  // also where one of them has more candidates; unless it is among those.
  const WumpleData* DrawWumple(const std::function<bool(const WumpleData&)>& isCandidate) const;
  const WumpleData* GetRandomWumple(bool onlyRainbowChestables,
                                    const std::vector<std::string>& excludedList = {}) const;
  std::string GetRandomWumpleId(bool onlyRainbowChestables,
                                const std::vector<std::string>& excludedList = {}) const;

  const DecorationData* GetDecorationUnlockedAtLevel(int levelIndex) const;
  // includesMysteeryItem leaves only the mystery items.
  std::vector<std::string> GetBuyableDecorationIds(const std::vector<std::string>& unlockedLocationIds,
                                                   int currentLevelNumber, bool includesMysteeryItem) const;
  std::vector<const DecorationData*> GetBuyableDecorationData(int currentLevel,
                                                              bool includesMysteeryItem) const;
  // By location.
  engine::OrderedMap<std::string, std::vector<std::string>> GetBuyableDecorationIdsInTheme(
      const std::string& themeType) const;

  // For authoring. Look-ups by id keep answering as they did when they were first made.
  bool SaveToJson(const std::string& filename) const;
  void OrderByName();
  void Sort();
  void UpdateDecorationData(std::vector<DecorationData> decorationDataList);
  void ConvertVuvavedScaling();
  // There is no such sheet any more; does nothing.
  void RetrieveDecorationsDataFromGoogleSheet(const std::string& /*spreadSheetId*/,
                                              const std::string& /*tableName*/) {}

  void Fields(engine::Fields& f) override;

  DefaultAnimationData DefaultMaleWumpleAnimationData;
  DefaultAnimationData DefaultFemaleWumpleAnimationData;
  game::SharedDecorationData SharedDecorationData;

 private:
  std::vector<WumpleData> wumpleDataCollection;
  std::vector<DecorationData> decorationDataCollection;
  mutable std::optional<std::unordered_map<std::string, WumpleData>> m_wumpleDictionary;
  mutable std::optional<std::unordered_map<std::string, DecorationData>> m_decorationDictionary;
};

}  // namespace game
