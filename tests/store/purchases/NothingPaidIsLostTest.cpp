/*
 * Checks for a list of sellers that a payment ends in exactly the goods that were ordered,
 * whatever happens before they are delivered. Order takes a purchase up to the platform's sheet;
 * then the game is killed, the store falls silent, the disk is full, or another device or player
 * steps in. At a later start the village's action or CollectLatePurchase settles what is pending,
 * and the goods are compared. UseDevice keeps runs apart and has to come before the start. The
 * later tests look at single risks with coin pack 3, bundles and links.
 */
#include "content/records/SpecialSaleData.h"
#include "content/records/StoreItemData.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/protection/Encryption.h"
#include "online/identity/client/Identity.h"
#include "online/store/EmbeddedStore.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/offers/CollectionSpecialSale.h"
#include "store/offers/FlashSale.h"
#include "store/offers/FlashSalePopup.h"
#include "store/offers/RetryOfferBundle.h"
#include "store/offers/SpecialSaleLevelInfo.h"
#include "store/offers/SpecialSalePopup.h"
#include "store/older/CoinStorePopup.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseDelivery.h"
#include "story/links/Deeplinks.h"
#include "support/OfferTest.h"

namespace game {
namespace {

class NothingPaidIsLostTest : public OfferTest, public testing::WithParamInterface<std::string> {
 protected:
  // Sets the stage at each start, also at the one after a kill. The reduced bundle and the flash
  // sale are put into the running game, so they have to come after StartIn.
  void Begin() {
    StartIn();
    ReduceBundle2();
    IAMSaleManager::Instance()->ActiveFlashSaleIAM =
        std::make_shared<FlashSaleIAMData>(FlashSaleIAMData{.sku = "starterpack",
                                                            .coins = 700,
                                                            .discountKey = "Discount",
                                                            .boosterRewards = {{BoosterType::SuperFill, 2}}});
  }

  std::shared_ptr<SpecialSaleData> StartOffer() {
    SetLevel(30);
    VEZCampaignManager::Instance()->CheckAndCreateCampaignInfos();
    VEZCampaignManager::Instance()->EnableOffersInGame();
    // at(0) throws if the campaign has started no offer. The costume makes the offer carry goods
    // of this kind too, which GoodsAfterNextStart lists.
    const auto offer = Record().GetAllCurrentSpecialSales().at(0);
    offer->costumes = {"tumbo_royal"};
    return offer;
  }
  template <class Popup>
  Popup& Open(
      const std::string& key, const std::function<void(Popup&)>& fill = [](Popup&) {}) {
    Popup& popup = *NewPopupService::Instance()->GetPopup<Popup>(key);
    fill(popup);
    NewPopupService::Instance()->OpenAndCloseOthers(&popup);
    Settle();
    return popup;
  }
  template <class Panel>
  void BuyInPanel(const std::string& path) {
    const auto offer = StartOffer();
    Panel& panel = Show<Panel>(path);
    panel.Object().SetActive(true);
    panel.SetData(offer);
    panel.Buy();
  }

