/*
 * Plays whole stretches of the village as a player would and judges them by the saved record, the
 * places of things on the screen and the colours of pictures. The callback given to StartInVillage
 * puts the record and the requests in place; the test then taps, drags or scrolls and waits in
 * game time before it looks. The record is the state that all steps share, and some tests kill the
 * game and come back to see what was really saved. Expected sums are taken before the step that
 * pays, since afterwards the record holds the new value.
 */
#include <algorithm>
#include <limits>
#include <map>
#include <set>

#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/canvas/ScrollView.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/placemat/MatBubble.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using MatInVillageTest = GameTest;

// Asks the save service anew at each call, so a test that kills and restarts the game reads the
// record held after the restart and keeps no reference across it.
VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

// The same house is built twice, first bought by way of the villager's request button and then
// placed again out of the storage. Both times the coins are compared with one and the same sum, so
// a bonus or reward that came again with the second building would fail the test.
TEST_F(MatInVillageTest, AWishIsBoughtBuiltAndPaidForAndItsBonusComesOnlyTheFirstTime) {
  const std::string id = "WumpleHousePinkDecor", view = "PlacematNpc-" + id;
  StartInVillage(12, [&] {
    VuvavedRequestService::Instance()->ForceFTUEWumpleDecorationRequest(kDefaultLocation, "TuvoWumple", id);
  });
  const DecorationData house = *WumpleDatabase::Instance()->TryGetDecorationData(id);
  // Taken before the purchase: the coins held now plus the bonus and the reward of the house, each
  // counted once.
  const int coins = Record().GetCoins() + house.coinBonus + house.coinRewardValue;
  // Both buildings go through these steps, whichever button begins them. It returns only when the
  // construction is over and seven more seconds have passed, so that the coins can be read right
  // after it.
  const auto build = [&](const std::string& button) {
    Play().Tap(button);
    Play().WaitUntil("it is being built", [&] { return Play().IsShown(view + "/Construction"); });
    Play().Wait(1);
    Picture("Construction");
    Play().WaitUntil("the dust is gone", [&] { return !Play().IsShown(view + "/Construction"); });
    // Looked at without another wait after the construction has gone, so even a short gap between
    // the two would be noticed.
    EXPECT_TRUE(Play().IsShown(view + "/Built")) << "and nobody sees the bare ground";
    Play().Wait(7);
  };

  // He may have strolled under a button of the hub.
  Play().Find("PlacematNpc-TuvoWumple/RequestButton").Get<engine::Button>()->Click();
  Play().Wait(2);
  build("Confirm");
  EXPECT_EQ(Record().GetCoins(), coins);
  // Another wish may already have taken the place of this one, so the test asks only that it isn't
  // the same wish any more.
  EXPECT_NE(VuvavedRequestService::Instance()->TryGetWumpleDecorRequest("TuvoWumple"), id);

  // At its roof, before which no villager stands.
  const engine::Vec3 roof = Play().Find(view).transform.ToWorld({0, 190});
  // TapAt takes a point of the screen, so the point above the item's foot goes from its own space
  // to the world and from there through its canvas.
  Play().TapAt(engine::RectTransform::Of(Play().Find(view)).GetCanvas()->WorldToScreen(roof));
  Play().Wait(0.5);
  Play().Tap(view + "/StoreButton");
  Play().WaitUntil(
      "it is stored", [&] { return !Play().IsShown(view); }, 2);

  Play().Tap("DecorationsTab");
  Play().Wait(2);
  build(id + "/Face/Buttons/Place");
  EXPECT_EQ(Record().GetCoins(), coins);
  // Placing from the storage has to use the stored entry again; a second entry for the house would
  // make this 2.
  EXPECT_EQ(std::ranges::count(Record().placematPositions.All(), id, &NpcPlacematData::npcId), 1);
}

// The comparisons are strict, so rectangles that merely touch don't overlap: if one ends at x = 10
// and the other begins there, 10 < 10 is false.
bool Overlap(const engine::Rect& a, const engine::Rect& b) {
  return a.x < b.Max().x && b.x < a.Max().x && a.y < b.Max().y && b.y < a.Max().y;
}

