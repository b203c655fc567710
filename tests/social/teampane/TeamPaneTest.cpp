/*
 * Plays a member's life with a team through the pane: searching, applying, joining, asking for
 * lives and sending them, deciding on applicants and leaving. The screen is worked by taps, while
 * Crowd acts on the server behind the game's back, as other players or as the player himself.
 * Tests can thereby set the server against what the pane still shows and check that a tap ends in
 * what the server holds. UseDevice changes to another phone, and coming back to an earlier name
 * goes on with its player. Coins and lives are compared before and after, as a gift may be paid
 * only once.
 */
#include <set>

#include "account/backend/PfProfile.h"
#include "account/players/SentRequests.h"
#include "account/statistics/PfProgressions.h"
#include "engine/canvas/RecyclingList.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "foundation/texts/Localization.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/LifeRequests.h"
#include "online/server/teams/Opportunities.h"
#include "online/server/teams/Teams.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/teampane/SearchView.h"
#include "support/CutOffTexts.h"
#include "support/SocialScreensTest.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

class TeamPaneTest : public SocialScreensTest {
 protected:
  // Hides the base's Tap so that leaving also answers the question that follows. A test that wants
  // the question itself calls SocialScreensTest::Tap.
  void Tap(const std::string& name) {
    SocialScreensTest::Tap(name);
    if (name == "LeaveTeam") Answer("Leave");
  }
  // Whether to leave the team.
  void Answer(const std::string& button) {
    Play().Wait(0.8);
    SocialScreensTest::Tap("LeaveTeamPopup(Clone)/Frame/Answers/" + button);
  }
  void OpenBoard() {
    Tap("TeamTab");
    Tap("TeamRequestsTab");
  }
  bool CanAsk() { return CanTap("AskForLives"); }
  static int Lives() { return HeartService::Any().HeartsRemaining(); }
  static void KeepLives(int lives) {
    while (Lives() > lives) HeartService::Any().RemoveHeart();
  }
  static int Coins() { return WumpleInventory::CoinCount(); }
  // What then waits on the server. A negative number is taken, as if by another device.
  int Gift(int lives) {
    using online::statistics::kHeartsToAdd;
    int waiting = 0;
    // Adding and reading share one call, so the result includes this gift. With 0 it only reads
    // what waits.
    Crowd(Servers()).As(PfUserDataClass::PlayerId(), [&](online::PlayerCall& call) {
      online::statistics::Add(call, call.playerId, kHeartsToAdd, lives);
      waiting = online::statistics::Get(call, call.playerId, kHeartsToAdd);
    });
    return waiting;
  }
  void AwaitLookForGifts() {
    // Requests recorded so far are thrown away, so the wait ends with a fresh look. It returns
    // when the profile has been asked for, which lets a test change the server while the look is
    // under way.
    TakeRequests();
    Play().WaitUntil(
        "the profile is asked for",
        [&] {
          return std::ranges::any_of(
              TakeRequests(), [](const std::string& url) { return url.find("GetProfile") != url.npos; });
        },
        11);
  }
};

