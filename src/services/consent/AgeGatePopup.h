#pragma once

#include <string>

#include "ui/popups/AnimatorPopup.h"

namespace engine {
class InputField;
}

namespace game {

// Asks the player's age, on a keypad. It has no way out: whoever opens it stores the age and closes it.
class AgeGatePopup : public AnimatorPopup {
 public:
  engine::Event<int> AgeReceived;

  void AddNumber(int number);
  void Backspace();
  void HandleAgeEndEdit(const std::string& text);
  void HandleOkayClicked();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  // A desktop's keys do as the keypad.
  void TakeKeys();

  engine::Ref<engine::Button> m_okayButton;
  engine::Ref<engine::InputField> m_ageInput;
};

// Marks what is not meant for minors.
class AgeGatedElement : public engine::Component {};

}  // namespace game
