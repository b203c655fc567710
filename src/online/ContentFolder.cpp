/*
 * Answers requests from a folder on disk. A manifest is built from the folder's listing at each
 * request, so it needs no upkeep when files change.
 */
#include "online/ContentFolder.h"

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "engine/base/Json.h"
#include "engine/machine/Files.h"
#include "engine/machine/HttpServer.h"

namespace online {
namespace {

constexpr std::string_view kManifest = "/TOC.json";

// Whole seconds since 1970, or 0 when the file's time cannot be read.
std::int64_t UnixTimeOf(const std::string& file) {
  std::error_code error;
  auto time = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(file, error));
  return error ? 0 : std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

std::string ManifestOf(const std::string& folder) {
  engine::Json files = engine::Json::MakeArray();
  for (const std::string& name : engine::Files::List(folder))
    files.Add(engine::Json::MakeObject(
        {{"fileName", name}, {"lastModifiedOn", static_cast<long long>(UnixTimeOf(folder + "/" + name))}}));
  return engine::Json::MakeObject({{"TOC", files}}).Write();
}

}  // namespace

engine::HttpAnswer ContentFolder::Answer(const engine::HttpRequest& request) const {
  std::string name = request.path;
  // For "/levels/TOC.json" the nine characters of kManifest are cut off, and "/levels" under path_
  // is listed. This comes before the lookup on disk, so a real TOC.json is never handed out.
  if (name.ends_with(kManifest))
    return {.body = ManifestOf(path_ + name.substr(0, name.size() - kManifest.size()))};
  // The game writes a blank as a plus, as in a form.
  if (!engine::Files::Exists(path_ + name)) std::ranges::replace(name, '+', ' ');
  if (!std::filesystem::is_regular_file(path_ + name)) return {.status = 404};
  auto content = engine::Files::ReadBytes(path_ + name);
  // The file was there a moment ago, so failing to read it is a 500 and not a 404.
  return content ? engine::HttpAnswer{.body = engine::ToText(*content)} : engine::HttpAnswer{.status = 500};
}

}  // namespace online
