/*
 * Feeds JSON resources to the game's constants and checks what they answer afterwards: numbers and
 * texts, the last playable level, store items, coin packs and retry offers. The constants are
 * static and outlive a test, so the fixture resets them before and after each one. A typical test
 * calls Update, looks values up by key and then compares the logged errors. TakeErrors also
 * empties the log, so each check sees just the messages since the previous one.
 */
#include "content/constants/GameConstants.h"
#include "content/records/StoreItemData.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "foundation/logging/CorvaneLog.h"
#include "support/TestResources.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class GameConstantsTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    GameConstants::Reset();
    engine::NewObject<CorvaneLog>("Corvane").Init();
  }
  void TearDown() override {
    GameConstants::Reset();
    engine::Device::Instance() = {};
    WorldTest::TearDown();
  }

  // Takes the resources as the text of a JSON object, so "{}" stands for an update that overrides
  // nothing. The file has to be written before OnVEZResourcesUpdated, which reads it.
  void Update(const std::string& resources) {
    TestResources files;
    files.Write("LocalRemoteVars.json", R"({"type": "LocalRemoteVars", "resources": )" + resources + "}");
    GameConstants::OnVEZResourcesUpdated();
  }
  // Builds a full product id from the store package and a suffix. The lookups by product expect
  // this form and reject a bare suffix.
  static std::string Product(const std::string& suffix) {
    return engine::Settings::Get("STORE_PACKAGE") + "." + suffix;
  }
  static std::vector<std::string> ItemIds() {
    std::vector<std::string> ids;
    for (const auto& item : GameConstants::StoreItemDataInfos) ids.push_back(item->id);
    return ids;
  }
};

TEST_F(GameConstantsTest, AnswerBuiltInValuesFromTheStartAndNoteWhoAsksTooEarly) {
  EXPECT_EQ(GameConstants::GetInt(GameConstants::Keys::MaxHeartLimit), 5);
  EXPECT_EQ(GameConstants::GetFloat(GameConstants::Keys::Difficulty1ScoreMultiplier), 15);
  EXPECT_THAT(TakeErrors(), IsEmpty());
  // From here on the built-in values are still returned, but each call logs that it came too
  // early. The range is read as text, which is why its message names TryGetString.
  EXPECT_EQ(GameConstants::GetString(GameConstants::Keys::ABCohort20), "CONTROL");
  EXPECT_EQ(GameConstants::TryGetInt("HEART_REGEN_TIME"), 30);
  EXPECT_TRUE(GameConstants::TryGetIntRange("WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_0")->Contains(-5));
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("GetString is running before ConstantsLoaded"),
                          HasSubstr("TryGetInt is running before ConstantsLoaded"),
                          HasSubstr("TryGetString(WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_0, out")));

  Update("{}");
  // Once the constants are loaded, an unknown key gives 0 or "-" and an empty key gives an empty
  // text, each with an error.
  EXPECT_EQ(GameConstants::GetInt("unknown"), 0);
  EXPECT_EQ(GameConstants::GetString("unknown"), "-");
  EXPECT_EQ(GameConstants::GetString(""), "");
  EXPECT_FALSE(GameConstants::TryGetFloat("unknown"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("GetInt cannot find key unknown"),
                                        HasSubstr("GetString cannot find key unknown"),
                                        HasSubstr("GetString got a null or empty key"),
                                        HasSubstr("TryGetFloat cannot find key unknown")));
  EXPECT_FALSE(GameConstants::TryGetString("unknown"));
}

