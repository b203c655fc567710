/*
 * Checks which campaign becomes the current offer, how long it lasts and what happens to damaged
 * texts. Campaigns come from JSON into the manager, Check lets it choose, and the chosen one's end
 * is read from the player's record or from its own sale data. Several tests kill or quit the game
 * and move the clock on, to show that the end outlives the run. The manager is a single shared
 * instance, so each load or purchase in a test affects the checks after it.
 */
#include "content/placeables/WumpleDatabase.h"
#include "content/records/SpecialSaleData.h"
#include "content/records/StoreItemData.h"
#include "engine/files/Preferences.h"
#include "foundation/texts/Localization.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/catalogue/ProductGoods.h"
#include "support/OfferTest.h"

namespace game {
namespace {

using engine::TimeSpan;
using testing::ElementsAre;
using testing::HasSubstr;
using Type = VEZCampaignType;

class CampaignsTest : public OfferTest {
 protected:
  static VEZCampaignManager& Manager() { return *VEZCampaignManager::Instance(); }
  // Goes through the manager's steps in order: first the infos are made, then the offers are
  // enabled, and just then is the current one looked up. A type without an offer gives "none".
  static std::string Check(Type type = Type::Custom) {
    Manager().CheckAndCreateCampaignInfos();
    Manager().EnableOffersInGame();
    const auto& current = Manager().CurrentOffer(type);
    return current ? current->campaignName : "none";
  }
  static TimeSpan TimeLeft() {
    // Reads the first sale in the record, so it needs a Check that has found an offer; on an empty
    // list at(0) throws.
    return Record().GetAllCurrentSpecialSales().at(0)->End() - engine::DateTime::UtcNow();
  }
};

TEST_F(CampaignsTest, ACampaignIsForThePlayersAndTheTimeThatItNames) {
  StartIn();
  SetLevel(20);
  // The prices add up to 5, which the limits of the fitting campaign meet exactly and a minimum of
  // 5.5 does not.
  Record().iapPurchaseHistory = {{.sku = "a", .price = 2}, {.sku = "b", .price = 3}};
  Record().ownedCostumes = {"tumbo_royal"};
  Record().AddNpcToInventory("PipWumple", *WumpleDatabase::Instance(), false, kInventoryLocation, {});

  // Level, language and money count only with this switch: a minimum level of 21 is passed at
  // level 20 without it and fails with it.
  const std::string segment = R"("doSegmentation": true, )";
  // The dates matter when the duration is 0; with the duration of 1 hour an end in 2020 does no
  // harm. A start that cannot be read sets no limit, but such an end makes the campaign invalid.
  // Of the characters listed as owned one is enough, and one that is owned is enough to fail the
  // list of those not owned.
  const std::pair<std::string, bool> cases[] = {
      {R"("isRunning": false)", false},
      {R"("durationHours": 0, "startDateString": "2027-03-01 00:00:00", "endDateString": "2027-03-02")",
       true},
      {R"("durationHours": 0, "startDateString": "2027-03-01 13:00:00", "endDateString": "2027-03-02")",
       false},
      {R"("durationHours": 0, "startDateString": "soon", "endDateString": "2027-03-02")", true},
      {R"("durationHours": 0, "startDateString": "2027-01-01", "endDateString": "later")", false},
      {R"("endDateString": "2020-01-01 00:00:00")", true},
      {R"("currentLevelMin": 21, "languageSegment": "Dutch")", true},
      {segment + R"("languageSegment": " ")", true},
      {segment + R"("languageSegment": "Dutch")", false},
      {segment + R"("currentLevelMin": 21)", false},
      {segment + R"("currentLevelMax": 19)", false},
      {segment + R"("minMoneySpent": 0, "maxMoneySpent": 0)", false},
      {segment + R"("minMoneySpent": 5.5)", false},
      {R"("wumpleOwned": ["MarlaWumple", "PipWumple"], "costumeOwned": ["tumbo_royal"])", true},
      {R"("wumpleOwned": ["MarlaWumple"])", false},
      {R"("wumpleNotOwned": ["MarlaWumple", "PipWumple"])", false},
      {R"("costumeOwned": ["brunko_chef"])", false},
      {R"("costumeNotOwned": ["tumbo_royal"])", false},
  };
  // Passes at level 20 with 5 spent. Each case is laid over it, so a single member decides the
  // result.
  const auto fitting =
      engine::FromJson<VEZCampaignData>(engine::Json::Parse(R"({"isRunning": true, "durationHours": 1,
      "currentLevelMin": 20, "currentLevelMax": 20, "minMoneySpent": 5, "maxMoneySpent": 5})"));
  for (const auto& [members, isValid] : cases)
    EXPECT_EQ(Manager().CheckIfValid(engine::FromJson(engine::Json::Parse("{" + members + "}"), fitting)),
              isValid)
        << members;
}

TEST_F(CampaignsTest, OnlyAHigherPriorityTakesOverAndWhatIsBoughtNeverReturns) {
  StartIn();
  const auto load = [](std::initializer_list<std::pair<const char*, int>> campaigns) {
    std::string list;
    for (auto [name, priority] : campaigns)
      list += std::string(list.empty() ? "" : ",") +
              R"({"isRunning": true, "durationHours": 1, "campaignType": 0,
          "campaignName": ")" +
              name + R"(", "priority": )" + std::to_string(priority) + "}";
    Manager().LoadCampaignsFromJson("[" + list + "]");
  };
  load({{"a", 5}, {"b", 5}});
  EXPECT_EQ(Check(Type::Location), "a");
  // An equal priority does not replace the current offer, even when the other campaign is now
  // listed first.
  load({{"b", 5}, {"a", 5}});
  EXPECT_EQ(Check(Type::Location), "a");
  load({{"b", 5}, {"a", 5}, {"c", 6}});
  EXPECT_EQ(Check(Type::Location), "c");
  Manager().MarkCampaignAsBought("c");
  Manager().OfferEndedWithoutBuying("c");
  // With c bought, a and b are equal again and neither is current, so the first in the list wins.
  EXPECT_EQ(Check(Type::Location), "b");
  Record().BuySpecialSale("b");  // As a sync with another device does.
  EXPECT_EQ(Check(Type::Location), "a");
  EXPECT_EQ(Check(Type::Custom), "none");
}

