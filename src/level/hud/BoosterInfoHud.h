#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

namespace game {

struct BoosterTouple;
class IconDatabase;

// A booster's picture, and how many of it.
class BoosterInfoHud : public engine::Component {
 public:
  void UpdateData(const BoosterTouple& boosterTouple);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::ImageView> m_boosterImageIcon;
  engine::Ref<engine::Text> m_boosterQty;
  std::shared_ptr<IconDatabase> m_iconDatabase;
};

}  // namespace game
