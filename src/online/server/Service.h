#pragma once

#include <map>
#include <stdexcept>
#include <string>

#include "engine/base/Json.h"
#include "engine/data/DateTime.h"
#include "engine/web/HttpServer.h"
#include "online/server/Database.h"

namespace online {

class Server;

// Thrown by a service that will not do what it is asked. The client gets the HTTP status and
// {"error": name, "code": code, "message": message}, and the transaction changes nothing.
class ServiceError : public std::runtime_error {
 public:
  ServiceError(int status, std::string name, const std::string& message, int code = 0)
      : std::runtime_error(message), status(status), name(std::move(name)), code(code) {}

  int status;
  std::string name;
  int code;
};

// What a server offers below one name: "/push/send" reaches the service "push" with the path "/send". A new
// one is a file with a function that makes it, and a line in Services.cpp.
class Service {
 public:
  virtual ~Service() = default;

  // In the background, for several requests at a time.
  virtual engine::HttpAnswer Answer(const engine::HttpRequest& request) = 0;
};

// What the handler of a JSON call has to work with.
struct Call {
  const engine::HttpRequest& request;
  const engine::Json& body;  // Always an object.
  Transaction& db;
  engine::DateTime now;  // By the server's clock, in UTC.

  // What the client gave as ServiceRequest::token; empty without one.
  std::string Token() const;
};

// A service whose calls are "POST /<name>" with a JSON object, each answered with JSON out of one
// transaction:
//   NotesService(Server& server) : JsonService(server) {
//     server.GetDatabase().Define({"notes", {"CREATE TABLE notes (text TEXT)"}});
//     On("Add", [](Call& call) { return call.db.Run("INSERT INTO notes VALUES (?)",
//     call.body["text"].AsText()); });
//   }
class JsonService : public Service {
 public:
  using Handler = std::function<engine::Json(Call&)>;

  explicit JsonService(Server& server) : server_(server) {}

  engine::HttpAnswer Answer(const engine::HttpRequest& request) override;

 protected:
  // In the constructor.
  void On(std::string name, Handler handler) { handlers_.emplace(std::move(name), std::move(handler)); }

 private:
  Server& server_;
  std::map<std::string, Handler> handlers_;
};

// For services of another form than that. The first throws a ServiceError for what is no JSON object.
engine::Json JsonBodyOf(const engine::HttpRequest& request);
// What anybody may send, with an account or without, has a few thousand characters at most.
void RequireShort(const engine::HttpRequest& request);
std::string TokenOf(const engine::HttpRequest& request);
engine::HttpAnswer JsonAnswer(const engine::Json& body, int status = 200);

}  // namespace online
