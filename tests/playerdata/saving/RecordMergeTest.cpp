/*
 * Merges pairs of player records and repairs single ones, and compares the outcome member by
 * member or as a list of placements. Most records are written as short JSON texts by their stored
 * keys and turned into real records, so the rules are tested on what is actually stored. Merging
 * takes the device's own record first and the other one second, and several rules depend on that
 * order. The last tests cover the repairs, which bring owned and placed things into line and
 * restore a village from a snapshot.
 */
#include "playerdata/repair/RecordRepair.h"
#include "playerdata/repair/VillageSnapshot.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/VillageMerge.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/FullRecord.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using engine::Json;
using testing::ElementsAre;
using testing::MatchesRegex;

// Offers short ways to write records and placements and to print the result. At() forms the unique
// id from the kind and a suffix, so the copies of a decoration stay apart, while a character goes
// without one.
class RecordMergeTest : public WorldTest {
 protected:
  // Members by their keys, with ' for a quote, and EARLY and LATE for two times.
  static Json Members(std::string text) {
    // EARLY is 07:00 in UTC and LATE is 09:00, although EARLY shows the later hour. A merge that
    // compared the texts or ignored the offset would pick the wrong one.
    for (auto [word, time] :
         {std::pair{"EARLY", "'2026-01-01T12:00:00+05:00'"}, {"LATE", "'2026-01-01T09:00:00+00:00'"}})
      while (text.find(word) != std::string::npos) text.replace(text.find(word), std::strlen(word), time);
    // Has to follow the replacement above, because the two times bring quotes of their own.
    std::replace(text.begin(), text.end(), '\'', '"');
    return Json::Parse("{" + text + "}");
  }
  static VuvavedPlayerData RecordOf(const std::string& members) {
    return engine::FromJson<VuvavedPlayerData>(Members(members));
  }
  static NpcPlacematData At(int x, const std::string& id, const std::string& suffix = {},
                            const std::string& location = kDefaultLocation) {
    return {id + suffix, id, location, {x, 0}, false};
  }
  static std::vector<std::string> Described(const PlacematPlayerData& placemat) {
    std::vector<std::string> lines;
    for (const auto& entry : placemat.All())
      lines.push_back(entry.uniqueNpcId + " " + entry.location + " " + std::to_string(entry.tilePosition.x));
    return lines;
  }
  static std::vector<std::string> Merged(std::vector<NpcPlacematData> arranged,
                                         std::vector<NpcPlacematData> other) {
    // The last argument lists the places that count as open. Something standing anywhere else ends
    // up in storage.
    return Described(MergePlacematPositions({arranged}, {other}, {kDefaultLocation}));
  }
};

