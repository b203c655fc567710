/*
 * Plays the panes inside the running village, where a purchase really lands on the mat and a card
 * really changes the location. OpenPane calls a tab's handler, Buy goes through the card and its
 * detail view, and WhereIs reads the result from the record. The tests interrupt purchases, fill
 * the mat and play a level to see that pane, village and save still agree.
 */
#include "../PaneTest.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/SpecialSaleData.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/ScrollView.h"
#include "level/play/WumpleGameInitializer.h"
#include "playerdata/record/CostumesManager.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/NpcItemView.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

// The panes where they belong: below the village's tabs, and over its mat.
class PanesInVillageTest : public PaneTest {
 protected:
  using Tabs = CollectionPanesController;

  // Takes the handler as a pointer to member, so tests can loop over tabs. The wait lets the pane
  // finish opening.
  void OpenPane(void (Tabs::*tab)()) {
    (engine::FindFirst<Tabs>()->*tab)();
    Play().Wait(1.5);
  }
  // Cards exist only for cells in sight, so the button is scrolled into view first. The last wait
  // gives the purchase time to land, and a kill may strike anywhere on the way.
  void Buy(const std::string& id) {
    const std::string button = id + "/Face/Buttons/Buy";
    Play().ScrollTo(button);
    Play().Frames(3);
    Tap(button);
    if (Play().IsShown("Confirm")) Tap("Confirm");
    Play().Wait(4);
  }
  void BeginLevel() {
    EnterLevel();
    WumpleGameInitializer::SetLevelConfiguration("customSuperType", std::string(SuperType::north));
    Play().WaitUntil(
        "the level's popup", [&] { return Play().IsShown("LevelInfoPopup(Clone)"); }, 30);
    Play().Wait(2);
    Play().Tap("Play");
    // The shooter is null until the level has loaded, hence the check before its input is asked
    // about.
    Play().WaitUntil(
        "the player's turn", [] { return Shooter() && Shooter()->InputEnabled(); }, 40);
    Play().Wait(1);
  }
  // Until what is new is announced, on the way to it.
  void WinLevel(const std::string& news) {
    Shooter()->isWinCheatActivated = true;
    Play().TapAt({270, 300});
    Play().WaitUntil(
        "the tally", [&] { return Play().IsShown("MissionTallyPopup(Clone)"); }, 60);
    // The decoration must not be announced before the tally is done with.
    EXPECT_FALSE(Play().IsShown("DecorationUnlockedPopup(Clone)"));
    Play().Wait(4);
    // The tally is left by whichever of the two buttons it shows.
    Play().Tap(Play().IsShown("Village") ? "Village" : "Collect");
    Play().WaitUntil("the announcement of " + news, [&] {
      return Play().IsShown("DecorationUnlockedPopup(Clone)") &&
             Play().TextOf("Show/Words").find(news) != std::string::npos;
    });
    Play().Wait(1);
  }
  static VuvavedBubbleShooter* Shooter() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  // Callers use the count as a truth value: it is zero when nobody wears the skin.
  static auto Wearers(const std::string& skin) {
    return std::ranges::count(engine::FindAll<engine::SkeletonRenderer>(), skin,
                              &engine::SkeletonRenderer::Skin);
  }
  // Gives one entry per copy, stored ones included. An empty result means not owned, and two
  // entries reveal a double purchase.
  static std::vector<std::string> WhereIs(const std::string& id) {
    std::vector<std::string> locations;
    for (const NpcPlacematData& placed : Record().placematPositions.All())
      if (placed.npcId == id) locations.push_back(placed.location);
    return locations;
  }
};

