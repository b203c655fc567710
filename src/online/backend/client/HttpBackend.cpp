/*
 * Makes the back-end's calls through CallService and keeps the session they are made in. Send
 * completes a request, picks its session and, for a sign-in, wraps onResult so that the answer
 * first fills the slot in session_. Ask makes the call; if it is refused with NoSession, Renewed
 * waits for a sign-in that the refused calls share, and Ask repeats the call once with the new
 * ticket. The coroutines hold the slot weakly, so one that signing out has replaced gets no new
 * session.
 */
#include "online/backend/client/HttpBackend.h"

#include "engine/device/Settings.h"
#include "online/ServiceCall.h"

namespace online {

using engine::Json;
using enum BackendErrorCode;

namespace {

bool IsSignIn(const std::string& call) {
  return call == calls::kSignIn.name || call == calls::kSignInWithPassword.name ||
         call == calls::kRegister.name;
}

// Null for a code that works once, and for a password, which isn't kept. Where the server has lost the
// account of a custom id it is made anew; a provider's may be linked to another player by now.
Json RepeatableSignIn(const std::string& call, Json request) {
  const CredentialKind kind = engine::FromJson<Credential>(request["credential"]).kind;
  if (call != calls::kSignIn.name || kind == CredentialKind::GamesPlatform) return {};
  if (kind != CredentialKind::CustomId) request.Set("createAccount", false);
  // Renew reads nothing but the context, so the extras need not be fetched again.
  request.Set("extras", engine::ToJson(SignInExtras()));
  return request;
}

// The back-end's own code goes before the status. Without one, status 503 gives ServerFailure and
// 404 gives MalformedCall.
BackendErrorCode CodeOf(const ServiceAnswer& answer) {
  if (answer.outcome == ServiceAnswer::Outcome::NoAnswer) return Unreachable;
  if (answer.outcome == ServiceAnswer::Outcome::Garbled) return UnreadableAnswer;
  if (answer.code != 0) return static_cast<BackendErrorCode>(answer.code);
  // The call did not get as far as the back-end, or its database failed.
  return answer.status >= 500 ? ServerFailure : MalformedCall;
}

}  // namespace

std::unique_ptr<Backend> Backend::MakeOwn() {
  return std::make_unique<HttpBackend>();
}

void HttpBackend::ForgetAllCredentials() {
  session_ = std::make_shared<SessionSlot>();
}

// The former token must be taken before identityToken_ is overwritten. A new token for the same
// user leaves it alone, and an empty userId clears it.
void HttpBackend::SetIdentityUser(std::string userId, std::string token) {
  if (userId != identityUserId_) formerToken_ = userId.empty() ? "" : identityToken_;
  identityUserId_ = std::move(userId);
  identityToken_ = std::move(token);
}

void HttpBackend::Send(const std::string& call, Json request, const std::optional<SessionContext>& context,
                       OnResult<Json> onResult, OnError onError) {
  if (call == calls::kLink.name) AddIdentityToken(request);
  if (call == calls::kSignIn.name) {
    AddIdentityToken(*request.Find("credential"));
    request.Set("formerToken", formerToken_);
  }
  if (IsSignIn(call)) {
    // Must come before RepeatableSignIn copies the request, so that a renewal names the same
    // title.
    if (request["titleId"].AsText().empty())
      request.Set("titleId", engine::Settings::Get("BACKEND_TITLE_ID"));
    onResult = BeginningSession(RepeatableSignIn(call, request), std::move(onResult), onError);
  }
  const std::optional<SessionContext>& current = session_->context;
  // The player's own context may be of a session that has been renewed since.
  const bool isOwn = current && (!context || context->playerId == current->playerId);
  // Another player's context is used as it stands; it goes without a slot, so Ask cannot renew it.
  const std::optional<SessionContext>& session = isOwn ? current : context;
  Ask({.service = kBackendService,
       .call = call,
       .body = std::move(request),
       .token = session ? session->sessionTicket : "",
       .timeLimit = timeLimit_},
      isOwn ? session_ : nullptr,
      [onResult = std::move(onResult), onError = std::move(onError)](const ServiceAnswer& answer) {
        if (answer.IsSuccess()) return onResult(answer.body);
        onError({CodeOf(answer), answer.message});
      });
}

engine::Task<> HttpBackend::Ask(ServiceRequest request, std::weak_ptr<SessionSlot> session,
                                std::function<void(const ServiceAnswer&)> onAnswer) {
  // Kept from before the wait, because a sign-in may meanwhile put another player into the same
  // slot, and the call must not be repeated in that player's name.
  const std::string playerId = session.expired() ? "" : session.lock()->context->playerId;
  ServiceAnswer answer = co_await CallService(request);
  if (!answer.IsSuccess() && CodeOf(answer) == NoSession) {
    const std::optional<SessionContext> renewed = co_await Renewed(session, request);
    // After a failed renewal the slot still holds the refused ticket, so the call is not repeated
    // and the caller gets the refusal.
    if (renewed && renewed->playerId == playerId && renewed->sessionTicket != request.token) {
      request.token = renewed->sessionTicket;
      answer = co_await CallService(std::move(request));
    }
  }
  onAnswer(answer);
}

// Nothing is held over a wait that would hide that the player signs out.
engine::Task<std::optional<SessionContext>> HttpBackend::Renewed(std::weak_ptr<SessionSlot> session,
                                                                 ServiceRequest refused) {
  std::optional<engine::Task<>> renewal;
  // Two calls refused with the same ticket share one renewal. A third, whose refusal arrives after
  // it, finds a different ticket in the slot and returns that at once.
  if (const auto slot = session.lock(); slot && slot->context->sessionTicket == refused.token) {
    if (!slot->renewal && !slot->signIn.IsNull()) slot->renewal = Renew(session, refused.timeLimit);
    // Copied, because Renew clears the slot's own while this one is awaited.
    renewal = slot->renewal;
  }
  if (renewal) co_await *renewal;
  const auto slot = session.lock();
  co_return slot ? slot->context : std::nullopt;
}

engine::Task<> HttpBackend::Renew(std::weak_ptr<SessionSlot> session, double timeLimit) {
  const ServiceAnswer answer = co_await CallService({.service = kBackendService,
                                                     .call = calls::kSignIn.name,
                                                     .body = session.lock()->signIn,
                                                     .timeLimit = timeLimit});
  const auto slot = session.lock();
  if (!slot) co_return;
  // Cleared even if the sign-in failed, so that a later refusal can start another.
  slot->renewal.reset();
  auto context = engine::FromJson<SessionContext>(answer.body["context"]);
  // A failed sign-in brings no ticket. One that yields another player is dropped too, as the
  // session must not change hands unnoticed.
  if (!context.sessionTicket.empty() && context.playerId == slot->context->playerId)
    slot->context = std::move(context);
}

void HttpBackend::AddIdentityToken(Json& credential) const {
  auto given = engine::FromJson<Credential>(credential);
  if (given.kind == CredentialKind::CustomId && given.value == identityUserId_)
    credential.Set("identityToken", identityToken_);
}

Backend::OnResult<Json> HttpBackend::BeginningSession(Json signIn, OnResult<Json> onResult,
                                                      OnError onError) const {
  return [slot = std::weak_ptr(session_), signIn = std::move(signIn), onResult = std::move(onResult),
          onError = std::move(onError)](const Json& answer) mutable {
    auto context = engine::FromJson<SessionContext>(answer["context"]);
    if (context.sessionTicket.empty()) return onError({UnreadableAnswer, "The answer holds no session"});
    if (slot.expired()) return onError({NoSession, "The player signed out meanwhile"});
    *slot.lock() = {std::move(context), signIn};
    // Called once the slot is filled, so that calls made from within it already use the new
    // session.
    onResult(answer);
  };
}

}  // namespace online