TEST_F(TeamPaneTest, ANewcomerSearchesAppliesJoinsAndLeaves) {
  // None of these can be joined at once: the first takes applications, the second has 20 of 20
  // members and the third asks for one level more than the player has. An empty search therefore
  // finds no row until Foxes is added.
  const Crowd::Team closed = AddTeam({.name = "Owls", .isOpen = false});
  AddTeam({.name = "Full House", .members = 20});
  AddTeam({.name = "Experts", .minimumLevel = kLevel + 1});
  StartInVillage(kLevel);
  Picture("village");
  Tap("TeamTab");
  EXPECT_TRUE(Play().IsShown("NewcomerTabs"));
  Picture("search-first");
  const std::string howToSearch = Play().TextOf("Rows/NoTeams/Words");
  Search("");
  Picture("no-room");
  const std::string noRoom = Play().TextOf("Rows/NoTeams/Words");
  EXPECT_NE(noRoom, howToSearch);
  AddTeam({.name = "Foxes", .members = 12});
  Search("");
  Picture("search");
  EXPECT_EQ(Play().TextOf(Row(0, "Name")), "Foxes");
  EXPECT_FALSE(Play().IsShown(Row(1))) << "can't be joined at once";

  Search("Owls");
  Tap(Row(0));
  Tap("Frame/Join");
  const auto sent =
      VuvavedSaveService::Instance()->LoadFromCache<std::vector<ClanRequestFileData>>("ClanRequests");
  ASSERT_TRUE(sent && sent->size() == 1);
  EXPECT_EQ(sent->front().ClanId, closed.id);
  EXPECT_FALSE(PfUserDataClass::HasClan());

  Search("Nobody");
  EXPECT_FALSE(Play().IsShown(Row(0)));
  EXPECT_TRUE(Play().IsShown("Rows/NoTeams"));
  EXPECT_NE(Play().TextOf("Rows/NoTeams/Words"), noRoom);
  Picture("none-found");

  Search("foxes ");
  Tap("ClearSearch");
  Picture("found");
  Tap(Row(0));
  Spoil(Fault::Refuse);
  Tap("Frame/Join");
  Mend();
  Picture("join-error");
  Dismiss("JoinErrorPopup");
  Tap(Row(0));
  Tap("Frame/Join");
  EXPECT_EQ(Play().TextOf("TeamName"), "Foxes");
  EXPECT_EQ(Play().TextOf("Members/Value"), "13/20");
  EXPECT_FALSE(Play().IsShown("EditTeam") || Play().IsShown("NewcomerTabs"));

  SocialScreensTest::Tap("LeaveTeam");
  Answer("Stay");
  EXPECT_EQ(Play().TextOf("TeamName"), "Foxes");
  Tap("LeaveTeam");
  EXPECT_TRUE(Play().IsShown("NewcomerTabs") && Play().IsShown("SearchTeams"));
  EXPECT_FALSE(PfUserDataClass::HasClan());
}

TEST_F(TeamPaneTest, TheHomeSortsMembersAddsUpTheirLevelsAndIsPulledToRefresh) {
  const Crowd::Team team = AddTeam({.name = "Foxes", .members = 9});
  StartIn(team, 1);
  Tap("TeamTab");
  Picture("home");
  EXPECT_EQ(PfUserDataClass::GetPlayerRole(), ClanRole::Admin);
  EXPECT_TRUE(Play().IsShown("EditTeam"));
  // A copy, as the list is read anew below while the total still needs these ten: nine members and
  // the player.
  const std::vector<ClanMember> members = **PfUserDataClass::ClanMembers;
  ASSERT_EQ(members.size(), 10u);
  EXPECT_TRUE(std::ranges::is_sorted(members, std::greater(), &ClanMember::playerScore));
  EXPECT_EQ(std::ranges::find(members, PfUserDataClass::PlayerId(), &ClanMember::playerId)->playerScore,
            PfUserDataClass::GetPlayerLevel());
  PfModule::Get<PfProfile>().UpdateUserName("Mina");
  Tap("TeamRequestsTab");
  Tap("TeamHomeTab");
  EXPECT_EQ(std::ranges::count(**PfUserDataClass::ClanMembers, "Mina", &ClanMember::displayName), 1);
  int total = 0;
  for (const ClanMember& member : members) total += member.playerLevel;
  EXPECT_EQ(Play().TextOf("Levels/Value"), Localization::ConvertInt(total));

  Crowd crowd(Servers());
  crowd.Join(team.id, crowd.AddPlayer({.name = "<b>Tag</b>", .level = 9000}).id);
  // Drags in ten steps with a frame after each, so the list sees a movement and not a jump: 40
  // pixels go in steps of 4, 200 in steps of 20. The hint shows for both, but only the longer pull
  // reads the list again.
  const auto pull = [&](float pixels) {
    Play().Press({270, 450});
    for (int step = 1; step <= 10; ++step) {
      Play().Move({270, 450 - pixels * static_cast<float>(step) / 10});
      Play().Frames();
    }
    EXPECT_TRUE(Play().IsShown("PullHint"));
    Picture("pull");
    Play().Release();
    Settle();
  };
  pull(40);
  EXPECT_EQ(Play().TextOf("Members/Value"), "10/20");
  pull(200);
  EXPECT_EQ(Play().TextOf("Members/Value"), "11/20");
  // Level 9000 puts the new member on top, and his name appears with its tags as plain text.
  EXPECT_EQ(Play().TextOf(Row(0, "Name")), "<b>Tag</b>");

  std::optional<int> stored;
  PfModule::Get<PfProgressions>().GetStatistics(
      {team.id, "group"}, [&](const auto& read) { stored = read.ScoreOf("GroupLevel"); });
  Play().WaitUntil("the total is read", [&] { return stored.has_value(); });
  EXPECT_EQ(stored, total + 9000);

  // A team that was seen in a ranking is shown to a member too, who finds the way home.
  AddTeam({.name = "Owls"});
  CollectionPanesController::Instance()->ShowTeamsPane();
  SearchView::Instance()->SearchClanById("Owls");
  Settle();
  EXPECT_TRUE(Play().IsShown("SearchTeams") && Play().IsShown(Row(0)));
  Tap("TeamHomeTab");
  EXPECT_EQ(Play().TextOf("TeamName"), "Foxes");
}

