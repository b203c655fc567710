#include "engine/machine/Files.h"
#include "playerdata/cloud/VuvavedDynamoDB.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseDelivery.h"
#include "story/links/Deeplinks.h"
#include "support/OfferTest.h"

namespace game {
namespace {

// Links sell coin pack 3 for coins of their own; from the shop it gives 13000. The platform delivers a
// payment to whichever of the player's devices there still is.
class OrderedElsewhereTest : public OfferTest {
 protected:
  void Take(const std::string& device) {
    TakeUp(device + " " + name);
    StartIn();
  }
  void Arrive(const std::string& device) {
    Take(device);
    Sync();
  }
  void Order(int coins) {
    Deeplinks::Process("iap-coinpack3-" + std::to_string(coins));
    Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
  }
  void OrderUnpaid(const std::string& device, int coins) {
    Take(device);
    Order(coins);
    AwaitSync();
    Kill();
  }
  // The one that is in the player's hand breaks with a payment that it hasn't heard of.
  void Break() {
    PayAndBeKilled();
    payments_ = engine::Files::ReadText(Device().Path(kPayments)).value();
  }
  void AwaitPayment() {
    Play().WaitUntil(
        "the payment", [] { return !PurchaseService::Instance().GetUnfulfilledProducts().empty(); }, 70);
  }
  void TakeUpWithPayment(const std::string& device) {
    TakeUp(device + " " + name);
    ASSERT_TRUE(engine::Files::Write(Device().Path(kPayments), payments_));
  }
  void TakeWithPayment(const std::string& device) {
    TakeUpWithPayment(device);
    StartIn();
  }
  // The link's 900 coins.
  void PayOnThePhoneAndCollectOnTheTablet() {
    Arrive("phone");
    Order(900);
    Break();
    TakeWithPayment("tablet");
    AwaitPayment();
    CollectLatePurchase();
    Sync();
  }
  // It keeps what it doesn't know where it is, but not the list of open orders.
  void SyncOlderVersion() {
    Take("laptop");
    std::optional<bool> isSaved;
    VuvavedDynamoDB& cloud = *VuvavedSaveService::Instance()->Dynamo();
    const auto save = [&](const LoadFromAzureResult& loaded) {
      VuvavedPlayerData record = *loaded.playerData;
      record.openOrders.clear();
      cloud.SavePlayer([&](bool isDone) { isSaved = isDone; }, &record);
    };
    cloud.LoadPlayerById(save, VuvavedSaveService::Instance()->playFabId);
    Play().WaitUntil("its record is there", [&] { return isSaved.has_value(); });
    EXPECT_TRUE(*isSaved);
    Kill();
  }

  std::string name;

