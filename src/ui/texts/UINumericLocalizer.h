/*
 * Declares a component that keeps a number and its count of decimal places, and redraws its label
 * when either is set.
 */
#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// Shows a number as the language writes it.
class UINumericLocalizer : public engine::Component {
 public:
  float number() const { return m_number; }
  void SetNumber(float number);
  int numberOfDecimalPlaces() const { return m_numberOfDecimalPlaces; }
  void SetNumberOfDecimalPlaces(int count);

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  void RefreshText();

  // Listed in Fields, so OnStart can show a loaded number before any setter is called.
  float m_number = 0;
  int m_numberOfDecimalPlaces = 0;
  engine::Ref<engine::Text> m_text;
};

}  // namespace game
