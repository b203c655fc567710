#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

namespace game {

// Above the cards of a location in the shop: its name, and how many of its mandatory decorations stand.
class DecorationHeaderUIElement : public engine::Component {
 public:
  void SetElement(const std::string& locationId);
  // How many stand.
  static int GetMandatoryDecorationsInLocation(const std::string& locationId);

  void Fields(engine::Fields& f) override;

 private:
  void ShowProgress(const std::string& locationId, bool isRewarded);

  engine::Ref<engine::Text> m_locationNameText;
  engine::Ref<engine::Text> m_progressionText;
  engine::Ref<engine::ImageView> m_locationBar;
  engine::Ref<engine::GameObject> m_barContent;
  engine::Ref<engine::GameObject> m_collectContent;
  engine::Ref<engine::GameObject> m_collectedCheck;
};

}  // namespace game
