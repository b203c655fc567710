#pragma once

#include <memory>

#include "ui/popups/AnimatorPopup.h"

namespace engine {
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

// What is seen while scenes change.
class LoadingPopup : public AnimatorPopup {
 public:
  void SetAsDefaultScreen();
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::ImageView> m_backgroundImage;
  std::shared_ptr<engine::Sprite> m_defaultScreen;
  engine::Ref<engine::GameObject> m_defaultText;
};

}  // namespace game
