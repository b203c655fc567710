/*
 * Shows the bubble object of the chosen super colour and steps round a fixed cycle of six. An
 * index in kCycle is also the index in bubbleObjects_, so Fields and SetColor walk the two
 * together. NextColor goes through SetColor and then raises the event.
 */
#include "tools/editor/panels/SuperColorPicker.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Methods.h"

namespace game {
namespace {

using shooter::BubbleColorMask;

struct Choice {
  BubbleColorMask color;
  const char* field;
};
// The order here is the order of the cycle. The field names travel with the colours, so reordering
// the entries still binds each object to its own colour.
constexpr std::array<Choice, 6> kCycle = {{{BubbleColorMask::red, "m_redBubbleObject"},
                                           {BubbleColorMask::teal, "m_tealBubbleObject"},
                                           {BubbleColorMask::yellow, "m_yellowBubbleObject"},
                                           {BubbleColorMask::blue, "m_blueBubbleObject"},
                                           {BubbleColorMask::green, "m_greenBubbleObject"},
                                           {BubbleColorMask::purple, "m_purpleBubbleObject"}}};

}  // namespace

ENGINE_COMPONENT(SuperColorPicker);

void SuperColorPicker::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_color", m_color);
  for (std::size_t i = 0; i < kCycle.size(); ++i) f(kCycle[i].field, bubbleObjects_[i]);
}

void SuperColorPicker::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("NextColor", &SuperColorPicker::NextColor);
}

void SuperColorPicker::SetColor(BubbleColorMask color) {
  m_color = color;
  // A colour outside the cycle hides all six objects.
  for (std::size_t i = 0; i < kCycle.size(); ++i) bubbleObjects_[i]->SetActive(kCycle[i].color == color);
}

void SuperColorPicker::NextColor() {
  // Two cases end at end(): a colour outside the cycle, which must not be advanced, and purple,
  // the last entry, after the increment. Both go on with red.
  auto choice = std::ranges::find(kCycle, m_color, &Choice::color);
  if (choice == kCycle.end())
    engine::Log::Info("No existing super color found. (Super old level data?) Going to move to red.");
  else
    ++choice;
  SetColor(choice == kCycle.end() ? kCycle.front().color : choice->color);
  NewSuperColorPicked(m_color);
}

}  // namespace game
