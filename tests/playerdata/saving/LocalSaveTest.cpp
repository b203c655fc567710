/*
 * Starts, leaves, quits and kills a whole game on a simulated device and checks how much of the
 * player record, its user and the cache comes back. The local record lies in Preferences under the
 * user's id, as encrypted text inside a small JSON envelope. The tests plant such entries, cut
 * writes short or switch users, and then read the result through the running save service.
 */
#include <filesystem>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/protection/Encryption.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/FullRecord.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::Preferences;
using testing::ElementsAre;
using testing::HasSubstr;

class LocalSaveTest : public GameTest {
 protected:
  // Asked anew at each use, because the tests restart the game in between and want the service of
  // the current run.
  static VuvavedSaveService& Saves() { return *VuvavedSaveService::Instance(); }
  static VuvavedPlayerData& Player() { return Saves().playerData; }
  // Builds the envelope by hand, so that a test can store contents the game wouldn't write itself,
  // such as the list [1].
  static std::string EntryOf(const std::string& record) {
    return R"({"version": "1.0", "playerDataString": ")" + Encryption::Encrypt(record) + "\"}";
  }
  // The entry is stored and the game killed right after, so that the running record isn't saved
  // over it before the second start reads it.
  void StartWithEntry(const std::string& entry) {
    Start("");
    Preferences::SetText("anonymousUser", entry);
    Preferences::Save();
    Kill();
    Start("");
  }
};

TEST_F(LocalSaveTest, ANewPlayerFindsEverythingAgain) {
  Start("");
  EXPECT_EQ(Player().hearts, 5);
  EXPECT_THAT(Player().GetOwnedNpcs(), ElementsAre("TuvoWumple", "WumpleHouse", "Zinnet"));
  Player().highestLevelCompletedIndex = 14;
  EXPECT_TRUE(Player().AddLevelScore(1, 900));
  WumpleInventory::AddCoins(100, CoinEffector::OTHER);
  WumpleInventory::RemoveCoins(30, CoinEffector::BUYHEARTS);
  WumpleInventory::AddBerries(10, BerryEffector::LEVELWIN);
  WumpleInventory::RemoveBerries(4, BerryEffector::DECORPURCHASE);
  Player().boosterInventory.Add(BoosterType::RainbowBubble, 2);
  Player().boosterInventory.Add(BoosterType::StarShower, 1);
  Player().AddNpcToInventory("BeehiveDecor", *WumpleDatabase::Instance(), true, kDefaultLocation, {2, 3});
  Restart("");

  // False proves that the 900 points were loaded, as the same call answered true before the
  // restart.
  EXPECT_FALSE(Player().AddLevelScore(1, 900));
  // Earned less spent: 100 - 30 coins here and 10 - 4 berries below.
  EXPECT_EQ(WumpleInventory::CoinCount(), 70);
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), 6);
  // Two RainbowBubble and one StarShower were added, so this total isn't the plain sum of 3.
  EXPECT_EQ(Player().GetTotalBoosters(), 2);
  EXPECT_TRUE(Player().IsDecorationBuiltOnLocation("BeehiveDecor"));
  EXPECT_THAT(Player().UnlockedCollectionLocations, testing::Contains("gymLocation"));
  EXPECT_THAT(Player().UnlockedCollectionLocations, testing::Not(testing::Contains("winterLocation")));
}

TEST_F(LocalSaveTest, EveryMemberSurvivesLeavingTheGame) {
  Start("");
  Player() = FullRecord();
  Player().activeMinimapEventRewardsGiven = false;  // Else the start ends that event.
  const engine::Json full = engine::ToJson(Player());
  // Nothing calls Save here, so leaving alone has to store the record before the kill.
  Leave();
  Kill();
  Start("");
  const engine::Json loaded = engine::ToJson(Player());
  const engine::Json blank = engine::ToJson(VuvavedPlayerData());
  for (const auto& [key, value] : full.Members()) {
    if (key == "uCL") continue;  // The start adds what the level has reached.
    if (key == "dC")             // And itself.
      EXPECT_EQ(loaded[key]["p"].Write(), value["p"].Write());
    else
      EXPECT_EQ(loaded[key].Write(), value.Write()) << key;
    // Proves that the record was really full. A member equal to a blank record's would seem to
    // survive even if it was never stored, so that is accepted for these two keys alone.
    EXPECT_EQ(blank[key] == value, key == "version" || key == "aMERG") << key;
  }
}

