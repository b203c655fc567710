/*
 * Ties a dropdown for the super type and an input field for the quantity to two events. The
 * handlers are attached in OnEnable and detached in OnDisable. The type is read from the dropdown
 * whenever it is needed, while the quantity is kept in bubblesRequired_, which also serves as the
 * fallback for text that is no number.
 */
#include "tools/editor/panels/SuperTurningLevelEditor.h"

#include "BubbleShooterFramework/data/SuperType.h"
#include "engine/base/Log.h"
#include "engine/canvas/Dropdown.h"
#include "engine/canvas/InputField.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/panels/FieldNumbers.h"

namespace game {

ENGINE_COMPONENT(SuperTurningLevelEditor);

void SuperTurningLevelEditor::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("quantityInput", quantityInput);
  f("m_superDropdown", m_superDropdown);
}

void SuperTurningLevelEditor::OnEnable() {
  m_superDropdown->ValueChanged.Add(this, &SuperTurningLevelEditor::OnTypeChosen);
  if (quantityInput) quantityInput->EditEnded.Add(this, &SuperTurningLevelEditor::OnQuantityEntered);
}

void SuperTurningLevelEditor::OnDisable() {
  if (m_superDropdown) m_superDropdown->ValueChanged.Remove(this, &SuperTurningLevelEditor::OnTypeChosen);
  if (quantityInput) quantityInput->EditEnded.Remove(this, &SuperTurningLevelEditor::OnQuantityEntered);
}

std::string SuperTurningLevelEditor::GetSuperType() const {
  return m_superDropdown->Chosen();
}

void SuperTurningLevelEditor::SetSuperType(const std::string& superType) {
  // A type without an option in the dropdown is logged as an error.
  if (!m_superDropdown->Show(superType.empty() ? SuperType::none : superType))
    engine::Log::Error("Could not find dropdown option for superType " + superType);
}

void SuperTurningLevelEditor::SetBubblesRequired(std::int16_t quantity) {
  // Stored before the field is checked, so BubblesRequired() gives the new number even without an
  // input field.
  bubblesRequired_ = quantity;
  if (!quantityInput) return LogIt::Error(this, "null quantityInput.");
  quantityInput->SetText(std::to_string(quantity));
}

// The index is ignored, as listeners get the type's name.
void SuperTurningLevelEditor::OnTypeChosen(int) {
  SuperTypeChanged(GetSuperType());
}

void SuperTurningLevelEditor::OnQuantityEntered(const std::string& text) {
  std::optional<std::int16_t> quantity = ParseLevelNumber(text);
  // The field is rewritten in either case. With 20 stored, text that doesn't parse puts "20" back,
  // logs the error and raises no event.
  SetBubblesRequired(quantity.value_or(bubblesRequired_));
  if (quantity) return QuantityRequiredChanged(*quantity);
  engine::Log::Error(
      "A non integer value was entered for the bubbles required to use a Super. Please enter an integer "
      "only.");
}

}  // namespace game
