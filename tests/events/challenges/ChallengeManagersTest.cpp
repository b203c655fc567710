/*
 * Plays whole weeks of the area challenge and of Brunko's challenge, from joining and scoring
 * through the reset to the prize and the next round. The fixture sets the player's level, lets
 * both managers choose a challenge, adds points by a saved state or a played level, and then moves
 * the clock past the reset. Results are read from the saved record, from the popups a visit shows
 * and from the leaderboard rows. Order counts: the level has to be set before the managers are
 * asked, and points need a challenge already started.
 */
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/render/Camera.h"
#include "events/boards/LeaderboardController.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeLists.h"
#include "events/challenges/ChallengeManager.h"
#include "level/play/WumpleGameInitializer.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/VillageFlowTest.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

using engine::Json;
using engine::TimeSpan;
using online::Fault;
using testing::Contains;
using testing::Not;
using testing::StartsWith;

constexpr char kIce[] = "AreaChallenge_Ice", kBrunkos[] = "BrunkosChallenge";
constexpr int kFirstPrize = 440;     // Its coins, on the ice.
constexpr int kBestOfTheWeek = 600;  // Those of the rankings, whose week ends then, too.
// Both pop three red bubbles and drop a blue one; the second leaves another.
constexpr char kWon[] = "shots: 1\nqueue: r\nboard:\n. . . . . r r\n . . . . . . b";
constexpr char kLost[] = "shots: 1\nqueue: r\nboard:\nb . . . . r r\n . . . . . . b";

class ChallengeManagersTest : public VillageFlowTest {
 protected:
  // A Monday in a week of red bubbles. The boards reset on Tuesday night.
  ChallengeManagersTest() {
    challengesRun = true;
    // Noon on Monday leaves 33 hours and 15 minutes until the reset on 4 May at 21:15, the end
    // that the ids of this week carry.
    SetDate("2027-05-03T12:00:00Z");
  }

  void Configure(const std::string& provider, bool areBoardsOn = true) {
    Serve("RemoteConfig/production.json",
          Json::MakeObject({{"EnableNewLeaderboards", areBoardsOn},
                            {"EnableSavePlayerDataToAzure", true},
                            {"ReadPlayerDataFromAzure310", true},
                            {"ConfigData", Json::MakeObject({{"leaderboardProvider", provider}})}})
              .Write());
  }

  static void Reach(int levelsWon) {
    MakeVeteran(levelsWon);
    Record().lastLevelCompleted = levelsWon;
  }
  static int AllLevels() { return MaxPlayableLevel::MaxLevelNumber(); }
  void Check() {
    ChallengeManager::CheckWhichChallengeIsActive();
    AreaChallengeManager::CheckWhichChallengeIsActive();
    Play().Wait(0.5);
  }
  // At the title, with a point in Brunko's challenge or that of the ice.
  template <class Manager = AreaChallengeManager>
  void JoinAndScore(int points = 1) {
    StartToPlay();
    // The level selects the challenge: Brunko's starts at the last level, while 60 lies on the
    // ice. The game has to be running already, since it is the record of this run that is changed.
    Reach(std::is_same_v<Manager, ChallengeManager> ? AllLevels() : 60);
    Check();
    WinPoints<Manager>(points);
  }
  // Adds points without playing, by reading the state, raising its progress and saving it through
  // the manager. A challenge must be current, or value() has nothing to give.
  template <class Manager = AreaChallengeManager>
  void WinPoints(int points) {
    auto state = Manager::GetCurrentChallengeState().value();
    state.progress += points;
    Manager::SaveChallengeProgress(state);
    Play().Wait(0.5);
  }
  // Seven days lead from 3 May to 10 May at noon, past the reset of 4 May and short of that of 11
  // May, so one round has ended and the next is running.
  void ComeBackAfterTheReset() {
    if (IsRunning()) Quit();
    Pass(TimeSpan::FromDays(7));
    StartToPlay();
    // Counts the daily gift as given today, which keeps it out of the popups and coins that the
    // tests compare; the save keeps the mark if the game is killed.
    Record().dailyGiftLastTimeAwarded = Now();
    VuvavedSaveService::Instance()->Save(false);
  }

