/*
 * Remembers the current screen state and passes new ones on to the observers.
 */
#include "ui/views/UIStateManager.h"

#include <algorithm>

namespace game {

void UIStateManagerImpl::SetCurrentState(BasicContainer* viewGameState, bool isPopup) {
  const CurrentUIState state{viewGameState, isPopup};
  // A popup state is told even when its screen is the current one.
  if (_currentUIState && _currentUIState->viewGameState == viewGameState && !isPopup) return;
  if (!_currentUIState || !_currentUIState->isPopup) _currentUIState = state;
  // Goes over a copy, because a handler may subscribe or unsubscribe and so change the list.
  for (const engine::Ref<IContainerObserver>& observer : std::vector(observers))
    if (observer) observer->OnGameStateChange(state);
}

void UIStateManagerImpl::Subscribe(IContainerObserver* observer) {
  std::erase_if(observers, [](const auto& known) { return !known; });
  if (std::ranges::find(observers, observer) == observers.end()) observers.emplace_back(observer);
}

void UIStateManagerImpl::Unsubscribe(IContainerObserver* observer) {
  std::erase(observers, observer);
}

}  // namespace game