  // Up to the platform's question.
  void Order(const std::string& seller) {
    // Three sellers differ only in the card that is tapped in the store, so they are looked up
    // here; the others have their own way to the sheet.
    const std::map<std::string, std::string> inStore{
        {"CoinPack", "COIN_PACK3"}, {"SalePrice", "BUNDLE_PACK2"}, {"BundleWithBackups", "BUNDLE_PACK8"}};
    if (inStore.contains(seller)) {
      PurchaseDelivery::AddToPlaceables("CloveWumple");
      OpenStore(ViewLocation::CoinConversion);
      TapPrice(inStore.at(seller));
    } else if (seller == "LimitedTimeBundle" || seller == "OfferInStore") {
      if (seller == "OfferInStore") StartOffer();
      OpenStore();
      // Buys the first card of the short view, whatever it is. StartOffer above is what makes it
      // the offer and not the limited-time bundle.
      Play().Find("ShortView").GetInChildren<CoinStoreButton>()->HandleButtonClick();
    } else if (seller == "OfferPopup") {
      StartOffer();  // It opens by itself.
      Await("SpecialSalePopup_v2");
      engine::FindFirst<SpecialSalePopup>()->Buy();
    } else if (seller == "LevelPanel") {
      BuyInPanel<SpecialSaleLevelInfo>("Store/Offers/LevelPanel");
    } else if (seller == "VillagePanel") {
      BuyInPanel<CollectionSpecialSale>("Village/Sales/Panel");
    } else if (seller == "RetryBundle") {
      auto& bundle = Show<RetryOfferBundle>("Store/Offers/RetryBundle");
      bundle.SetData(GameConstants::RetryOfferConfig.at(0).storeItem);
      bundle.HandleButtonClick();
    } else if (seller == "FlashSale") {
      const auto fill = [](auto& popup) { popup.SetData(IAMSaleManager::Instance()->ActiveFlashSaleIAM); };
      Open<FlashSalePopup>("FlashSalePopup", fill).Buy();
    } else if (seller == "OlderStore") {
      Open<CoinStorePopup>("CoinStorePopup");
      Play().Tap("Row3");
    } else {
      // Every name not handled above ends here, so a mistyped seller would be tested as a link.
      Deeplinks::Process(R"(iap-{"sku": "whalepack2", "coins": 900, "starShower": 2})");
    }
    // What the order has changed is saved and synced before anything is paid. Otherwise KillAtSave
    // could count these saves among those of the payment.
    VuvavedSaveService::Instance()->Save(false);
    AwaitSync();
  }

  // Every offer is over, and all that is still sold gives something else.
  static void ChangeAllThatIsSold() {
    IAMSaleManager::Instance()->ActiveFlashSaleIAM = nullptr;
    VEZCampaignManager::Instance()->downloadedCampaigns.clear();
    Record().activeSpecialSales.clear();
    Record().temporalSpecialSales.clear();
    // Each item is left with a single coin, so goods taken from the current tables and not from
    // the order would differ at once.
    const auto change = [](StoreItemData& item) {
      item.coinValue = 1;
      item.wumpleberryValue = 0;
      item.boosterQuantityData.clear();
      item.wumpleIdList.clear();
      item.wumpleIdBackups.clear();
    };
    for (const auto& item : GameConstants::StoreItemDataInfos) change(*item);
    for (const auto& offer : GameConstants::RetryOfferConfig) change(*offer.storeItem);
  }

