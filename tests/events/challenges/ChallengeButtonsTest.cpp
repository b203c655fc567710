// The ways from the village and from a won level to the boards.

#include <algorithm>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "account/players/PfUserDataClass.h"
#include "engine/canvas/ImageView.h"
#include "engine/render/Camera.h"
#include "engine/resources/Asset.h"
#include "events/boards/LeaderboardController.h"
#include "online/backend/service/PlayerCall.h"
#include "online/server/boards/Board.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "social/challenges/ChallengeRow.h"
#include "social/challenges/WinLevelAreaChallengeController.h"
#include "support/Crowd.h"
#include "support/VillageFlowTest.h"
#include "village/events/AreaChallengeModeHUD.h"
#include "village/events/TeamBattleModeHUD.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

using engine::TimeSpan;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

constexpr int kLevelsWon = 19;  // The first zone opens with the next one.
const std::string kAdvice = "AreaChallengeAdvisePopup", kAreaBoard = "AreaChallengeLeaderboardPopup",
                  kBrunkosBoard = "BrunkosChallengeLeaderboardPopup", kTally = "MissionTallyPopup";

// Joins the steps of a player's round: into the village, to a board, through a level and back.
// Tests enter with StartInZone or WelcomeUntil, ask for a level by one of several ways, let Win
// play it, and read the places from the open popup with Rows.
class ChallengeButtonsTest : public VillageFlowTest {
 protected:
  ChallengeButtonsTest() { challengesRun = true; }

  static IPopupService& Popups() { return *NewPopupService::Instance(); }
  // A popup that is still moving in or out does not count as open, so a tap that follows this
  // check meets one at rest.
  bool IsOpen(const std::string& key) {
    return Play().IsShown(key + "(Clone)") && !Popups().IsTransitioning();
  }
  // Waits for the spinner to go as well, so the rows have either arrived or failed by the time a
  // test reads them.
  void AwaitPopup(const std::string& key) {
    Play().WaitUntil(
        key, [&] { return IsOpen(key) && !Play().IsShown("Spinner"); }, 90);
    Play().Wait(0.3);
  }
  // Takes a picture if the environment variable is set, whatever its value. Without it the tests
  // run the same checks.
  void Photograph(const std::string& name) {
    if (std::getenv("VALLEY_PICTURES")) Picture(name);
  }

  // The zone's picture is laid over the icon at run time, so it is the override that is compared
  // and not the sprite the icon was built with.
  bool ShowsZone(const std::string& zone) {
    return Play().Find("AreaChallengeButton/Icon").Get<engine::ImageView>()->OverrideSprite() ==
           engine::Load<engine::Sprite>("Village/Events/Zones/" + zone);
  }

  // Into the village, as often as it takes until its welcome shows that popup.
  void WelcomeUntil(const std::string& key) {
    EnterWithoutSales();
    // Each step starts the welcome again if it has come to rest, and closes whichever popup stands
    // in the way. The loop's condition is tested first, so the wanted popup is not closed by
    // mistake. After 100 steps of 0.4 the loop gives up, and AwaitPopup then reports which popup
    // was missing.
    for (int step = 0; step < 100 && !IsOpen(key); ++step) {
      if (Graph().CurrentState() == "Rest") Graph().Restart();
      if (Popups().ActivePopup() && !Popups().IsTransitioning()) Play().Back();
      Play().Wait(0.4);
    }
    AwaitPopup(key);
  }
  // Where nothing is news any more.
  void StartInZone() {
    StartInVillage(kLevelsWon);
    ComeHomeUntilQuiet();
  }

  // From the moment at which a level is asked for, to its tally.
  void Win() {
    // The caller must already have asked for a level, be it by a board's Play button, by
    // EnterLevel or through the HUD manager. At the end the tally is open and its rows are
    // settled.
    AwaitPopup("LevelInfoPopup");
    Play().Tap("Play");
    Play().WaitUntil(
        "the player's turn",
        [] {
          // There is no shooter until the level's scene is there, so null means "not yet". An
          // enabled input alone is not enough while the loading screen is up.
          const auto* shooter = engine::FindFirst<VuvavedBubbleShooter>();
          return shooter && shooter->InputEnabled() && !shooter::LoadingScreen::IsLoading();
        },
        40);
    Play().Wait(1);
    // The cheat must be set before the shot that follows. The tap is given as a point in the world
    // and converted, so it does not depend on the size of the screen.
    engine::FindFirst<VuvavedBubbleShooter>()->isWinCheatActivated = true;
    Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
    AwaitPopup(kTally);
  }

