#include "online/backend/client/HttpBackend.h"

#include "engine/base/PerRun.h"
#include "engine/machine/Settings.h"
#include "online/ServiceCall.h"

namespace online {

using engine::Json;
using enum BackendErrorCode;

namespace {

std::unique_ptr<Backend>& Current() {
  static engine::PerRun<std::unique_ptr<Backend>> backend;
  return *backend;
}

bool IsSignIn(const std::string& call) {
  return call == calls::kSignIn.name || call == calls::kSignInWithPassword.name ||
         call == calls::kRegister.name;
}

BackendErrorCode CodeOf(const ServiceAnswer& answer) {
  if (answer.outcome == ServiceAnswer::Outcome::NoAnswer) return Unreachable;
  if (answer.outcome == ServiceAnswer::Outcome::Garbled) return UnreadableAnswer;
  if (answer.code != 0) return static_cast<BackendErrorCode>(answer.code);
  // The call did not get as far as the back-end, or its database failed.
  return answer.status >= 500 ? ServerFailure : MalformedCall;
}

}  // namespace

Backend& Backend::Instance() {
  if (!Current()) Current() = std::make_unique<HttpBackend>();
  return *Current();
}

void Backend::Use(std::unique_ptr<Backend> backend) {
  Current() = std::move(backend);
}

void HttpBackend::ForgetAllCredentials() {
  session_ = std::make_shared<SessionSlot>();
}

void HttpBackend::SetIdentityUser(std::string userId, std::string token) {
  identityUserId_ = std::move(userId);
  identityToken_ = std::move(token);
}

void HttpBackend::Send(const std::string& call, Json request, const std::optional<SessionContext>& context,
                       OnResult<Json> onResult, OnError onError) {
  if (call == calls::kLink.name) AddIdentityToken(request);
  if (call == calls::kSignIn.name) AddIdentityToken(*request.Find("credential"));
  if (IsSignIn(call)) {
    if (request["titleId"].AsText().empty())
      request.Set("titleId", engine::Settings::Get("BACKEND_TITLE_ID"));
    onResult = BeginningSession(std::move(onResult), onError);
  }
  const SessionSlot& session = context ? context : *session_;
  CallService({.service = kBackendService,
               .call = call,
               .body = std::move(request),
               .token = session ? session->sessionTicket : "",
               .timeLimit = timeLimit_},
              [onResult = std::move(onResult), onError = std::move(onError)](const ServiceAnswer& answer) {
                if (answer.IsSuccess()) return onResult(answer.body);
                onError({CodeOf(answer), answer.message});
              });
}

void HttpBackend::AddIdentityToken(Json& credential) const {
  auto given = engine::FromJson<Credential>(credential);
  if (given.kind == CredentialKind::CustomId && given.value == identityUserId_)
    credential.Set("identityToken", identityToken_);
}

Backend::OnResult<Json> HttpBackend::BeginningSession(OnResult<Json> onResult, OnError onError) const {
  return [slot = std::weak_ptr(session_), onResult = std::move(onResult),
          onError = std::move(onError)](const Json& answer) {
    auto context = engine::FromJson<SessionContext>(answer["context"]);
    if (context.sessionTicket.empty()) return onError({UnreadableAnswer, "The answer holds no session"});
    if (slot.expired()) return onError({NoSession, "The player signed out meanwhile"});
    *slot.lock() = std::move(context);
    onResult(answer);
  };
}

}  // namespace online
