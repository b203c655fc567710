// Games that share one server, and do with teams what the screens would. Taking up another player's device
// restarts the game, so every change of player also shows what a restart finds.
#include <source_location>

#include "../backend/SignedInTest.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "account/teams/PfClan.h"
#include "account/teams/RequestInfo.h"
#include "account/teams/calls/FabClan.h"
#include "foundation/services/ServiceLocator.h"
#include "online/codec/PayloadCodec.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Opportunities.h"
#include "online/server/teams/Teams.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/Crowd.h"

namespace game {
namespace {

using engine::TimeSpan;
using online::Crowd;
using online::Fault;
using online::PlayerCall;
using testing::ElementsAre;
using testing::IsEmpty;
using Cache = PfUserDataClass;
namespace teams = online::teams;

// The level of each player made by NewPlayer and, once PlayAs has run, of the save record too. A
// team's clanLevelScore adds up its members' levels, so the scores expected below are multiples of
// 30: 60 for two members, 90 for three.
constexpr int kLevel = 30;
// These are the server's roles as plain numbers: Membership and ExpectCachesAgree cast teams::Role
// to int and compare it with them. A player without a team has kNoClanRole instead.
constexpr int kMember = 0, kAdmin = 1, kOwner = 2;

// One game runs at a time, and the helpers act for whichever player PlayAs signed in last. Changes
// by others can be made through crowd directly on the server, which the running game is not told
// of. Membership reads the server's truth, and ExpectCachesAgree holds the game's caches against
// it.
class TeamsTest : public SignedInTest {
 protected:
  void SetUp() override { CutOffIdentityService(); }

  static PfClan& Clan() { return PfModule::Get<PfClan>(); }
  static IGroupService& Groups() { return ServiceLocator::Instance().GetService<IGroupService>(); }

  Crowd::Player NewPlayer(const std::string& name = {}) {
    return crowd.AddPlayer({.name = name, .level = kLevel});
  }

  // The device must be chosen before the game starts on it. Comparing the id shows that the login
  // reached the account which the crowd made under this name. A failed ASSERT leaves only this
  // helper, and the calling test goes on.
  void PlayAs(const Crowd::Player& player) {
    UseDevice(player.name);
    StartConfigured();
    ASSERT_EQ(Login(player.name).PlayerId, player.id);
    // Written after every login, so a test that wants another level must set it after PlayAs.
    VuvavedSaveService::Record()->lastLevelCompleted = kLevel;
    Settle();
  }
  // For the calls that nobody waits for.
  void Settle() { Play().Frames(20); }

  // The type_identity_t keeps the parameter out of template deduction, so that a bare lambda
  // converts to the std::function and Result comes from the explicit argument or the default.
  template <class Result = ClanIdResult>
  bool Works(const std::type_identity_t<std::function<void(OnResult<Result>)>>& operation) {
    const Result result = Answer<Result>(operation);
    Settle();
    // A bare bool carries no error to hold it against. The other results must agree with
    // themselves: success goes with error code 0 and failure with another code.
    if constexpr (std::is_same_v<Result, bool>) {
      return result;
    } else {
      EXPECT_EQ(result.IsSuccess, result.Error.ErrorCode == 0) << result.Error.Message;
      return result.IsSuccess;
    }
  }

  bool Found(const std::string& name, bool isOpen = true) {
    return Works([&](auto done) {
      Groups().CreateClan({{.clanName = name, .isOpen = isOpen, .clanLevelScore = kLevel}}, done);
    });
  }
  // The level is passed by hand here and counts towards the team's score, so it has to be the same
  // kLevel that PlayAs writes into the save.
  bool Join(const std::string& team) {
    return Works([&](auto done) {
      Groups().AddUserToClan(team, Profile().EntityID,
                             {.playerId = Profile().PlayerID, .playerLevel = kLevel}, done);
    });
  }
  bool Apply(const std::string& team) {
    return Works([&](auto done) { Groups().JoinClanRequest(team, done); });
  }
  bool Invite(const std::string& team, const Crowd::Player& player) {
    return Works<InviteToClanResult>([&](auto done) { Groups().InviteUser(team, player.entity.id, done); });
  }
  bool TakeInvitation(const std::string& team) {
    return Works([&](auto done) { Groups().AcceptClanInvitation(team, done); });
  }
  bool Admit(const std::string& team, const Crowd::Player& player) {
    return Works<AcceptDeclineUserRequestResult>(
        [&](auto done) { Groups().AcceptUserJoinRequest(player.entity.id, team, player.id, done); });
  }
  bool SetRole(const std::string& team, const Crowd::Player& player, int role) {
    return Works<UpdateRoleResult>(
        [&](auto done) { Groups().UpdateMemberRole(team, player.id, role, done); });
  }
  bool Kick(const std::string& team, const Crowd::Player& player) {
    return Works<bool>(
        [&](auto done) { Groups().KickPlayerFromClan(team, player.entity.id, player.id, done); });
  }
  bool LeaveTeam(const std::string& team) {
    return Works([&](auto done) { Groups().LeaveClan(team, done); });
  }

