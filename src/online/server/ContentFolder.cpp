#include "online/server/ContentFolder.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <map>

#include "engine/base/Json.h"
#include "engine/machine/DateTime.h"
#include "engine/machine/Files.h"
#include "engine/machine/Format.h"
#include "engine/machine/HttpServer.h"

namespace online {
namespace {

constexpr std::string_view kManifest = "/TOC.json";

std::int64_t UnixTimeOf(const std::string& file) {
  std::error_code error;
  auto time = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(file, error));
  return error ? 0 : std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

}  // namespace

std::string ContentFolder::ManifestOf(const std::string& folder, const std::string& address) const {
  std::map<std::string, std::string> files;
  std::error_code none;
  for (const std::string& path : paths_) {
    // Listing what is no folder would put a stranger's text into the log.
    if (!std::filesystem::is_directory(path + folder, none)) continue;
    for (const std::string& name : engine::Files::List(path + folder))
      files.emplace(name, path + folder + "/" + name);
  }
  engine::Json list = engine::Json::MakeArray();
  for (const auto& [name, file] : files) {
    const long long time = UnixTimeOf(file);
    const std::string url = address + folder + "/" + engine::EscapeUrl(name) + "?v=" + std::to_string(time);
    list.Add(
        engine::Json::MakeObject({{"fileName", name}, {"lastModifiedOn", time}, {"VersionedCDNURL", url}}));
  }
  return engine::Json::MakeObject({{"TOC", list}}).Write();
}

std::string ContentFolder::Find(const std::string& name) const {
  std::error_code none;
  for (const std::string& path : paths_)
    if (std::filesystem::is_regular_file(path + name, none)) return path + name;
  return {};
}

engine::HttpAnswer ContentFolder::Answer(const engine::HttpRequest& request,
                                         const std::string& address) const {
  std::string name = request.path;
  if (name.ends_with(kManifest))
    return {.body = ManifestOf(name.substr(0, name.size() - kManifest.size()), address)};
  std::string file = Find(name);
  // The game writes a blank as a plus, as in a form.
  std::ranges::replace(name, '+', ' ');
  if (file.empty()) file = Find(name);
  if (file.empty()) return {.status = 404};
  auto content = engine::Files::ReadBytes(file);
  if (!content) return {.status = 500};
  engine::HttpAnswer answer{.body = engine::ToText(*content)};
  answer.headers.Add("Last-Modified",
                     engine::DateTime::FromUnixSeconds(UnixTimeOf(file)).Format(engine::kHttpDatePattern));
  return answer;
}

}  // namespace online
