#pragma once

#include <memory>

#include "online/backend/client/Backend.h"

namespace online {

// The client of our own back-end, inside the game or wherever the settings say.
class HttpBackend final : public Backend {
 public:
  // The time limit is in seconds, for each call.
  explicit HttpBackend(double timeLimit = 15) : timeLimit_(timeLimit) {}

  std::optional<SessionContext> Session() const override { return *session_; }
  void ForgetAllCredentials() override;
  void SetIdentityUser(std::string userId, std::string token) override;

 private:
  using SessionSlot = std::optional<SessionContext>;

  void Send(const std::string& call, engine::Json request, const std::optional<SessionContext>& context,
            OnResult<engine::Json> onResult, OnError onError) override;
  void AddIdentityToken(engine::Json& credential) const;
  OnResult<engine::Json> BeginningSession(OnResult<engine::Json> onResult, OnError onError) const;

  double timeLimit_;
  // Signing out makes a new slot, by which a sign-in on its way knows that it has been overtaken.
  std::shared_ptr<SessionSlot> session_ = std::make_shared<SessionSlot>();
  std::string identityUserId_;
  std::string identityToken_;
};

}  // namespace online