  // One shot, until the popup that follows it.
  void PlayLevel(const char* text, const std::string& lastPopup) {
    BeginLevel(text);
    Shoot(lastPopup);
  }
  void BeginLevel(const char* text) {
    using Initializer = WumpleGameInitializer;
    std::vector<std::string> problems;
    const auto level = ReadLevelText(text, problems);
    level->targetWinRate = 60;
    Initializer::SetLevelConfiguration(Initializer::levelIndexKey, Record().highestLevelCompletedIndex);
    Initializer::SetLevelConfiguration(Initializer::isGymLevel, true);
    Initializer::SetLevelConfiguration(Initializer::gymDataKey, level);
    Initializer::PlayLevel("VuvavedGameplay", true);
    AwaitPopup("LevelInfoPopup");
    Play().Tap("Play");
    Play().WaitUntil(
        "the player's turn", [] { return engine::FindFirst<VuvavedBubbleShooter>()->InputEnabled(); }, 40);
    Play().Wait(1);
  }
  void Shoot(const std::string& lastPopup) {
    Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
    AwaitPopup(lastPopup);
    Play().Wait(0.5);
  }
  void AwaitPopup(const std::string& key) {
    Play().WaitUntil(
        key,
        [&] {
          return Play().IsShown(key + "(Clone)") && !NewPopupService::Instance()->IsTransitioning() &&
                 !shooter::LoadingScreen::IsLoading();
        },
        40);
  }

  // Of the live round, unless another is named.
  std::optional<PlayerLeaderboardEntry> OwnRowOn(const std::string& board, const std::string& version = {}) {
    const auto entry = LeaderboardController::Instance()->LeaderboardProvider->GetPlayerScore(board, version);
    Play().WaitUntil("the row", [&] { return entry.IsDone(); });
    return entry.Result();
  }
  // -1 for a player who is not on the board.
  int ScoreOn(const std::string& board) {
    const auto row = OwnRowOn(board);
    return row ? row->score : -1;
  }
};

class ChallengesOfEitherProviderTest : public ChallengeManagersTest,
                                       public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, ChallengesOfEitherProviderTest, testing::Values("VEZ", "PlayFab"));

TEST_P(ChallengesOfEitherProviderTest,
       AnAreasChallengeCountsWonLevelsPaysAfterTheResetAndMovesOnToTheNextZone) {
  Configure(GetParam());
  JoinAndScore();
  const std::string first = Record().activeAreaChallengeId;
  EXPECT_THAT(first, StartsWith("AreaChallenge_Ice_2027-05-04T21:15:00.0000000Z_V"));
  EXPECT_TRUE(AreaChallengeManager::IsFirstTimeOnAreaChallenge());
  AreaChallengeManager::SetFirstTimeChallengeShowed();
  EXPECT_FALSE(AreaChallengeManager::IsFirstTimeOnAreaChallenge());

  PlayLevel(kLost, "SecondChancePopup");
  EXPECT_EQ(Record().areaChallengeProgress, 1);
  Restart();
  ReachPlay();
  Reach(160);  // The beach, whose challenge has to wait.
  Check();
  // The player's level is on the beach now, yet the win goes to the ice challenge already joined:
  // its progress rises from 1 to 5, and the board shows the same 5.
  PlayLevel(kWon, "MissionTallyPopup");
  EXPECT_EQ(Record().activeAreaChallengeId, first);
  EXPECT_EQ(Record().areaChallengeProgress, 5);
  EXPECT_EQ(ScoreOn(kIce), 5);

  Reach(160);
  ComeBackAfterTheReset();
  // The reset alone does not replace the id: it stays until the visit has paid, and the beach
  // comes after.
  EXPECT_EQ(Record().activeAreaChallengeId, first);
  const int coins = Record().GetCoins();
  EXPECT_THAT(Visit(), testing::IsSupersetOf({"AreaChallengeEndPopup", "RewardSequencePopup"}));
  EXPECT_EQ(Record().GetCoins(), coins + kFirstPrize + kBestOfTheWeek);
  EXPECT_THAT(Record().activeAreaChallengeId, StartsWith("AreaChallenge_Beach_2027-05-11T21:15"));
  EXPECT_EQ(Record().areaChallengeProgress, 0);
  EXPECT_FALSE(AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete());
  EXPECT_EQ((*ActiveAreaChallengeData::challengeData)->zone, AreaChallengeZone::Beach);
}

