/*
 * Plays the coin store as a player would: it opens the store in several scenes, taps prices,
 * answers the platform's sheet and compares coins, berries and the purchase history before and
 * after. The store has a short view and, behind its More button, a long one; Shown reads either as
 * a list of names. A purchase runs from tap to answer, notice and Collect, and several tests break
 * this off by a kill, a change of scene or a silent store. How a visit ended is read from the
 * string ends.
 */
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/StoreItemData.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/texts/Localization.h"
#include "online/store/EmbeddedStore.h"
#include "store/buttons/CoinStoreButton.h"
#include "store/popups/MultiPurchaseSuccessPopupView.h"
#include "store/popups/StoreNotices.h"
#include "support/CapturedLog.h"
#include "support/CoinStoreTest.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// In the week of the thunder pack, and in the fortnight of the blossom pack.
constexpr const char* kBothSlots = "2027-03-24T12:00:00Z";

class CoinStorePopupTest : public CoinStoreTest {
 protected:
  // What a view shows, by product or else by id.
  std::vector<std::string> Shown(const std::string& view) {
    std::vector<std::string> shown;
    for (CoinStoreButton* button : Play().Find(view).GetAllInChildren<CoinStoreButton>()) {
      if (!button->Object().Name().starts_with("CoinStoreButton")) continue;
      const StoreItemData& item = *button->storeItemData();
      // Without a product suffix, as for a conversion paid in coins, the id is used. substr(11)
      // cuts off "STORE_ITEM_", so STORE_ITEM_COIN_CONVERSION2 becomes COIN_CONVERSION2; an id
      // shorter than that would throw.
      shown.push_back(item.skuSuffix.empty() ? item.id.substr(11) : item.skuSuffix);
    }
    return shown;
  }
  std::string RunningInSlot(int slot) {
    // The first match wins, so a slot is taken to have one running item at a time. The result is
    // an id without its prefix, the form that Buy takes, not the product suffix that Shown
    // prefers.
    for (const auto& item : GameConstants::StoreItemDataInfos)
      if (item->ltoSlot == slot && item->IsOnOffer(Now())) return item->id.substr(11);
    return "none";
  }
  bool IsInView(const std::string& item) {
    const engine::Rect card = engine::RectTransform::Of(Play().Find(ButtonOf(item))).OnScreen();
    const engine::Rect window = engine::RectTransform::Of(Play().Find("LongView")).OnScreen();
    // The card must lie wholly inside the window, with one unit of slack for rounding.
    return card.y >= window.y - 1 && card.y + card.height <= window.y + window.height + 1;
  }
  void More() {
    Play().Tap("ShortView/More");
    Settle();
  }
  bool IsStoreOpen() { return Play().IsShown("CoinStoreV2Popup(Clone)"); }
  auto GreenButtons() {
    const auto images = Play().Find("CoinStoreV2Popup(Clone)").GetAllInChildren<engine::ImageView>();
    return std::ranges::count(images, engine::Load<engine::Sprite>("UI/ButtonGreen"),
                              &engine::ImageView::GetSprite);
  }
  static int Berries() { return WumpleInventory::WumpleBerryCount(); }
};

