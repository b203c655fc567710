/*
 * Runs JSON calls: JsonService finds the handler by the path, checks method and body, and runs the
 * handler within a single transaction. Refusals leave as a ServiceError, for the caller to turn
 * into an answer.
 */
#include "online/server/Service.h"

#include "online/server/Server.h"

namespace online {

using engine::Json;

std::string Call::Token() const {
  return TokenOf(request);
}

std::string TokenOf(const engine::HttpRequest& request) {
  constexpr std::string_view kScheme = "Bearer ";
  std::string given = request.headers.Get("Authorization");
  return given.starts_with(kScheme) ? given.substr(kScheme.size()) : "";
}

Json JsonBodyOf(const engine::HttpRequest& request) {
  try {
    Json body = Json::Parse(request.body);
    // An array or a number parses well and still falls through to the refusal below.
    if (body.IsObject()) return body;
  } catch (const engine::JsonError&) {
    // Its text quotes the body, which may hold a password.
  }
  throw ServiceError(400, "MalformedRequest", "The body must be a JSON object");
}

void RequireShort(const engine::HttpRequest& request) {
  if (request.body.size() > 8'000) throw ServiceError(413, "TooLong", "The body is too long");
}

engine::HttpAnswer JsonAnswer(const Json& body, int status) {
  return {.status = status, .body = body.Write(), .headers = {{"Content-Type", "application/json"}}};
}

engine::HttpAnswer JsonService::Answer(const engine::HttpRequest& request) {
  // Without its slash: "/Add" looks up "Add", and a bare "/" an empty name.
  auto handler = handlers_.find(request.path.substr(1));
  if (handler == handlers_.end()) throw ServiceError(404, "UnknownCall", "The service has no such call");
  if (request.method != "POST") throw ServiceError(405, "MethodNotAllowed", "A call must be a POST");
  const Json body = JsonBodyOf(request);
  Json result;
  // Opened last, so that a request refused above costs no transaction.
  server_.GetDatabase().Transact([&](Transaction& db) {
    Call call{request, body, db, server_.Now()};
    result = handler->second(call);
  });
  return JsonAnswer(result);
}

}  // namespace online