  // All that a purchase can change, after the village has settled what is pending.
  std::string GoodsAfterNextStart(const std::function<void()>& prepare = [] {}) {
    Begin();
    // Has to come after Begin, which puts the flash sale back, and before the action that settles
    // the payment.
    prepare();
    // Read before the action settles the payment. Rewards are watched only if something was
    // pending, since otherwise none are shown.
    const bool isPending = !PurchaseService::Instance().GetUnfulfilledProducts().empty();
    StartAction(R"({"do": "FulfillUnfulfilledAction"})");
    if (isPending) WatchRewards();
    AwaitDone();
    EXPECT_TRUE(PurchaseService::Instance().GetUnfulfilledProducts().empty());

    std::string goods =
        std::to_string(Coins()) + " coins, " + std::to_string(WumpleInventory::WumpleBerryCount());
    goods += " berries, " + std::to_string(Record().extraHearts) + " lives " +
             engine::ToJson(Record().boosterInventory).Write();
    for (const std::string& costume : Record().ownedCostumes) goods += costume + " ";
    goods += engine::ToJson(Record().boughtSpecialSales).Write();
    // The hours left are compared and not the end itself, which would differ from run to run.
    if (Record().unlimitedHeartsEndTime > engine::DateTime::UtcNow())
      goods +=
          std::to_string((Record().unlimitedHeartsEndTime - engine::DateTime::UtcNow()).Hours()) + " hours";
    for (const NpcPlacematData& placed : Record().placematPositions.All()) goods += " " + placed.npcId;
    for (const auto& item : GameConstants::StoreItemDataInfos)
      if (!item->saleId.empty() && item->IsMarkedAsBought()) goods += " " + item->saleId;
    goods += " " + std::to_string(Record().iapPurchaseHistory.size()) + " payments";
    Quit();
    return goods;
  }
};

TEST_P(NothingPaidIsLostTest, KilledAnywhereAfterPayingThePlayerHasTheGoodsOnce) {
  std::vector<std::string> outcomes;
  // After each save, of which the first comes before any goods, and at last when all is done.
  for (bool wasKilled = true; wasKilled;) {
    // Run n is killed at save n of the payment, on a device of its own. With three saves, runs 1
    // to 3 are killed; the fourth never reaches its save, KillAtSave returns false and the loop
    // ends after that outcome.
    const int save = static_cast<int>(outcomes.size()) + 1;
    UseDevice("phone" + std::to_string(save));
    Begin();
    const int coins = Coins();
    Order(GetParam());
    const auto pay = [&] {
      AnswerSheet("Buy");
      Play().WaitUntil("the goods are there", [&] { return Coins() > coins; });
    };
    wasKilled = KillAtSave(save, pay);
    // The last run is killed too, once its goods have come, so that it goes through the same next
    // start as the others.
    if (!wasKilled) Kill();
    outcomes.push_back(GoodsAfterNextStart());
  }
  // The last outcome is the one without a kill at a save, so more than two means that at least two
  // saves were hit.
  EXPECT_GT(outcomes.size(), 2u);
  EXPECT_THAT(outcomes, testing::Each(outcomes.back()));
}

TEST_P(NothingPaidIsLostTest, WhoThinksForLongOnThePlatformsSheetIsToldOfNoFailure) {
  Begin();
  const int coins = Coins();
  Order(GetParam());
  Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
  // At fifty times the speed the game's own waiting times can run out while the sheet is
  // unanswered. The scale is global and is set back before the answer.
  engine::Time::SetScale(50);
  Play().Wait(5);
  engine::Time::SetScale(1);
  EXPECT_FALSE(IsOpen("PurchaseFailPopup"));
  AnswerSheet("Buy");
  Play().WaitUntil("the goods are there", [&] { return Coins() > coins; });
  Play().Wait(1);
  EXPECT_FALSE(IsOpen("PurchaseFailPopup"));
}

// The platform takes the money, and says so only when nobody waits any more.
TEST_P(NothingPaidIsLostTest, WhoseStoreKeepsSilentIsNotToldThatThePurchaseHasFailed) {
  AllowErrors("product");
  Begin();
  const int coins = Coins();
  Order(GetParam());
  {
    // Lives only in this block. At its end the store speaks again, which the wait after it relies
    // on.
    online::StoreFaults faults;
    faults.isSilent = true;
    AnswerSheet("Buy");
    Play().Wait(95);
    // Nothing opens the older store any more, and there is no village here to speak for the link.
    if (GetParam() != "OlderStore" && GetParam() != "Link")
      EXPECT_EQ(Play().TextOf("PurchaseFailPopup(Clone)/Frame/Ribbon/Title"), "No answer yet");
  }
  Play().Wait(1);
  EXPECT_EQ(Coins(), coins);
  CollectLatePurchase();
  EXPECT_GT(Coins(), coins);
}

TEST_P(NothingPaidIsLostTest, TheGoodsAreWhatWasTappedThoughOffersHaveEndedAndContentsChanged) {
  const auto goodsAfter = [this](const char* device, void (*change)()) {
    // Each call has a device of its own, and both orders are alike. The phone settles with changed
    // tables, the tablet with unchanged ones, and the goods have to be the same.
    UseDevice(device);
    Begin();
    Order(GetParam());
    PayAndBeKilled();
    return GoodsAfterNextStart(change);
  };
  EXPECT_EQ(goodsAfter("phone", ChangeAllThatIsSold), goodsAfter("tablet", [] {}));
}

// The seller's name becomes part of the test's name, so it has to be unique and made of letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(Sellers, NothingPaidIsLostTest,
                         testing::Values("CoinPack", "SalePrice", "BundleWithBackups", "LimitedTimeBundle",
                                         "OfferInStore", "OfferPopup", "LevelPanel", "VillagePanel",
                                         "RetryBundle", "FlashSale", "OlderStore", "Link"),
                         [](const auto& info) { return info.param; });

// The goods reach the cloud, but neither they nor that they were granted reach the device. With a cloud that
// doesn't answer at the next start, the village grants them again.
TEST_F(OfferTest, APurchaseOnAFullDiskIsGrantedOnce) {
  AllowErrors("");
  for (const char* item : {"COIN_PACK3", "BUNDLE_PACK2"}) {
    for (const bool isCloudThere : {true, false}) {
      SCOPED_TRACE(std::string(item) + (isCloudThere ? "" : ", no cloud at the next start"));
      UseDevice(std::string(item) + (isCloudThere ? "1" : "2"));
      StartIn();
      const auto goods = [] {
        return std::to_string(Coins()) + " coins " + std::to_string(Record().extraHearts) + " lives " +
               engine::ToJson(Record().boosterInventory).Write();
      };
      const int coins = Coins();
      OpenStore(ViewLocation::CoinConversion);
      TapPrice(item);
      // Full only after the tap, so the order could still be written, while what follows the
      // payment can't.
      Device().SetDiskFull(true);
      AnswerSheet("Buy");
      Play().WaitUntil("the goods are there", [&] { return Coins() > coins; });
      Play().Wait(3);
      const std::string after = goods();
      Kill();
      Device().SetDiskFull(false);

      // The next start can't read from the cloud that the goods were granted, and the device
      // doesn't know either. So they are granted and shown again, and the syncs below must not add
      // them up.
      if (!isCloudThere) Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
      StartIn();
      StartAction(R"({"do": "FulfillUnfulfilledAction"})");
      if (!isCloudThere) WatchRewards();
      AwaitDone();
      EXPECT_TRUE(PurchaseService::Instance().GetUnfulfilledProducts().empty());
      Mend();
      // Twice, since a merge that counts something double may show only at the second sync.
      for (int i = 0; i < 2; ++i) {
        VuvavedSaveService::Instance()->SyncPlayerData();
        Play().Wait(3);
        EXPECT_EQ(goods(), after);
        EXPECT_EQ(Record().iapPurchaseHistory.size(), 1u);
        EXPECT_FLOAT_EQ(Record().adFreePointsAccumulated, Record().iapPurchaseHistory.at(0).price);
      }
    }
  }
}

// Meanwhile another device of the player's buys and spends, and both sync.
TEST_F(OfferTest, APaymentThatWaitsOnOneDeviceAddsToWhatAnotherHasDone) {
  ServeCloud();
  const auto arrive = [&](const char* device) {
    TakeUp(device);
    StartIn();
    Sync();
  };
  arrive("phone");
  OpenStore(ViewLocation::CoinConversion);
  TapPrice("BUNDLE_PACK3");
  PayAndBeKilled();

  arrive("tablet");
  OpenStore(ViewLocation::CoinConversion);
  Buy("BUNDLE_PACK3");
  Collect();
  // Spending is part of the check: if one side's amounts simply won, either what the tablet spent
  // or the phone's late goods would be missing.
  WumpleInventory::RemoveCoins(5000, CoinEffector::IGNORE);
  Record().boosterInventory.Remove(BoosterType::RainbowBubble, 1);
  Sync();

  arrive("phone");
  CollectLatePurchase();
  Sync();
  const auto goods = [] { return std::pair(Coins(), Owned(BoosterType::RainbowBubble)); };
  // Each bundle gives 10000 coins and 5 bubbles, so two make 20000 and 10; less what the tablet
  // spent, 15000 and 9 remain.
  EXPECT_EQ(goods(), std::pair(2 * 10000 - 5000, 2 * 5 - 1));
  arrive("tablet");
  EXPECT_EQ(goods(), std::pair(2 * 10000 - 5000, 2 * 5 - 1));
  EXPECT_EQ(Record().iapPurchaseHistory.size(), 2u);
}

// They take turns on one phone, and leave the games platform for a while.
TEST_F(OfferTest, APaymentWaitsForWhoHasPaid) {
  AllowErrors("");
  const auto playAs = [this](const char* player) {
    if (IsRunning()) Quit();
    Device().settings["GAMES_PLATFORM_PLAYER"] = player;
    StartIn();
  };
  // The order is made in the second of these starts, yet it belongs to pia, who played before.
  // Neither eve nor the start after hers may get it.
  for (const char* player : {"pia", ""}) playAs(player);
  OpenStore(ViewLocation::CoinConversion);
  TapPrice("COIN_PACK3");
  PayAndBeKilled();
  for (const char* player : {"eve", ""}) {
    playAs(player);
    StartAction(R"({"do": "FulfillUnfulfilledAction"})");
    Play().Wait(1);
    // The action is done within a second and without rewards being watched, as there was nothing
    // to settle for this player.
    EXPECT_TRUE(IsDone());
  }
  playAs("pia");
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 13000);
}