TEST_F(TeamPaneTest, AnHonestMembersLevelsCountHoweverHisRecordJumps) {
  const Crowd::Team team = AddTeam({.name = "Foxes", .members = 3});
  StartIn(team, 0);
  const auto levelOfTeam = [&] {
    int level = 0;
    Crowd(Servers()).As(PfUserDataClass::PlayerId(), [&](online::PlayerCall& call) {
      level = online::statistics::GetOfTeam(call, team.id, online::statistics::kGroupLevel);
    });
    return level;
  };
  Tap("TeamTab");
  // What the other members contribute stays fixed, so the team's level has to be this plus
  // whatever level the player's record holds.
  const int others = levelOfTeam() - PfUserDataClass::GetPlayerLevel();
  for (const auto& [what, level] : {std::pair{"a month without a network", kLevel + 200},
                                    {"an old save", 3},
                                    {"the copy in the cloud", kLevel + 200}}) {
    SCOPED_TRACE(what);
    Pass(engine::TimeSpan::FromDays(30));
    // The index counts from zero: level 3 means that the highest completed index is 2.
    VuvavedSaveService::Record()->highestLevelCompletedIndex = level - 1;
    VuvavedSaveService::Record()->lastLevelCompleted = level;
    PfUserDataClass::SaveUserStatistics();
    Play().Wait(1);
    Tap("TeamRequestsTab");
    Tap("TeamHomeTab");
    Play().Wait(1);
    EXPECT_EQ(levelOfTeam(), others + level);
    Crowd(Servers()).As(PfUserDataClass::PlayerId(), [&](online::PlayerCall& call) {
      EXPECT_EQ(online::statistics::Get(call, call.playerId, online::statistics::kPlayerLevel), level);
    });
  }
}

TEST_F(TeamPaneTest, OnlyOfficersDecideOnApplicants) {
  const Crowd::Team team = AddTeam({.name = "Owls", .isOpen = false});
  Crowd crowd(Servers());
  for (const char* name : {"Anni", "Bero"}) crowd.Apply(team.id, crowd.AddPlayer({.name = name}).id);
  crowd.AskForLives(team.members[2].id);
  StartIn(team);
  OpenBoard();
  // The two applicants take rows 0 and 1, so the request for lives is in row 2.
  EXPECT_TRUE(Play().IsShown(Row(2, "Lives")));
  EXPECT_FALSE(Play().IsShown(Row(0, "Accept")) || Play().IsShown(Row(0, "Decline")));

  UseDevice("officer");
  StartIn(team, 1);
  OpenBoard();
  Picture("board");
  Tap(Row(0, "Accept"));
  // Row 0 again, because the accepted applicant's row has gone and the other has moved up.
  Tap(Row(0, "Decline"));
  EXPECT_TRUE(Play().IsShown(Row(0, "Lives")));
  EXPECT_FALSE(Play().IsShown(Row(1)));
  Tap("TeamHomeTab");
  EXPECT_EQ(Play().TextOf("Members/Value"), "6/20");
}

