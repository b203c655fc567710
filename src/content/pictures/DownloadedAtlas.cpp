#include "content/pictures/DownloadedAtlas.h"

#include <filesystem>

#include "content/downloads/DownloadManager.h"
#include "content/pictures/TextureCache.h"
#include "engine/base/PerRun.h"
#include "engine/data/DataError.h"
#include "engine/files/Files.h"
#include "engine/render/Atlas.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using engine::SpriteLibrary;

// The many images of one screen read their picture once between them. It is not kept as a TextureCache would
// keep it: where the description fails, the next try may find a newer pair of files.
std::shared_ptr<TextureResourceRequest> PictureAt(const std::string& path) {
  static engine::PerRun<std::map<std::string, std::weak_ptr<TextureResourceRequest>>> underWay;
  auto request = (*underWay)[path].lock();
  if (!request) (*underWay)[path] = request = std::make_shared<TextureResourceRequest>(path);
  return request;
}

void ReportUnreadable(const std::string& reporter, const std::string& path, const std::string& error) {
  // Damaged on its way or on the disk.
  if (!path.empty()) DownloadManager::FetchAgainNextRun(std::filesystem::path(path).filename().string());
  LogIt::Error(reporter.c_str(), "Not able to download from url :file://" + path + " Error :" + error);
}

// Throws DataError for a description that is damaged, or not of this picture.
void Register(const std::string& name, const std::string& description,
              std::shared_ptr<engine::Texture> picture) {
  LogIt::Dromik("Load atlas in Packmanager");
  auto atlas = std::make_shared<engine::Atlas>(description, std::move(picture));
  if (atlas->Sprites().empty()) throw engine::DataError("It describes no sprite");
  SpriteLibrary::Instance().Add(name, std::move(atlas));
  engine::WhenRunEnds([name] { SpriteLibrary::Instance().Remove(name); });
}

}  // namespace

engine::Routine LoadDownloadedAtlas(std::string pictureFile, std::string textFile, std::string reporter) {
  const DownloadManager* downloads = DownloadManager::Instance();
  if (!downloads || SpriteLibrary::Instance().Has(pictureFile)) co_return;
  const std::string picturePath = downloads->GetDownloadedFilePath(pictureFile);
  const std::string textPath = downloads->GetDownloadedFilePath(textFile);

  const std::shared_ptr<TextureResourceRequest> picture = PictureAt(picturePath);
  co_await engine::Until([&] { return !picture->keepWaiting(); });
  if (!picture->Asset) ReportUnreadable(reporter, picturePath, picture->Error);
  try {
    const std::optional<std::string> description = engine::Files::ReadText(textPath);
    if (!description) throw engine::DataError("The file can't be read");
    if (picture->Asset && !SpriteLibrary::Instance().Has(pictureFile))
      Register(pictureFile, *description, picture->Asset);
  } catch (const engine::DataError& problem) {
    ReportUnreadable(reporter, textPath, problem.what());
  }
}

}  // namespace game