 private:
  static constexpr const char* kPayments = "persistent/pending-purchases.json";
  std::string payments_;
};

TEST_F(OrderedElsewhereTest, APaymentGivesOnceWhatTheLinkHasPromised) {
  AllowErrors("");
  ServeCloud();
  const auto nothing = [] {};
  const auto keepSilent = [&] { Spoil(online::Fault::Refuse, {.call = "GetDataFromTable", .times = 1}); };
  const struct {
    const char* name;
    // On the phone, just before the link is tapped, and then until the tablet is there.
    std::function<void()> before, after;
  } cases[] = {
      {"at once", nothing, nothing},
      {"during a sync", [] { VuvavedSaveService::Instance()->Save(true); }, nothing},
      {"after another link",
       [&] {
         OrderUnpaid("phone", 100);
         Take("phone");
       },
       nothing},
      {"after another link on the tablet",
       [&] {
         OrderUnpaid("tablet", 100);
         Take("phone");
       },
       nothing},
      {"before another link on the tablet", nothing, [&] { OrderUnpaid("tablet", 100); }},
      {"an older version syncs", nothing, [&] { SyncOlderVersion(); }},
      {"the cloud is silent",
       [&] {
         Arrive("tablet");
         Take("phone");
       },
       keepSilent},
      {"the cloud is silent after another link on the tablet",
       [&] {
         OrderUnpaid("tablet", 100);
         Take("phone");
       },
       keepSilent},
  };
  for (const auto& [title, before, after] : cases) {
    SCOPED_TRACE(name = title);
    Take("phone");
    SetLevel(30);
    Sync();
    const int coins = Coins();
    before();
    const bool isFirst = Orders::Products().empty();
    Order(900);
    if (isFirst) EXPECT_FALSE(VuvavedSaveService::Instance()->isSyncingPlayerData) << "the tablet can know";
    Break();
    after();

    TakeWithPayment("tablet");
    AwaitPayment();
    CollectLatePurchase();
    EXPECT_EQ(Coins(), coins + 900);
    Sync();

    for (const char* device : {"phone", "tablet", "phone"}) Arrive(device);
    StartAction(R"({"do": "FulfillUnfulfilledAction"})");
    AwaitDone();
    EXPECT_EQ(Coins(), coins + 900);
    EXPECT_THAT(Orders::Products(), testing::IsEmpty());
  }
}

TEST_F(OrderedElsewhereTest, TheVillageGivesAPaymentAsSoonAsItKnowsWhatForOrTheCloudStaysSilent) {
  AllowErrors("");
  ServeCloud();
  for (const bool isCloudBack : {true, false}) {
    SCOPED_TRACE(name = isCloudBack ? "the cloud is back" : "the cloud stays silent");
    Arrive("phone");
    Order(900);
    Break();
    TakeUpWithPayment("tablet");
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    StartInVillage();
    const int coins = Coins();
    if (isCloudBack) Mend();
    WatchRewards();
    EXPECT_EQ(Coins(), coins + (isCloudBack ? 900 : 13000));
    Mend();
  }
}

TEST_F(OrderedElsewhereTest, ALatePaymentWaitsForTheEndOfAPurchaseAndOfAJourney) {
  AllowErrors("");
  ServeCloud();
  for (const bool isBuying : {true, false}) {
    SCOPED_TRACE(name = isBuying ? "buying" : "travelling");
    Arrive("phone");
    Order(900);
    Break();
    TakeUpWithPayment("tablet");
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    StartInVillage(60);
    isBuying ? Deeplinks::Process("iap-coinpack1-100") : Play().Tap("LocationsTab");
    Play().Wait(1.5);
    Mend();
    AwaitPayment();
    Play().Wait(1);
    isBuying ? AnswerSheet("Buy") : Play().Tap("gymLocation");
    const auto isOver = [&] {
      return isBuying ? IsOpen("PurchaseCompletePopup")
                      : engine::StateGraph::FindByName("FSM")->CurrentState() == "Rest";
    };
    Play().WaitUntil("its end", [&] { return isOver() || IsOpen("RewardSequencePopup"); });
    EXPECT_TRUE(isOver());
    Settle();
    if (isBuying) Collect();
    const int coins = Coins();
    WatchRewards();
    EXPECT_EQ(Coins(), coins + 900);
  }
}

TEST_F(OrderedElsewhereTest, APhoneThatIsRepairedWithoutTheCloudGivesNothingTwice) {
  AllowErrors("");
  ServeCloud();
  PayOnThePhoneAndCollectOnTheTablet();

  TakeUp("phone " + name);
  Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  StartIn();
  AwaitPayment();
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 900);
  Mend();
  for (const char* device : {"phone", "tablet", "phone"}) {
    Arrive(device);
    EXPECT_EQ(Coins(), 900);
  }
}

TEST_F(OrderedElsewhereTest, ALinkThatNobodyHasPaidForChangesNothingThatIsBoughtElsewhere) {
  AllowErrors("");
  ServeCloud();
  for (const bool isCancelled : {true, false}) {
    SCOPED_TRACE(name = isCancelled ? "cancelled" : "killed");
    Take("phone");
    Order(900);
    if (isCancelled) AnswerSheet("Cancel");
    Play().Wait(1);
    Kill();

    Arrive("tablet");
    EXPECT_EQ(Orders::Products().size(), isCancelled ? 0u : 1u);
    const int coins = Coins();
    OpenStore(ViewLocation::CoinConversion);
    TapPrice("COIN_PACK3");
    Break();
    TakeWithPayment("phone");
    Sync();
    CollectLatePurchase();
    EXPECT_EQ(Coins(), coins + 13000);
    EXPECT_THAT(Orders::Products(), testing::IsEmpty());
  }
}

TEST_F(OrderedElsewhereTest, ALinkThatIsTappedBeforeTheDeviceKnowsWhatWasPaidForDoesNotTakeItsPlace) {
  AllowErrors("");
  ServeCloud();
  Arrive("phone");
  Order(900);
  Break();
  Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  TakeWithPayment("tablet");
  Mend();
  Deeplinks::Process("iap-coinpack3-100");
  AwaitPayment();
  Play().WaitUntil("the store has refused", [] { return !PurchaseService::Instance().IsBuying(); });
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 900);
}

