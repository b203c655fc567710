/*
 * Plays purchases that are ordered on one simulated device and collected on another, and compares
 * the coins that arrive with those of the order. A test orders through a link or the shop and lets
 * the device break. It then carries the text of the pending payments file in `payments` to the
 * device that is to receive them. That device has to learn from the cloud's record which order was
 * paid, because one product can stand for 900, 100 or 13000 coins. Refusing `GetDataFromTable`
 * withholds that knowledge until `Mend` or, with `times`, for that many calls.
 */
#include "engine/machine/Files.h"
#include "engine/machine/Preferences.h"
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
  // `name` becomes part of the device's name, so a loop that sets it for a new case gets a phone
  // and a tablet of its own. Set it before the first device is taken up.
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
  // The sync has to end before the kill. Otherwise the open order could die with the device, and
  // the others would have nothing to confuse with the paid one.
  void OrderUnpaid(const std::string& device, int coins) {
    Take(device);
    Order(coins);
    AwaitSync();
    Kill();
  }
  // The one that is in the player's hand breaks with a payment that it hasn't heard of.
  void Break() {
    // A store sheet must be open already. The file is copied, not moved, so the broken device
    // still holds its payment when a test starts it again.
    PayAndBeKilled();
    payments = engine::Files::ReadText(Device().Path(kPayments)).value();
  }
  // Ends with whichever product is unfulfilled first and doesn't look at which it is.
  void AwaitPayment() {
    Play().WaitUntil(
        "the payment", [] { return !PurchaseService::Instance().GetUnfulfilledProducts().empty(); }, 70);
  }
  // Replaces the payments file while the game isn't running yet. Starting is left to the caller,
  // who can first set faults or another player.
  void TakeUpWithPayment(const std::string& device) {
    TakeUp(device + " " + name);
    ASSERT_TRUE(engine::Files::Write(Device().Path(kPayments), payments));
  }
  void TakeWithPayment(const std::string& device) {
    TakeUpWithPayment(device);
    StartIn();
  }
  // The link's 900 coins.
  void PayOnThePhoneAndCollectOnTheTablet() {
    // The last sync tells the cloud that the order has been given. The phone hasn't heard of that
    // and still has its own copy of the payment.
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
    // Loads the record, empties `openOrders` in a copy and saves that, as a version would that
    // doesn't know the field. The callbacks write to locals of this method, so it must not return
    // before `isSaved` is set.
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
  // What the store delivers to each device that is taken up with it.
  std::string payments;

 private:
  static constexpr const char* kPayments = "persistent/pending-purchases.json";
};

// Runs one paid link for 900 coins through several disturbances. The other links are for 100 coins
// of the same product and stay unpaid, so a mix-up would show as 100, a lost order as the shop's
// 13000, and a second delivery as 1800.
TEST_F(OrderedElsewhereTest, APaymentGivesOnceWhatTheLinkHasPromised) {
  AllowErrors("");
  ServeCloud();
  const auto nothing = [] {};
  // One refusal, set after the phone broke, meets the tablet's start. The tablet then has to ask
  // again before it can tell what the payment is for.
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
    // Read after a sync, so that the tablet starts from the same number and can be compared with
    // it.
    const int coins = Coins();
    before();
    Order(900);
    // The sheet may open only when the order has been saved. A payment could otherwise reach the
    // tablet before the record names its order, also when another sync was already running as the
    // link was tapped.
    EXPECT_FALSE(VuvavedSaveService::Instance()->isSyncingPlayerData) << "the tablet can know";
    Break();
    after();

    TakeWithPayment("tablet");
    AwaitPayment();
    CollectLatePurchase();
    EXPECT_EQ(Coins(), coins + 900);
    Sync();

    // The phone still holds the payment that the tablet has collected. Visiting both again, with
    // syncs in between, and asking for unfulfilled purchases must add nothing.
    for (const char* device : {"phone", "tablet", "phone"}) Arrive(device);
    StartAction(R"({"do": "FulfillUnfulfilledAction"})");
    AwaitDone();
    EXPECT_EQ(Coins(), coins + 900);
  }
}

