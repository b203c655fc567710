#pragma once

#include <optional>

#include "engine/data/DateTime.h"
#include "engine/web/HttpServer.h"
#include "online/server/Database.h"
#include "online/server/Service.h"
#include "online/server/Services.h"

namespace online {

struct ServerOptions {
  // Where it keeps its data.
  std::string folder;
  // What it hands out for download, beneath Server::OwnContentFolder. When empty, Data/Content and what the
  // build has packed.
  std::vector<std::string> content;
  engine::HttpOptions http;
  ServiceMakers services = AllServices();
};

// The game's own server: every service behind one address, with one database and one clock. The same inside
// the game, in a test and as build/server. A path that names no service is asked of "content". On any thread.
class Server {
 public:
  // Listens at once, and touches the disk only when it is asked something. Throws std::runtime_error when it
  // cannot listen.
  explicit Server(ServerOptions options);

  // Does now what the first request would: makes the services and their tables. Throws what stands in the
  // way.
  void Prepare();

  // "http://127.0.0.1:40123"
  const std::string& Address() const { return http_->Address(); }
  const std::string& Folder() const { return options_.folder; }
  // Files put here are handed out in place of those that came with the game.
  std::string OwnContentFolder() const { return options_.folder + "/Content"; }
  const std::vector<std::string>& ContentFolders() const { return options_.content; }
  Database& GetDatabase() { return database_; }

  // Null when there is none of that name and class. Not from the constructor of a service.
  template <class T = Service>
  T* Find(const std::string& name) {
    return dynamic_cast<T*>(FindService(name));
  }

  // In UTC; also the "Date" of every answer. It is the machine's until a test sets another, so that a device
  // can be wrong about the time; an empty function brings the machine's back.
  engine::DateTime Now() const;
  void SetClock(std::function<engine::DateTime()> clock);

  // What a request over the wire gets.
  engine::HttpAnswer Answer(const engine::HttpRequest& request);

 private:
  Service* FindService(const std::string& name);
  engine::HttpAnswer Route(engine::HttpRequest request);

  ServerOptions options_;
  Database database_;
  mutable std::mutex clockLock_;
  std::function<engine::DateTime()> clock_;
  std::mutex servicesLock_;
  std::map<std::string, std::unique_ptr<Service>> services_;
  // The last, so that no request outlives the rest.
  std::optional<engine::HttpServer> http_;
};

}  // namespace online