TEST_F(CoinStorePopupTest, SellsACoinPackABundleWithACharacterAndAConversion) {
  StartIn();
  const int coins = Coins(), berries = Berries();
  OpenStore();
  Picture("store-short");
  Buy("COIN_PACK2");
  Picture("store-bought-coins");
  EXPECT_EQ(Coins(), coins + 3300);
  EXPECT_EQ(Play().TextOf("Reward/OneKind/Currency/Amount"), "3,300");
  ASSERT_EQ(Record().iapPurchaseHistory.size(), 1u);
  EXPECT_EQ(Record().iapPurchaseHistory[0].rewardAmount, 3300);
  Collect();
  EXPECT_EQ(ends, "FF");
  EXPECT_FALSE(NewPopupService::Instance()->IsAnyPopupOpen());

  // The second time it is the backup, and then it is gone.
  for (const char* character : {"NettleWumple", "HazelWumple"}) {
    OpenStore();
    More();
    Buy("BUNDLE_PACK7");
    Picture("store-bought-bundle");
    EXPECT_TRUE(Record().OwnsWumple(character));
    Collect();
  }
  EXPECT_EQ(Coins(), coins + 3300 + 7000);

  OpenStore(ViewLocation::CoinConversion);
  EXPECT_THAT(Shown("LongView"), Not(Contains("bundlepack7")));
  EXPECT_TRUE(IsInView("COIN_CONVERSION3"));
  Picture("store-conversions");
  TapPrice("COIN_CONVERSION2");
  Settle();
  // The berries are there before Collect, and Collect doesn't add them again: 2000 came with the
  // two bundles, 4500 with this conversion, which costs 2000 coins.
  EXPECT_EQ(Berries(), berries + 2000 + 4500);
  Collect();
  EXPECT_EQ(Coins(), coins + 3300 + 7000 - 2000);
  EXPECT_EQ(Berries(), berries + 2000 + 4500);
}

TEST_F(CoinStorePopupTest, TheValleyBelowTheOffersLeavesTheFrameFree) {
  StartIn();
  OpenStore();
  const engine::Image picture = Picture("store-valley");
  const auto onScreen = [this](const std::string& name) {
    return engine::RectTransform::Of(Play().Find("CoinStoreV2Popup(Clone)/Frame" + name)).OnScreen();
  };
  const engine::Rect frame = onScreen(""), valley = onScreen("/Valley");
  const int middle = static_cast<int>(valley.Center().x), beside = static_cast<int>(valley.x) - 10;
  ASSERT_GT(beside, frame.x + 30) << "no room for the valley";
  constexpr int kEdge = 11;
  // The frame's y counts from the bottom of the screen, picture rows from the top. With a picture
  // 1000 high and y at 100, foot is 900 and rows 889 to 899 are compared, the lowest eleven of the
  // frame.
  const int foot = picture.height - static_cast<int>(frame.y);
  for (int y = foot - kEdge; y < foot; ++y)
    EXPECT_NEAR(picture.At(middle, y).r, picture.At(beside, y).r, 3) << y;
}

TEST_F(CoinStorePopupTest, ASalePriceIsWhatIsPaidAndTheRegularOneIsStruckOut) {
  StartIn();
  GameConstants::StoreItemDataInfos.back()->saleCoinValue = 400;
  ReduceBundle2();
  // Leaves exactly 400 coins: too few for the first conversion, just enough for the third at its
  // sale price, which brings the balance to 0.
  WumpleInventory::AddCoins(400 - Coins(), CoinEffector::IGNORE);
  OpenStore(ViewLocation::BundleId, "STORE_ITEM_BUNDLE_PACK2");
  Picture("store-sale");
  EXPECT_TRUE(IsInView("BUNDLE_PACK2"));
  EXPECT_EQ(Play().TextOf(ButtonOf("BUNDLE_PACK2") + "/Card/Buy"), "$2.99");
  EXPECT_EQ(Play().TextOf(ButtonOf("BUNDLE_PACK2") + "/Card/OldPrice"), "$4.99");
  EXPECT_FALSE(Play().IsShown(ButtonOf("BUNDLE_PACK1") + "/Card/OldPrice"));
  EXPECT_EQ(Play().TextOf(ButtonOf("COIN_CONVERSION3") + "/Small/Card/OldPrice"), "5,000");

  TapPrice("COIN_CONVERSION1");
  Play().Wait(0.5);
  Picture("store-too-few");
  EXPECT_EQ(Play().TextOf("NotEnoughWumpleberriesText(ToolTip)"),
            Localization::GetText("Store_Conversion_Fail_Desc"));
  Play().Wait(6);
  TapPrice("COIN_CONVERSION3");
  Settle();
  Collect();
  EXPECT_EQ(Coins(), 0);

  OpenStore(ViewLocation::BundleId, "STORE_ITEM_BUNDLE_PACK2");
  Buy("BUNDLE_PACK2");
  // A reduced bundle is paid for through another product, bundlepack1, but gives its own goods,
  // 5000 coins. It is also the first entry, so the conversion before it left none in the history.
  EXPECT_EQ(Record().iapPurchaseHistory.at(0).sku, ProductIdOf("bundlepack1"));
  EXPECT_EQ(Coins(), 5000);
}

