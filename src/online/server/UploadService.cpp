/*
 * Stores a file sent as a multipart form in the content folder of one environment. Answer goes
 * from check to check, each of which throws a ServiceError, and writes only when the method,
 * account, form, file name and environment have all passed. Release builds leave the whole of it
 * out.
 */
#ifndef RELEASE_BUILD

#include <algorithm>

#include "engine/data/Crypto.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "online/server/ContentEnvironments.h"
#include "online/server/Form.h"
#include "online/server/Server.h"
#include "online/server/Service.h"

namespace online {
namespace {

using engine::HttpRequest;

void CheckAccount(const HttpRequest& request) {
  const std::string user = engine::Settings::Get("CONTENT_UPLOAD_USER");
  const std::string password = engine::Settings::Get("CONTENT_UPLOAD_PASSWORD");
  // The form of HTTP basic authentication, so the whole header can be compared at once.
  const std::string expected = "Basic " + engine::ToBase64(user + ":" + password);
  // By their hashes, so that the time it takes tells nothing of the password.
  if (user.empty() || password.empty() ||
      engine::Sha256(request.headers.Get("Authorization")) != engine::Sha256(expected))
    throw ServiceError(401, "Unauthorized", "The user or the password is wrong");
}

std::string FolderFor(const HttpRequest& request) {
  // The header only selects among these three folders and never becomes part of the path itself.
  for (const ContentEnvironment& environment : {kSandboxContent, kStagingContent, kProductionContent})
    if (request.headers.Get("GameType") == environment.gameType) return environment.folder;
  throw ServiceError(400, "UnknownGameType", "There is no such environment");
}

std::string LastNameOf(const std::string& path) {
  constexpr std::size_t kLongest = 200;
  // Both kinds of slash count: "art\maps/a.png" gives "a.png". Without one, npos + 1 is 0 and the
  // whole name stays.
  const std::string name = path.substr(path.find_last_of("/\\") + 1);
  // Unsigned, since where char is signed the bytes of UTF-8 letters beyond ASCII would be negative
  // and count as controls.
  const bool hasControls = std::ranges::any_of(name, [](unsigned char letter) { return letter < ' '; });
  if (name.empty() || name.size() > kLongest || name.starts_with('.') || name == "TOC.json" || hasControls)
    throw ServiceError(400, "BadFileName", "No file can have this name");
  return name;
}

// Takes a designer's file into one environment. It lies with the server's own data, and is handed out in
// place of what came with the game.
class UploadService : public Service {
 public:
  explicit UploadService(const Server& server) : content_(server.OwnContentFolder()) {}

  engine::HttpAnswer Answer(const HttpRequest& request) override {
    if (request.method != "POST") throw ServiceError(405, "MethodNotAllowed", "An upload must be a POST");
    CheckAccount(request);
    // The content found is a view into request.body, which lives until the answer is made.
    const auto file = FindFormFile(request.headers.Get("Content-Type"), request.body, kUploadField);
    if (!file) throw ServiceError(400, "MalformedRequest", "The form has no file");
    const std::string name = LastNameOf(file->name);
    if (!engine::Files::Write(content_ + "/" + FolderFor(request) + "/" + name, file->content))
      throw ServiceError(507, "StorageFailure", "The server cannot keep the file");
    return JsonAnswer(engine::Json::MakeObject({{"fileName", name}}));
  }

 private:
  std::string content_;
};

}  // namespace

std::unique_ptr<Service> MakeUploadService(Server& server) {
  return std::make_unique<UploadService>(server);
}

}  // namespace online

#endif
