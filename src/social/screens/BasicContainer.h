#pragma once

#include "engine/objects/Component.h"

namespace game {

class BasicContainer;

// Which of the screens of a pane is wanted.
struct CurrentUIState {
  engine::Ref<BasicContainer> viewGameState;  // May be none.
  bool isPopup = false;                       // Lies over the screen that is shown.
};

class IContainerObserver {
 public:
  virtual ~IContainerObserver() = default;
  virtual void OnGameStateChange(const CurrentUIState& newState) = 0;
};

// One of the screens that a pane of the village shows at a time.
class BasicContainer : public engine::Component, public IContainerObserver {};

}  // namespace game