TEST_F(CoinStorePopupTest, LimitedTimeBundlesTakePlacesAndLeaveWhenBoughtOrEnded) {
  SetDate(kBothSlots);
  StartIn();
  Record().highestLevelCompletedIndex = 0;  // A beginner sees them all.
  OpenStore();
  Picture("store-short-limited");
  EXPECT_EQ(GreenButtons(), 1) << "The free berries stand out among the prices";
  EXPECT_THAT(Shown("ShortView"),
              ElementsAre("weeklypack4", "seasonpack1", "bundlepack3", "coinpack2", "COIN_CONVERSION2"));
  More();
  Picture("store-long");
  // While the season pack runs it takes the place of bundlepack2, which is back after the restart
  // because the pack has been bought.
  EXPECT_THAT(Shown("LongView"), Not(Contains("bundlepack2")));
  Buy(RunningInSlot(2));
  EXPECT_THAT(Record().GetNPCInLocation(kInventoryLocation, NpcType::DECORATION, true),
              Contains("BlossomTreeDecor"));
  Collect();

  Kill();
  StartIn();
  OpenStore();
  More();
  EXPECT_THAT(Shown("LongView"),
              testing::AllOf(Contains("bundlepack2"), Contains("weeklypack4"), Not(Contains("seasonpack1"))));
  // From Wednesday to Monday of the next week, with the store open: it has to swap the weekly
  // bundle by itself.
  Pass(engine::TimeSpan::FromDays(5));
  Play().Wait(1.1);
  EXPECT_THAT(Shown("LongView"), testing::AllOf(Contains("weeklypack1"), Not(Contains("weeklypack4"))));
  Buy(RunningInSlot(1));
}

TEST_F(CoinStorePopupTest, AnOpeningDrawsABundleOnce) {
  StartIn();
  // Made before the store opens, to catch the line that is logged when the bundle with the
  // fountain is drawn. A second such line, for instance on going to the long view, would mean that
  // it was drawn twice.
  CapturedLog log;
  OpenStore();
  More();
  EXPECT_EQ(std::ranges::count(log.lines, "RainbowFountainDecor is a Decor"), 1);
}

TEST_F(CoinStorePopupTest, TheEndOfAdsIsPromisedUntilItIsReachedAndTheOfferWallHasItsEntry) {
  StartIn();
  Record().lastLevelCompleted = 500;
  for (bool isConfigured : {false, true}) {
    GameConstants::ints["AD_FREE_IS_ENABLED"] = GameConstants::ints["OFFERWALL_ENABLED"] = isConfigured;
    GameConstants::strings["AD_FREE_LIFETIME_PURCHASE_SKU"] = "coinpack3";
    OpenStore();
    Picture("store-ad-free");
    EXPECT_EQ(Play().IsShown("AdFree"), isConfigured);
    More();
    EXPECT_EQ(Play().IsShown("Offers"), isConfigured);
    // Only the first round closes the store; the second leaves it open for the checks after the
    // loop.
    if (!isConfigured) Play().Back();
    Settle();
  }
  EXPECT_THAT(Play().TextOf("AdFree"), testing::HasSubstr("$14.99"));
  Play().ScrollTo("Offers");
  Picture("store-offers-entry");
  Play().Tap("Offers");
  EXPECT_TRUE(IsStoreOpen());

  Buy("COIN_PACK3");
  Collect();
  OpenStore();
  // Buying the product named in the settings above ends the ads, so the promise is gone though the
  // feature is still on.
  EXPECT_FALSE(Play().IsShown("AdFree"));
}

