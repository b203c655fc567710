#pragma once

#include <optional>
#include <vector>

#include "ui/screens/BasicContainer.h"

namespace game {

// Tells every screen which of them is wanted now. The one instance is in the service locator, by this type.
class UIStateManager {
 public:
  virtual ~UIStateManager() = default;
  // None before the first was set. A popup state stays once it is here: those after it are told, not kept.
  virtual const std::optional<CurrentUIState>& CurrentState() const = 0;
  // Nothing happens when the screen is the current one already.
  virtual void SetCurrentState(BasicContainer* viewGameState, bool isPopup) = 0;
  virtual void Subscribe(IContainerObserver* observer) = 0;
  virtual void Unsubscribe(IContainerObserver* observer) = 0;
};

class UIStateManagerImpl : public UIStateManager {
 public:
  const std::optional<CurrentUIState>& CurrentState() const override { return _currentUIState; }
  void SetCurrentState(BasicContainer* viewGameState, bool isPopup) override;
  void Subscribe(IContainerObserver* observer) override;
  void Unsubscribe(IContainerObserver* observer) override;

 private:
  std::vector<engine::Ref<IContainerObserver>> observers;
  std::optional<CurrentUIState> _currentUIState;
};

}  // namespace game
