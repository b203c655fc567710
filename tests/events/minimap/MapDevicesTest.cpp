/*
 * Plays two event maps, the fair and the castle, on one player's phone and tablet, and checks that
 * the fair's prize is paid once although the devices hear of each other late. Helpers win levels,
 * cut the cloud off and change device; the tests then visit the village and compare wealth and
 * record. Order matters: a win is made while the cloud refuses reads, and Mend comes before the
 * sync that is to tell of it.
 */
#include <algorithm>

#include "playerdata/cloud/DevicesApartTest.h"
#include "support/EventMaps.h"

namespace game {
namespace {

using testing::Contains;
using testing::Not;

constexpr const char* kChest = "RewardSequencePopup";

class MapDevicesTest : public DevicesApartTest {
 protected:
  // The list holds four copies of one level file, so a map is won at progress 4.
  static MinimapEventData Map(const std::string& id) {
    return {.ID = id,
            .endDateTime = id == "fair" ? "03/01/2027 18:00:00" : "03/09/2027 18:00:00",
            .rewardPool = {"BalloonDecor"},
            .levelsFileList = {4, "EventMap_1"}};
  }
  // Joining at level - 1 makes this win the next in order: for level 3 the map is joined with
  // progress 2.
  void Win(const std::string& map, int level) {
    MinimapEventManager& maps = JoinEventMap(Play(), Map(map), level - 1);
    maps.BeginLevel();
    maps.RecordLevelWin(level);
    VuvavedSaveService::Instance()->Save(true);
  }
  void LoseCloud() {
    AllowErrors("");
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  }
  // The cloud hears of three of the fair's four levels at most.
  void PlayFairOnPhone(int levels) {
    BeginOnPhone();
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
    Win("fair", 3);
    Sync();
    Sync();
    LoseCloud();
    Take("phone");
    Win("fair", levels);
    Quit();
    Mend();
  }
  void BeginCastleOnTablet() {
    Pass(engine::TimeSpan::FromHours(1));
    Take("tablet");
    Win("castle", 2);
    Sync();
    Quit();
  }
  void TakeWithMaps(const std::string& device) {
    Take(device);
    ScheduleEventMaps(Play(), {Map("fair"), Map("castle")});
  }
  void ExpectFairPaidAndCastleGoingOn() {
    EXPECT_THAT(Record().minimapEventsPlayed, Contains("fair"));
    EXPECT_THAT(Record().minimapEventsPlayed, Not(Contains("castle")));
    EXPECT_EQ(Record().activeMinimapEventId, "castle");
    EXPECT_EQ(Record().activeMinimapEventProgress, 2);
  }
};

TEST_F(MapDevicesTest, APrizeIsPaidOnceForTheMapThatWasWonWheneverASyncTellsOfTheNext) {
  for (const std::string when : {"title", "last level", "chest"}) {
    SCOPED_TRACE(player = when);
    const bool isInLevel = when == "last level";
    PlayFairOnPhone(isInLevel ? 3 : 4);
    BeginCastleOnTablet();
    // On the title the phone may hear of the castle at once. In the other cases it is cut off
    // until the last level has begun or the chest is on screen.
    if (when != "title") LoseCloud();
    TakeWithMaps("phone");
    if (isInLevel) {
      MinimapEventManager::Instance()->BeginLevel();
      Mend();
      Sync();
      MinimapEventManager::Instance()->RecordLevelWin(4);
    }
    EnterWithoutSales();
    Play().WaitUntil("the chest", [&] { return Play().IsShown(std::string(kChest) + "(Clone)"); });
    Mend();
    Sync();
    // Measured with the chest already shown, so the rise checked below has to come from playing it
    // through.
    const int wealth = Wealth();
    PlayThrough();
    EXPECT_GT(Wealth(), wealth);
    EXPECT_NE(LocationOf("BalloonDecor"), "");
    ExpectFairPaidAndCastleGoingOn();
    Picture("fair-paid-at-" + when);
    Sync();

    TakeWithMaps("tablet");
    Sync();
    EXPECT_THAT(Visit(), Not(Contains(kChest)));
    ExpectFairPaidAndCastleGoingOn();
  }
}

TEST_F(MapDevicesTest, AWonMapIsPaidOnceThoughTheOtherDeviceHasSeenItEndBefore) {
  player = "wenla";
  PlayFairOnPhone(4);
  Pass(engine::TimeSpan::FromHours(7));
  TakeWithMaps("tablet");
  EXPECT_THAT(Visit(), Contains("VuvavedMinimapEventEndedPopup"));
  Sync();
  // The tablet has told of the end without a chest, so the phone still owes it. After that neither
  // device may pay again.
  for (const auto& [device, chests] : {std::pair("phone", 1), {"tablet", 0}, {"phone", 0}}) {
    SCOPED_TRACE(device);
    TakeWithMaps(device);
    Sync();
    const int wealth = Wealth();
    EXPECT_EQ(std::ranges::count(Visit(), kChest), chests);
    EXPECT_EQ(Wealth() > wealth, chests > 0);
    Sync();
  }
}

}  // namespace
}  // namespace game
