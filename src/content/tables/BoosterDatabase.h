#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/records/BoosterType.h"
#include "engine/resources/Asset.h"

namespace game {

struct BoosterData {
  BoosterType boosterType = BoosterType::None;
  std::string nameLocalizationId;
  std::string descriptionLocalizationId;
  int levelNumberCompletedToUnlock = 0;

  void Fields(engine::Fields& f);
};

// What the boosters are called, what they cost and when they unlock. Screens name the asset
// "BoosterDatabase".
class BoosterDatabase : public engine::DataAsset {
 public:
  // Prices come from the game constants at each call. Without one a booster costs more than anybody has.
  int GetCoinCost(BoosterType boost) const;
  // 0 while it is not on sale.
  int GetCoinCostSale(BoosterType boost) const;

  // For a booster without a record: empty texts, the level -1, and locked.
  std::string GetLocalizedName(BoosterType boost) const;
  std::string GetLocalizedDescription(BoosterType boost) const;
  int GetRequiredLevelToComplete(BoosterType boost) const;
  bool BoosterIsLocked(BoosterType booster, int highestLevelNumberCompleted) const;
  bool HasBoosterData(BoosterType booster) const;

  // Of two at one level the later one; None where nothing unlocks.
  BoosterType GetBoosterTypeByUnlockLevel(int unlockLevel) const;
  std::vector<int> GetRequiredLevelArrayForAllBoosters() const;
  // Whether a streak rests there: a booster or a super is taught, or the level counts as if. Its callers give it
  // the level's index.
  bool IsSuperOrBoosterFtueAtLevelNumber(int levelNumber) const;

  void Fields(engine::Fields& f) override;

  std::vector<BoosterData> boosters;
  // What rewards hold beside boosters. These have a name and nothing else.
  std::vector<BoosterData> goods;

 private:
  struct Tables {
    engine::OrderedMap<BoosterType, BoosterData> byType;
    engine::OrderedMap<int, BoosterType> byUnlock;
  };

  const Tables& BuiltTables() const;
  const BoosterData* FindOrComplain(BoosterType booster, const char* complaint) const;

  mutable std::optional<Tables> tables_;
};

}  // namespace game
