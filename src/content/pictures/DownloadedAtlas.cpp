#include "content/pictures/DownloadedAtlas.h"

#include <filesystem>
#include <future>
#include <map>

#include "content/downloads/DownloadManager.h"
#include "engine/base/PerRun.h"
#include "engine/data/DataError.h"
#include "engine/files/Files.h"
#include "engine/render/Atlas.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using engine::SpriteLibrary;

using PictureOnItsWay = std::shared_future<std::shared_ptr<engine::Texture>>;

// By their paths. The many images of one screen read their picture once between them.
engine::PerRun<std::map<std::string, PictureOnItsWay>> underWay;

std::shared_ptr<engine::Texture> ReadPicture(const std::string& path) {
  std::optional<engine::Bytes> bytes = engine::Files::ReadBytes(path);
  if (!bytes) throw engine::DataError("The file can't be read");
  return engine::Texture::FromBytes(std::move(*bytes));
}

PictureOnItsWay PictureAt(const std::string& path) {
  PictureOnItsWay& picture = (*underWay)[path];
  if (!picture.valid()) picture = std::async(std::launch::async, ReadPicture, path).share();
  return picture;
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

  const PictureOnItsWay reading = PictureAt(picturePath);
  // After half a second a frame waits for it, so that it comes in time however fast frames run.
  int patientFrames = 30;
  co_await engine::Until([&] {
    return patientFrames-- == 0 || reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  });
  // Where something is damaged, the next try may find newer files.
  underWay->erase(picturePath);
  std::shared_ptr<engine::Texture> picture;
  try {
    picture = reading.get();
  } catch (const std::exception& problem) {
    ReportUnreadable(reporter, picturePath, problem.what());
  }
  try {
    const std::optional<std::string> description = engine::Files::ReadText(textPath);
    if (!description) throw engine::DataError("The file can't be read");
    if (picture && !SpriteLibrary::Instance().Has(pictureFile))
      Register(pictureFile, *description, std::move(picture));
  } catch (const engine::DataError& problem) {
    ReportUnreadable(reporter, textPath, problem.what());
  }
}

}  // namespace game
