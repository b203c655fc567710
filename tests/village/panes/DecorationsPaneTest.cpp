/*
 * Follows a decoration from its catalogue row to its card, the detail view and the player's
 * record. Open attaches recorders to the pane's events, and the tests compare placed_, loaded_ and
 * refused_ with what is on the screen and in the save. Since the recorder of placements puts
 * nothing on a mat, a decoration bought here stays in storage. Row skips the pane and reads a
 * fresh catalogue.
 */
#include "../PaneTest.h"
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/collections/ListExtensions.h"
#include "level/popups/DecorationUnlockedPopup.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/panes/NpcItemView.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class DecorationsPaneTest : public PaneTest {
 protected:
  void Open(const std::string& focus = {}, bool isFtue = false) {
    pane_ = &Make<DecorationsPaneView>("Decorations");
    // The recorders are attached before SetData so that no event raised during loading is missed.
    // The focus is set before it as well, since the pane acts on it while it loads.
    pane_->PaneLoadedEvent.Add([this] { ++loaded_; });
    pane_->NpcPlaceAction.Add([this](engine::Vec3, const std::string& id) { placed_.push_back(id); });
    pane_->NotEnoughWumpleberriesEvent.Add([this](engine::Vec3) { ++refused_; });
    pane_->ForceItemPurchase(focus, isFtue);
    pane_->SetData(WumpleDatabase::Instance(), nullptr, nullptr);
    Play().Frames(5);
  }
  // Whether an item was purchased matters for prices: bought copies make the next one dearer,
  // given ones do not.
  static void Give(const std::string& id, const std::string& location, bool wasPurchased = false) {
    Record().AddNpcToInventory(id, *WumpleDatabase::Instance(), wasPurchased, location, {});
  }
  // The catalogue is a temporary, so the row is copied out before it goes. The id has to be in the
  // catalogue, because the result of Find is dereferenced unchecked.
  static DecorationItemData Row(const std::string& id) {
    return *DecorationCatalogue(*WumpleDatabase::Instance(), Record()).Find(id);
  }
  std::string Card(const std::string& id) {
    return Shown(id, {"New", "PriceTag", "Place", "Buy", "BuyOwned", "UnlocksAt"});
  }
  engine::ScrollView& List() { return *Play().Find("List").Get<engine::ScrollView>(); }

  engine::Ref<DecorationsPaneView> pane_;
  std::vector<std::string> placed_;
  int loaded_ = 0;
  int refused_ = 0;
};

TEST_F(DecorationsPaneTest, CardsAndHeaderTellWhatIsBuiltStoredForSaleAndLocked) {
  StartAt(8);
  Give("WumpleHouseBlueDecor", kDefaultLocation);
  Give("WumpleHousePinkDecor", kDefaultLocation);
  Give("WumpleHousePinkDecor", kDefaultLocation);
  Give("GardenBenchDecor", kInventoryLocation);
  Give("GardenBenchDecor", kInventoryLocation);
  // The well is left out and therefore carries New, while the listed ones do not.
  Record().decorationsSeenInventory = {"WumpleHousePinkDecor", "GardenBenchDecor", "FlowerBedDecor"};
  Open();
  Picture("decorations");

  EXPECT_EQ(Card("WumpleHousePinkDecor"), "PriceTag BuyOwned");
  EXPECT_EQ(Card("GardenBenchDecor"), "Place Buy");
  EXPECT_EQ(Card("FlowerBedDecor"), "PriceTag Buy");
  EXPECT_EQ(Play().TextOf("FlowerBedDecor/Face/Buttons/Buy/Label"), "Buy");
  EXPECT_EQ(Play().TextOf("WumpleHouseBlueDecor/Face/Buttons/Buy/Label"), "Buy another");
  EXPECT_EQ(Card("StoneWellDecor"), "New PriceTag Buy");
  EXPECT_EQ(Card("BerryCartDecor"), "UnlocksAt");
  EXPECT_EQ(Play().TextOf("BerryCartDecor/Face/UnlocksAt"), "Unlocks at level 11");
  EXPECT_EQ(Play().TextOf("Quantity"), "x2");
  // Of the five mandatory decorations only the pink house is built. Its two copies count once, and
  // the benches do not count while in storage.
  EXPECT_EQ(Play().TextOf("ProgressBar"), "1/5");
  EXPECT_THAT(Record().decorationsSeenInventory, Contains("StoneWellDecor"));
  // Showing a card marks its decoration as seen, but not a locked one, which keeps its New for the
  // day it unlocks.
  EXPECT_THAT(Record().decorationsSeenInventory, Not(Contains("BerryCartDecor")));

  Tap("GardenBenchDecor/Face/Buttons/Place");
  EXPECT_THAT(placed_, ElementsAre("GardenBenchDecor"));
}

