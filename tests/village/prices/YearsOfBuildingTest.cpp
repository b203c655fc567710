// What there is to build on the whole way to the last level, by the shipped tables.

#include <algorithm>
#include <limits>
#include <string>
#include <utility>
#include <vector>

#include "content/characters/WardrobeDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "support/GameTest.h"
#include "village/placemat/TileSet.h"
#include "village/placemat/Water.h"

namespace game {
namespace {

constexpr int kLastLevel = 6000;
// What a level pays on average; and in a day gift, quest and bush, and Fizzo's boxes, goals and event maps.
constexpr int kBerriesALevel = 43, kBerriesADay = 150, kBerriesOfEvents = 270;
constexpr int kBaskets = 3;  // In each place, beside that of its main villager.

// With takesAll the campaign moves on by one level less than levelsADay, so such a habit needs at
// least two levels a day, or the loop in Play would never end.
struct Habit {
  int levelsADay;
  bool takesAll = false;  // Also from events and in every place. One level a day is the event map's.
};

struct Offer {
  std::string id;
  int level, price;
  bool isCostume = false;
};

class YearsOfBuildingTest : public GameTest {
 protected:
  struct Days {
    int count = 0, withSomethingBuilt = 0, longestWait = 0, withNothingLeft = 0;
  };

  void SetUp() override { Start(""); }

  // Gathers what can be bought and sorts it by price. Play relies on this order to buy the
  // cheapest first, and the price test to read its extremes from the two ends.
  static std::vector<Offer> Offers() {
    std::vector<Offer> offers;
    for (const DecorationData& it : WumpleDatabase::Instance()->GetAllDecorations())
      if (it.isPurchaseable) offers.push_back({it.id, it.levelUnlock, it.price});
    for (const WumpleData& it : WumpleDatabase::Instance()->GetAllVuvaved())
      if (it.price > 0) offers.push_back({it.id, it.levelToUnlock, it.price});
    for (const CostumeData& it : engine::Load<WardrobeDatabase>("WardrobeDatabase")->costumes)
      if (it.price > 0 && it.priceType == PriceType::Berries)
        offers.push_back({it.id, it.unlockLevel, it.price, true});
    std::ranges::stable_sort(offers, {}, &Offer::price);
    return offers;
  }

  // Each open place overwrites here, so the last one in the database's order counts as the
  // player's own. Nine levels a day bring 9 * 43 + 150 = 537 berries plus that harvest; with
  // takesAll it is the harvests of all open places and the 270 of events instead.
  static int BerriesADay(const Habit& habit, int level) {
    int here = 0, everywhere = 0;
    for (const CollectionLocationData& place : CollectionLocationDatabase::Instance().GetAllLocations()) {
      if (place.RequiredLevelNumber > level) continue;
      const LocationRewardConfig& rewards = *LocationManager::Instance()->GetLocationRewardConfig(place.Id);
      here = rewards.wumpleberriesPerCollectMain + kBaskets * rewards.wumpleberriesPerCollectExtra;
      everywhere += here;
    }
    return habit.levelsADay * kBerriesALevel + kBerriesADay +
           (habit.takesAll ? everywhere + kBerriesOfEvents : here);
  }

