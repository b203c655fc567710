#pragma once

#include <functional>
#include <map>
#include <string>

#include "online/backend/BackendCalls.h"
#include "online/backend/service/PlayerCall.h"
#include "online/backend/service/TableFunctions.h"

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

 private:
  using Route = std::function<engine::Json(const engine::HttpRequest& request, const engine::Json& body)>;

  template <class Request, class Result>
  void On(BackendCall<Request, Result> kind, Result (*handler)(PlayerCall&, const Request&));
  void OfferBoards();
  void OfferTeams();
  engine::Json SignIn(const engine::HttpRequest& request, const engine::Json& body);
  using EnterByHash = SignInAnswer(PlayerCall&, const PasswordRequest&, const std::string& hash);
  engine::Json EnterWithPassword(const engine::Json& body, EnterByHash* enter);
  engine::Json RunFunction(const engine::HttpRequest& request, const engine::Json& body);
  // Before the transaction, since it takes a while.
  void UnpackRecordIn(FunctionRequest& request, const engine::HttpRequest& asked);

  engine::Json Transact(const std::function<engine::Json(PlayerCall&)>& work);
  engine::Json TransactInSession(const engine::HttpRequest& request,
                                 const std::function<engine::Json(PlayerCall&)>& work);
  void RequireOurTitle(const std::string& titleId) const;

  Server& server_;
  std::string titleId_;
  TableFunctions tables_;
  std::map<std::string, Route> routes_;
  std::map<std::string, Function> functions_;
};

}  // namespace online
