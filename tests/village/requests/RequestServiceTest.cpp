/*
 * Checks when VuvavedRequestService lets a villager ask for a decoration, and for which one. The
 * constructor starts the game, waits for the constants and gives the record a level, a finished
 * tutorial and two locations, so that a request is possible; the tests then change the conditions
 * they are about. Open requests are part of the record, so they can outlive a restart.
 */
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using Keys = GameConstantsKeys;

class RequestServiceTest : public GameTest {
 protected:
  RequestServiceTest() {
    Start("");
    Play().WaitUntil("the constants are there", GameConstants::ConstantsLoaded);
    Record().highestLevelCompletedIndex = 30;
    Record().wumpleRequestFTUEShown = true;
    Record().playerLocations = {{.locationId = kDefaultLocation}, {.locationId = "gymLocation"}};
  }

  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static VuvavedRequestService& Requests() { return *VuvavedRequestService::Instance(); }
  static void Put(const std::string& id, const std::string& location) {
    Record().AddNpcToInventory(id, *WumpleDatabase::Instance(), false, location, {});
  }
};

TEST_F(RequestServiceTest, TheWaitShrinksWithTheBerriesAndIsShortForBeginners) {
  const engine::DateTimeOffset last = Now();
  const auto minutes = [&](int berries) {
    return (Requests().GetCooldownTime(last, berries) - last).TotalMinutes();
  };
  // The steps lie just above 10,000 and 100,000 berries, and each halves the wait. With a level
  // index of 18 the same berries that gave 540 minutes give one.
  EXPECT_EQ(minutes(10'000), 2160);
  EXPECT_EQ(minutes(10'001), 1080);
  EXPECT_EQ(minutes(100'001), 540);
  Record().highestLevelCompletedIndex = 18;
  EXPECT_EQ(minutes(100'001), 1);
}

TEST_F(RequestServiceTest, NobodyAsksBeforeTheTutorialOrTheFourthLevelOrTwiceInARow) {
  Record().highestLevelCompletedIndex = 1;
  EXPECT_FALSE(Requests().TryRunWumpleDecorationRequest());
  Record().highestLevelCompletedIndex = 2;
  Record().wumpleRequestFTUEShown = false;
  EXPECT_FALSE(Requests().TryRunWumpleDecorationRequest());
  Record().wumpleRequestFTUEShown = true;
  EXPECT_TRUE(Requests().TryRunWumpleDecorationRequest());
  // The request just made has started the wait, so the next is refused.
  EXPECT_FALSE(Requests().TryRunWumpleDecorationRequest());
}

TEST_F(RequestServiceTest, EachUnfinishedLocationsKeyVillagerAsksForTheFirstThingItLacks) {
  Put("WumpleHousePinkDecor", kDefaultLocation);
  Put("TrampolineDecor", kInventoryLocation);
  // One call serves both locations: the wish of the current one is returned, while that of
  // TuvoWumple for the other is recorded too. The pink house is built and passed over; the
  // trampoline lies in the inventory and still counts as lacking.
  Record().CurrentCollectionLocationId = "gymLocation";
  const auto wish = Requests().TryRunWumpleDecorationRequest();
  ASSERT_TRUE(wish);
  EXPECT_EQ(wish->wumpleId + " " + wish->requestDecorId, "BarloWumple TrampolineDecor");
  Kill();
  Start("");
  EXPECT_EQ(Requests().TryGetWumpleDecorRequest("TuvoWumple"), "FlowerBedDecor");
}

TEST_F(RequestServiceTest, ALocationThatLacksNothingAsksForNothingAndStartsNoWait) {
  Record().playerLocations = {{.locationId = kDefaultLocation},
                              {.locationId = "gymLocation", .isRequested = true},
                              {.locationId = "gone"}};
  for (const std::string& id :
       LocationManager::Instance()->GetLocationDecorationSet(kDefaultLocation)->mandatoryDecorations)
    Put(id, kDefaultLocation);
  // There is a result, but its wumpleId is empty: the call went through and nobody asked.
  EXPECT_EQ(Requests().TryRunWumpleDecorationRequest().value().wumpleId, "");
  EXPECT_FALSE(Requests().TryGetWumpleFirstRequest() || Record().wumpleLastRequestTime);
}

TEST_F(RequestServiceTest, AForcedRequestFetchesAVillagerFromElsewhereAndKeepsToTheLimit) {
  // A reference into the record's own list, so the check below sees what the request did to this
  // villager.
  NpcPlacematData& zinnet = Record().placematPositions.Edit().back();
  zinnet.location = kInventoryLocation;
  const auto wish = Requests().ForceWumpleDecorationRequest(kDefaultLocation, false);
  ASSERT_TRUE(wish);
  EXPECT_EQ(wish->wumpleId + " " + wish->requestDecorId, "Zinnet WumpleHousePinkDecor");
  EXPECT_EQ(zinnet, NpcPlacematData("Zinnet", "Zinnet", kDefaultLocation, {25, 13}, false));

  // The first request is still open, so a second for the same place finds nobody to ask.
  EXPECT_FALSE(Requests().ForceWumpleDecorationRequest(kDefaultLocation, true));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("No wumple is selected")));
}

TEST_F(RequestServiceTest,
       WithoutTheSortOrderAnUnfinishedLocationWantsItsMandatoryThingsAndOthersWhatIsAffordable) {
  GameConstants::ints[Keys::WumpleDecorRequestBySortIndexEnabled] = 0;
  const auto ask = [] {
    // Open requests count against the limit, so each question starts with none.
    Record().wumpleDecorRequests.clear();
    return *WumpleDatabase::Instance()->TryGetDecorationData(
        Requests().ForceWumpleDecorationRequest(kDefaultLocation, true).value().requestDecorId);
  };
  EXPECT_EQ(ask().id, "BerryCartDecor");
  Record().playerLocations[0].isRequested = true;
  // Brings the balance to exactly 360, whatever it was before.
  Record().AddWumpleBerries(360 - Record().GetWumpleBerries());
  EXPECT_LE(ask().price, 360);
}

TEST_F(RequestServiceTest, AStartDropsOpenRequestsForWhatCanNoLongerBeAskedFor) {
  for (const char* villager : {"Open", "Fulfilled"})
    Requests().AddWumpleDecorRequest(villager, "GoldenCupDecor", kDefaultLocation);
  Requests().AddWumpleDecorRequest("Unknown", "FutureDecor", kDefaultLocation);
  Requests().FulfillWumpleDecorRequest("Fulfilled", {});
  Restart("");
  EXPECT_FALSE(Requests().HasWumpleDecorRequest("Open"));
  // Only the open request for GoldenCupDecor goes; the fulfilled one and the one for FutureDecor
  // stay.
  EXPECT_EQ(Record().wumpleDecorRequests.size(), 2u);
}

}  // namespace
}  // namespace game