TEST_F(DecorationsPaneTest, TheCatalogueSortsHidesPrizesAndScalesPrices) {
  StartAt(7);
  const auto listed = [](bool mandatory) {
    std::vector<std::string> ids;
    for (const auto& row :
         DecorationCatalogue(*WumpleDatabase::Instance(), Record()).GetShownRows(kDefaultLocation, mandatory))
      ids.push_back(row.decorationId);
    return ids;
  };
  Give("StoneWellDecor", kInventoryLocation);
  // The stored well comes first and the cart, locked until level 11, comes last.
  EXPECT_THAT(listed(true), ElementsAre("StoneWellDecor", "WumpleHousePinkDecor", "FlowerBedDecor",
                                        "GardenBenchDecor", "BerryCartDecor"));
  // A prize is hidden until the player owns one, and then leads the list because it is in storage.
  EXPECT_THAT(listed(false), Not(Contains("GoldenCupDecor")));
  Give("GoldenCupDecor", kInventoryLocation);
  EXPECT_EQ(listed(false).front(), "GoldenCupDecor");

  GameConstants::ints[GameConstantsKeys::DecorationPriceScalePercentage1] = 125;
  GameConstants::ints[GameConstantsKeys::DecorationPriceScalePercentage2] = 200;
  GameConstants::ints[GameConstantsKeys::DecorationPriceScalePercentage3] = 300;
  // The price grows with the number of bought copies: 170, then 125% of it, 212.5 cut to 212, then
  // 200% and 300%. From there it stays at 510. The copy given above was not purchased, so the
  // first price is still 170.
  for (int price : {170, 212, 340, 510, 510}) {
    EXPECT_EQ(Row("StoneWellDecor").npcItemPrice, price);
    Give("StoneWellDecor", kDefaultLocation, true);
  }
}

TEST_F(DecorationsPaneTest, APurchaseTakesTheLastBerryAndOneShortTakesNothing) {
  StartAt(4, 149);
  Open();
  // With no input allowed the tap must open nothing. Reset has to follow, or the later taps would
  // be ignored as well.
  shooter::InputLocker::SetAllowedInputs(0);
  Tap("FlowerBedDecor/Face/Buttons/Buy");
  EXPECT_FALSE(Play().IsShown("DetailView"));
  shooter::InputLocker::Reset();

  Tap("FlowerBedDecor/Face/Buttons/Buy");
  Picture("decoration-detail");
  Tap("Confirm");
  // The price is 150 and the player has 149. The refusal leaves the detail view open, so one more
  // berry is enough for the next Confirm to succeed.
  EXPECT_EQ(refused_, 1);
  EXPECT_EQ(Record().GetWumpleBerries(), 149);
  EXPECT_THAT(placed_, IsEmpty());

  Record().AddWumpleBerries(1);
  Tap("Confirm");
  EXPECT_FALSE(Play().IsShown("DetailView"));
  EXPECT_THAT(placed_, ElementsAre("FlowerBedDecor"));
  // The purchase is in the record although nothing was placed, so the card turns from Buy to
  // Place.
  EXPECT_EQ(Card("FlowerBedDecor"), "New Place");
  Kill();
  StartToPlay();
  EXPECT_EQ(Record().GetWumpleBerries(), 0);
  EXPECT_EQ(Row("FlowerBedDecor").quantityStored, 1);
}

