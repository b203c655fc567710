/*
 * Puts one sprite of a downloaded atlas on an image or a particle system. The file names come
 * either from an event, looked up by key, or directly from SetData, and both ways meet in Show.
 * Show clears the image, loads the atlas if the sprite library lacks it, and hands the sprite to
 * AssignTexture, which brings the colour back. When a step fails the image stays clear, and a
 * later request starts again from the same point.
 */
#include "events/minimap/TPImageEx.h"

#include "content/pictures/DownloadedAtlas.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/base/Log.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Atlas.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using engine::SpriteLibrary;

std::shared_ptr<engine::Sprite> SpriteOf(const engine::Atlas& atlas, const std::string& imageName) {
  // The exact name wins. Otherwise "hat" finds "heads/hat" but not "redhat", because the slash
  // must match too; with several folders the first match is taken.
  if (auto sprite = atlas.Find(imageName)) return sprite;
  for (const auto& [name, sprite] : atlas.Sprites())
    if (name.ends_with("/" + imageName)) return sprite;
  return nullptr;
}

}  // namespace

ENGINE_COMPONENT(TPImageEx);
ENGINE_COMPONENT(TPParticleSystemEx);

void TPImageEx::OnStart() {
  // Who has just made the object may have chosen its atlas already.
  if (!atlasName) Init();
}

void TPImageEx::Init() {
  MinimapEventManager* events = MinimapEventManager::Instance();
  // The temporary EventPtr lives until this call returns, so InitFor must not keep the raw
  // pointer.
  InitFor(events ? events->GetActiveOrUpcomingEvent().get() : nullptr);
}

void TPImageEx::InitFor(const MinimapEventData* event) {
  auto file = [event](const std::string& key) {
    const std::string* name = event ? event->filesToDownload.Find(key) : nullptr;
    return name ? *name : std::string();
  };
  // Must come before Show, which would clear the authored picture.
  if (hasOwnPicture_ && file(m_atlasImageKey).empty()) return;
  Show(file(m_atlasImageKey), file(m_atlasTxtKey));
}

void TPImageEx::SetData(std::string atlasImageKey, std::string atlasKey, std::string imageName) {
  m_atlasImageKey = std::move(atlasImageKey);
  m_atlasTxtKey = std::move(atlasKey);
  m_imageName = std::move(imageName);
}

void TPImageEx::DownloadImage() {
  // The two key members are used as file names here, without a lookup. A later Init or Reset would
  // treat the same values as keys of the event.
  Show(m_atlasImageKey, m_atlasTxtKey);
}

void TPImageEx::Hide() {
  if (!m_attachedImage) m_attachedImage = Object().Get<engine::ImageView>();
  if (!m_attachedImage) return;
  // Saved only the first time. A second request while the image is clear would otherwise store the
  // clear colour, and the image would stay invisible after its sprite arrived.
  if (!m_originalColorForImage) m_originalColorForImage = m_attachedImage->GetColor();
  m_attachedImage->SetColor({0, 0, 0, 0});
}

void TPImageEx::Show(const std::string& pictureFile, const std::string& textFile) {
  Hide();
  // Set even when the name is empty, as OnStart asks only whether there has been a request.
  atlasName = pictureFile;
  if (pictureFile.empty()) return LogIt::Error(this, "null atlasName");
  if (SpriteLibrary::Instance().Has(pictureFile)) {
    LogIt::Dromik("Atlas is already loaded : " + m_atlasImageKey);
    return OnDataLoaded();
  }
  LogIt::Dromik("Download atlas data:" + pictureFile);
  if (textFile.empty()) return engine::Log::Error("Atlas image key or text key is null/empty");
  const DownloadManager* downloads = DownloadManager::Instance();
  // Files that have not arrived are no error: the image stays clear until someone asks again.
  if (!downloads || !downloads->IsDownloaded(pictureFile) || !downloads->IsDownloaded(textFile)) return;
  StartDownloadingAtlasFiles(pictureFile, textFile);
}

void TPImageEx::StartDownloadingAtlasFiles(const std::string& pictureFile, const std::string& textFile) {
  // Both files are already on the device here; this only enters them in the sprite library.
  LoadDownloadedAtlas(pictureFile, textFile, "TPImageEx");
  OnDataLoaded();
}

void TPImageEx::OnDataLoaded() {
  // Show has set atlasName on both paths that lead here. A failed load shows up as a null atlas.
  const std::shared_ptr<engine::Atlas> atlas = SpriteLibrary::Instance().FindAtlas(*atlasName);
  if (!atlas) return LogIt::Error(this, "null atlas : Atlas name : " + *atlasName);
  std::shared_ptr<engine::Sprite> sprite = SpriteOf(*atlas, m_imageName);
  if (!sprite) return LogIt::Warn(this, "null tpAtlasTexture. Image name not found " + m_imageName);
  AssignTexture(std::move(sprite));
}

void TPImageEx::AssignTexture(std::shared_ptr<engine::Sprite> sprite) {
  if (!m_attachedImage) return LogIt::Error(this, "No Image component is attached.");
  m_attachedImage->SetSprite(std::move(sprite));
  // The saved colour is taken out as it is restored, so the next Hide saves whatever colour the
  // image has then.
  if (auto color = std::exchange(m_originalColorForImage, std::nullopt)) m_attachedImage->SetColor(*color);
}

void TPImageEx::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_atlasImageKey", m_atlasImageKey);
  f("m_atlasTxtKey", m_atlasTxtKey);
  f("m_imageName", m_imageName);
  f("m_attachedImage", m_attachedImage);
  f("hasOwnPicture", hasOwnPicture_);
}

// Only the last step differs from the image. On an object without an ImageView, Hide does nothing,
// so the particles keep their old sprite until the new one is found.
void TPParticleSystemEx::AssignTexture(std::shared_ptr<engine::Sprite> sprite) {
  auto* particles = Object().Get<engine::ParticleSystem>();
  if (!particles) return LogIt::Error(this, "No ParticleSystem component is attached.");
  particles->sprite = std::move(sprite);
}

}  // namespace game