TEST_F(CampaignsTest, AnOffersClockGoesOnAfterAKillAndBeginsAnewWithTheCampaign) {
  StartIn();
  SetLevel(12);
  ASSERT_EQ(Check(), "WelcomeOffer");
  // Gives the started clock a few frames to reach the disk, since a killed game saves nothing
  // more.
  Play().Frames(5);
  Kill();
  Pass(TimeSpan::FromHours(30));
  StartIn();
  Check();
  // The offer lasts 168 hours, and the 30 spent while the game was dead count: 168 - 30 = 138.
  EXPECT_NEAR(TimeLeft().TotalHours(), 138, 0.1);

  Quit();
  // 30 + 139 = 169 hours are one more than the offer lasts, so the next check starts it again with
  // the full 168.
  Pass(TimeSpan::FromHours(139));
  StartIn();
  EXPECT_EQ(Check(), "WelcomeOffer");
  EXPECT_NEAR(TimeLeft().TotalHours(), 168, 0.1);
}

TEST_F(CampaignsTest, APlacesOfferEndsWithItsCampaign) {
  StartIn();
  SetLevel(60);
  ASSERT_EQ(Check(Type::Location), "WinterOffer");
  Play().Frames(5);
  Kill();
  Pass(TimeSpan::FromHours(30));
  StartIn();
  Check();
  const auto& winter = Manager().CurrentOffer(Type::Location);
  // Opened 30 hours into the campaign, the offer gets the 138 hours that are left and not a full
  // 168 of its own.
  Manager().CreateOfferLayoutAndOpen(winter);
  EXPECT_NEAR((winter->clickAction->End() - engine::DateTime::UtcNow()).TotalHours(), 138, 0.1);
}

TEST_F(CampaignsTest, DamagedTextsAreLoggedAndLeaveTheGamePlayable) {
  // The outer JSON is whole and carries the campaigns as a text, which breaks off; the failure
  // thus comes from reading that inner text.
  Serve("RemoteConfig/production.json", R"({"Campaigns": {"Campaigns": "[{\"campaignName\": "}})");
  StartIn();
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("Failed to load campaigns JSON")));

  // Damages the stored infos as well. Campaign a must load all the same, with one error logged.
  engine::Preferences::SetText("CampaignInfos", "[{");
  Manager().LoadCampaignsFromJson(
      R"([{"campaignName": "a", "campaignType": "Custom", "isRunning": true, "durationHours": 1}])");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to deserialize campaignInfos")));
  // Half an offer must not be sold.
  Manager().LoadCampaignsFromJson(R"([{"campaignName": "b", "clickAction": {"coinsAmount": "many"}}])");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("coinsAmount")));
  // The failed load of b has left a in place.
  EXPECT_EQ(Check(), "a");
}

TEST_F(CampaignsTest, EveryAuthoredOfferLastsAsItsCampaignAndHasAProductOfItsOwn) {
  StartIn();
  // An empty list would let the loop pass without checking anything.
  ASSERT_FALSE(Manager().downloadedCampaigns.empty());
  for (const auto& campaign : Manager().downloadedCampaigns) {
    const SpecialSaleData& offer = *campaign->clickAction;
    SCOPED_TRACE(campaign->campaignName);
    EXPECT_EQ(offer.offerId, campaign->campaignName);
    // One is in minutes and the other in hours, so 168 hours must stand as 10,080 minutes.
    EXPECT_EQ(offer.durationInMinutes, campaign->durationHours * 60);
    // The product has to lead back to this very offer, so two offers cannot share one.
    EXPECT_EQ(ProductGoods::Find(ProductIdOf(offer.sku))->id, offer.offerId);
    const auto *sale = PurchaseService::Instance().GetProductData(ProductIdOf(offer.sku)),
               *regular = PurchaseService::Instance().GetProductData(ProductIdOf(offer.originalSku));
    ASSERT_TRUE(sale && regular);
    EXPECT_LT(sale->price, regular->price);
    for (const std::string& id :
         {offer.titleLocalization, offer.mainTextLocalization, offer.secondaryTextLocalization})
      EXPECT_TRUE(Localization::HasTextId(id)) << id;
  }
}

}  // namespace
}  // namespace game
