/*
 * Follows offers from the moment they appear to the moment they are bought or run out: campaigns,
 * limited time slots, the location sale, flash sales and the bundle for repeated losses. The tests
 * mostly bring a player to a certain level, change the shared offer data where the authored one
 * isn't enough, and reopen the village so that its views take the change up. Purchases go through
 * the platform's sheet, and the record is then compared for goods, history and the time without
 * ads. Clock and network are set per device, so most cases that must not influence each other get
 * a device of their own.
 */
#include "content/records/SpecialSaleData.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Input.h"
#include "engine/files/Preferences.h"
#include "online/store/EmbeddedStore.h"
#include "playerdata/record/CostumesManager.h"
#include "services/analytics/UserLevelStats.h"
#include "services/consent/CoppaCompliance.h"
#include "services/messages/IAM.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/campaigns/VEZSaleButton.h"
#include "store/offers/CollectionSpecialSale.h"
#include "store/offers/FlashSale.h"
#include "store/offers/IamLocationSaleButton.h"
#include "store/offers/RetryOfferBundle.h"
#include "store/offers/SpecialSaleHomeButton.h"
#include "store/offers/SpecialSaleLevelInfo.h"
#include "store/offers/SpecialSalePopup.h"
#include "store/purchases/PurchaseDelivery.h"
#include "support/CutOffTexts.h"
#include "support/OfferTest.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/LTOSaleButton.h"

