/*
 * Serves files from one or more folders laid over one another, and makes up a manifest for any
 * path that ends in "/TOC.json". Both ways go through the folders in order, so the first that has
 * a name wins. File times feed the links' versions, the ETag and Last-Modified, so a changed file
 * looks new to clients.
 */
#include "online/server/ContentFolder.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/base/Json.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "engine/web/HttpServer.h"

namespace online {
namespace {

using std::filesystem::file_time_type;

constexpr std::string_view kManifest = "/TOC.json";

// The earliest for what isn't there.
file_time_type TimeOf(const std::string& path) {
  // With an error code the call doesn't throw when the file is missing.
  std::error_code error;
  const file_time_type time = std::filesystem::last_write_time(path, error);
  return error ? file_time_type::min() : time;
}

std::int64_t UnixTimeOf(file_time_type time) {
  // The mark for a missing file becomes 0 rather than a date far in the past.
  if (time == file_time_type::min()) return 0;
  const auto sinceEpoch = std::chrono::file_clock::to_sys(time).time_since_epoch();
  return std::chrono::duration_cast<std::chrono::seconds>(sinceEpoch).count();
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
    const long long time = UnixTimeOf(TimeOf(file));
    // The time in the link changes with the file, so a copy cached under the old link isn't used
    // for the new content.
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
  // Comes before the search, so a real file of that name is never handed out.
  // "/Production/TOC.json" lists "/Production"; a folder that doesn't exist gives an empty list,
  // not a 404.
  if (name.ends_with(kManifest))
    return {.body = ManifestOf(name.substr(0, name.size() - kManifest.size()), address)};
  // Tried as written first, so that a file with a real plus in its name can be found.
  std::string file = Find(name);
  // The game writes a blank as a plus, as in a form.
  std::ranges::replace(name, '+', ' ');
  if (file.empty()) file = Find(name);
  if (file.empty()) return {.status = 404};
  // Taken before the text is read: if the file is replaced in between, the new text goes out under
  // the old time, and the next request gets a new tag.
  const file_time_type time = TimeOf(file);
  std::optional<std::string> text = engine::Files::ReadText(file);
  // The file was there a moment ago, so failing to read it is the server's error, not a 404.
  if (!text) return {.status = 500};
  engine::HttpAnswer answer{.body = std::move(*text)};
  // Uses the file clock's own ticks, which can tell apart changes within one second that
  // Last-Modified can't.
  answer.headers.Add("ETag",
                     engine::Format("\"{0}-{1}\"", time.time_since_epoch().count(), answer.body.size()));
  answer.headers.Add("Last-Modified",
                     engine::DateTime::FromUnixSeconds(UnixTimeOf(time)).Format(engine::kHttpDatePattern));
  return answer;
}

}  // namespace online