// With the cloud refused from the start, the payment can't be matched to its order. If the cloud
// comes back, the village gives the link's 900; if it doesn't, the player isn't left without goods
// and gets the shop's 13000.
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

// The refused cloud holds the payment back until the player is in the middle of something else.
// Mending it then makes the payment ready at the worst moment, and the reward must still wait.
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
    // Stops at whichever comes first, the end of the activity or the reward. `isOver` is checked
    // right after, so a reward that cuts in fails the test.
    Play().WaitUntil("its end", [&] { return isOver() || IsOpen("RewardSequencePopup"); });
    EXPECT_TRUE(isOver());
    Settle();
    // The purchase made here has to be collected before the coins are counted. What is added
    // afterwards is then the late payment's 900 alone.
    if (isBuying) Collect();
    const int coins = Coins();
    WatchRewards();
    EXPECT_EQ(Coins(), coins + 900);
  }
}

// The phone can't ask what the tablet did, so it gives its own payment and shows 900. Once the
// cloud is back, merging both devices must leave 900 and not 1800.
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

// The link's order for 900 is left behind, by a cancelled sheet or by a kill that gives it no
// answer. A shop purchase of the same product on the tablet must still bring 13000, even when it
// is collected on the phone where that link was tapped.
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
    const int coins = Coins();
    OpenStore(ViewLocation::CoinConversion);
    TapPrice("COIN_PACK3");
    Break();
    TakeWithPayment("phone");
    Sync();
    CollectLatePurchase();
    EXPECT_EQ(Coins(), coins + 13000);
  }
}

// The link for 100 is tapped while the payment for 900 is pending and its order may still be
// unknown. The store refuses the second purchase, and the new order must not be taken for the paid
// one: 900 is right, 100 is not.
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

// The phone last knew its link's order as open. The payment it now receives replaces its old
// payments file and belongs to the tablet's shop purchase, so the sum is 900 + 13000 and not 1800.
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

// Both devices order the same product, one from the shop and one by link, and one of them pays.
// The eight cases vary who pays, in which order, and which device receives the payment.
TEST_F(OrderedElsewhereTest, OfOneProductOrderedOnTwoDevicesThePaymentGivesWhatWasShownToWhoPaid) {
  AllowErrors("");
  ServeCloud();
  const auto order = [this](bool isFromShop) {
    if (!isFromShop) return Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 100, "starShower": 2})");
    OpenStore(ViewLocation::CoinConversion);
    TapPrice("COIN_PACK3");
  };
  for (const bool isPaidInShop : {true, false}) {
    for (const bool isPaidFirst : {true, false}) {
      for (const char* receiver : {"phone", "tablet"}) {
        SCOPED_TRACE(name = std::string(isPaidInShop ? "shop" : "link") +
                            (isPaidFirst ? " first, " : " last, ") + receiver);
        Arrive("phone");
        const int coins = Coins(), stars = Owned(BoosterType::StarShower);
        for (const bool isFirst : {true, false}) {
          Take(isFirst ? "phone" : "tablet");
          const bool isPaid = isFirst == isPaidFirst;
          // The paid order comes from the place that `isPaidInShop` names and the unpaid one from
          // the other. Paid in the shop but last, for example: the phone takes the link and is
          // killed, then the tablet orders in the shop and breaks.
          order(isPaid == isPaidInShop);
          Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
          AwaitSync();
          isPaid ? Break() : Kill();
        }
        TakeWithPayment(receiver);
        AwaitPayment();
        CollectLatePurchase();
        EXPECT_EQ(Coins(), coins + (isPaidInShop ? 13000 : 100));
        EXPECT_EQ(Owned(BoosterType::StarShower), stars + (isPaidInShop ? 0 : 2));
        Sync();
      }
    }
  }
}

