/*
 * Plays a device's game as one player, then has the games platform name an account, and checks
 * that team, friends, mail, lives and points end up with the account's player. BeginAsSomebodyElse
 * sets up one of three ways to find the account, GiveBelongings fills the server's tables, and
 * BelongingsOf reads them back as text to compare before and after. Each test notes the player's
 * id before the change, since AwaitAccount needs it to tell when somebody else is signed in.
 */
#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/server/Database.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/LifeRequests.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/SocialScreensTest.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudMailbox.h"

namespace game {
namespace {

using engine::Json;
using online::PlayerCall;
using testing::ElementsAreArray;

// Who has played as somebody else until their account was found has a team and friends by then.
class FormerPlayerTest : public SocialScreensTest {
 protected:
  // With NewAccount the account takes over the player who is already there, so the id stays. The
  // other two have a player from an old phone, so the id changes, in the last case while the game
  // may still be running.
  enum class Found { NewAccount, KnownAccount, KnownAccountAfterStandingIn };
  static constexpr Found kWays[] = {Found::NewAccount, Found::KnownAccount,
                                    Found::KnownAccountAfterStandingIn};

  FormerPlayerTest() { AllowErrors(""); }

  void As(const std::string& who, const std::function<void(PlayerCall&)>& work) {
    Crowd(Servers()).As(who, work);
  }
  void Ask(const std::string& who, auto function, const std::string& friendId) {
    As(who, [&](PlayerCall& call) { function(call, Json::MakeObject({{"friendID", friendId}})); });
  }

  // Until somebody is signed in who isn't the account's player yet.
  void BeginAsSomebodyElse(Found way, const std::string& account, const std::function<void()>& start) {
    // One game on another device makes the account known to the server, with a player of its own,
    // before the new phone is used.
    if (way != Found::NewAccount) {
      UseDevice(account + "'s old phone").settings["GAMES_PLATFORM_PLAYER"] = account;
      StartToPlay();
      Play().Wait(1);
      Quit();
    }
    UseDevice(account + "'s phone");
    // The refusal has to be in place before the start, or the account would be found at once and
    // nobody would stand in for it.
    if (way == Found::KnownAccountAfterStandingIn) {
      Device().settings["GAMES_PLATFORM_PLAYER"] = account;
      Spoil(Fault::Refuse, {.call = "SignInWithCredential"});
    }
    start();
    Play().WaitUntil(
        "somebody", [] { return !PfUserDataClass::PlayerId().empty(); }, 60);
    Play().Wait(1);
  }

  void AwaitAccount(const std::string& before, bool isNew) {
    Mend();
    Play().WaitUntil(
        "the account's player",
        [&] {
          const std::string player = PfUserDataClass::PlayerId();
          return isNew ? !player.empty() : !player.empty() && player != before;
        },
        60);
    Play().Wait(2);
  }

  // A place in a team, friends, and all that can wait for an answer.
  void GiveBelongings(const std::string& player) {
    Crowd crowd(Servers());
    const Crowd::Team team = AddTeam({.name = "Foxes " + player});
    crowd.Join(team.id, player, 1);
    crowd.AskForLives(player);
    const std::string mate = team.members[2].id;
    As(mate, [&](PlayerCall& call) {
      online::teams::lives::Give(call, *online::teams::MemberOf(call, mate), player);
      call.db.Run("UPDATE team_members SET points = 70 WHERE player = ?", player);
    });
    const std::string ada = crowd.AddPlayer({"Ada of " + player}).id,
                      bo = crowd.AddPlayer({"Bo of " + player}).id,
                      cy = crowd.AddPlayer({"Cy of " + player}).id;
    // Ada is asked for and accepted, Bo's request waits for the player, and the player's waits for
    // Cy: a friendship and an open request in each direction. Ada's life is the mail received, the
    // player's the one sent.
    Ask(ada, online::friends::SendRequest, player);
    Ask(player, online::friends::Accept, ada);
    Ask(ada, online::mail::SendLife, player);
    Ask(player, online::mail::SendLife, ada);
    Ask(bo, online::friends::SendRequest, player);
    Ask(player, online::friends::SendRequest, cy);
  }

