/*
 * Signs players in through PfAuth and checks what PfProfile and the static PfUserDataClass then
 * hold. Each request goes through Answer, which turns the call-back into a return value and
 * expects exactly one call. Tests reach the servers past the client with OnServer, and disturb
 * them with Spoil. A second Login replaces the player of the first, so tests with two players keep
 * the first one's ID.
 */
#include "SignedInTest.h"
#include "account/backend/FabTitleData.h"
#include "account/players/PfUserDataClass.h"
#include "online/backend/client/Backend.h"
#include "online/backend/service/Profiles.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"

namespace game {
namespace {

using online::Fault;
using online::TextMap;
using testing::HasSubstr;
using testing::Not;

class AccountTest : public SignedInTest {
 protected:
  // The identity service has to be refused before the game starts. Otherwise the start itself
  // could sign a player in, and the tests would no longer decide who is first.
  void SetUp() override {
    CutOffIdentityService();
    StartConfigured();
  }

  // Runs the work inside one database transaction, with a call stamped with the tests' present
  // time. No client request is involved, so faults set with Spoil don't touch it.
  void OnServer(const std::function<void(online::PlayerCall&)>& work) {
    Servers().GetDatabase().Transact([&](online::Transaction& db) {
      online::PlayerCall call{db, Now()};
      work(call);
    });
  }
  PfUpdateDisplayNameResult Rename(const std::string& name) {
    return Answer<PfUpdateDisplayNameResult>([&](auto done) { Profile().UpdateUserName(name, done); });
  }
  bool Link(const std::string& customId) {
    return Answer<PfLinkResult>([&](auto done) { Auth().LinkCustomID({.value = customId}, done); }).IsSuccess;
  }
};

TEST_F(AccountTest, AFirstSignInGetsANameThatAnotherDeviceFinds) {
  const PfLoginResult first = Login("anna");
  EXPECT_TRUE(first.IsSuccess && first.IsNew && Auth().IsInitialized());
  EXPECT_EQ(Profile().PlayerID, first.PlayerId);
  const std::string name = *PfUserDataClass::PlayerName;
  EXPECT_THAT(name, testing::MatchesRegex("[A-Za-z]+[0-9]+"));

  // Both rounds must find the account that exists: with createAccount true the known ID must not
  // lead to a second one, and with false the sign-in must not fail.
  for (bool createAccount : {false, true}) {
    UseDevice(createAccount ? "tablet" : "laptop");
    StartConfigured();
    EXPECT_FALSE(online::Backend::Instance().IsLoggedIn());
    const PfLoginResult again = Login("anna", createAccount);
    EXPECT_FALSE(again.IsNew);
    EXPECT_EQ(again.PlayerId, first.PlayerId);
    EXPECT_EQ(*PfUserDataClass::PlayerName, name);
  }
}

TEST_F(AccountTest, ASignInThatFailsTellsWhyAndChangesNothing) {
  int events = 0;
  Auth().OnLoginEvent.Add([&](const PfLoginResult&) { ++events; });
  EXPECT_EQ(Login("nobody", false).Error.Stack, "NoSuchAccount");
  EXPECT_FALSE(Answer<PfLoginResult>([](auto done) { Auth().LoginWithFacebook("token", done); }).IsSuccess);
  // Only the first SignIn call stalls, so the later Login in this test meets no such fault. The
  // client has to give up by itself before Answer stops waiting.
  Spoil(Fault::Stall, {.call = "SignIn", .times = 1});
  EXPECT_EQ(Login("anna").Error.Stack, "Unreachable");
  EXPECT_FALSE(Auth().IsInitialized());
  EXPECT_EQ(events, 0);

  // Title data is a mere extra of the sign-in: when it can't be had, the sign-in still succeeds
  // and raises its event.
  Spoil(Fault::Refuse, {.call = "GetTitleData"});
  EXPECT_TRUE(Login("anna").IsSuccess);
  EXPECT_EQ(events, 1);
}

TEST_F(AccountTest, SigningOutForgetsThePlayerAlsoDuringASignIn) {
  Login("anna");
  EXPECT_TRUE(Answer<PfLogoutResult>([](auto done) { Auth().Logout(done); }).IsSuccess);
  // IsInitialized stays true after signing out, so it can't tell whether somebody is signed in.
  // The empty PlayerID and the missing context do.
  EXPECT_TRUE(Auth().IsInitialized());
  EXPECT_EQ(Profile().PlayerID, "");
  EXPECT_FALSE(Profile().authenticationContext());
  EXPECT_FALSE(
      Answer<std::optional<online::PlayerProfile>>([](auto done) { Profile().GetPlayerProfile(done); }));

  // Signs out between the start of the session and the end of the sign-in. The overtaken sign-in
  // must still answer, with a failure, and must not put its player back.
  const auto overtaken = Answer<PfLoginResult>([&](auto done) {
    Auth().LoginWithCustomID("anna", true, done);
    Play().WaitUntil("the session begins", [] { return online::Backend::Instance().IsLoggedIn(); });
    Auth().Logout();
  });
  EXPECT_FALSE(overtaken.IsSuccess);
  EXPECT_FALSE(Profile().authenticationContext());
}

TEST_F(AccountTest, ARefusedNameGivesWayToTheOldOne) {
  Login("anna");
  // A refusal raises the event too, so listeners have to look at IsSuccess before they take over a
  // name.
  std::vector<bool> heard;
  Profile().OnDisplayNameUpdated.Add(
      [&](const PfUpdateDisplayNameResult& result) { heard.push_back(result.IsSuccess); });
  EXPECT_EQ(Rename("Anna Mäki").DisplayName, "Anna Mäki");
  EXPECT_EQ(Rename("A").Error.Stack, "NameRefused");
  EXPECT_EQ(*PfUserDataClass::PlayerName, "Anna Mäki");
  EXPECT_THAT(heard, testing::ElementsAre(true, false));
}

TEST_F(AccountTest, OthersReadThePlayersUserData) {
  const std::string anna = Login("anna").PlayerId;
  EXPECT_TRUE(Answer<PfSaveProfileDataResult>([](auto done) {
                Profile().SaveProfileData("pet", "otter", done);
              }).IsSuccess);
  Login("ben");
  EXPECT_EQ(Answer<PfGetProfileDataResult>([&](auto done) {
              Profile().GetProfileDataByPlayerID(anna, "pet", done);
            }).Data,
            (TextMap{{"pet", "otter"}}));
  // Ben never saved a pet. A missing key is a success with empty data, not a failure, and Anna's
  // value must not show through.
  const auto own = Answer<PfGetProfileDataResult>([](auto done) { Profile().GetProfileData("pet", done); });
  EXPECT_TRUE(own.IsSuccess && own.Data.empty());
}

TEST_F(AccountTest, TitleDataIsCachedAtSignInAndTheTimeIsNot) {
  Servers().Prepare();
  // The row has to be in the table before Login, because the sign-in is what fills the cache.
  OnServer(
      [](online::PlayerCall& call) { call.db.Run("INSERT INTO title_data VALUES ('News', 'Harvest')"); });
  Login("anna");
  auto read = [&](std::string key) {
    return Answer<PfGetTitleDataResult>([&](auto done) { Profile().GetTitleData(key, done); });
  };
  auto time = [&] { return Answer<PfGetTimeResult>([](auto done) { Profile().GetServerTime(done); }); };
  Device().clockAhead = engine::TimeSpan::FromHours(5);
  EXPECT_NEAR((time().date - Now()).TotalHours(), 0, 0.01);

  // From here on the backend answers nothing: "News" can only come from the cache, while
  // "Weather", which was never there, has to be asked for and fails.
  Spoil(Fault::Refuse, {.service = "backend"});
  EXPECT_FALSE(read("Weather").IsSuccess);
  EXPECT_EQ(read("News").Data, (TextMap{{"News", "Harvest"}}));
  // A failed request still carries a date, that of the device, which is five hours ahead here.
  // Only IsSuccess tells it from the server's time.
  const PfGetTimeResult unanswered = time();
  EXPECT_FALSE(unanswered.IsSuccess);
  EXPECT_NEAR((unanswered.date - Now()).TotalHours(), 5, 0.01);

  Mend();
  Servers().SetClock([] { return engine::DateTime(); });
  EXPECT_FALSE(time().IsSuccess) << "an answer without a time";
}

TEST_F(AccountTest, ALinkedIdLeadsToTheAccountAndToNoOther) {
  const std::string anna = Login("anna").PlayerId;
  EXPECT_TRUE(Link("annas tablet"));
  Login("ben");
  EXPECT_FALSE(Link("annas tablet"));
  EXPECT_FALSE(Answer<bool>([](auto done) { Auth().UnlinkFacebook(done); }));
  EXPECT_EQ(Login("annas tablet", false).PlayerId, anna);
}

TEST_F(AccountTest, TheTeamIsForgottenOnlyWhenThereIsNone) {
  AllowErrors("PfFriends");
  const std::string anna = Login("anna").PlayerId;
  // The server's statistic says 1 in both rounds, and RunFunction is refused in both. Only the
  // avatar URL differs: with "Otters" the 1 stays and ClanRole is 0, with an empty one they become
  // 0 and -1.
  for (const std::string team : {"Otters", ""}) {
    OnServer([&](online::PlayerCall& call) {
      online::statistics::Set(call, anna, "IsOnGroup", 1);
      online::profiles::SetAvatarUrl(call, anna, team);
    });
    Spoil(Fault::Refuse, {.call = "RunFunction"});
    EXPECT_TRUE(Login("anna").IsSuccess);
    EXPECT_EQ(PfUserDataClass::GetStatistic("IsOnGroup"), team.empty() ? 0 : 1);
    EXPECT_EQ(PfUserDataClass::GetStatistic("ClanRole"), team.empty() ? -1 : 0);
  }
}

TEST_F(AccountTest, NoSecretIsLogged) {
  auto signIn = [&](const std::string& password) {
    return Answer<PfLoginResult>([&](auto done) { Auth().LoginWithPlayFab("anna", password, done); });
  };
  EXPECT_TRUE(Answer<PfLoginResult>([](auto done) {
                Auth().RegisterPlayFabUser("anna", "open-sesame", done);
              }).IsSuccess);
  EXPECT_FALSE(Auth().IsInitialized());
  EXPECT_FALSE(signIn("shut-sesame").IsSuccess);
  // Asserted rather than expected, because the last check dereferences the authentication context,
  // which needs a signed-in player.
  ASSERT_TRUE(signIn("open-sesame").IsSuccess);
  EXPECT_EQ(Answer<PfGetAccountInfoResult>([](auto done) { Profile().GetAccountInfo(done); }).DisplayName,
            "anna");
  // Garbled answers make the calls fail, so the log is also searched after an error. "sesame" is
  // part of both passwords, the right and the wrong one.
  Spoil(Fault::Garble);
  Rename("Anna");
  EXPECT_THAT(Log(), AllOf(Not(HasSubstr("sesame")),
                           Not(HasSubstr(Profile().authenticationContext()->sessionTicket))));
}

}  // namespace
}  // namespace game