TEST_P(ChallengesOfEitherProviderTest, OneOfAPlayersDevicesIsPaid) {
  Configure(GetParam());
  auto use = [&](const char* device) { UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = "pia"; };
  use("phone");
  JoinAndScore();
  const std::string first = Record().activeAreaChallengeId;
  use("tablet");
  StartToPlay();
  EXPECT_EQ(Record().activeAreaChallengeId, first);
  // Leaves the tablet with a save of its own in which the prize is still unpaid, before the phone
  // collects it.
  VuvavedSaveService::Instance()->Save(false);

  use("phone");
  ComeBackAfterTheReset();
  EXPECT_THAT(Visit(), Contains("AreaChallengeEndPopup"));
  const std::string next = Record().activeAreaChallengeId;
  EXPECT_NE(next, first);
  use("tablet");
  StartToPlay();
  EXPECT_THAT(Visit(), Not(Contains("AreaChallengeEndPopup")));
  EXPECT_EQ(Record().activeAreaChallengeId, next);
}

TEST_P(ChallengesOfEitherProviderTest, BrunkosChallengeCountsItsColourAndIsPaidAndRenewedWithinOneRun) {
  Configure(GetParam());
  StartToPlay();
  Reach(AllLevels());
  Check();
  EXPECT_THAT(Record().activeChallengeId, StartsWith("BrunkosChallenge_RedBubbles_2027-05-04T21:15"));
  PlayLevel(kWon, "MissionTallyPopup");
  // Three reds pop, two from the board and the one shot; the blue that falls with them is not
  // counted.
  EXPECT_EQ(Record().challengeProgress, 3);
  EXPECT_EQ(ScoreOn(kBrunkos), 3);

  Reach(AllLevels());
  Restart();
  ReachPlay();
  EXPECT_FALSE(ChallengeManager::ShouldRewardPlayerIfChallengeComplete());
  // Two days end at noon on 5 May, after the reset, without leaving the running game, so the
  // manager has to notice the end by itself.
  Pass(TimeSpan::FromDays(2));
  Record().dailyGiftLastTimeAwarded = engine::DateTime::Now();
  const int wealth = Wealth();
  EXPECT_THAT(Visit(), testing::IsSupersetOf({"ChallengeEndPopup", "RewardSequencePopup"}));
  EXPECT_GT(Wealth(), wealth);
  EXPECT_THAT(Record().activeChallengeId, StartsWith("BrunkosChallenge_OrangeBubbles_2027-05-11T21:15"));
  EXPECT_EQ(Record().challengeProgress, 0);
  EXPECT_TRUE(ChallengeManager::challengeIsInProgress());
  EXPECT_EQ(ScoreOn(kBrunkos), -1);
}

TEST_F(ChallengeManagersTest, TheWeeksChallengeIsTheSameWhateverTheDevicesClockSays) {
  const struct {
    const char* name;
    // The first offset holds while the challenge is joined, the second from the restart on; the
    // last two cases change the clock in between.
    double daysAhead, daysAheadLater;
  } clocks[] = {{"right", 0, 0},
                {"a year ahead", 365, 365},
                {"weeks behind", -20, -20},
                {"put right", 40, 0},
                {"put wrong", 0, 40}};
  for (const auto& clock : clocks) {
    SCOPED_TRACE(clock.name);
    UseDevice(clock.name).clockAhead = TimeSpan::FromDays(clock.daysAhead);
    // Each case leaves the date a week later, so the expected kind and end come from Now(): 3 May
    // gives an end on 4 May, the next case's 10 May one on 11 May.
    const std::string kind = BrunkoChallengeListWrapper::GetBrunkoChallengeByDate(Now());
    const std::string end = (Now() + TimeSpan::FromDays(1)).Format("yyyy-MM-dd");
    JoinAndScore<ChallengeManager>();
    EXPECT_THAT(Record().activeChallengeId, StartsWith(kind + "_" + end + "T21:15"));
    // From noon to 21:15 on the following day is one day, nine hours and a quarter; the text
    // leaves out the minutes.
    EXPECT_EQ(ActiveChallengeData::TimeRemainingText(), "1d 09h");

    Device().clockAhead = TimeSpan::FromDays(clock.daysAheadLater);
    Restart();
    ReachPlay();
    Check();
    EXPECT_FALSE(ChallengeManager::ShouldRewardPlayerIfChallengeComplete());
    EXPECT_EQ(ActiveChallengeData::TimeRemainingText(), "1d 09h");
    ComeBackAfterTheReset();
    const std::string next = BrunkoChallengeListWrapper::GetBrunkoChallengeByDate(Now());
    EXPECT_THAT(Visit(), Contains("ChallengeEndPopup"));
    EXPECT_THAT(Record().activeChallengeId, StartsWith(next));
    EXPECT_THAT(VisitAfterRestart(), Not(Contains("ChallengeEndPopup")));
  }
}

