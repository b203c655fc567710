/*
 * Checks the placemat by itself, on a bare canvas and without the hub around it. A test usually
 * writes placements and requests into the record, calls Show to hand the mat a model, and then
 * touches items, calls the mat or wins something. Tiles, views, coins and quest events tell the
 * outcome. The mat and the tests share one record, but an entry added after Show appears only once
 * CreateNpc is called with its unique id.
 */
#include <set>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/QuestEventBus.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ScrollView.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/resources/Template.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"
#include "village/placemat/PlacematNpcView.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/placemat/Water.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Pair;

constexpr const char* kBench = "GardenBenchDecor";

// The mat alone on the screen, with the game's services behind it. It shows the tiles from x = 21 on.
class PlacematTest : public GameTest, public engine::Trackable {
 protected:
  // The order counts: the record is emptied and set before the mat is built, and the mat can be
  // found only after its template has been instantiated.
  PlacematTest() {
    Start("");
    // With a fixed seed, whatever draws from the shared generator comes out alike from run to run.
    engine::Random::Shared().Seed(7);
    Record().placematPositions.Edit().clear();
    Record().highestLevelCompletedIndex = 9;  // Zinnet is free.
    QuestEventBus::Published.Add(this, &PlacematTest::NoteQuestEvent);
    engine::Instantiate(engine::BuildTemplate(
        engine::Json::Parse(
            R"({"name": "Screen", "Canvas": {}, "children": [{"template": "Village/Placemat"}]})"),
        "test"));
    mat_ = engine::FindFirst<PlacematViewModel>();
  }

  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static VuvavedRequestService& Requests() { return *VuvavedRequestService::Instance(); }
  static const WumpleDatabase& Database() { return *WumpleDatabase::Instance(); }
  // This is the record's own list, not a copy. Entries are appended and keep their index, so tests
  // refer to them by index; a reference to an entry wouldn't survive a later Put.
  static std::vector<NpcPlacematData>& Placements() { return Record().placematPositions.Edit(); }
  // The id serves both as the unique id and as the kind of item, so one kind can be put only once
  // this way. A second bench needs a unique id of its own.
  static void Put(const std::string& id, int2 tile, const std::string& location = kDefaultLocation) {
    Placements().emplace_back(id, id, location, tile, true);
  }
  // Lays benches in rows of twenty, two tiles apart: number 0 is at (0, 0), 19 at (38, 0), 20 at
  // (0, 2) and 60 at (0, 6). The number is also part of the unique id.
  static void Fill(int benches) {
    for (int i = 0; i < benches; ++i)
      Placements().emplace_back(kBench + std::to_string(i), kBench, kDefaultLocation,
                                int2{i % 20 * 2, i / 20 * 2}, false);
  }
  // Goes by way of the input locker: with no input allowed the villagers are to stay where they
  // were put. Items on the mat can still be tapped, as several tests do after it.
  static void HoldStill() { shooter::InputLocker::SetAllowedInputs(0); }

  // Without an argument the mat shows the player's own village; a friend's is passed in as another
  // model. The wait gives the views time to appear before a test looks for them.
  void Show(std::shared_ptr<IPlacematModel> model = std::make_shared<LocalPlayerPlacematModel>()) {
    mat_->SetModel(std::move(model));
    Play().Wait(0.5);
  }
  PlacematNpcViewModel& Item(const std::string& id) { return *engine::Ref(mat_->GetUniqueNpc(id)); }
  engine::GameObject& View(const std::string& id) { return Play().Find("PlacematNpc-" + id); }
  bool Shows(const std::string& id, const std::string& part) { return View(id).Find(part)->IsActive(); }
  engine::Vec2 OnScreen(engine::Vec2 world) {
    return engine::FindFirst<engine::Canvas>()->WorldToScreen({world, 0});
  }
  // A point 10 above the item's own position on the screen, used for touching it.
  engine::Vec2 PlaceOf(const std::string& id) {
    return OnScreen(View(id).transform.Position()) + engine::Vec2{0, 10};
  }
  // Leaves the item in the hand: the caller has to release it, or end the drag in some other way.
  // The frame after the press lets it be noticed before the finger moves.
  void DragTo(const std::string& id, int2 tile) {
    Play().Press(PlaceOf(id));
    Play().Frames();
    Play().Move(OnScreen(mat_->GetWorldCenterPosition(tile, 2)) + engine::Vec2{5, 5});
    Play().Frames();
  }
  // Returns as soon as the button is tapped, while the item is still on its way to the storage.
  // Two calls in a row therefore give two flights at once.
  void BeginToStore(const std::string& id) {
    Play().TapAt(PlaceOf(id));
    Play().Wait(0.5);
    Play().Tap("PlacematNpc-" + id + "/StoreButton");
  }
  int CountItems(bool (PlacematNpcViewModel::*flag)() const) {
    return std::ranges::count_if(mat_->NpcViewModels(), flag);
  }