  // Somebody who buys whatever can be paid, the cheapest first. The first day may have been a longer one.
  static Days Play(const Habit& habit, int firstLevel, int lastLevel, int longer = 0) {
    std::vector<Offer> left = Offers();
    Days days;
    const int step = habit.levelsADay - habit.takesAll;
    int berries = 1000, wait = 0;
    // Each round is a day that starts at level. With three levels a day and longer = 1 the days
    // start at 2, 5, 8 and so on, which shifts what opens on which day.
    for (int level = 1 + longer; level <= lastLevel; level += step) {
      berries += BerriesADay(habit, level);
      // What opens in the course of the day can be bought that day: from level 1 with a step of 9,
      // all up to level 10.
      const auto isOpen = [&](const Offer& it) { return it.level <= level + step; };
      bool hasBuilt = false;
      auto next = std::ranges::find_if(left, isOpen);
      // As left is sorted by price, the first open offer is the cheapest, and once it is too dear
      // the others are as well. The erase invalidates next, so the search starts anew after each
      // purchase.
      for (; next != left.end() && next->price <= berries; next = std::ranges::find_if(left, isOpen)) {
        berries -= next->price;
        left.erase(next);
        hasBuilt = true;
      }
      // The wait also runs on the days before firstLevel, so a stretch takes over the wait it
      // begins with.
      wait = hasBuilt ? 0 : wait + 1;
      if (level < firstLevel) continue;
      ++days.count;
      days.withSomethingBuilt += hasBuilt;
      days.longestWait = std::max(days.longestWait, wait);
      // next is at the end only when each open offer has been bought; otherwise it points to the
      // one being saved for.
      days.withNothingLeft += next == left.end();
    }
    return days;
  }
};

TEST_F(YearsOfBuildingTest, TheStepsBetweenNewThingsGrowSlowlyAndDecorationsAndCostumesTakeTurns) {
  std::vector<Offer> offers = Offers();
  std::ranges::stable_sort(offers, {}, &Offer::level);
  int last = 1, costumesInARow = 0, othersInARow = 0;
  for (const Offer& offer : offers) {
    // The permitted gap depends on the level reached so far: after level 40 the next thing has to
    // open by 43, after 100 by 110 and after 1000 by 1036.
    const int most = last > 27 && last < 59 ? 3 : last < 300 ? 10 : last < 600 ? 18 : last < 1000 ? 27 : 36;
    EXPECT_LE(offer.level - last, most) << offer.id;
    // A win tells of one.
    if (last > 300) EXPECT_GT(offer.level, last) << offer.id;
    last = offer.level;
    costumesInARow = offer.isCostume ? costumesInARow + 1 : 0;
    othersInARow = offer.isCostume ? 0 : othersInARow + 1;
    if (last < 1000) continue;
    EXPECT_LE(costumesInARow, 2) << offer.id;
    EXPECT_LE(othersInARow, 8) << offer.id;
  }
  EXPECT_GT(last, kLastLevel - 36);
}

TEST_F(YearsOfBuildingTest, WhoPlaysInTheEveningOrInTheLunchBreakBuildsAtASteadyPaceAndAlwaysHasAWish) {
  constexpr int kEvening = 9, kLunchBreak = 3;
  const Days firstMonth = Play({kEvening}, 1, 300);
  EXPECT_EQ(firstMonth.withSomethingBuilt, firstMonth.count);

  // The most days without anything built.
  constexpr struct {
    int firstLevel, lastLevel, inTheEvening, inTheLunchBreak;
  } kStretches[] = {{1, 300, 0, 2}, {300, 600, 1, 5}, {600, 1000, 2, 8}, {1000, kLastLevel, 3, 11}};
  // Each habit is played with every possible shift of its days, 0 to 8 for nine levels, so that a
  // limit can't hold merely because the days start at lucky levels.
  for (const auto& it : kStretches)
    for (const auto& [levelsADay, longestWait] :
         {std::pair(kEvening, it.inTheEvening), std::pair(kLunchBreak, it.inTheLunchBreak)})
      for (int longer = 0; longer < levelsADay; ++longer) {
        SCOPED_TRACE(std::to_string(levelsADay) + " a day from level " + std::to_string(it.firstLevel) +
                     ", the first day by " + std::to_string(longer) + " longer");
        const Days days = Play({levelsADay}, it.firstLevel, it.lastLevel, longer);
        EXPECT_LE(days.longestWait, longestWait);
        EXPECT_EQ(days.withNothingLeft, 0);
      }
}

TEST_F(YearsOfBuildingTest, WhoTakesAllThatADayOffersHasATreasureToSaveFor) {
  // The last level is chosen to give whole years: five levels a day advance by 4, so two years end
  // at level 2920 after 730 days.
  constexpr struct { int levelsADay, years, daysWithoutAny; } kHabits[] = {{3, 1, 30}, {5, 2, 0}, {9, 2, 0}};
  for (const auto& it : kHabits)
    EXPECT_LE(Play({it.levelsADay, true}, 1, it.years * 365 * (it.levelsADay - 1)).withNothingLeft,
              it.daysWithoutAny)
        << it.levelsADay;
}

TEST_F(YearsOfBuildingTest, PricesRiseWithTheLevels) {
  // What opens in the same stretch has small things and some to save for.
  constexpr int kStretches[] = {4, 16, 50, 150, 300, 450, 600, 1000, 2250, kLastLevel};
  int cheapest = 0, dearest = 0;
  for (std::size_t i = 1; i < std::size(kStretches); ++i) {
    // Offers come sorted by price, so front is the cheapest and back the dearest. A stretch
    // includes its first level and leaves out its last: 4 to 15, then 16 to 49.
    std::vector<int> prices;
    for (const Offer& offer : Offers())
      if (offer.level >= kStretches[i - 1] && offer.level < kStretches[i]) prices.push_back(offer.price);
    ASSERT_FALSE(prices.empty());
    EXPECT_GT(prices.front(), cheapest) << kStretches[i];
    EXPECT_GT(prices.back(), dearest) << kStretches[i];
    cheapest = prices.front();
    dearest = prices.back();
  }
}

TEST_F(YearsOfBuildingTest, AFewEveningsPayForTheFirstThingOfANewPlace) {
  constexpr int kEvenings = 5, kLevelsAnEvening = 9;
  for (const CollectionLocationData& place : CollectionLocationDatabase::Instance().GetAllLocations()) {
    // Stays at the maximum for a place that sells nothing, which fails the comparison below.
    int cheapest = std::numeric_limits<int>::max();
    for (const DecorationData& it : WumpleDatabase::Instance()->GetAllDecorations())
      if (it.npcUnlockLocation == place.Id && it.isPurchaseable) cheapest = std::min(cheapest, it.price);
    EXPECT_LE(cheapest, kEvenings * BerriesADay({kLevelsAnEvening}, place.RequiredLevelNumber)) << place.Id;
  }
}

// Beside all that its place sells.
template <class IsFree>
std::string NearestFree(const DecorationData& thing, IsFree isFree) {
  // Only the failure message needs this search. It tries each tile of 40 by 28 and keeps the
  // closest that isFree accepts; of equally close ones the first found stays.
  TileSet others;
  for (const DecorationData& it : WumpleDatabase::Instance()->GetAllDecorations())
    if (it.npcUnlockLocation == thing.npcUnlockLocation && !it.isExclusive && it.id != thing.id)
      others.Add({it.defaultTilePosition, it.tileSize});
  const auto distance = [&](int2 tile) {
    return engine::Distance(engine::Vec2(tile), engine::Vec2(thing.defaultTilePosition));
  };
  std::optional<int2> nearest;
  for (int x = 0; x < 40; ++x)
    for (int y = 0; y < 28; ++y)
      if (isFree({x, y}, others) && (!nearest || distance({x, y}) < distance(*nearest))) nearest = {x, y};
  return nearest ? nearest->ToString() : "nowhere";
}

TEST_F(YearsOfBuildingTest, EachThingOfAPlaceHasGroundOfItsOwnFirstInTheFirstViewAndThenAcrossTheRiver) {
  // A footprint is an anchor and a size, so the first view covers x 25 to 37 and y 6 to 26. The
  // way across, x 0 to 19 and y 13 to 15, has to stay clear.
  constexpr Footprint kFirstView{{25, 6}, {13, 21}}, kAcross{{3, 7}, {16, 20}};
  constexpr Footprint kWayAcross{{0, 13}, {20, 3}};
  const auto& all = WumpleDatabase::Instance()->GetAllDecorations();
  for (const CollectionLocationData& place : CollectionLocationDatabase::Instance().GetAllLocations()) {
    const int inFirstView = place.Id == kDefaultLocation ? 10 : 8;
    const TileSet& water = WaterOf(place.Id);
    TileSet taken;
    int count = 0, left = 0, right = 0;  // Of the avenue.
    for (const DecorationData& it : all) {
      if (it.npcUnlockLocation != place.Id || it.isExclusive) continue;
      const Footprint ground{it.defaultTilePosition, it.tileSize};
      // The order in the database decides: the first 10 or 8 that aren't exclusive must fit into
      // the first view, the later ones across.
      const Footprint& room = ++count <= inFirstView ? kFirstView : kAcross;
      const auto isFree = [&](int2 tile, const TileSet& others) {
        const Footprint there{tile, it.tileSize};
        const int2 end = tile + it.tileSize, edge = room.anchor + room.size;
        return tile.x >= room.anchor.x && tile.y >= room.anchor.y && end.x <= edge.x && end.y <= edge.y &&
               !others.Overlaps(there) && !water.Overlaps(there) && !kWayAcross.Overlaps(there);
      };
      EXPECT_TRUE(isFree(ground.anchor, taken))
          << it.id << " has no ground there; the nearest is " << NearestFree(it, isFree);
      // Added after the check, or the thing would overlap itself. taken holds just the earlier
      // things, while NearestFree looks beside all of the place.
      taken.Add(ground);
      if (&room != &kFirstView) continue;
      const int2 end = ground.anchor + ground.size;
      // The sum is twice the middle of the thing: up to 30 counts as left, from 33 on as right,
      // and what lies between as neither. A thing from 27 to 31 gives 58, so it is left.
      left += ground.anchor.x + end.x <= 60;
      right += ground.anchor.x + end.x >= 66;
    }
    EXPECT_GE(std::min(left, right), 2) << place.Id;
  }
}

}  // namespace
}  // namespace game
