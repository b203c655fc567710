/*
 * Plays the older coin store from tap to payment, then the table of bundles that the game
 * downloads and the sample purchasing screen. For the store, Open subscribes to the popup before
 * showing it, and the outcomes gather in one string, events, which is compared with the expected
 * sequence. What was granted is read from the player's coins, boosters and purchase history.
 * Cohort settings and served downloads are in place before the popup or the game that reads them
 * starts.
 */
#include "engine/device/Device.h"
#include "foundation/protection/Encryption.h"
#include "online/store/EmbeddedStore.h"
#include "store/older/CoinStorePopup.h"
#include "store/older/IAPBundleDatabase.h"
#include "store/older/PurchasingSamples.h"
#include "store/older/WumplePurchasingButton.h"
#include "support/OfferTest.h"
#include "support/ScriptedPurchases.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class OlderStoreTest : public OfferTest {
 protected:
  void Open() {
    IPopupService& popups = *NewPopupService::Instance();
    store = popups.GetPopup<CoinStorePopup>("CoinStorePopup");
    // Open adds its handlers anew at every call. If a closed popup came back with the old ones,
    // one purchase would be noted twice.
    popups.SetDestroyOnHide(store.Get(), true);
    store->PurchaseSuccessful.Add([this](const std::string&) { events += "success "; });
    store->PurchaseFailed.Add(
        [this](const std::string&, const std::string& reason) { events += reason + " "; });
    store->CloseEvent.Add([this] { NewPopupService::Instance()->ClosePopup(store.Get()); });
    popups.OpenAndCloseOthers(store.Get());
    Settle();
  }
  void Close() {
    Play().Back();
    Settle();
  }
  // The numbers of the coin packs, as they stand on the page.
  std::string Order() {
    std::string order;
    // Takes the last digit of each product, in the order of the children: "654321" means that
    // coinpack6 comes first. This works as long as pack numbers have one digit.
    for (auto* button : store->Object().GetAllInChildren<WumplePurchasingButton>())
      order += button->Sku().back();
    return order;
  }

  engine::Ref<CoinStorePopup> store;
  std::string events;
};

TEST_F(OlderStoreTest, EachCohortHasItsPageAndSellsAPackWithItsExtras) {
  StartIn();
  auto& packs = GameConstants::CoinpackInfos;
  packs[5].saleBanner = "BESTDEAL";
  packs[3].saleBanner = "MOSTPOPULAR";
  packs[3].discount = 20;
  packs[3].wumpleberries = 1500;
  packs[3].superFill = 3;
  packs[1].unlimitedHearts = 2;
  struct Case {
    const char *cohort, *order, *fourthPack, *secondPack;
    int ascending;
  };
  // fourthPack and secondPack say where coinpack4 and coinpack2 stand. In "465321" pack 4 is first
  // and pack 2 fifth, hence Row1 and Row5.
  for (const Case& c : {Case{"CONTROL", "654321", "Row3", "Row5", 0}, Case{"A", "465321", "Row1", "Row5", 0},
                        Case{"B", "123456", "Card4", "Card2", 1}}) {
    SCOPED_TRACE(c.cohort);
    GameConstants::strings["COINSTORE_LAYOUT_COHORT"] = c.cohort;
    GameConstants::ints["STORE_PRICES_ASCENDING"] = c.ascending;
    Open();
    Picture(std::string("older-") + c.cohort);
    EXPECT_EQ(Order(), c.order);
    const std::string pack = c.fourthPack;
    EXPECT_EQ(Play().TextOf(pack + "/Discount"), "20% Discount");
    EXPECT_EQ(Play().TextOf(pack + "/Berries"), "X1,500");
    EXPECT_FALSE(Play().IsShown(pack + "/Booster"));
    EXPECT_EQ(Play().TextOf(c.secondPack + std::string("/Booster")), "2h");

    const int coins = Coins(), boosters = Owned(BoosterType::SuperFill);
    Play().Tap(pack);
    store->DispatchCloseEvent();
    AnswerSheet("Buy");
    Play().WaitUntil("it is granted", [&] { return !events.empty(); });
    // Empties the string as well, or the wait for the next cohort would end before its purchase.
    EXPECT_EQ(std::exchange(events, ""), "success ");
    EXPECT_EQ(Coins(), coins + 26500);
    EXPECT_EQ(Owned(BoosterType::SuperFill), boosters + 3);
    Settle();
    Close();
  }
  EXPECT_EQ(Record().iapPurchaseHistory.size(), 3u);
}