  // Writes the scores straight to the server's board for the village zone, in the version that
  // belongs to the player's current challenge. The record must therefore have an active challenge
  // already. At least one score is needed, because the first rival's call is used to write for the
  // whole group.
  void AddRivals(const std::vector<int>& scores) {
    online::Crowd crowd(Servers());
    const auto rivals = crowd.AddPlayers(static_cast<int>(scores.size()));
    const int version = std::stoi(LeaderboardController::VersionOf(Record().activeAreaChallengeId));
    crowd.As(rivals[0].id, [&](online::PlayerCall& call) {
      online::Board board(call.db, online::BoardKind::GameServices, "production/AreaChallenge_Village",
                          version);
      for (std::size_t i = 0; i < scores.size(); ++i) board.Set(rivals[i].id, scores[i], 0);
    });
  }
  // From the top of the screen, the player's own with a star.
  static Names Rows() {
    auto rows = Popups().ActivePopup()->GetGameObject().GetAllInChildren<ChallengeRow>();
    // The height on the screen decides, since the order of the children need not be the order the
    // player sees. Height grows upwards, so the negative value puts the topmost row first.
    std::ranges::sort(rows, {}, [](const ChallengeRow* row) { return -row->GetTransform().Position().y; });
    Names ranks;
    for (const ChallengeRow* row : rows)
      ranks.push_back(std::to_string(row->playerRank) + (row->IsActivePlayer() ? "*" : ""));
    return ranks;
  }
};

TEST_F(ChallengeButtonsTest, TheAdviceComesOnceAndTheWelcomeGoesOnHoweverItIsLeft) {
  for (const bool looksAtBoard : {false, true}) {
    SCOPED_TRACE(looksAtBoard);
    // Each pass has a device of its own, so the advice is news again the second time.
    UseDevice(looksAtBoard ? "tablet" : "phone");
    StartAsVeteran(kLevelsWon);
    EnterWithoutSales();
    AwaitPopup(kAdvice);
    EXPECT_THAT(Play().TextOf("Advice"), testing::StartsWith("Village Challenge: "));
    Photograph("advice");
    if (looksAtBoard) {
      Play().Tap("Answers/Leaderboard");
      AwaitPopup(kAreaBoard);
      // The board was reached from the advice, so the welcome is still waiting at this step and
      // has not gone on behind it.
      EXPECT_EQ(Graph().CurrentState(), "AreaChallenge");
    }
    // Closes the advice in the first pass and the board in the second. The welcome has to go on
    // from either.
    Play().Back();
    EXPECT_THAT(PlayThrough(), Not(Contains(kAdvice)));
    Play().Tap("AreaChallengeButton");
    AwaitPopup(kAreaBoard);
  }
}

TEST_F(ChallengeButtonsTest, TheWelcomeGoesOnIfSomebodyElseClosesTheNews) {
  for (const std::string& news : {kAdvice, kBrunkosBoard}) {
    SCOPED_TRACE(news);
    UseDevice(news);
    StartToPlay();
    // Which news comes depends on progress: the area's advice needs levels left to win, Brunko's
    // board needs them beaten.
    MakeVeteran(news == kAdvice ? kLevelsWon : MaxPlayableLevel::MaxLevelNumber());
    WelcomeUntil(news);
    // The popup is closed from outside and not by an answer of the player's. PlayThrough would not
    // get to the end if the welcome waited for such an answer.
    Popups().CloseAllPopups();
    PlayThrough();
    Play().Tap(news == kAdvice ? "AreaChallengeButton" : "BrunkosChallengeButton");
    AwaitPopup(news == kAdvice ? kAreaBoard : kBrunkosBoard);
  }
}