TEST_F(ChallengeManagersTest, AKillAtAnySaveNeitherLosesNorDoublesThePrize) {
  for (const bool isBrunkos : {false, true}) {
    const std::string lastWords = isBrunkos ? "ChallengeEndPopup" : "AreaChallengeEndPopup";
    // The first turn kills the game at its first save, the next at its second, and so on, until a
    // turn gets through with fewer saves than that and nothing is killed.
    for (int save = 1, killed = true; killed; ++save) {
      SCOPED_TRACE(lastWords + " " + std::to_string(save));
      UseDevice(lastWords + std::to_string(save));
      isBrunkos ? JoinAndScore<ChallengeManager>() : JoinAndScore();
      ComeBackAfterTheReset();
      const int wealth = Wealth();
      EnterWithoutSales();
      // Waiting for the popup first means that saves are counted from the payment on, not from the
      // start of the game.
      AwaitPopup(lastWords);
      killed = KillAtSave(save, [&] { PlayThrough(); });
      if (!killed) {
        EXPECT_GT(save, 1);
        continue;
      }
      StartToPlay();
      const int saved = Wealth();
      // Equal wealth means the kill came before the prize was saved, so the popup is owed once
      // more; a higher wealth means it was paid and must not return.
      EXPECT_EQ(std::ranges::count(Visit(), lastWords), saved == wealth ? 1 : 0) << "due until it is paid";
      EXPECT_GT(Wealth(), wealth);
      if (saved > wealth) EXPECT_EQ(Wealth(), saved);
    }
  }
}

TEST_F(ChallengeManagersTest, WhoIsNotOnTheBoardGetsNothingAndMovesOn) {
  StartToPlay();
  Reach(60);
  Check();
  // Level 60 joined the ice, and the last level now joins Brunko's as well; neither gets a point,
  // so the player has no row on either board.
  Reach(AllLevels());
  Check();
  ComeBackAfterTheReset();
  const int coins = Record().GetCoins();
  Names shown = Visit();
  for (const std::string& name : ComeHomeUntilQuiet()) shown.push_back(name);
  EXPECT_THAT(shown, Not(Contains("RewardSequencePopup")));
  EXPECT_THAT(shown, Not(Contains(testing::HasSubstr("Internet"))));
  EXPECT_EQ(Record().GetCoins(), coins);
  // The round is closed as if collected although nothing was paid, so that it does not come up
  // again.
  EXPECT_TRUE(Record().areaChallengeRewardCollected);
  EXPECT_THAT(Record().activeChallengeId, testing::HasSubstr("_2027-05-11T21:15"));
}

TEST_F(ChallengeManagersTest, APrizeWhoseRankCannotBeReadStaysDue) {
  JoinAndScore();
  ComeBackAfterTheReset();
  const int coins = Record().GetCoins();
  for (const Fault fault : {Fault::Refuse, Fault::Stall}) {
    Spoil(fault, {.service = "scores"});
    const Names told = Visit();
    EXPECT_THAT(told, Contains("FbNoInternetPopup"));
    EXPECT_THAT(told, Not(Contains("RewardSequencePopup")));
    // Neither a refusal nor silence may pass for having no rank, which would close the round
    // without a prize.
    EXPECT_TRUE(AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete());
    Mend();
    Restart();
    ReachPlay();
  }
  Visit();
  EXPECT_EQ(Record().GetCoins(), coins + kFirstPrize);
}