TEST_F(TeamPaneTest, MatesSendLivesOncePerRequestAndThePollBringsThem) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  // Answers the request in row 0 as a mate: the reward lies between 10 and 50 coins, the count
  // goes up to the given text and the button goes, so the same mate can't send twice.
  const auto help = [&](const std::string& count) {
    OpenBoard();
    const int before = Coins();
    Tap(Row(0, "Accept"));
    EXPECT_THAT(Coins() - before, testing::AllOf(testing::Ge(10), testing::Le(50)));
    EXPECT_EQ(Play().TextOf(Row(0, "Lives")), count);
    EXPECT_FALSE(Play().IsShown(Row(0, "Accept")));
  };
  StartIn(team);
  OpenBoard();
  EXPECT_EQ(Play().TextOf("AskState"), Localization::GetText("Full_text"));
  EXPECT_FALSE(CanAsk());
  KeepLives(3);
  Play().Frames();
  Tap("AskForLives");
  Play().Wait(1);  // The server's clock tells whole seconds.
  EXPECT_THAT(Play().TextOf("AskState"), testing::StartsWith("23:59:"));
  EXPECT_FALSE(CanAsk() || Play().IsShown(Row(0, "Accept")));
  Picture("asked");

  UseDevice("first mate");
  StartIn(team);
  help("1/3");
  Picture("helped");
  UseDevice("second mate");
  StartIn(team);
  help("2/3");

  // Lives are added only when the back-end has taken them off, and then once.
  UseDevice("phone");
  // Only the call that takes lives off the server fails, so the two gifts that wait there may not
  // be granted yet: lives stay at 2. After Mend a later poll brings them to 4.
  Spoil(Fault::Refuse, {.call = "UpdateStatisticListByPlayerID"});
  StartInVillage(kLevel);
  KeepLives(2);
  Play().Wait(11);
  EXPECT_EQ(Lives(), 2);
  Mend();
  Play().Wait(21);
  EXPECT_EQ(Lives(), 4);

  OpenBoard();
  EXPECT_FALSE(CanAsk());
  // A day ends the request. Lives may have grown back meanwhile, so they are cut to 4 to leave
  // room for asking.
  Pass(engine::TimeSpan::FromHours(24));
  KeepLives(4);
  Play().Frames(2);
  EXPECT_EQ(Play().TextOf("AskState"), Localization::GetText("Available_text"));
  Tap("AskForLives");
  UseDevice("first mate");
  StartInVillage(kLevel);
  help("1/3");
}

TEST_F(TeamPaneTest, ADeviceClockThatJumpsNeitherEndsARequestNorLetsAMateBePaidAgain) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  Crowd(Servers()).AskForLives(team.members[0].id);
  StartIn(team);
  KeepLives(3);
  OpenBoard();
  Tap(Row(0, "Accept"));
  Tap("AskForLives");

  // 25 hours ahead would outlast the 24 of the request if the device's clock decided; 0 then sets
  // it back. Each time the pane is opened anew, yet almost 24 hours must remain and the mate's
  // request must still count as answered.
  for (const int hours : {25, 0}) {
    SCOPED_TRACE(hours);
    Device().clockAhead = engine::TimeSpan::FromHours(hours);
    Tap("ClosePane");
    OpenBoard();
    KeepLives(3);
    Play().Frames(2);
    EXPECT_THAT(Play().TextOf("AskState"), testing::StartsWith("23:59:"));
    EXPECT_FALSE(CanAsk());
    EXPECT_TRUE(Play().IsShown(Row(0, "Lives")) && Play().IsShown(Row(1, "Lives")));
    EXPECT_FALSE(Play().IsShown(Row(0, "Accept")));
  }
}

TEST_F(TeamPaneTest, ThePollKeepsALifeSentMeanwhileAndGrantsTheOthersAfterTheVillageIsGone) {
  StartInVillage(kLevel);
  Gift(2);
  Play().Wait(11);
  EXPECT_EQ(Gift(0), 2) << "taken from a player whose lives are full";
  // One life fits below the full 5, so one of the two gifts is granted; Gift(1) then finds the
  // other and returns 2.
  KeepLives(4);
  Play().Wait(11);
  EXPECT_EQ(Lives(), 5);
  EXPECT_EQ(Gift(1), 2) << "one more than fits was taken";

  KeepLives(1);
  AwaitLookForGifts();
  // Two are waiting when the look starts and this makes three. The look may take off just the two
  // it grants: lives go from 1 to 3 and one gift is left.
  Gift(1);
  // Makes sure that the grant is still to come when the village is left.
  ASSERT_EQ(Lives(), 1);
  Play().Open("Gallery");
  Play().Wait(21);
  EXPECT_EQ(Lives(), 3);
  EXPECT_EQ(Gift(0), 1);
}

TEST_F(TeamPaneTest, LivesThatAnotherDeviceTakesFirstAreItsOwn) {
  StartInVillage(kLevel);
  Gift(2);
  KeepLives(1);
  AwaitLookForGifts();
  // The two gifts are gone by the time the game tries to take them off, so it must not grant them.
  Gift(-2);
  Play().Wait(5);
  EXPECT_EQ(Lives(), 1);
}

