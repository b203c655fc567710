/*
 * Collects an age from the keypad or a keyboard and hands it on through AgeReceived. Both ways of
 * typing go through AddNumber and Backspace, which rewrite the input field. The field's change
 * event trims the text and decides whether the okay button can be used.
 */
#include "services/consent/AgeGatePopup.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/data/Format.h"
#include "engine/device/Input.h"

namespace game {
namespace {

constexpr std::size_t kMostDigits = 3;
// The keypad goes up to 109.
constexpr int kHighestToExtend = 10;

// Text that isn't a number gives 0, which counts as no age throughout.
int AgeIn(std::string_view text) {
  return engine::ParseInt(text).value_or(0);
}

}  // namespace

ENGINE_COMPONENT(AgeGatePopup);
ENGINE_COMPONENT(AgeGatedElement);

void AgeGatePopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_okayButton", m_okayButton);
  f("m_ageInput", m_ageInput);
}

void AgeGatePopup::Methods(engine::Methods& m) {
  AnimatorPopup::Methods(m);
  m("AddNumber", &AgeGatePopup::AddNumber);
  m("Backspace", &AgeGatePopup::Backspace);
}

// Handlers are added here and removed in OnDisable, so enabling the popup again doesn't make one
// click count twice.
void AgeGatePopup::OnEnable() {
  AnimatorPopup::OnEnable();
  m_okayButton->Clicked.Add(this, &AgeGatePopup::HandleOkayClicked);
  m_ageInput->TextChanged.Add(this, &AgeGatePopup::HandleAgeEndEdit);
}

void AgeGatePopup::OnStart() {
  AnimatorPopup::OnStart();
  m_okayButton->SetInteractable(false);
}

void AgeGatePopup::OnDisable() {
  if (m_okayButton) m_okayButton->Clicked.Remove(this, &AgeGatePopup::HandleOkayClicked);
  if (m_ageInput) m_ageInput->TextChanged.Remove(this, &AgeGatePopup::HandleAgeEndEdit);
  AnimatorPopup::OnDisable();
}

void AgeGatePopup::OnUpdate() {
  AnimatorPopup::OnUpdate();
  if (IsReady()) TakeKeys();
}

void AgeGatePopup::TakeKeys() {
  using engine::Input, engine::Key;
  // Relies on the digit keys having consecutive values from Digit0 on.
  for (int digit = 0; digit <= 9; ++digit)
    if (Input::WasPressed(static_cast<Key>(static_cast<int>(Key::Digit0) + digit))) AddNumber(digit);
  if (Input::WasPressed(Key::Backspace)) Backspace();
  // The key doesn't pass through the button, so HandleOkayClicked checks the age itself.
  if (Input::WasPressed(Key::Return)) HandleOkayClicked();
}

void AgeGatePopup::AddNumber(int number) {
  // 10 can still become 109, while 11 takes no further digit.
  if (AgeIn(m_ageInput->GetText()) > kHighestToExtend) return;
  std::string text = m_ageInput->GetText() + std::to_string(number);
  // Drops leading zeros: "0" and 7 give "7". If there are only zeros, the search returns npos and
  // the text becomes empty.
  m_ageInput->SetText(text.erase(0, text.find_first_not_of('0')));
}

void AgeGatePopup::Backspace() {
  std::string text = m_ageInput->GetText();
  if (!text.empty()) text.pop_back();
  m_ageInput->SetText(text);
}

void AgeGatePopup::HandleAgeEndEdit(const std::string& text) {
  // Text that comes into the field without AddNumber is cut as well: "1234" becomes "123".
  std::string digits = text.substr(0, kMostDigits);
  m_ageInput->SetText(digits);
  m_okayButton->SetInteractable(AgeIn(digits) > 0);
}

void AgeGatePopup::HandleOkayClicked() {
  int age = AgeIn(m_ageInput->GetText());
  if (age > 0) AgeReceived(age);
}

}  // namespace game
