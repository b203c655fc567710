/*
 * Puts an offer's downloaded picture over the authored one. ShowArt drops the previous picture,
 * tries to load at once and then queues whichever files are absent or outdated; each one that
 * arrives triggers another load.
 */
#include "store/offers/OfferArt.h"

#include "engine/canvas/ImageView.h"
#include "foundation/downloads/DownloadManager.h"

namespace game {

ENGINE_COMPONENT(OfferArt);

void OfferArt::ShowArt(const std::string& imageFile, const std::string& textFile,
                       const std::string& spriteName) {
  imageFile_ = imageFile;
  textFile_ = textFile;
  Object().Get<engine::ImageView>()->SetOverrideSprite(nullptr);
  // Being disabled also serves as a signal: HandleDownloadResult and AssignTexture ignore whatever
  // comes late for an offer without art.
  SetEnabled(!imageFile.empty());
  if (imageFile.empty()) return;
  SetData(imageFile, textFile, spriteName);
  Load();

  DownloadManager* downloads = DownloadManager::Instance();
  if (!downloads) return;
  // ShowArt may run many times on one object, and a second handler would load twice per file.
  // Connecting before the downloads start means no result is missed.
  downloads->DownloadResultEvent.AddIfNew(this, &OfferArt::HandleDownloadResult);
  for (const std::string& file : {imageFile, textFile})
    if (downloads->IsInManifest(file) && !downloads->IsDownloadedAndUpToDate(file))
      downloads->Download(file, DownloadPriority::Normal);
}

// Its base would leave the image clear meanwhile.
void OfferArt::Load() {
  engine::ImageView& image = *Object().Get<engine::ImageView>();
  const engine::Color color = image.GetColor();
  DownloadImage();
  image.SetColor(color);
}

void OfferArt::HandleDownloadResult(const std::string& fileName, bool isSuccessful) {
  // The names are compared because results for other files, such as those of an earlier offer,
  // arrive here too.
  if (isSuccessful && IsEnabled() && (fileName == imageFile_ || fileName == textFile_)) Load();
}

void OfferArt::AssignTexture(std::shared_ptr<engine::Sprite> sprite) {
  if (IsEnabled()) Object().Get<engine::ImageView>()->SetOverrideSprite(std::move(sprite));
}

}  // namespace game
