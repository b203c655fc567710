/*
 * Checks the player's record: how its text is read in two layouts, and how coins, gifts, offers,
 * characters and places change it. The first tests need no game and work on values or text alone.
 * Those on RecordTest start the game and act on the record that the save service holds, partly
 * through WumpleInventory. They move the clock with Pass and use SaveAndRestart to see what
 * outlasts a restart.
 */
#include "content/placeables/WumpleDatabase.h"
#include "content/records/SpecialSaleData.h"
#include "engine/data/DataError.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/VuvavedPlayerDataConversor.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/AnalyticsBase.h"
#include "services/analytics/UserLevelStats.h"
#include "support/CapturedLog.h"
#include "support/GameTest.h"
#include "support/Reports.h"

namespace game {
namespace {

using engine::Json;
using engine::TimeSpan;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;
using testing::StartsWith;

// Only for text that does give a record; text that gives none is tried on the conversor directly.
VuvavedPlayerData Read(std::string_view text) {
  return VuvavedPlayerDataConversor::ConvertToVuvavedPlayerData(text).value();
}

TEST(InventoryTest, DropsWhatIsUsedUpAndCallsBackOnlyForChanges) {
  Inventory<BoosterType> boosters;
  int calls = 0;
  boosters.onInventoryUpdated = [&] { ++calls; };
  boosters.Remove(BoosterType::SuperFill, 1);
  EXPECT_EQ(calls, 0);
  boosters.Add(BoosterType::SuperFill, 2);
  // Removing 3 of 2 drops the entry and leaves no debt, whereas Add takes a negative amount as it
  // stands.
  boosters.Remove(BoosterType::SuperFill, 3);
  EXPECT_TRUE(boosters.items.empty());
  boosters.Add(BoosterType::SuperFill, -1);
  EXPECT_EQ(boosters.GetQuantity(BoosterType::SuperFill), -1);
  boosters.RemoveAll(BoosterType::SuperFill);
  EXPECT_EQ(calls, 3);
}

// The one warning is for hearts, which has the wrong type. Unknown members and nulls are passed
// over silently.
TEST(RecordLayoutTest, SkipsWhatItCannotReadAndReplacesDefaultsWhole) {
  CapturedLog log;
  const auto record =
      Read(R"({"version": "3.0", "hearts": "many", "lLC": 4, "unknown": 1, "cT": null, "rDL": null,
    "rvLVTC": "2027-01-01T00:00:00Z", "iLP": {"Easy": [1]}, "aSS": [null, {"offerId": "a"}]})");
  EXPECT_THAT(log.Take(), ElementsAre(AllOf(StartsWith("warning: "), HasSubstr("hearts: "))));
  EXPECT_EQ(record.hearts, 0);
  EXPECT_EQ(record.lastLevelCompleted, 4);
  EXPECT_FALSE(record.placematPositions.npcs);
  // The key of this field ends in a tab, so the plain "rvLVTC" in the text is not taken for it.
  EXPECT_FALSE(record.rvLastViewTimeCollection);
  // The one entry read replaces the default entries instead of joining them.
  EXPECT_EQ(record.infinityLevelsPlayed.size(), 1u);
  EXPECT_EQ(record.activeSpecialSales.size(), 1u);
  EXPECT_TRUE(engine::ToJson(record).Has("rvLVTC\t"));
}

TEST(RecordLayoutTest, TheVersionTellsTheLayoutsApart) {
  // The text holds the level under both names: 1 means that the newer layout was read, 2 the
  // older.
  auto levelAt = [](const std::string& version) {
    return Read("{" + version + R"("lLC": 1, "lastLevelCompleted": 2})").lastLevelCompleted;
  };
  // The newer layout begins right after 2.14.005000. Parts compare as numbers, so 5001 equals
  // 005001, and a version that is no number counts as new.
  for (std::string current : {"2.14.005001", "2.14.5001", "3.0", "nightly"})
    EXPECT_EQ(levelAt(R"("version": ")" + current + "\","), 1) << current;
  for (std::string older : {"2.14.005000", "2.14", "2.13.999999"})
    EXPECT_EQ(levelAt(R"("version": ")" + older + "\","), 2) << older;
  // Without a version the text is taken for the older layout.
  EXPECT_EQ(levelAt(""), 2);
  // Text that is empty, broken or no object gives no record at all, not one with defaults.
  for (const char* none : {"", "[]", "null", "7", "{\"hearts\""})
    EXPECT_FALSE(VuvavedPlayerDataConversor::ConvertToVuvavedPlayerData(none)) << none;
  // A record that arrives as a quoted JSON string is unwrapped first.
  EXPECT_EQ(VuvavedPlayerDataConversor::FormatJsonFromAzure(R"("{\"a\":1}")"), R"({"a":1})");
}

TEST(RecordLayoutTest, ConvertsTheOlderOne) {
  const Json converted =
      engine::ToJson(Read(R"({"version": "2.13.4", "hearts": 3, "playerId": "p", "appleId": "no",
    "rvLastViewTimeCollection": "2020-01-02T03:04:05+01:00", "zinnetFtueLevelPlayed": true,
    "coinTransactions": {"": 50, "a_earned": 100}, "boosterInventory": {"items": {"SuperFill": 2}},
    "completedFtues": ["a", "", null], "unlockedNPCs": ["a", "", null], "RewardedDecorationLocations": null,
    "currentQuestStatusList": [null, {"id": "q", "progress": 2, "seen": true}],
    "encounteredQuests": [{"id": "q", "count": 3}], "levelScores": {"1": {"score": 9}, "2": null},
    "iapPurchaseHistory": [{"date": "2020-01-02T03:04:05Z", "sku": "s", "price": 1.5, "rewardAmount": 7}],
    "wumpleDecorRequests": {"w": {"requestorLocationId": "l", "requestedDecorId": "d", "isFulfilled": true}},
    "infinityLevelsPlayed": {"Hard": null},
    "placematPositions": {"TileSpacesHaveBeenAssigned": true, "npcs": [{"uniqueNpcId": "u", "npcId": "n",
      "matPosition": {"x": 0.5, "y": 1.5}, "tilePosition": {"x": 1, "y": 2}, "location": "l", "wasPurchased": true,
      "wasRefunded": true}]}})"));
  // Some values change on the way: the coin entry without a key goes, an empty name stays among
  // the completed ones but not among the unlocked, null lists become empty, and a purchase gets
  // its date a second time as "t".
  const Json expected = Json::Parse(R"({"hearts": 3, "playerId": "p", "appleId": "",
    "rvLVTC\t": "2020-01-02T03:04:05+01:00", "cT": {"a_earned": 100}, "bI": {"items": {"SuperFill": 2}},
    "cF": ["a", ""], "uNPC": ["a"], "rDL": [], "cQSL": [{"id": "q", "p": 2, "s": true}], "eQ": [{"id": "q", "c": 3}],
    "lS": {"1": {"s": 9}}, "iapPH": [{"d": "2020-01-02T03:04:05Z", "s": "s", "p": 1.5, "rA": 7, "t": "2020-01-02T03:04:05Z"}],
    "wDR": {"w": {"rLId": "l", "rDId": "d", "iF": true}}, "iLP": {"Hard": []},
    "pP": {"n": [{"uNId": "u", "nId": "n", "tP": {"x": 1, "y": 2}, "l": "l", "wP": true, "wR": true}], "tSHBA": true}})");
  // Goes through the expected members only, so further ones in the converted record go unnoticed.
  // Nested values are compared whole, as text, which is how matPosition is known to be dropped.
  for (const auto& [key, value] : expected.Members()) EXPECT_EQ(converted[key].Write(), value.Write()) << key;
}