  // Until the sequence says that it is done.
  void Win(const std::string& id) {
    const BasePlaceableData& data = Database().GetBasePlaceableData(id);
    // The item goes into the storage of the record first; the sequence then has to find it a place
    // on the mat.
    VuvavedSaveService::Record()->AddNpcToInventory(id, Database(), false, kInventoryLocation, {});
    auto& sequence = *engine::FindFirst<PlaceNpcToPlacematSequence>();
    const auto art = CollectionNpcAnimationLoader(&sequence).GetAnimInstanceAsync(id, data.modelData);
    Play().WaitUntil("the art is there", [&] { return art.anim(); });
    // Has to be cleared before the start, or a second win in the same test would take the end of
    // the first for its own.
    isDone_ = false;
    // Win is called several times within one test, and the handler should be registered only once.
    sequence.SequenceDoneEvent.AddIfNew(this, &PlacematTest::NoteDone);
    sequence.StartSequence(mat_.Get(), nullptr, nullptr, data, Database().GetNpcType(id), art.anim());
    Play().WaitUntil(
        "it has arrived", [&] { return isDone_; }, 1.5);
    Play().Frames();
  }

  void NoteDone() { isDone_ = true; }
  void NoteQuestEvent(QuestType type, int delta, const std::string&) {
    questEvents_.emplace_back(type, delta);
  }

  engine::Ref<PlacematViewModel> mat_;
  // Events in the order of their arrival, each with its change in number; the text that comes with
  // them is dropped.
  std::vector<std::pair<QuestType, int>> questEvents_;
  bool isDone_ = false;
};

// --- what stands on it ---

TEST_F(PlacematTest, ItemsMakeRoomForEachOtherAndWhatIsTooMuchGoesToTheStorage) {
  // One bench more than the mat holds. The first of the list is the one that goes, which leaves 60
  // views.
  Fill(61);
  // Two benches now share the tile (0, 6), so one of them has to make room.
  Placements()[1].tilePosition = Placements()[60].tilePosition;
  Put("Zinnet", {5, 5}, "gymLocation");
  Show();
  EXPECT_EQ(Placements()[0].location, kInventoryLocation);
  EXPECT_EQ(engine::FindAll<PlacematNpcView>().size(), 60u);
  // The bench's own id is passed so that it doesn't count as being in its own way.
  EXPECT_TRUE(mat_->Ground().IsVacant(Placements()[1].tilePosition, 2, Placements()[1].uniqueNpcId));

  mat_->SetLocationId("gymLocation");
  Play().Frames();
  ASSERT_EQ(engine::FindAll<PlacematNpcView>().size(), 1u);
  EXPECT_EQ(engine::FindFirst<PlacematNpcView>()->NpcId(), "Zinnet");
}

