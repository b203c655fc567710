/*
 * Checks the authored store data as a whole: prices, products that mean the same goods as the
 * items, names, and a calendar of limited offers without gaps. The tests mostly walk through the
 * loaded constants and compare them with the purchase service and ProductGoods. GoodsOf turns the
 * goods of an item into a text, so that two items can be compared whatever else they hold. Two
 * tests work on data of their own: one on replacing characters that are owned, one on writing and
 * reading the table of bundles.
 */
#include <map>
#include <set>

#include "content/constants/GameConstants.h"
#include "content/records/GameConstantsUtils.h"
#include "content/records/StoreItemData.h"
#include "engine/files/Files.h"
#include "foundation/texts/Localization.h"
#include "store/buttons/CoinStoreButtonBundleV2.h"
#include "store/catalogue/ProductGoods.h"
#include "store/catalogue/StoreItemManager.h"
#include "support/CoinStoreTest.h"

namespace game {
namespace {

using Ids = std::vector<std::string>;
using CatalogueTest = CoinStoreTest;

std::string GoodsOf(const StoreItemData& item) {
  std::string goods = std::to_string(item.coinValue) + " " + std::to_string(item.wumpleberryValue);
  for (BoosterTouple& entry : GameConstantsUtils::CreateBoosterToupleInStoreItemData(item))
    goods += engine::ToJson(entry).Write();
  return goods;
}

TEST(StoreItemDataTest, FillsEachSlotWithTheFirstCandidateThatThePlayerLacks) {
  // A candidate list holds one id for each slot, so a slot's choices run down the lists. In the
  // third case slot 0 keeps A; slot 1 finds B owned, nothing in the second list and then E. A slot
  // whose choices are all owned keeps its id and makes the result true. Without candidates the ids
  // stay and the result is false, even though A is owned.
  const struct {
    std::vector<Ids> candidates;
    Ids owned, slots;
    bool isOwned;
  } cases[] = {
      {{{"A", "B"}, {"C", "B"}}, {"A"}, {"C", "B"}, false},
      {{{"A", "B"}, {"C", "B"}}, {"A", "B"}, {"C", "B"}, true},
      {{{"A", "B"}, {"C"}, {"D", "E"}}, {"B"}, {"A", "E"}, false},
      {{{"A", "B"}, {"C"}}, {"B"}, {"A", "B"}, true},
      {{}, {"A"}, {"A", "B"}, false},
  };
  for (const auto& it : cases) {
    StoreItemData item(StoreItemData::DataType::BUNDLE);
    item.wumpleIdList = {"A", "B"};
    item.wumpleIdBackups = it.candidates;
    // This call also rewrites wumpleIdList, so the slots have to be read after it.
    EXPECT_EQ(item.HasOwnedWumple(it.owned), it.isOwned);
    EXPECT_EQ(item.wumpleIdList, it.slots);
  }
}

TEST_F(CatalogueTest, EveryItemHasAPriceALookAndAProductThatMeansItsGoods) {
  StartIn();
  for (const std::string& id : StoreItemManager::GetIAPSkus()) {
    EXPECT_TRUE(PurchaseService::Instance().HasProductDataFor(id)) << id;
    EXPECT_TRUE(ProductGoods::Find(id)) << id << ": a device without its order could give nothing for it";
  }

  // A copy of the list, so that adding the retry offers leaves the constants as they are.
  auto items = GameConstants::StoreItemDataInfos;
  for (const RetryOfferConfig& retry : GameConstants::RetryOfferConfig) items.push_back(retry.storeItem);
  auto& button = *engine::Instantiate(engine::Load<engine::Template>("Store/Buttons/Bundle"))
                      .Get<CoinStoreButtonBundleV2>();
  std::set<std::string> seen;
  for (const auto& item : items) {
    if (item->dataType == StoreItemData::DataType::COIN_CONVERSION) continue;
    // Items with the same product and goods are checked once.
    if (!seen.insert(item->skuSuffix + GoodsOf(*item)).second) continue;
    SCOPED_TRACE(item->id);
    // An item without a sale product has its regular one checked twice. A sale product must give
    // the same goods as the regular one.
    for (const std::string& suffix :
         {item->skuSuffix, item->saleSkuSuffix.empty() ? item->skuSuffix : item->saleSkuSuffix}) {
      EXPECT_NE(PurchaseService::Instance().GetProductPrice(ProductIdOf(suffix)), "");
      const auto goods = ProductGoods::Find(ProductIdOf(suffix));
      ASSERT_TRUE(goods);
      EXPECT_EQ(GoodsOf(*goods), GoodsOf(*item));
      if (item->IsBundle())
        EXPECT_EQ(PurchaseService::Instance().GetProductData(ProductIdOf(suffix))->title,
                  Localization::GetText(item->storeItemNameKey));
    }
    if (!item->IsBundle()) continue;
    EXPECT_TRUE(Localization::HasTextId(item->storeItemNameKey));
    button.SetData(item);
    // One button serves for all bundles; after SetData it must have found a content for these
    // goods.
    EXPECT_TRUE(button.bundleContent());
  }
  EXPECT_FALSE(seen.empty());
  EXPECT_FALSE(ProductGoods::Find(ProductIdOf("")));
}

TEST_F(CatalogueTest, ForTenYearsOneBundleRunsEachWeekAndFourAYearBesideIt) {
  StartIn();
  std::set<std::string> saleIds;
  std::map<int, int> seasonsByYear;
  engine::DateTime weekEnd;
  for (const auto& item : GameConstants::StoreItemDataInfos) {
    if (item->dataType != StoreItemData::DataType::LTO_BUNDLE) continue;
    const engine::DateTime start = item->limitedTimeOfferStartTime.ToUtc();
    EXPECT_TRUE(saleIds.insert(item->saleId).second) << item->saleId;
    if (item->ltoSlot == 2) ++seasonsByYear[start.Year()];
    if (item->ltoSlot != 1) continue;
    // The first week must start on 5 January 2026 at noon UTC, and each later one exactly where
    // the last ended. This also needs the table to be in order of time.
    EXPECT_EQ(start, weekEnd ? weekEnd : *engine::DateTime::Of(2026, 1, 5, 12, 0, 0, engine::Zone::Utc));
    weekEnd = item->limitedTimeOfferEndTime.ToUtc();
  }
  EXPECT_GE(weekEnd.Year(), 2037);
  // The year in which the last week ends is left out, as it may not be complete.
  for (int year = 2026; year < weekEnd.Year(); ++year) EXPECT_EQ(seasonsByYear[year], 4) << year;
}

TEST_F(CatalogueTest, APendingLimitedTimeBundleEndsTheWeekThatSoldItAndNoLaterOne) {
  SetDate("2027-03-09T12:00:00Z");
  StartIn();
  ProductGoods::MarkAsBought({.id = ProductIdOf("weeklypack1")});
  Ids marked;
  // The purchase names just the product and no week, so the date set above decides which bundle it
  // ends.
  for (const auto& item : GameConstants::StoreItemDataInfos)
    if (!item->saleId.empty() && item->IsMarkedAsBought()) marked.push_back(item->saleId);
  EXPECT_THAT(marked, testing::ElementsAre("Weekly_2027_9"));
}

TEST_F(CatalogueTest, ATableIsWrittenEncipheredAndSurvivesAFileThatCannotBeRead) {
  Start("");
  const std::string path = engine::Files::PathOf(engine::Files::Folder::Cache, "bundles.json");
  StoreItemDatabase written, read;
  // Four empty rewards come first, so the reading must keep the place of the fifth as well as its
  // content.
  written.BundlePacksDataList = {{.sku = "pack", .boosterRewards = {{{}, {}, {}, {}, {"SuperFill", 3}}}}};
  ASSERT_TRUE(written.SaveIAPBundlePacksToJson(path));
  EXPECT_THAT(*engine::Files::ReadText(path), testing::Not(testing::HasSubstr("SuperFill")));
  EXPECT_TRUE(read.LoadIAPBundlePacksFromJson(path));
  ASSERT_TRUE(engine::Files::Write(path, "damaged"));
  EXPECT_FALSE(read.LoadIAPBundlePacksFromJson(path));
  EXPECT_EQ(TakeErrors().size(), 1u);
  // The failed reading has not touched what the good one had loaded.
  EXPECT_EQ(read.BundlePacksDataList.at(0).boosterRewards[4].quantity, 3);
}

}  // namespace
}  // namespace game