class RecordTest : public GameTest {
 protected:
  void SetUp() override { Start(""); }
  // Asks the service each time, so it can be used again after a restart.
  static VuvavedPlayerData& Player() { return *VuvavedSaveService::Record(); }

  static void Offer(const char* members) {
    Player().AddSpecialSale(
        std::make_shared<SpecialSaleData>(engine::FromJson<SpecialSaleData>(Json::Parse(members))));
  }
  static std::vector<std::string> CurrentOffers() {
    std::vector<std::string> ids;
    for (const auto& offer : Player().GetAllCurrentSpecialSales()) ids.push_back(offer->offerId);
    return ids;
  }
  // Without useUniqueId a decoration goes by its plain id, which decides whether it can be placed
  // twice.
  static void Give(const std::string& id, const std::string& location, bool useUniqueId = true) {
    Player().AddNpcToInventory(id, *WumpleDatabase::Instance(), false, location, {1, 1}, useUniqueId);
  }
  void SaveAndRestart() {
    // The save comes before Kill, so what a test finds after Start has been through the saved
    // record.
    VuvavedSaveService::Instance()->Save(false);
    Kill();
    Start("");
  }
};

TEST_F(RecordTest, ADebtNeverEatsLaterEarningsAndSumsDoNotOverflow) {
  std::vector<std::pair<int, int>> changes;
  WumpleInventory::CoinCountChanged.Add(
      [&](int by, int balance, bool, engine::Vec3) { changes.emplace_back(by, balance); });
  WumpleInventory::AddCoins(30, CoinEffector::NEWPLAYER, VuvavedPlayerData::NewCoinsGuid);
  // 30 - 50 leaves -20 in the book, but the player is shown 0.
  EXPECT_EQ(WumpleInventory::RemoveCoins(50, CoinEffector::BUYHEARTS), 0);
  EXPECT_EQ(Player().GetUnadjustedCoins(), -20);
  EXPECT_EQ(WumpleInventory::AddCoins(5, CoinEffector::OTHER), 5);
  EXPECT_THAT(changes, ElementsAre(Pair(30, 30), Pair(-50, 0), Pair(5, 5)));
  // Before the 5 are entered, a pardon of 20 clears the debt, so the balance becomes 5 and not
  // -15. The listeners hear nothing of the pardon.
  EXPECT_THAT(std::vector(Player().coinTransactions.begin(), Player().coinTransactions.end()),
              ElementsAre(Pair("NewGame", 30), Pair(testing::EndsWith("_spent"), -50),
                          Pair(testing::EndsWith("-NEGATIVECOINSPARDON"), 20),
                          Pair(testing::EndsWith("_earned"), 5)));
  // The whole price counts as spent, including the 20 that the player did not have.
  EXPECT_EQ(*UserLevelStats::currencySpentSoft, 50);

  // A negative amount is still booked, 5 - 2 = 3, but it leaves an error in the log.
  EXPECT_EQ(WumpleInventory::AddCoins(-2, CoinEffector::OTHER), 3);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("OTHER is being used to remove coins")));
  // With "b" the sum would pass INT_MAX, and it has to stay there.
  for (const char* id : {"a", "a", "b"})
    EXPECT_EQ(WumpleInventory::AddBerries(INT_MAX, BerryEffector::IGNORE, id), INT_MAX);
}