TEST_F(GameConstantsTest, RemoteValuesReplaceBuiltInOnes) {
  int updates = 0;
  // Adds 1 only if the constants already count as loaded when the event is raised, so the total
  // checks the order as well as the number of events.
  auto listener =
      GameConstants::ConstantsLoadedEvent.Add([&] { updates += GameConstants::ConstantsLoaded(); });
  Update(R"({
    "HEART_COST": {"HEART_COST": 12}, "HEART_LIMIT": {"other": 1}, "HEART_REGEN_TIME": {"HEART_REGEN_TIME": "1.5"},
    "DIFFICULTY_0_SCORE_MULTIPLIER": {"DIFFICULTY_0_SCORE_MULTIPLIER": 2.5}, "NO_CONSTANT": {"NO_CONSTANT": 1},
    "LEVEL_DATA_GROUP_1": {"resourceInUse": false, "LEVEL_DATA_GROUP": "A"},
    "LEVEL_DATA_GROUP_2": {"resourceInUse": "1", "LEVEL_DATA_GROUP": "B"},
    "LEVEL_STRUCTURE_GROUP_2": {"resourceInUse": true, "LEVEL_STRUCTURE_GROUP": "B"},
    "NOTIFICATION_RULES": {"allowSendHearts": false, "allowCoinsReady": "maybe"},
    "SCORE_CALCULATION_ATTRIBUTES": {"ITEM_RESCUE_SCORE_MULTIPLIER": 41},
    "SECOND_CHANCE_COST_1": {"SECOND_CHANCE_COST_1": 900, "SECOND_CHANCE_COST_SALE_1": 450},
    "BOOSTERPRICE_AIMLINE": {"BOOSTERPRICE_AIMLINE_SALE": 0},
    "BOOSTERPRICE_SUPERFILL": {"BOOSTERPRICE_SUPERFILL_SALE": 199},
    "MORE_BUBBLES_IN_GAME_CONFIG": {"LevelUnlock": 50}, "THEME": {"other": 1},
    "AD_FREE_CONFIGURATION": {"isEnabled": true, "AD_FREE_LIFETIME_PURCHASE_SKU": "adfree"}})");
  EXPECT_EQ(updates, 1);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("HEART_REGEN_TIME"), HasSubstr("allowCoinsReady")));

  // HEART_LIMIT keeps 5 because its resource has no attribute of that name. HEART_REGEN_TIME keeps
  // 30 because "1.5" is not a whole number, which accounts for one of the two errors above.
  const std::pair<const char*, int> numbers[] = {{"HEART_COST", 12},
                                                 {"HEART_LIMIT", 5},
                                                 {"HEART_REGEN_TIME", 30},
                                                 {"ITEM_RESCUE_SCORE_MULTIPLIER", 41},
                                                 {"BUBBLES_REMOVED_SCORE_MULTIPLIER", 3},
                                                 {"SECOND_CHANCE_COST_1", 900},
                                                 {"SECOND_CHANCE_COST_SALE_1", 450},
                                                 {"BOOSTERPRICE_SUPERFILL_SALE", 199},
                                                 {"MORE_BUBBLES_IN_GAME_ENABLED", 1},
                                                 {"MORE_BUBBLES_IN_GAME_LEVL_UNLOCK", 50},
                                                 {"AD_FREE_IS_ENABLED", 1},
                                                 {"USE_ZENDESK_CLIENT", 0}};
  for (auto [key, value] : numbers) EXPECT_EQ(GameConstants::GetInt(key), value) << key;
  // A sale price of 0 creates no entry, whereas the 199 for the super fill does.
  EXPECT_FALSE(GameConstants::ints.Has("BOOSTERPRICE_AIMLINE_SALE"));
  // A resource that matches no constant is passed over without an error.
  EXPECT_FALSE(GameConstants::ints.Has("NO_CONSTANT"));
  EXPECT_EQ(GameConstants::GetFloat("DIFFICULTY_0_SCORE_MULTIPLIER"), 2.5f);
  // Variant 1 is not in use, so variant 2 supplies the value; its "1" is accepted as true.
  EXPECT_EQ(GameConstants::GetString("LEVEL_DATA_GROUP"), "B");
  EXPECT_EQ(GameConstants::GetString("LEVEL_STRUCTURE_GROUP"), "CONTROL") << "there is no variant 1";
  EXPECT_EQ(GameConstants::GetString("AD_FREE_LIFETIME_PURCHASE_SKU"), "adfree");
  EXPECT_EQ(GameConstants::GetString("THEME"), "Theme");
  EXPECT_FALSE(GameConstants::NotificationRules.allowSendHearts);
  // "maybe" cannot be read as a yes or no, so the setting stays true and an error is logged.
  EXPECT_TRUE(GameConstants::NotificationRules.allowCoinsReady);

  // Each update starts again from the built-in values: HEART_COST goes from 12 back to 1100, and
  // the sale price of 450 disappears because nothing built in stands behind it.
  Update("{}");
  EXPECT_EQ(updates, 2);
  // The listener refers to a local variable, so it has to be removed before the test returns.
  GameConstants::ConstantsLoadedEvent.Remove(listener);
  EXPECT_EQ(GameConstants::GetInt("HEART_COST"), 1100);
  EXPECT_FALSE(GameConstants::TryGetInt("SECOND_CHANCE_COST_SALE_1")) << "a sale ends";
  EXPECT_THAT(TakeErrors(), SizeIs(1));
}

