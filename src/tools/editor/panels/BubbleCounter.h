#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace game {

// The shots of the edited level: a field between a minus and a plus. It holds only what a level can store.
class BubbleCounter : public engine::Component {
 public:
  int Value() const { return m_value; }
  void SetValue(int value);
  engine::Event<int> ValueChanged;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { SetValue(m_value); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Increase() { SetValue(m_value + 1); }
  void Decrease() { SetValue(m_value - 1); }
  void OnEditEnded(const std::string& text);

  engine::Ref<engine::InputField> valueInputField;
  engine::Ref<engine::Button> plusButton;
  engine::Ref<engine::Button> minusButton;
  int m_value = 0;
};

}  // namespace game
