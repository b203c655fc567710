#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

struct MinimapEventData;

// Shows a sprite of an atlas that is downloaded as two files, a picture and its description (art_atlas_pair
// in cmake/Art.cmake). The image is clear until then. It fetches nothing itself: ask again when the files
// have come.
class TPImageEx : public engine::Component {
 public:
  // From the atlas of the event on the map, whose files the two keys name. Runs at the start.
  void Init();
  void InitFor(const MinimapEventData* event);
  void Reset() { Init(); }

  // For an atlas outside of events: the names of its two files, then DownloadImage.
  void SetData(std::string atlasImageKey, std::string atlasKey, std::string imageName);
  void DownloadImage();

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;
  virtual void AssignTexture(std::shared_ptr<engine::Sprite> sprite);

 private:
  void Hide();
  void Show(const std::string& pictureFile, const std::string& textFile);
  void StartDownloadingAtlasFiles(const std::string& pictureFile, const std::string& textFile);
  void OnDataLoaded();

  std::string m_atlasImageKey;
  std::string m_atlasTxtKey;
  // With or without the folder that it was packed from.
  std::string m_imageName;
  // The object's own unless authored.
  engine::Ref<engine::ImageView> m_attachedImage;
  // The image then stays as authored for an event that names no atlas.
  bool hasOwnPicture_ = false;

  // The picture's file name; nothing until the first request.
  std::optional<std::string> atlasName;
  // While the image is clear.
  std::optional<engine::Color> m_originalColorForImage;
};

// The same for the particle system on its object.
class TPParticleSystemEx : public TPImageEx {
 protected:
  void AssignTexture(std::shared_ptr<engine::Sprite> sprite) override;
};

}  // namespace game
