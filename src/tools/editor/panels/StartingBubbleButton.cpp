/*
 * Steps a starting bubble through the colours of the icons map, whose order is the order of the
 * clicks. A click picks the neighbouring entry and hands it to SetActiveColorMask, which raises
 * the event and redraws through ShowColor.
 */
#include "tools/editor/panels/StartingBubbleButton.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"

namespace game {

using shooter::BubbleColorMask;

ENGINE_COMPONENT(StartingBubbleButton);

void StartingBubbleButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("icons", icons);
  f("colorName", colorName);
  f("m_startingBubbleIndex", m_startingBubbleIndex);
  f("m_startingBubbleIndexText", m_startingBubbleIndexText);
}

void StartingBubbleButton::OnCreate() {
  // The index counts from 0 and the label from 1.
  m_startingBubbleIndexText->SetText(std::to_string(m_startingBubbleIndex + 1));
  ShowColor();
}

void StartingBubbleButton::SetActiveColorMask(BubbleColorMask color) {
  // Setting the same colour again raises no event. Otherwise listeners hear of the change when the
  // new colour is stored but not yet drawn.
  if (std::exchange(m_activeColorMask, color) == color) return;
  ColorChangedEvent(m_startingBubbleIndex, color);
  ShowColor();
}

void StartingBubbleButton::ShowColor() {
  for (const auto& [color, icon] : icons) icon->SetActive(color == m_activeColorMask);
  std::string name = engine::EnumName(m_activeColorMask);
  if (!icons.Has(m_activeColorMask)) engine::Log::Error("Unable to find icon for " + name);
  colorName->SetText(HasColor(m_activeColorMask) ? engine::ToUpper(name) : "RANDOM");
}

void StartingBubbleButton::OnPointerClick(const engine::PointerEvent& event) {
  bool forward = event.button == engine::MouseButton::Left;
  // With an empty map, the modulo below would divide by zero.
  if (icons.empty() || (!forward && event.button != engine::MouseButton::Right)) return;
  auto count = std::ssize(icons);
  auto shown = std::ranges::find(icons, m_activeColorMask, &decltype(icons)::Entry::first) - icons.begin();
  // Adding count - 1 steps back without going negative: with 6 entries, back from 0 is (0 + 5) % 6
  // = 5, and forward from 5 is 6 % 6 = 0.
  SetActiveColorMask(icons.begin()[(shown + (forward ? 1 : count - 1)) % count].first);
}

}  // namespace game
