#pragma once

#include <functional>
#include <map>
#include <string>

#include "online/backend/BackendCalls.h"
#include "online/backend/service/FairQueue.h"
#include "online/backend/service/KnownHouseholds.h"
#include "online/backend/service/LastRoom.h"
#include "online/backend/service/PasswordGuard.h"
#include "online/backend/service/PlayerCall.h"
#include "online/backend/service/TableFunctions.h"
#include "online/server/Newcomers.h"

namespace online {

// Answers the calls of BackendCalls.h, each out of one transaction. All but the sign-ins need a live session,
// and a handler knows the caller from that alone. A new call or server function is a handler and a line in
// the constructor.
class BackendService final : public Service {
 public:
  // Refuses by throwing a Refusal, which the caller gets as the function's error.
  using Function = std::function<engine::Json(PlayerCall&, const engine::Json& parameter)>;

  BackendService(Server& server, std::string titleId);

  engine::HttpAnswer Answer(const engine::HttpRequest& request) override;
  // Of a server function, its name.
  std::string NameOf(const engine::HttpRequest& request) const override;

 private:
  using Route = std::function<engine::Json(const engine::HttpRequest& request, const engine::Json& body)>;

  template <class Request, class Result>
  void On(BackendCall<Request, Result> kind, Result (*handler)(PlayerCall&, const Request&));
  void OfferBoards();
  void OfferTeams();
  engine::Json SignIn(const engine::HttpRequest& request, const engine::Json& body);
  PasswordRequest ReadPasswordRequest(const engine::Json& body) const;
  engine::Json SignInWithPassword(const engine::HttpRequest& request, const engine::Json& body);
  engine::Json Register(const engine::HttpRequest& request, const engine::Json& body);
  engine::Json RunFunction(const engine::HttpRequest& request, const engine::Json& body);
  engine::Json Admitted(const PlayerCall& call, const SignInAnswer& answer);
  // Before the transaction, since it takes a while.
  void UnpackRecordIn(FunctionRequest& request) const;

  engine::Json Transact(const engine::HttpRequest& request,
                        const std::function<engine::Json(PlayerCall&)>& work);
  engine::Json TransactInSession(const engine::HttpRequest& request,
                                 const std::function<engine::Json(PlayerCall&)>& work);
  void RequireOurTitle(const std::string& titleId) const;
  void RequireSession(const engine::HttpRequest& request);

  Server& server_;
  std::string titleId_;
  PasswordGuard passwords_;
  KnownHouseholds households_;
  // For the hashing of a password, which takes a processor for a moment. They leave threads of the web
  // server, which has 32, for those who play.
  FairQueue signIns_{server_, 2, 12}, registrations_{server_, 1, 4};
  // For reading others' saves that are larger than any game's: one takes up to a quarter of a second. Nobody
  // waits for a turn, since that would take the few threads that answer the rest of the same game.
  FairQueue largeSaves_{server_, 1, 0};
  Newcomers newcomers_;
  LastRoom lastRoom_;
  TableFunctions tables_;
  std::map<std::string, Route> routes_;
  std::map<std::string, Function> functions_;
};

}  // namespace online