TEST_F(DecorationsPaneTest, AWishOffersOnlyWhatItsCardSells) {
  StartAt(4);
  Give("WumpleHousePinkDecor", kInventoryLocation);
  // The pink house is in storage already and the bench is not offered at this level either, so
  // only the flower bed opens the detail view.
  for (const std::string wish : {"GardenBenchDecor", "WumpleHousePinkDecor", "FlowerBedDecor"}) {
    Open(wish);
    Play().Wait(1);
    EXPECT_EQ(Play().IsShown("DetailView"), wish == "FlowerBedDecor") << wish;
    // The old pane has to go before the next Open, because elements are looked up by name and its
    // detail view could be found instead.
    engine::DestroyNow(&pane_->Object());
  }
}

// A screen has one green button.
TEST_F(DecorationsPaneTest, OfSeveralWishesTheFirstThatThePlayerCanPayCalls) {
  StartAt(8, 0);
  const auto wish = [](const char* villager, const char* decoration) {
    VuvavedRequestService::Instance()->AddWumpleDecorRequest(villager, decoration, kDefaultLocation);
  };
  // Returns card and button names for whatever wears the green sprite, so a second green button
  // would show up in the string. The two frames let the cards react to a change of berries.
  const auto green = [this] {
    Play().Frames(2);
    std::string ids;
    for (const auto* card : engine::FindAll<NpcItemView>())
      for (const auto* image : card->Object().GetAllInChildren<engine::ImageView>())
        if (image->GetSprite() == engine::Load<engine::Sprite>("UI/ButtonGreen"))
          ids += card->Object().Name() + "/" + image->Object().Name() + " ";
    return ids;
  };
  Open();
  EXPECT_EQ(green(), "");
  engine::DestroyNow(&pane_->Object());

  wish("PipWumple", "WumpleHousePinkDecor");  // For 180 berries.
  wish("TuvoWumple", "FlowerBedDecor");       // For 150.
  Open();
  // Nobody can be paid for yet, so the first wish gets the colour.
  EXPECT_EQ(green(), "WumpleHousePinkDecor/Buy ");
  // 150 berries pay for the flower bed but not for the pink house at 180. Thirty more pay for
  // either, and the first wish wins again.
  Record().AddWumpleBerries(150);
  EXPECT_EQ(green(), "FlowerBedDecor/Buy ");
  Picture("decorations-wished");
  Record().AddWumpleBerries(30);
  EXPECT_EQ(green(), "WumpleHousePinkDecor/Buy ");
  engine::DestroyNow(&pane_->Object());

  // Although 180 berries would pay for the first wish, a stored decoration goes before it.
  Give("FlowerBedDecor", kInventoryLocation);
  Open();
  EXPECT_EQ(green(), "FlowerBedDecor/Place ") << "it costs nothing more";
}

TEST_F(DecorationsPaneTest, OnlyCellsInSightHaveCardsAndTheyAreUsedAgain) {
  StartAt(20);
  Open();
  EXPECT_FALSE(Play().IsShown("TeamBenchDecor"));
  // The list runs from 1 at the top to 0 at the bottom. The bound lies a little below 0 so that
  // rounding in the repeated subtraction cannot drop the last step.
  for (float position = 1; position > -0.01f; position -= 0.05f) {
    List().SetNormalizedPosition({0, position});
    Play().Frames(2);
  }
  EXPECT_EQ(Card("TeamBenchDecor"), "UnlocksAt");
  EXPECT_FALSE(Play().IsShown("FlowerBedDecor"));
  // Inactive cards are counted too, so a new card for each cell passed on the way would exceed the
  // limit.
  EXPECT_LE(engine::FindAll<NpcItemView>(engine::Inactive::Include).size(), 12u);

  Tap("Next");
  EXPECT_TRUE(Play().IsShown("SnowWumpleDecor"));
  pane_->HidePane();
  Play().Frames();
  EXPECT_THAT(engine::FindAll<NpcItemView>(engine::Inactive::Include), IsEmpty());
}

