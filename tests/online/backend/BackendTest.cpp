/*
 * Sends calls through the backend's client to the embedded server and checks the answers, the
 * errors and what ends up in the database. Do is for calls that must succeed and Try for those
 * whose error is of interest, while InDatabase and Crowd reach behind the client to prepare or
 * inspect the server's side. The client keeps the session of the last sign-in, and a call that is
 * given a SessionContext runs under that one instead. The server's clock stands still at the date
 * last set, so sessions age only when a test moves it.
 */
#include "engine/files/Files.h"
#include "engine/web/Web.h"
#include "online/Hosts.h"
#include "online/backend/client/Backend.h"
#include "online/backend/client/HttpBackend.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Sessions.h"
#include "online/codec/PayloadCodec.h"
#include "online/identity/IdentityStore.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"
#include "support/Crowd.h"
#include "support/RunUntil.h"
#include "support/TestFolder.h"
#include "support/WebSimulation.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using namespace engine;
using namespace calls;
using namespace testing;
using enum BackendErrorCode;

// The parameters shared by the table functions. Reads and deletions leave the raw data empty.
FunctionRequest OnRow(std::string function, std::string rowKey, std::string rawData = {}) {
  return {function, Json::MakeObject({{"tableID", "PlayerData"}, {"rowKey", rowKey}, {"rawData", rawData}})};
}

// A save as the game protects it, with so much in it as the test needs.
std::string Save(const std::string& place) {
  // The place is put into the JSON as it is, so it must not contain quotes or backslashes.
  const std::string body = R"({"playerData":{"playerdata":{"cCLId":")" + place + R"("}}})";
  return CompressionTool::SaveData(Bytes(body.begin(), body.end()));
}

// Undoes Save: unpacks the row's raw data, parses it and returns the place that was put in, which
// tells the tests whose save a row holds.
std::string PlaceIn(const Json& row) {
  const Json body = Json::Parse(ToText(CompressionTool::LoadData<Bytes>(row["RawData"].AsText())));
  return body["playerData"]["playerdata"]["cCLId"].AsText();
}

class BackendTest : public WorldTest {
 protected:
  // After a call exactly one of the two is set.
  template <class Answer>
  struct Outcome {
    std::optional<Answer> answer;
    std::optional<BackendErrorCode> error;
  };

  // The clock is set before the first call, so everything a test makes carries the date in start_.
  BackendTest() { SetDate(start_); }
  void SetUp() override {
    WorldTest::SetUp();
    // Faults that a test adds to faults_ later still take effect on the calls that follow.
    game::WebSimulation::Begin({.faults = faults_});
  }
  ~BackendTest() override { StopEmbeddedServer(); }

  static void SetDate(DateTime date) {
    // The date is captured by value. After a restart of the server it has to be set again.
    EmbeddedServer().SetClock([date] { return date; });
  }

  // Makes one call and waits for its end. It also checks the rule for callbacks: none runs while
  // Call is still on the stack, and then just one of the two runs, once. The frames after the
  // first callback are there to catch a second.
  template <class Kind>
  Outcome<typename Kind::Answer> Try(Kind kind, const typename Kind::Request& request,
                                     std::optional<SessionContext> context = {}) {
    Outcome<typename Kind::Answer> outcome;
    int callBacks = 0;
    client_.Call(
        kind, request, [&](const auto& answer) { ++callBacks, outcome.answer = answer; },
        [&](const BackendError& error) { ++callBacks, outcome.error = error.code; }, context);
    EXPECT_EQ(callBacks, 0);
    RunUntil([&] { return callBacks > 0; });
    Frames(2);
    EXPECT_EQ(callBacks, 1);
    return outcome;
  }

  // Fails the test with the call's name on an error, but returns an empty answer so that the test
  // can go on.
  template <class Kind>
  Kind::Answer Do(Kind kind, const typename Kind::Request& request,
                  std::optional<SessionContext> context = {}) {
    auto outcome = Try(kind, request, context);
    EXPECT_EQ(outcome.error, std::nullopt) << kind.name;
    return outcome.answer.value_or(typename Kind::Answer());
  }

  // The second member lets the account be created if there is none for this id.
  SignInAnswer SignIn(std::string customId, SignInExtras extras = {}) {
    return Do(kSignIn, {{.value = customId}, true, extras});
  }

