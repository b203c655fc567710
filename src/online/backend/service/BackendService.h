#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <string>

#include "online/backend/BackendCalls.h"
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
  std::unique_lock<std::mutex> TakeTurn();
  std::string Hashed(const PasswordRequest& request, const engine::Json& salt);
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
  // Held for the hashing of a password, and while others' saves that are larger than any game's are read.
  std::mutex slowWork_;
  Newcomers newcomers_;
  TableFunctions tables_;
  std::map<std::string, Route> routes_;
  std::map<std::string, Function> functions_;
};

}  // namespace online
