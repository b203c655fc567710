#pragma once

#include <vector>

#include "engine/objects/World.h"
#include "ui/screens/BasicContainer.h"

namespace engine {
class CanvasGroup;
}

namespace game {

// A pane of the village that shows one of several screens.
class SocialPaneView : public engine::Component {
 public:
  // Once, before it is first shown; it ends hidden.
  virtual void InitializeContainerViews() = 0;
  // An override calls these too.
  virtual void ShowPane();
  virtual void HidePane();
  // What the tabs do.
  void ShowView(const engine::Ref<BasicContainer>& view);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  // Adds the screen of this class to `_containers`. Null where the pane has none.
  template <class T>
  T* FindController() {
    T* view = Object().template GetInChildren<T>(engine::Inactive::Include);
    if (view) _containers.emplace_back(view);
    return view;
  }
  // Lets the screens that were found hear which is wanted, and initializes them.
  void SubscribeContainers();
  void OnDestroy() override;

  engine::Ref<engine::CanvasGroup> m_actualPaneCanvasGroup;
  engine::Ref<engine::GameObject> loadingIcon;
  std::vector<engine::Ref<BasicContainer>> _containers;
  UIStateManager* _uiStateManager = nullptr;  // From SubscribeContainers on.
};

}  // namespace game