TEST_F(OfferTest, WhatALinkHasPromisedCountsOnlyForWhoPaysTheLink) {
  StartIn();
  Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 900})");
  Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
  // Killed while the platform still asks, so the link's 900 coins were promised but not paid for.
  // The next payment for this product is the store's and has to give the pack's 13000.
  Kill();
  StartIn();
  OpenStore(ViewLocation::CoinConversion);
  TapPrice("COIN_PACK3");
  PayAndBeKilled();
  StartIn();
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 13000);
}

// Without a network the store can't say that it was paid for.
TEST_F(OfferTest, ALinkThatIsPaidForGivesWhatItHasPromisedThoughAnotherSellsTheSameProduct) {
  AllowErrors("");
  for (const bool isOnline : {true, false}) {
    SCOPED_TRACE(isOnline);
    UseDevice(isOnline ? "phone" : "phone without a network");
    StartIn();
    Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 900})");
    PayAndBeKilled();
    // Set before the start, so the game can't learn that the first link was paid for when the
    // second one arrives for the same product.
    Device().isOnline = isOnline;
    StartToPlay();
    Enter("Collection");
    Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 100})");
    Play().Wait(1);
    Quit();
    Device().isOnline = true;
    StartIn();
    CollectLatePurchase();
    EXPECT_EQ(Coins(), 900);
  }
}

