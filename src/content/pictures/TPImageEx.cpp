/*
 * Puts one named sprite of a downloaded atlas on an object and keeps the object's image invisible
 * until the sprite is there. File names come from an event by key, or are the keys themselves, and
 * both ways lead through Show. Show uses an atlas that is already registered, or starts a
 * coroutine that reads the two files and registers it. OnDataLoaded then finds the sprite and
 * AssignTexture hands it over. atlasName holds the latest request, by which a load that ends late
 * is told apart.
 */
#include "content/pictures/TPImageEx.h"

#include "content/downloads/DownloadManager.h"
#include "content/pictures/TextureCache.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/canvas/ImageView.h"
#include "engine/machine/DataError.h"
#include "engine/machine/Files.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Atlas.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using engine::SpriteLibrary;

// The many images of one screen read their picture once between them. It is not kept as a TextureCache would
// keep it: where the description fails, the next try may find a newer pair of files.
std::shared_ptr<TextureResourceRequest> PictureAt(const std::string& path) {
  static engine::PerRun<std::map<std::string, std::weak_ptr<TextureResourceRequest>>> underWay;
  // Null for a path that is new and for one whose last holder has let go, so both start a fresh
  // read.
  auto request = (*underWay)[path].lock();
  if (!request) (*underWay)[path] = request = std::make_shared<TextureResourceRequest>(path);
  return request;
}

void ReportUnreadable(const std::string& path, const std::string& error) {
  LogIt::Error("TPImageEx", "Not able to download from url :file://" + path + " Error :" + error);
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

// Tries the exact name, then the first sprite whose name ends in a slash and this one: hat finds
// event/hat, but not event/redhat.
std::shared_ptr<engine::Sprite> SpriteOf(const engine::Atlas& atlas, const std::string& imageName) {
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
  InitFor(events ? events->GetActiveOrUpcomingEvent().get() : nullptr);
}

// Without an event, or for a key it lacks, the name is empty; an empty picture name makes Show log
// an error and leave the image hidden.
void TPImageEx::InitFor(const MinimapEventData* event) {
  auto file = [event](const std::string& key) {
    const std::string* name = event ? event->filesToDownload.Find(key) : nullptr;
    return name ? *name : std::string();
  };
  Show(file(m_atlasImageKey), file(m_atlasTxtKey));
}

void TPImageEx::SetData(std::string atlasImageKey, std::string atlasKey, std::string imageName) {
  m_atlasImageKey = std::move(atlasImageKey);
  m_atlasTxtKey = std::move(atlasKey);
  m_imageName = std::move(imageName);
}

void TPImageEx::DownloadImage() {
  Show(m_atlasImageKey, m_atlasTxtKey);
}

void TPImageEx::Hide() {
  if (!m_attachedImage) m_attachedImage = Object().Get<engine::ImageView>();
  if (!m_attachedImage) return;
  // Saved once until AssignTexture takes it back. A second Show before the sprite arrives would
  // otherwise save the transparent colour, and the image would stay invisible.
  if (!m_originalColorForImage) m_originalColorForImage = m_attachedImage->GetColor();
  m_attachedImage->SetColor({0, 0, 0, 0});
}

void TPImageEx::Show(const std::string& pictureFile, const std::string& textFile) {
  Hide();
  // Set before anything can finish, as OnDataLoaded reads it and a pending load compares its own
  // name with it.
  atlasName = pictureFile;
  if (pictureFile.empty()) return LogIt::Error(this, "null atlasName");
  if (SpriteLibrary::Instance().Has(pictureFile)) {
    LogIt::Dromik("Atlas is already loaded : " + m_atlasImageKey);
    return OnDataLoaded();
  }
  LogIt::Dromik("Download atlas data:" + pictureFile);
  if (textFile.empty()) return engine::Log::Error("Atlas image key or text key is null/empty");
  const DownloadManager* downloads = DownloadManager::Instance();
  // Nothing is fetched from here; without both files on the disk the image stays hidden until a
  // later Show.
  if (!downloads || !downloads->IsDownloaded(pictureFile) || !downloads->IsDownloaded(textFile)) return;
  StartDownloadingAtlasFiles(pictureFile, downloads->GetDownloadedFilePath(pictureFile),
                             downloads->GetDownloadedFilePath(textFile));
}

engine::Routine TPImageEx::LoadAtlas(std::string name, std::string picturePath, std::string textPath) {
  if (SpriteLibrary::Instance().Has(name)) co_return;
  const std::shared_ptr<TextureResourceRequest> picture = PictureAt(picturePath);
  co_await engine::Until([&] { return !picture->keepWaiting(); });
  // The description is read even so, which lets one try report faults in both files.
  if (!picture->Asset) ReportUnreadable(picturePath, picture->Error);
  try {
    const std::optional<std::string> description = engine::Files::ReadText(textPath);
    if (!description) throw engine::DataError("The file can't be read");
    // Asked again after the wait: of the images that share the request, the first registers the
    // atlas and the others leave it as it is.
    if (picture->Asset && !SpriteLibrary::Instance().Has(name)) Register(name, *description, picture->Asset);
  } catch (const engine::DataError& problem) {
    ReportUnreadable(textPath, problem.what());
  }
}

// The strings are taken by value because the coroutine can outlive the call to Show, whose
// temporary paths are gone by then.
engine::Task<> TPImageEx::StartDownloadingAtlasFiles(std::string name, std::string picturePath,
                                                     std::string textPath) {
  co_await LoadAtlas(name, std::move(picturePath), std::move(textPath));
  // If A is asked for and then B, the end of A leaves the image to B, though A stays registered. A
  // failed load comes here too and is logged as a missing atlas.
  if (atlasName == name) OnDataLoaded();
}

void TPImageEx::OnDataLoaded() {
  const std::shared_ptr<engine::Atlas> atlas = SpriteLibrary::Instance().FindAtlas(*atlasName);
  if (!atlas) return LogIt::Error(this, "null atlas : Atlas name : " + *atlasName);
  std::shared_ptr<engine::Sprite> sprite = SpriteOf(*atlas, m_imageName);
  if (!sprite) return LogIt::Warn(this, "null tpAtlasTexture. Image name not found " + m_imageName);
  AssignTexture(std::move(sprite));
}

void TPImageEx::AssignTexture(std::shared_ptr<engine::Sprite> sprite) {
  if (!m_attachedImage) return LogIt::Error(this, "No Image component is attached.");
  m_attachedImage->SetSprite(std::move(sprite));
  // Emptied on use, so the next Hide saves the colour the image has then.
  if (auto color = std::exchange(m_originalColorForImage, std::nullopt)) m_attachedImage->SetColor(*color);
}

void TPImageEx::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_atlasImageKey", m_atlasImageKey);
  f("m_atlasTxtKey", m_atlasTxtKey);
  f("m_imageName", m_imageName);
  f("m_attachedImage", m_attachedImage);
}

// The sprite goes to the particle system, so no attached image is needed.
void TPParticleSystemEx::AssignTexture(std::shared_ptr<engine::Sprite> sprite) {
  auto* particles = Object().Get<engine::ParticleSystem>();
  if (!particles) return LogIt::Error(this, "No ParticleSystem component is attached.");
  particles->sprite = std::move(sprite);
}

}  // namespace game
