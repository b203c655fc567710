/*
 * Places three stars along a bar and lights each one that the fill has reached. The star fills
 * have to be set before the fill amount, since a star still at 0 lights at the first call,
 * whatever the value.
 */
#include "ui/meters/ScoreMeter.h"

namespace game {

ENGINE_COMPONENT(ScoreMeter);

void ScoreMeter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("imageFillMeter", imageFillMeter);
  f("star1", stars_[0].star);
  f("star2", stars_[1].star);
  f("star3", stars_[2].star);
  f("startPosition", startPosition);
  f("endPosition", endPosition);
}

void ScoreMeter::Place(Star& star, float fill) {
  star.fill = fill;
  if (!star.star || !startPosition || !endPosition) return;
  star.star->GetTransform().SetPosition(
      Lerp(startPosition->transform.Position(), endPosition->transform.Position(), fill));
}

void ScoreMeter::SetFillAmount(float value) {
  // Clamped first, so 1.3 counts as 1. A star at 0.5 lights at exactly 0.5.
  m_fillAmount = engine::Clamp01(value);
  if (imageFillMeter) imageFillMeter->SetFillAmount(m_fillAmount);
  for (const Star& star : stars_)
    if (star.star && m_fillAmount >= star.fill) star.star->Activate();
}

}  // namespace game
