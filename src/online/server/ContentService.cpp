#include "online/server/ContentFolder.h"
#include "online/server/Server.h"
#include "online/server/Service.h"

namespace online {
namespace {

// What players download, and the remote configuration.
class ContentService : public Service {
 public:
  explicit ContentService(const Server& server) : folder_(server.ContentFolders()) {}

  engine::HttpAnswer Answer(const engine::HttpRequest& request) override {
    if (request.method != "GET" && request.method != "HEAD")
      throw ServiceError(404, "UnknownService", "No service answers at this path");
    return folder_.Answer(request);
  }

  // The file's name without its folder.
  std::string NameOf(const engine::HttpRequest& request) const override {
    return request.path.substr(request.path.rfind('/') + 1);
  }

 private:
  ContentFolder folder_;
};

}  // namespace

std::unique_ptr<Service> MakeContentService(Server& server) {
  return std::make_unique<ContentService>(server);
}

}  // namespace online