TEST_F(ChallengeButtonsTest, TheAreasButtonCountsDownAndThenLeadsToThePrize) {
  StartInZone();
  LeaderboardController::Instance()->AddScore("AreaChallenge_Village", 3);
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown("BrunkosChallengeButton"));
  EXPECT_TRUE(ShowsZone("Village"));
  // One day and nine hours are 33 hours, plus the minutes that the label leaves out. The jump of
  // 34 hours further down is therefore just enough to end the round.
  EXPECT_EQ(Play().TextOf("AreaChallengeButton/Tag/Label"), "1d 09h");
  EXPECT_TRUE(Play().IsShown("AreaChallengeButton/Icon/Pulse"));
  Photograph("village");

  Record().highestLevelCompletedIndex = 59;  // In the next zone, which is known.
  Record().locationsSeenInventory.push_back("winterLocation");
  Record().lastLevelCompleted = 60;
  Pass(TimeSpan::FromHours(34));
  TakeGift();
  Play().Wait(1);
  EXPECT_EQ(Play().TextOf("AreaChallengeButton/Tag/Label"), "Expired");
  EXPECT_FALSE(Play().IsShown("AreaChallengeButton/Icon/Pulse"));
  AwaitPopup("AreaChallengeEndPopup");
  // The player has moved on to the next zone, but the round that ended was played in the village,
  // so the prize still bears the old zone's name.
  EXPECT_EQ(Play().TextOf("Ribbon/Title"), "Village Challenge");
  // Other popups may come in between and the order is left open. What counts is that the reward
  // and the advice for the new round are both among them.
  EXPECT_THAT(PlayThrough(), testing::IsSupersetOf(Names{"RewardSequencePopup", kAdvice}));

  // The next round has begun.
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("AreaChallengeButton/Icon/Pulse"));
  EXPECT_TRUE(ShowsZone("Ice"));
  Play().Tap("AreaChallengeButton");
  AwaitPopup(kAreaBoard);
}

TEST_F(ChallengeButtonsTest, NobodyReadsExpiredWhileTheTimeIsUnknown) {
  AllowErrors("");
  StartInZone();
  EXPECT_TRUE(Play().IsShown("AreaChallengeButton"));
  Quit();
  Device().isOnline = false;
  StartToPlay();
  EnterWithoutSales();
  Play().Wait(5);
  // Without the server's time the button stays away altogether, which is better than a label that
  // wrongly says the round is over.
  EXPECT_FALSE(Play().IsShown("AreaChallengeButton"));
  Device().isOnline = true;
  Play().WaitUntil(
      "the challenge", [this] { return Play().IsShown("AreaChallengeButton"); }, 90);
  // The same time left as in the test above, so the failed start has not changed the round.
  EXPECT_EQ(Play().TextOf("AreaChallengeButton/Tag/Label"), "1d 09h");
}

TEST_F(ChallengeButtonsTest, ABoardThatEndsWhileItIsOpenLeadsToThePrize) {
  StartInZone();
  LeaderboardController::Instance()->AddScore("AreaChallenge_Village", 3);
  Play().Tap("AreaChallengeButton");
  AwaitPopup(kAreaBoard);
  // The board stays open during the jump. It has to notice the end by itself and offer Collect.
  Pass(TimeSpan::FromHours(34));
  Play().Wait(2);
  Photograph("ended board");
  Play().Tap("Answers/Collect");
  EXPECT_THAT(PlayThrough(), testing::IsSupersetOf({"AreaChallengeEndPopup", "RewardSequencePopup"}));
}

TEST_F(ChallengeButtonsTest, OnTheTallyThePlayerPassesWhoeverIsRightBehind) {
  StartInZone();
  AddRivals({9, 5, 0, 0});
  Play().Tap("AreaChallengeButton");
  AwaitPopup(kAreaBoard);
  Play().Tap("Answers/Play");
  Win();
  Play().Wait(1);
  Photograph("tally");
  // Scores of 9 and 5 stay ahead, which makes the player third. The win passes the rivals who have
  // 0, and the first of them is shown as fourth.
  EXPECT_THAT(Rows(), ElementsAre("3*", "4"));

  // Nobody behind the player has a place on the board.
  AddRivals(std::vector(196, 50));
  UseDevice("tablet");
  StartInZone();
  EnterLevel();
  Win();
  Photograph("tally alone");
  // Ahead are the 196 new rivals with 50 points, the two with 9 and 5, and the player of the first
  // device, who won earlier. That makes 199, so this player is 200th and the row behind is left
  // out.
  EXPECT_THAT(Rows(), ElementsAre("200*"));

  // An event map's level scores nothing.
  shooter::BaseGameInitializer::SetLevelConfiguration(shooter::BaseGameInitializer::isMiniMapLevel, true);
  // Runs the open tally's controller once more, now that the configuration says the level belongs
  // to an event map.
  engine::FindFirst<WinLevelAreaChallengeController>()->Init(true);
  EXPECT_FALSE(Play().IsShown("AreaRanks"));
}