// Their places are at both ends of the meadow.
TEST_F(MatInVillageTest, TheCameraFollowsWhatIsBoughtOutFromUnderTheHub) {
  StartInVillage(1400, [] {
    Record().AddWumpleBerries(20000);
    Record().CurrentCollectionLocationId = "winterLocation";
  });
  engine::ScrollView& scroll = *engine::FindFirst<PlacematViewModel>()->ScrollRect();
  auto& panes = *CollectionPanesController::Instance();
  // Each decoration comes with the scroll position from which its purchase starts, one end of the
  // meadow for the first and the other end for the second.
  for (const auto& [id, view] : {std::pair("SnowdropBedDecor", 1.0f), {"CampfireDecor", 0.0f}}) {
    scroll.SetNormalizedPosition({view, 0});
    panes.m_decorationsPaneView->ForceItemPurchase(id, false);
    panes.LeadToDecorations();
    Play().Wait(2);
    Play().Tap("Confirm");
    Play().Wait(6);
    Picture(id);
    const engine::GameObject& built = Play().Find(std::string("PlacematNpc-") + id);
    // Read after the long wait, so it is the resting view that counts. The item's world position
    // becomes a screen x, which has to lie between 140 and 400 for either item.
    const float x = built.GetInParents<engine::Canvas>()->WorldToScreen(built.transform.Position()).x;
    EXPECT_GT(x, 140) << id;
    EXPECT_LT(x, 400) << id;
  }
}

// The wish belongs to a villager of the gym, while the village on the screen is the default one.
// The purchase must stand here, pay the full sum and end the wish, all without a visit to the gym.
TEST_F(MatInVillageTest, AWishOfAnotherPlaceIsBoughtHereAndPaidFromAfar) {
  const std::string id = "TrampolineDecor";
  std::string villager;
  StartInVillage(40, [&] {
    Record().AddWumpleBerries(20000);
    // Looked up within the callback but declared outside it, because the checks on the request
    // further down need the same id.
    villager = LocationManager::Instance()->GetLocationKeyWumple("gymLocation")->id;
    VuvavedRequestService::Instance()->ForceFTUEWumpleDecorationRequest("gymLocation", villager, id);
  });
  const DecorationData& trampoline = *WumpleDatabase::Instance()->TryGetDecorationData(id);
  const int coins = Record().GetCoins() + trampoline.coinBonus + trampoline.coinRewardValue;
  auto& panes = *CollectionPanesController::Instance();
  panes.m_decorationsPaneView->ForceItemPurchase(id, false);
  panes.LeadToDecorations();
  Play().Wait(2);
  EXPECT_EQ(Play().TextOf("Offer/Where"), "You build it here: Orchard Village");
  Play().Tap("Confirm");
  Play().Wait(6);
  // The new placement is the last of the list. The assertion after it ends the test if another
  // item is there, as the place and the coins would then say nothing about the trampoline.
  const NpcPlacematData placed = Record().placematPositions.All().back();
  ASSERT_EQ(placed.npcId, id);
  EXPECT_EQ(placed.location, kDefaultLocation);
  EXPECT_EQ(Record().GetCoins(), coins);
  EXPECT_FALSE(VuvavedRequestService::Instance()->HasWumpleDecorRequest(villager));
  Picture("trampoline");

  // The other place still lacks one, but the same one isn't paid for again.
  VuvavedRequestService::Instance()->AddWumpleDecorRequest(villager, id, "gymLocation");
  // After the restart the village comes up with the trampoline standing and the same wish open
  // again, which is just the state in which it could be paid a second time. The coins must stay as
  // they were and the wish must stay open.
  Kill();
  StartToPlay();
  EnterGame();
  AwaitVillage();
  EXPECT_EQ(Record().GetCoins(), coins);
  EXPECT_TRUE(VuvavedRequestService::Instance()->HasWumpleDecorRequest(villager));
}