TEST_F(OfferTest, ALinkThatComesWhileThePlatformAsksChangesNothingOfWhatIsPaidFor) {
  for (const bool isFromLink : {true, false}) {
    SCOPED_TRACE(isFromLink);
    UseDevice(isFromLink ? "link" : "store");
    StartIn();
    if (isFromLink) {
      Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 900})");
    } else {
      OpenStore(ViewLocation::CoinConversion);
      TapPrice("COIN_PACK3");
    }
    Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
    // The same product with a smaller promise, while the first order is unanswered. The answer
    // belongs to the first order and must give its 900 or 13000 coins.
    Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 100})");
    PayAndBeKilled();
    StartIn();
    CollectLatePurchase();
    EXPECT_EQ(Coins(), isFromLink ? 900 : 13000);
  }
}

// Coin pack 3, from the shop or for what a link gives.
class SilentStoreTest : public OfferTest {
 protected:
  // Both the balance expected after buying the pack and the sign for Order to use the shop, so a
  // link in these tests can't promise this number.
  static constexpr int kFromShop = 13000;

  void Order(int coins) {
    if (coins != kFromShop)
      return Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": )" + std::to_string(coins) + "}");
    OpenStore(ViewLocation::CoinConversion);
    TapPrice("COIN_PACK3");
  }
  // The game gives up waiting.
  void AnswerUnheard(const std::string& button) {
    // Silent before the answer is given, so the game doesn't hear it. The notices that follow the
    // long wait are closed to clear the way for the next order.
    faults.emplace().isSilent = true;
    AnswerSheet(button);
    Play().Wait(95);
    NewPopupService::Instance()->CloseAllPopups();
    Settle();
  }
  void HearStore(bool isAfterRestart) {
    // The kill has to come before the store speaks again, or the running game would hear the
    // answer that is meant for the next start.
    if (isAfterRestart) Kill();
    faults.reset();
    if (isAfterRestart) StartIn();
    Play().Wait(1);
  }

  std::optional<online::StoreFaults> faults;
};