  GetClanInfoResult Info(const std::string& team) {
    return Answer<GetClanInfoResult>([&](auto done) { Groups().GetClanInfo(team, false, done); });
  }
  GetClanListResult Search(const std::string& name) {
    return Answer<GetClanListResult>([&](auto done) { Groups().SearchClanByName(name, done, true); });
  }
  std::vector<ClanMember> Members(const std::string& team) {
    return Answer<GetClanMembershipsResult>([&](auto done) { Groups().GetClanMembers(team, done); }).Members;
  }
  std::vector<ClanRequestUser> Applicants(const std::string& team) {
    return Answer<GetClanRequestedUsersResult>(
               [&](auto done) { Groups().GetClanUsersJoinRequests(team, done); })
        .Profiles;
  }
  std::vector<InvitationInfo> Invitations() {
    return Answer<GetUserInvitationsResult>([&](auto done) { Groups().GetUserInvitations(done); }).Invites;
  }
  std::vector<ClanRequestUser> LifeRequests() {
    return Answer<GetRequestLivesResult>([&](auto done) { Clan().GetRequestLives(done); }).Requests;
  }
  bool AskForLives() {
    return Works<bool>([](auto done) {
      Clan().SendRequestHearts([done](const RequestHeartsResult& result) { done(result.IsSuccess); });
    });
  }
  // Lives is copied from the asker's row as it was read, so a row kept from earlier sends the old
  // number. The test of two mates relies on this.
  bool SendLife(const ClanRequestUser& asker) {
    RequestInfo request{.Profile = asker, .requestType = RequestType::LivesRequest, .Lives = asker.Lives};
    return Works<SendHeartResult>([&](auto done) { Clan().SendHeartToPlayer(request, done); });
  }
  // As the team pane does for a player who has just come in.
  void OpenPane() {
    // The answer itself is dropped; what counts is that the caches are filled from the server. It
    // is needed after crowd has changed the player's team behind the running game.
    Answer<ClanLookup>([](auto done) { Cache::GetClanData("", done); });
  }

  // --- the server's side ---

  int StatisticOf(const std::string& player, const char* name) {
    int value = 0;
    crowd.As(player, [&](PlayerCall& call) { value = online::statistics::Get(call, player, name); });
    return value;
  }
  // Expects the marks of a team on the player to agree with the membership.
  std::optional<teams::Member> Membership(const std::string& player) {
    std::optional<teams::Member> member;
    crowd.As(player, [&](PlayerCall& call) { member = teams::MemberOf(call, player); });
    EXPECT_EQ(StatisticOf(player, "IsOnGroup"), member ? 1 : 0);
    // The role mark is compared only while there is a membership. Without one, IsOnGroup being 0
    // is the whole check.
    if (member) EXPECT_EQ(StatisticOf(player, "ClanRole"), static_cast<int>(member->role));
    return member;
  }
  // Going through Membership, this also checks the player's marks on the server.
  int RoleOf(const Crowd::Player& player) {
    const std::optional<teams::Member> member = Membership(player.id);
    return member ? static_cast<int>(member->role) : kNoClanRole;
  }

  // The default argument is evaluated where the helper is called, so the trace names the line of
  // the test and not one in here.
  void ExpectCachesAgree(int role, std::source_location at = std::source_location::current()) {
    testing::ScopedTrace trace(at.file_name(), static_cast<int>(at.line()), "caches");
    const std::optional<teams::Member> own = Membership(Profile().PlayerID);
    // The server is held against the expected role first. If they differ, the caches are not
    // looked at, since there would be nothing sound to compare them with.
    ASSERT_EQ(own ? static_cast<int>(own->role) : kNoClanRole, role);
    EXPECT_EQ(Cache::GetStatistic("IsOnGroup"), own ? 1 : 0);
    // This has to be an ASSERT: with a team on the server but none in the cache, it returns before
    // the cached record is dereferenced below.
    ASSERT_EQ(Cache::HasClan(), own.has_value());
    const std::vector<ClanMember> cached = Cache::ClanMembers->value_or(std::vector<ClanMember>());
    if (!own) {
      EXPECT_THAT(cached, IsEmpty());
      EXPECT_EQ(Profile().AvatarUrl, "");
      return;
    }
    EXPECT_EQ(Cache::GetStatistic("ClanRole"), role);
    crowd.As(own->playerId, [&](PlayerCall& call) {
      const teams::Team team = teams::Get(call, own->teamId);
      const ClanData& record = **Cache::ClanData;
      EXPECT_EQ(std::tie(record.clanId, record.clanName, record.ownerId, record.clanMemberCount),
                std::tie(team.id, team.name, team.ownerId, team.memberCount));
      // Maps from player id to role, so it does not matter in which order the two sides list the
      // members.
      std::map<std::string, int> here, there;
      for (const ClanMember& member : cached) here[member.playerId] = member.playerRole;
      for (const teams::Member& member : teams::MembersOf(call, team.id))
        there[member.playerId] = static_cast<int>(member.role);
      EXPECT_EQ(here, there);
    });
  }

