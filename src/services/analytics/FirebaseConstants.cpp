/*
 * Works out the values that analytics events carry, from the player's record, the booster table
 * and the shared counters of UserLevelStats. Each is computed when asked for, apart from a level's
 * difficulty, which is remembered. Init has to supply the table before booster balances can be
 * told. NoteLevelStart and NoteLevelEnd enclose a level: between them a routine counts its
 * seconds, and the objective taken at the start is the base for the percentage reached.
 */
#include "services/analytics/FirebaseConstants.h"

#include <algorithm>
#include <map>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/sources/LevelDatabase.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/objects/Time.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/UserLevelStats.h"

namespace game {
namespace {

using Stats = UserLevelStats;

constexpr int kNoLevelCompleted = -2;
// Per cent of attempts that are meant to succeed; a level with fewer is hard.
constexpr int kUsualWinRate = 21;

engine::PerRun<std::shared_ptr<BoosterDatabase>> boosterDatabase;

engine::PerRun<double> secondsOfLevel;
engine::PerRun<engine::RoutineHandle> counting;

// A longer frame was spent elsewhere: whoever leaves a level open over night hasn't played it for ten hours.
engine::Routine CountSeconds() {
  // A pause of ten hours that comes back as one frame adds a third of a second. Below three frames
  // a second the count therefore runs slower than real time.
  constexpr float kLongestFrame = 1.0f / 3;
  while (true) {
    co_await engine::NextFrame();
    *secondsOfLevel += std::min(engine::Time::RealDelta(), kLongestFrame);
  }
}

// Stands in for a missing record with a blank one, so callers need no null check. The reference is
// to the live record when there is one, so it is fetched anew for each value.
const VuvavedPlayerData& Record() {
  static engine::PerRun<VuvavedPlayerData> blank([] {
    VuvavedPlayerData record;
    record.highestLevelCompletedIndex = kNoLevelCompleted;
    return record;
  });
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record ? *record : *blank;
}

void Add(std::string& list, long long number) {
  // The separator goes between numbers only: 3, -1 and 0 give "3_-1_0".
  list.append(list.empty() ? "" : "_").append(std::to_string(number));
}

std::string Joined(std::initializer_list<long long> numbers) {
  std::string list;
  for (long long number : numbers) Add(list, number);
  return list;
}

// The order of the types is the order in the text, and position alone tells a reader which booster
// a number belongs to. This asks the save service directly, not Record(), so the text is also
// empty while there is no record.
std::string BalanceOf(std::initializer_list<BoosterType> types) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record || !*boosterDatabase) return {};
  std::string list;
  for (BoosterType type : types) {
    const bool isLocked = (*boosterDatabase)->BoosterIsLocked(type, record->highestLevelCompletedIndex + 1);
    Add(list, isLocked ? -1 : record->boosterInventory.GetQuantity(type));
  }
  return list;
}

// Levels past the start of the loop are judged as the earlier level they repeat: with a loop start
// of 1000 and an offset of 500, level 1200 is read as 700.
bool IsHard(int levelNumber) {
  if (levelNumber > MaxPlayableLevel::MaxLevelToStartLoop) levelNumber -= MaxPlayableLevel::LevelOffset;
  const auto level = LevelDatabase::GetLevelData(MaxPlayableLevel::FileNumberOf(levelNumber));
  // Level data that can't be found counts as not hard. A target win rate of 20 is hard and 21
  // isn't, unless it is a mission level, which is hard at any rate.
  return level &&
         (level->targetWinRate < kUsualWinRate || LevelMetaDatabase::IsMissionLevel(levelNumber - 1));
}

}  // namespace

void FirebaseConstants::Init(std::shared_ptr<BoosterDatabase> table) {
  *boosterDatabase = std::move(table);
}

engine::Json::Object FirebaseConstants::StandardFields() {
  return {{"player_level", PLAYER_LEVEL()},
          {"resource_balance_gold", RESOURCE_BALANCE_GOLD()},
          {"resource_balance_berries", RESOURCE_BALANCE_BERRIES()},
          {"resource_balance_booster", RESOURCE_BALANCE_BOOSTER()},
          {"resource_balance_pu", RESOURCE_BALANCE_PU()}};
}

int FirebaseConstants::MAX_LEVEL() {
  return Record().highestLevelCompletedIndex + 2;
}

// The blank record's index of -2 gives a MAX_LEVEL of 0, which is raised to 1 here. An index of -1
// also gives 1, and 0 gives 2.
int FirebaseConstants::PLAYER_LEVEL() {
  return MAX_LEVEL() == 0 ? 1 : MAX_LEVEL();
}