TEST_F(ChallengeManagersTest, WhoCameWithoutANetworkIsPaidInTheSameVisitOnceThereIsOne) {
  AllowErrors("");
  JoinAndScore();
  Quit();
  Pass(TimeSpan::FromDays(7));
  StartToPlay();
  Record().dailyGiftLastTimeAwarded = engine::DateTime::Now();
  Device().isOnline = false;
  Restart();
  ReachPlay();
  EXPECT_THAT(Visit(), Not(Contains("AreaChallengeEndPopup")));
  Device().isOnline = true;
  // No restart comes between: the return of the network has to be enough to bring the popup.
  AwaitPopup("AreaChallengeEndPopup");
}

TEST_F(ChallengeManagersTest, AChallengeThatAnotherDeviceJoinedAfterTheResetIsNotTakenForOver) {
  StartToPlay();
  Reach(AllLevels());
  Check();
  const int version = std::stoi(LeaderboardController::VersionOf(Record().activeChallengeId));
  Pass(TimeSpan::FromDays(2));
  // Writes what the other device would have saved: the next round's end and a version one above
  // the one this run has seen.
  Record().activeChallengeId =
      "BrunkosChallenge_OrangeBubbles_2027-05-11T21:15:00.0000000Z_V" + std::to_string(version + 1);
  // Asked once before Check() and once after, since the answer must not depend on whether this run
  // has heard of the new round yet.
  EXPECT_FALSE(ChallengeManager::ShouldRewardPlayerIfChallengeComplete());
  Check();
  EXPECT_FALSE(ChallengeManager::ShouldRewardPlayerIfChallengeComplete());
  EXPECT_TRUE(ChallengeManager::challengeIsInProgress());
}

TEST_F(ChallengeManagersTest, TheLevelDecidesWhichChallengeStarts) {
  StartToPlay();
  const std::tuple<int, const char*, bool> cases[] = {{18, "", false},
                                                      {19, "AreaChallenge_Village", false},
                                                      {50, kIce, false},
                                                      {AllLevels() - 2, "AreaChallenge_Forest", false},
                                                      {AllLevels() - 1, "", false},
                                                      {AllLevels(), "", true}};
  for (const auto& [levelsWon, zone, isBrunkos] : cases) {
    Reach(levelsWon);
    // A challenge that is under way would stay whatever the level, so it is cleared before each
    // case.
    Record().activeAreaChallengeId.clear();
    Check();
    const std::string& id = Record().activeAreaChallengeId;
    // An id such as AreaChallenge_Ice_2027-05-04 is cut before the year; an empty one has no such
    // mark, and substr then returns it whole, still empty.
    EXPECT_EQ(id.substr(0, id.find("_2027")), zone) << levelsWon;
    // Brunko's id is not cleared between cases, so the one case that starts his challenge has to
    // be the last.
    EXPECT_EQ(!Record().activeChallengeId.empty(), isBrunkos) << levelsWon;
  }
}

TEST_F(ChallengeManagersTest, WhileTheBoardIsSilentNothingEndsOrStartsAndTheVillageOpens) {
  JoinAndScore();
  const std::string id = Record().activeAreaChallengeId;
  // The reset is told and the version is not; then neither, and not even a refusal.
  for (const auto& [fault, after] : {std::pair{Fault::Refuse, 3}, {Fault::Stall, 0}}) {
    Quit();
    Spoil(fault, {.service = "scores", .after = after});
    StartToPlay();
    EXPECT_FALSE(AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete());
    EXPECT_THAT(Visit(), Not(Contains("AreaChallengeEndPopup")));
    EXPECT_EQ(Record().activeAreaChallengeId, id);
    EXPECT_FALSE(Record().areaChallengeRewardCollected);
    Mend();
  }
  Check();
  EXPECT_TRUE(AreaChallengeManager::challengeIsInProgress());
  Spoil(Fault::Refuse, {.service = "scores"});
  Check();
  AreaChallengeManager::GetCurrentChallengeState();
  EXPECT_TRUE(AreaChallengeManager::challengeIsInProgress()) << "what is known stays";
}