  // A new server, which has only the address and the disk of the old.
  void ReplaceServer() {
    // Folder and port are read from the old server while it still lives. The new one is built in
    // the same storage, so references to Servers() stay good, and on the same port, where the
    // running game goes on looking for it.
    online::Server* server = &Servers();
    online::ServerOptions options{.folder = server->Folder(),
                                  .services = online::AllServicesWithTestAccounts()};
    options.http.port = std::stoi(server->Address().substr(server->Address().rfind(':') + 1));
    std::destroy_at(server);
    std::construct_at(server, std::move(options))->SetClock([this] { return Now(); });
    // Callers repeat the failed operation after this and expect it to work, so no fault set by
    // Spoil may outlast the change of server.
    Mend();
    CutOffIdentityService();
  }

  Crowd crowd{Servers()};
};

TEST_F(TeamsTest, ThreeGamesShareATeamFromItsFoundingToItsEnd) {
  const Crowd::Player anna = NewPlayer("anna"), ben = NewPlayer("ben"), cleo = NewPlayer("cleo");

  PlayAs(anna);
  ASSERT_TRUE(Found("Foxes"));
  OpenPane();
  ExpectCachesAgree(kOwner);
  // A copy from the time when anna was alone, with a score of 30. It is not refreshed later, and
  // the scores expected further down are counted from it.
  ClanData record = **Cache::ClanData;
  const std::string team = record.clanId;

  PlayAs(ben);
  // The name is taken, so a second founding must fail and leave ben without a team.
  EXPECT_FALSE(Found("Foxes"));
  const GetClanListResult found = Search("Foxes");
  ASSERT_TRUE(found.Clans.Has(team));
  // A search gives each team as JSON text under its id. Parsed, it must equal the record that the
  // founder's game has cached.
  EXPECT_EQ(engine::FromJson<ClanData>(engine::Json::Parse(*found.Clans.Find(team))), record);
  ExpectCachesAgree(kNoClanRole);
  ASSERT_TRUE(Join(team));
  OpenPane();
  ExpectCachesAgree(kMember);
  EXPECT_EQ(Info(team).ClanData.clanLevelScore, record.clanLevelScore + kLevel);
  // A plain member can neither raise himself nor remove someone else, and the refused attempts
  // must not leave traces in his caches.
  EXPECT_FALSE(SetRole(team, ben, kAdmin));
  EXPECT_FALSE(Kick(team, anna));
  ExpectCachesAgree(kMember);

  PlayAs(anna);
  ExpectCachesAgree(kOwner);
  // Closing the team is what makes cleo's direct Join fail below. The record written still has the
  // score of one member, 30, though ben has joined. As 90 is expected once cleo is in, the write
  // must not set the score back.
  record.isOpen = false;
  EXPECT_TRUE(Works<bool>([&](auto done) { Groups().UpdateClanData(team, "Foxes", record, done); }));
  EXPECT_TRUE(SetRole(team, ben, kAdmin));
  ExpectCachesAgree(kOwner);
  EXPECT_TRUE(Invite(team, cleo));
  const auto sent = Answer<GetClanInvitationsResult>([](auto done) { Groups().GetClanInvitationList(done); });
  EXPECT_THAT(sent.Invites, ElementsAre(testing::Field(&ClanInvitationInfo::EntityId, cleo.entity.id)));

  PlayAs(cleo);
  EXPECT_FALSE(Join(team));
  EXPECT_THAT(Invitations(), ElementsAre(testing::Field(&InvitationInfo::ClanID, team)));
  // Declining uses the invitation up, so taking it afterwards fails. An application is then the
  // way left into the closed team, and it makes nobody a member by itself.
  EXPECT_TRUE(Works([&](auto done) { Groups().DeclineClanInvite(team, done); }));
  EXPECT_THAT(Invitations(), IsEmpty());
  EXPECT_FALSE(TakeInvitation(team));
  EXPECT_TRUE(Apply(team));
  ExpectCachesAgree(kNoClanRole);

  PlayAs(ben);
  ExpectCachesAgree(kAdmin);
  const std::vector<ClanRequestUser> applicants = Applicants(team);
  ASSERT_EQ(applicants.size(), 1u);
  EXPECT_EQ(applicants[0].PlayerProfile.value().displayName, "cleo");
  EXPECT_TRUE(Works<AcceptDeclineUserRequestResult>(
      [&](auto done) { Groups().DeclineUserJoinRequest(applicants[0].EntityId, team, done); }));
  EXPECT_THAT(Applicants(team), IsEmpty());
  // The application was just declined, so there is nothing to admit. The crowd then applies for
  // cleo on the server, which saves a change of device.
  EXPECT_FALSE(Admit(team, cleo));
  crowd.Apply(team, cleo.id);
  EXPECT_TRUE(Admit(team, cleo));
  EXPECT_EQ(Members(team).size(), 3u);
  ExpectCachesAgree(kAdmin);
  // Three members of level 30: the 30 of the old record and 60 for ben and cleo.
  EXPECT_EQ(Info(team).ClanData.clanLevelScore, record.clanLevelScore + 2 * kLevel);
  EXPECT_TRUE(Kick(team, cleo));
  EXPECT_EQ(Members(team).size(), 2u);
  ExpectCachesAgree(kAdmin);
  EXPECT_TRUE(Invite(team, cleo));

  PlayAs(cleo);
  ExpectCachesAgree(kNoClanRole);
  ASSERT_TRUE(TakeInvitation(team));
  OpenPane();
  ExpectCachesAgree(kMember);

  PlayAs(anna);
  // A team has one owner, so handing the role to cleo makes anna an admin in the same step.
  EXPECT_TRUE(SetRole(team, cleo, kOwner));
  ExpectCachesAgree(kAdmin);
  EXPECT_TRUE(LeaveTeam(team));
  ExpectCachesAgree(kNoClanRole);
  // Anna takes her 30 with her, which leaves ben and cleo with 60.
  EXPECT_EQ(Info(team).ClanData.clanLevelScore, 2 * kLevel) << "as those have who stay";

  PlayAs(cleo);
  ExpectCachesAgree(kOwner);
  EXPECT_TRUE(LeaveTeam(team));
  ExpectCachesAgree(kNoClanRole);

  PlayAs(ben);
  // Cleo left as the owner while ben was the only other member, so the team has passed to him.
  ExpectCachesAgree(kOwner);
  EXPECT_TRUE(LeaveTeam(team));
  ExpectCachesAgree(kNoClanRole);
  // The last member's leaving ends the team: its record is gone, the search no longer finds it,
  // and its name is free for anna to use again.
  EXPECT_EQ(Info(team).Error.Stack, "ItemNotFound");
  EXPECT_TRUE(Search("Foxes").Clans.empty());

  PlayAs(anna);
  ExpectCachesAgree(kNoClanRole);
  EXPECT_TRUE(Found("Foxes"));
}

TEST_F(TeamsTest, AnOwnerWhoLeavesPrefersACoLeaderToAnOlderMember) {
  const Crowd::Team team = crowd.AddTeam({.members = 1});
  const Crowd::Player older = NewPlayer(), coLeader = NewPlayer();
  crowd.Join(team.id, older.id);
  // The admin joins after the plain member, so a choice by length of membership alone would pick
  // the wrong heir.
  crowd.Join(team.id, coLeader.id, kAdmin);
  PlayAs(team.members[0]);
  int leavings = 0;
  Clan().OnLeaveClan.Add([&](const LeaveClanResult&) { ++leavings; });
  EXPECT_TRUE(LeaveTeam(team.id));
  EXPECT_EQ(leavings, 1);
  EXPECT_EQ(RoleOf(coLeader), kOwner);
  EXPECT_EQ(RoleOf(older), kMember);
}

TEST_F(TeamsTest, WhoHasInheritedTheTeamUnawaresHandsItOn) {
  const Crowd::Team team = crowd.AddTeam({.members = 2});
  const Crowd::Player& heir = team.members[1];
  PlayAs(heir);
  // The role changes on the server after the heir's game has started, so that game still takes him
  // for a plain member when he leaves. The team must get its new owner from what the server knows.
  crowd.As(heir.id, [&](PlayerCall& call) {
    teams::SetRole(call, *teams::MemberOf(call, heir.id), teams::Role::Owner);
  });
  EXPECT_TRUE(LeaveTeam(team.id));
  EXPECT_EQ(RoleOf(team.members[0]), kOwner);
}

TEST_F(TeamsTest, APlayerWithoutAWinTakesAnInvitationAndLeavesAgain) {
  const Crowd::Team team = crowd.AddTeam({.members = 1});
  const Crowd::Player anna = NewPlayer("anna");
  crowd.Invite(team.id, anna.id);
  PlayAs(anna);
  // PlayAs has just written 30 here, so this must follow it. Joining and leaving have to bear a
  // level below zero.
  VuvavedSaveService::Record()->lastLevelCompleted = -1;
  EXPECT_TRUE(TakeInvitation(team.id));
  EXPECT_EQ(RoleOf(anna), kMember);
  EXPECT_TRUE(LeaveTeam(team.id));
}

TEST_F(TeamsTest, LookingAtOtherTeamsLeavesTheCacheAloneAndSurvivesFailedReads) {
  const Crowd::Team own = crowd.AddTeam({.members = 2}),
                    other = crowd.AddTeam({.name = "Owls of Oak", .members = 4});
  PlayAs(own.members[0]);
  // Gives the member count that a search shows for the other team, or 0 if the team is not in the
  // list. The search itself must succeed either way.
  auto size = [&] {
    const GetClanListResult found = Search(other.name);
    EXPECT_TRUE(found.IsSuccess);
    const std::string* record = found.Clans.Find(other.id);
    return record ? engine::Json::Parse(*record)["clanMemberCount"].AsInt() : 0;
  };
  EXPECT_EQ(size(), 4);
  ExpectCachesAgree(kOwner);
  // Without the member list the team is still found, but with a count of 1, which is also what a
  // new ClanData holds. A garbled table read costs the whole entry, hence the 0 after it.
  Spoil(Fault::Refuse, {.call = "GetClanMembers", .times = 1});
  EXPECT_EQ(size(), 1);
  Spoil(Fault::Garble, {.call = "GetDataFromTable", .times = 1});
  EXPECT_EQ(size(), 0);

  const auto list = Answer<GetClanListResult>([](auto done) { Groups().GetClanList(done); });
  EXPECT_EQ(online::TextMap(list.Clans.begin(), list.Clans.end()),
            (online::TextMap{{own.id, own.name}, {other.id, other.name}}));
  EXPECT_EQ(Answer<PfGetClanName>([&](auto done) { Clan().GetClanNameByClanID(other.id, done); }).response,
            other.name);
  // The callback touches the team only if isRead is true. An unknown id and an empty one must both
  // still be answered, with isRead false.
  auto storedName = [&](const std::string& id) {
    return Answer<std::string>([&](auto done) {
      Clan().GetClanDataFromAzure(
          id, false, [done](const auto& team, bool isRead) { done(isRead ? team->clanName : "none"); });
    });
  };
  EXPECT_EQ(storedName(other.id), other.name);
  EXPECT_EQ(storedName("gone"), "none");
  EXPECT_EQ(storedName(""), "none");
}

TEST_F(TeamsTest, WritesTellWhetherTheServerTookThem) {
  const Crowd::Team own = crowd.AddTeam({}), other = crowd.AddTeam({});
  PlayAs(own.members[0]);
  const std::string record = online::PlayFabDataModule::PrepareSaveData(**Cache::ClanData);
  // The same writes go to the player's own team, where each must succeed, and to a foreign one,
  // where each must be refused.
  for (const Crowd::Team* team : {&own, &other}) {
    const std::string& id = team->id;
    const bool may = team == &own;
    ClanMember row = *PfClan::GetClanMember(Profile().PlayerID);
    // The changed frame makes the row differ from the stored one, so finding it in the team proves
    // that the write arrived.
    row.frameIndex = 5;
    EXPECT_EQ(Works([&](auto done) { Clan().SetOrUpdateClanData(id, record, done); }), may);
    EXPECT_EQ(Works([&](auto done) { Clan().SetOrUpdateMemberClanData(id, row, done); }), may);
    EXPECT_EQ(Members(id).at(0) == row, may);
    EXPECT_EQ(
        Works<RoleCreationResult>([&](auto done) { Clan().CreateRole(ClanRole::Admin, "Elder", id, done); }),
        may);
    EXPECT_EQ(
        Works<RoleUpdateResult>([&](auto done) { Clan().UpdateRole(ClanRole::Admin, "Sage", id, done); }),
        may);
  }
  // These fail even in the player's own team: an empty record, deleting the team's objects, and a
  // message to a table that does not exist.
  EXPECT_FALSE(Works([&](auto done) { Clan().SetOrUpdateClanData(own.id, "", done); }));
  EXPECT_FALSE(Works([&](auto done) { Clan().DeleteClanObjects(own.id, done); }));
  EXPECT_FALSE(Works<bool>(
      [&](auto done) { Clan().SendMessageToMember("NoSuchTable", own.members[1].id, "hi", done); }));
}

TEST_F(TeamsTest, TwoMatesAnswerOneRequestAndMayHelpAgainOnceItHasExpired) {
  const Crowd::Team team = crowd.AddTeam({});
  const Crowd::Player &asker = team.members[0], &first = team.members[1], &second = team.members[2];
  // Without a time for requests, they stand for a day.
  Serve("RemoteConfig/production.json", "{}");
  PlayAs(asker);
  ASSERT_TRUE(AskForLives());
  // Asking again while a request stands must succeed too. The portrait is changed and sent to the
  // server in between, and the mates are expected to see the new picks.
  for (const auto& [part, pick] :
       {std::pair("PlayerBaseAvatar", 9), {"PlayerFrameShield", 5}, {"PlayerBaseShield", 7}})
    Cache::UpdateStatistic(part, pick);
  Cache::SendStatistics();
  ASSERT_TRUE(AskForLives());

  // Both answer the request as it stood before either did.
  PlayAs(first);
  const ClanRequestUser request = LifeRequests().at(0);
  EXPECT_EQ(request.ProfileId, asker.id);
  std::map<std::string, int> portrait;
  for (const online::Statistic& pick : request.PlayerProfile.value().statistics)
    portrait[pick.name] = pick.value;
  EXPECT_THAT(portrait, testing::IsSupersetOf({testing::Pair("PlayerBaseAvatar", 9),
                                               testing::Pair("PlayerBaseShield", 7),
                                               testing::Pair("PlayerFrameShield", 5)}));
  EXPECT_TRUE(SendLife(request));
  EXPECT_TRUE(SendLife(request)) << "the answer may have been lost, and the life counts once";
  EXPECT_TRUE(LifeRequests().at(0).IsAnswered);

  PlayAs(second);
  // This request was read before the first mate answered, and both answers must still count: 2
  // lives, not 1 written over by the other.
  EXPECT_TRUE(SendLife(request));
  Pass(TimeSpan::FromHours(23));
  EXPECT_EQ(LifeRequests().at(0).Lives, 2);
  EXPECT_EQ(StatisticOf(asker.id, "HeartsToAdd"), 2);
  // 23 hours and 1 make the full day, at which the request is no longer listed.
  Pass(TimeSpan::FromHours(1));
  EXPECT_THAT(LifeRequests(), IsEmpty());
  Settle();

  // The other game has deleted the row, or this one would see it with its clock set back.
  PlayAs(first);
  // A day has passed, so this clock reads 22 hours after the request. By it, a row that was still
  // stored would be shown.
  Device().clockAhead = TimeSpan::FromHours(-2);
  EXPECT_THAT(LifeRequests(), IsEmpty());
}

// At each call of each operation in turn the server dies: before it has done that call, or in the middle of
// its answer.
TEST_F(TeamsTest, WhereverTheServerDiesAnOperationReportsOnceAndCanBeRepeated) {
  struct Operation {
    const char* name;
    // Of the player, and the size of the team without them.
    int role, others;
    // Must be fit to run twice on the same team, since a failed operation is repeated. The
    // sizeAfter counts the whole team: admit ends with the mate, the player and the newcomer,
    // which makes 3.
    std::function<bool(const Crowd::Team&)> run;
    int roleAfter, sizeAfter;
  };
  const Crowd::Player me = NewPlayer("anna");
  auto leave = [&](const Crowd::Team& team) { return LeaveTeam(team.id); };
  auto admit = [&](const Crowd::Team& team) { return Admit(team.id, team.members.back()); };
  const Operation operations[] = {
      {"join", kNoClanRole, 1, [&](auto& team) { return Join(team.id); }, kMember, 2},
      {"take an invitation", kNoClanRole, 1, [&](auto& team) { return TakeInvitation(team.id); }, kMember, 2},
      {"admit", kAdmin, 1, admit, kAdmin, 3},
      {"kick", kOwner, 1, [&](auto& team) { return Kick(team.id, team.members[0]); }, kOwner, 1},
      {"hand over", kOwner, 1, [&](auto& team) { return SetRole(team.id, team.members[0], kOwner); }, kAdmin,
       2},
      {"leave", kMember, 1, leave, kNoClanRole, 1},
      {"leave as the owner", kOwner, 1, leave, kNoClanRole, 1},
      {"dissolve", kOwner, 0, leave, kNoClanRole, 0},
  };
  PlayAs(me);
  for (const Operation& operation : operations) {
    for (Fault fault : {Fault::Refuse, Fault::Cut}) {
      // The loop has no bound of its own. Here call is the number of backend calls let through
      // before the fault, and it grows until a round in which the operation made too few calls to
      // meet it.
      for (int call = 0;; ++call) {
        SCOPED_TRACE(testing::Message()
                     << operation.name << ", fault " << static_cast<int>(fault) << " at call " << call);
        Crowd::Team team = crowd.AddTeam({.members = 1});
        if (operation.role == kNoClanRole) {
          crowd.Invite(team.id, me.id);
        } else {
          crowd.Join(team.id, me.id, operation.role);
        }
        // To dissolve the team the player must be alone in it. The first member leaves only after
        // the player has joined, because a team ends with its last member.
        if (operation.others == 0)
          crowd.As(me.id,
                   [&](PlayerCall& on) { teams::Leave(on, *teams::MemberOf(on, team.members[0].id)); });
        // The applicant goes to the back, so members[0] is still the mate whom kick and hand over
        // mean, while admit takes back(). Being in this list does not make them a member.
        team.members.push_back(NewPlayer());
        crowd.Apply(team.id, team.members.back().id);
        if (operation.role != kNoClanRole) OpenPane();

        Spoil(fault, {.service = "backend", .after = call, .times = 1});
        // With no limit on its times, this refuses whatever follows the first fault, so the server
        // stays dead until it is replaced.
        Spoil(Fault::Refuse, {.service = "backend", .after = call});
        const bool worked = operation.run(team);
        // The second fault is due only when the first has been dealt.
        const bool wasReached = Faults().Take("backend", "", "") == Fault::Refuse;
        // If the very first call fails, or its answer is cut, the game cannot have heard of a
        // success.
        EXPECT_FALSE(worked && call == 0);
        ReplaceServer();
        // Called for the checks inside: whatever the server had on disk when it died, each
        // player's marks must agree with the membership before anything is repeated.
        for (const Crowd::Player& player : team.members) Membership(player.id);
        Membership(me.id);

        if (!worked) {
          // A failed operation leaves the cache as it was, even if the server had carried it out
          // and only the answer was lost. Repeating it must then succeed, also where the work is
          // already done.
          EXPECT_EQ(Cache::HasClan(), operation.role != kNoClanRole);
          EXPECT_TRUE(operation.run(team));
        }
        EXPECT_EQ(Members(team.id).size(), static_cast<std::size_t>(operation.sizeAfter));
        if (operation.roleAfter != kNoClanRole) OpenPane();
        ExpectCachesAgree(operation.roleAfter);

        // The same game runs through all the rounds, so each must end without a team.
        if (operation.roleAfter != kNoClanRole) ASSERT_TRUE(LeaveTeam(team.id));
        // Stops at the first bad round, as later ones would start from its leftovers and the loop
        // might not end.
        ASSERT_FALSE(HasFailure());
        if (!wasReached) break;
      }
    }
  }
}

TEST_F(TeamsTest, AnOperationOfOneCallFailsOnceWithItsCallAndCountsOnceWhenRepeated) {
  struct Operation {
    const char* name;
    std::function<bool()> run;
    // How many applications, invitations, requests or lives there are: before it, and after.
    std::function<std::size_t()> count;
    std::size_t before, after;
  };
  const Crowd::Player me = NewPlayer("anna"), stranger = NewPlayer();
  PlayAs(me);
  for (Fault fault : {Fault::Refuse, Fault::Stall, Fault::Cut, Fault::Garble}) {
    // Refuse and Stall leave the work undone, while Cut and Garble spoil only the answer. For
    // applying, the count after the failed try is thus 0 or 1, and after the repeat it is 1 in
    // both cases, never 2.
    const bool isDoneAnyway = fault == Fault::Cut || fault == Fault::Garble;
    const Crowd::Team team = crowd.AddTeam({.members = 1});
    const std::string& mate = team.members[0].id;
    auto check = [&](const Operation& operation) {
      SCOPED_TRACE(testing::Message() << operation.name << ", fault " << static_cast<int>(fault));
      Spoil(fault, {.service = "backend", .times = 1});
      EXPECT_FALSE(operation.run());
      EXPECT_EQ(operation.count(), isDoneAnyway ? operation.after : operation.before);
      EXPECT_TRUE(operation.run());
      EXPECT_EQ(operation.count(), operation.after);
    };
    auto open = [&](const teams::Opportunities& kind) {
      // Holds a pointer to the kind itself, because the returned lambda outlives the call of open
      // whose parameter it names.
      return [&, kind = &kind] {
        std::size_t count = 0;
        crowd.As(mate, [&](PlayerCall& call) { count = kind->OfTeam(call, team.id).size(); });
        return count;
      };
    };
    auto decline = [&] { return Works([&](auto done) { Groups().DeclineClanInvite(team.id, done); }); };
    auto turnAway = [&] {
      return Works<AcceptDeclineUserRequestResult>(
          [&](auto done) { Groups().DeclineUserJoinRequest(stranger.entity.id, team.id, done); });
    };

    crowd.Invite(team.id, me.id);
    check({"decline an invitation", decline, open(teams::invitations), 1, 0});
    check({"apply", [&] { return Apply(team.id); }, open(teams::applications), 0, 1});
    ExpectCachesAgree(kNoClanRole);

    // Joining must clear the player's own application from above: the next check starts from 1,
    // which is the stranger's alone.
    crowd.Join(team.id, me.id, kAdmin);
    crowd.Apply(team.id, stranger.id);
    OpenPane();
    // The fault hits the next backend call, whichever it is. Calls still under way from opening
    // the pane would take it in place of the operation.
    Settle();
    check({"decline an application", turnAway, open(teams::applications), 1, 0});
    check({"invite", [&] { return Invite(team.id, stranger); }, open(teams::invitations), 0, 1});
    check({"ask for lives", [&] { return AskForLives(); }, [&] { return LifeRequests().size(); }, 0, 1});

    crowd.AskForLives(mate);
    // The player's own request from the check above comes first in the list, so the mate's is at
    // 1.
    const ClanRequestUser request = LifeRequests().at(1);
    auto lives = [&] { return static_cast<std::size_t>(StatisticOf(mate, "HeartsToAdd")); };
    check({"send a life", [&] { return SendLife(request); }, lives, 0, 1});
    // A failed read must be reported as a failure, not as an empty list, and must not disturb the
    // cached team.
    Spoil(fault, {.service = "backend", .times = 1});
    EXPECT_FALSE(Works<GetRequestLivesResult>([](auto done) { Clan().GetRequestLives(done); }));
    ExpectCachesAgree(kAdmin);
    ASSERT_TRUE(LeaveTeam(team.id));
  }
}

TEST_F(TeamsTest, ATeamWhoseFoundingWasNeverAnsweredIsThereAfterBothSidesRestart) {
  const Crowd::Player anna = NewPlayer("anna");
  PlayAs(anna);
  // Stalled, the founding is not done, so the server has no team and the name stays free for the
  // next try.
  Spoil(Fault::Stall, {.call = "CreateClanFunction", .times = 1});
  EXPECT_FALSE(Found("Foxes"));
  ExpectCachesAgree(kNoClanRole);
  // Now the server founds the team but each answer is cut. The game reports a failure, and only
  // the restart of both sides shows that anna owns it.
  Spoil(Fault::Cut, {.call = "CreateClanFunction"});
  EXPECT_FALSE(Found("Foxes"));
  ReplaceServer();
  PlayAs(anna);
  ExpectCachesAgree(kOwner);
}

TEST_F(TeamsTest, AMembersTitleReachesPlayAndKeepsTheTeamWhicheverOfItsReadsFails) {
  Mend();
  StartToPlay();
  const std::string me = Profile().PlayerID;
  // Joined on the server alone: the game learns of the team only through the reads of the restarts
  // below.
  crowd.Join(crowd.AddTeam({}).id, me);
  const std::pair<const char*, Fault> faults[] = {{"GetDataFromTableExact", Fault::Stall},
                                                  {"GetDataFromTable", Fault::Cut},
                                                  {"GetEntityStatistics", Fault::Refuse},
                                                  {"GetClanMembers", Fault::Garble}};
  for (const auto& [call, fault] : faults) {
    SCOPED_TRACE(call);
    Spoil(fault, {.call = call, .times = 1});
    Restart();
    ReachPlay();
    Settle();
    // The fault is good for one call, so finding it still waiting would mean that the start never
    // made this read and the round proved nothing.
    EXPECT_FALSE(Faults().Take("backend", "", call)) << "the call was never made";
    EXPECT_EQ(Cache::GetStatistic("IsOnGroup"), 1);
    // Until here one read is missing. Opening the pane must fill the gap, so that the caches match
    // the server in full.
    OpenPane();
    ExpectCachesAgree(kMember);
  }
}

TEST(ClanRecordsTest, NewRecordsAreStoredAsOlderGamesReadThem) {
  // The text is compared exactly, so key names, their order and the defaults are all part of the
  // format: clanLevel, playerMinimumLevel and clanMemberCount start at 1, the other numbers at 0.
  EXPECT_EQ(engine::ToJson(ClanData()).Write(),
            R"({"clanId":"","ownerId":"","clanName":"","clanDescription":"","isOpen":false,"clanLevel":1,)"
            R"("playerMinimumLevel":1,"clanScore":0,"clanLevelScore":0,"clanMemberCount":1,)"
            R"("clanBackground":0,"clanFrame":0,"clanIcon":0})");
  // Here the unset texts are written as null and not as empty strings, unlike in ClanData.
  EXPECT_EQ(engine::ToJson(ClanMember{.playerId = "A"}).Write(),
            R"({"playerId":"A","entityID":null,"displayName":null,"playerRole":0,"playerLevel":0,)"
            R"("playerRank":0,"playerScore":0,"backgroundIndex":0,"frameIndex":0,"profileIndex":0})");
  // The mark for having no team is not a role, so asking for its name must throw and not return
  // some text.
  EXPECT_THROW(ClanRoleUtils::ToLocalizedString(static_cast<ClanRole>(kNoClanRole)), std::invalid_argument);
}

}  // namespace
}  // namespace game