TEST_F(RecordTest, OnlyCrossingTheThresholdAsksForTheLowCoinsMessage) {
  if (!AnalyticsBase::IsInitialized()) StartAnalytics();
  Play().Wait(1);
  WumpleInventory::AddCoins(1500, CoinEffector::OTHER);
  // Reaching 500 from above asks for the message once; going on to 499 does not ask again.
  const struct { int balance, messages; } steps[] = {{501, 0}, {500, 1}, {499, 0}};
  for (const auto& step : steps) {
    // The amount is worked out from the present balance, so each step lands exactly on its number.
    WumpleInventory::RemoveCoins(WumpleInventory::CoinCount() - step.balance, CoinEffector::OTHER);
    Play().Frames(2);
    const auto reports = TakeReportTexts();
    EXPECT_THAT(reports, testing::Contains("iam.lowCoinsReached").Times(step.messages)) << step.balance;
  }
}

TEST_F(RecordTest, TheDailyGiftGoesByLocalDates) {
  Device().SetZone("Asia/Tokyo");  // Where it is 21:00.
  EXPECT_EQ(Player().GetDailyGiftDay(), 0);
  Player().dailyGiftStreak = 6;
  Player().dailyGiftLastTimeAwarded = engine::DateTime::Now();
  EXPECT_EQ(Player().GetDailyGiftDay(), std::nullopt);
  // Four hours lead from 21:00 to 01:00 of the next local date, so the seventh day is due,
  // although it is still the same date in UTC.
  Pass(TimeSpan::FromHours(4));
  EXPECT_EQ(Player().GetDailyGiftDay(), 7);
  // Now a whole local date has gone by without a gift, and the streak starts over.
  Pass(TimeSpan::FromDays(1));
  EXPECT_EQ(Player().GetDailyGiftDay(), 0);
}

TEST_F(RecordTest, ATimedOfferStartsAtItsLevelAndEndsOnTheMinute) {
  Offer(R"({"offerId": "starter", "isTimeOffer": true, "levelToUnlock": 5, "durationInMinutes": 60})");
  Player().highestLevelCompletedIndex = 2;
  EXPECT_THAT(CurrentOffers(), IsEmpty());
  // The day spent below the level uses up none of the 60 minutes. They begin once index 3 makes
  // the offer current, and they run on over the restart.
  Pass(TimeSpan::FromDays(1));
  Player().highestLevelCompletedIndex = 3;
  EXPECT_THAT(CurrentOffers(), ElementsAre("starter"));
  SaveAndRestart();
  Pass(TimeSpan::FromSeconds(3599));
  EXPECT_THAT(CurrentOffers(), ElementsAre("starter"));
  Pass(TimeSpan::FromSeconds(2));  // A server tells whole seconds.
  EXPECT_THAT(CurrentOffers(), IsEmpty());
}

TEST_F(RecordTest, ADatedOfferRunsUpToItsEndAndOneWithoutDatesNever) {
  Offer(
      R"({"offerId": "a", "isGeneralOffer": true, "startDate": "03/01/2027,13:00:00", "endDate": "03/01/2027,14:00:00"})");
  Offer(R"({"offerId": "b", "isGeneralOffer": true})");
  // The three looks fall an hour apart: before the start, at the start, which already counts, and
  // at the end, which no longer does.
  for (std::size_t expected : {0, 1, 0}) {
    EXPECT_EQ(CurrentOffers().size(), expected);
    Pass(TimeSpan::FromHours(1));
  }
}

