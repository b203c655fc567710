#include "online/server/ContentEnvironments.h"
#include "online/server/ContentFolder.h"
#include "online/server/Server.h"
#include "online/server/Service.h"

namespace online {
namespace {

// A place for trials begins as what came with the game, whatever has been uploaded for the players since.
std::vector<std::string> PathsOfTrial(const Server& server, const std::string& name) {
  std::vector<std::string> paths;
  for (const std::string& path : server.ContentFolders()) paths.push_back(path + "/" + name);
  for (const std::string& path : server.ContentFolders())
    if (path != server.OwnContentFolder()) paths.push_back(path + "/" + kProductionContent.folder);
  return paths;
}

// What players download, and the remote configuration.
class ContentService : public Service {
 public:
  explicit ContentService(const Server& server) : server_(server), folder_(server.ContentFolders()) {
    for (const std::string trial : {kSandboxContent.folder, kStagingContent.folder})
      trials_.try_emplace(trial, PathsOfTrial(server, trial));
  }

  engine::HttpAnswer Answer(const engine::HttpRequest& request) override {
    if (request.method != "GET" && request.method != "HEAD")
      throw ServiceError(404, "UnknownService", "No service answers at this path");
    for (const auto& [trial, folder] : trials_)
      if (request.path.starts_with("/" + trial + "/"))
        return folder.Answer({.path = request.path.substr(trial.size() + 1)},
                             AddressOf(request) + "/" + trial);
    return folder_.Answer(request, AddressOf(request));
  }

 private:
  // As the client knows it: the server may listen on "0.0.0.0", or behind a proxy that speaks TLS.
  std::string AddressOf(const engine::HttpRequest& request) const {
    const std::string& own = server_.Address();
    const std::string host = request.headers.Get("Host"), scheme = request.headers.Get("X-Forwarded-Proto");
    return host.empty() ? own : (scheme.empty() ? own.substr(0, own.find("://")) : scheme) + "://" + host;
  }

  const Server& server_;
  ContentFolder folder_;
  std::map<std::string, ContentFolder> trials_;
};

}  // namespace

std::unique_ptr<Service> MakeContentService(Server& server) {
  return std::make_unique<ContentService>(server);
}

}  // namespace online
