/*
 * Turns a long pull on a list into one onReload. Scroll reports set a flag once the pull is long
 * enough, and the end of the drag fires the event if the flag is set.
 */
#include "ui/screens/ScrollController.h"

#include "engine/canvas/RecyclingList.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(ScrollController);

namespace {
constexpr float kHintFrom = 10;
}

void ScrollController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("pullDownThreshold", pullDownThreshold);
  f("releaseToRefresh", releaseToRefresh);
  f("scroller", scroller);
}

void ScrollController::OnStart() {
  scroller->Scrolled.Add(this, &ScrollController::ScrollerScrolled);
  scroller->Scroll().DragEnded.Add(this, &ScrollController::OnEndDrag);
}

void ScrollController::ScrollerScrolled(engine::RecyclingList& list, float, float) {
  // Past the top the offset is negative: a y of -60 is a pull of 60.
  const float pulled = -list.Scroll().Scrolled().y;
  // Counts only while the player drags. With a threshold of 60, a pull of 30 shows the hint but
  // doesn't set the flag.
  if (pulled >= pullDownThreshold && list.Scroll().IsDragged()) _pullToRefresh = true;
  releaseToRefresh->SetActive(pulled >= kHintFrom);
}

void ScrollController::OnEndDrag() {
  if (std::exchange(_pullToRefresh, false)) onReload();
}

}  // namespace game
