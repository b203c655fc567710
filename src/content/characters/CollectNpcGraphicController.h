#pragma once

#include <memory>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class ImageView;
class Material;
struct Sprite;
}  // namespace engine

namespace game {

// The still picture of a character or a decoration on a card. It shows only while it has a sprite.
class CollectNpcGraphicController : public engine::Component {
 public:
  void SetSprite(std::shared_ptr<engine::Sprite> npcSprite);
  void SetColor(engine::Color color);
  void SetMaterial(std::shared_ptr<engine::Material> material);

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  engine::ImageView* Image();

  engine::Ref<engine::ImageView> m_graphicImage;
  bool m_hasSprite = false;
};

}  // namespace game