TEST_F(DecorationsPaneTest, AFocusIsFoundInAnyGroupAndAnUnknownOneHoldsNothingUp) {
  StartAt(200);
  // The first three lie in different groups and open their offer. The prize, which is not owned,
  // and the unknown id open none, yet the pane must still report loading once and leave the list
  // free to scroll.
  for (const auto& [focus, name] : {std::pair("FlowerBedDecor", "Flower Bed"),
                                    {"WindmillDecor", "Windmill"},
                                    {"ParasolDecor", "Parasol"},
                                    {"GoldenCupDecor", ""},
                                    {"Nonsense", ""}}) {
    SCOPED_TRACE(focus);
    loaded_ = 0;
    Open(focus);
    EXPECT_EQ(loaded_, 1);
    EXPECT_TRUE(List().IsVertical());
    EXPECT_EQ(Play().IsShown("DetailView") ? Play().TextOf("Offer/Name") : "", name);
    engine::DestroyNow(&Play().Find("Hub"));
  }
}

TEST_F(DecorationsPaneTest, TheTutorialLeadsFromTheCardToThePurchase) {
  StartAt(3);
  Open("WumpleHousePinkDecor", true);
  ASSERT_EQ(loaded_, 1);
  std::string steps;
  // The second stage is set up inside the callback of the first, so the string proves both that
  // each ran once and in which order.
  pane_->SetupPurchaseFTUE1([&] {
    steps += "card ";
    pane_->SetupPurchaseFTUE2([&] { steps += "buy"; });
  });
  Play().Wait(1.2);
  Picture("tutorial-card");
  // While a stage is active the rest of the pane is out of reach, and the driver throws for a
  // covered button.
  EXPECT_THROW(Play().Tap("FlowerBedDecor/Face/Buttons/Buy"), engine::DriverError);
  Tap("TutorialCard/WumpleHousePinkDecor/Face/Buttons/Buy");
  Picture("tutorial-buy");
  EXPECT_THROW(Play().Tap("Cancel"), engine::DriverError);
  Tap("TutorialConfirm");

  EXPECT_EQ(steps, "card buy");
  EXPECT_EQ(Record().placematPositions.All().back().uniqueNpcId, "WumpleHousePinkDecor_FTUE");
  // The pink house costs 180 of the starting 1000.
  EXPECT_EQ(Record().GetWumpleBerries(), 820);
  EXPECT_FALSE(Play().IsShown("Scrim") || Play().IsShown("DetailView"));
}

TEST_F(DecorationsPaneTest, TheInfoButtonShowsBothPagesOfHelp) {
  StartAt(3);
  Open();
  Tap("Info");
  // Okay on the first page brings up the second, and after that one no further page may follow.
  for (const std::string popup : {"FtueStoreWumplePopUp(Clone)", "FtuePlaceWumplePopUp(Clone)"}) {
    Play().Wait(1.5);
    Picture(popup);
    Tap(popup + "/Frame/Answers/Okay");
  }
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown("Okay"));
}

TEST_F(DecorationsPaneTest, AnUnlockedDecorationIsAnnouncedAndLeavesNothingBehind) {
  StartAt(3);
  Open();
  pane_->StartRoutine(DecorationUnlockedPopup::Announce(Row("FlowerBedDecor").decorationData));
  Play().Wait(1);
  Picture("unlocked");
  EXPECT_EQ(Play().TextOf("Show/Words"), "Now for sale: Flower Bed!");
  Play().Wait(1.5);
  // Inactive objects are searched as well, so the popup must have been destroyed and not merely
  // hidden.
  EXPECT_FALSE(engine::FindFirst<DecorationUnlockedPopup>(engine::Inactive::Include));
}

}  // namespace
}  // namespace game
