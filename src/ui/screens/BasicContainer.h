#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace game {

class BasicContainer;
class UIStateManager;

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

// One of the screens that a pane of the village shows at a time. It comes and goes by its animator's "Show".
// Others ask for it by its class's `static inline engine::Ref<BasicContainer> View`, which Initialize sets.
class BasicContainer : public engine::Component, public IContainerObserver {
 public:
  static constexpr char ShowParam[] = "Show";

  void OnGameStateChange(const CurrentUIState& newState) override;
  // Once, before it is first shown. An override calls this one too.
  virtual void Initialize(UIStateManager& service);
  virtual void InitializeView() {}
  virtual void OnShow();
  virtual void OnHide() { SetDefaultView(); }
  virtual void SetDefaultView() {}

  void Fields(engine::Fields& f) override;

 protected:
  // Asks for another screen in place of this one, or over it.
  void ShowView(const engine::Ref<BasicContainer>& view, bool isPopup = false);
  // Lets this screen slide in or out.
  void Animate(bool isShown);

  std::vector<engine::Ref<engine::GameObject>> showObjects, hideObjects;
  UIStateManager* stateManager = nullptr;
};

}  // namespace game