  // Team mates have sent them, and the server has handed them out. The player has two.
  void LoseTwoLivesOnTheirWay() {
    using namespace online::statistics;
    const std::string player = PfUserDataClass::PlayerId();
    const auto waiting = [&] {
      int lives = 0;
      As(player, [&](PlayerCall& call) { lives = Get(call, player, kHeartsToAdd); });
      return lives;
    };
    // Two lives wait on the server and the player is left with two, so the right total later is 2
    // + 2 = 4. A 2 would mean that they were lost, more than 4 that they came twice.
    As(player, [&](PlayerCall& call) { Add(call, player, kHeartsToAdd, 2); });
    while (HeartService::Any().HeartsRemaining() > 2) HeartService::Any().RemoveHeart();
    VuvavedSaveService::Instance()->Save(false);
    // The server does its part but the answer is lost: its count falls to 0 while the game has no
    // word of it. The fault stays for the caller to lift.
    Spoil(Fault::Cut, {.call = "UpdateStatisticListByPlayerID"});
    Play().WaitUntil(
        "the server has handed them out", [&] { return waiting() == 0; }, 15);
  }

  void ConnectSocialAccount() {
    Tap("RankingTab");
    Tap("FriendsRanking");
    Tap("ConnectOffer/Buttons/Connect");
    Tap("Robin");
    Play().Wait(3);
  }