int FirebaseConstants::RESOURCE_BALANCE_GOLD() {
  return Record().GetCoins();
}

int FirebaseConstants::RESOURCE_BALANCE_BERRIES() {
  return Record().GetWumpleBerries();
}

std::string FirebaseConstants::RESOURCE_BALANCE_BOOSTER() {
  return BalanceOf({BoosterType::StarShower, BoosterType::SuperFill, BoosterType::MoreBubbles});
}

std::string FirebaseConstants::RESOURCE_BALANCE_PU() {
  return BalanceOf({BoosterType::RainbowBubble, BoosterType::HorizontalZap, BoosterType::VerticalZap,
                    BoosterType::ColorClear});
}

// ObjectiveLeft has to hold the new level's full count by now, as it becomes the whole that later
// progress is measured against.
void FirebaseConstants::NoteLevelStart() {
  *QuantityLevelBubbles = *ObjectiveLeft;
  // Without this, a level started twice would have two routines adding to the same seconds, and
  // time would run double.
  counting->Stop();
  *secondsOfLevel = 0;
  *counting = engine::StartRoutine(CountSeconds());
}

void FirebaseConstants::NoteLevelEnd() {
  *QuantityLevelBubbles = *ObjectiveLeft = *BubbleCountBeginning = *BubbleRemaining = 0;
  counting->Stop();
  *secondsOfLevel = 0;
}

std::string FirebaseConstants::LEVEL_MISSION_ID() {
  return std::to_string(*Stats::missionNumber);
}

std::string FirebaseConstants::LEVEL_NAME() {
  return "HISTORY_" + LEVEL_MISSION_ID();
}

int FirebaseConstants::LEVEL_DIFFICULTY() {
  // A level is read for this once, as it begins, and not again at its end or for another try.
  static engine::PerRun<std::map<int, bool>> known;
  // The entry is made as false and filled only when it is new, so a level whose data wasn't found
  // stays not hard as long as the map lives.
  const auto [level, isNew] = known->try_emplace(*Stats::missionNumber);
  if (isNew) level->second = IsHard(level->first);
  return level->second ? 1 : 0;
}

// The challenge flag is tested first, so it wins if both are set.
std::string FirebaseConstants::LEVEL_TYPE() {
  if (*Stats::isBrunkoLevel) return "CHALLENGE";
  return *Stats::isMinimapLevel ? "MINIMAP" : "PROGRESSION";
}

std::string FirebaseConstants::LEVEL_SUCCESS() {
  if (*Stats::levelOutcome == LevelOutcome::WON) return "1";
  return *Stats::levelOutcome == LevelOutcome::LOST ? "0" : "-1";
}

// Multiplies before dividing, as whole numbers would otherwise drop to 0. With 40 at the start and
// 10 left it gives 75; with 3 and 1 left, 66. A level without such an objective gives 0 until it
// is won, which also avoids dividing by zero.
int FirebaseConstants::ObjectivePercentage() {
  if (*Stats::levelOutcome == LevelOutcome::WON) return 100;
  const int all = *QuantityLevelBubbles;
  return all != 0 ? (all - *ObjectiveLeft) * 100 / all : 0;
}

// Readers tell the seven numbers apart by position, so their order must stay. A score of 0 reports
// no shots left, whatever the counter says, and seconds lose their fraction: 61.9 becomes 61.
std::string FirebaseConstants::LEVEL_MISSION_RESULTS() {
  return Joined({*Stats::bubblesUsed, *Stats::totalScore != 0 ? *BubbleRemaining : 0, *Stats::colorChanges,
                 ObjectivePercentage(), static_cast<long long>(*secondsOfLevel), *Stats::totalScore,
                 *Stats::currencySpentSoft});
}

// Nine numbers in a fixed order. The second tells only whether superfill was used, as 1 or 0; the
// others are amounts.
std::string FirebaseConstants::LEVEL_MISSION_HELP() {
  return Joined(
      {*Stats::boostersUsed_starShower, *Stats::boostersUsed_superfill > 0, *Stats::boostersUsed_extraBubbles,
       *Stats::superUsedAmount, *Stats::boostersUsed_rainbowBubble, *Stats::boostersUsed_horizontalZap,
       *Stats::boostersUsed_verticalZap, *Stats::boostersUsed_colorClear, *Stats::secondChancesPurchased});
}

}  // namespace game