// Many stand close together, and some behind the hub.
TEST_F(MatInVillageTest, WhatVillagersHoldUpCoversNeitherButtonsNorEachOther) {
  eventsRun = true;
  for (const engine::Vec2 screen : {engine::Vec2{540, 960}, {540, 1260}, {720, 960}}) {
    SCOPED_TRACE(std::to_string(screen.x) + " x " + std::to_string(screen.y));
    // Each screen gets a device name of its own from the sum of its sides: 1500, 1800 and 1680.
    // Two screens with equal sums would share one name.
    UseDevice("phone" + std::to_string(screen.x + screen.y));
    const std::map<std::string, int2> villagers{{"TuvoWumple", {30, 12}},
                                                {"Zinnet", {31, 14}},
                                                {"BrunkoWumple", {28, 13}},
                                                {"QuilloWumple", {22, 16}},
                                                {"TumboWumple", {38, 20}}};
    StartInVillage(30, [&] {
      Record().completeAreaFTUEPopupShown = true;
      Record().CompletePlayerLocationRequest(kDefaultLocation);
      // Only the five villagers listed above are to stand here, since the number of bubbles is
      // checked later.
      Record().placematPositions.Edit().clear();
      for (const auto& [id, tile] : villagers)
        Record().placematPositions.Edit().emplace_back(id, id, kDefaultLocation, tile, false);
      VuvavedRequestService::Instance()->ForceFTUEWumpleDecorationRequest(kDefaultLocation, "TuvoWumple",
                                                                          "StoneWellDecor");
    });
    engine::Screen::Resize(screen);
    Play().Wait(1);
    auto& mat = *engine::FindFirst<PlacematViewModel>();
    for (const auto& [id, tile] : villagers) {
      PlacematNpcViewModel& villager = *mat.GetUniqueNpc(id);
      // The order matters: the walk is stopped and the next one put off beyond reach before the
      // villager is set on the middle of his tile. One who still walked would be somewhere else by
      // the time the buttons are measured.
      villager.SetIsWalking(false);
      villager.SetEarliestWalkTime(std::numeric_limits<float>::max());
      villager.SetPlacematLocalPosition(mat.GetLocalCenterPositionFromTilePosition(tile, {2, 2}));
      villager.SetGivingCoins(true);
    }
    Play().Wait(2);
    Picture("bubbles-" + std::to_string(static_cast<int>(screen.x + screen.y)));

    std::vector<std::pair<std::string, engine::Rect>> seen;
    // Buttons wholly outside the screen are left out, as nothing the player sees can be covered by
    // them.
    for (engine::Button* button : engine::FindAll<engine::Button>()) {
      const engine::Rect place = engine::RectTransform::Of(button->Object()).OnScreen();
      if (Overlap(place, {0, 0, screen.x, screen.y})) seen.emplace_back(button->Object().Name(), place);
    }
    int bubbles = 0;
    // The outer loop takes only what villagers hold up, the inner one all the buttons seen, so
    // bubbles are also compared with each other. It is the iterators that tell a button from
    // itself, because several buttons share the name CoinButton.
    for (auto it = seen.begin(); it != seen.end(); ++it) {
      if (it->first != "CoinButton" && it->first != "RequestButton") continue;
      ++bubbles;
      for (auto other = seen.begin(); other != seen.end(); ++other)
        EXPECT_FALSE(it != other && Overlap(it->second, other->second)) << it->first << " " << other->first;
    }
    // One bubble for each of the five villagers. TuvoWumple has both a gift and a wish, and
    // showing both at once would make it 6.
    EXPECT_EQ(bubbles, 5) << "a wish waits for the gift to be taken";
    const int coins = Record().GetCoins();
    Play().Tap("PlacematNpc-QuilloWumple/CoinButton");
    EXPECT_GT(Record().GetCoins(), coins);
    // Once his gift is taken, the wish that was held back has to appear in its place.
    Play().Tap("PlacematNpc-TuvoWumple/CoinButton");
    EXPECT_TRUE(Play().IsShown("PlacematNpc-TuvoWumple/RequestButton"));
  }
}