TEST_F(ChallengeManagersTest, APaidChallengeNeverComesBack) {
  JoinAndScore();
  // A copy from before the reset, as a level still being played would hold it; it is saved at the
  // end, when the round is long over.
  ActiveAreaChallengeData ofALongLevel = AreaChallengeManager::GetCurrentChallengeState().value();
  ofALongLevel.progress += 9;
  ComeBackAfterTheReset();
  Record().areaChallengeRewardCollected = true;
  // One short of the last level there is no next challenge, so nothing replaces the paid one and
  // it would show if it came back.
  Reach(AllLevels() - 1);
  Check();
  AreaChallengeManager::GetCurrentChallengeState();
  EXPECT_FALSE(AreaChallengeManager::challengeIsInProgress()) << "for a player who gets no next one";
  Visit();
  EXPECT_FALSE(Play().IsShown("AreaChallengeButton"));

  Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});  // It would bring back the levels won.
  Reach(60);
  Check();
  EXPECT_TRUE(Play().IsShown("AreaChallengeButton"));
  // The late save carries the id of the paid round, so it must change neither the new id nor its
  // progress of 0.
  AreaChallengeManager::SaveChallengeProgress(ofALongLevel);
  EXPECT_NE(Record().activeAreaChallengeId, ofALongLevel.challengeId);
  EXPECT_EQ(Record().areaChallengeProgress, 0);
}

TEST_F(ChallengeManagersTest, AnIdOfTheOlderFormGoesOnInThePresentRound) {
  Prepare(R"({"aaCId": "AreaChallenge_Jungle_Week12"})");
  StartToPlay();
  EXPECT_THAT(Record().activeAreaChallengeId, StartsWith("AreaChallenge_Jungle_2027-05-04T21:15"));
  EXPECT_FALSE(AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete());
}

TEST_F(ChallengeManagersTest, WithoutBoardsTheServedTableEndsTheSavedChallengeAndSurvivesADamagedOne) {
  Configure("VEZ", false);
  // Dates with slashes are local and those with dashes are UTC. At 12:00 UTC the entry Utc, ending
  // at 10:00, is over by two hours; Local ends at 10:00 in Los Angeles, 17:00 UTC, and runs on.
  Device().SetZone("America/Los_Angeles");
  Serve("Production/ChallengeList.json", R"({"data": [
      {"ID": "Local", "startDateTime": "05/01/2027 10:00:00", "endDateTime": "05/03/2027 10:00:00", "missionType": 2,
       "superType": ["Zap", "Bounce"], "rewards": [{"from": 1, "to": 9, "amount": 2}, {"from": 1, "to": 1, "amount": 5}]},
      {"ID": "Utc", "startDateTime": "05-01-2027 10:00:00", "endDateTime": "05-03-2027 10:00:00"},
      {"ID": "TooNew", "startDateTime": "05-01-2027 10:00:00", "endDateTime": "05-03-2027 10:00:00", "MinVersion": "99.0"}]})");
  StartToPlay();
  Reach(AllLevels());
  Check();
  Play().WaitUntil("the table", [] { return !Record().brunkosChallengeLog.empty(); });
  EXPECT_THAT(Record().brunkosChallengeLog, testing::AllOf(StartsWith("True;"), testing::EndsWith(";Utc")));
  EXPECT_EQ(Record().activeChallengeId, "");
  // Local comes last because its id stays in the record, and the ranks and the state below are
  // read from its entry.
  for (const auto& [id, isDue] : {std::pair{"Utc", true}, {"TooNew", false}, {"Local", false}}) {
    Record().activeChallengeId = id;
    EXPECT_EQ(ChallengeManager::ShouldRewardPlayerIfChallengeComplete(), isDue) << id;
  }
  // Rank 1 fits both rows and gets 5, neither the first row's 2 nor their sum; 10 is past the last
  // row and gets nothing.
  for (const auto& [rank, crowns] : {std::pair{1, 5}, {9, 2}, {10, 0}})
    EXPECT_EQ(ChallengeManager::GetNumberOfCrownsBasedOnRank(rank), crowns) << rank;
  ActiveChallengeData state = ChallengeManager::GetCurrentChallengeState().value();
  state.WinLevel("Bounce");
  state.WinLevel("North");
  state.SuperActivated("Bounce");
  EXPECT_EQ(state.progress, 1);

  Quit();
  // The table breaks off in the middle; the game has to start all the same and name the file in
  // its log.
  Serve("Production/ChallengeList.json", R"({"data": [{"ID": )");
  AllowErrors("ChallengeList.json");
  StartToPlay();
  Play().Wait(2);
  EXPECT_THAT(Log(), testing::HasSubstr("ChallengeList.json: "));
}

}  // namespace
}  // namespace game
