/*
 * Plays one player on a phone and a tablet that change the same village while out of touch, and
 * checks where each thing stands once both have synced. BeginWithThings gives both devices the
 * same three things. A test then changes entries of the record directly, or drags a thing on
 * screen, on one device before it has heard from the other. PlaceOf turns an entry into text, so
 * places can be noted on one device and compared after Take has switched to the other.
 */
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "DevicesApartTest.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Canvas.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/DailyStarts.h"
#include "playerdata/saving/Topics.h"
#include "progression/missions/MissionService.h"
#include "story/links/Deeplinks.h"
#include "support/EventMaps.h"
#include "support/TestFolder.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

class TwoVillagesTest : public DevicesApartTest {
 protected:
  TwoVillagesTest() { hasNetworkApart = true; }

  // With nothing due.
  void BeginAtRest(int levelsWon) {
    BeginOnPhone();
    MakeVeteran(levelsWon);
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
  }
  // The id must be in the list, as the result of the search is dereferenced at once. The reference
  // points into the record of the device in hand, so fetch it anew after adding things or
  // switching devices.
  static NpcPlacematData& Thing(const std::string& uniqueId) {
    return *std::ranges::find(Record().placematPositions.Edit(), uniqueId, &NpcPlacematData::uniqueNpcId);
  }
  // A stored thing gives "stored" whatever its tile says, so one comparison covers both fields.
  static std::string PlaceOf(const std::string& uniqueId) {
    const NpcPlacematData& thing = Thing(uniqueId);
    return thing.location == kInventoryLocation ? "stored" : thing.tilePosition.ToString();
  }
  static void PutUp(const std::string& uniqueId, int2 tile) {
    Thing(uniqueId).location = kDefaultLocation;
    Thing(uniqueId).tilePosition = tile;
  }
  // Clears the tile too, which leaves the entry just as BeginWithThings first makes it.
  static void Store(const std::string& uniqueId) {
    Thing(uniqueId).location = kInventoryLocation;
    Thing(uniqueId).tilePosition = {};
  }
  // A bench and a cup that stand, and a well in storage.
  void BeginWithThings() {
    BeginAtRest(30);
    for (const auto& [id, npcId] :
         {std::pair{"bench", "GardenBenchDecor"}, {"well", "StoneWellDecor"}, {"cup", "GoldenCupDecor"}})
      Record().placematPositions.Edit().push_back({id, npcId, kInventoryLocation, {}, false});
    PutUp("bench", {34, 14});
    PutUp("cup", {34, 18});
    Sync();
    Sync();
    // The tablet has to sync once as well, or it would not know the things that a test is about to
    // move there.
    Take("tablet");
    Sync();
    Take("phone");
  }

  // On the phone, which hasn't heard of the tablet's changes.
  void VisitBeforeTheSync(const std::function<void()>& change) {
    AllowErrors("");
    // Reads are refused from before the phone is taken up until the visit is over, so change()
    // works on what the phone itself remembers. Mend() then lets the next Sync() through.
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    Take("phone");
    change();
    Visit();
    Mend();
  }

  static constexpr int2 kElsewhere{25, 8};
};

// The other device gets something new meanwhile.
TEST_F(TwoVillagesTest, ThingsStandWhereTheyWerePutLast) {
  const auto places = [] { return Names{PlaceOf("well"), PlaceOf("bench"), PlaceOf("cup")}; };
  for (const bool isPhones : {true, false}) {
    for (const std::string first : {"phone", "tablet"}) {
      // Each of the four rounds has a player of its own, such as "phone'stablet", so none starts
      // with the village of the round before.
      player = std::string(isPhones ? "phone's" : "tablet's") + first;
      SCOPED_TRACE(player);
      BeginWithThings();
      bool isMoversTurn = isPhones;
      Names expected;
      PlayApart(
          [&] {
            // The flag flips at each call. With isPhones true the first call moves the things and
            // the second adds the balloon; with false it is the other way round.
            if (std::exchange(isMoversTurn, !isMoversTurn)) {
              PutUp("well", kElsewhere);
              Store("bench");
              PutUp("cup", {28, 20});
              // Noted right after the move, before the devices meet, so it is the mover's own view
              // that must win on both.
              expected = places();
            } else {
              Record().AddNpcToInventory("BalloonDecor", *WumpleDatabase::Instance(), true,
                                         kInventoryLocation, {});
            }
            VuvavedSaveService::Instance()->Save(false);
          },
          first);
      EXPECT_EQ(places(), expected);
      Take(first == "phone" ? "tablet" : "phone");
      EXPECT_EQ(places(), expected);
    }
  }
}