// There it would reach over the edge, and be drawn further in.
TEST_F(PlacematTest, NothingIsPutAtTheEdgeOntoWhatStandsBeforeIt) {
  // The benches are two tiles wide, so at 37 and 39 they just fit side by side. Drawn one tile
  // further in, the second would stand on the first.
  Put(kBench, {37, 10});
  Placements().emplace_back("second", kBench, kDefaultLocation, int2{39, 10}, true);
  Show();
  // Goes back from the drawn position to a tile, because the tile in the record may not be the one
  // where the bench is seen.
  const int2 drawn = mat_->GetTilePositionFromLocalPosition(Item("second").PlacematLocalPosition(), 2);
  EXPECT_TRUE(mat_->Ground().IsVacant(drawn, 2, "second")) << drawn.ToString();
}

TEST_F(PlacematTest, AVillagerLeftHalfOnADecorationGivesWayToIt) {
  HoldStill();
  // At two tiles a side, the squares at (30, 10) and (29, 9) share a corner tile. The bench has to
  // keep its place and Zinnet has to leave hers.
  Put(kBench, {30, 10});
  Put("Zinnet", {29, 9});
  Show();
  EXPECT_EQ(Item(kBench).TilePosition(), int2(30, 10));
  EXPECT_TRUE(mat_->Ground().IsVacant(Item("Zinnet").TilePosition(), 2, "Zinnet"));
}

TEST_F(PlacematTest, WhatFliesInLandsWhereItWasToThoughSomebodyHasStrolledThere) {
  HoldStill();
  Put("Zinnet", {29, 9});
  Show();
  // The same two tiles as in the test before, but here the villager already stands there when the
  // bench arrives. The bench must not be moved aside for her.
  Put(kBench, {30, 10});
  mat_->CreateNpc(Placements().back().uniqueNpcId, nullptr, true);
  EXPECT_EQ(Item(kBench).TilePosition(), int2(30, 10));
}

TEST_F(PlacematTest, EveryShippedItemHasArtThatCanBeTouchedAndOthersWaitForTheirBundle) {
  std::vector<std::string> ids;
  for (const WumpleData& character : Database().GetAllVuvaved()) {
    ids.push_back(character.id);
    EXPECT_TRUE(WumpleThumbnailIconDatabase::Instance().GetSprite(character.id)) << character.id;
  }
  for (const DecorationData& decoration : Database().GetAllDecorations())
    if (CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(decoration.id)) ids.push_back(decoration.id);
  // Guards the filter above: if no thumbnail were found, the decorations would drop out and the
  // loop below would pass without having checked one.
  EXPECT_THAT(ids, testing::Contains("TrampolineDecor"));

  const CollectionNpcAnimationLoader loader(mat_.Get());
  const auto load = [&](const std::string& id) {
    return loader.GetAnimInstanceAsync(id, Database().GetBasePlaceableData(id).modelData);
  };
  // This one must end at once and without art, rather than be waited for, and must leave no figure
  // behind on the mat.
  const auto later = load("IglooDecor");
  EXPECT_TRUE(!later.keepWaiting() && !later.anim());
  EXPECT_THAT(engine::FindAll<CollectNpcAnimController>(), IsEmpty());
  for (const std::string& id : ids) {
    const auto art = load(id);
    // One frame has to be enough for the art of a shipped item, and it needs a click target, or it
    // couldn't be touched.
    Play().Frames();
    EXPECT_TRUE(art.anim() && art.anim()->clickTarget) << id;
  }
}

TEST_F(PlacematTest, ALoadGivesUpOnASkeletonThatNeverComes) {
  const auto art =
      CollectionNpcAnimationLoader(mat_.Get()).GetAnimInstanceAsync("Stranger", {.gender = NpcGender::OTHER});
  // The two waits enclose a limit of five seconds: at 4.9 the load still waits, at 5.1 it has
  // given up.
  Play().Wait(4.9);
  EXPECT_TRUE(art.keepWaiting());
  Play().Wait(0.2);
  EXPECT_TRUE(!art.keepWaiting() && !art.anim());
  // Exactly one error is expected, and it has to name the id that was missing.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Stranger")));
}

