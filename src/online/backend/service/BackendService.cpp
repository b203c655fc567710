/*
 * Takes a POST to its answer through two tables of names: Answer looks up the path in routes_, and
 * one of those routes, RunFunction, looks up the name in the body in functions_. On makes a route
 * of a plain handler by reading its request, running it for the session's player and turning its
 * result into JSON. Database work goes through Transact, which gives the handler a PlayerCall; the
 * sign-ins use it directly, the rest by way of TransactInSession. A handler refuses by throwing,
 * which passes out through the transaction.
 */
#include "online/backend/service/BackendService.h"

#include "engine/device/Settings.h"
#include "online/backend/service/Accounts.h"
#include "online/backend/service/Belongings.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/backend/service/PlayerDataRule.h"
#include "online/backend/service/Profiles.h"
#include "online/backend/service/Schema.h"
#include "online/backend/service/Sessions.h"
#include "online/backend/service/Title.h"
#include "online/identity/IdentityStore.h"
#include "online/server/Server.h"
#include "online/server/boards/Board.h"
#include "online/server/boards/PlayerBoards.h"
#include "online/server/boards/Statistics.h"
#include "online/server/boards/TeamBoards.h"
#include "online/server/teams/Groups.h"
#include "online/server/teams/TeamFunctions.h"
#include "online/server/teams/TeamTables.h"
#include "online/server/teams/Teams.h"

