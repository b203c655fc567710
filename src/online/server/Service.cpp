#include "online/server/Service.h"

#include "online/codec/JsonSize.h"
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

Json JsonBodyOf(const engine::HttpRequest& request, std::size_t largest) {
  if (request.body.size() > largest || CountValues(request.body) > kMostValues)
    throw ServiceError(413, "TooLarge", "The body is larger than any that this call needs");
  try {
    Json body = Json::Parse(request.body);
    if (body.IsObject()) return body;
  } catch (const engine::JsonError&) {
    // Its text quotes the body, which may hold a password.
  }
  throw ServiceError(400, "MalformedRequest", "The body must be a JSON object");
}

engine::HttpAnswer JsonAnswer(const Json& body, int status) {
  return {.status = status, .body = body.Write(), .headers = {{"Content-Type", "application/json"}}};
}

std::uint64_t HouseholdOf(std::uint64_t source) {
  if (source >> 32 != 0) return source >> 8;
  const bool isThisMachine = source >> 24 == 127;
  return isThisMachine ? 0 : source;
}

void RequireRoom(bool hasRoom) {
  if (!hasRoom) throw ServiceError(507, "StorageFull", "The server takes in nobody and nothing new");
}

engine::HttpAnswer JsonService::Answer(const engine::HttpRequest& request) {
  auto handler = handlers_.find(request.path.substr(1));
  if (handler == handlers_.end()) throw ServiceError(404, "UnknownCall", "The service has no such call");
  if (request.method != "POST") throw ServiceError(405, "MethodNotAllowed", "A call must be a POST");
  const Json body = JsonBodyOf(request);
  const bool hasRoom = server_.HasRoom();
  Json result;
  server_.GetDatabase().Transact([&](Transaction& db) {
    Call call{request, body, db, server_.Now(), hasRoom};
    result = handler->second(call);
  });
  return JsonAnswer(result);
}

}  // namespace online