TEST_F(SilentStoreTest, WhatIsPaidForStaysSoThoughTheSameProductIsOrderedForSomethingElse) {
  AllowErrors("");
  // Covers shop then link, link then link, and link then shop. The second order is made but not
  // paid.
  for (const auto& [paid, next] : {std::pair(kFromShop, 100), {900, 100}, {900, kFromShop}}) {
    for (const bool isAfterRestart : {false, true}) {
      SCOPED_TRACE(std::to_string(paid) + " " + std::to_string(next) + (isAfterRestart ? " restart" : ""));
      UseDevice(std::to_string(paid) + std::to_string(next) + std::to_string(isAfterRestart));
      StartIn();
      Order(paid);
      AnswerUnheard("Buy");
      Order(next);
      Play().Wait(1);
      HearStore(isAfterRestart);
      EXPECT_EQ(Coins(), 0);
      CollectLatePurchase();
      EXPECT_EQ(Coins(), paid);
    }
  }
}

TEST_F(SilentStoreTest, WhoHasCancelledUnheardCanBuyTheProductForSomethingElse) {
  AllowErrors("");
  for (const bool isAfterRestart : {false, true}) {
    SCOPED_TRACE(isAfterRestart);
    UseDevice(isAfterRestart ? "phone" : "tablet");
    StartIn();
    Order(kFromShop);
    AnswerUnheard("Cancel");
    Order(100);
    AnswerSheet("Buy");
    Play().Wait(1);
    HearStore(isAfterRestart);
    // Without a restart the second order is still waiting and its goods come by themselves. After
    // one, the payment is pending and has to be collected.
    if (isAfterRestart) CollectLatePurchase();
    EXPECT_EQ(Coins(), 100);
  }
}

TEST_F(SilentStoreTest, OfTwoOrdersThatEndUnheardThePaidOneCounts) {
  AllowErrors("");
  for (const auto& [cancelled, paid] : {std::pair(kFromShop, 900), {900, kFromShop}}) {
    SCOPED_TRACE(paid);
    UseDevice(std::to_string(paid));
    StartIn();
    Order(cancelled);
    AnswerUnheard("Cancel");
    Order(paid);
    AnswerUnheard("Buy");
    // The cancellation and the payment are heard only now, after both orders were given up, and
    // the goods must be those of the paid one.
    HearStore(false);
    CollectLatePurchase();
    EXPECT_EQ(Coins(), paid);
  }
}

std::vector<std::string> BoughtWeeks() {
  std::vector<std::string> ids;
  for (const auto& item : GameConstants::StoreItemDataInfos)
    if (!item->saleId.empty() && item->IsMarkedAsBought()) ids.push_back(item->saleId);
  return ids;
}

