/*
 * Declares the component that opens the main pane on start and afterwards lets two buttons switch
 * between it and the minimap pane.
 */
#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Button;
}

namespace game {

class MinimapEventsPaneManager;

enum class PaneType { MainPane, MinimapEventsPane };

// Shows one pane of the events editor at a time.
class EventsEditorToolManager : public engine::Component {
 public:
  static constexpr const char* kScene = "EventsEditor";

  void Initialize();
  void OpenPanel(PaneType pane);
  void HideAllPanes();

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override { Initialize(); }

 private:
  // Both panes must be set, since HideAllPanes uses them unchecked; the buttons are optional.
  engine::Ref<engine::GameObject> m_mainPane;
  engine::Ref<MinimapEventsPaneManager> m_minimapPaneManager;
  engine::Ref<engine::Button> m_minimapPaneButton;
  engine::Ref<engine::Button> m_minimapPaneCloseButton;
};

}  // namespace game