  // The services are made, and their tables with them, before a test looks into the database.
  static void InDatabase(const std::function<void(Transaction&)>& work) {
    EmbeddedServer().Prepare();
    EmbeddedServer().GetDatabase().Transact(work);
  }

  // Issuer and kind are given apart, so that a test can also present a token under the wrong kind.
  // The token is issued straight in the database, as no sign-in with the issuer takes place.
  Credential From(Issuer issuer, CredentialKind kind, std::string subject) {
    Credential credential{kind};
    InDatabase(
        [&](Transaction& db) { credential.value = IdentityStore(db, start_).IssueToken(issuer, subject); });
    return credential;
  }

  IdentityStore::NewUser NewIdentityUser() {
    IdentityStore::NewUser user;
    InDatabase([&](Transaction& db) { user = IdentityStore(db, start_).CreateUser(); });
    return user;
  }

  // Every committed change lengthens the log of so small a database.
  static std::string StoredBytes() {
    // SQLite holds committed changes in the "-wal" file until they are moved into the database, so
    // only both files together show all that is stored.
    std::string path = EmbeddedServer().Folder() + "/server.db";
    return Files::ReadText(path).value() + Files::ReadText(path + "-wal").value();
  }

  TestFolder folder_;
  Faults faults_;
  const DateTime start_ = DateTime::FromUnixSeconds(1'800'000'000);
  HttpBackend client_;
};

TEST_F(BackendTest, ASecondSignInFindsWhatTheFirstLeft) {
  // Without the wish to create an account, an unknown id is an error and leaves the client logged
  // out.
  EXPECT_EQ(Try(kSignIn, {{.value = "ann"}}).error, NoSuchAccount);
  EXPECT_FALSE(client_.IsLoggedIn());
  SignInAnswer first = SignIn("ann");
  EXPECT_TRUE(first.newlyCreated && client_.IsLoggedIn());
  EXPECT_FALSE(first.lastLogin || first.profile || first.statistics);

  // Quotes, dashes and a letter outside ASCII must come back unchanged, as data and not as part of
  // a statement.
  Do(kUpdateDisplayName, {"Änne'); --"});
  Do(kUpdateAvatarUrl, {"Foxes"});
  Do(kUpdateStatistics, {{{"PlayerLevel", 9}, {"IsOnGroup", 1}, {"ClanRole", 2}}});
  // The later value replaces the earlier one although it is lower. Of the three statistics sent,
  // only PlayerLevel is found again below.
  Do(kUpdateStatistics, {{{"PlayerLevel", 7}}});
  Do(kUpdateUserData, {{{"motto", "Pop"}}});
  Do(kAddCurrency, {"GO", 5});
  // Amounts are added to the balance: 5 and 6 make 11.
  EXPECT_EQ(Do(kAddCurrency, {"GO", 6}).amount, 11);

  // Closes the server between the calls, so what is found afterwards was stored and not merely
  // held in memory. The client keeps its session across the restart.
  StopEmbeddedServer();
  SetDate(start_ + TimeSpan::FromHours(1));
  EXPECT_THAT(Do(kGetStatistics, {{"Other"}}).statistics, IsEmpty())
      << "the session has outlasted the server";
  SignInAnswer second = SignIn("ann", {true, true, true, true, ProfileView{true, true}});
  EXPECT_EQ(second.playerId, first.playerId);
  EXPECT_EQ(second.entity, first.entity);
  EXPECT_FALSE(second.newlyCreated);
  // The login before this one, an hour earlier by the server's clock.
  EXPECT_EQ(second.lastLogin, start_);
  EXPECT_EQ(second.accountInfo.value().created, start_);
  EXPECT_EQ(second.profile.value().displayName, "Änne'); --");
  EXPECT_EQ(second.profile->avatarUrl, "");
  EXPECT_THAT(second.statistics.value(), ElementsAre(Statistic{"PlayerLevel", 7, 1}));
  EXPECT_EQ(second.userData, (TextMap{{"motto", "Pop"}}));
  EXPECT_EQ(second.currencies, (CurrencyBalances{{"GO", 11}}));
}

TEST_F(BackendTest, OthersSeeOnlyWhatIsPublic) {
  SignInAnswer ann = Do(kRegister, {"Ann", "open sesame"});
  Do(kUpdateDisplayName, {"Annie"});
  Do(kUpdateUserData, {{{"diary", "Dear"}}});
  // The last argument makes these entries public. The diary was written without it, so it is left
  // out of what bob gets, without an error.
  Do(kUpdateUserData, {{{"motto", "Pop"}, {"pet", "Fox"}}, true});
  SignIn("bob");
  EXPECT_EQ(Do(kGetUserData, {ann.playerId, {"diary", "motto"}}).data, (TextMap{{"motto", "Pop"}}));
  EXPECT_THAT(Do(kGetAccountInfo, {ann.playerId}), FieldsAre(ann.playerId, "", "Annie", start_));
  // The user name is shown only to its owner. Bob got an empty one for the same account.
  EXPECT_EQ(Do(kGetAccountInfo, {}, ann.context).userName, "Ann");
}

TEST_F(BackendTest, PasswordsTicketsAndTokensAreKeptOnlyAsHashes) {
  std::string token = NewIdentityUser().token;
  SignInAnswer made = Do(kRegister, {"Ann", "open sesame"});
  // User names are compared without regard to case, so "ANN" is taken and "ann" signs in.
  // Passwords are compared exactly.
  EXPECT_EQ(Try(kRegister, {"ANN", "another one"}).error, UserNameTaken);
  EXPECT_EQ(Try(kSignInWithPassword, {"Ann", "Open sesame"}).error, WrongNameOrPassword);
  EXPECT_EQ(Do(kSignInWithPassword, {"ann", "open sesame"}).playerId, made.playerId);
  std::string stored = StoredBytes();
  // The player's id must be found, which shows that the search works. Otherwise the checks below
  // would also pass on empty bytes.
  EXPECT_NE(stored.find(made.playerId), std::string::npos);
  for (const std::string& secret : {std::string("open sesame"), made.context.sessionTicket, token})
    EXPECT_EQ(stored.find(secret), std::string::npos) << secret;
}

TEST_F(BackendTest, LinksLeadToTheAccountUntilTheyAreUndone) {
  std::string ann = SignIn("ann").playerId;
  Credential social = From(Issuer::Social, CredentialKind::Social, "1");
  Credential code = From(Issuer::GamesPlatform, CredentialKind::GamesPlatform, "1");
  // The social credential is linked twice: repeating a link that exists is no error. Another
  // social identity on the same account is one, as the next check shows.
  for (const Credential& credential : {social, social, code, From(Issuer::Apple, CredentialKind::Apple, "1")})
    Do(kLink, credential);
  EXPECT_EQ(Try(kLink, From(Issuer::Social, CredentialKind::Social, "2")).error, AlreadyLinked);
  EXPECT_EQ(Try(kSignIn, {code}).error, InvalidToken) << "a code works once";
  // A token is bound to its issuer, so a social one doesn't pass as Apple's.
  EXPECT_EQ(Try(kSignIn, {From(Issuer::Social, CredentialKind::Apple, "1")}).error, InvalidToken);
  // A fresh code for the same subject leads to the same account.
  EXPECT_EQ(Do(kSignIn, {From(Issuer::GamesPlatform, CredentialKind::GamesPlatform, "1")}).playerId, ann);
  EXPECT_EQ(Do(kSignIn, {social}).playerId, ann);

  Do(kUnlink, {CredentialKind::Social});
  EXPECT_EQ(Try(kSignIn, {social}).error, NoSuchAccount);
  // The undone link is free again and makes a new account. The client is now signed in to that
  // one, whose only credential is the social one.
  EXPECT_NE(Do(kSignIn, {social, true}).playerId, ann);
  EXPECT_EQ(Try(kUnlink, {CredentialKind::Social}).error, Forbidden) << "the only way in";
  // The same text under another kind is another credential, so it doesn't lead to ann.
  EXPECT_NE(Do(kSignIn, {{CredentialKind::AndroidDevice, "ann"}, true}).playerId, ann);
}

TEST_F(BackendTest, TheClientSendsItsIdentityUsersToken) {
  auto [id, token] = NewIdentityUser();
  SignInAnswer ann = SignIn("ann");
  // The id of an identity user isn't accepted without the token that belongs to it. Once the
  // client knows both, it sends the token along by itself.
  EXPECT_EQ(Try(kLink, {.value = id}).error, InvalidToken);
  client_.SetIdentityUser(id, token);
  Do(kLink, {.value = id});
  EXPECT_EQ(SignIn(id).playerId, ann.playerId);
}

TEST_F(BackendTest, AGuestTakesTeamAndFriendsAlongToTheirAccount) {
  const auto playAs = [&](const IdentityStore::NewUser& user) {
    client_.SetIdentityUser(user.userId, user.token);
    return SignIn(user.userId).playerId;
  };
  const IdentityStore::NewUser known = NewIdentityUser(), stranger = NewIdentityUser();
  InDatabase([&](Transaction& db) {
    // These two identities have a social link, unlike the guest's. That difference decides below
    // whose belongings move.
    IdentityStore(db, start_).Link(Issuer::Social, "ann", known.userId);
    IdentityStore(db, start_).Link(Issuer::Social, "eve", stranger.userId);
  });
  const std::string ann = playAs(known);
  // Signs the identity out, so that the guest doesn't follow directly on ann's account as ann
  // later follows on the guest.
  client_.SetIdentityUser({}, {});

  const std::string guest = playAs(NewIdentityUser());
  Crowd crowd(EmbeddedServer());
  const std::string team = crowd.AddTeam({}).id, friends = crowd.AddPlayer({"friend"}).id;
  crowd.Join(team, guest, 2);
  crowd.AskForLives(guest);
  crowd.As(friends, [&](PlayerCall& call) {
    friends::SendRequest(call, Json::MakeObject({{"friendID", guest}}));
  });
  // Checks that the team, the mark of being in a team and the friend all belong to this player.
  // The guest's own mark must be 1 only while the guest is that player, so nothing is there twice.
  const auto expectAll = [&](const std::string& player) {
    crowd.As("", [&](PlayerCall& call) {
      EXPECT_EQ(teams::Get(call, team).ownerId, player);
      EXPECT_EQ(statistics::Get(call, player, statistics::kIsOnGroup), 1);
      EXPECT_EQ(statistics::Get(call, guest, statistics::kIsOnGroup), player == guest);
    });
    crowd.As(player, [&](PlayerCall& call) {
      const Json list = friends::GetList(call, {})["FriendList"]["Friends"];
      ASSERT_EQ(list.Size(), 1u);
      EXPECT_EQ(list.At(0)["FriendPlayFabId"], friends);
    });
  };
  expectAll(guest);
  // Going from the guest straight to a known account hands everything over.
  EXPECT_EQ(playAs(known), ann);
  expectAll(ann);
  // Ann's account is no guest's, so going on from it to another account moves nothing.
  playAs(stranger);
  expectAll(ann);
}

TEST_F(BackendTest, SessionsEnd) {
  SessionContext oldest = SignIn("ann").context;
  // With the first sign-in this makes just as many sessions as a player may have, so the oldest
  // still works.
  for (int i = 1; i < sessions::kMostPerPlayer; ++i) SignIn("ann");
  EXPECT_EQ(Do(kGetTime, {}, oldest).time, start_);
  // One more than the limit ends the oldest. Bob's sign-in then makes him the client's player, so
  // ann's session can't be renewed for her.
  SignIn("ann");
  SignIn("bob");
  EXPECT_EQ(Try(kGetTime, {}, oldest).error, NoSession);

  SignIn("ann");
  // The credentials are forgotten while the sign-in is on its way. It has to end in an error and
  // must not leave a session behind.
  bool hasFailed = false;
  client_.Call(kSignIn, {{.value = "ann"}}, {}, [&](const BackendError&) { hasFailed = true; });
  client_.ForgetAllCredentials();
  RunUntil([&] { return hasFailed; });
  EXPECT_EQ(Try(kGetTime, {}).error, NoSession);
}

TEST_F(BackendTest, ASessionThatEndsWithinARunIsRenewedOnceForAllCalls) {
  const SessionContext first = SignIn("ann").context;
  // Exactly the lifetime has passed, which is enough for the session to have ended.
  SetDate(start_ + sessions::kLifetime);
  int answers = 0;
  // The three calls start together, so all of them meet the ended session before any renewal could
  // be through.
  for (int i = 0; i < 3; ++i)
    client_.Call(kAddCurrency, {"GO", 1}, [&](const CurrencyAmount&) { ++answers; });
  RunUntil([&] { return answers == 3; });
  EXPECT_EQ(Do(kAddCurrency, {"GO", 1}, first).amount, 4) << "by the context that the game has kept";
  InDatabase([&](Transaction& db) {
    // Two rows are the ended session and the one renewal that all four calls share. A renewal for
    // each call would leave more.
    EXPECT_EQ(db.One("SELECT count(*) FROM sessions WHERE player = ?", first.playerId)->Int(0), 2);
  });

  // As when a damaged page has taken the account.
  InDatabase([](Transaction& db) {
    for (const Sql& part : {Sql("DELETE FROM sessions"), Sql("DELETE FROM currencies"),
                            Sql("DELETE FROM credentials"), Sql("DELETE FROM players")})
      db.Run(part);
  });
  // The balance starts again from nothing, so 1 is the whole amount, but the account is made anew
  // under the same identity.
  EXPECT_EQ(Do(kAddCurrency, {"GO", 1}, first).amount, 1) << "the game goes on as the same player";
  EXPECT_EQ(client_.Session()->entityId, first.entityId);

  // Where the way in is gone, a call fails as it did, and nobody else's session takes its place.
  SetDate(start_ + TimeSpan::FromDays(60));
  // The renewal itself is refused once, and the call reports that its session has ended. The next
  // call tries to renew again and succeeds.
  faults_.Add(Fault::Refuse, {.call = "SignIn", .times = 1});
  EXPECT_EQ(Try(kGetTime, {}).error, NoSession);
  Do(kGetTime, {});
  // Registering makes bob the client's player. The client has nothing to renew his session with,
  // and it doesn't go back to ann's either.
  Do(kRegister, {"Bob", "open sesame"});
  SetDate(start_ + TimeSpan::FromDays(90));
  EXPECT_EQ(Try(kGetTime, {}).error, NoSession) << "a password is not kept";
}

TEST_F(BackendTest, APlayerKeepsRowsThatOthersRead) {
  std::string ann = SignIn("ann").playerId;
  // A row that doesn't exist is a null result and not an error.
  EXPECT_TRUE(Do(kRunFunction, OnRow("GetDataFromTable", ann)).result.IsNull());
  for (const FunctionRequest& write :
       {OnRow("UpdateTableData", ann, Save("old")), OnRow("UpdateTableData", ann, Save("new")),
        OnRow("InsertDataToTable", "ann", Save("by custom id"))})
    EXPECT_FALSE(Do(kRunFunction, write).error);
  SessionContext annsSession = *client_.Session();

  SignIn("bob");
  EXPECT_EQ(PlaceIn(Do(kRunFunction, OnRow("GetDataFromTable", ann)).result), "new");
  // Part of a key finds nothing, although rows beginning with it exist.
  EXPECT_TRUE(Do(kRunFunction, OnRow("GetDataFromTable", "an")).result.IsNull());
  EXPECT_EQ(Do(kRunFunction, OnRow("GetDataFromTableExact", "ann")).result.At(0)["RowKey"], "ann");
  EXPECT_EQ(Do(kRunFunction, OnRow("DeleteTableData", ann)).error.value().name, "Forbidden");

  // Deleting a row that is already gone is no error, so a repeated deletion does no harm.
  for (int i = 0; i < 2; ++i)
    EXPECT_FALSE(Do(kRunFunction, OnRow("DeleteTableData", ann), annsSession).error);
  // The exact lookup answers with a list, which is empty where the other one gives null.
  EXPECT_EQ(Do(kRunFunction, OnRow("GetDataFromTableExact", ann)).result, Json::MakeArray());
}

// Two devices of a player would undo each other's saves.
TEST_F(BackendTest, ARowIsReplacedByWhoHasReadIt) {
  const std::string ann = SignIn("ann").playerId;
  // An empty revision stands for "there is no row yet", and write passes it on in that sense.
  const auto revision = [&] {
    const Json row = Do(kRunFunction, OnRow("GetDataFromTable", ann)).result;
    return row.IsNull() ? "" : row["Revision"].AsText();
  };
  // Takes the revision as JSON, so that a value of the wrong type can be sent too. Returns the
  // error's name, or nothing if the row was written.
  const auto write = [&](const Json& revision, const std::string& rawData) {
    FunctionRequest request = OnRow("UpdateTableData", ann, rawData);
    request.parameter.Set("revision", revision);
    const auto error = Do(kRunFunction, request).error;
    return error ? error->name : "";
  };
  // A revision for a row that doesn't exist is refused just like an outdated one.
  EXPECT_EQ(write("another", Save("first")), "RowChanged");
  EXPECT_EQ(write("", Save("first")), "");
  EXPECT_EQ(write("", Save("on another device")), "RowChanged");
  const std::string first = revision();
  EXPECT_EQ(write(first, Save("second")), "");
  // The revision was used up by the write before it. Whoever still holds it has to read the row
  // again first.
  EXPECT_EQ(write(first, Save("on another device")), "RowChanged");
  EXPECT_EQ(write(5, "x"), "MalformedCall");
  EXPECT_EQ(PlaceIn(Do(kRunFunction, OnRow("GetDataFromTable", ann)).result), "second");

  InDatabase([](Transaction& db) { db.Run("UPDATE table_rows SET raw_data = CAST(x'410042' AS TEXT)"); });
  EXPECT_EQ(write(revision(), Save("fourth")), "") << "nobody could read what was there";

  SignIn("bob");
  // Others can read the row but get no revision with it, and their write is forbidden before
  // revisions are compared.
  EXPECT_FALSE(Do(kRunFunction, OnRow("GetDataFromTable", ann)).result.Has("Revision"));
  EXPECT_EQ(write("", "x"), "Forbidden");
}

TEST_F(BackendTest, TitleDataIsReadAndEventsAreKept) {
  std::string ann = SignIn("ann").playerId;
  InDatabase([](Transaction& db) { db.Run("INSERT INTO title_data VALUES ('a', '1'), ('b', '2')"); });
  // No keys mean all entries. A key that doesn't exist, like "c" below, is left out of the answer.
  EXPECT_EQ(Do(kGetTitleData, {}).data.value().size(), 2u);
  EXPECT_EQ(Do(kGetTitleData, {{"b", "c"}}).data, (TextMap{{"b", "2"}}));

  Do(kWriteEvent, {"Saved", Json::MakeObject({{"size", 3}})});
  FunctionRequest write = OnRow("UpdateTableData", ann, "private");
  // The first write asks for no event and leaves none. The second leaves one that names the
  // function but holds nothing of the private data.
  Do(kRunFunction, write);
  write.generateEvent = true;
  Do(kRunFunction, write);
  InDatabase([&](Transaction& db) {
    EXPECT_EQ(db.One("SELECT group_concat(name || body) FROM player_events WHERE player = ?", ann)->Text(0),
              R"(Saved{"size":3},UpdateTableData{})");
  });
}

TEST_F(BackendTest, ABadLineIsOneErrorAndNoSession) {
  for (auto [fault, code] : {std::pair(Fault::Refuse, ServerFailure),
                             {Fault::Garble, UnreadableAnswer},
                             {Fault::Cut, Unreachable}}) {
    // Strikes one call only, so the sign-in after the loop goes through on the same client.
    faults_.Add(fault, {.times = 1});
    EXPECT_EQ(Try(kSignIn, {{.value = "ann"}, true}).error, code);
    EXPECT_FALSE(client_.IsLoggedIn());
  }
  std::string ann = SignIn("ann").playerId;
  // The fault is tied to the name of the function, not to RunFunction as a call, so reading a row
  // still works.
  faults_.Add(Fault::Refuse, {.call = "UpdateTableData"});
  EXPECT_EQ(Try(kRunFunction, OnRow("UpdateTableData", ann)).error, ServerFailure);
  Do(kRunFunction, OnRow("GetDataFromTable", ann));

  client_ = HttpBackend(0.05);
  faults_.Add(Fault::Stall);
  // A line that stalls ends in the same error as one that is cut, instead of leaving the call
  // open.
  EXPECT_EQ(Try(kGetTime, {}).error, Unreachable);
}

TEST_F(BackendTest, ForbiddenAndMalformedCallsAreRefusedAndChangeNothing) {
  IdentityStore::NewUser user = NewIdentityUser(), stranger = NewIdentityUser();
  std::string ann = SignIn("ann").playerId;
  Do(kRunFunction, OnRow("UpdateTableData", ann, "Ann's"));
  SignInAnswer bob = SignIn("bob");
  Do(kRunFunction, OnRow("UpdateTableData", "bob", "Bob's"));
  // With a balance of 1, adding 2147483647 below goes one past the largest 32-bit number.
  Do(kAddCurrency, {"GO", 1});

  struct Case {
    std::string call, body, error;
    std::optional<std::string> ticket;  // Bob's, unless another is given.
  };
  // Asks for an account to be created, so a sign-in that got through by mistake would show in the
  // database.
  auto signIn = [](std::string credential) {
    return R"({"titleId": "WUMPLE", "createAccount": true, "credential": {)" + credential + "}}";
  };
  // Asks for an event as well, so that a refused function which still wrote one would be noticed.
  auto function = [](std::string name, std::string members, std::string table = "PlayerData") {
    return R"({"generateEvent": true, "name": ")" + name + R"(", "parameter": {"tableID": ")" + table +
           "\", " + members + "}}";
  };
  const std::string annsRow = R"("rawData": "x", "rowKey": ")" + ann + '"';
  const std::string bobsRow = R"("rawData": "x", "rowKey": "bob")";
  // Each case is a call, its raw body, the expected error and, if it isn't Bob's, the ticket.
  // Cases with one good part and one bad part, such as the statistics whose second entry has no
  // name, show that nothing is stored by halves. The long texts and large numbers lie just past
  // what is accepted: 2147483648 no longer fits into 32 bits.
  std::vector<Case> cases = {
      {"Nope", "{}", "UnknownCall"},
      {"GetTime", "", "MalformedCall"},
      {"GetTime", "{", "MalformedRequest"},
      {"GetTime", "[]", "MalformedRequest"},
      {"GetTime", "{}", "NoSession", bob.playerId},
      {"GetTime", "{}", "NoSession", "' OR 1=1 --"},
      {"SignIn", R"({"titleId": "X", "createAccount": true, "credential": {"value": "c"}})", "WrongTitle"},
      {"SignIn", signIn(""), "MalformedCall"},
      {"SignIn", signIn(R"("value": 7)"), "MalformedCall"},
      {"SignIn", signIn(R"("value": "ann\u0000")"), "MalformedCall"},
      {"SignIn", signIn(R"("value": "c", "kind": 9)"), "MalformedCall"},
      {"SignIn", signIn(R"("value": "made up", "kind": 3)"), "InvalidToken"},
      {"SignIn", signIn(R"("value": ")" + ann + '"'), "Forbidden"},
      {"SignIn", signIn(R"("value": ")" + user.userId + '"'), "InvalidToken"},
      {"SignIn", signIn(R"("value": ")" + user.userId + R"(", "identityToken": ")" + stranger.token + '"'),
       "InvalidToken"},
      {"Register", R"({"titleId": "WUMPLE", "userName": "Cat", "password": "short"})", "MalformedCall"},
      {"Link", R"({"value": "ann"})", "LinkedToAnother"},
      {"Link", R"({"value": ")" + ann + "\"}", "Forbidden"},
      {"Unlink", R"({"kind": 0})", "Forbidden"},
      {"Unlink", R"({"kind": 3})", "NotLinked"},
      {"GetProfile", R"({"playerId": "' OR ''='"})", "NoSuchAccount"},
      {"UpdateDisplayName", R"({"displayName": "Bö"})", "NameRefused"},
      {"UpdateDisplayName", R"({"displayName": "    "})", "NameRefused"},
      {"UpdateDisplayName", R"({"displayName": "\u00A0\u2028\u200B\u2800\u3164"})", "NameRefused"},
      {"UpdateDisplayName", R"({"displayName": "\u0301\u0301\u0301"})", "NameRefused"},
      {"UpdateDisplayName", R"({"displayName": "Bob\nBob"})", "NameRefused"},
      {"UpdateDisplayName", R"({"displayName": ")" + std::string(26, 'b') + "\"}", "NameRefused"},
      {"UpdateStatistics", R"({"statistics": [{"name": "a", "value": 1}, {"value": 1}]})", "MalformedCall"},
      {"UpdateStatistics", R"({"statistics": [{"name": "a", "value": 2147483648}]})", "MalformedCall"},
      {"UpdateUserData", R"({"data": {"a": "", "b": ")" + std::string(10'001, 'x') + "\"}}", "LimitReached"},
      {"AddCurrency", R"({"currency": "GO", "amount": -1})", "MalformedCall"},
      {"AddCurrency", R"({"currency": "gold", "amount": 1})", "MalformedCall"},
      {"AddCurrency", R"({"currency": "GO", "amount": 2147483647})", "LimitReached"},
      {"WriteEvent", R"({"name": "e", "body": [1]})", "MalformedCall"},
      {"RunFunction", function("Nope", bobsRow), "UnknownCall"},
      {"RunFunction", function("UpdateTableData", annsRow + R"(, "playerId": ")" + ann + '"'), "Forbidden"},
      {"RunFunction", function("UpdateTableData", R"("rawData": "x", "rowKey": "ann")"), "Forbidden"},
      {"RunFunction", function("UpdateTableData", bobsRow + R"(, "partitionKey": "p")"), "Forbidden"},
      {"RunFunction", function("UpdateTableData", bobsRow, "ClanDataTable"), "Forbidden"},
      {"RunFunction", function("UpdateTableData", R"("rowKey": "bob")"), "MalformedCall"},
      {"RunFunction",
       function("UpdateTableData", R"("rowKey": "bob", "rawData": ")" + std::string(1'000'001, 'x') + '"'),
       "LimitReached"},
      {"RunFunction", function("InsertDataToTable", annsRow), "Forbidden"},
      {"RunFunction", function("InsertDataToTable", bobsRow), "RowExists"},
      {"RunFunction", function("InsertDataToTable", bobsRow + R"(, "createTable": true)", "Mine"),
       "Forbidden"},
      {"RunFunction", function("DeleteTableData", annsRow), "Forbidden"},
      {"RunFunction", function("DeleteTableData", R"("rowKey": "bob' OR ''='")"), "Forbidden"},
      {"RunFunction", function("DeleteTableData", R"("rowKey": "")"), "MalformedCall"},
      {"RunFunction", function("GetDataFromTable", bobsRow, "sessions"), "Forbidden"},
      {"RunFunction", function("GetDataFromTable", bobsRow + R"(, "ExactCoincidence": false)"), "Forbidden"},
      {"RunFunction", function("GetDataFromTable", bobsRow + R"(, "nTop": -1)"), "MalformedCall"},
      {"RunFunction", function("GetDataFromTableExact", R"("nTop": 50)"), "Forbidden"},
  };
  // The body suits only the last of these calls. All must answer NoSession nonetheless, so the
  // session is checked before the body. The empty ticket is given explicitly, as leaving it out
  // would mean Bob's.
  for (const char* call :
       {kLink.name, kUnlink.name, kGetAccountInfo.name, kGetProfile.name, kUpdateDisplayName.name,
        kUpdateAvatarUrl.name, kUpdateStatistics.name, kGetStatistics.name, kUpdateUserData.name,
        kGetUserData.name, kAddCurrency.name, kGetInventory.name, kGetTitleData.name, kGetTime.name,
        kWriteEvent.name, kRunFunction.name})
    cases.push_back({call, function("UpdateTableData", bobsRow), "NoSession", ""});

  // Taken once everything is prepared, so from here on any difference comes from a call that
  // should have been refused.
  const std::string before = StoredBytes();
  for (const Case& bad : cases) {
    // Names the case in a failure. The body is cut, as one of them is over a million characters
    // long.
    SCOPED_TRACE(bad.call + " " + bad.body.substr(0, 200));
    // Sent past the client, whose typed requests couldn't express most of these bodies.
    WebTransfer transfer =
        Web::Send({.url = HostOf() + "backend/" + bad.call,
                   .headers = {{"Authorization", "Bearer " + bad.ticket.value_or(bob.context.sessionTicket)}},
                   .body = bad.body});
    RunUntil([&] { return transfer.IsDone(); });
    WebAnswer answer = transfer.Answer().Result();
    // A function's error comes inside an answer.
    Json body = Json::Parse(answer.body);
    // A function's error is an object with a "name" inside a successful answer. Any other error is
    // the answer itself, with its name under "error".
    const Json& error = answer.IsSuccess() ? body["error"] : body;
    EXPECT_EQ(error[answer.IsSuccess() ? "name" : "error"].AsText(), bad.error);
    EXPECT_NE(error["message"].AsText(), "");
    // Compared as a truth value, so that a failure doesn't print the whole database. It ends the
    // test, because every later case would differ too.
    ASSERT_TRUE(StoredBytes() == before);
  }
}

}  // namespace
}  // namespace online
