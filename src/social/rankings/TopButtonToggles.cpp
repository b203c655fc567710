/*
 * Keeps one tab chosen by making it the only one that can't be pressed. Taps and SetDefaultButton
 * both end in UpdateButtonInteractivity, which also records the index, so a choice made before
 * OnStart is repeated there.
 */
#include "social/rankings/TopButtonToggles.h"

#include "engine/canvas/Button.h"

namespace game {

ENGINE_COMPONENT(TopButtonToggles);

void TopButtonToggles::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("buttons", buttons);
}

void TopButtonToggles::OnStart() {
  for (int index = 0; const auto& button : buttons) {
    if (button) button->Clicked.Add(this, [this, index] { UpdateButtonInteractivity(index); });
    // Empty slots count too: if the second of three is missing, the third still reports 2.
    ++index;
  }
  SetDefaultButton(_currentIndexButton);
}

void TopButtonToggles::SetDefaultButton(int index) {
  if (index < 0 || index >= std::ssize(buttons)) return;
  UpdateButtonInteractivity(index);
  if (const auto& button = buttons[static_cast<std::size_t>(index)]) button->Click();
}

void TopButtonToggles::UpdateButtonInteractivity(int selectedIndex) {
  _currentIndexButton = selectedIndex;
  for (int index = 0; const auto& button : buttons) {
    if (button) button->SetInteractable(index != selectedIndex);
    ++index;
  }
}

}  // namespace game