TEST_F(PanesInVillageTest, KilledDuringAPurchaseThePlayerHasTheItemOrTheBerries) {
  const struct {
    void (Tabs::*tab)();
    std::string id;
    int price;
  } kPurchases[] = {{&Tabs::HandleDecorationsTabClick, "FlowerBedDecor", 150},
                    {&Tabs::HandleVuvavedTabClick, "PipWumple", 800}};
  for (const auto& [tab, id, price] : kPurchases) {
    // Each round kills the game one save later than the last. When the purchase gets by with fewer
    // saves, KillAtSave returns false, and that undisturbed round is checked and ends the loop.
    for (int save = 1;; ++save) {
      SCOPED_TRACE(id + std::to_string(save));
      // Every round has a device of its own, so an earlier purchase cannot leak into the next
      // start.
      UseDevice(id + std::to_string(save));
      StartInVillage();
      OpenPane(tab);
      const int berries = Record().GetWumpleBerries();
      if (!KillAtSave(save, [&] { Buy(id); })) {
        EXPECT_THAT(WhereIs(id), testing::ElementsAre(kDefaultLocation));
        EXPECT_FALSE(CollectionPanesController::Instance()->isPlacingDecoration);
        break;
      }
      Start();
      EXPECT_LE(WhereIs(id).size(), 1u);
      // Item and price have to be saved together. After a kill the flower bed is either absent
      // with the berries untouched, or present once with 150 fewer.
      EXPECT_EQ(Record().GetWumpleBerries(), WhereIs(id).empty() ? berries : berries - price);
    }
  }
}

TEST_F(PanesInVillageTest, WhoPaysBeforeTheLastLevelsBerriesFlyInSeesThemCounted) {
  StartInVillage();
  Record().wumpleberryReward = 35;
  OpenPane(&Tabs::HandleDecorationsTabClick);
  Buy("FlowerBedDecor");
  // Makes sure that the purchase went through, since the comparison below would also hold without
  // one.
  ASSERT_LT(Record().GetWumpleBerries(), 1000);
  EXPECT_EQ(Play().TextOf("BerryCounter/Number"), std::to_string(Record().GetWumpleBerries()));
}

TEST_F(PanesInVillageTest, ABoughtVillagerLandsWhereItWasBoughtAndOnce) {
  StartInVillage(16);
  OpenPane(&Tabs::HandleVuvavedTabClick);
  Play().ScrollTo("PipWumple/Face/Buttons/Buy");
  Play().Frames(3);
  Tap("PipWumple/Face/Buttons/Buy");
  Tap("Confirm");
  Play().Wait(0.5);
  // Leaving is tried while the purchase is under way, and the mat is told to add whatever it
  // lacks. Neither may move Pip to another location or create a second one.
  Play().Tap("NextLocation");
  engine::FindFirst<PlacematViewModel>()->AddMissingNpcViewModels();
  Play().Wait(3);
  EXPECT_EQ(Record().CurrentCollectionLocationId, kDefaultLocation);
  EXPECT_THAT(WhereIs("PipWumple"), testing::ElementsAre(kDefaultLocation));
}

TEST_F(PanesInVillageTest, AFullLocationSellsNothing) {
  StartInVillage(12, [] {
    // The loop ends by the number of items in the record, which includes those already there,
    // while i only chooses the tile. Twelve lanterns fill a row, two tiles apart: i = 0 stands at
    // (2, 8), i = 11 at (24, 8) and i = 13 at (4, 10).
    for (int i = 0; std::ssize(Record().placematPositions.All()) < PlacematViewModel::kMaxItems; ++i)
      Record().AddNpcToInventory("LanternPostDecor", *WumpleDatabase::Instance(), false, kDefaultLocation,
                                 {2 + i % 12 * 2, 8 + i / 12 * 2});
  });
  OpenPane(&Tabs::HandleDecorationsTabClick);
  Tap("FlowerBedDecor/Face/Buttons/Buy");
  // The refusal comes at the card, before the detail view could take any berries.
  EXPECT_FALSE(Play().IsShown("DetailView"));
  EXPECT_THAT(Play().TextOf("MaxWumpleText(ToolTip)"), testing::HasSubstr("no room"));
}

TEST_F(PanesInVillageTest, ACardChangesTheLocation) {
  StartInVillage(60);
  OpenPane(&Tabs::HandleLocationsTabClick);
  Tap("gymLocation");
  Play().Wait(4);
  EXPECT_EQ(Record().CurrentCollectionLocationId, "gymLocation");
  EXPECT_FALSE(Play().IsShown("LocationsPane"));

  // The pane opened after the move has to offer the new location's decorations.
  OpenPane(&Tabs::HandleDecorationsTabClick);
  EXPECT_TRUE(Play().IsShown("TrampolineDecor"));
}