TEST_F(PlacematTest, WhatIsBoughtLandsNextToItsPlaceOrToTheMiddleOfTheScreen) {
  Put("TuvoWumple", {34, 8});
  Put(kBench, {26, 20});
  Show();
  // Where an item goes that has no place of its own: the tile at the middle of the visible part,
  // for something two tiles wide.
  const int2 middle = mat_->Window().TileAt({0.5f, 0.5f}, 2);
  // Pairs of the item's own tile and the one where it should land. A free tile is kept, as (34,
  // 18). A taken one gives the place two to the right and one down in y, so (34, 8) becomes (36,
  // 7) and (26, 20) becomes (28, 19). Zero stands for no place at all.
  for (const auto& [own, landing] : {std::pair(int2(34, 18), int2(34, 18)),
                                     {{34, 8}, {36, 7}},
                                     {{26, 20}, {28, 19}},
                                     {int2::zero, middle}})
    EXPECT_EQ(mat_->Ground().FindLandingTile({2, 2}, own), landing) << own.ToString();
}

// --- villagers ---

TEST_F(PlacematTest, TenAtMostWalkAtOnceAndNoneIntoAHouse) {
  Put("WumpleHouse", {29, 12});
  // Two rows of eight, with x from 22 to 36 and y at 0 or 24: number 9 stands at (24, 24). The
  // house lies between the rows.
  for (int i = 0; i < 16; ++i) Put(Database().GetAllVuvaved()[i].id, {22 + i % 8 * 2, i / 8 * 24});
  Show();
  const Footprint house{{29, 12}, Database().GetBasePlaceableData("WumpleHouse").tileSize};
  int most = 0;
  std::set<std::string> walked, animations;
  // Half a minute in steps of 10 frames, so 180 looks in all.
  for (int frame = 0; frame < 30 * 60; frame += 10) {
    Play().Frames(10);
    most = std::max(most, CountItems(&PlacematNpcViewModel::IsWalking));
    for (const PlacematNpcViewModel* item : mat_->NpcViewModels()) {
      if (item->IsWalking()) walked.insert(item->NpcTypeId());
      // It is the goal of the walk that is checked, not the tile where the villager is at the
      // moment.
      if (item->IsWalking()) EXPECT_FALSE(house.Overlaps({item->TargetTilePosition()}));
    }
    for (auto* figure : engine::FindAll<engine::SkeletonRenderer>())
      animations.emplace(figure->Player()->Playing(0));
  }
  // Exactly 10, not merely at most: the limit has to be reached as well as kept. The set after it
  // shows that all sixteen had their turn and none was left standing for good.
  EXPECT_EQ(most, 10);
  EXPECT_EQ(walked.size(), 16u);
  EXPECT_THAT(animations, IsSupersetOf({"idle", "walk", "wave"}));
}

// The player may have put him there.
TEST_F(PlacematTest, WhoStandsInTheWaterWalksOutOfIt) {
  Put("TuvoWumple", {22, 8});
  Show();
  const auto isWet = [&] {
    return WaterOf(kDefaultLocation).Overlaps({Item("TuvoWumple").TilePosition(), 2});
  };
  // If he didn't start in the water, the wait below would end at once and prove nothing.
  ASSERT_TRUE(isWet());
  Play().WaitUntil(
      "he is out", [&] { return !isWet(); }, 60);
}

TEST_F(PlacematTest, ACreatureHopsOnItsWay) {
  Put("Kovrin", {30, 10});
  Show();
  // The hop is seen in the height of the sprite within its view, not in the tile, which tells only
  // where the creature stands.
  Play().WaitUntil(
      "it hops",
      [&] {
        return View("Kovrin").GetInChildren<engine::SpriteRenderer>()->GetTransform().LocalPosition().y >
               0.5f;
      },
      30);
  EXPECT_TRUE(Item("Kovrin").IsWalking());
}

// --- the player's hand ---