// Else the device would have the last word on them without its player having done anything.
TEST_F(TwoVillagesTest, NoTopicChangesByItself) {
  player = "wenla";
  BeginWithThings();
  Visit();
  Sync();
  Sync();
  // Lists the topics whose fingerprint, worked out now, differs from the one kept in the record.
  // Each topic needs a kept print, since the result of Find is dereferenced.
  const auto changed = [] {
    Names topics;
    const VuvavedPlayerData& record = Record();
    for (const auto& [topic, print] : Topics::FingerprintsOf(record))
      if (print != *record.device.topics.Find(topic)) topics.push_back(topic);
    return topics;
  };
  EXPECT_THAT(changed(), testing::IsEmpty()) << "after a sync";
  AllowErrors("");
  Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  // Thirty hours on is a later calendar day, so whatever a new day sets off by itself is covered
  // as well.
  for (const int hours : {0, 30}) {
    SetDate((Now() + engine::TimeSpan::FromHours(hours)).Format(engine::kIsoPattern));
    Take("phone");
    EXPECT_THAT(changed(), testing::IsEmpty()) << "at the title after hours: " << hours;
    Visit();
    EXPECT_THAT(changed(), testing::IsEmpty()) << "in the village after hours: " << hours;
  }
}

TEST_F(TwoVillagesTest, ThingsMovedToTheSameGroundPartAtOnceAndStayThere) {
  player = "wenla";
  BeginWithThings();
  PutUp("well", {33, 8});
  Sync();
  Take("tablet");
  PutUp("well", kElsewhere);
  Sync();
  // The tablet has already moved the well to this tile, which the phone doesn't know, so the next
  // sync brings two things together on (25, 8).
  VisitBeforeTheSync([] { PutUp("bench", kElsewhere); });
  Sync();
  Play().Wait(1);
  Picture("parted");
  const std::vector<std::string> places{PlaceOf("bench"), PlaceOf("well")};
  EXPECT_NE(places.front(), places.back());
  // Sends the parted places out. Had only one device settled the clash, the visits below would
  // find other places or part the things again.
  Sync();
  for (const char* device : {"tablet", "phone"}) {
    Take(device);
    Visit();
    Picture(std::string("parted-") + device);
    EXPECT_THAT(places, testing::ElementsAre(PlaceOf("bench"), PlaceOf("well")));
  }
}

// The tablet has stored it, and the phone hears of that while the player holds it.
TEST_F(TwoVillagesTest, WhatThePlayerPutsDownStandsThereThoughItWasStoredMeanwhile) {
  player = "wenla";
  BeginWithThings();
  Take("tablet");
  Store("bench");
  Sync();
  VisitBeforeTheSync([] {});
  engine::GameObject& bench = Play().Find("PlacematNpc-GardenBenchDecor");
  // A point 25 units above the bench's origin, turned into the screen coordinates that Press()
  // takes.
  const engine::Vec2 seat =
      engine::RectTransform::Of(bench).GetCanvas()->WorldToScreen(bench.transform.ToWorld({0, 25}));
  Play().Press(seat);
  Play().Frames(25);
  Play().Move(seat + engine::Vec2{-90, -30});
  Play().Frames(2);
  // The news has to arrive between the move and the release, while the bench is still held.
  Sync();
  Play().Release();
  Play().Wait(2);
  Picture("put-down");
  // The tile depends on where the drag ends, so it is read rather than written out here, and the
  // tablet must later agree with it.
  const std::string place = PlaceOf("bench");
  EXPECT_NE(place, "stored");
  EXPECT_TRUE(Play().IsShown("PlacematNpc-GardenBenchDecor"));
  Sync();
  Take("tablet");
  Sync();
  EXPECT_EQ(PlaceOf("bench"), place);
}

}  // namespace
}  // namespace game