TEST_F(GameConstantsTest, KnowTheLastLevelOfEachVersion) {
  Update(R"({"MAX_LEVELS_ALLOWED_TO_PLAY": {"3.10": 180, "3.10.2": 190, "3.11": "many"}})");
  // Each entry holds a version, the expected level and the number of errors. "3.10.0" uses the
  // entry for "3.10", while "3.10.2" prefers its own. "3.11" has an unreadable value and gets 100
  // with an error. A text that is no version gets 6000, and only "DEV BUILD" does so silently.
  const std::tuple<const char*, int, int> versions[] = {
      {"1.0.7", 120, 0}, {"1.1.0", 150, 0},      {"1.3.0", 100, 0},  {"3.10.0", 180, 0}, {"3.10.2", 190, 0},
      {"3.11", 100, 1},  {"DEV BUILD", 6000, 0}, {"later", 6000, 1}, {"", 6000, 1}};
  for (auto [version, level, errors] : versions) {
    engine::Device::Instance().version = version;
    EXPECT_EQ(GameConstants::GetMaxLevel(), level) << version;
    EXPECT_THAT(TakeErrors(), SizeIs(errors)) << version;
  }
}

TEST_F(GameConstantsTest, ListWhatTheStoreSells) {
  Update(R"({
    "STORE_ITEM_BUNDLE_PACK1": {"sku": "no bundle without the ending"},
    "STORE_ITEM_BUNDLE_PACK1_2.03": {"sku": "bundle1", "saleSku": "sale1", "bundleNameKey": "Name", "coinValue": 5,
        "wumpleId": "A, B", "wumpleId2": "C ,D", "wumpleId4": "E", "decorationId": "Tree(2), Bush", "superFill": 3},
    "STORE_ITEM_BUNDLE_PACK2_2.03": {"sku": "broken", "superFill": 3, "SuperFill": 4},
    "STORE_ITEM_BUNDLE_PACK3_2.03": {"sku": "bundle3"},
    "STORE_ITEM_LTO_BUNDLE_PACK1": {"sku": "lto1", "startDate": "someday", "endDate": "2026-12-18T09:00:00-08:00",
        "replacesBundlePack": "STORE_ITEM_BUNDLE_PACK3", "ltoSlot": 2},
    "STORE_ITEM_COIN_PACK1": {"sku": "coins1", "isEnabled": true},
    "STORE_ITEM_COIN_PACK3": {"sku": "coins3"},
    "STORE_ITEM_COIN_CONVERSION1": {"coinValue": 500, "saleCoinValue": 400, "wumpleberryValue": 1000},
    "STORE_ITEM_CONFIG": {"LONG_BUNDLE_PRIORITY": "STORE_ITEM_BUNDLE_PACK3,,STORE_ITEM_BUNDLE_PACK1"}})");
  // Pack 2 spells one attribute in two ways that differ only in case, with different values, so it
  // is left out and reported.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("STORE_ITEM_BUNDLE_PACK2")));
  // The ids come without the "_2.03" ending. STORE_ITEM_BUNDLE_PACK3 is listed although pack 2 was
  // dropped, but STORE_ITEM_COIN_PACK3, which has no number 2 before it, is not.
  EXPECT_THAT(ItemIds(),
              ElementsAre("STORE_ITEM_BUNDLE_PACK1", "STORE_ITEM_BUNDLE_PACK3", "STORE_ITEM_LTO_BUNDLE_PACK1",
                          "STORE_ITEM_COIN_PACK1", "STORE_ITEM_COIN_CONVERSION1"));
  const StoreItemData& bundle = *GameConstants::StoreItemDataInfos[0];
  EXPECT_EQ(bundle.dataType, StoreItemData::DataType::BUNDLE);
  EXPECT_EQ(bundle.coinValue, 5);
  EXPECT_THAT(bundle.wumpleIdList, ElementsAre("A", "B"));
  // The main list comes first, followed by the one from wumpleId2, with the blanks around the
  // comma removed. wumpleId4 does not appear, as there is no wumpleId3.
  EXPECT_THAT(bundle.wumpleIdBackups, ElementsAre(ElementsAre("A", "B"), ElementsAre("C", "D")));
  EXPECT_EQ(*bundle.decorationIdList.Find("Tree"), 2);
  EXPECT_EQ(*bundle.boosterQuantityData.Find(BoosterType::SuperFill), 3);
  const StoreItemData& limited = *GameConstants::StoreItemDataInfos[2];
  // "someday" leaves the start time empty, and the offer stays on sale without an error.
  EXPECT_FALSE(limited.limitedTimeOfferStartTime);
  // 09:00 at an offset of -08:00 is 17:00 in UTC.
  EXPECT_EQ(limited.limitedTimeOfferEndTime.ToUtc(),
            engine::DateTime::Parse("2026-12-18 17:00", engine::Zone::Utc));
  EXPECT_EQ(limited.ltoSlot, 2);
  for (const ShortStoreLayout* layout :
       {&GameConstants::StoreItemLayout, &GameConstants::StoreGameplayItemLayout})
    EXPECT_THAT(layout->ltoBundleIds, ElementsAre("STORE_ITEM_LTO_BUNDLE_PACK1"));

  // The suffix is matched without regard to case: "BUNDLE1" finds the sku "bundle1".
  EXPECT_EQ(GameConstants::GetStoreItemDataInfo(Product("BUNDLE1"))->id, "STORE_ITEM_BUNDLE_PACK1");
  EXPECT_EQ(GameConstants::GetStoreItemDataInfo(Product("coins1")), nullptr) << "no layout has it";
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Unable to find store item data for coins1. Known: bundle1, ")));
}

