/*
 * Fires an animator trigger when a star is first activated.
 */
#include "ui/meters/ScoreMeterStar.h"

namespace game {

ENGINE_COMPONENT(ScoreMeterStar);

void ScoreMeterStar::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("activeParameter", activeParameter);
  f("animator", animator);
}

void ScoreMeterStar::Activate() {
  // ScoreMeter calls this at every fill change at or past the star, so only the first call may go
  // on.
  if (std::exchange(isActive_, true)) return;
  if (animator) animator->SetTrigger(activeParameter);
}

}  // namespace game