  // What the server has of all that, by the names of the others.
  std::vector<std::string> BelongingsOf(const std::string& player) {
    // Entries carry names and numbers but no ids of the others' rows, so the list of one player
    // can be compared with that of another.
    std::vector<std::string> all;
    As(player, [&](PlayerCall& call) {
      const auto add = [&](const std::string& what, const std::vector<online::Row>& rows) {
        for (const online::Row& row : rows)
          all.push_back(what + " " + row.Text(0) + " " + std::to_string(row.Int(1)));
      };
      // Role and points share one number: a role of 1 with 70 points reads 1070.
      add("team",
          call.db.All("SELECT t.name, 1000 * role + points FROM team_members JOIN teams t ON t.id = team "
                      "WHERE player = ?",
                      player));
      // A count gives a row even when it is 0, so a lost request shows as a changed number and not
      // as a missing entry.
      add("request", call.db.All("SELECT 'for lives', count(*) FROM life_gifts WHERE asker = ?", player));
      // Sorted, because the lists are compared in order and rows may come back differently once
      // they belong to another player.
      add("friend", call.db.All("SELECT display_name || tag, 0 FROM friends JOIN players p ON p.id = other "
                                "WHERE player = ? ORDER BY 1",
                                player));
      add("asked", call.db.All("SELECT display_name || tag, 0 FROM friends JOIN players p ON p.id = player "
                               "WHERE other = ? ORDER BY 1",
                               player));
      add("mail",
          call.db.All("SELECT display_name, is_taken FROM friend_lives JOIN players p ON p.id = sender "
                      "WHERE player = ?",
                      player));
      add("sent",
          call.db.All("SELECT display_name, is_taken FROM friend_lives JOIN players p ON p.id = player "
                      "WHERE sender = ?",
                      player));
      all.push_back("lives " +
                    std::to_string(online::statistics::Get(call, player, online::statistics::kHeartsToAdd)));
      all.push_back("role " +
                    std::to_string(online::statistics::Get(call, player, online::statistics::kClanRole)));
    });
    return all;
  }
};

TEST_F(FormerPlayerTest, TheAccountsPlayerHasAllThatTheFormerOneHadHoweverOftenTheGameIsKilled) {
  for (const Found way : kWays) {
    bool wasKilled = true;
    // Each round kills the game one save later, until a round gets through without a kill. So the
    // change of player is interrupted at each of its saves in turn.
    for (int save = 1; wasKilled; ++save) {
      // Each round has its own account, such as pia1-3 for KnownAccount and the third save, so
      // that nothing left on the server by an earlier round counts here.
      const std::string account = "pia" + std::to_string(static_cast<int>(way)) + "-" + std::to_string(save);
      SCOPED_TRACE(account);
      BeginAsSomebodyElse(way, account, [this] { StartToPlay(); });
      const std::string before = PfUserDataClass::PlayerId();
      GiveBelongings(before);
      const std::vector<std::string> belongings = BelongingsOf(before);
      // One entry each for team, request, mail, sent life, lives and role, and two each for
      // friends (Ada, Cy) and those who asked (Ada, Bo).
      EXPECT_EQ(belongings.size(), 10u);
      const bool isRunning = way == Found::KnownAccountAfterStandingIn;
      if (!isRunning) Quit();
      Device().settings["GAMES_PLATFORM_PLAYER"] = account;
      wasKilled = KillAtSave(save, [&] {
        if (!isRunning) StartToPlay();
        AwaitAccount(before, way == Found::NewAccount);
      });
      if (wasKilled) {
        StartToPlay();
        AwaitAccount(before, way == Found::NewAccount);
      }
      EXPECT_EQ(PfUserDataClass::PlayerId() == before, way == Found::NewAccount);
      EXPECT_THAT(BelongingsOf(PfUserDataClass::PlayerId()), ElementsAreArray(belongings));
      Quit();
    }
  }
}

TEST_F(FormerPlayerTest, LivesFromTheTeamWhoseAnswerWasLostComeToTheAccountsPlayerOnce) {
  for (const Found way : kWays) {
    const std::string account = "pia" + std::to_string(static_cast<int>(way));
    SCOPED_TRACE(account);
    BeginAsSomebodyElse(way, account, [this] { StartInVillage(45); });
    const std::string before = PfUserDataClass::PlayerId();
    LoseTwoLivesOnTheirWay();
    // The game ends before the fault is lifted, so the next start has to find out by itself what
    // became of the lives.
    Quit();
    Device().settings["GAMES_PLATFORM_PLAYER"] = account;
    Mend();
    // The second start shows that the lives aren't added again: 2 + 2 = 4 both times.
    for (int start = 0; start < 2; ++start) {
      StartToPlay();
      EnterGame();
      AwaitVillage();
      Play().Wait(15);
      EXPECT_EQ(PfUserDataClass::PlayerId() == before, way == Found::NewAccount);
      EXPECT_EQ(HeartService::Any().HeartsRemaining(), 4);
      Quit();
    }
  }
}

TEST_F(FormerPlayerTest, ALifeForATeamMateWhoseAnswerWasLostIsPaidOnceThoughItsSenderIsKnownByAnotherName) {
  for (const Found way : kWays) {
    const std::string account = "pia" + std::to_string(static_cast<int>(way));
    SCOPED_TRACE(account);
    BeginAsSomebodyElse(way, account, [this] { StartInVillage(45); });
    const std::string before = PfUserDataClass::PlayerId();
    const Crowd::Team team = AddTeam({.name = "Owls " + account});
    Crowd(Servers()).AskForLives(team.members[0].id);
    Crowd(Servers()).Join(team.id, before);
    Tap("TeamTab");
    Tap("TeamRequestsTab");
    Spoil(Fault::Cut, {.call = "UpdateTableData", .times = 1});
    Tap(Row(0, "Accept"));
    Dismiss("FbNoInternetPopup");
    Quit();
    Device().settings["GAMES_PLATFORM_PLAYER"] = account;
    StartToPlay();
    AwaitAccount(before, way == Found::NewAccount);
    EnterGame();
    AwaitVillage();
    // Counted once, before the first look, so a second payment during the second look would show
    // in the difference too.
    const int coins = WumpleInventory::CoinCount();
    for (int look = 0; look < 2; ++look) {
      Tap("TeamTab");
      Tap("TeamRequestsTab");
      EXPECT_FALSE(Play().IsShown(Row(0, "Accept")));
      EXPECT_THAT(WumpleInventory::CoinCount() - coins, testing::AllOf(testing::Ge(10), testing::Le(50)));
      Tap("ClosePane");
    }
    Quit();
  }
}

// The games platform signs somebody in who is the same player, as the social account tells later.
TEST_F(FormerPlayerTest, WhoConnectsTheirSocialAccountAgainHasTeamFriendsAndMailAgain) {
  StartInVillage(45);
  const std::string before = PfUserDataClass::PlayerId();
  GiveBelongings(before);
  const std::vector<std::string> belongings = BelongingsOf(before);
  ConnectSocialAccount();
  Quit();
  Device().settings["GAMES_PLATFORM_PLAYER"] = "pia";
  StartInVillage(45);
  // Nothing links the platform's player to the former one yet, so the former one's belongings must
  // stay untouched until the social account is connected.
  EXPECT_NE(PfUserDataClass::PlayerId(), before);
  EXPECT_EQ(BelongingsOf(before), belongings) << "it may be a friend who plays";
  ConnectSocialAccount();
  EXPECT_NE(PfUserDataClass::PlayerId(), before);
  EXPECT_THAT(BelongingsOf(PfUserDataClass::PlayerId()), ElementsAreArray(belongings));
}

TEST_F(FormerPlayerTest, LivesAndPointsStillOnTheirWayFollowIntoTheSocialAccountsGameAndMeetItsOwn) {
  StartInVillage(45);
  ConnectSocialAccount();
  LoseTwoLivesOnTheirWay();
  Quit();
  Mend();
  Device().settings["GAMES_PLATFORM_PLAYER"] = "pia";
  StartInVillage(45);
  LoseTwoLivesOnTheirWay();
  Mend();
  // Holds the statistics back while the two games are joined, so lives and points still on their
  // way have to outlast the change and the restart.
  Spoil(Fault::Refuse, {.call = "UpdateStatisticListByPlayerID"});
  PfUserDataClass::AddWeeklyPoints(7);
  ConnectSocialAccount();
  // A full count is 2 + 3 = 5, and 5 - 3 - 3 would fall below zero, so the joined game has 0. The
  // two lives on their way from each game then make 4.
  EXPECT_EQ(HeartService::Any().HeartsRemaining(), 0) << "three were lost in each game";
  Quit();
  Mend();
  for (int start = 0; start < 2; ++start) {
    StartToPlay();
    EnterGame();
    AwaitVillage();
    Play().Wait(15);
    EXPECT_EQ(HeartService::Any().HeartsRemaining(), 4);
    EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), 7);
    Quit();
  }
}

