/*
 * Reads a picture and its description in a single call and enters the atlas only when both have
 * proved usable. A failure of either ends in the same handler, which logs it and has a downloaded
 * file fetched anew in the next run.
 */
#include "content/pictures/DownloadedAtlas.h"

#include "engine/base/PerRun.h"
#include "engine/data/DataError.h"
#include "engine/files/FileView.h"
#include "engine/files/Files.h"
#include "engine/render/Atlas.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"

namespace game {

using engine::SpriteLibrary;

void LoadDownloadedAtlas(const std::string& pictureFile, const std::string& textFile, const char* reporter) {
  const DownloadManager* downloads = DownloadManager::Instance();
  if (!downloads || SpriteLibrary::Instance().Has(pictureFile)) return;
  // The one that is being read.
  const std::string* file = &pictureFile;
  try {
    auto picture = engine::Texture::Of(engine::FileView::Open(downloads->GetDownloadedFilePath(pictureFile)));
    // The handler below names whatever file points to, so it moves on before the description is
    // read.
    file = &textFile;
    const auto description = engine::Files::ReadText(downloads->GetDownloadedFilePath(textFile));
    if (!description) throw engine::DataError("The file can't be read");
    LogIt::Dromik("Load atlas in Packmanager");
    auto atlas = std::make_shared<engine::Atlas>(*description, picture);
    // Thrown before Add, so the name stays free and a later call can try again.
    if (atlas->Sprites().empty()) throw engine::DataError("It describes no sprite");
    picture->Prepare();
    SpriteLibrary::Instance().Add(pictureFile, std::move(atlas));
    // The name is copied in, as the caller's string may be gone by then.
    engine::WhenRunEnds([pictureFile] { SpriteLibrary::Instance().Remove(pictureFile); });
  } catch (const engine::DataError& problem) {
    // Damaged on its way or on the disk.
    if (downloads->IsDownloaded(*file)) DownloadManager::FetchAgainNextRun(*file);
    LogIt::Error(reporter, "Not able to download from url :file://" +
                               downloads->GetDownloadedFilePath(*file) + " Error :" + problem.what());
  }
}

}  // namespace game
