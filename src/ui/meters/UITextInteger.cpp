/*
 * Writes a running number as localized text. On the way it may lie between two integers, and the
 * format decides how that looks.
 */
#include "ui/meters/UITextInteger.h"

#include "foundation/texts/Localization.h"

namespace game {

ENGINE_COMPONENT(UITextInteger);

void UITextInteger::Fields(engine::Fields& f) {
  RunningMeter::Fields(f);
  f("text", text);
  f("format", format);
}

void UITextInteger::Draw(double shown) {
  if (text) text->SetText(Localization::ConvertFloat(shown, format));
}

}  // namespace game
