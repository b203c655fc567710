/*
 * Opens the cards of players and teams and checks which buttons they offer, what a tap changes,
 * and what stays after the server has refused. Cards are reached by tapping rows or straight
 * through PopupViewer, which lets a test choose the role or rank that the card is given. Refusals
 * are set with Spoil() and last until Mend() or for a number of times, and the message they bring
 * is dismissed before the test goes on.
 */
#include "account/statistics/PlayerLeaderboardEntry.h"
#include "online/backend/BoardCalls.h"
#include "online/backend/service/Friends.h"
#include "social/cards/PopupViewer.h"
#include "support/SocialScreensTest.h"

namespace game {
namespace {

class CardsTest : public SocialScreensTest {
 protected:
  static std::vector<ClanMember>& Members() { return **PfUserDataClass::ClanMembers; }
  void OpenMember(const std::string& id) {
    // Ranks begin at 1 and rows at 0. The row is looked up anew at each call, since a promotion or
    // removal can move the members.
    const auto member = std::ranges::find(Members(), id, &ClanMember::playerId);
    ASSERT_NE(member, Members().end());
    Play().ScrollTo(Row(member->playerRank - 1));
    Tap(Row(member->playerRank - 1));
  }
  // Joins the names in a fixed order, so one text tells both what is shown and what is missing:
  // "DemoteKick" also means no Promote.
  std::string OfficerButtons() {
    std::string shown;
    for (const std::string name : {"Promote", "Demote", "Kick"})
      if (Play().IsShown("Frame/" + name)) shown += name;
    return shown;
  }
  void Close() {
    Play().Back();
    Settle();
  }
};

TEST_F(CardsTest, EachRoleSeesOnlyItsButtons) {
  using enum ClanRole;
  StartInVillage(kLevel);
  const struct {
    ClanRole own, other;
    bool isFromClanView;
    const char* buttons;
  } cases[] = {{Member, Member, true, ""}, {Admin, Member, true, "PromoteKick"}, {Admin, Admin, true, ""},
               {Admin, Owner, true, ""},   {Owner, Admin, true, "DemoteKick"},   {Owner, Member, false, ""}};
  // An admin may act on members but not on equals or the owner. The last case has the highest role
  // and still no buttons, because the card wasn't opened from the clan's view.
  for (const auto& [own, other, isFromClanView, buttons] : cases) {
    PfUserDataClass::UpdateStatistic("ClanRole", static_cast<int>(own));
    PopupViewer::ShowSelectedPlayerPopup({.playerID = "1", .role = other, .isFromClanView = isFromClanView});
    Play().Frames(3);
    EXPECT_EQ(OfficerButtons(), buttons) << static_cast<int>(own) << " sees " << static_cast<int>(other);
  }
}

TEST_F(CardsTest, TheOwnerPromotesDemotesAndRemoves) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  const std::string mate = team.members[2].id;
  StartIn(team, 2);
  Tap("TeamTab");
  OpenMember(mate);
  Picture("card-member");
  Tap("Frame/Promote");
  OpenMember(mate);
  EXPECT_EQ(OfficerButtons(), "DemoteKick");
  Tap("Frame/Demote");