TEST_F(PlacematTest, TheNearerOfTwoIsTouched) {
  HoldStill();
  Put("Zinnet", {30, 8});
  Put("WumpleHouse", {29, 10});
  Show();
  // Zinnet stands in front of the house, and this point lies above her place, towards it. The
  // touch has to go to her.
  Play().TapAt(PlaceOf("Zinnet") + engine::Vec2{0, 50});
  EXPECT_TRUE(Shows("Zinnet", "StoreButton"));
  Play().TapAt(PlaceOf("WumpleHouse") + engine::Vec2{45, 20});
  Play().Frames();
  EXPECT_TRUE(Shows("WumpleHouse", "StoreButton"));
  // The button moves on to the item tapped last; two are not offered at once.
  EXPECT_FALSE(Shows("Zinnet", "StoreButton"));
}

TEST_F(PlacematTest, NeitherALongPressNorTheKeyVillagerOffersTheStorage) {
  HoldStill();
  Put("TuvoWumple", {25, 8});
  Put("Zinnet", {30, 8});
  Show();
  // A short tap, which would offer the storage for an ordinary villager. Zinnet gets the long
  // press instead, so each of the two reasons is tried alone.
  Play().TapAt(PlaceOf("TuvoWumple"));
  EXPECT_FALSE(Shows("TuvoWumple", "StoreButton"));
  Play().Press(PlaceOf("Zinnet"));
  Play().Wait(0.5);
  Play().Release();
  Play().Frames();
  EXPECT_FALSE(Shows("Zinnet", "StoreButton"));
}

TEST_F(PlacematTest, AHeldItemIsTintedOverAnotherAndGoesBackFromThere) {
  Put(kBench, {24, 4});
  Put("FlowerBedDecor", {30, 20});
  Put("Zinnet", {36, 12});
  Show();
  // The tint takes away green, so anything below full green counts as tinted.
  const auto isTinted = [&] { return View(kBench).GetInChildren<engine::SpriteRenderer>()->color.g < 1; };

  // The tile (31, 21) lies on the flower bed at (30, 20).
  DragTo(kBench, {31, 21});
  EXPECT_TRUE(isTinted() && PlacematNpcView::IsAnyNpcBeingDragged());
  // Long enough for somebody to set out, but nobody may while an item is held.
  Play().Wait(8);
  EXPECT_EQ(CountItems(&PlacematNpcViewModel::IsWalking), 0);
  Play().Release();
  Play().Frames();
  EXPECT_FALSE(isTinted() || PlacematNpcView::IsAnyNpcBeingDragged());
  EXPECT_EQ(Item(kBench).PlacematLocalPosition(), mat_->GetLocalCenterPositionFromTilePosition({24, 4}, 2));

  Play().Wait(0.3);
  // Read just before the drag, since she may have strolled. As nobody walks while the bench is
  // held, the tile stays right until the release.
  const int2 hers = Item("Zinnet").TilePosition();
  DragTo(kBench, hers);
  EXPECT_TRUE(isTinted());
  Play().Release();
  Play().Frames();
  EXPECT_EQ(Item(kBench).TilePosition(), int2(24, 4));

  Play().Wait(0.3);
  // A free tile this time, and no release follows: leaving the game has to put the bench down
  // there and not back at (24, 4).
  DragTo(kBench, {22, 26});
  EXPECT_FALSE(isTinted());
  Leave();  // Puts it down.
  EXPECT_EQ(Placements()[0].tilePosition, int2(22, 26));
}

TEST_F(PlacematTest, StoredHouseGetsASuffixAndScrollingWaitsForTheLastFlight) {
  HoldStill();
  Put("WumpleHouse", {24, 4});
  Put("Zinnet", {34, 4});
  Show();
  BeginToStore("WumpleHouse");
  // Begun while the house is still on its way, so that the two flights overlap.
  BeginToStore("Zinnet");
  Play().WaitUntil(
      "the house is stored", [] { return Placements()[0].location == kInventoryLocation; }, 2);
  // The house has arrived but Zinnet hasn't, so scrolling must still be off. Were it switched on
  // by the first arrival, this would fail.
  EXPECT_FALSE(mat_->ScrollRect()->IsEnabled());
  Play().Wait(1);
  EXPECT_TRUE(mat_->ScrollRect()->IsEnabled());
  EXPECT_EQ(Placements()[0].uniqueNpcId, "WumpleHouse_FTUE") << "as on the player's other devices";
  EXPECT_EQ(Placements()[1], NpcPlacematData("Zinnet", "Zinnet", kInventoryLocation, {}, true));
  EXPECT_THAT(engine::FindAll<PlacematNpcView>(), IsEmpty());
  // Only the house reports a change, of -1; storing a villager is no quest event.
  EXPECT_THAT(questEvents_, ElementsAre(Pair(QuestType::placeDecoration, -1)));
}