TEST_F(GameConstantsTest, NothingIsSoldWithANumberThatCannotBeRead) {
  // Each entry has one number that is almost readable, such as a thousands separator, a decimal
  // part where a whole number is needed, or a word. Reading only part of it could sell something
  // at the wrong amount.
  const std::pair<std::string, std::string> faults[] = {
      {"STORE_ITEM_COIN_CONVERSION1", R"("coinValue": "5,000", "wumpleberryValue": 12500)"},
      {"STORE_ITEM_COIN_PACK1", R"("coinValue": "3300.0")"},
      {"STORE_ITEM_BUNDLE_PACK1_2.03", R"("superFill": "three")"},
      {"STORE_ITEM_LTO_BUNDLE_PACK1", R"x("decorationId": "Tree(2.5), Bush")x"},
      {"COINPACK2", R"("sku": "double", "amount": "6,600")"},
      {"LOSSES", R"("id": "losses", "minLevel": "ten")"},
  };
  for (const auto& [name, attributes] : faults) {
    SCOPED_TRACE(name);
    // The retry offer is configured in every round, but LOSSES itself exists only in the last one.
    // In the other rounds its absence adds no error to the one expected.
    Update(R"({"RETRY_OFFER_CONFIG": {"OFFERS_IDS": "LOSSES"}, ")" + name + "\": {" + attributes + "}}");
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("The store leaves out")));
    EXPECT_THAT(ItemIds(), IsEmpty());
    EXPECT_THAT(GameConstants::RetryOfferConfig, IsEmpty());
    // The faulty pack is rejected as a whole: its sku "double" is not taken over either, and the
    // built-in pack stays.
    EXPECT_EQ(GameConstants::CoinpackInfos[1].skuSuffix, "coinpack2");
  }

  // An empty text is no number, so HELP cannot be sold, and the offer that depends on it is
  // dropped too.
  Update(R"({"RETRY_OFFER_CONFIG": {"OFFERS_IDS": "LOSSES"}, "LOSSES": {"id": "losses", "bundleId": "HELP"},
             "HELP": {"sku": "help", "coinValue": ""}})");
  EXPECT_THAT(GameConstants::RetryOfferConfig, IsEmpty());
  // The lookup answers with an item whose fields are empty rather than with null, so the result
  // can be dereferenced.
  EXPECT_EQ(GameConstants::GetStoreItemBundleId("HELP")->skuSuffix, "");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("LOSSES"), HasSubstr("HELP")));
}

