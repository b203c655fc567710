// What there is to build on the whole way to the last level, by the shipped tables.

#include <algorithm>
#include <vector>

#include "content/placeables/CollectionLocationDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "support/GameTest.h"
#include "village/placemat/TileSet.h"

namespace game {
namespace {

constexpr int kLastLevel = 6000, kLevelsADay = 3;
// What a level pays on average, and the two harvests of a day.
constexpr int kBerriesALevel = 50, kBerriesADay = 150;

struct Offer {
  std::string id;
  int level, price;
};

class YearsOfBuildingTest : public GameTest {
 protected:
  void SetUp() override { Start(""); }

  static std::vector<Offer> Offers() {
    std::vector<Offer> offers;
    for (const DecorationData& it : WumpleDatabase::Instance()->GetAllDecorations())
      if (it.isPurchaseable) offers.push_back({it.id, it.levelUnlock, it.price});
    for (const WumpleData& it : WumpleDatabase::Instance()->GetAllVuvaved())
      if (it.price > 0 && it.isExclusive) offers.push_back({it.id, it.levelToUnlock, it.price});
    std::ranges::stable_sort(offers, {}, &Offer::level);
    return offers;
  }
};

TEST_F(YearsOfBuildingTest, ThereIsAlwaysSomethingToSaveForAndItIsReachedInTime) {
  std::vector<Offer> left = Offers();
  int berries = 1000, idleDays = 0, lastBuilt = 1, dearest = 0;
  for (int level = 1; level <= kLastLevel; level += kLevelsADay) {
    berries += kLevelsADay * kBerriesALevel + kBerriesADay;
    while (!left.empty() && left.front().level <= level + kLevelsADay && left.front().price <= berries) {
      berries -= left.front().price;
      dearest = std::max(dearest, left.front().price);
      // From a few levels to three weeks.
      EXPECT_LE(level - lastBuilt, std::min(12 + level / 8, 63)) << left.front().id;
      lastBuilt = level;
      left.erase(left.begin());
    }
    idleDays += left.empty() || left.front().level > level + kLevelsADay;
  }
  EXPECT_LE(idleDays, 60) << "days with nothing left to buy";
  EXPECT_LE(left.size(), 1u);
  EXPECT_LT(berries, 2 * dearest) << "with nothing to spend them on";
}

TEST_F(YearsOfBuildingTest, PricesRiseWithTheLevels) {
  int price = 0;
  for (const Offer& offer : Offers()) {
    if (offer.level <= 3) continue;
    EXPECT_GE(offer.price, price) << offer.id;
    price = offer.price;
  }
}

TEST_F(YearsOfBuildingTest, EachThingOfAPlaceHasGroundOfItsOwnFirstInTheFirstViewAndThenAcrossTheRiver) {
  constexpr Footprint kFirstView{{25, 6}, {13, 21}}, kAcross{{3, 7}, {16, 20}};
  constexpr int kInFirstView = 8;
  const auto& all = WumpleDatabase::Instance()->GetAllDecorations();
  for (const CollectionLocationData& place : CollectionLocationDatabase::Instance().GetAllLocations()) {
    TileSet taken;
    int count = 0, left = 0, right = 0;  // Of the avenue.
    for (const DecorationData& it : all) {
      if (it.npcUnlockLocation != place.Id || it.isExclusive) continue;
      const Footprint ground{it.defaultTilePosition, it.tileSize};
      EXPECT_FALSE(taken.Overlaps(ground)) << it.id;
      const Footprint& room = ++count <= kInFirstView || place.Id == "villageLocation" ? kFirstView : kAcross;
      const int2 end = ground.anchor + ground.size, edge = room.anchor + room.size;
      EXPECT_TRUE(ground.anchor.x >= room.anchor.x && ground.anchor.y >= room.anchor.y && end.x <= edge.x &&
                  end.y <= edge.y)
          << it.id;
      taken.Add(ground);
      if (&room != &kFirstView) continue;
      left += ground.anchor.x + end.x <= 60;
      right += ground.anchor.x + end.x >= 66;
    }
    EXPECT_GE(std::min(left, right), 2) << place.Id;
  }
}

}  // namespace
}  // namespace game
