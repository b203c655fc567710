/*
 * Starts a game on a simulated device, fires analytics events and compares the report texts that
 * come out. Most tests begin with StartAsAdult, because reports of a session wait for a known age
 * and a ready publisher. Taking the reports also empties them, so an exact comparison after an
 * event sees only what that event sent. Quitting and starting again on the same device shows what
 * is remembered between sessions, such as the version or the highest price paid.
 */
#include "content/records/RewardSequenceType.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/CorvaneLog.h"
#include "level/hud/GameplayBubbleObjectiveHud.h"
#include "online/store/PlatformStore.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/AdLocation.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/CrashResearch.h"
#include "services/analytics/FirebaseConstants.h"
#include "services/analytics/UserLevelStats.h"
#include "services/consent/CoppaCompliance.h"
#include "services/messages/IAM.h"
#include "services/publisher/CorvaneInitializer.h"
#include "support/GameTest.h"
#include "support/Reports.h"

namespace game {
namespace {

using engine::Files;
using namespace testing;
using Texts = std::vector<std::string>;

class AnalyticsTest : public GameTest {
 protected:
  // What the start has told.
  Texts StartAsAdult() {
    // The age can be set only once the game runs; the publisher then has up to 25 seconds to get
    // ready. The short wait after that lets the start's reports arrive, so that taking them leaves
    // none behind for the test's own comparisons.
    Start("EmptyScene");
    CoppaCompliance::SetAge(30);
    Play().WaitUntil("the publisher is ready", CorvaneInitializer::IsInitialized, 25);
    Play().Wait(0.3);
    return TakeReportTexts();
  }
};

TEST_F(AnalyticsTest, WaitsForTheAgeAndTellsOfAnInstallAndOfAnUpdateOnce) {
  Device().traits.version = "9.0.0";
  // With no stored age the start must hold back both the session and the login, however long the
  // game runs.
  engine::Preferences::Delete(CoppaCompliance::playerPrefsAgeKey);
  Start("EmptyScene");
  Play().Wait(3);
  EXPECT_THAT(TakeReportTexts(), Not(Contains(AnyOf("sessionStart", "login"))));
  Quit();

  // The first start with an age on this device is the one that counts as the install, although the
  // game has already run once without one.
  const Texts first = StartAsAdult();
  for (const char* text : {"collection=true", "login", "sessionStart", "appInstalled version=9.0.0"})
    EXPECT_THAT(first, Contains(text).Times(1));
  Quit();
  // The prefix "app" covers appInstalled and appUpdated alike, so a second start of 9.0.0 may
  // report neither.
  EXPECT_THAT(StartAsAdult(), Not(Contains(StartsWith("app"))));
  Quit();
  Device().traits.version = "9.1.0";
  // The previous version comes from what the earlier start stored, so it has to survive the quit.
  EXPECT_THAT(StartAsAdult(), Contains("appUpdated version=9.1.0 previousVersion=9.0.0").Times(1));
  EXPECT_THAT(Log(),
              AllOf(HasSubstr("Will use NEW ID"), Not(HasSubstr(VuvavedSaveService::GetHashedDeviceId()))));

  // Without this key the next start looks like that of a player whose installation never recorded
  // a choice of ID, and it must fall back to the old one.
  engine::Preferences::Delete("ShallUseDeprecatedAnalyticsId");
  Quit();
  Device().traits.version = "9.2.0";
  StartAsAdult();
  EXPECT_THAT(Log(), HasSubstr("Will use OLD ID")) << "from before there was a choice";
}

TEST_F(AnalyticsTest, NoSilentServiceKeepsItFromStarting) {
  AllowErrors("");
  // No service is singled out, so the stall applies to all. StartAsAdult still has to see the
  // publisher ready within its 25 seconds; the login is missing because it depends on an answer,
  // while the session start does not.
  Spoil(online::Fault::Stall);
  Sink().isSilent = true;
  EXPECT_THAT(StartAsAdult(), AllOf(Contains("sessionStart"), Not(Contains("login"))));
}

TEST_F(AnalyticsTest, SendsEachReportAsTheCatalogueHasIt) {
  using A = Analytics;
  const std::string spend = "spend_virtual_currency virtual_currency_name=";
  const std::string earn = "earn_virtual_currency virtual_currency_name=";
  // Each row pairs a call with the exact reports it must cause, in order; an empty list means that
  // nothing may be sent. Amounts lose their sign: -900 coins become a spend of 900, and 0 also
  // counts as a spend. The 7 berries come out as 3, their half in whole numbers. Tutorial step 0
  // puts tutorial_begin before its landmark, and step 51 puts tutorial_complete after it. The
  // lambdas capture nothing, which lets them convert to plain function pointers.
  const std::pair<void (*)(), Texts> cases[] = {
      {[] { A::Coins_Event(CoinEffector::BUYSECONDCHANCE, -900); },
       {spend + "COIN value=900 item_name=CONTINUE_12"}},
      {[] { A::Coins_Event(CoinEffector::VIDEO_AD, 0); }, {spend + "COIN value=0 item_name=OTHER"}},
      {[] { A::Coins_Event(CoinEffector::BELOW_1000, 5); }, {}},
      {[] { A::Wumpleberries_Event(BerryEffector::LEVELWINDOUBLE, 7); },
       {earn + "BERRY value=3 source_id=LEVELWINDOUBLE"}},
      {[] { A::Store_Event(StoreEffectorEnum::PURCHASE, "games.valley.bubbles.berries_coins", 8); },
       {earn + "COIN value=8 source_id=IAP_berries_coins"}},
      {[] { A::Store_Event(StoreEffectorEnum::PURCHASE, "bundle", 8); }, {}},
      {[] { A::FTUELandmark_Event(0, "a"); },
       {"tutorial_begin", "ftue_landmark step_number=0 step_description=a"}},
      {[] { A::FTUELandmark_Event(51, "z"); },
       {"ftue_landmark step_number=51 step_description=z", "tutorial_complete"}},
      {[] { A::AdView_Event(AdEventType::REQUESTED, AdLocation::OUTOFHEARTS); }, {}},
      {[] { A::AdView_Event(AdEventType::REQUESTED, AdLocation::BANNER, "", "none"); },
       {"ad_view ad_type=BANNER ad_name=BANNER ad_state=0"}},
      {[] { A::AdView_Event(AdEventType::SKIPPED, AdLocation::SECONDCHANCE); },
       {"ad_view ad_type=REWARDED ad_name=SECONDCHANCE ad_state=-1"}},
      {[] { A::UnlockWumple_Event("Zinnet", RewardSequenceType::IAP); },
       {"unlock_wumple unlock_type=1 wumple_type=0 wumple_id=Zinnet"}},
      {[] { A::Chest_Event(RewardSequenceType::MISSION, {}, {}, "Other"); },
       {"unlock_wumple unlock_type=0 wumple_type=1 wumple_id=Other"}},
      {[] { A::TuvosQuest_Event(TuvosQuestEffector::SKIPPED, "a", "b"); },
       {"refresh_quest older_quest_id=a new_quest_id=b"}},
      {[] { A::Lives_Event(LifeEffector::RECEIVED, 1); }, {"social_action social_action_id=receiveLives"}},
  };
  // Starting first clears away the start's own reports. The mission number set next is read when a
  // row runs and ends up in CONTINUE_12.
  StartAsAdult();
  *UserLevelStats::missionNumber = 12;
  for (const auto& [report, expected] : cases) {
    report();
    EXPECT_EQ(TakeReportTexts(), expected);
  }
}

TEST_F(AnalyticsTest, TellsOfTheEndOfALevelWithThePlayerFirst) {
  StartAsAdult();
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // The reported player level is this index plus 2, hence the 102 below.
  record.highestLevelCompletedIndex = 100;
  record.boosterInventory.Clear();
  record.boosterInventory.Add(BoosterType::SuperFill, 2);
  auto& objective = engine::NewObject<SingleBubbleObjectiveHud>("Objective");
  // The 40 left at the start is the measure for the 10 left at the end: 30 of 40 done gives the 75
  // in mission_results.
  objective.SetQuantityLeft(40);
  *UserLevelStats::missionNumber = 4400;
  Analytics::LevelStart_Event();
  Play().Wait(65);
  Leave();
  // Neither the ten hours away nor the clock set back by one hour may enter the playing time,
  // which stays at the 65 seconds waited above.
  Pass(engine::TimeSpan::FromHours(10));
  Return();
  Device().clockAhead = engine::TimeSpan::FromHours(-1);
  objective.SetQuantityLeft(10);
  *UserLevelStats::levelOutcome = LevelOutcome::LOST;
  *UserLevelStats::bubblesUsed = 20;
  *UserLevelStats::boostersUsed_superfill = 3;
  *FirebaseConstants::BubbleCountBeginning = 25;
  *FirebaseConstants::BubbleRemaining = 5;
  Analytics::LevelEnd_Event();
  // The parameters are compared as written text, so the order of the keys counts as well as their
  // values.
  EXPECT_EQ(
      TakeReports().back()["parameters"].Write(),
      R"({"player_level":102,"resource_balance_gold":)" + std::to_string(record.GetCoins()) +
          R"(,"resource_balance_berries":)" + std::to_string(record.GetWumpleBerries()) +
          R"(,"resource_balance_booster":"0_2_0","resource_balance_pu":"0_0_0_0","mission_id":"4400",)"
          R"("level_name":"HISTORY_4400","success":"0","difficulty":0,"mission_initials":25,)"
          R"("mission_results":"20_0_0_75_65_0_0","mission_help":"0_1_0_0_0_0_0_0_0","level_type":"PROGRESSION"})");

  // Index plus 2 would give level 0 here, but the level never goes below 1. The boosters are told
  // as -1 although the two SuperFill are still in the inventory, so the balance depends on the
  // progress too.
  record.highestLevelCompletedIndex = -2;
  EXPECT_EQ(FirebaseConstants::RESOURCE_BALANCE_BOOSTER(), "-1_-1_-1");
  EXPECT_EQ(FirebaseConstants::PLAYER_LEVEL(), 1);
}

TEST_F(AnalyticsTest, TellsOfAPurchaseThatIsTheBiggestSoFar) {
  const auto buy = [](double price) {
    Analytics::Iap_Event({.id = "games.valley.bubbles.coins1", .price = price});
    return TakeReportTexts();
  };
  const std::string made = "iam.shop.purchaseMade amount=0", biggest = "user_update highestIap=coins1";
  StartAsAdult();
  EXPECT_THAT(buy(4.99), ElementsAre(made, biggest));
  Quit();
  StartAsAdult();
  // The highest price outlives the restart, and an equal price does not beat it: 4.99 again brings
  // no user_update, 5 does.
  EXPECT_THAT(buy(4.99), ElementsAre(made));
  EXPECT_THAT(buy(5), ElementsAre(made, biggest));
}

TEST_F(AnalyticsTest, EachRequestForAMessageEndsAtItsOwnFifthFrame) {
  StartAsAdult();
  int frame = 0;
  std::vector<int> ends;
  // The callback reads the loop's counter by reference, so it records the frame during which a
  // request ended.
  const auto note = [&](bool) { ends.push_back(frame); };
  IAM::Request("iam.a", {}, note);
  for (frame = 1; frame <= 7; ++frame) {
    EXPECT_EQ(IAM::InAppMessageStatus(), IAMState::CHECKING);
    Play().Frames();
    // This request comes after frame 2 has run, so its five frames are 3 to 7, while the first
    // request ends at 5. The status must therefore stay CHECKING between the two ends.
    if (frame == 2) IAM::Request("iam.b", {{"x", "1"}}, note, "shop");
  }
  EXPECT_THAT(ends, ElementsAre(5, 7));
  EXPECT_EQ(IAM::InAppMessageStatus(), IAMState::IDLE);
  EXPECT_EQ(IAM::lastRequestor(), "shop");
  EXPECT_THAT(TakeReportTexts(), IsSupersetOf({"iam.a", "iam.b x=1"}));
}

TEST_F(AnalyticsTest, ThePublishersLogSilencesWhatIsSwitchedOffAndWarnsOnceOfAStranger) {
  StartAsAdult();
  CorvaneLog::Warning(IAM::Instance(), "silenced");
  CorvaneLog::Warning(CorvaneInitializer::Instance(), "heard");
  // A type that is switched off loses its warning altogether. One that the log has no entry for is
  // still heard, with a note that names it.
  EXPECT_THAT(Log(), AllOf(Not(HasSubstr("silenced")), HasSubstr("heard"),
                           HasSubstr("Unaccounted for type: CorvaneInitializer")));
}

TEST_F(AnalyticsTest, ResearchIsRefusedWithAReasonAndErrorsAreReported) {
  StartAsAdult();
  research::Analytics::CrashResearch({{"frame", 7}});
  // A text of 600 characters is too long to be sent, so only the first call leaves a report.
  research::Analytics::CrashResearch({{"frame", std::string(600, 'x')}});
  EXPECT_THAT(TakeReportTexts(), ElementsAre("CrashResearch frame=7"));
  research::Analytics::CrashResearch({{"frame", nullptr}});
  // The error becomes a report of its own, which needs a frame to come through.
  Play().Frames();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Invalid data")));
  EXPECT_THAT(TakeReportTexts(), Contains(StartsWith("error class=Analytics message=Invalid data")));
}

TEST_F(AnalyticsTest, TheFileStaysWithinItsSize) {
  const std::string path = Device().Path("lines.jsonl");
  {
    // At most 16 bytes fit, and each number takes 5 with its line break: three lines make 15, a
    // fourth would make 20. So 1003 starts a new file and 1006 another, and the older one under
    // ".1" is replaced each time, which loses 1000 to 1002. The enclosing scope closes the file
    // before it is read.
    online::JsonLinesFile file(path, 16);
    for (int value = 1000; value < 1008; ++value) file.Append(value);
  }
  EXPECT_EQ(Files::ReadText(path + ".1"), "1003\n1004\n1005\n");
  EXPECT_EQ(Files::ReadText(path), "1006\n1007\n");
}

}  // namespace
}  // namespace game