TEST_F(PanesInVillageTest, AVisitBringsTheVillagerIntoView) {
  StartInVillage();
  engine::ScrollView& scroll = *engine::FindFirst<PlacematViewModel>()->ScrollRect();
  // Starting from both ends of the mat makes the view travel in either direction.
  for (const float view : {0.0f, 1.0f}) {
    scroll.SetNormalizedPosition({view, 0});
    OpenPane(&Tabs::HandleVuvavedTabClick);
    Tap("TuvoWumple/Face");
    Play().Wait(1.5);
    Picture("visit");
    const engine::GameObject& villager = Play().Find("PlacematNpc-TuvoWumple");
    const float x = villager.GetInParents<engine::Canvas>()->WorldToScreen(villager.transform.Position()).x;
    // The villager may stand anywhere from 70 to 470 across the screen, as the view need not
    // centre it exactly.
    EXPECT_NEAR(x, 270, 200) << view;
  }
}

TEST_F(PanesInVillageTest, BuildAndThePlacesGoalOpenOnThatPlaceWhateverIsNewElsewhere) {
  // The meadow's stand on one page with the village's.
  for (const auto& [place, first] : {std::pair("winterLocation", "IglooDecor"),
                                     {"gymLocation", "TrampolineDecor"},
                                     {kDefaultLocation, "FlowerBedDecor"}}) {
    SCOPED_TRACE(place);
    UseDevice(place);
    StartInVillage(60, [&] { Record().CurrentCollectionLocationId = place; });
    // Both ways in must lead to the same page, so the pane is closed between them and found
    // afresh.
    for (const char* button : {"GoalButton", "DecorationsTab"}) {
      Tap(button);
      Play().Wait(1.5);
      Picture(std::string(button) + "-of-" + place);
      EXPECT_TRUE(Play().IsShown(first)) << button;
      Tap("ClosePane");
      Play().Wait(1.5);
    }
  }
}

TEST_F(PanesInVillageTest, ACostumeIsWornInTheLevelWhoseWinAnnouncesADecoration) {
  StartInVillage(14);
  CostumesManager::SelectNpcCostume("Zinnet", "zinnet_sunhat");
  BeginLevel();
  // The skin's name is shorter than the costume's id, which also names the villager.
  EXPECT_TRUE(Wearers("sunhat"));

  WinLevel("Trampoline");
  Picture("unlocked-after-win");
  AwaitVillage();
}

TEST_F(PanesInVillageTest, EachPaneMakesRoomForItsOffer) {
  StartInVillage(60);
  // The flag is a pointer to a data member, so one loop can set a different placement for each
  // tab.
  for (const auto& [tab, flag] :
       {std::pair(&Tabs::HandleVuvavedTabClick, &SpecialSaleData::isWardrobeCollectionPlacement),
        {&Tabs::HandleWardrobeTabClick, &SpecialSaleData::isWumpleCollectionPlacement}}) {
    const auto offer = std::make_shared<SpecialSaleData>();
    offer->offerId = "Hats";
    offer->sku = "offerpack3";
    offer->titleLocalization = "Offer_Wardrobe";
    offer->costumes = {"tumbo_royal"};
    offer->isTimeOffer = true;
    offer->durationInMinutes = 60;
    *offer.*flag = true;
    // Replaces the whole list, so the offer of the previous round is gone.
    Record().activeSpecialSales = {offer};
    OpenPane(tab);
    Picture(tab == &Tabs::HandleVuvavedTabClick ? "characters-offer" : "wardrobe-offer");
    const auto room = [&](const char* name) {
      return engine::RectTransform::Of(Play().Find(name)).WorldCorners();
    };
    // The upper edge of the body must lie below the lower edge of the sale, or the two would
    // overlap.
    EXPECT_LT(room("Body")[1].y, room("Sale")[0].y);
  }
}

}  // namespace
}  // namespace game