TEST_F(RecordTest, OffersNothingThatIsThereBoughtOrOwned) {
  Player().ownedCostumes = {"hat"};
  Give("BeehiveDecor", kDefaultLocation);
  std::vector<std::string> added;
  VuvavedPlayerData::OnSaleAdded.Add(
      [&](const std::shared_ptr<SpecialSaleData>& sale) { added.push_back(sale->offerId); });
  // One of the two is owned already, but Kovrin is not, and that is enough for an offer. The
  // second time it is refused because it is there.
  const char* bees = R"({"offerId": "bees", "npcUnlock": ["BeehiveDecor", "Kovrin"]})";
  for (const char* offer : {bees, bees, R"({"offerId": "zinnet", "npcUnlock": ["Zinnet"]})",
                            R"({"offerId": "hat", "costumes": ["hat"]})"})
    Offer(offer);
  EXPECT_THAT(added, ElementsAre("bees"));
  Player().BuySpecialSale(Player().temporalSpecialSales.at(0)->offerId);
  SaveAndRestart();
  // The purchase has been saved, so the same offer is not taken again after the restart.
  Offer(bees);
  EXPECT_THAT(Player().GetAllSpecialSales(), IsEmpty());
}

TEST_F(RecordTest, ACharacterIsPlacedOnceAndADecorationAsOftenAsItIsBought) {
  for (int i = 0; i < 2; ++i) {
    for (const char* id : {"Zinnet", "Kovrin", "Nobody", "BeehiveDecor"}) Give(id, "gymLocation");
    Give("TrampolineDecor", "gymLocation", false);
  }
  // Of two rounds, Kovrin is placed once, and "Nobody" leaves no trace.
  EXPECT_THAT(Player().GetNPCInLocation("gymLocation", NpcType::WUMPLE, true), ElementsAre("Kovrin"));
  EXPECT_THAT(Player().GetNPCInLocation("gymLocation", NpcType::DECORATION, true),
              ElementsAre("BeehiveDecor", "TrampolineDecor", "BeehiveDecor"));
  // The question goes by plain id. It finds the trampoline, which was given without a unique id,
  // but not the beehives.
  EXPECT_TRUE(Player().IsDecorationBuiltOnLocation("TrampolineDecor"));
  EXPECT_FALSE(Player().IsDecorationBuiltOnLocation("BeehiveDecor"));
  // Each id is listed once however often it is placed. The first two come with a new record.
  EXPECT_THAT(Player().unlockedNPCs,
              ElementsAre("TuvoWumple", "WumpleHouseBlueDecor", "Kovrin", "BeehiveDecor", "TrampolineDecor"));
}

TEST_F(RecordTest, ACoinCycleKeepsItsFirstDayOverARestart) {
  const std::string id = "testLocation";
  Player().AddPlayerLocation(id);
  const std::int64_t firstDay = Now().Midnight().Ticks();
  Player().SetCoinsCollectedPlayerLocation(id, true);
  Pass(TimeSpan::FromDays(1));
  // The second day's coins are added to the running cycle and do not move its start.
  Player().SetCoinsCollectedPlayerLocation(id, false);
  SaveAndRestart();
  // Taken only after the restart, and it keeps showing the changes made by the calls below.
  const PlayerRequestLocationData& cycle = *Player().GetPlayerLocation(id);
  EXPECT_EQ(cycle.lastTimeRequested, firstDay);
  EXPECT_TRUE(cycle.mainWumpleCollected);
  EXPECT_EQ(cycle.extraWumpleCollected, 1);

  Give("Kovrin", id);
  Player().ResetPlayerLocationRequest(id);
  // -1 means that no cycle is running.
  EXPECT_EQ(cycle.lastTimeRequested, -1);
  EXPECT_EQ(cycle.extraWumpleCollected, 0) << "It has no rewards";

  if (!LocationManager::Instance())
    LocationManager::SetInstance(&engine::NewObject<LocationManager>("Locations"));
  LocationManager::Instance()->locationConfig.UpdateData(
      {{.locationId = id, .rewardConfig = {{.maxExtraVuvaved = 2}}}});
  // The place allows 2 extra rewards. With one character besides Kovrin, 1 is marked as taken from
  // the start; with two, none is; with three, the number stays at 0 and does not go below.
  for (auto [newcomer, taken] : {std::pair{"Skimlet", 1}, {"TarropNpc", 0}, {"BrunkoWumple", 0}}) {
    Give(newcomer, id);
    Player().RefreshPlayerLocation(id);
    EXPECT_EQ(cycle.extraWumpleCollected, taken);
  }
}

}  // namespace
}  // namespace game
