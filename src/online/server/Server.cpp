/*
 * Turns each HTTP request into an answer: Answer wraps Route, which picks a service by the first
 * part of the path, and Guarded makes error answers of the exceptions thrown on the way. The
 * services are made at the first need and share the database and the clock through the Server. As
 * requests come on several threads, the services and the clock each have a lock.
 */
#include "online/server/Server.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "online/server/Service.h"

namespace online {
namespace {

using engine::Files;
using engine::HttpAnswer;
using engine::HttpRequest;

constexpr const char* kContent = "content";

HttpAnswer Refusal(const ServiceError& error) {
  return JsonAnswer(
      engine::Json::MakeObject({{"error", error.name}, {"code", error.code}, {"message", error.what()}}),
      error.status);
}

// What went wrong inside is for the log, not for the client.
HttpAnswer Guarded(const std::function<HttpAnswer()>& answer) {
  // A ServiceError is a std::exception too, so the widest handler must come last, or a 404 would
  // arrive as a 500.
  try {
    return answer();
  } catch (const ServiceError& error) {
    return Refusal(error);
  } catch (const DatabaseError& error) {
    engine::Log::Error(std::string("The server's database fails: ") + error.what());
    return Refusal(error.kind == DatabaseError::Kind::Full
                       ? ServiceError(507, "StorageFull", "The server's disk is full")
                       : ServiceError(500, "StorageFailure", "The server cannot use its database"));
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("A service fails: ") + error.what());
    return Refusal({500, "InternalError", "The server cannot answer"});
  }
}

}  // namespace

Server::Server(ServerOptions options) : options_(std::move(options)), database_(Folder() + "/server.db") {
  std::vector<std::string>& content = options_.content;
  if (content.empty())
    content = {Files::PathOf(Files::Folder::Data, "Content"), Files::PathOf(Files::Folder::Built, "Content")};
  content.insert(content.begin(), OwnContentFolder());
  // Requests may come from here on, so the content folders must be complete before.
  http_.emplace([this](const HttpRequest& request) { return Answer(request); }, options_.http);
}

void Server::Prepare() {
  FindService(kContent);
  database_.Transact([](Transaction&) {});
}

engine::DateTime Server::Now() const {
  std::lock_guard guard(clockLock_);
  // Called under the lock, so a clock must not itself ask for Now or SetClock.
  return clock_ ? clock_().ToUtc() : engine::DateTime::UtcNow();
}

void Server::SetClock(std::function<engine::DateTime()> clock) {
  std::lock_guard guard(clockLock_);
  clock_ = std::move(clock);
}

// All are made together, since one may read the tables of another.
Service* Server::FindService(const std::string& name) {
  std::lock_guard guard(servicesLock_);
  // If a maker throws, those already made stay, and the next call makes just the rest.
  if (services_.size() < options_.services.size())
    for (const auto& [each, make] : options_.services)
      if (!services_.contains(each)) services_.emplace(each, make(*this));
  auto found = services_.find(name);
  return found == services_.end() ? nullptr : found->second.get();
}

HttpAnswer Server::Answer(const HttpRequest& request) {
  HttpAnswer answer = Guarded([&] { return Route(request); });
  // Outside Guarded, so error answers get the date too.
  answer.headers.Add("Date", Now().Format(engine::kHttpDatePattern));
  return answer;
}

HttpAnswer Server::Route(HttpRequest request) {
  // "/push/send" gives "push" and leaves "/send". For "/push" end is npos, the count is still
  // huge, and the name is the rest of the path.
  std::size_t end = request.path.find('/', 1);
  std::string name = request.path.substr(1, end - 1);
  // Files have their whole path, also those in a folder that is called like their service.
  if (name != kContent && options_.services.contains(name)) {
    request.path = end == std::string::npos ? "/" : request.path.substr(end);
  } else {
    name = kContent;
  }
  Service* service = FindService(name);
  if (!service) throw ServiceError(404, "UnknownService", "No service answers at this path");
  return service->Answer(request);
}

}  // namespace online