TEST_F(TeamPaneTest, ALifeWhoseAnswerWasLostIsSentAgainAndPaidOnce) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  Crowd(Servers()).AskForLives(team.members[0].id);
  StartIn(team);
  OpenBoard();
  const int coins = Coins();
  // The server takes the life but its answer is lost, once only, so the second tap gets through.
  // The server has to recognise the repeat: the count is 1/3 and not 2/3, and the coins come with
  // the answer that arrives.
  Spoil(Fault::Cut, {.call = "UpdateTableData", .times = 1});
  Tap(Row(0, "Accept"));
  Dismiss("FbNoInternetPopup");
  EXPECT_EQ(Coins(), coins);
  Tap(Row(0, "Accept"));
  EXPECT_FALSE(Play().IsShown(Row(0, "Accept")));
  EXPECT_EQ(Play().TextOf(Row(0, "Lives")), "1/3");
  EXPECT_THAT(Coins() - coins, testing::AllOf(testing::Ge(10), testing::Le(50)));
}

TEST_F(TeamPaneTest, AKillAtAnyMomentOfAGiftCostsTheMateNothingAndPaysOnceAtMost) {
  for (const int frames : {0, 1, 2, 4}) {
    SCOPED_TRACE(frames);
    UseDevice("killed after " + std::to_string(frames));
    const Crowd::Team team = AddTeam({});
    const std::string asker = team.members[0].id;
    Crowd(Servers()).AskForLives(asker);
    StartIn(team);
    OpenBoard();
    const int coins = Coins();
    Play().Tap(Row(0, "Accept"));
    for (int frame = 0; frame < frames; ++frame) Play().Frames();
    Kill();
    StartToPlay();
    EnterGame();
    AwaitVillage();
    // The first look sends the life again if the kill stopped it; the second finds whether that
    // led to a further payment. Coins have no lower bound, since the payment itself may be lost,
    // but the life has to count exactly once.
    for (int look = 0; look < 2; ++look) {
      OpenBoard();
      if (Play().IsShown(Row(0, "Accept"))) Tap(Row(0, "Accept"));
      EXPECT_EQ(Play().TextOf(Row(0, "Lives")), "1/3");
      EXPECT_LE(Coins() - coins, 50);
      Tap("ClosePane");
    }
  }
}

TEST_F(TeamPaneTest, WhoseApplicationIsOverMayAskTheTeamAgain) {
  const Crowd::Team team = AddTeam({.name = "Owls", .isOpen = false});
  const auto openCard = [&] {
    Tap("TeamTab");
    Search("Owls");
    Tap(Row(0));
  };
  // After applying, the same card is opened again to see that Join can't be tapped while the
  // application is open.
  const auto apply = [&] {
    openCard();
    EXPECT_TRUE(CanTap("Frame/Join"));
    Tap("Frame/Join");
    Tap(Row(0));
    EXPECT_FALSE(CanTap("Frame/Join"));
    Play().Back();
  };
  StartInVillage(kLevel);
  apply();

  UseDevice("officer");
  StartIn(team, 1);
  OpenBoard();
  Tap(Row(0, "Decline"));

  UseDevice("phone");
  StartInVillage(kLevel);
  apply();
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  StartInVillage(kLevel);
  openCard();
  EXPECT_TRUE(CanTap("Frame/Join")) << "the server has dropped it";
}

TEST_F(TeamPaneTest, ANewTeamCanBeAskedForLivesAtOnce) {
  AddTeam({.name = "Owls"});
  StartIn(AddTeam({.name = "Foxes"}));
  KeepLives(3);
  OpenBoard();
  Tap("AskForLives");
  EXPECT_FALSE(CanAsk());
  Tap("TeamHomeTab");
  Tap("LeaveTeam");
  Search("Owls");
  Tap(Row(0));
  Tap("Frame/Join");
  Tap("TeamRequestsTab");
  // The request made in Foxes must not block one in Owls, although its 24 hours have hardly begun.
  EXPECT_TRUE(CanAsk());
}

TEST_F(TeamPaneTest, TheRowGoesWhenWhoAskedHasGone) {
  const Crowd::Team team = AddTeam({.name = "Foxes", .isOpen = false});
  Crowd crowd(Servers());
  const std::string applicant = crowd.AddPlayer({}).id, mate = team.members[2].id;
  crowd.Apply(team.id, applicant);
  crowd.AskForLives(mate);
  StartIn(team, 1);
  OpenBoard();
  // Both rows lose their ground while the board is open: the mate leaves and the application is
  // closed. The tap on row 1 meets the request for lives, which comes after the applicant, and has
  // to clear both rows.
  crowd.As(mate, [&](online::PlayerCall& call) {
    online::teams::Leave(call, *online::teams::MemberOf(call, mate));
    online::teams::applications.Close(call, team.id, applicant);
  });
  const int coins = Coins();
  Tap(Row(1, "Accept"));
  EXPECT_EQ(Coins(), coins);
  EXPECT_FALSE(Play().IsShown(Row(0)));
}

