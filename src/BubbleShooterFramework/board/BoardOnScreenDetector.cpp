/*
 * Keeps a list of the bubbles that want to know whether they are on screen, and calls them only
 * when that changes. The board's events maintain the list, and OnLateUpdate compares each bubble's
 * height with the screen edges once something has moved.
 */
#include "BubbleShooterFramework/board/BoardOnScreenDetector.h"

#include <algorithm>

#include "BubbleShooterFramework/board/Board.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "engine/objects/GameObject.h"

namespace shooter {

ENGINE_COMPONENT(BoardOnScreenDetector);

void BoardOnScreenDetector::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("board", board);
}

void BoardOnScreenDetector::OnCreate() {
  // Unless one is assigned, it watches the board on its own object.
  if (!board) board = Object().Get<Board>();
  board->BubbleAddedEvent.Add(this, &BoardOnScreenDetector::OnBubbleAdded);
  board->BubbleRemovedEvent.Add(this, &BoardOnScreenDetector::OnBubbleRemoved);
  board->BoardSizeChanged.Add(this, [this](int, int) { hasBoardChanged_ = true; });
}

void BoardOnScreenDetector::OnBubbleAdded(IBubble* bubble) {
  if (!dynamic_cast<IHandleOnOffScreen*>(bubble)) return;
  // Entered as visible, so one that arrives off screen gets its exit call at the next look, and
  // one in view gets none.
  bubbles_.push_back({bubble, true});
  hasBoardChanged_ = true;
}

void BoardOnScreenDetector::OnBubbleRemoved(IBubble* bubble) {
  auto found =
      std::ranges::find_if(bubbles_, [=](const Watched& watched) { return watched.bubble == bubble; });
  if (found == bubbles_.end()) return;
  // Read before the last entry overwrites this one. The order of the list has no meaning, so
  // nothing needs to move up.
  const bool wasHidden = !found->isOnScreen;
  *found = std::move(bubbles_.back());
  bubbles_.pop_back();
  // Nobody watches it from here on, so it would otherwise stay in its hidden state.
  if (wasHidden) dynamic_cast<IHandleOnOffScreen*>(bubble)->HandleOnScreenEnter();
}

void BoardOnScreenDetector::OnLateUpdate() {
  if (!board) return;
  const ScreenEdges edges = ScreenEdges::Now();
  const float height = board->BubbleContainer().transform.Position().y;
  if (edges == edges_ && height == height_ && !hasBoardChanged_) return;
  edges_ = edges;
  height_ = height;
  // Cleared before the handlers run, so that a bubble added by one of them causes another look in
  // the next frame.
  hasBoardChanged_ = false;

  // Entries whose bubble no longer exists must go before the loop dereferences them.
  std::erase_if(bubbles_, [](const Watched& watched) { return !watched.bubble; });
  for (std::size_t i = 0; i < bubbles_.size(); ++i) {
    auto& [bubble, isOnScreen] = bubbles_[i];
    const float y = bubble->GetGameObject().transform.Position().y;
    if (edges.Show(y, static_cast<float>(bubble->OnScreenRadius())) == isOnScreen) continue;
    isOnScreen = !isOnScreen;
    auto& handler = dynamic_cast<IHandleOnOffScreen&>(*bubble);
    isOnScreen ? handler.HandleOnScreenEnter() : handler.HandleOnScreenExit();
  }
}

}  // namespace shooter
