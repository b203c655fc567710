/*
 * Turns a ServiceRequest into one HTTP request and whatever comes back into one ServiceAnswer. The
 * Task form builds the request with ToWeb, waits for the web layer and lets FromWeb sort the
 * result into an outcome. The callback form runs the same path and hands the answer on through
 * Deliver, so both treat failures alike.
 */
#include "online/ServiceCall.h"

#include "engine/web/Web.h"
#include "online/Hosts.h"

namespace online {
namespace {

using engine::Json;
using Outcome = ServiceAnswer::Outcome;

// An empty token sends no Authorization header at all, and a null body goes out as "{}", so the
// service gets an object either way.
engine::WebRequest ToWeb(const ServiceRequest& request) {
  engine::WebRequest web{.url = HostOf(request.hostSetting) + request.service + "/" + request.call,
                         .headers = {{"Content-Type", "application/json"}},
                         .body = request.body.IsNull() ? "{}" : request.body.Write(),
                         .connectLimit = request.timeLimit,
                         .silenceLimit = request.timeLimit,
                         .totalLimit = request.timeLimit};
  if (!request.token.empty()) web.headers.Add("Authorization", "Bearer " + request.token);
  return web;
}

std::optional<Json> TryParse(const std::string& text) try {
  return Json::Parse(text);
} catch (const engine::JsonError&) {
  return {};
}

// The order of the tests decides the outcome. A transport failure comes first and keeps the
// default NoAnswer; only then does the status count.
ServiceAnswer FromWeb(const engine::WebAnswer& web) {
  if (!web.failure.empty()) return {.status = web.status, .error = "NoAnswer", .message = FailureOf(web)};
  std::optional<Json> parsed = TryParse(web.body);
  if (web.IsSuccess() && parsed)
    return {.outcome = Outcome::Success, .status = web.status, .body = std::move(*parsed)};
  if (web.IsSuccess())
    return {.outcome = Outcome::Garbled,
            .status = web.status,
            .error = "Garbled",
            .message = "The server's answer cannot be read"};
  // An error page that is no JSON becomes a null body here, so the texts below fall back: error to
  // "HttpError", message to FailureOf.
  const Json body = parsed.value_or(Json());
  return {.outcome = Outcome::Refused,
          .status = web.status,
          .body = body,
          .error = body["error"].AsText("HttpError"),
          .code = static_cast<int>(body["code"].AsInt()),
          .message = body["message"].AsText(FailureOf(web))};
}

// Both parameters are taken by value because the coroutine outlives the caller's statement. An
// empty onAnswer is allowed and drops the answer.
engine::Task<> Deliver(engine::Task<ServiceAnswer> call, std::function<void(const ServiceAnswer&)> onAnswer) {
  ServiceAnswer answer = co_await call;
  if (onAnswer) onAnswer(answer);
}

}  // namespace

engine::Task<ServiceAnswer> CallService(ServiceRequest request) {
  co_return FromWeb(co_await engine::Web::Send(ToWeb(request)));
}

void CallService(ServiceRequest request, std::function<void(const ServiceAnswer&)> onAnswer) {
  Deliver(CallService(std::move(request)), std::move(onAnswer));
}

}  // namespace online