TEST_F(LocalSaveTest, AKillLeavesTheOldRecordOrTheNew) {
  Prepare(R"({"hS": 1})");
  // The first round is killed before the save and finds the old 1. Its last start leaves a game
  // running on that 1, in which the second round is killed after the save and finds 2.
  for (auto [moment, expected] : {std::pair{Moment::Before, 1}, {Moment::After, 2}}) {
    if (!IsRunning()) Start("");
    ASSERT_TRUE(KillAtSave(
        1,
        [&] {
          Player().highScore = 2;
          // Changes the user together with the score, so that the kill has to leave one of two
          // consistent states and not a mixture.
          Saves().SetFacebookUser("friendly");
          Saves().Save(false);
          Play().Frames();
        },
        moment));
    Start("");
    EXPECT_EQ(Player().highScore, expected);
    EXPECT_EQ(Player().hearts, 5);
  }
}

TEST_F(LocalSaveTest, AKillInTheMiddleOfTheWriteLeavesTheOldRecord) {
  Prepare(R"({"hS": 1})");
  // The first 100 characters of the real file, under a temporary name beside it, stand for a write
  // that was cut off. The start must read the whole file and the leftover must be gone.
  const std::string file = Device().Path("persistent/preferences.json"), unfinished = file + ".1.tmp";
  ASSERT_TRUE(engine::Files::Write(unfinished, engine::Files::ReadText(file).value().substr(0, 100)));
  engine::Preferences::Reload();
  Start("");
  EXPECT_EQ(Player().highScore, 1);
  EXPECT_FALSE(engine::Files::Exists(unfinished));
}

TEST_F(LocalSaveTest, KeepsAnEntryThatItCannotRead) {
  Start("");
  // A text cut off in its envelope, an envelope whose content gives no record, and a well
  // encrypted value that is a list instead of an object.
  for (const std::string& entry :
       {std::string("{\"vers"), std::string(R"({"playerDataString": "AAAA"})"), EntryOf("[1]")}) {
    Quit();
    StartWithEntry(entry);
    EXPECT_EQ(TakeErrors().size(), 1u) << entry;
    EXPECT_EQ(Player().hearts, 5);
    Restart("");
    // The unread text is set aside under a second name and outlasts a further restart, so the
    // fresh record that takes its place doesn't destroy it.
    EXPECT_EQ(Preferences::GetText("anonymousUser.unreadable"), entry);
  }
}

TEST_F(LocalSaveTest, LoadsASaveOfTheOlderLayout) {
  StartWithEntry(EntryOf(R"({"version": "2.13.1", "coinTransactions": {"e474d574": 40}})"));
  // The first start reads the older layout. The restart shows that the coins are also there after
  // the game has stored them itself.
  Restart("");
  EXPECT_EQ(WumpleInventory::CoinCount(), 40);
}

TEST_F(LocalSaveTest, ABuildWithoutAVersionNumberKeepsItsSaves) {
  Start("");
  Player().highScore = 2;
  // The exchange hands back the real version, which is restored before the next start, so that
  // only the saving runs without a number.
  const std::string version = std::exchange(engine::Device::Instance().version, "nightly");
  Saves().Save(false);
  engine::Device::Instance().version = version;
  Kill();
  Start("");
  EXPECT_EQ(Player().highScore, 2);
}

