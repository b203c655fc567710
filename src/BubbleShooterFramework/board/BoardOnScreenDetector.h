#pragma once

#include <vector>

#include "BubbleShooterFramework/board/ScreenEdges.h"
#include "engine/objects/Component.h"

namespace shooter {

class Board;
class IBubble;

// Tells the bubbles of a board when they scroll off the screen and back onto it.
class BoardOnScreenDetector : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  struct Watched {
    engine::Ref<IBubble> bubble;
    bool isOnScreen;
  };

  void OnBubbleAdded(IBubble* bubble);
  void OnBubbleRemoved(IBubble* bubble);

  engine::Ref<Board> board;
  std::vector<Watched> bubbles_;
  // As of the last look. Bubbles rest on the board, so that only its own moves, new bubbles and new rows ask
  // for another.
  ScreenEdges edges_{};
  float height_ = 0;
  bool hasBoardChanged_ = false;
};

}  // namespace shooter