// Two players share the tablet. While ben plays, the action has to finish without fulfilling ana's
// payment, which must still be pending when she returns.
TEST_F(OrderedElsewhereTest, APaymentWaitsForWhoOrderedWhereSomebodyElsePlaysToo) {
  AllowErrors("");
  ServeCloud();
  const auto playAs = [this](const char* who) {
    Device().settings["GAMES_PLATFORM_PLAYER"] = who;
    StartIn();
  };
  playAs("ana");
  Order(900);
  Break();
  TakeUpWithPayment("tablet");
  playAs("ben");
  AwaitPayment();
  StartAction(R"({"do": "FulfillUnfulfilledAction"})");
  Play().Wait(1);
  EXPECT_TRUE(IsDone());
  Quit();
  playAs("ana");
  AwaitPayment();
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 900);
}

// Which gave the store no id. This one has ordered the same since, and nobody has paid for that.
TEST_F(OrderedElsewhereTest, APaymentOfAnEarlierVersionIsForWhatSuchAVersionHasOrdered) {
  AllowErrors("");
  ServeCloud();
  // This order carries an id and stays unpaid. None of the payments below may use it, so 50 coins
  // are wrong in every case and one open order remains at the end.
  OrderUnpaid("tablet", 50);
  const std::string product = ProductIdOf("coinpack3"), id = "Order/20513::0f1e2d3c";
  const auto orderOf = [&](int coins) {
    const ProductOrder order{
        .goods = {.boosters = {{BoosterType::CoinsSingle, coins, ""}}}, .endsOffer = false, .id = id};
    return engine::ToJson(order).Write();
  };
  const struct {
    const char* place;
    std::function<void()> order;
    int coins;
  } cases[] = {
      {"nowhere any more", [] {}, 13000},
      {"in the record",
       [&] {
         Record().openOrders.push_back({id, product, orderOf(900)});
       },
       900},
      {"on the device", [&] { engine::Preferences::SetText("deepRewards_" + product, orderOf(100)); }, 100},
  };
  // `name` isn't changed here, so the cases share one tablet and its coins add up. That is why
  // `before` is read anew each time.
  for (const auto& [place, order, coins] : cases) {
    SCOPED_TRACE(place);
    Take("tablet");
    order();
    Quit();
    payments = R"({"games.valley.bubbles.coinpack3": ")" + std::string(place) + R"("})";
    TakeWithPayment("tablet");
    AwaitPayment();
    const int before = Coins();
    CollectLatePurchase();
    EXPECT_EQ(Coins(), before + coins);
    EXPECT_EQ(Record().openOrders.size(), 1u);
  }
}

// The paid order is followed by 20 unpaid ones for 100 coins. These 21 must all fit in the record,
// or the oldest, which is the paid one, would be dropped.
TEST_F(OrderedElsewhereTest, WhoPaysLateGetsWhatWasOrderedThoughManySheetsWereKilledSince) {
  AllowErrors("");
  ServeCloud();
  Arrive("phone");
  Order(900);
  Break();
  for (int evening = 0; evening < 20; ++evening) OrderUnpaid("tablet", 100);
  TakeWithPayment("tablet");
  AwaitPayment();
  CollectLatePurchase();
  EXPECT_EQ(Coins(), 900);
}

// Some pay weeks later, but most never do.
TEST_F(OrderedElsewhereTest, OfTheOrdersThatNobodyPaysForTheRecordKeepsTheLast) {
  ServeCloud();
  std::vector<std::string> ids;
  for (const char* device : {"phone", "tablet"}) {
    Arrive(device);
    for (int i = 0; i < 30; ++i) ids.push_back(Orders::Begin(ProductIdOf("coinpack3"), {}));
    Sync();
  }
  Arrive("laptop");
  std::vector<std::string> kept;
  for (const OpenOrder& order : Record().openOrders) kept.push_back(order.id);
  EXPECT_THAT(kept, testing::UnorderedElementsAreArray(ids.end() - 50, ids.end()));
}

}  // namespace
}  // namespace game