// Others pass by.
TEST_F(MatInVillageTest, WhatVillagersHoldUpNeitherTremblesNorDartsAboutWhileTheyWalk) {
  StartInVillage(12, [] {
    Record().completeAreaFTUEPopupShown = true;
    Record().CompletePlayerLocationRequest(kDefaultLocation);
    // Only three are added here. TuvoWumple and Zinnet are looked up below as well, so they must
    // already be there from the start at this level.
    for (const char* id : {"BrunkoWumple", "QuilloWumple", "TumboWumple"})
      Record().AddNpcToInventory(id, *WumpleDatabase::Instance(), false, kDefaultLocation, {24, 14});
    VuvavedRequestService::Instance()->ForceFTUEWumpleDecorationRequest(kDefaultLocation, "TuvoWumple",
                                                                        "StoneWellDecor");
  });
  auto& mat = *engine::FindFirst<PlacematViewModel>();
  for (const char* id : {"TuvoWumple", "Zinnet", "BrunkoWumple", "QuilloWumple", "TumboWumple"})
    mat.GetUniqueNpc(id)->SetGivingCoins(true);
  Play().Wait(1);

  // What is kept of one bubble from frame to frame: where it was last, its last move that was long
  // enough to count, the frame of that move, and how often it turned back shortly after one.
  struct Seen {
    engine::Vec2 place, move;
    int frame = 0, turns = 0;
  };
  std::map<MatBubble*, Seen> bubbles;
  // Anchored positions are relative to the parent, so a bubble that is merely carried along
  // doesn't count as moving.
  for (MatBubble* bubble : engine::FindAll<MatBubble>())
    bubbles[bubble].place = engine::RectTransform::Of(bubble->Object()).AnchoredPosition();
  EXPECT_EQ(bubbles.size(), 5u);
  constexpr int kSeconds = 40;
  for (int frame = 0; frame < kSeconds * 60; ++frame) {
    Play().Frames();
    for (auto& [bubble, seen] : bubbles) {
      const engine::Vec2 place = engine::RectTransform::Of(bubble->Object()).AnchoredPosition();
      // The exchange stores the new place and hands back the old one. This happens before small
      // moves are skipped, so a slow drift is never added up into one large move.
      const engine::Vec2 move = place - std::exchange(seen.place, place);
      if (engine::Distance(move, {}) < 0.5f) continue;
      // A negative product means that the bubble now goes more or less the opposite way: after (3,
      // 0), a move of (-2, 1) gives -6.
      const bool isBack = move.x * seen.move.x + move.y * seen.move.y < 0;
      // A turn counts only if it follows the last counted move by fewer than 30 frames, half a
      // second at 60 frames a second. A bubble that comes back after a longer rest is not darting
      // about.
      seen.turns += isBack && frame - seen.frame < 30;
      seen.move = move;
      seen.frame = frame;
    }
  }
  for (const auto& [bubble, seen] : bubbles)
    EXPECT_LE(seen.turns, 2) << bubble->Object().Parent()->Name() << " " << bubble->Object().Name();
}

TEST_F(MatInVillageTest, TheMapFollowsAFlickThatFitsIntoAFrame) {
  StartInVillage();
  engine::ScrollView& scroll = *engine::FindFirst<PlacematViewModel>()->ScrollRect();
  const engine::Vec2 sky{270, 700};
  const engine::Vec2 before = scroll.Scrolled();
  // With a rest of 0 no frame is asked for between the press and the release, so the whole flick
  // has to be caught from the input alone. With 10 the finger first lies still.
  for (int rest : {0, 10}) {
    // Both rounds have to start from the same place, and the first one leaves the map scrolled.
    scroll.ScrollTo(before, 0);
    Play().Press(sky);
    Play().Frames(rest);
    Play().Move(sky + engine::Vec2{80, 0});
    Play().Release();
    Play().Wait(1);
    // The finger goes 80 to the right, yet the map has to move by more than 100, so it must glide
    // on after the release.
    EXPECT_LT(scroll.Scrolled().x, before.x - 100) << "after a rest of frames: " << rest;
  }
}

TEST_F(MatInVillageTest, TheHubKeepsNothingAtTheEdgesFromBeingStored) {
  StartInVillage(12, [] {
    // Replaces the whole list, so that nobody else stands where the taps go.
    Record().placematPositions.Edit() = {{"back", "WindmillDecor", kDefaultLocation, {28, 24}, false},
                                         {"right", "LanternPostDecor", kDefaultLocation, {38, 18}, false}};
  });
  engine::ScrollView& scroll = *engine::FindFirst<PlacematViewModel>()->ScrollRect();
  for (const std::string view : {"PlacematNpc-WindmillDecor", "PlacematNpc-LanternPostDecor"}) {
    const engine::Vec3 foot = Play().Find(view).transform.ToWorld({0, 30});
    Play().TapAt(engine::RectTransform::Of(Play().Find(view)).GetCanvas()->WorldToScreen(foot));
    Play().Wait(0.5);
    Play().Tap(view + "/StoreButton");
    Play().WaitUntil(
        "it is stored", [&] { return !Play().IsShown(view); }, 2);
    // Brings the far right into view for the lantern, which is next. After the lantern itself it
    // changes nothing that is still looked at.
    scroll.SetNormalizedPosition({1, 0});
    Play().Wait(1);
  }
}