TEST_F(CoinStorePopupTest, ALevelHasItsOwnLayoutAndNoWayToMore) {
  StartIn("VuvavedGameplay");
  OpenStore();
  Picture("store-level");
  EXPECT_THAT(Shown("ShortView"),
              ElementsAre("weeklypack1", "bundlepack3", "bundlepack1", "coinpack1", "coinpack2"));
  EXPECT_FALSE(Play().IsShown("ShortView/More"));
  Play().Back();
  Settle();
  EXPECT_FALSE(IsStoreOpen());
  EXPECT_EQ(ends, "F");
}

TEST_F(CoinStorePopupTest, OnAnEventsMapNoPriceIsBelowTheButtonsAtTheFoot) {
  StartIn("VuvavedMiniMap");
  OpenStore();
  // No expectation is needed: Buy gets through only if the price can be reached by a tap.
  Buy("COIN_PACK2");
}

TEST_F(CoinStorePopupTest, APaymentThatComesToNothingEndsTheVisitAndIsNotCalledFailedWhileItMayStillCome) {
  AllowErrors("existing purchase pending");
  AllowErrors("failed for unknown reasons");
  online::StoreFaults faults;
  StartIn();
  const int coins = Coins();
  // Runs one failing visit from opening to closing. The default answer does nothing, for faults
  // that end the purchase without the player answering the sheet.
  const auto fail = [&](const std::string& title, const std::function<void()>& answer = [] {}) {
    SCOPED_TRACE(title);
    ends.clear();
    OpenStore();
    TapPrice("COIN_PACK2");
    answer();
    Play().WaitUntil("the answer", [&] { return Play().IsShown("PurchaseFailPopup(Clone)"); });
    Settle();
    EXPECT_EQ(Play().TextOf("PurchaseFailPopup(Clone)/Frame/Ribbon/Title"), title);
    Play().Back();
    Settle();
    EXPECT_EQ(ends, "FX");
    EXPECT_FALSE(IsStoreOpen() || NewPopupService::Instance()->IsLoadingIndicatorVisible());
  };
  fail("Purchase cancelled", [&] { AnswerSheet("Cancel"); });
  using enum online::PurchaseFailure;
  // A declined payment is final. After the other two the goods may still come, so the player is
  // told that there is no answer yet, not that the purchase failed.
  for (const auto& [reason, title] : {std::pair(PaymentDeclined, "Purchase failed"),
                                      {ExistingPurchasePending, "No answer yet"},
                                      {Unknown, "No answer yet"}}) {
    faults.purchase = reason;
    fail(title);
  }
  // The earlier fault is taken back, so that silence is the only one left. The payment goes
  // through, the store merely doesn't say so, and the player gives up waiting with Back.
  faults.purchase.reset();
  faults.isSilent = true;
  fail("No answer yet", [&] {
    AnswerSheet("Buy");
    Play().Wait(1);
    EXPECT_TRUE(IsStoreOpen());
    Play().Back();
  });
  EXPECT_EQ(Coins(), coins);
  EXPECT_TRUE(Record().iapPurchaseHistory.empty());
  faults.isSilent = false;
  Play().Wait(1);
  // Once the store speaks, the payment shows up as unfulfilled, so it isn't lost although no coins
  // have come.
  EXPECT_EQ(PurchaseService::Instance().GetUnfulfilledProducts().size(), 1u);
}

TEST_F(CoinStorePopupTest, WithoutAConnectionTheVisitFailsOnceItsPopupIsClosed) {
  StartIn();
  Device().isOnline = false;
  OpenStore();
  EXPECT_FALSE(IsStoreOpen());
  // A popup stands in place of the store, and the end of the visit is reported only when that
  // popup is closed.
  EXPECT_EQ(ends, "");
  Play().Back();
  Settle();
  EXPECT_EQ(ends, "X");
}

