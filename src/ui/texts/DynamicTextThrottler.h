#pragma once

#include <string_view>

#include "engine/canvas/Text.h"

namespace game {

// Fits the size of the text on its object again every so often.
class DynamicTextThrottler : public engine::Component {
 public:
  void UpdateText(std::string_view text);
  void UpdateTextScale();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { m_myText = Object().Get<engine::Text>(); }
  void OnUpdate() override;

 private:
  float m_updateFrequency = 0;  // In seconds; once for 0, in every frame below that.
  engine::Ref<engine::Text> m_myText;
  float m_nextCheck = 1;
};

}  // namespace game