  OpenMember(mate);
  // Refuses one call only, so the second Kick below goes through without Mend(). In between,
  // "PromoteKick" shows that the mate is still in the team, as a plain member.
  Spoil(Fault::Refuse, {.times = 1});
  Tap("Frame/Kick");
  Dismiss("FbNoInternetPopup");
  // The back key closes the card, and leaves the pane open.
  OpenMember(mate);
  Close();
  OpenMember(mate);
  EXPECT_EQ(OfficerButtons(), "PromoteKick");
  Tap("Frame/Kick");
  EXPECT_EQ(Play().TextOf("Members/Value"), "3/20");
  EXPECT_EQ(std::ranges::count(Members(), mate, &ClanMember::playerId), 0);
}

TEST_F(CardsTest, AFriendRequestIsSentOnceToEachPlayer) {
  const std::vector<Crowd::Player> players = Crowd(Servers()).AddPlayers(2);
  StartInVillage(kLevel);
  const auto open = [&](const std::string& id) {
    PopupViewer::ShowSelectedPlayerPopup(
        {.playerID = id, .playerName = "<b>Wenla</b>", .score = 812, .rank = 3});
    Settle();
  };
  open(players[0].id);
  Picture("card-player");
  Spoil(Fault::Refuse);
  Tap("AddFriend");
  Mend();
  Dismiss("FbNoInternetPopup");
  // Kept from after the refusal, to prove later that the next player's card shows the offer again
  // and not the "Request sent" of the one before.
  const std::string offer = Play().TextOf("AddFriend/Label");
  Tap("AddFriend");
  EXPECT_FALSE(CanTap("AddFriend"));
  EXPECT_EQ(Play().TextOf("AddFriend/Label"), "Request sent");
  Picture("friend-asked");
  open(players[1].id);
  EXPECT_TRUE(CanTap("AddFriend"));
  EXPECT_EQ(Play().TextOf("AddFriend/Label"), offer);
  open(players[0].id);
  EXPECT_FALSE(CanTap("AddFriend"));
  open(PfUserDataClass::PlayerId());
  EXPECT_FALSE(Play().IsShown("AddFriend"));
}

TEST_F(CardsTest, TheFriendButtonFollowsWhatBecameOfTheRequest) {
  Crowd crowd(Servers());
  const std::string other = crowd.AddPlayer({}).id;
  StartInVillage(kLevel);
  const std::string own = PfUserDataClass::PlayerId();
  const auto open = [&] {
    PopupViewer::ShowSelectedPlayerPopup({.playerID = other, .playerName = "Wenla"});
    Settle();
  };
  const auto act = [&](const std::string& who, auto function, const std::string& friendId) {
    crowd.As(who, [&](online::PlayerCall& call) {
      function(call, engine::Json::MakeObject({{"friendID", friendId}}));
    });
  };
  open();
  Tap("AddFriend");
  // Removing a friend who has only asked is how a request is declined, so the button must be free
  // again.
  act(other, online::friends::Remove, own);
  open();
  EXPECT_TRUE(CanTap("AddFriend")) << "the other has declined";

  act(own, online::friends::SendRequest, other);
  open();
  EXPECT_FALSE(CanTap("AddFriend")) << "the player's other device has asked";
  // With no answer the card must fall back on what it last knew. An enabled button would invite a
  // second request.
  Spoil(Fault::Refuse);
  open();
  EXPECT_FALSE(CanTap("AddFriend")) << "as far as is known without the server";
  Mend();

  act(other, online::friends::Accept, own);
  open();
  EXPECT_FALSE(Play().IsShown("AddFriend")) << "they are friends";
}

TEST_F(CardsTest, ATeamsCardOffersOnlyWhatThePlayerMayDo) {
  StartInVillage(kLevel);
  // The limits are set around the player's own level: one above it keeps Herons shut, while
  // exactly that level lets the player into Foxes. Badgers are full with 20, and Foxes have one
  // place left.
  const int level = PfUserDataClass::GetPlayerLevel();
  AddTeam({.name = "Badgers", .members = 20});
  AddTeam({.name = "Herons", .minimumLevel = level + 1});
  AddTeam({.name = "Otters", .isOpen = false, .minimumLevel = 3500});
  const Crowd::Team foxes = AddTeam({.name = "Foxes", .members = 19, .minimumLevel = level});
  Tap("TeamTab");
  const auto open = [&](const std::string& name) {
    Search(name);
    Tap(Row(0));
  };
  open("Badgers");
  EXPECT_FALSE(Play().IsShown("Frame/Join"));
  Close();
  open("Herons");
  EXPECT_FALSE(CanTap("Frame/Join"));
  Close();
  open("Otters");
  Tap("Frame/Join");
  open("Otters");
  EXPECT_FALSE(CanTap("Frame/Join"));
  EXPECT_EQ(Play().TextOf("Frame/Join/Label"), "Request sent");
  Close();
  Close();

  // The metadata is a broken piece of JSON, and the card must open all the same. The score comes
  // as text, "4120", and is shown grouped.
  PopupViewer::ShowSelectedClanPopup(
      {.displayName = "Foxes", .entity = foxes.entity, .metadata = "{", .rank = 2, .scores = {"4120"}});
  Settle();
  Picture("card-ranked-team");
  EXPECT_EQ(Play().TextOf("Figures/Score/Value"), "4,120");
  Tap("FindTeam");
  Picture("found-team");
  Tap(Row(0));
  Picture("card-team");
  Spoil(Fault::Refuse);
  Tap("Frame/Join");
  Mend();
  Dismiss("JoinErrorPopup");
  EXPECT_FALSE(PfUserDataClass::HasClan());
  Tap(Row(0));
  Tap("Frame/Join");
  // The refused try left the player without a team; the second fills the last place, 19 + 1.
  EXPECT_EQ(Play().TextOf("Members/Value"), "20/20");
}

}  // namespace
}  // namespace game
