#pragma once

#include "tools/eventseditor/EventsEditorViewModels.h"
#include "ui/views/BaseView.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

// One event in the events editor's list. It has its buttons only where the event may be changed.
class MinimapEventItemView : public BaseView<IMinimapEventItemViewModel> {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void RefreshView() override;
  void RefreshProperty(const std::string&) override { RefreshView(); }

 private:
  engine::Ref<engine::Text> m_eventId;
  engine::Ref<engine::Button> m_editButton;
  engine::Ref<engine::Button> m_deleteButton;
};

}  // namespace game