TEST_F(MatInVillageTest, WhatIsDraggedOrStoredIsSavedAtOnce) {
  StartInVillage(12, [] {
    Record().placematPositions.Edit() = {{"lamp", "LanternPostDecor", kDefaultLocation, {28, 24}, false}};
  });
  const std::string view = "PlacematNpc-LanternPostDecor";
  // Worked out anew at each call, because the lamp has been dragged and the game restarted between
  // the uses.
  const auto foot = [&] {
    return engine::RectTransform::Of(Play().Find(view))
        .GetCanvas()
        ->WorldToScreen(Play().Find(view).transform.ToWorld({0, 30}));
  };
  // Nothing is closed in an orderly way before the kill, so the entry that comes back can only be
  // one that was already saved. It is returned as a copy, and at(0) is enough because the lamp is
  // the only item.
  const auto comeBackAfterKill = [&] {
    Kill();
    StartToPlay();
    EnterGame();
    AwaitVillage();
    return Record().placematPositions.All().at(0);
  };
  const engine::Vec2 from = foot();
  Play().Press(from);
  Play().Frames(20);
  // Ten steps of (-9, -6) with a frame after each, so the lamp is led to (-90, -60) from where it
  // was taken up.
  for (int step = 1; step <= 10; ++step) {
    Play().Move(from + engine::Vec2{-9.f, -6.f} * static_cast<float>(step));
    Play().Frames();
  }
  Play().Release();
  Play().Frames(5);
  const int2 tile = Record().placematPositions.All().at(0).tilePosition;
  // Had the drag not moved the lamp to another tile, the comparison after the kill would hold even
  // if nothing had been saved.
  ASSERT_NE(tile, int2(28, 24));
  EXPECT_EQ(comeBackAfterKill().tilePosition, tile);

  Play().TapAt(foot());
  Play().Wait(0.5);
  Play().Tap(view + "/StoreButton");
  Play().WaitUntil(
      "it is stored", [&] { return !Play().IsShown(view); }, 2);
  EXPECT_EQ(comeBackAfterKill().location, kInventoryLocation);
}

TEST_F(MatInVillageTest, VillagersCrossTheWaterOnlyByTheBridge) {
  for (const std::string place : {kDefaultLocation, "beachLocation", "desertLocation"}) {
    SCOPED_TRACE(place);
    // Each place is played on a device of its own, so none starts with the record of the one
    // before.
    UseDevice(place);
    const std::map<std::string, int2> villagers{{"TuvoWumple", {29, 22}},   {"Zinnet", {28, 8}},
                                                {"BrunkoWumple", {33, 20}}, {"QuilloWumple", {35, 9}},
                                                {"TumboWumple", {30, 12}},  {"FizzoWumple", {27, 20}}};
    StartInVillage(2300, [&] {
      Record().CurrentCollectionLocationId = place;
      Record().placematPositions.Edit().clear();
      for (const auto& [id, tile] : villagers)
        Record().placematPositions.Edit().emplace_back(id, id, place, tile, false);
    });
    auto& mat = *engine::FindFirst<PlacematViewModel>();
    const auto* canvas = mat.Object().GetInParents<engine::Canvas>();
    for (const float view : {0.5f, 0.9f}) {
      mat.ScrollRect()->SetNormalizedPosition({view, 0});
      // The villagers are hidden while the picture is taken, so that its pixels show the bare
      // ground. The picture is valid only for this scroll position, which is why the view isn't
      // moved until the villagers have been watched.
      mat.NpcParent().SetActive(false);
      Play().Wait(0.2);
      const engine::Image ground = Picture(place + std::to_string(view));
      mat.NpcParent().SetActive(true);
      std::set<std::string> swimmers;
      // 600 looks, a tenth of a second apart, make a minute for each view.
      for (int tenth = 0; tenth < 600; ++tenth) {
        Play().Wait(0.1);
        for (const PlacematNpcViewModel* npc : mat.NpcViewModels()) {
          const engine::Vec2 feet =
              canvas->WorldToScreen(mat.NpcParentTransform().ToWorld(npc->PlacematLocalPosition()));
          // Where no button is.
          if (!engine::Rect{110, 300, 310, 480}.Contains(feet)) continue;
          // Rows of the image are counted from the other end than the y of the screen: in a
          // picture 960 high, feet at y = 300 are looked up in row 660.
          const engine::Rgba under =
              ground.At(static_cast<int>(feet.x), ground.height - static_cast<int>(feet.y));
          // Blue must exceed red by more than 80 to count as water: 200 against 100 does, 180
          // against 100 doesn't. The set names a villager once, however long he swims.
          if (under.b > under.r + 80) swimmers.insert(npc->UniqueNpcId());
        }
      }
      EXPECT_THAT(swimmers, testing::IsEmpty()) << view;
    }
  }
}

