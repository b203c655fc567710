#pragma once

#include <memory>

#include "engine/routines/Task.h"
#include "online/ServiceCall.h"
#include "online/backend/client/Backend.h"

namespace online {

// The client of our own back-end, inside the game or wherever the settings say. Where the server has ended
// the player's session, the client signs in again as before, and repeats the call once.
class HttpBackend final : public Backend {
 public:
  // The time limit is in seconds, for each call.
  explicit HttpBackend(double timeLimit = 15) : timeLimit_(timeLimit) {}

  std::optional<SessionContext> Session() const override { return session_->context; }
  void ForgetAllCredentials() override;
  void SetIdentityUser(std::string userId, std::string token) override;

 private:
  struct SessionSlot {
    std::optional<SessionContext> context;
    // The request that began the session; null where that works only once.
    engine::Json signIn;
    // While it is begun anew, for all calls that were refused.
    std::optional<engine::Task<>> renewal;
  };

  void Send(const std::string& call, engine::Json request, const std::optional<SessionContext>& context,
            OnResult<engine::Json> onResult, OnError onError) override;
  void AddIdentityToken(engine::Json& credential) const;
  OnResult<engine::Json> BeginningSession(engine::Json signIn, OnResult<engine::Json> onResult,
                                          OnError onError) const;
  // The session is that of the request, if it can be renewed.
  static engine::Task<> Ask(ServiceRequest request, std::weak_ptr<SessionSlot> session,
                            std::function<void(const ServiceAnswer&)> onAnswer);
  static engine::Task<std::optional<SessionContext>> Renewed(std::weak_ptr<SessionSlot> session,
                                                             ServiceRequest refused);
  static engine::Task<> Renew(std::weak_ptr<SessionSlot> session, double timeLimit);

  double timeLimit_;
  // Signing out makes a new slot, by which a sign-in on its way knows that it has been overtaken.
  std::shared_ptr<SessionSlot> session_ = std::make_shared<SessionSlot>();
  std::string identityUserId_;
  std::string identityToken_;
  // Of the user before, unless that one has signed out.
  std::string formerToken_;
};

}  // namespace online