namespace game {
namespace {

using engine::TimeSpan;
using enum BoosterType;
using testing::IsEmpty;
using testing::StartsWith;

constexpr const char* kCampaignButton = "CampaignButton(Clone)";
// Without the "(Clone)" that the opened object carries: Await and IsOpen take this short name,
// while a lookup of the object itself uses the long one.
constexpr const char* kPopup = "SpecialSalePopup_v2";

class OffersTest : public OfferTest {
 protected:
  void Pay(const std::string& button) {
    Play().Tap(button);
    AnswerSheet("Buy");
  }
  // Waits for the popup first, so it may still be on its way when this is called. Serves for
  // failures as well as for successes.
  void Dismiss(const std::string& popup) {
    Await(popup);
    Picture(popup);
    Play().Back();
    Settle();
  }
  // Enters the village.
  void ExpectFromTheStart(const std::string& button) {
    Play().Tap("PlayButton");
    Play().WaitUntil("the village opens",
                     [] { return engine::World::Instance().ActiveSceneName() == "Collection"; });
    // A few frames only, and not the whole wait for the village: a button that comes later has to
    // fail here.
    Play().Frames(5);
    EXPECT_TRUE(Play().IsShown(button)) << "Later it would push another one from its place";
  }
  // Loads the village anew. Needed after a test has edited an offer, because the places that show
  // it are chosen when the village opens.
  void Reopen() {
    Play().Open("Collection");
    AwaitVillage();
  }
  static void SupplyFlashSale() {
    const engine::DateTime now = engine::DateTime::UtcNow();
    // The sale runs from an hour ago until an hour from now and allows three views and one
    // purchase.
    auto sale = std::make_shared<FlashSaleIAMData>(FlashSaleIAMData{now - TimeSpan::FromHours(1),
                                                                    now + TimeSpan::FromHours(1),
                                                                    "starterpack",
                                                                    2000,
                                                                    "Discount",
                                                                    {},
                                                                    3,
                                                                    1});
    int amount = 0;
    // Gives each booster its own amount: 1 SuperFill, 2 ColorClear, 3 StarShower and 4
    // RainbowBubble. A mix-up of kinds therefore shows in the numbers.
    for (BoosterType booster : {SuperFill, ColorClear, StarShower, RainbowBubble})
      sale->boosterRewards[booster] = ++amount;
    IAMSaleManager::Instance()->ActiveFlashSaleIAM = sale;
  }
  // Returns the campaign's own data, not a copy, so an edit changes the offer that the game shows.
  // It is null if no downloaded campaign has the name, and most callers dereference it at once.
  static std::shared_ptr<SpecialSaleData> OfferOf(const std::string& name) {
    for (const auto& campaign : VEZCampaignManager::Instance()->downloadedCampaigns)
      if (campaign->campaignName == name) return campaign->clickAction;
    return nullptr;
  }
  // In the history, toward the end of ads, and for days without them.
  void ExpectCountedOnce(int coins) {
    // Stops here if the history is empty, since the next lines read its first entry.
    ASSERT_EQ(Record().iapPurchaseHistory.size(), 1u);
    EXPECT_EQ(Record().iapPurchaseHistory[0].rewardAmount, coins);
    EXPECT_GT(Record().adFreePointsAccumulated, 0);
    // With one purchase on record the points equal its price; had it been counted twice, they
    // would be double.
    EXPECT_EQ(Record().adFreePointsAccumulated, Record().iapPurchaseHistory[0].price);
    EXPECT_GT(Record().interstitialGracePeriodEndDate, Now());
  }
  // Buys from the panel that belongs to the given popup. The rewards play in between, and
  // afterwards the same popup has to be there again.
  void BuyBelow(const std::string& popup) {
    Picture("offer-" + popup);
    Pay("Offer/Buy");
    WatchRewards();
    Await(popup);
  }
  // From a village in which the offer has two buttons.
  std::vector<std::pair<const char*, std::function<void()>>> WaysToBuy() {
    // The steps hold the fixture and run later, after the test has chosen a device and prepared
    // the offer. Each one ends with its popups dealt with, so the checks that follow are the same
    // for all places.
    return {
        {"popup",
         [this] {
           Play().Tap("CampaignButton(Clone)/Face");
           Await(kPopup);
           Pay("BuyRow/Buy");
           Dismiss("SalePurchaseCompletePopup");
         }},
        {"store",
         [this] {
           OpenStore();
           Picture("offer-store");
           Pay("CoinStoreButton WelcomeOffer/Card/Buy");
           Dismiss("PurchaseCompletePopup");
         }},
        {"pane",
         [this] {
           Play().Tap("CharactersTab");
           Settle();
           Picture("offer-pane");
           Pay("Sale/Buy");
           Dismiss("SalePurchaseCompletePopup");
         }},
        {"level",
         [this] {
           EnterLevel();
           Await("LevelInfoPopup");
           BuyBelow("LevelInfoPopup");
         }},
        {"lost",
         [this] {
           EnterLevel();
           Await("LevelInfoPopup");
           Lose();
           BuyBelow("VuvavedLosePopup");
         }},
    };
  }
  // Coins, rainbow bubbles, and how many things the village has.
  static std::tuple<int, int, int> Goods() {
    return {Coins(), Owned(RainbowBubble), static_cast<int>(Record().placematPositions.npcs->size())};
  }
};

TEST_F(OffersTest, ACampaignOpensOnceStaysAsAButtonAndEndsWithItsCountdown) {
  StartToPlay();
  MakeVeteran(16);
  EnterGame();
  Await(kPopup);
  Picture("offer-popup");
  // The campaign lasts 168 hours, of which a few seconds are gone.
  EXPECT_THAT(Play().TextOf("Stage/Countdown"), StartsWith("167:59:"));
  EXPECT_EQ(Play().TextOf("BuyRow/Buy/Label"), "$1.99");
  EXPECT_EQ(Play().TextOf("BuyRow/Buy/OldPrice"), "$4.99");
  AwaitVillage();

  Quit();
  // Takes 22 of the 168 hours away. As a little more has passed, the countdown then begins with
  // 145 and not 146.
  Pass(TimeSpan::FromHours(22));
  StartToPlay();
  MakeVeteran(16);
  ExpectFromTheStart(kCampaignButton);
  // Keeps the address of the first button, to find out whether the village replaces it once it has
  // settled.
  const engine::GameObject* button = &Play().Find(kCampaignButton);
  AwaitVillage();
  EXPECT_EQ(&Play().Find(kCampaignButton), button) << "A tap on the first one would be lost";
  EXPECT_FALSE(IsOpen(kPopup));
  EXPECT_THAT(Play().TextOf("CampaignButton(Clone)/Countdown"), StartsWith("145:"));

  // These are 146 hours, and with the 22 from before they make up the full 168, so the campaign is
  // over.
  Pass(TimeSpan::FromHours(6 * 24 + 2));
  Play().Frames(2);
  EXPECT_FALSE(Play().IsShown(kCampaignButton));
  EXPECT_THAT(Record().GetAllSpecialSales(), IsEmpty());
}

// After a start without a network it is asked again only a minute later.
TEST_F(OffersTest, APriceIsShownAsSoonAsTheStoreTellsIt) {
  AllowErrors("");
  Device().isOnline = false;
  StartToPlay();
  MakeVeteran(16);
  EnterGame();
  Await(kPopup);
  Picture("offer-without-a-price");
  EXPECT_EQ(Play().TextOf("BuyRow/Buy/Label"), "Buy");
  Device().isOnline = true;
  // Longer than the minute after which the store is asked again.
  Play().Wait(70);
  EXPECT_EQ(Play().TextOf("BuyRow/Buy/Label"), "$1.99");
}

TEST_F(OffersTest, WhereverAnOfferIsBoughtItGivesAllAndLeavesEveryPlace) {
  for (const auto& [place, buy] : WaysToBuy()) {
    SCOPED_TRACE(place);
    // A fresh device for each place, so that the offer is unsold again and the history holds one
    // purchase.
    UseDevice(place);
    StartInVillage(16);
    // The authored offer has no costume, decoration or home button.
    SpecialSaleData& offer = *OfferOf("WelcomeOffer");
    offer.costumes = {"tumbo_royal"};
    offer.npcUnlock.push_back("GoldenCupDecor");
    offer.isHomePlacement = true;
    Reopen();
    ASSERT_TRUE(Play().IsShown("HomeButton(Clone)"));
    // Noted after the village was reopened and right before buying, so that only the purchase lies
    // between the two counts.
    const auto [coins, rainbows, placeables] = Goods();

    buy();
    // One of the two new placeables is the decoration added above.
    EXPECT_EQ(Goods(), std::tuple(coins + 3300, rainbows + 2, placeables + 2));
    EXPECT_TRUE(Record().OwnsWumple("HazelWumple"));
    EXPECT_THAT(Record().ownedCostumes, testing::Contains("tumbo_royal"));
    for (const char* view :
         {kCampaignButton, "HomeButton(Clone)", "Sale", "Offer/Buy", "SpecialSalePopup_v2(Clone)"})
      EXPECT_FALSE(Play().IsShown(view)) << view;
    EXPECT_THAT(Record().GetAllCurrentSpecialSales(), IsEmpty());
    ExpectCountedOnce(3300);
    EXPECT_FALSE(VEZCampaignManager::Instance()->CurrentOffer(VEZCampaignType::Custom));
  }
}

// The store opens above a pane that is already built. The bought card has to appear in that pane
// without the tab being tapped again.
TEST_F(OffersTest, WhatIsBoughtAboveAPaneIsInIt) {
  const std::tuple<const char*, const char*, int, std::string> panes[] = {
      {"CharactersTab", "HazelWumple/Face/Buttons/Place", 16, "WelcomeOffer"},
      {"DecorationsTab", "GoldenCupDecor/Face/Buttons/Place", 16, "WelcomeOffer"},
      {"WardrobeTab", "zinnet_sunhat/Owned", 90, "WardrobeOffer"},
  };
  for (const auto& [tab, card, level, offer] : panes) {
    SCOPED_TRACE(tab);
    UseDevice(tab);
    StartInVillage(level);
    SpecialSaleData& goods = *OfferOf(offer);
    // Tells the two offers apart by their costumes: one without any gets a decoration added, the
    // other has its first costume replaced by the one whose card is looked for.
    const bool hasDecoration = goods.costumes.empty();
    if (hasDecoration)
      goods.npcUnlock.push_back("GoldenCupDecor");
    else
      goods.costumes[0] = "zinnet_sunhat";
    Reopen();
    Play().Tap(tab);
    Settle();
    EXPECT_FALSE(Play().IsShown(card));
    const int unseen = engine::FindFirst<CollectionPanesController>()->DecorationsBadgeCount;
    Play().Tap("TopBar/CoinCounter/PlusButton");
    Settle();
    Play().Tap("ShortView/More");
    Settle();
    Play().ScrollTo("CoinStoreButton " + offer + "/Card/Buy");
    Pay("CoinStoreButton " + offer + "/Card/Buy");
    Await("PurchaseCompletePopup");
    // The flag counts as a number here: the badge goes up by 1 for the added decoration and stays
    // as it was for the wardrobe's offer.
    EXPECT_EQ(engine::FindFirst<CollectionPanesController>()->DecorationsBadgeCount, unseen + hasDecoration);
    Dismiss("PurchaseCompletePopup");
    Picture(std::string("bought-above-") + tab);
    EXPECT_TRUE(Play().IsShown(card));
  }
}

// After a level the village leaves the player free for some seconds before it chooses the offers.
TEST_F(OffersTest, ATapReachesItsOfferThoughAnotherBeginsMeanwhile) {
  StartInVillage(45);
  constexpr int kThumb = 7;  // It only holds the phone.
  engine::Input::TouchDown(kThumb, {270, 420});
  Play().Frames(2);
  // Presses without letting go. The release comes only after the second offer has begun, so the
  // tap spans the change.
  Play().Press(Play().Find(kCampaignButton).Get<engine::RectTransform>()->OnScreen().Center());
  Play().Frames(2);
  // Raises the player from level 45 to 52, where the location campaign begins too; the next two
  // calls make the village take it up at once.
  MakeVeteran(52);
  VEZCampaignManager::Instance()->CheckAndCreateCampaignInfos();
  VEZCampaignManager::Instance()->EnableOffersInGame();
  Play().Frames(2);
  Picture("offers-two");
  EXPECT_TRUE(VEZCampaignManager::Instance()->CurrentOffer(VEZCampaignType::Location));
  // The thumb goes up first while the other finger still presses, which must not end or spoil the
  // tap on the button.
  engine::Input::TouchUp(kThumb, {270, 420});
  Play().Frames(2);
  Play().Release();
  Await(kPopup);
  // The popup's text tells which of the two offers the tap has reached.
  EXPECT_EQ(Play().TextOf("SpecialSalePopup_v2(Clone)/Frame"), "The harvest is in, and a guest is here!");
  Dismiss(kPopup);
  const auto buttons = engine::FindAll<VEZSaleButton>();
  EXPECT_EQ(buttons.size(), 2u);
  for (const auto* button : buttons)
    EXPECT_LT(button->Object().Get<engine::RectTransform>()->OnScreen().x, engine::Screen::Size().x);
}

TEST_F(OffersTest, AnOfferEndsWhenThePlayerGetsItsGoodsElsewhere) {
  StartInVillage(85);
  ASSERT_TRUE(Play().IsShown(kCampaignButton));
  const auto offer = OfferOf("WardrobeOffer");
  Play().Tap("CampaignButton(Clone)/Face");
  Await(kPopup);
  // Hands the costumes over directly while the offer's popup is open, which leaves the offer with
  // nothing to sell.
  for (const std::string& costume : offer->costumes) CostumesManager::AddCostumeToPlayer(costume);
  Play().Frames(2);
  EXPECT_FALSE(Play().IsShown(kCampaignButton));
  EXPECT_THAT(Record().GetAllCurrentSpecialSales(), IsEmpty());
  Play().Tap("BuyRow/Buy");
  Play().Wait(1);
  EXPECT_FALSE(IsOpen(kPopup));
  EXPECT_FALSE(Play().IsShown("StoreSheet")) << "a popup that is still open sells it no more";
  // The offer must not come back when the village chooses its offers anew.
  Reopen();
  EXPECT_FALSE(Play().IsShown(kCampaignButton));
}

TEST_F(OffersTest, NoOfferGivesWhatItsPlayersCannotUseYet) {
  StartIn();
  const auto boosters = engine::Load<BoosterDatabase>("BoosterDatabase");
  // Looks at the level just before the first one the offer is made for: with 16 it asks about 15.
  // Kinds without booster data have no lock and pass.
  const auto check = [&](const std::string& offer, int firstLevel, const auto& goods) {
    for (const auto& [kind, amount] : goods)
      EXPECT_FALSE(boosters->HasBoosterData(kind) && boosters->BoosterIsLocked(kind, firstLevel - 1))
          << offer << ": " << engine::EnumName(kind);
  };
  // The loops would pass without checking anything if the lists were empty, so both are asserted
  // to hold something first.
  ASSERT_FALSE(GameConstants::RetryOfferConfig.empty());
  for (const RetryOfferConfig& retry : GameConstants::RetryOfferConfig)
    check(retry.offerId, retry.minLevel, retry.storeItem->boosterQuantityData);
  ASSERT_FALSE(VEZCampaignManager::Instance()->downloadedCampaigns.empty());
  for (const auto& campaign : VEZCampaignManager::Instance()->downloadedCampaigns) {
    check(campaign->campaignName, campaign->currentLevelMin, campaign->clickAction->GetItemsFromSale());
    for (const std::string& costume : campaign->clickAction->costumes)
      EXPECT_LE(CostumesManager::GetCostumeData(costume)->unlockLevel, campaign->currentLevelMin) << costume;
  }
}

TEST_F(OffersTest, APanelThatIsGoneStillDeliversAndOneThatFailsKeepsItsOffer) {
  StartIn();
  auto& panel = Show<SpecialSaleLevelInfo>("Store/Offers/LevelPanel");
  panel.SetData(OfferOf("HarvestOffer"));
  // The second offer has to replace the first: four children are its goods alone, without those of
  // the offer set before.
  panel.SetData(OfferOf("WelcomeOffer"));
  EXPECT_EQ(Play().Find("Goods").Children().size(), 4u);
  int done = 0;
  panel.DoneEvent.Add([&] { ++done; });
  const int coins = Coins();
  panel.Buy();
  // A second call while the first order is still open. One refusal ends both, so a single sheet is
  // answered and the event comes once.
  panel.Buy();
  AnswerSheet("Cancel");
  Dismiss("PurchaseFailPopup");
  EXPECT_EQ(done, 1);
  EXPECT_EQ(Coins(), coins);

  panel.Buy();
  // Destroys the panel between the order and its answer, so the goods can't depend on it. The
  // reference is dead from here on and must not be used.
  engine::DestroyNow(&panel.Object());
  AnswerSheet("Buy");
  Settle();
  EXPECT_EQ(Coins(), coins + 3300);
  EXPECT_FALSE(NewPopupService::Instance()->IsLoadingIndicatorVisible());
  EXPECT_TRUE(IsOpen("SalePurchaseCompletePopup")) << "or nobody tells of the goods";
}

TEST_F(OffersTest, BackEndsTheWaitForASilentStoreAndClosesNothingElse) {
  StartToPlay();
  MakeVeteran(16);
  EnterGame();
  Await(kPopup);
  online::StoreFaults faults;
  faults.isSilent = true;
  Pay("BuyRow/Buy");
  // The store is silent, so the game is still waiting. This Back has to end that wait and leave
  // the offer's popup beneath it open.
  Play().Back();
  Play().Frames(2);
  EXPECT_TRUE(IsOpen(kPopup));
  Dismiss("PurchaseFailPopup");
  // Once the store speaks again, the payment given up on is still delivered and is counted like
  // any other.
  faults.isSilent = false;
  WatchRewards();
  ExpectCountedOnce(3300);
}

TEST_F(OffersTest, AnOffersArtIsFetchedAndItsHomeButtonLeadsWhereItsFlagsSay) {
  SetDate("2027-03-24T12:00:00Z");
  StartInVillage(55);
  EXPECT_FALSE(Play().IsShown("HomeButton(Clone)")) << "the campaign has a button already";
  OfferOf("HarvestOffer")->isHomePlacement = true;
  Reopen();
  const auto& picture = *Play().Find("HomeButton(Clone)/Face/Picture").Get<engine::ImageView>();
  // The picture is fetched after the button is already on the screen; until then no sprite
  // overrides the built-in one.
  Play().WaitUntil("its art has come", [&] { return picture.OverrideSprite() != nullptr; });
  Picture("offer-village");
  Play().Tap("HomeButton(Clone)/Face");
  Await(kPopup);
  EXPECT_EQ(Play().Find("ForTheVillage").Children().size(), 2u);
  EXPECT_EQ(Play().Find("Stage/Resources").Children().size(), 3u);
  Dismiss(kPopup);

  // The button's target follows the flags in turn: the offer's popup, then the store, then the
  // pane. Each step switches off the target before it, and the button reads the flags at the tap,
  // without a new visit.
  OfferOf("HarvestOffer")->mustShowGamePopUp = false;
  Play().Tap("HomeButton(Clone)/Face");
  Dismiss("CoinStoreV2Popup");
  OfferOf("HarvestOffer")->mustShowInCollectionShop = false;
  OfferOf("HarvestOffer")->isWumpleCollectionPlacement = true;
  Play().Tap("HomeButton(Clone)/Face");
  Settle();
  Picture("offer-pane-art");
  EXPECT_TRUE(Play().IsShown("Sale/Buy"));
}

TEST_F(OffersTest, EveryOffersTextsFitItsViewsInEveryLanguage) {
  StartIn();
  auto& popup = *NewPopupService::Instance()->GetPopup<SpecialSalePopup>(kPopup);
  // All views stand open together, so one search per offer and language covers them all.
  NewPopupService::Instance()->OpenAndCloseOthers(&popup);
  auto& levelPanel = Show<SpecialSaleLevelInfo>("Store/Offers/LevelPanel");
  auto& villagePanel = Show<CollectionSpecialSale>("Village/Sales/Panel");
  villagePanel.Object().SetActive(true);
  auto& homeButton = Show<SpecialSaleHomeButton>("Village/Sales/HomeButton");
  Settle();
  std::set<std::string> cutOff;
  for (const std::string& language : Localization::GetActiveLanguages()) {
    Localization::SetLanguage(language);
    for (const auto& campaign : VEZCampaignManager::Instance()->downloadedCampaigns) {
      const auto& offer = campaign->clickAction;
      popup.SetData(offer);
      // A view gets just the offers that are placed in it, except for the home button and the
      // popup, which are tried with each one.
      if (offer->isLevelPlacement) levelPanel.SetData(offer);
      if (offer->isWumpleCollectionPlacement || offer->isWardrobeCollectionPlacement) {
        villagePanel.SetData(offer);
        villagePanel.Init();
      }
      homeButton.SetData(offer);
      homeButton.Init();
      // The texts have to be laid out with the new offer before they can be measured.
      Play().Frames(2);
      FindCutOffTexts(offer->offerId, cutOff);
    }
  }
  EXPECT_THAT(cutOff, IsEmpty());
}

TEST_F(OffersTest, LimitedTimeSlotsKeepToTheServersClockAndEmptyWhenBoughtOrEnded) {
  SetDate("2027-03-24T12:00:00Z");
  for (int days : {-20, 20}) {
    // Sets the device's clock twenty days behind and then twenty ahead, while the date set above
    // stays the same. Slots that followed the device would be empty or run out.
    UseDevice(std::to_string(days)).clockAhead = TimeSpan::FromDays(days);
    StartInVillage(30, [&] { VuvavedSaveService::Record()->timeOfInstall = Now(); });
    EXPECT_TRUE(Play().IsShown("Slot1/Face/Goods"));
    EXPECT_TRUE(Play().IsShown("Slot2/Face/Decoration"));
    EXPECT_NE(Play().TextOf("Slot1/Countdown"), "00:00:00");
  }

  UseDevice("punctual");
  StartInVillage(30);
  Play().Tap("Slot2/Face");
  Await("CoinStoreV2Popup");
  // Looks up what slot 2 sells at this moment instead of naming a bundle. Counts on there being
  // one, as the result is dereferenced at once.
  const auto bundle = *std::ranges::find_if(GameConstants::StoreItemDataInfos, [&](const auto& item) {
    return item->ltoSlot == 2 && item->IsOnOffer(Now());
  });
  Pay("CoinStoreButton " + bundle->id + "/Card/Buy");
  Dismiss("PurchaseCompletePopup");
  // Buying empties the bought slot alone; the other one goes only when its time is over, a week
  // later.
  EXPECT_TRUE(Play().IsShown("Slot1"));
  EXPECT_FALSE(Play().IsShown("Slot2"));
  Pass(TimeSpan::FromDays(7));
  Play().Frames(2);
  EXPECT_FALSE(Play().IsShown("Slot1"));
}

TEST_F(OffersTest, LimitedTimeSlotsAreFilledOnceThereIsANetwork) {
  SetDate("2027-03-24T12:00:00Z");
  StartInVillage(30);
  AllowErrors("");
  // The village has been visited with a network before, so the start that follows is offline but
  // not the player's first.
  Quit();
  Device().isOnline = false;
  StartToPlay();
  EnterGame();
  AwaitVillage();
  EXPECT_FALSE(Play().IsShown("Slot1"));
  Device().isOnline = true;
  Play().Wait(12);
  EXPECT_TRUE(Play().IsShown("Slot1"));
}

TEST_F(OffersTest, TheLocationSaleRunsUntilItsPackIsBoughtAndAMinorSeesNoSaleButtons) {
  StartToPlay();
  MakeVeteran(8);
  Record().NewLocationIdForSale = "beachLocation";
  // Written to the record before the village opens, as ticks. With ninety minutes to go, the
  // countdown begins with 1:29 shortly after.
  Record().NewLocationSaleEndTime = (Now() + TimeSpan::FromMinutes(90)).Ticks();
  ExpectFromTheStart("LocationSaleButton");
  AwaitVillage();
  const engine::Ref<IamLocationSaleButton> button = engine::FindFirst<IamLocationSaleButton>();
  // Lets a frame pass before asking, so the button has had the chance to take up the latest
  // change.
  const auto isVisible = [&] {
    Play().Frames();
    return button->IsVisible();
  };
  ASSERT_TRUE(isVisible());
  ASSERT_TRUE(Play().IsShown("Slot1"));
  Picture("offer-location");
  EXPECT_THAT(Play().TextOf("LocationSaleButton"), testing::HasSubstr("1:29:"));
  EXPECT_EQ(button->GetNextIamTriggerString(), "gymLocation");
  Play().Tap("LocationSaleButton/Face");
  EXPECT_EQ(IAM::lastRequestor(), "saleButton-beachLocation");

  engine::Preferences::SetInt(CoppaCompliance::playerPrefsAgeKey, 9);
  // The slots' button is set up again by hand after the age has changed; the location sale's
  // button needs just the next frame.
  engine::FindFirst<LTOSaleButton>()->Setup();
  EXPECT_FALSE(isVisible());
  EXPECT_FALSE(Play().IsShown("Slot1"));
  engine::Preferences::SetInt(CoppaCompliance::playerPrefsAgeKey, 30);

  // Reports a delivered product directly, without going through the store. An ordinary coin pack
  // leaves the sale running, a location pack ends it.
  PurchaseService::Instance().ProductFulfilled()({.id = ProductIdOf("coinpack1")});
  EXPECT_TRUE(isVisible());
  PurchaseService::Instance().ProductFulfilled()({.id = ProductIdOf("locationpack2")});
  EXPECT_FALSE(isVisible());
}

TEST_F(OffersTest, AFlashSaleIsShownAndSoldOnlySoManyTimes) {
  StartIn();
  SupplyFlashSale();
  // Runs the action that looks for a flash sale and tells whether its popup has opened. Each
  // showing uses up one of the three views.
  const auto visit = [&] {
    StartAction(R"({"do": "CheckActiveFlashSaleAction"})");
    Settle();
    return IsOpen("FlashSalePopup");
  };
  ASSERT_TRUE(visit());
  EXPECT_EQ(Play().TextOf("Stage/Coins"), "2,000 COINS");
  EXPECT_EQ(Play().TextOf("Boosters/Quantity"), "x3");
  Dismiss("FlashSalePopup");
  EXPECT_TRUE(IsDone());

  ASSERT_TRUE(visit());
  Play().Tap("BuyRow/Buy");
  // A refused payment uses up a view but not the purchase, so the next visit can still sell.
  AnswerSheet("Cancel");
  Dismiss("PurchaseFailPopup");
  EXPECT_TRUE(IsDone());

  ASSERT_TRUE(visit());
  const auto [coins, rainbows, placeables] = Goods();
  Pay("BuyRow/Buy");
  WatchRewards();
  EXPECT_TRUE(IsDone());
  EXPECT_EQ(Goods(), std::tuple(coins + 2000, rainbows + 4, placeables));
  ExpectCountedOnce(2000);
  FlashSaleIAMData& sale = *IAMSaleManager::Instance()->ActiveFlashSaleIAM;
  // By now there were three views and one purchase. Four allowed views alone don't help, because
  // the one purchase is used up; with two purchases allowed as well it may be shown, and with
  // three views it may not again.
  sale.maxViewCount = 4;
  EXPECT_FALSE(visit());
  sale.maxPuchaseCount = 2;
  EXPECT_TRUE(sale.IsAllowedToBeShown());
  sale.maxViewCount = 3;
  EXPECT_FALSE(sale.IsAllowedToBeShown());
}

// It runs from an hour ago until an hour from now. The player comes into the village, and again three hours
// later.
TEST_F(OffersTest, AFlashSaleIsShownWhileItRunsWhateverTheDevicesClockSays) {
  const struct {
    const char* name;
    // The first value holds while the game starts, the second from just before the village opens.
    // "put right" thus starts 30 days ahead and is correct when the sale is chosen.
    double daysAhead, daysAheadLater;
    bool isOnline;
  } clocks[] = {{"right", 0, 0, true},      {"a year ahead", 365, 365, true}, {"a day behind", -1, -1, true},
                {"put right", 30, 0, true}, {"put wrong", 0, 30, true},       {"offline", 0, 0, false}};
  for (const auto& clock : clocks) {
    SCOPED_TRACE(clock.name);
    UseDevice(clock.name);
    // A first run comes before the clock or the network is changed, so the offline case isn't the
    // device's first start.
    Start("");
    Play().Wait(6);
    Quit();
    // Taken once, before the device's clock is changed, and used for both visits. The sale's hours
    // therefore stay where they are while the player is away.
    const engine::DateTime now = Now();
    const auto isShown = [&] {
      VuvavedSaveService::Record()->timeOfInstall = now;            // No gift is due.
      VEZCampaignManager::Instance()->downloadedCampaigns.clear();  // Nor does another offer come first.
      // The counter is compared before and after the visit, so a popup that has already been
      // closed while the village settled is still noticed.
      const int views = engine::Preferences::GetInt(FlashSaleIAMData::kViewCountKey);
      // Replaces the hours from SupplyFlashSale, which start anew at each call; with those the
      // sale would be running at the second visit too.
      IAMSaleManager::Instance()->ActiveFlashSaleIAM->activeStartDate = now - TimeSpan::FromHours(1);
      IAMSaleManager::Instance()->ActiveFlashSaleIAM->activeEndDate = now + TimeSpan::FromHours(1);
      EnterGame();
      AwaitVillage();
      return engine::Preferences::GetInt(FlashSaleIAMData::kViewCountKey) > views;
    };
    Device().isOnline = clock.isOnline;
    if (!clock.isOnline) AllowErrors("");
    Device().clockAhead = TimeSpan::FromDays(clock.daysAhead);
    StartToPlay();
    MakeVeteran(30);
    SupplyFlashSale();
    Device().clockAhead = TimeSpan::FromDays(clock.daysAheadLater);
    EXPECT_TRUE(isShown());
    Quit();
    // The sale ended one hour after the first visit, so it has been over for two when the player
    // returns.
    Pass(TimeSpan::FromHours(3));
    StartToPlay();
    SupplyFlashSale();
    EXPECT_FALSE(isShown());
  }
}

TEST_F(OffersTest, TheThirdLossOfALevelBringsTheRetryBundle) {
  StartInVillage(16);
  EnterLevel();
  Await("LevelInfoPopup");
  EXPECT_FALSE(Play().IsShown("RetryBundle"));
  // The bundle is looked for on the next entry into the level, after the village, and not in the
  // popup of the third loss.
  for (int loss = 0; loss < 3; ++loss) Lose();
  Play().Tap("CloseButton");
  AwaitVillage();
  EnterLevel();
  Await("LevelInfoPopup");
  Picture("offer-retry");
  EXPECT_EQ(Play().TextOf("RetryBundle/Card/Buy"), "$2.99");
  const int coins = Coins();
  Pay("RetryBundle/Card/Buy");
  Dismiss("SalePurchaseCompletePopup");
  EXPECT_EQ(Coins(), coins + 2500);
  ExpectCountedOnce(2500);
}

TEST_F(OffersTest, ARetryOfferAnswersItsOwnRunOfWinsAndLosses) {
  StartIn();
  // A copy, because the loop below overwrites the list it comes from.
  const RetryOfferConfig authored = GameConstants::RetryOfferConfig.at(0);
  RetryOfferConfig anyLevel = authored, wins = authored, comeback = authored;
  // The first variant counts losses on any level; the other two no longer answer to losses alone
  // but to wins, or to a win after losses.
  anyLevel.sameLevel = wins.loseOffer = comeback.loseOffer = false;
  wins.winOffer = comeback.winLoseOffer = true;
  wins.winTimes = 2;
  struct Case {
    // Refers to one of the variants above, which therefore have to live as long as the table.
    const RetryOfferConfig& offer;
    int level, wins, losses, lossesHere;
    bool wonLast, isOffered;
  };
  // Rows differ in as little as possible. Three losses with two of them here fail the authored
  // offer but satisfy the variant for any level; a win after three losses brings the comeback,
  // after two it doesn't; two wins count only while the last game was won.
  const Case cases[] = {
      {authored, 15, 0, 3, 3, false, true},  {authored, 14, 0, 3, 3, false, false},
      {authored, 15, 1, 3, 2, false, false}, {anyLevel, 15, 1, 3, 2, false, true},
      {anyLevel, 15, 1, 3, 0, true, false},  {comeback, 15, 1, 3, 0, true, true},
      {comeback, 15, 1, 2, 0, true, false},  {wins, 15, 2, 0, 0, true, true},
      {wins, 15, 2, 1, 1, false, false},     {wins, 15, 1, 0, 0, true, false},
  };
  for (const Case& c : cases) {
    GameConstants::RetryOfferConfig = {c.offer};
    SetLevel(c.level);
    *UserLevelStats::sessionWin = c.wins;
    *UserLevelStats::sessionLose = c.losses;
    *UserLevelStats::sessionSameLevelLose = c.lossesHere;
    *UserLevelStats::sessionLastWin = c.wonLast;
    // The pointer difference gives the row's index, counted from 0, to find a failing case in the
    // table.
    EXPECT_EQ(RetryOfferBundle::FindBundleOnOffer() != nullptr, c.isOffered) << "case " << &c - cases;
  }
}

}  // namespace
}  // namespace game