TEST_F(LocalSaveTest, AUserWithoutARecordTakesTheProgressAlongAndOneWithARecordGetsIt) {
  Prepare(R"({"hS": 7})", "known");
  Prepare(R"({"hS": 1})");
  Start("");
  int updates = 0;
  Player().boosterInventory.onInventoryUpdated = [&] { ++updates; };
  // An empty id must not switch the user.
  Saves().SetAppleUserId("");
  EXPECT_EQ(Saves().UserId(), "anonymousUser");
  // Nothing is stored for this id, so the current progress, a score of 1, goes along with the
  // player.
  Saves().SetAppleUserId("apple");
  EXPECT_EQ(Saves().UserId(), "apple");
  EXPECT_EQ(Player().highScore, 1);
  EXPECT_THAT(Player().playerId, testing::MatchesRegex("[0-9a-f]{64}"));

  Player().highScore = 2;
  // This id has its own record, whose 7 replaces the 2 in play. The 2 stays behind with the former
  // user and is found again at the end.
  Saves().SetFacebookUser("known");
  EXPECT_EQ(Player().highScore, 7);
  Player().boosterInventory.Add(BoosterType::SuperFill, 1);
  // The listener was set before both switches and still has to hear of the change, once.
  EXPECT_EQ(updates, 1);
  // Signing in again while another user is active only notes the id in the record and doesn't
  // switch back.
  Saves().SetAppleUserId("apple");
  Restart("");
  EXPECT_EQ(Saves().UserId(), "known");
  EXPECT_EQ(Player().appleId, "apple");
  Saves().SetUser("apple");
  EXPECT_EQ(Player().highScore, 2);
}

// As in a sandbox, or where something else than the game tidies up.
TEST_F(LocalSaveTest, ADeviceThatLosesItsCacheAtEachStartNeitherFillsTheSaveNorDoublesPoints) {
  constexpr int kStarts = 80;
  std::size_t sizes[2];
  for (int start = 0; start < kStarts; ++start) {
    Start("");
    WumpleInventory::AddCoins(1, CoinEffector::OTHER);
    Player().boosterInventory.Add(BoosterType::RainbowBubble, 1);
    PfUserDataClass::AddWeeklyPoints(1);
    Saves().Save(false);
    Quit();
    // Starts 0 to 39 write the first slot and 40 to 79 the second, so the sizes after the 40th and
    // the 80th start remain. The 40 starts between them may add at most 500 characters.
    sizes[start / (kStarts / 2)] = SavedRecord().Write().size();
    std::filesystem::remove_all(Device().Path("cache"));
  }
  EXPECT_NEAR(static_cast<double>(sizes[1]), static_cast<double>(sizes[0]), 500);
  // Points that were sent twice or bookings applied twice would push a total above 80 in one of
  // these further starts.
  for (int start = 0; start < 3; ++start) {
    StartToPlay();
    Play().Wait(1);
    EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), kStarts);
    EXPECT_EQ(WumpleInventory::CoinCount(), kStarts);
    EXPECT_EQ(Player().GetTotalBoosters(), kStarts);
    Quit();
  }
}

TEST_F(LocalSaveTest, CacheFilesSurviveARestart) {
  using Names = std::vector<std::string>;
  Start("");
  EXPECT_FALSE(Saves().LoadFromCache<Names>("SendHearts"));
  EXPECT_TRUE(Saves().SaveToCache("SendHearts", Names{"Zoë"}, true));
  EXPECT_TRUE(Saves().SaveToCache("ClanRequests", Names{"Ada"}, false));
  Restart("");
  EXPECT_EQ(Saves().LoadFromCache<Names>("SendHearts"), Names{"Zoë"});
  EXPECT_EQ(Saves().LoadFromCache<Names>("ClanRequests"), Names{"Ada"});
  // The entry saved with true must not be readable in the file. The search stops before the last
  // letter, so it would also find a name whose ë was written as an escape.
  EXPECT_THAT(*engine::Files::ReadText(Device().Path("cache/SendHearts")), testing::Not(HasSubstr("\"Zo")));
}

}  // namespace
}  // namespace game
