/*
 * Answers questions about boosters: price, texts and the level that unlocks them. Prices come from
 * GameConstants under a key made from the enum name, the rest from the asset's own lists. The
 * first query builds lookup tables from the boosters list and later ones reuse them, so the list
 * must be filled before anything is asked.
 */
#include "content/tables/BoosterDatabase.h"

#include <limits>

#include "content/constants/GameConstants.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"

namespace game {
namespace {

std::string PriceKey(BoosterType booster) {
  // ColorClear gives "BOOSTERPRICE_COLORCLEAR", so renaming an enumerator also changes the key its
  // price is looked up by.
  return "BOOSTERPRICE_" + engine::ToUpper(engine::EnumName(booster));
}

}  // namespace

ENGINE_DATA_ASSET(BoosterDatabase);

int BoosterDatabase::GetCoinCost(BoosterType boost) const {
  BuiltTables();
  if (std::optional<int> price = GameConstants::TryGetInt(PriceKey(boost))) return *price;
  LogIt::Error(this, "Cannot GetCoinCost for " + engine::EnumName(boost));
  // A missing price becomes the largest int, so that the booster can't pass as free. Adding to or
  // multiplying this value would overflow.
  return std::numeric_limits<int>::max();
}

int BoosterDatabase::GetCoinCostSale(BoosterType boost) const {
  BuiltTables();
  // Mostly there is none, which is nothing for the log.
  const int* price = GameConstants::ints.Find(PriceKey(boost) + "_SALE");
  // 0 stands for "no sale price", so callers have to check it before charging.
  return price ? *price : 0;
}

std::string BoosterDatabase::GetLocalizedName(BoosterType boost) const {
  // The goods list is searched first and wins over boosters. Its kinds aren't in the tables, so
  // the other queries don't find them through it.
  for (const BoosterData& kind : goods)
    if (kind.boosterType == boost) return Localization::GetText(kind.nameLocalizationId);
  const BoosterData* data = FindOrComplain(boost, "Cannot find bData for ");
  return data ? Localization::GetText(data->nameLocalizationId) : std::string();
}

std::string BoosterDatabase::GetLocalizedDescription(BoosterType boost) const {
  const BoosterData* data = BuiltTables().byType.Find(boost);
  return data ? Localization::GetText(data->descriptionLocalizationId) : std::string();
}

int BoosterDatabase::GetRequiredLevelToComplete(BoosterType boost) const {
  const BoosterData* data = FindOrComplain(boost, "Unable to find bData for ");
  // -1 marks an unknown booster and isn't a level.
  return data ? data->levelNumberCompletedToUnlock : -1;
}

bool BoosterDatabase::BoosterIsLocked(BoosterType booster, int highestLevelNumberCompleted) const {
  const BoosterData* data = FindOrComplain(booster, "Cannot find bData for ");
  // Without data a booster counts as locked. With a required level of 9, completing 8 leaves it
  // locked and completing 9 opens it.
  return !data || highestLevelNumberCompleted < data->levelNumberCompletedToUnlock;
}

bool BoosterDatabase::HasBoosterData(BoosterType booster) const {
  return BuiltTables().byType.Has(booster);
}

BoosterType BoosterDatabase::GetBoosterTypeByUnlockLevel(int unlockLevel) const {
  const BoosterType* booster = BuiltTables().byUnlock.Find(unlockLevel);
  return booster ? *booster : BoosterType::None;
}

std::vector<int> BoosterDatabase::GetRequiredLevelArrayForAllBoosters() const {
  std::vector<int> levels;
  // One entry per booster type, so a level shared by two boosters appears twice.
  for (const auto& [type, data] : BuiltTables().byType) levels.push_back(data.levelNumberCompletedToUnlock);
  return levels;
}

bool BoosterDatabase::IsSuperOrBoosterFtueAtLevelNumber(int levelNumber) const {
  std::vector<int> levels = GetRequiredLevelArrayForAllBoosters();
  // These fixed levels count in addition to the unlock levels from the data.
  levels.insert(levels.end(), {1, 2, 15, 25, 45});
  return std::ranges::count(levels, levelNumber) > 0;
}

const BoosterDatabase::Tables& BoosterDatabase::BuiltTables() const {
  // Nothing here rebuilds the tables, so later changes to boosters don't show in them.
  if (tables_) return *tables_;
  tables_ = Tables();
  if (boosters.empty()) LogIt::Error(this, "Received null or empty boosters");
  for (const BoosterData& data : boosters) {
    if (data.boosterType == BoosterType::None) {
      LogIt::Error(this, "Encountered BoosterType.None");
      continue;
    }
    // Stores a copy. For a repeated type the last row wins.
    tables_->byType[data.boosterType] = data;
    // Two boosters with the same level leave only the later one to be found by that level.
    tables_->byUnlock[data.levelNumberCompletedToUnlock] = data.boosterType;
  }
  return *tables_;
}

// The pointer leads into the cached tables, so callers must not keep it beyond the database or
// delete it. Null has already been logged.
const BoosterData* BoosterDatabase::FindOrComplain(BoosterType booster, const char* complaint) const {
  const BoosterData* data = BuiltTables().byType.Find(booster);
  if (!data) LogIt::Error(this, complaint + engine::EnumName(booster));
  return data;
}

void BoosterDatabase::Fields(engine::Fields& f) {
  f("boosters", boosters);
  f("goods", goods);
}

void BoosterData::Fields(engine::Fields& f) {
  f("boosterType", boosterType);
  f("nameLocalizationId", nameLocalizationId);
  f("descriptionLocalizationId", descriptionLocalizationId);
  f("levelNumberCompletedToUnlock", levelNumberCompletedToUnlock);
}

}  // namespace game
