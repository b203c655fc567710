#pragma once

#include <memory>
#include <vector>

#include "tools/eventseditor/EventsEditorViewModels.h"
#include "ui/views/BaseView.h"

namespace engine {
class Button;
class Template;
}  // namespace engine

namespace game {

class MinimapEventEditView;

// Lists the events of all cohorts and opens the form for one of them. Without a view-model it is empty, and
// nothing can be published.
class MinimapEventsPaneView : public BaseView<IMinimapEventsPaneViewModel> {
 public:
  void EditButtonAction(MinimapEventData& event);
  void DeleteButtonAction(const std::string& minimapId);
  void HandleSaveDataAction(MinimapEventData&) { RefreshView(); }
  void HandleCloseEditEventAction();

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void RefreshView() override;
  void RefreshProperty(const std::string&) override { RefreshView(); }

 private:
  void RemoveRows();
  void AddRow(MinimapEventData& event, bool isEditable);
  void Publish();

  std::shared_ptr<engine::Template> rowTemplate_;
  engine::Ref<engine::GameObject> m_scrollContentParent;
  engine::Ref<MinimapEventEditView> m_minimapEventEditView;
  engine::Ref<engine::Button> m_publishButton;

  std::vector<std::unique_ptr<MinimapEventItemViewModel>> rows_;
  std::unique_ptr<MinimapEventEditViewModel> form_;
};

}  // namespace game