TEST_F(TeamPaneTest, ALifeForARequestThatOthersHaveFilledIsNotPaid) {
  const Crowd::Team team = AddTeam({.name = "Foxes", .members = 5});
  Crowd crowd(Servers());
  const std::string asker = team.members[0].id;
  crowd.AskForLives(asker);
  StartIn(team);
  OpenBoard();
  // Three gifts fill the request while the board still shows it as open, so the tap below brings a
  // fourth. It earns nothing, but the row has to change to 3/3.
  for (int mate = 1; mate <= 3; ++mate)
    crowd.As(team.members[mate].id, [&](online::PlayerCall& call) {
      online::teams::lives::Give(call, *online::teams::MemberOf(call, call.playerId), asker);
    });
  const int coins = Coins();
  Tap(Row(0, "Accept"));
  EXPECT_EQ(Coins(), coins);
  EXPECT_EQ(Play().TextOf(Row(0, "Lives")), "3/3");
  EXPECT_FALSE(Play().IsShown(Row(0, "Accept")));
}

TEST_F(TeamPaneTest, ARequestIsAnsweredOnceAlsoWhenAnotherDeviceAsksAgainAndANewOneAnew) {
  const Crowd::Team foxes = AddTeam({.name = "Foxes"}), owls = AddTeam({.name = "Owls"});
  Crowd crowd(Servers());
  const std::string asker = crowd.AddPlayer({}).id;
  crowd.Join(foxes.id, asker);
  crowd.AskForLives(asker);
  StartIn(foxes);
  OpenBoard();
  Tap(Row(0, "Accept"));
  // Without this second both requests could carry the same time, and the test couldn't tell
  // whether the later one had replaced the first.
  Play().Wait(1);
  crowd.AskForLives(asker);
  Tap("TeamHomeTab");
  Tap("TeamRequestsTab");
  EXPECT_EQ(Play().TextOf(Row(0, "Lives")), "1/3") << "the first request stands";

  // Both go to another team, where the request is a new one.
  Tap("TeamHomeTab");
  Tap("LeaveTeam");
  Tap("ClosePane");
  crowd.As(asker, [&](online::PlayerCall& call) {
    online::teams::Leave(call, *online::teams::MemberOf(call, asker));
  });
  for (const std::string& id : {asker, PfUserDataClass::PlayerId()}) crowd.Join(owls.id, id);
  Play().Wait(1);
  crowd.AskForLives(asker);
  OpenBoard();
  EXPECT_TRUE(Play().IsShown(Row(0, "Accept")));
}

TEST_F(TeamPaneTest, WhoWasThrownOutMeanwhileIsShownTheSearch) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  StartIn(team);
  Tap("TeamTab");
  Tap("ClosePane");
  Crowd(Servers()).As(team.members[0].id, [&](online::PlayerCall& call) {
    online::teams::Leave(call, *online::teams::MemberOf(call, PfUserDataClass::PlayerId()));
  });
  Tap("TeamTab");
  EXPECT_TRUE(Play().IsShown("NewcomerTabs") && Play().IsShown("SearchTeams"));
  EXPECT_FALSE(PfUserDataClass::HasClan());
}

TEST_F(TeamPaneTest, WhoIsThrownOutWhileThePaneOpensIsShownTheSearch) {
  StartInVillage(kLevel);
  const std::string own = PfUserDataClass::PlayerId();
  Crowd crowd(Servers());
  // Moves the loss of the team through the opening frame by frame, so that it meets the requests
  // at different stages.
  for (int frame = 0; frame <= 8; ++frame) {
    SCOPED_TRACE(frame);
    crowd.Join(AddTeam({}).id, own);
    Play().Tap("TeamTab");
    Play().Frames(frame);
    crowd.As(own, [&](online::PlayerCall& call) {
      online::teams::Leave(call, *online::teams::MemberOf(call, own));
    });
    Settle();
    EXPECT_FALSE(Play().IsShown("FbNoInternetPopup(Clone)"));
    EXPECT_TRUE(Play().IsShown("NewcomerTabs") && Play().IsShown("SearchTeams"));
    if (Play().IsShown("FbNoInternetPopup(Clone)")) Dismiss("FbNoInternetPopup");
    Tap("ClosePane");
  }
}

