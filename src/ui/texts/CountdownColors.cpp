/*
 * Reads two sets of three colours from the owner's fields and paints a text with one of them. The
 * owner has to pass its own Fields call on to this one, and decides itself when the alert look is
 * due.
 */
#include "ui/texts/CountdownColors.h"

#include "engine/base/Fields.h"
#include "engine/canvas/Text.h"

namespace game {

void CountdownColors::Fields(engine::Fields& f) {
  f("m_timerTextTopColor", usual_.top);
  f("m_timerTextBottomColor", usual_.bottom);
  f("m_timerTextOutColor", usual_.outline);
  f("m_timerTextTopAlertColor", alert_.top);
  f("m_timerTextBottomAlertColor", alert_.bottom);
  f("m_timerTextOutAlertColor", alert_.outline);
}

void CountdownColors::Paint(engine::Text& text, bool isAlert) const {
  const Look& look = isAlert ? alert_ : usual_;
  text.SetColor(look.top);
  text.SetLowerColor(look.bottom);
  text.SetOutlineColor(look.outline);
}

}  // namespace game