TEST_F(MatInVillageTest, AGuardedButtonOpensAtLevel40WhenNoOtherIsConfigured) {
  Start("");
  // The remote key is one for which no value is set, so the button has to fall back on its own
  // level. The button and its lock are parts of the same small template.
  const auto guarded = engine::BuildTemplate(
      engine::Json::Parse(R"({"name": "Visit", "Button": {}, "children": [{"name": "Lock"}],
      "UnlockByPlayerLevel": {"button": ".", "lockObject": "Lock", "remoteConfigKey": "UNKNOWN"}})"),
      "test");
  for (int level : {39, 40}) {
    // Level 39 stands for index 37 and level 40 for index 38. The record is set before the button
    // is made, and each level gets a new button.
    Record().highestLevelCompletedIndex = level - 2;
    const engine::GameObject& button = engine::Instantiate(guarded);
    EXPECT_EQ(button.Get<engine::Button>()->IsInteractable(), level == 40);
    EXPECT_EQ(button.Find("Lock")->IsActive(), level == 39);
  }
}

TEST_F(MatInVillageTest, AVillagerWearsWhatThePlayerHasChosen) {
  StartInVillage(49, [] {
    // The costumes have to be owned before they are chosen, and BrunkoWumple is left in the
    // storage so that he can be placed later on.
    Record().completedFtues.push_back("setFTUE");
    Record().ownedCostumes = {"zinnet_default", "zinnet_sunhat", "brunko_chef"};
    CostumesManager::SelectNpcCostume("Zinnet", "zinnet_sunhat");
    CostumesManager::SelectNpcCostume("BrunkoWumple", "brunko_chef");
    Record().AddNpcToInventory("BrunkoWumple", *WumpleDatabase::Instance(), false, kInventoryLocation, {});
  });
  // Finds the figure anew each time, so it doesn't matter whether a change of costume replaces it.
  const auto skin = [this] {
    return Play().Find("PlacematNpc-Zinnet").GetInChildren<engine::SkeletonRenderer>()->Skin();
  };
  EXPECT_EQ(skin(), "sunhat");
  Play().Tap("WardrobeTab");
  Play().Wait(1.5);
  Play().Tap("zinnet_default");
  Play().Wait(0.5);
  Play().Tap("Preview/Wear");
  EXPECT_EQ(skin(), engine::kDefaultSkin);
  // No frame passes between this choice and the next check, so the change has to reach the
  // standing villager within the call.
  CostumesManager::SelectNpcCostume("Zinnet", "zinnet_sunhat");
  EXPECT_EQ(skin(), "sunhat") << "what is bought is put on at once";

  CollectionPanesController::Instance()->PlaceNpc("BrunkoWumple", {28, 12});
  Play().Wait(0.3);
  // His view must still be hidden here; otherwise the skin found below could be that of the
  // villager already standing on the mat.
  ASSERT_FALSE(Play().IsShown("PlacematNpc-BrunkoWumple"));
  // As he can't be looked up by the name of his view yet, all the skeletons are searched for his
  // costume.
  const std::vector<engine::SkeletonRenderer*> figures = engine::FindAll<engine::SkeletonRenderer>();
  EXPECT_TRUE(std::ranges::count(figures, "chef", &engine::SkeletonRenderer::Skin))
      << "already on the way out of the storage";
}

}  // namespace
}  // namespace game