TEST_F(CoinStorePopupTest, CoinsAreExchangedBeforeThePlayerIsToldSo) {
  StartIn();
  WumpleInventory::AddCoins(10'000 - Coins(), CoinEffector::IGNORE);
  const int berries = WumpleInventory::WumpleBerryCount();
  OpenStore();
  TapPrice("COIN_CONVERSION2");
  Play().WaitUntil("it says so", [&] { return Play().IsShown("PurchaseCompletePopup(Clone)"); });
  // The kill comes as soon as the notice shows, before Collect. Only what was saved survives, so
  // 10000 less 2000 coins proves that the exchange was saved first.
  Kill();
  StartIn();
  EXPECT_EQ(Coins(), 8'000);
  EXPECT_GT(WumpleInventory::WumpleBerryCount(), berries);
}

TEST_F(CoinStorePopupTest, ACancelledBundleIsNoError) {
  StartIn();
  OpenStore(ViewLocation::CoinConversion);
  TapPrice("BUNDLE_PACK2");
  AnswerSheet("Cancel");
  Settle();
  EXPECT_TRUE(Play().IsShown("PurchaseFailPopup(Clone)"));
}

TEST_F(CoinStorePopupTest, AVisitThatAChangeOfSceneHasEndedPaysNoLaterConversion) {
  StartIn();
  WumpleInventory::AddCoins(10'000 - Coins(), CoinEffector::IGNORE);
  OpenStore();
  Enter("Collection");
  OpenStore();
  TapPrice("COIN_CONVERSION2");
  Settle();
  Enter("Collection");
  OpenStore();
  TapPrice("COIN_CONVERSION2");
  Settle();
  Collect();
  // Two conversions at 2000 coins each. If an ended visit still listened, a later tap would be
  // paid for once more and the sum would be lower.
  EXPECT_EQ(Coins(), 6'000);
}

TEST_F(CoinStorePopupTest, WhatIsPaidAfterAChangeOfSceneHasTakenTheStoreAwayComesAtOnce) {
  StartIn();
  const int coins = Coins();
  OpenStore(ViewLocation::CoinConversion);
  TapPrice("COIN_PACK2");
  // The store is gone before the sheet is answered, so nothing is left to collect from, and the
  // coins have to come without it.
  Enter("Collection");
  AnswerSheet("Buy");
  Settle();
  EXPECT_EQ(Coins(), coins + 3300);
}

TEST_F(CoinStorePopupTest, TheSmallPopupsShowAndPayWhatTheyAreGiven) {
  StartIn();
  IPopupService& popups = *NewPopupService::Instance();
  using enum BoosterType;
  // The view model is passed by address and has to stay alive while the popup shows it. Equal
  // kinds are added up, 100 + 50 coins to x150, so only one booster remains and Booster2 stays
  // hidden.
  MultiPurchaseSuccessPopupViewModel bought(
      {.boosters = {{CoinsSingle, 100, ""}, {SuperFill, 1500, ""}, {CoinsSingle, 50, ""}}});
  auto* multi = popups.GetPopup<MultiPurchaseSuccessPopupView>("MultiPurchaseSuccessPopup");
  multi->SetViewModel(&bought);
  popups.OpenAndCloseOthers(multi);
  Settle();
  Picture("store-multi");
  EXPECT_EQ(Play().TextOf("Goods/Coins") + " " + Play().TextOf("Goods/Booster1"), "x150 x1,500");
  EXPECT_FALSE(Play().IsShown("Goods/Berries") || Play().IsShown("Goods/Booster2"));

  const int coins = Coins();
  for (int reward : {0, 250}) {
    OfferWallRewardPopup::Show(reward);
    Settle();
    Picture("store-offer-wall");
    Play().Tap("OfferWallRewardPopup(Clone)/Frame/Answers/Take");
    Settle();
    // After a reward of 0 a popup is still open once Take is tapped; after 250 none is.
    EXPECT_EQ(popups.IsAnyPopupOpen(), reward == 0);
  }
  EXPECT_EQ(Coins(), coins + 250);

  engine::NewObject<OpenDisableIapPopup>("Button").OpenPopup();
  Settle();
  Picture("store-purchases-off");
  Play().Tap("DisableIapPopup(Clone)/Frame/Body/Answers/Ok");
  Settle();
  EXPECT_FALSE(popups.IsAnyPopupOpen());
}

}  // namespace
}  // namespace game