TEST_F(PlacematTest, WhatLeavesWithItsLocationHoldsNothingUp) {
  Put(kBench, {24, 4});
  Put("FlowerBedDecor", {30, 4});
  Put("Zinnet", {30, 10}, "gymLocation");
  Show();
  // One item is on its way to the storage and another is in the hand when the location changes.
  // Both views vanish before they could finish, so the lock on scrolling and the mark of a drag
  // have to be lifted by their leaving.
  BeginToStore("FlowerBedDecor");
  DragTo(kBench, {26, 12});
  mat_->SetLocationId("gymLocation");
  Play().Frames();
  EXPECT_FALSE(PlacematNpcView::IsAnyNpcBeingDragged());
  EXPECT_TRUE(mat_->ScrollRect()->IsEnabled());
  // Villagers stand still while something is held, so her setting out shows that the drag is
  // really over.
  Play().WaitUntil(
      "she walks", [&] { return Item("Zinnet").IsWalking(); }, 30);
}

// --- requests and harvest ---

TEST_F(PlacematTest, AVillagerWalksToWhatItAskedForAndPaysOnce) {
  Put("TuvoWumple", {24, 4});
  Requests().AddWumpleDecorRequest("TuvoWumple", kBench, kDefaultLocation);
  Show();
  EXPECT_TRUE(View("TuvoWumple").GetInChildren<CollectNpcGraphicController>());
  const int coins = Record().GetCoins();

  // The bench has to be on the mat before the wish is marked as fulfilled, and the villager is
  // told last, because he then looks for it and walks there.
  Put(kBench, {34, 14});
  mat_->CreateNpc(Placements().back().uniqueNpcId, nullptr, true);
  Requests().FulfillWumpleDecorRequest("TuvoWumple", kBench);
  Item("TuvoWumple").SetDecorationRequestComplete(true);
  EXPECT_TRUE(Shows(kBench, "Construction") && Shows("TuvoWumple", "RequestButton/Pop/Balloon/Fulfilled"));
  Play().WaitUntil("he celebrates", [&] { return Shows("TuvoWumple", "Celebration"); });
  // He stops beside the bench, two tiles to its left and one down in y: (34, 14) gives (32, 13).
  EXPECT_EQ(Item("TuvoWumple").TilePosition(), int2(32, 13));

  Play().Wait(12);
  // Only the reward for the wish is added, once; the bench was written into the record and not
  // bought, so no bonus comes with it.
  EXPECT_EQ(Record().GetCoins(), coins + Database().TryGetDecorationData(kBench)->coinRewardValue);
  EXPECT_FALSE(Shows("TuvoWumple", "RequestButton") || Shows("TuvoWumple", "Celebration") ||
               Shows(kBench, "Construction"));
  EXPECT_FALSE(Requests().HasWumpleDecorRequest("TuvoWumple"));
  EXPECT_THAT(questEvents_, ElementsAre(Pair(QuestType::wumpleRequest, 1)));
}

