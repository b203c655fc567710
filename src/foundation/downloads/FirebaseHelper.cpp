/*
 * Turns the manifest's text into the list of files to offer for download. Entries that are
 * excluded or have an unusable name are dropped one by one, and the rest get an address built from
 * the given one.
 */
#include "foundation/downloads/FirebaseHelper.h"

#include <filesystem>

#include "engine/data/DataError.h"
#include "engine/data/Format.h"
#include "foundation/downloads/ExcludeFilesConstants.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

// A file's name becomes a path on the device: it must not lead out of the folder of downloads.
bool IsFileName(const std::string& name) {
  // Folders are allowed, as in "a/b.json". Turned down are "../b.json", "/b.json" and "a/", the
  // last because it names no file.
  std::filesystem::path path(name);
  bool climbs = std::ranges::find(path, "..") != path.end();
  return path.has_filename() && path.filename() != "." && !path.is_absolute() && !climbs &&
         name.find('\0') == name.npos;
}

}  // namespace

TocResponse FirebaseHelper::GetTocResponse(const std::string& url, std::string_view content) {
  const engine::Json manifest = engine::Json::Parse(content);
  if (!manifest["TOC"].IsArray()) throw engine::DataError("The manifest lacks its list of files");
  TocResponse response;
  for (TocElement& element : engine::FromJson<std::vector<TocElement>>(manifest["TOC"])) {
    if (ExcludeFilesConstants::excludedFiles().contains(element.fileName)) continue;
    if (!IsFileName(element.fileName)) {
      LogIt::Error("FirebaseHelper", "The manifest has a file with an unsafe name: " + element.fileName);
      continue;
    }
    element.CDNURL = element.fileName;
    // The manifest's own address is overwritten, so each transfer goes to the given server.
    element.VersionedCDNURL = url + engine::EscapeForm("Production/" + element.fileName) + "?alt=media";
    response.TOC.push_back(std::move(element));
  }
  return response;
}

}  // namespace game
