#pragma once

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

// The colour that fills the super meter of the edited level.
class SuperColorPicker : public engine::Component {
 public:
  shooter::BubbleColorMask Color() const { return m_color; }
  // Raises nothing.
  void SetColor(shooter::BubbleColorMask color);
  void NextColor();
  engine::Event<shooter::BubbleColorMask> NewSuperColorPicked;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override { SetColor(m_color); }

 private:
  shooter::BubbleColorMask m_color = shooter::BubbleColorMask::red;
  // In the order in which the colours follow one another.
  std::array<engine::Ref<engine::GameObject>, 6> bubbleObjects_;
};

}  // namespace game