TEST_F(PlacematTest, WhoseWishIsStoredAgainStrollsOnAndGoesToItOnceItIsBack) {
  Put("TuvoWumple", {24, 4});
  Requests().AddWumpleDecorRequest("TuvoWumple", kBench, kDefaultLocation);
  // The wish is fulfilled although no bench is on the mat, as when it was bought and then stored.
  // He must not stand and wait for it.
  Requests().FulfillWumpleDecorRequest("TuvoWumple", kBench);
  Show();
  Play().WaitUntil(
      "he strolls", [&] { return Item("TuvoWumple").IsWalking(); }, 20);
  Put(kBench, {34, 14});
  // This tells the mat of the bench, and he has to turn to it of his own accord, with no further
  // call from the test.
  mat_->CreateNpc(Placements().back().uniqueNpcId, nullptr, true);
  Play().WaitUntil(
      "he celebrates", [&] { return Shows("TuvoWumple", "Celebration"); }, 20);
  EXPECT_FALSE(Requests().HasWumpleDecorRequest("TuvoWumple"));
}

// On the bench's left is the stream.
TEST_F(PlacematTest, WhoGoesToWhatHeAskedForStandsOnDryGround) {
  Put("TuvoWumple", {30, 4});
  Put(kBench, {24, 8});
  Requests().AddWumpleDecorRequest("TuvoWumple", kBench, kDefaultLocation);
  Show();
  Item("TuvoWumple").SetDecorationRequestComplete(true);
  Play().WaitUntil("he celebrates", [&] { return Shows("TuvoWumple", "Celebration"); });
  // By the usual rule he would stand at (22, 7), two to the left of the bench at (24, 8), which is
  // in the stream. He takes the other side instead, at (26, 7).
  EXPECT_EQ(Item("TuvoWumple").TilePosition(), int2(26, 7));
}

TEST_F(PlacematTest, OneVillagerOfAnotherLocationPaysAtOnceAndForGood) {
  // Both ask for the same bench, and only the first to have asked is to be paid for it.
  for (const char* villager : {"BarloWumple", "Zinnet"}) {
    Put(villager, {}, "gymLocation");
    Requests().AddWumpleDecorRequest(villager, kBench, "gymLocation");
  }
  Show();
  const int coins = Record().GetCoins();
  Put(kBench, {30, 10});
  mat_->CreateNpc(Placements().back().uniqueNpcId, nullptr, true);
  EXPECT_TRUE(Shows(kBench, "ThanksFromAfar"));

  // Killed right after the thanks appear, so the payment must already have been saved by then and
  // can't wait for the end of the show.
  Kill();
  Start("");
  // One reward, not two. The first villager's wish is gone and the second one's is still open
  // after the restart.
  EXPECT_EQ(Record().GetCoins(), coins + Database().TryGetDecorationData(kBench)->coinRewardValue);
  EXPECT_FALSE(Requests().HasWumpleDecorRequest("BarloWumple"));
  EXPECT_TRUE(Requests().HasWumpleDecorRequest("Zinnet"));
}

TEST_F(PlacematTest, ACompletedLocationIsHarvestedOnceACycle) {
  HoldStill();
  Put("Zinnet", {24, 4});
  Put("TuvoWumple", {32, 4});
  // Besides the two villagers the location itself has to be entered and completed, or there would
  // be nothing to harvest.
  Record().AddPlayerLocation(kDefaultLocation);
  Record().CompletePlayerLocationRequest(kDefaultLocation);
  Show();
  const LocationRewardConfig rewards =
      *LocationManager::Instance()->GetLocationRewardConfig(kDefaultLocation);
  const int coins = Record().GetCoins(), berries = Record().GetWumpleBerries();
  Play().Tap("PlacematNpc-TuvoWumple/CoinButton");
  Play().Tap("PlacematNpc-Zinnet/CoinButton");
  // The two gifts are checked as one sum, the main share and the extra one, so the test doesn't
  // say which villager gives which.
  EXPECT_EQ(Record().GetCoins(), coins + rewards.goldPerCollectMain + rewards.goldPerCollectExtra);
  EXPECT_EQ(Record().GetWumpleBerries(),
            berries + rewards.wumpleberriesPerCollectMain + rewards.wumpleberriesPerCollectExtra);

  // Only the clock of the device is set, to now, three days back and three days ahead. None of
  // these may bring the gifts back.
  for (const int daysAhead : {0, -3, 3}) {
    Device().clockAhead = engine::TimeSpan::FromDays(daysAhead);
    Play().Frames(3);
    EXPECT_EQ(CountItems(&PlacematNpcViewModel::GivingCoins), 0) << daysAhead;
  }
  // Here the time itself goes by, as long as the configured pause, and the gifts return.
  Pass(engine::TimeSpan::FromHours(rewards.collectCooldown));
  Play().Frames(3);
  EXPECT_GT(CountItems(&PlacematNpcViewModel::GivingCoins), 0);
}