TEST_F(GameConstantsTest, KnowWhatCoinPacksHold) {
  // Before loading, the built-in amount is returned along with an error.
  EXPECT_EQ(GameConstants::GetCoinQuantityForIap(Product("coinpack2")), 3300);
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("GetCoinQuantityForIap is running before ConstantsLoaded.")));
  Update(R"({"COINPACK3": {"superFill": 2}, "COINPACK2": {"sku": "double", "amount": 6600},
             "IAD_GRACE_PERIODS": {"coinpack3": 7, "coinpack2": "long"}})");
  // The changed sku is what identifies the pack now, again whatever its case.
  EXPECT_EQ(GameConstants::GetCoinQuantityForIap(Product("DOUBLE")), 6600);
  EXPECT_EQ(GameConstants::GetInfoForIap(Product("coinpack3"))->superFill, 2);
  // The resource sets only superFill, so the built-in amount of 13000 remains.
  EXPECT_EQ(GameConstants::GetCoinQuantityForIap(Product("coinpack3")), 13000);
  EXPECT_EQ(GameConstants::GetInterstitialGracePeriod(Product("coinpack3")), 7);
  // The period "long" is unreadable and becomes 30, here without an error.
  EXPECT_EQ(GameConstants::GetInterstitialGracePeriod(Product("coinpack2")), 30);
  EXPECT_THAT(TakeErrors(), IsEmpty());

  // Without the package in front the id is not recognized. That logs two errors, one for the id
  // and one for the amount, and gives 0.
  EXPECT_EQ(GameConstants::GetCoinQuantityForIap("coinpack2"), 0);
  EXPECT_EQ(GameConstants::GetInfoForIap(""), nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Unable to recognize productId coinpack2"),
                                        HasSubstr("Unable to find coin amount for coinpack2"),
                                        HasSubstr("Received null or empty productId")));
}

TEST_F(GameConstantsTest, RetryOffersAreReadAnewWithEachUpdate) {
  const char* resources = R"({
    "RETRY_OFFER_CONFIG": {"OFFERS_IDS": "LOSSES,MISSING,NAMELESS"},
    "LOSSES": {"id": "losses", "enable": true, "isWinAfterLose": true, "loseTimes": 3, "bundleId": "HELP"},
    "NAMELESS": {"enable": true}, "HELP": {"sku": "help", "coinValue": 100}})";
  Update(resources);
  // The second update must replace the offers of the first; if it appended them, the list would
  // hold two.
  Update(resources);
  // Only LOSSES remains: MISSING has no resource and NAMELESS has no id.
  ASSERT_THAT(GameConstants::RetryOfferConfig, SizeIs(1));
  const RetryOfferConfig& offer = GameConstants::RetryOfferConfig[0];
  // isWinAfterLose selects the win-lose offer alone, so loseOffer stays false even though
  // loseTimes is 3.
  EXPECT_TRUE(offer.enable && offer.winLoseOffer && !offer.loseOffer);
  EXPECT_EQ(offer.loseTimes, 3);
  // An attribute that is not given leaves -1.
  EXPECT_EQ(offer.winTimes, -1);
  EXPECT_EQ(offer.storeItem->id, "HELP");
  EXPECT_EQ(offer.storeItem->coinValue, 100);
  EXPECT_EQ(GameConstants::GetStoreItemBundleId("MISSING")->id, "");
}

TEST_F(GameConstantsTest, TheStoreIsFullWithoutAnyServer) {
  // Called without writing a file first, so the store is filled from what the game itself brings
  // along.
  GameConstants::OnVEZResourcesUpdated();
  const std::vector<std::string> items = ItemIds();
  for (const ShortStoreLayout* layout :
       {&GameConstants::StoreItemLayout, &GameConstants::StoreGameplayItemLayout})
    for (const auto* ids :
         {&layout->shortBundleIds, &layout->shortCoinIds, &layout->longBundleIds, &layout->longCoinIds}) {
      EXPECT_THAT(*ids, testing::Not(IsEmpty()));
      // An id in a layout without a matching item would be a place in the store with nothing to
      // sell.
      for (const std::string& id : *ids) EXPECT_THAT(items, Contains(id));
    }
  ASSERT_THAT(GameConstants::RetryOfferConfig, testing::Not(IsEmpty()));
  // A bundle that cannot be found would show up as an item with an empty suffix, so this proves
  // that the first offer leads to a real one.
  EXPECT_NE(GameConstants::RetryOfferConfig[0].storeItem->skuSuffix, "");
  EXPECT_GT(GameConstants::GetMaxLevel(), 100);
}

}  // namespace
}  // namespace game
