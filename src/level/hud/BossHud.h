#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
}  // namespace engine

namespace shooter {
class BubbleShooter;
}

namespace game {

class ImageFillMeter;

// The boss's head and what is left of its life. Hidden in levels without one.
class BossHud : public engine::Component {
 public:
  void SetUp(shooter::BubbleShooter* bubbleShooter);
  void Begin();
  void Finish();

  void Fields(engine::Fields& f) override;

 private:
  void OnBossLifeChanged(float life);

  std::vector<engine::Ref<ImageFillMeter>> m_bossLifeMeters;
  engine::Ref<engine::ImageView> m_bossImage;
  std::shared_ptr<engine::Sprite> m_morvathHeadImage, m_prowlixHeadImage, m_quibbHeadImage;
};

}  // namespace game
