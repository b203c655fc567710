/*
 * Checks where a link that opens the game leads the player, and that it can't touch what the
 * player owns. A link comes in through launchLink before the start or through AppLinks::Activated
 * during play, and DeepLinks keeps it in deeplinkURL. The tests then watch the active scene and
 * the popups to see whether it is followed later or not at all.
 */
#include "online/links/AppLinks.h"
#include "story/links/SceneLinks.h"
#include "support/EventMaps.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

using online::AppLinks;

class SceneLinksTest : public VillageFlowTest {
 protected:
  void Await(const std::string& popup) {
    Play().WaitUntil(
        popup,
        [&] { return Play().IsShown(popup + "(Clone)") && !NewPopupService::Instance()->IsTransitioning(); },
        40);
    Picture("link-" + popup);
  }
};

TEST_F(SceneLinksTest, NoLinkLeadsAnywhereWhileNoEventRuns) {
  *AppLinks::launchLink = "valley://open?minimap";
  Start("EmptyScene");
  EXPECT_EQ(DeepLinks::Instance()->deeplinkURL, "valley://open?minimap");
  DeepLinks::OnTitleReady();
  for (const char* url : {"valley://open", "?", "valley://open?scene2", "valley://open?minimap?more"}) {
    AppLinks::Activated(url);
    Play().Wait(1);
    // Keeping a link and following it are separate: the URL is stored each time, while the scene
    // stays as it was.
    EXPECT_EQ(DeepLinks::Instance()->deeplinkURL, url);
    EXPECT_EQ(engine::World::Instance().ActiveSceneName(), "EmptyScene");
  }
}

TEST_F(SceneLinksTest, TheEventsMapWaitsForTheEndOfALevel) {
  StartInVillage();
  const auto scene = [] { return engine::World::Instance().ActiveSceneName(); };
  EnterLevel();
  Await("LevelInfoPopup");
  // The list holds four entries that name the same level file. The link comes while the level is
  // open, so it has to stay pending and lead to the map only after Back.
  JoinEventMap(Play(), {.ID = "fair", .levelsFileList = {4, "EventMap_1"}});
  AppLinks::Activated("valley://open?minimap");
  Play().Wait(3);
  EXPECT_EQ(scene(), "VuvavedGameplay");
  Play().Back();
  Play().WaitUntil("the map", [&] { return scene() == "VuvavedMiniMap"; });
}

TEST_F(SceneLinksTest, ItLeadsOntoTheMapThatRunsOnceTheEndOfTheLastIsTold) {
  for (const char* scene : {"Title", "Collection"}) {
    SCOPED_TRACE(scene);
    UseDevice(scene);
    StartAsVeteran(12);
    const MinimapEventData last = {
        .ID = "last", .endDateTime = "02/28/2027 12:00:00", .levelsFileList = {4, "EventMap_1"}};
    JoinEventMap(Play(), last, 2);
    ScheduleEventMaps(Play(), {last, {.ID = "fair", .levelsFileList = {4, "EventMap_1"}}});
    // From the title, the ended popup is still to come when the link arrives; in the village it is
    // already open. Either way it must be closed before the map opens.
    if (scene == std::string("Collection")) {
      EnterWithoutSales();
      Await("VuvavedMinimapEventEndedPopup");
    }
    AppLinks::Activated("valley://open?minimap");
    Await("VuvavedMinimapEventEndedPopup");
    Play().Back();
    Play().WaitUntil("the map",
                     [] { return engine::World::Instance().ActiveSceneName() == "VuvavedMiniMap"; });
    EXPECT_EQ(Record().activeMinimapEventId, "fair");
    // The two levels won on the last map must not carry over to the next one.
    EXPECT_EQ(Record().activeMinimapEventProgress, 0);
  }
}

TEST_F(SceneLinksTest, AnybodyCanWriteALinkSoNoneGivesOrSellsAnything) {
  StartInVillage();
  const int wealth = Wealth();
  for (const char* command : {"grantCoins-500", "grantBooster-superFill-2", R"(grantRewards-{"coins":5})",
                              "iap-coinpack1-70", "openUrl-https://a.example"}) {
    AppLinks::Activated(std::string("valley://open?") + command);
    Play().Wait(1);
    EXPECT_TRUE(ArePopupsAtRest()) << command;
    EXPECT_FALSE(Play().IsShown("StoreSheet")) << command;
  }
  EXPECT_EQ(Wealth(), wealth);
  EXPECT_THAT(Device().openedUrls, testing::IsEmpty());
}

}  // namespace
}  // namespace game