TEST_F(OfferTest, ALinkThatIsPaidForLateLeavesTheWeeklyBundleOnSale) {
  StartIn();
  // The short form of a link: product weeklypack1 for 50 coins. It sells the product but not the
  // weekly bundle, so no week may be marked as bought.
  Deeplinks::Process("iap-weeklypack1-50");
  PayAndBeKilled();
  StartIn();
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 50);
  EXPECT_THAT(BoughtWeeks(), testing::IsEmpty());
}

TEST_F(OfferTest, WhatIsPaidForComesThoughItIsNoLongerSold) {
  StartIn();
  Deeplinks::Process("iap-coinpack3-900");
  PayAndBeKilled();
  // Served after the payment, so the product could be ordered but is missing from the list at the
  // next start.
  Serve("Production/IAPSKUs.json",
        Encryption::Encrypt(R"({"data": [{"sku": "games.valley.bubbles.coinpack1"}]})"));
  StartIn();
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 900);
}

TEST_F(OfferTest, AWeeklyBundleThatComesLateEndsTheWeekInWhichItWasOrdered) {
  // Each case has the true date, the days by which the device's clock is ahead, and the week that
  // must end. In the second the device shows 6 August, in week 31, yet week 23 of the true date
  // counts. The third is ordered ten minutes before the year ends and still belongs to 2027.
  const std::tuple<const char*, int, const char*> orders[] = {
      {"2027-03-01T12:00:00Z", 0, "Weekly_2027_9"},
      {"2027-06-07T12:00:00Z", 60, "Weekly_2027_23"},
      {"2027-12-31T23:50:00Z", 0, "Weekly_2027_52"},
  };
  for (const auto& [date, daysAhead, sale] : orders) {
    SCOPED_TRACE(std::string(date) + ", the clock is ahead by " + std::to_string(daysAhead));
    if (IsRunning()) Quit();
    SetDate(date);
    UseDevice(date + std::to_string(daysAhead)).clockAhead = engine::TimeSpan::FromDays(daysAhead);
    StartIn();
    OpenStore();
    Play().Find("ShortView").GetInChildren<CoinStoreButton>()->HandleButtonClick();
    PayAndBeKilled();
    // The ordered week is long over by now, so marking the current week on delivery would show as
    // a wrong sale id.
    Pass(engine::TimeSpan::FromDays(40));

    StartIn();
    // To order it again while the first payment is pending changes nothing, also if the store says so late.
    const std::string product = PurchaseService::Instance().GetUnfulfilledProducts().at(0).id;
    for (const bool isSilent : {false, true}) {
      online::StoreFaults faults;
      faults.isSilent = isSilent;
      // The callback writes to this local variable, so each round has to wait for it before the
      // variable goes out of scope.
      bool isOver = false;
      PurchaseService::Instance().PurchaseProduct(product, [&](auto&&...) { isOver = true; });
      Play().WaitUntil(
          "the order's end", [&] { return isOver; }, 100);
    }
    Play().Wait(1);
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("existing purchase pending")));
    CollectLatePurchase();
    EXPECT_THAT(BoughtWeeks(), testing::ElementsAre(sale));
  }
}

TEST_F(OfferTest, AfterAFullDiskTheSameProductCanBeBoughtAnewInTheNextVillage) {
  AllowErrors("Cannot move");
  StartIn();
  OpenStore(ViewLocation::CoinConversion);
  TapPrice("COIN_PACK3");
  Device().SetDiskFull(true);
  AnswerSheet("Buy");
  Play().WaitUntil("the goods are there", [&] { return Coins() == 13000; });
  Settle();
  Collect();
  Device().SetDiskFull(false);
  StartAction(R"({"do": "FulfillUnfulfilledAction"})");
  // The action ends without rewards being watched, as the goods are already in the running game.
  // After that the product must be free to be bought again, for a second 13000 coins.
  AwaitDone();
  OpenStore(ViewLocation::CoinConversion);
  Buy("COIN_PACK3");
  EXPECT_EQ(Coins(), 2 * 13000);
}

}  // namespace
}  // namespace game