TEST_F(TeamPaneTest, WhoseTeamChangedWhileThePaneWasOpenIsToldOfNoNetworkButShownWhatHolds) {
  const Crowd::Team owls = AddTeam({.name = "Owls"});
  StartInVillage(kLevel);
  KeepLives(3);
  const std::string own = PfUserDataClass::PlayerId();
  // Eight runs: each of four buttons is tapped once without a team and once in another one, while
  // the pane still shows the old team. No network popup may appear; the pane has to change to the
  // search or to Owls.
  for (const bool isInAnother : {false, true}) {
    for (const char* button : {"TeamRequestsTab", "AskForLives", "TeamHomeTab", "LeaveTeam"}) {
      SCOPED_TRACE(testing::Message() << button << isInAnother);
      Crowd crowd(Servers());
      crowd.Join(AddTeam({}).id, own);
      Tap("TeamTab");
      // AskForLives is on the requests tab, and TeamHomeTab is a change of tab only when tapped
      // from there.
      if (std::set<std::string>{"AskForLives", "TeamHomeTab"}.contains(button)) Tap("TeamRequestsTab");
      crowd.As(own, [&](online::PlayerCall& call) {
        online::teams::Leave(call, *online::teams::MemberOf(call, own));
      });
      if (isInAnother) crowd.Join(owls.id, own);
      Tap(button);
      EXPECT_FALSE(Play().IsShown("FbNoInternetPopup(Clone)"));
      Picture(std::string("thrown-out-") + button);
      if (isInAnother)
        EXPECT_EQ(Play().TextOf("TeamName"), "Owls");
      else
        EXPECT_TRUE(Play().IsShown("NewcomerTabs") && Play().IsShown("SearchTeams"));
      Tap("ClosePane");
      if (!isInAnother) continue;
      crowd.As(own, [&](online::PlayerCall& call) {
        online::teams::Leave(call, *online::teams::MemberOf(call, own));
      });
    }
  }
}

TEST_F(TeamPaneTest, WhoIsNoOfficerAnyMoreIsShownWhatHolds) {
  const Crowd::Team team = AddTeam({.name = "Foxes"}), owls = AddTeam({.name = "Owls"});
  StartInVillage(kLevel);
  const std::string own = PfUserDataClass::PlayerId();
  Crowd crowd(Servers());
  // At level 9000 this member sorts above the player, so row 0 is somebody he could promote and
  // not himself.
  crowd.Join(team.id, crowd.AddPlayer({.level = 9000}).id);
  // The name of the team that holds after the change: Foxes means he only lost his rank, empty
  // that he has no team, Owls that he has moved.
  for (const std::string teamNow : {"Foxes", "", "Owls"}) {
    SCOPED_TRACE(teamNow);
    crowd.As(own, [&](online::PlayerCall& call) {
      // The first turn starts without a team, as does the one after the empty name, so there may
      // be no member to remove.
      if (const auto member = online::teams::MemberOf(call, own)) online::teams::Leave(call, *member);
    });
    crowd.Join(team.id, own, 1);
    Tap("TeamTab");
    Tap(Row(0));
    crowd.As(own, [&](online::PlayerCall& call) {
      const online::teams::Member member = *online::teams::MemberOf(call, own);
      teamNow == "Foxes" ? online::teams::SetRole(call, member, online::teams::Role::Member)
                         : online::teams::Leave(call, member);
    });
    if (teamNow == "Owls") crowd.Join(owls.id, own);
    // The card was opened while he was an officer, so Promote is still on it although the server
    // no longer grants him the right.
    Tap("Frame/Promote");
    EXPECT_FALSE(Play().IsShown("FbNoInternetPopup(Clone)"));
    EXPECT_TRUE(Play().IsShown(teamNow.empty() ? "SearchTeams" : "LeaveTeam"));
    if (Play().IsShown("LeaveTeam")) EXPECT_EQ(Play().TextOf("TeamName"), teamNow);
    EXPECT_FALSE(Play().IsShown("EditTeam"));
    Tap("ClosePane");
  }
}