TEST_F(ChallengeButtonsTest, PlayFirstTellsOfANewChallengeAndOnlyThenATallyShowsThePlaceInIt) {
  // The last pass must be the one without the button, because the check after the loop goes on
  // from its state.
  for (const bool isByButton : {true, false}) {
    SCOPED_TRACE(isByButton);
    UseDevice(isByButton ? "phone" : "tablet");
    levelsTeach = true;  // The fixed ones end before the second zone.
    StartAsVeteran(60);
    // The title had no reason to read the zone's board, which comes too late for this visit.
    EXPECT_THAT(Visit(), testing::IsEmpty());
    if (isByButton) {
      Play().Tap("PlayButton");
      AwaitPopup(kAdvice);
      AwaitVillage();  // Closes it.
      EnterLevel();
    } else {
      // Asks for the level directly, past the Play button and so past the advice.
      CollectionHudManager::Instance()->HandleGameplayRequested();
    }
    Win();
    EXPECT_EQ(Play().IsShown("AreaRanks"), isByButton);
    // Having seen the advice and being shown a place go together: with the button both happen,
    // without it neither does.
    EXPECT_EQ(AreaChallengeManager::IsFirstTimeOnAreaChallenge(), !isByButton);
  }
  // The advice was skipped, not lost. It comes on the way home, and it is the one popup that does.
  EXPECT_THAT(ComeHome(), ElementsAre(kAdvice));
}

TEST_F(ChallengeButtonsTest, ATallyWhoseRowsDoNotComeSaysSo) {
  StartInZone();
  AllowErrors("failed");
  // The fault is set after the village has been reached, so the welcome still had its scores and
  // the tally is what meets the refusal.
  Spoil(online::Fault::Refuse, {.service = "scores"});
  EnterLevel();
  Win();
  Photograph("tally failed");
  // The win itself is not affected: Win has reached the tally, and a note stands where the rows
  // would be.
  EXPECT_TRUE(Play().IsShown("AreaRanks/Note"));
  EXPECT_THAT(Rows(), testing::IsEmpty());
}

TEST_F(ChallengeButtonsTest, WhoHasBeatenEveryLevelPlaysForBrunkosBoardAndSeesItAfterAWin) {
  StartToPlay();
  MakeVeteran(MaxPlayableLevel::MaxLevelNumber());
  WelcomeUntil(kBrunkosBoard);
  PlayThrough();
  Photograph("Brunko's village");
  EXPECT_FALSE(Play().IsShown("AreaChallengeButton"));
  Play().Tap("BrunkosChallengeButton");
  AwaitPopup(kBrunkosBoard);
  Play().Tap("Answers/Play");
  Win();
  EXPECT_FALSE(Play().IsShown("AreaRanks"));
  Play().Back();
  // Leaving the tally leads on to the board without a tap on its button, and the player's first
  // win is already counted there.
  AwaitPopup(kBrunkosBoard);
  Photograph("victory");
  EXPECT_THAT(Rows(), ElementsAre("1*"));
  Play().Tap("Answers/Home");
  AwaitVillage();
  EXPECT_TRUE(Play().IsShown("BrunkosChallengeButton"));
}

TEST_F(ChallengeButtonsTest, AMemberOfATeamSwapsBetweenTheBattlesPopupsAndTheCallerHearsOfItOnce) {
  StartInZone();
  EXPECT_FALSE(Play().IsShown("TeamBattleButton"));
  online::Crowd crowd(Servers());
  crowd.Join(crowd.AddTeam({.name = "Foxes", .members = 3}).id, PfUserDataClass::PlayerId());
  // The server knows of the new member at once, but the village shows the button after the game
  // has asked for the team's data.
  PfUserDataClass::GetClanData("Foxes", [](ClanLookup) {});
  Play().Wait(1);
  Photograph("team village");

  int closings = 0;
  engine::FindFirst<TeamBattleModeHUD>()->CloseCallback = [&] { ++closings; };
  Play().Tap("TeamBattleButton");
  // Goes from the board to the info popup twice, first returning by its Leaderboard button and
  // then leaving by Back.
  for (int round = 0; round < 2; ++round) {
    AwaitPopup("TeamBattleLeaderboardPopup");
    // The caller has heard nothing while the first board is up and has been called once when the
    // board returns. The count is still 1 after the last popup has gone, so the second round adds
    // no further call.
    EXPECT_EQ(closings, round);
    Photograph("battle");
    Play().Tap("Head/Info");
    AwaitPopup("TeamBattleInfoPopup");
    round == 0 ? Play().Tap("Answers/Leaderboard") : Play().Back();
  }
  Play().WaitUntil("no popup is left", ArePopupsAtRest);
  EXPECT_EQ(closings, 1);

  // Forgetting the team on the player's side is enough to take the button away again.
  PfUserDataClass::ResetClanPlayerStatistics();
  Play().Wait(0.5);
  EXPECT_FALSE(Play().IsShown("TeamBattleButton"));
}

}  // namespace
}  // namespace game
