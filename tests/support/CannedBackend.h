/*
 * Stands in for a backend in tests: the result is parsed and wrapped once at construction, then
 * handed to each caller before Send returns, while errors are not reported.
 */
#pragma once

#include "engine/base/Json.h"
#include "online/backend/client/Backend.h"

namespace online {

// Gives every function the same answer, at once.
class CannedBackend final : public Backend {
 public:
  explicit CannedBackend(std::string_view result)
      : answer_(engine::ToJson(FunctionAnswer{.result = engine::Json::Parse(result)})) {}

  std::optional<SessionContext> Session() const override { return {}; }
  void ForgetAllCredentials() override {}
  void SetIdentityUser(std::string, std::string) override {}

  const engine::Json& LastRequest() const { return lastRequest_; }

 private:
  void Send(const std::string&, engine::Json request, const std::optional<SessionContext>&,
            OnResult<engine::Json> onResult, OnError) override {
    // Stored before the callback runs, so the callback can already read LastRequest.
    lastRequest_ = std::move(request);
    onResult(answer_);
  }

  engine::Json answer_, lastRequest_;
};

}  // namespace online