TEST_F(FormerPlayerTest, TeamFriendsAndMailAreShownWithoutARestart) {
  for (const Found way : kWays) {
    const std::string account = "pia" + std::to_string(static_cast<int>(way));
    SCOPED_TRACE(account);
    BeginAsSomebodyElse(way, account, [this] { StartInVillage(45); });
    const std::string before = PfUserDataClass::PlayerId();
    GiveBelongings(before);
    if (way != Found::KnownAccountAfterStandingIn) {
      Quit();
      Device().settings["GAMES_PLATFORM_PLAYER"] = account;
      StartToPlay();
      EnterGame();
      AwaitVillage();
    }
    AwaitAccount(before, way == Found::NewAccount);
    Picture(account + "-village");
    Tap("TeamTab");
    Picture(account + "-team");
    EXPECT_EQ(Play().TextOf("TeamName"), "Foxes " + before);
    EXPECT_TRUE(Play().IsShown("EditTeam"));
    EXPECT_EQ(PfUserDataClass::AcceptedFriendDictionary->value().size(), 1u);
    EXPECT_EQ(PfUserDataClass::RequestedFriendDictionary->value().size(), 1u);
    Tap("TeamTab");
    CollectionHudManager::Instance()->OpenMailboxPopup();
    Play().Wait(1);
    Picture(account + "-mail");
    EXPECT_TRUE(Play().IsShown("MailItem(Clone)/Answer"));
    Quit();
  }
}

TEST_F(FormerPlayerTest, ALifeThatWasTakenBeforeIsNotThereAgain) {
  BeginAsSomebodyElse(Found::KnownAccountAfterStandingIn, "pia", [this] { StartInVillage(45); });
  const std::string before = PfUserDataClass::PlayerId();
  GiveBelongings(before);
  HeartService::Any().RemoveHeart();
  CollectionHudManager::Instance()->OpenMailboxPopup();
  Play().Wait(1);
  // The life is taken but deleting its message is refused, so the message could turn up again for
  // the account's player.
  Spoil(Fault::Refuse, {.call = "DeleteInboxMessage"});
  Play().Tap("MailItem(Clone)/Answer");
  Play().Wait(1);
  Quit();

  StartToPlay();
  AwaitAccount(before, false);
  EnterGame();
  AwaitVillage();
  CollectionHudManager::Instance()->OpenMailboxPopup();
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown("MailItem(Clone)/Answer"));
}

}  // namespace
}  // namespace game