TEST_F(TeamPaneTest, ItsListsStayInPlaceWhenARowHasBeenSeenTo) {
  const Crowd::Team team = AddTeam({.name = "Foxes", .members = 12});
  for (const Crowd::Player& mate : team.members) Crowd(Servers()).AskForLives(mate.id);
  StartIn(team);
  Tap("TeamTab");
  const auto expectStays = [&](const std::string& part) {
    SCOPED_TRACE(part);
    auto* list = Play().Find(Row(0)).GetInParents<engine::RecyclingList>();
    // Starts the list at row 4, and the row that is tapped is the one below, so a list rebuilt
    // from the top would show 0 instead of 4.
    list->Reload(4);
    Play().Frames(2);
    Tap(Row(5, part));
    if (part.empty()) Play().Back();
    Settle();
    EXPECT_EQ(list->FirstVisible(), 4);
  };
  expectStays("");
  Tap("TeamRequestsTab");
  expectStays("Accept");
  // Whoever comes back, maybe as somebody of another team, begins at the top.
  for (const char* tab : {"TeamHomeTab", "TeamRequestsTab"}) {
    Tap(tab);
    EXPECT_EQ(Play().Find(Row(0)).GetInParents<engine::RecyclingList>()->FirstVisible(), 0) << tab;
  }
}

TEST_F(TeamPaneTest, WithoutTheServerEveryWaitEndsWithAWordAndNothingIsPaid) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  Crowd(Servers()).AskForLives(team.members[0].id);
  StartInVillage(kLevel);
  Tap("TeamTab");
  // Mend comes before Dismiss, so the fault covers the tap alone.
  const auto failing = [&](Fault fault, const std::string& button) {
    SCOPED_TRACE(button);
    Spoil(fault);
    Tap(button);
    Mend();
    Dismiss("FbNoInternetPopup");
  };
  failing(Fault::Garble, "SearchTeams");

  UseDevice("member");
  StartIn(team);
  failing(Fault::Stall, "TeamTab");
  EXPECT_FALSE(Play().IsShown("TeamPane")) << "it would offer another team";
  OpenBoard();
  const int coins = Coins();
  failing(Fault::Refuse, Row(0, "Accept"));
  EXPECT_EQ(Coins(), coins);
  EXPECT_TRUE(Play().IsShown(Row(0, "Accept")));
  KeepLives(1);
  Play().Frames();
  failing(Fault::Stall, "AskForLives");
  EXPECT_TRUE(CanAsk());
  failing(Fault::Stall, "TeamHomeTab");
  failing(Fault::Refuse, "LeaveTeam");
  failing(Fault::Stall, "TeamRequestsTab");
  Tap("ClosePane");
  // This time the team has been shown before, and its name must stand there although the opening
  // is refused.
  failing(Fault::Refuse, "TeamTab");
  EXPECT_EQ(Play().TextOf("TeamName"), "Foxes");
}

TEST_F(TeamPaneTest, AnswersThatComeAfterThePaneOrSceneIsLeftDoNoHarm) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  Crowd(Servers()).AskForLives(team.members[0].id);
  StartIn(team);
  Tap("RankingTab");
  auto& panes = *CollectionPanesController::Instance();
  // The tabs change twice without a wait, so the answer for the first comes when the second is
  // shown and must not replace it.
  panes.HandleTeamBattleTabClick();
  panes.HandleSocialTabClick();
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("PlayerRanking/Body"));

  OpenBoard();
  const int coins = Coins();
  // Clicks the button directly and leaves the scene without a wait, so the answer finds no pane;
  // the coins have to arrive all the same.
  Play().Find(Row(0, "Accept")).Get<engine::Button>()->Click();
  Play().Open("Gallery");
  Play().Wait(1);
  EXPECT_GT(Coins(), coins);
}

TEST_F(TeamPaneTest, ItsTextsFitInEveryLanguage) {
  Device().screen = {1080, 2340};
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  Crowd crowd(Servers());
  crowd.Apply(team.id, crowd.AddPlayer({}).id);
  crowd.AskForLives(team.members[0].id);
  StartIn(team, 1);
  OpenBoard();
  // Collects over all languages, so one run reports the finds of them all.
  std::set<std::string> cut;
  for (const std::string& language : Localization::GetActiveLanguages()) {
    Localization::SetLanguage(language);
    for (const char* tab : {"TeamHomeTab", "TeamRequestsTab"}) {
      Tap(tab);
      FindCutOffTexts(tab, cut);
      if (language == "German") Picture(std::string("german-") + tab);
    }
  }
  EXPECT_THAT(cut, testing::IsEmpty());
}

}  // namespace
}  // namespace game
