#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Dropdown;
class InputField;
}  // namespace engine

namespace game {

// Which super bubble the edited level has, and how many bubbles earn it.
class SuperTurningLevelEditor : public engine::Component {
 public:
  std::string GetSuperType() const;
  // Empty selects "None". Raises nothing.
  void SetSuperType(const std::string& superType);
  engine::Event<const std::string&> SuperTypeChanged;

  std::int16_t BubblesRequired() const { return bubblesRequired_; }
  // Raises nothing.
  void SetBubblesRequired(std::int16_t quantity);
  engine::Event<std::int16_t> QuantityRequiredChanged;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnTypeChosen(int);
  void OnQuantityEntered(const std::string& text);

  engine::Ref<engine::InputField> quantityInput;
  engine::Ref<engine::Dropdown> m_superDropdown;
  std::int16_t bubblesRequired_ = 0;
};

}  // namespace game