namespace online {

using engine::HttpRequest;
using engine::Json;
using engine::ToJson;
using enum BackendErrorCode;

std::unique_ptr<Service> MakeBackendService(Server& server) {
  return std::make_unique<BackendService>(server, engine::Settings::Get("BACKEND_TITLE_ID"));
}

// The routes keep this, and some functions &tables_, so the service must stay at one address as
// long as it answers.
BackendService::BackendService(Server& server, std::string titleId)
    : server_(server), titleId_(std::move(titleId)) {
  server.GetDatabase().Define(IdentityStore::Tables());
  server.GetDatabase().Define(BackendSchema());
  server.GetDatabase().Define(friends::Tables());
  server.GetDatabase().Define(mail::Tables());

  // These three are entered by hand, for On would ask for the session that they are there to
  // begin.
  routes_[calls::kSignIn.name] = std::bind_front(&BackendService::SignIn, this);
  routes_[calls::kSignInWithPassword.name] = [this](const HttpRequest&, const Json& body) {
    return EnterWithPassword(body, accounts::SignInWithPassword);
  };
  routes_[calls::kRegister.name] = [this](const HttpRequest&, const Json& body) {
    return EnterWithPassword(body, accounts::Register);
  };
  On(calls::kLink, accounts::Link);
  On(calls::kUnlink, accounts::Unlink);
  On(calls::kGetAccountInfo, profiles::GetAccountInfo);
  On(calls::kGetProfile, profiles::GetProfile);
  On(calls::kUpdateDisplayName, profiles::UpdateDisplayName);
  On(calls::kUpdateAvatarUrl, profiles::UpdateAvatarUrl);
  On(calls::kUpdateUserData, belongings::UpdateUserData);
  On(calls::kGetUserData, belongings::GetUserData);
  On(calls::kAddCurrency, belongings::AddCurrency);
  On(calls::kGetInventory, belongings::GetInventory);
  On(calls::kGetTitleData, title::GetData);
  On(calls::kGetTime, title::GetTime);
  On(calls::kWriteEvent, title::WriteEvent);
  // By hand too, since a function has work to do before and after its transaction.
  routes_[calls::kRunFunction.name] = std::bind_front(&BackendService::RunFunction, this);

  // The keys are the names that callers send, so a function under a new key is unknown to whoever
  // sends the old one.
  functions_["AcceptFriend"] = friends::Accept;
  functions_["BlockUser"] = friends::Block;
  functions_["CheckFriendStatus"] = friends::CheckStatus;
  functions_["ForceAddFriend"] = friends::ForceAdd;
  functions_["GetFriendsList"] = friends::GetList;
  functions_["RemoveFriend"] = friends::Remove;
  functions_["SendFriendRequest"] = friends::SendRequest;
  functions_["UnblockUser"] = friends::Unblock;

  functions_["ClaimInboxMessage"] = mail::ClaimMessage;
  functions_["DeleteInboxMessage"] = mail::DeleteMessage;
  functions_["GetInboxMessages"] = mail::GetMessages;
  functions_["SendLifeToFriend"] = mail::SendLife;

  // Bound to a pointer, not to a copy, so the rules added below and in OfferTeams count here too.
  functions_["DeleteTableData"] = std::bind_front(&TableFunctions::Delete, &tables_);
  functions_["GetDataFromTable"] = std::bind_front(&TableFunctions::GetRow, &tables_);
  functions_["GetDataFromTableExact"] = std::bind_front(&TableFunctions::GetRows, &tables_);
  functions_["InsertDataToTable"] = std::bind_front(&TableFunctions::Insert, &tables_);
  functions_["UpdateTableData"] = std::bind_front(&TableFunctions::Update, &tables_);

  tables_.AddRule(std::make_unique<PlayerDataRule>());
  OfferBoards();
  OfferTeams();
}

engine::HttpAnswer BackendService::Answer(const HttpRequest& request) {
  // substr drops the leading slash: /Abc finds the route Abc. The body is parsed last, once the
  // call is known and is a POST.
  auto route = routes_.find(request.path.substr(1));
  Require(route != routes_.end(), UnknownCall, "The back-end has no such call");
  Require(request.method == "POST", MalformedCall, "A call must be a POST");
  return JsonAnswer(route->second(request, JsonBodyOf(request)));
}

void BackendService::OfferBoards() {
  server_.GetDatabase().Define(Board::Tables());
  server_.GetDatabase().Define(statistics::Tables());

  On(calls::kUpdateStatistics, playerboards::UpdateStatistics);
  On(calls::kGetStatistics, playerboards::GetStatistics);
  On(calls::kGetLeaderboard, playerboards::GetPage);
  On(calls::kGetLeaderboardAroundPlayer, playerboards::GetAroundPlayer);
  On(calls::kGetFriendLeaderboard, playerboards::GetFriends);
  On(calls::kGetStatisticVersions, playerboards::GetVersions);
  functions_[functions::kUpdateStatisticsOfPlayer] = playerboards::UpdateStatisticsOfPlayer;

  On(calls::kGetEntityLeaderboard, teamboards::GetPage);
  On(calls::kGetLeaderboardForEntities, teamboards::GetEntries);
  On(calls::kGetLeaderboardAroundEntity, teamboards::GetAroundTeam);
  On(calls::kGetFriendLeaderboardForEntity, teamboards::GetFriends);
  On(calls::kDeleteLeaderboardEntries, teamboards::DeleteEntries);
  On(calls::kGetEntityStatistics, teamboards::GetStatistics);
  On(calls::kGetStatisticsForEntities, teamboards::GetStatisticsOfSeveral);
  functions_[functions::kUpdateEntityStatistic] = teamboards::UpdateStatistics;
  functions_[functions::kUpdateLeaderboardEntries] = teamboards::UpdateEntries;
}

// Request and Result are deduced from the call and from the handler, so a pair that does not fit
// fails to compile. The body is here and not in the header, so On can be used in this file alone.
template <class Request, class Result>
void BackendService::On(BackendCall<Request, Result> kind, Result (*handler)(PlayerCall&, const Request&)) {
  // The handler is captured by value because the route outlives this call. The request is read
  // inside the session, so a caller without one is refused before its fields are looked at.
  routes_[kind.name] = [this, handler](const HttpRequest& asked, const Json& body) {
    return TransactInSession(
        asked, [&](PlayerCall& call) { return ToJson(handler(call, ReadRequest<Request>(body))); });
  };
}

void BackendService::OfferTeams() {
  server_.GetDatabase().Define(teams::Tables());
  On(calls::kGetGroup, groups::Get);
  On(calls::kListMembership, groups::ListMembership);
  On(calls::kListMembershipOpportunities, groups::ListOpportunities);
  On(calls::kApplyToGroup, groups::Apply);
  On(calls::kListGroupApplications, groups::ListApplications);
  On(calls::kAcceptGroupApplication, groups::AcceptApplication);
  On(calls::kRemoveGroupApplication, groups::RemoveApplication);
  On(calls::kInviteToGroup, groups::Invite);
  On(calls::kListGroupInvitations, groups::ListInvitations);
  On(calls::kRemoveGroupInvitation, groups::RemoveInvitation);
  On(calls::kRemoveMembers, groups::RemoveMembers);
  On(calls::kCreateRole, groups::CreateRole);
  On(calls::kUpdateRole, groups::UpdateRole);
  On(calls::kChangeMemberRole, groups::ChangeMemberRole);
  // A name that is in functions_ already would be overwritten without a word.
  for (const teams::NamedFunction& function : teams::Functions()) functions_[function.name] = function.run;
  teams::AddTableRules(tables_);
}

Json BackendService::SignIn(const HttpRequest&, const Json& body) {
  auto request = ReadRequest<SignInRequest>(body);
  RequireOurTitle(request.titleId);
  return Transact([&](PlayerCall& call) { return ToJson(accounts::SignIn(call, request)); });
}

// The hash is slow on purpose, and so is made between two transactions, where it holds up nobody else.
Json BackendService::EnterWithPassword(const Json& body, EnterByHash* enter) {
  const auto request = ReadRequest<PasswordRequest>(body);
  RequireOurTitle(request.titleId);
  // Transact hands out Json alone, so the salt travels as one. Nothing else is read here: whether
  // the name exists or is taken is asked in the second transaction, together with what follows
  // from it.
  const Json salt = Transact([](PlayerCall& call) { return accounts::ServerSalt(call.db); });
  const std::string hash = accounts::HashPassword(request, salt.AsText());
  return Transact([&](PlayerCall& call) { return ToJson(enter(call, request, hash)); });
}

Json BackendService::RunFunction(const HttpRequest& asked, const Json& body) {
  auto request = ReadRequest<FunctionRequest>(body);
  // Outside the try, so a refusal here is the call's own error, not a function's.
  UnpackRecordIn(request, asked);
  // Parts two sorts of refusal. Until the function runs, as with a dead session or an unknown
  // name, the call itself fails; after that, the call is answered and its answer carries the
  // error.
  bool hasBegun = false;
  decltype(PlayerCall::afterwards) afterwards;
  try {
    FunctionAnswer answer;
    answer.result = TransactInSession(asked, [&](PlayerCall& call) {
      auto function = functions_.find(request.name);
      Require(function != functions_.end(), UnknownCall, "The back-end has no such function");
      if (request.generateEvent) title::WriteEvent(call, {.name = request.name});
      hasBegun = true;
      Json result = function->second(call, request.parameter);
      // The PlayerCall ends with its transaction, so what it wants done afterwards is moved out,
      // to run only once the transaction is through.
      afterwards = std::move(call.afterwards);
      return result;
    });
    if (afterwards) afterwards(answer.result);
    return ToJson(answer);
  } catch (const Refusal& refusal) {
    // Caught out here, where the transaction has been undone.
    if (!hasBegun) throw;
    return ToJson(
        FunctionAnswer{.error = FunctionError{refusal.name, refusal.what(), body["name"].AsText()}});
  }
}

void BackendService::UnpackRecordIn(FunctionRequest& request, const HttpRequest& asked) {
  const bool isNewTeam = request.name == "CreateClanFunction";
  // A new team has its record under CustomData, a table that holds records under rawData; all
  // other functions leave here without the extra transaction.
  if (!isNewTeam && !tables_.HoldsRecords(request.parameter["tableID"].AsText())) return;
  // Unpacking takes a while, so only for who is signed in, which this makes sure of.
  TransactInSession(asked, [](PlayerCall&) { return Json(); });
  teams::UnpackRecord(request.parameter, isNewTeam ? "CustomData" : "rawData");
}

Json BackendService::Transact(const std::function<Json(PlayerCall&)>& work) {
  Json result;
  server_.GetDatabase().Transact([&](Transaction& db) {
    // One time for the whole work, and no player yet: playerId is set by a sign-in or by
    // TransactInSession.
    PlayerCall call{.db = db, .now = server_.Now()};
    result = work(call);
  });
  return result;
}

Json BackendService::TransactInSession(const HttpRequest& request,
                                       const std::function<Json(PlayerCall&)>& work) {
  return Transact([&](PlayerCall& call) {
    // The token alone names the caller, and this must come before the work, which reads
    // call.playerId.
    call.playerId = sessions::PlayerOf(call, TokenOf(request));
    return work(call);
  });
}

// Asked by signing in and registering alone; the later calls carry a session that began with one
// of these.
void BackendService::RequireOurTitle(const std::string& titleId) const {
  Require(titleId == titleId_, WrongTitle, "This server is the back-end of another title");
}

}  // namespace online