TEST_F(OlderStoreTest, ARefusalAndATimeOutFailUnlessThePaymentIsFoundPending) {
  StartIn();
  Open();
  const int coins = Coins();
  Play().Tap("Row6");
  AnswerSheet("Cancel");
  Settle();
  EXPECT_EQ(events, "Error ");

  AllowErrors("timeout");
  AllowErrors("timed out");
  const online::Product product = *PurchaseService::Instance().GetProductData(ProductIdOf("coinpack1"));
  ScriptedPurchases silent;
  silent.products = {product};
  GameConstants::ints["IAP_TIMEOUT_OKAY"] = 1;
  for (int attempt = 0; attempt < 2; ++attempt) {
    Play().Tap("Row6");
    // Listed only after the tap, so the second attempt starts like the first and differs in what
    // is found when the time is up: a pending payment counts as success.
    if (attempt == 1) silent.unfulfilled = {product};
    Play().Wait(181);
  }
  EXPECT_EQ(events, "Error Timeout success ");
  EXPECT_EQ(Coins(), coins + 1000);
  EXPECT_THAT(silent.unfulfilled, testing::IsEmpty());
}

TEST_F(OlderStoreTest, TheBundleTableTakesAGoodDownloadAndOutlivesABadOne) {
  const auto quantity = [](const char* id) {
    const auto bundle = IAPBundleManager::GetIapBundleData(id);
    return bundle ? bundle->BundleReward.quantity : -1;
  };
  const auto row = [](int quantity) {
    return R"({"bundleId": "x", "bundleReward": {"quantity": )" + std::to_string(quantity) + "}}";
  };
  Serve("Production/IAPBundleDatabase.json", "no cipher");
  StartIn();
  Play().Wait(2);
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("IAPBundleDatabase.json")));
  EXPECT_EQ(quantity("bundlepack2"), 3);

  // CONTROL is listed second and has the id x twice. The expected 2 shows that the player's own
  // cohort is picked and that the first of two equal ids counts; -1 for bundlepack2 shows that a
  // good download replaces the whole table.
  Serve("Production/IAPBundleDatabase.json",
        Encryption::Encrypt(R"([{"cohort": "B", "bundles": [)" + row(1) +
                            R"(]}, {"cohort": "CONTROL", "bundles": [)" + row(2) + "," + row(3) + "]}]"));
  UseDevice("tablet");
  StartIn();
  Play().Wait(2);
  EXPECT_EQ(quantity("x"), 2);
  EXPECT_EQ(quantity("bundlepack2"), -1);

  engine::Device::Instance().version = "2.14.5";
  // Equal or lower minimums are met, and so is none at all. One that can't be read counts as not
  // met and logs the error checked below.
  for (auto [least, isMet] :
       {std::pair("", true), {"2.14", true}, {"2.14.5", true}, {"2.15.0", false}, {"two", false}})
    EXPECT_EQ(IAPBundleDatabase::MeetsVersionRequirement({"x", least, {}}), isMet) << least;
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("minimum version two")));
}

TEST_F(OlderStoreTest, TheSampleScreenBuysAndFulfilsByHandAndTheStubAnswersLate) {
  StartIn();
  EXPECT_FALSE(engine::FindFirst<ExamplePurchaseServiceInitializer>());
  engine::Instantiate(engine::Load<engine::Template>("Store/Older/IAPExample"));
  int fulfilled = 0;
  PurchaseService::Instance().ProductFulfilled().Add([&](const online::Product&) { ++fulfilled; });
  Play().Frames(2);
  EXPECT_FALSE(Play().IsShown("Fulfill"));
  Play().Tap("Buy");
  AnswerSheet("Buy");
  Settle();
  Picture("sample");
  EXPECT_EQ(Play().TextOf("PurchaseStatus"), "Result wasSuccessful: True");
  // Paying and fulfilling are separate steps here: the purchase has succeeded, but nothing is
  // fulfilled until the second button is tapped.
  EXPECT_EQ(fulfilled, 0);
  Play().Tap("Fulfill");
  EXPECT_EQ(fulfilled, 1);

  auto& stub = engine::NewObject<StubPurchaseService>("Stub");
  stub.m_testingReturnValue = false;
  // Empty until the stub answers, which tells no answer yet from the answer false. That comes
  // between 1.4 and 1.6 seconds after the call.
  std::optional<bool> result;
  stub.InitService(
      {}, false, [&](bool success) { result = success; }, stub);
  Play().Wait(1.4);
  EXPECT_EQ(result, std::nullopt);
  Play().Wait(0.2);
  EXPECT_EQ(result, false);
  EXPECT_THROW(stub.ProductFulfilled(), std::logic_error);
}

}  // namespace
}  // namespace game
