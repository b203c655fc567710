/*
 * Drives the purchase service against the embedded store and checks what it answers, what it holds
 * as unfulfilled and what survives a restart. `Order` writes each answer into `answers` and keeps
 * the last paid product with its confirmation. The tests run that confirmation themselves or hand
 * it to `PurchaseDelivery::Deliver`, so they decide when a purchase counts as fulfilled.
 */
#include "engine/files/Preferences.h"
#include "online/store/EmbeddedStore.h"
#include "store/purchases/PurchaseDelivery.h"
#include "support/CoinStoreTest.h"

namespace game {
namespace {

class PurchaseServiceTest : public CoinStoreTest {
 protected:
  static IPurchaseService& Service() { return PurchaseService::Instance(); }

  // The answer can come long after this method has returned, so `suffix` is captured by value and
  // the product is copied. A null product reads as "nothing", one without success as "failed".
  void Order(const std::string& suffix) {
    Service().PurchaseProduct(
        ProductIdOf(suffix), [this, suffix](const std::string&, const online::Product* product, bool success,
                                            const std::function<void()>& fulfill) {
          answers += suffix + (success ? " paid; " : product ? " failed; " : " nothing; ");
          if (!success) return;
          paid = *product;
          confirm = fulfill;
        });
  }
  void Pay(const std::string& suffix) {
    Order(suffix);
    AnswerSheet("Buy");
    Play().Wait(1);
  }

  std::string answers;
  online::Product paid;
  std::function<void()> confirm;
};

// The unknown product and coinpack3 are turned down at once, the latter because coinpack2 is still
// being bought. Its "nothing" therefore stands before "coinpack2 paid". The `confirm` called in
// between belongs to coinpack1.
TEST_F(PurchaseServiceTest, RunsOnePurchaseAtATimeAndAConfirmationDoesNotDisturbTheNext) {
  StartIn();
  Order("unknown");
  Pay("coinpack1");
  Order("coinpack2");
  Order("coinpack3");
  confirm();
  AnswerSheet("Buy");
  Play().Wait(1);
  EXPECT_EQ(answers, "unknown nothing; coinpack1 paid; coinpack3 nothing; coinpack2 paid; ");
  EXPECT_THAT(Service().GetUnfulfilledProducts(), testing::ElementsAre(paid)) << "nobody has confirmed it";
}

TEST_F(PurchaseServiceTest, AnOrderIsKeptUntilItIsRefusedOrItsGoodsAreThere) {
  StartIn();
  const auto coinsFor = [](const online::Product& payment) {
    const auto order = Orders::Find(payment);
    return order ? PurchaseDelivery::CoinsIn(order->goods) : 0;
  };
  Order("coinpack1");
  // No answer has come yet, so the payment is put together by hand with the id of the order just
  // opened.
  const online::Product asked{.id = ProductIdOf("coinpack1"), .orderId = Orders::Open().at(0).id};
  EXPECT_EQ(coinsFor(asked), 1000);
  AnswerSheet("Cancel");
  Play().Wait(1);
  EXPECT_EQ(coinsFor(asked), 0);
  Pay("coinpack1");
  EXPECT_EQ(coinsFor(paid), 1000);
  PurchaseDelivery::Deliver(
      paid, [] {}, confirm);
  EXPECT_EQ(coinsFor(paid), 0);
}

// Waiting 100 with the sheet open costs nothing, but a store that stays silent after "Buy" must be
// given up within 92.
TEST_F(PurchaseServiceTest, ThePlayerMayTakeHisTimeButTheStoreMayNot) {
  StartIn();
  Order("coinpack1");
  Play().Wait(100);
  AnswerSheet("Buy");
  Play().Wait(1);
  EXPECT_EQ(answers, "coinpack1 paid; ");

  online::StoreFaults faults;
  faults.isSilent = true;
  Order("coinpack2");
  AnswerSheet("Buy");
  Play().Wait(92);
  EXPECT_EQ(answers, "coinpack1 paid; coinpack2 nothing; ");
}

// The second call for the same payment must not announce it again, and the restart shows that the
// fulfilment was saved.
TEST_F(PurchaseServiceTest, WhatWasNotConfirmedIsHeldAfterARestartUntilItIsFulfilled) {
  StartIn();
  Pay("coinpack1");
  Kill();
  StartIn();
  int confirmations = 0;
  Service().ProductFulfilled().Add([&](const online::Product&) { ++confirmations; });
  ASSERT_THAT(Service().GetUnfulfilledProducts(), testing::ElementsAre(paid));
  Service().FulfillUnfulfilled(paid);
  Service().FulfillUnfulfilled(paid);
  EXPECT_EQ(confirmations, 1);
  Kill();
  StartIn();
  EXPECT_TRUE(Service().GetUnfulfilledProducts().empty());
}

// The grant adds 2 × 10 coins and asks for saving in both rounds, yet one write must have happened
// when the confirmation runs. The second delivery must skip the grant, which leaves 20 coins and
// not 40.
TEST_F(PurchaseServiceTest, AGrantReachesTheDiskInOneWriteAndWhatComesAgainIsOnlyConfirmed) {
  StartIn();
  const int coins = Coins();
  Pay("coinpack1");
  int writes = 0;
  engine::Preferences::Saved.Add([&] { ++writes; });
  const auto grant = [] {
    for (int i = 0; i < 2; ++i) {
      WumpleInventory::AddCoins(10, CoinEffector::IGNORE);
      VuvavedSaveService::Instance()->Save(false);
      engine::Preferences::Save();
    }
  };
  PurchaseDelivery::Deliver(paid, grant, [&] { EXPECT_EQ(writes, 1); });
  PurchaseDelivery::Deliver(paid, grant, {});
  Kill();
  StartIn();
  EXPECT_EQ(Coins(), coins + 20);
  EXPECT_TRUE(Service().GetUnfulfilledProducts().empty());
  // The store sells nothing twice while it is pending.
  Pay("coinpack1");
  // A new purchase of the same product must not pass for the one already granted, or its goods
  // would be withheld.
  EXPECT_FALSE(PurchaseDelivery::WasGranted(paid));
}

// The store recovers after 65, but the service is still off at 165 and on at 185. The wait between
// two attempts has thus grown beyond 100 by then.
TEST_F(PurchaseServiceTest, AsksAStoreThatIsNotThereAgainAfterLongerAndLongerWaits) {
  AllowErrors("Error initializing IAP.");
  online::StoreFaults faults;
  faults.initialization = online::StoreFailure::PurchasingUnavailable;
  StartToPlay();
  Enter("Collection");
  Play().Wait(65);
  Order("coinpack1");
  EXPECT_EQ(answers, "coinpack1 nothing; ");
  faults.initialization.reset();
  Play().Wait(100);
  EXPECT_FALSE(Service().PurchaseEnabled());
  Play().Wait(20);
  EXPECT_TRUE(Service().PurchaseEnabled());
}

TEST_F(PurchaseServiceTest, WithADamagedProductListNothingCanBeBought) {
  Serve("Production/IAPSKUs.json", "not a list");
  StartToPlay();
  Play().Wait(2);
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("IAPSKUs.json")));
  EXPECT_FALSE(Service().PurchaseEnabled());
}

}  // namespace
}  // namespace game