TEST_F(PlacematTest, AFriendsVillageOnlyScrollsAndLeavesTheVisitorsRecordAlone) {
  Put("TuvoWumple", {30, 10});
  // A friend's record may hold anything: here a tile at the limits of int and, next, an id that
  // the database doesn't know. The mat still has to show the rest.
  Put("Zinnet", {INT_MAX, INT_MIN});
  Put("NoSuchThing", {3, 3});
  Put(kBench, {24, 20});
  Put("BarloWumple", {}, "gymLocation");
  Record().AddPlayerLocation(kDefaultLocation);
  Record().CompletePlayerLocationRequest(kDefaultLocation);
  for (const char* villager : {"TuvoWumple", "BarloWumple"})
    Requests().AddWumpleDecorRequest(villager, kBench, kDefaultLocation);
  const std::string before = Record().Dump();

  // The mat gets a copy of the record, so the friend's village and the visitor's own start out
  // alike and any write to the visitor's would show in the dump.
  Show(std::make_shared<CachedPlacematModel>(std::make_shared<VuvavedPlayerData>(Record()), false));
  Play().Wait(3);
  EXPECT_FALSE(Shows("TuvoWumple", "RequestButton") || Shows("TuvoWumple", "CoinButton"));
  const float opensAt = mat_->ScrollRect()->NormalizedPosition().x;
  // The same drag that would lift the bench at home has to move the map here.
  DragTo(kBench, {34, 20});
  Play().Move(PlaceOf(kBench) + engine::Vec2{300, 0});
  Play().Frames();
  EXPECT_FALSE(PlacematNpcView::IsAnyNpcBeingDragged());
  EXPECT_LT(mat_->ScrollRect()->NormalizedPosition().x, opensAt - 0.03f);
  EXPECT_EQ(Record().Dump(), before);
}

// --- what is won ---

TEST_F(PlacematTest, WhatIsWonLandsInViewOrInTheStorageAndACharacterOnlyOnce) {
  // Two places of the sixty are left: Zinnet takes one and the cup the other, so the balloon has
  // to stay in the storage.
  Fill(58);
  Show();
  Win("Zinnet");
  // She should land near the middle of the screen's width, within 40 of it.
  EXPECT_NEAR(PlaceOf("Zinnet").x, 270, 40);
  EXPECT_FALSE(Item("Zinnet").ExistingAnimController()->Object().Get<engine::Canvas>()) << "still above all";
  // A second win of a character adds no entry: 58 benches and Zinnet make 59.
  Win("Zinnet");
  EXPECT_EQ(Placements().size(), 59u);
  Win("GoldenCupDecor");
  Win("BalloonDecor");
  ASSERT_EQ(Placements().size(), 61u);
  EXPECT_EQ(Placements()[59].location, kDefaultLocation);
  EXPECT_EQ(Placements()[60].location, kInventoryLocation);
  // Only the cup counts as placed; Zinnet is a villager and the balloon never reached the mat.
  EXPECT_THAT(questEvents_, ElementsAre(Pair(QuestType::placeDecoration, 1)));
  // Each win loaded art of its own, also the second Zinnet and the balloon. Only the 60 that stand
  // on the mat may remain.
  EXPECT_EQ(engine::FindAll<CollectNpcAnimController>().size(), 60u) << "no art is left over";
}

}  // namespace
}  // namespace game