// Fails for a new member that has no rule.
TEST_F(RecordMergeTest, AFreshDeviceGetsEveryMemberAndWipesNone) {
  VuvavedPlayerData fresh = VuvavedSaveService::NewSave();
  fresh.timeOfInstall = engine::DateTime::FromUnixSeconds(1'800'000'000);
  VuvavedPlayerData full = FullRecord();
  // The fresh side's boosters now carry the later stamp, so a merge that simply took the newer
  // inventory would lose the full one's.
  fresh.boosterInventoryUpdatedOn = full.boosterInventoryUpdatedOn + 1;
  const Json expected = engine::ToJson(full);
  // Merging a record with itself must change nothing, and a fresh record must not wipe a member
  // from either side.
  for (const auto& merged :
       {MergePlayerData(full, full), MergePlayerData(fresh, full), MergePlayerData(full, fresh)}) {
    const Json got = engine::ToJson(merged);
    for (const auto& [key, value] : expected.Members()) {
      if (key == "playerId" || key == "oldPlayerId" || key == "dC" || key == "pL") continue;
      if (key == "pP" || key == "uNPC" || key == "bIU") continue;  // The fresh side adds to these.
      EXPECT_EQ(got[key].Write(), value.Write()) << key;
    }
    EXPECT_TRUE(merged.OwnsWumple("BeehiveDecor"));
  }
}

TEST_F(RecordMergeTest, BoughtLivesOutliveAClockThatWasAhead) {
  const engine::DateTime now = engine::DateTime::UtcNow();
  VuvavedPlayerData stored = VuvavedSaveService::NewSave();
  stored.highestLevelCompletedIndex = 30;
  stored.hearts = 0;
  // The clock was five hours ahead when the last life was used.
  stored.heartReplenishStartTime = now + engine::TimeSpan::FromHours(5);
  VuvavedPlayerData played = stored;
  played.hearts = 4;
  played.heartReplenishStartTime = now;
  played.Book(kGivenLives, 4);
  // In a merge the lives follow the later replenishing time, so the stored record's 0 could win
  // with its time five hours ahead. Once that is corrected, the four lives that were played with
  // remain.
  CorrectPlayerData(stored);
  EXPECT_EQ(MergePlayerData(played, stored).hearts, 4);
}

// Amounts in 'cT' aren't added up: of 100 and 120 earned 120 stays, and of -30 and -50 spent -50
// stays. A level keeps its better score, and lists are joined without doubles, the local entries
// first. Lives come as a whole from the side with the later replenishing time, so 2 beats 5 there.
// Some members follow the higher level, and at equal levels the local 'pOR' of 0 stands against
// 50.
TEST_F(RecordMergeTest, EachMemberFollowsItsRule) {
  // Events have rules of their own. An 'aMEId' that either side lists in 'mEP' is over, so it is
  // emptied and its progress falls to 0, even if the other side has already begun a new one. For
  // the same event the further progress wins, 5 over 1, with the outcome that belongs to it. With
  // 'aSE' the later 'aSEPST' decides, so an empty event that is newer clears 'roses' and its 9
  // points.
  const struct {
    const char *local, *remote, *merged;
  } cases[] = {
      {"'cT': {'a_earned': 100, 'a_spent': -30, 'b_spent': -9, 'x': 1}",
       "'cT': {'a_earned': 120, 'a_spent': -50, 'b_spent': -40, 'y': 2}",
       "'cT': {'a_earned': 120, 'a_spent': -50, 'b_spent': -40, 'x': 1, 'y': 2}"},
      {"'lS': {'1': {'s': 5}, '2': {'s': 5}}", "'lS': {'1': {'s': 4}, '2': {'s': 6}, '3': {'s': 0}}",
       "'lS': {'1': {'s': 5}, '2': {'s': 6}, '3': {'s': 0}}"},
      {"'hearts': 5, 'extraHearts': 1, 'heartReplenishStartTime': EARLY",
       "'hearts': 2, 'heartReplenishStartTime': LATE",
       "'hearts': 2, 'extraHearts': 0, 'heartReplenishStartTime': LATE"},
      {"'highestLevelCompletedIndex': 3, 'cLA': 9", "'highestLevelCompletedIndex': 4, 'cLA': 1",
       "'highestLevelCompletedIndex': 4, 'cLA': 1"},
      {"'owCos': ['a'], 'bSS': ['a', 'c'], 'uNPC': ['a'], 'rDL': ['a', 'b']",
       "'owCos': ['b'], 'bSS': ['b'], 'uNPC': ['b', 'a'], 'rDL': ['c']",
       "'owCos': ['a', 'b'], 'bSS': ['a', 'c', 'b'], 'uNPC': ['a', 'b'], 'rDL': ['a', 'b', 'c']"},
      {"'dGS': 0, 'dGLTA': LATE, 'cSEId': 'new', 'cSP': 0",
       "'dGS': 6, 'dGLTA': EARLY, 'cSEId': 'old', 'cSP': 3",
       "'dGS': 0, 'dGLTA': LATE, 'cSEId': 'new', 'cSP': 0"},
      {"'highestLevelCompletedIndex': 3, 'pOR': 0", "'highestLevelCompletedIndex': 3, 'pOR': 50", "'pOR': 0"},
      {"'aMEId': 'map', 'aMEP': 1, 'aMELLO': 'lost'", "'aMEId': 'map', 'aMEP': 5, 'aMELLO': 'won'",
       "'aMEP': 5, 'aMELLO': 'won'"},
      {"'aMEId': 'over', 'aMEP': 5, 'mEP': ['over']", "'aMEId': 'begun', 'aMEP': 2",
       "'aMEId': '', 'aMEP': 0"},
      {"'aMEId': 'over', 'aMEP': 5", "'mEP': ['over']", "'aMEId': '', 'aMEP': 0"},
      {"'pLo': [{'iD': 'a', 'lTr': 5, 'xWC': 1}, {'iD': 'b', 'lTr': 5, 'xWC': 2}]",
       "'pLo': [{'iD': 'b', 'iR': true, 'lTr': 5, 'mWC': true}, {'iD': 'a', 'iR': true}, {'iD': 'c'}]",
       "'pLo': [{'iD': 'a', 'iR': true, 'lTr': 5, 'xWC': 1}, "
       "{'iD': 'b', 'iR': true, 'lTr': 5, 'xWC': 2}, {'iD': 'c'}]"},
      {"'highestLevelCompletedIndex': 3", "'highestLevelCompletedIndex': 4, 'aLCPS': true", "'aLCPS': true"},
      {"'hILC': 8, 'iLP': {'Easy': [1, 2, 3]}", "'hILC': 8, 'iLP': {'Easy': [1, 2]}",
       "'iLP': {'Easy': [1, 2, 3]}"},
      {"'highestLevelCompletedIndex': 1, 'aCId': 'new'", "'highestLevelCompletedIndex': 30, 'aCId': 'old'",
       "'aCId': 'old'"},
      {"'aSE': 'roses', 'aSEP': 9, 'aSEPST': EARLY", "'aSEPST': LATE", "'aSE': '', 'aSEP': 0"},
      {"'aSEPST': EARLY", "'aSE': 'lilies', 'aSEPST': LATE", "'aSE': 'lilies'"},
      {"'aMEId': 'new'", "'aMEId': 'old', 'aMEST': EARLY", "'aMEST': '0001-01-01T00:00:00+00:00'"},
      {"'nLIdFS': 'a', 'nLSET': 100", "'nLIdFS': 'b', 'nLSET': 200", "'nLIdFS': 'b', 'nLSET': 200"},
      {"'iapPH': [{'t': 'one', 's': 'gems'}]", "'iapPH': [{'t': 'one'}, {'t': 'other'}]",
       "'iapPH': [{'t': 'one', 's': 'gems'}, {'t': 'other'}]"},
  };
  for (const auto& each : cases) {
    VuvavedPlayerData local = RecordOf(each.local);
    const Json merged = engine::ToJson(MergePlayerData(local, RecordOf(each.remote)));
    // The expected text takes the same way through a record, so both sides are written in the same
    // form and differ only in content.
    const Json expected = engine::ToJson(RecordOf(each.merged));
    // Only the keys that a case names in its third text are compared. What the merge does to the
    // others goes unchecked.
    const Json named = Members(each.merged);
    for (const auto& [key, value] : named.Members())
      EXPECT_EQ(merged[key].Write(), expected[key].Write()) << key << " of " << each.local;
  }
}

TEST_F(RecordMergeTest, KeepsThePlacementsOfBothSides) {
  // Zinnet stands on both sides and keeps the place from the first argument, 1 and not 3. Whatever
  // only one side has is kept, the first side's things before the second's.
  EXPECT_THAT(
      Merged({At(1, "Zinnet"), At(2, "BeehiveDecor", "A")}, {At(3, "Zinnet"), At(4, "WindmillDecor", "B")}),
      ElementsAre("Zinnet villageLocation 1", "BeehiveDecorA villageLocation 2",
                  "WindmillDecorB villageLocation 4"));
  // The moon isn't an open place, so Kovrin goes into storage but keeps the position 4.
  EXPECT_THAT(Merged({At(3, "Zinnet"), At(4, "Kovrin", "", "moon")}, {}),
              ElementsAre("Zinnet villageLocation 3", "Kovrin INVENTORY 4"));
}

// Both have bought it, and one was cut off before it landed. What was stored on purpose stays so.
TEST_F(RecordMergeTest, WhatStandsOnOneDeviceNeedsNoPuttingUpOnTheOther) {
  NpcPlacematData bought{"Well1", "StoneWellDecor", kInventoryLocation, {}, true}, built = bought;
  built.location = kDefaultLocation;
  built.tilePosition = {5, 0};
  built.wasRefunded = true;
  // In storage without wasRefunded means that it never landed, so the copy that stands wins,
  // whichever side it is on.
  EXPECT_THAT(Merged({bought}, {built}), ElementsAre("Well1 villageLocation 5"));
  EXPECT_THAT(Merged({built}, {bought, At(1, "BeehiveDecor", "A")}),
              ElementsAre("Well1 villageLocation 5", "BeehiveDecorA villageLocation 1"));
  NpcPlacematData stored = bought;
  // The mark tells a thing put away on purpose from one that never landed, so now storage wins
  // over the standing copy.
  stored.wasRefunded = true;
  EXPECT_THAT(Merged({stored}, {built}), ElementsAre("Well1 INVENTORY 0"));
  NpcPlacematData villager{"Pip", "Pip", kDefaultLocation, {5, 0}, true}, putAway = villager;
  putAway.location = kInventoryLocation;
  // Pip stays in storage although no mark was set on it, so what holds for the well doesn't hold
  // for a villager.
  EXPECT_THAT(Merged({putAway}, {villager}), ElementsAre("Pip INVENTORY 5"));
}

TEST_F(RecordMergeTest, The61stThingOfALocationGoesIntoStorage) {
  VuvavedPlayerData record = VuvavedSaveService::NewSave();
  // These are 58 things, and those of the new save come before them. Index 59 below is the 60th,
  // the last that may stand in the village, and index 60 is the first that may not.
  for (int i = 3; i < 61; ++i)
    record.placematPositions.Edit().push_back(At(i, "BeehiveDecor", std::to_string(i)));
  const auto placed = MergePlayerData(record, record).placematPositions.All();
  EXPECT_EQ(placed.at(59).location, kDefaultLocation);
  EXPECT_EQ(placed.at(60).location, kInventoryLocation);
}

TEST_F(RecordMergeTest, ACloudCopyOwnsWhatItPlacesAndStoresTheCharactersItOwns) {
  VuvavedPlayerData record = RecordOf("'uNPC': ['Kovrin', 'BeehiveDecor']");
  record.placematPositions.npcs = {At(1, "Zinnet")};
  // Works in both directions: Zinnet is placed and therefore becomes owned, and Kovrin is owned
  // and therefore gets an entry in storage. BeehiveDecor is owned as well but, being a decoration,
  // gets no entry.
  CorrectPlayerData(record);
  EXPECT_THAT(record.unlockedNPCs, ElementsAre("Kovrin", "BeehiveDecor", "Zinnet"));
  EXPECT_THAT(Described(record.placematPositions),
              ElementsAre("Zinnet villageLocation 1", "Kovrin INVENTORY 0"));
}

TEST_F(RecordMergeTest, TheSnapshotRepairsTheVillageOnce) {
  VuvavedPlayerData record = RecordOf("'aWI': ['Skimlet']");
  // The second entry has no id and must be gone after the repair.
  record.placematPositions.npcs = {At(1, "Zinnet"), At(2, "")};
  // Holds the level, the things owned and the placements, in this order.
  record.backupData = {20, {"TrampolineDecor", "Kovrin"}, {{{At(3, "Zinnet"), At(4, "BeehiveDecor", "A")}}}};
  applyBackupData(record, false);
  EXPECT_EQ(record.highestLevelCompletedIndex, 20);
  // Zinnet keeps its present place 1 rather than the snapshot's 3, and the missing BeehiveDecorA
  // comes back at 4. Things that are owned but have no placement are set up too, and the
  // decoration among them gets ten characters added to its id to make it unique.
  EXPECT_THAT(Described(record.placematPositions),
              ElementsAre("Zinnet villageLocation 1", "BeehiveDecorA villageLocation 4",
                          MatchesRegex("Skimlet villageLocation .*"),
                          MatchesRegex("TrampolineDecor.{10} gymLocation .*"),
                          MatchesRegex("Kovrin gymLocation .*")));

  record.highestLevelCompletedIndex = 1;
  // The repair has left its mark by now, so without force a second call leaves the level at 1.
  applyBackupData(record, false);
  EXPECT_EQ(record.highestLevelCompletedIndex, 1);
  applyBackupData(record, true);
  EXPECT_EQ(record.highestLevelCompletedIndex, 20);
  // The forced repair restores the level but finds all five things in place and doubles none.
  EXPECT_EQ(record.placematPositions.All().size(), 5u);
  EXPECT_THAT(record.swrveIds, ElementsAre("editor:backupdatafixedold", "editor:backupdatafixedforced"));
}

}  // namespace
}  // namespace game