TEST_F(OrderedElsewhereTest, WhatAnotherDeviceHasGivenIsNoLongerOrderedOnTheOneThatBroke) {
  AllowErrors("");
  ServeCloud();
  PayOnThePhoneAndCollectOnTheTablet();

  OpenStore(ViewLocation::CoinConversion);
  TapPrice("COIN_PACK3");
  Break();
  TakeWithPayment("phone");
  AwaitPayment();
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 900 + 13000);
}

// The store wouldn't have asked again, had the first been paid for.
TEST_F(OrderedElsewhereTest, OfOrdersOnTwoDevicesThePaymentIsForTheOneWhoseQuestionCameLast) {
  AllowErrors("");
  ServeCloud();
  const auto order = [this](bool isFromShop) {
    if (!isFromShop) return Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 100, "starShower": 2})");
    OpenStore(ViewLocation::CoinConversion);
    TapPrice("COIN_PACK3");
  };
  for (const bool isPaidInShop : {true, false}) {
    for (const bool hasHeardOfFirst : {true, false}) {
      SCOPED_TRACE(name = std::string(isPaidInShop ? "shop" : "link") + (hasHeardOfFirst ? "" : ", unheard"));
      Arrive("phone");
      Arrive("tablet");
      const int coins = Coins(), stars = Owned(BoosterType::StarShower);
      order(!isPaidInShop);
      Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
      AwaitSync();
      Kill();
      Pass(engine::TimeSpan::FromMinutes(5));

      if (!hasHeardOfFirst) Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
      Take("phone");
      Mend();
      order(isPaidInShop);
      Break();
      TakeWithPayment("tablet");
      AwaitPayment();
      CollectLatePurchase();
      EXPECT_EQ(Coins(), coins + (isPaidInShop ? 13000 : 100));
      EXPECT_EQ(Owned(BoosterType::StarShower), stars + (isPaidInShop ? 0 : 2));
      Sync();
      EXPECT_THAT(Orders::Products(), testing::IsEmpty());
    }
  }
}

TEST_F(OrderedElsewhereTest, NobodyGetsLessThanTheyWereShownThoughAnotherDeviceOrdersOrBuysTheSame) {
  AllowErrors("");
  ServeCloud();
  Take("phone");
  Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 100, "starShower": 2})");
  Break();
  Arrive("tablet");
  Order(900);
  Kill();
  TakeWithPayment("tablet");
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 900);
  EXPECT_EQ(Owned(BoosterType::StarShower), 2);

  name = "that is asked an hour after the other has paid";
  Take("phone");
  const int before = Coins();
  Order(900);
  PayAndBeKilled();
  Pass(engine::TimeSpan::FromHours(1));
  OrderUnpaid("tablet", 100);
  Arrive("phone");
  CollectLatePurchase();
  EXPECT_EQ(Coins(), before + 900);

  name = "that pays later";
  Arrive("phone");
  Order(20000);
  Break();
  Arrive("tablet");
  OpenStore(ViewLocation::CoinConversion);
  Buy("COIN_PACK3");
  Sync();
  const int coins = Coins();
  Arrive("phone");
  CollectLatePurchase();
  EXPECT_EQ(Coins(), coins + 20000);
}

}  // namespace
}  // namespace game
