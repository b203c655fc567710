#pragma once

#include <memory>
#include <string>

#include "events/minimap/MinimapEventDatabase.h"
#include "tools/eventseditor/CDNEventsEditorTool.h"
#include "tools/eventseditor/EventsEditorViewModels.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class MinimapEventsPaneView;

// The pane of the event maps: offers the environments, and keeps the table of the chosen one. Every load
// replaces it, with whatever was not published.
class MinimapEventsPaneManager : public engine::Component {
 public:
  void InitializeData();
  void OnDataFetched(bool successful, const std::string& outputText);

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  template <class Visit>
  void ForEachEnvironment(Visit visit);
  void ShowEnvironment();
  void HandleEnvironmentChanged();
  void DropTable();
  void LoadTable(const std::string& served);
  void Fail(const std::string& reason);

  engine::Ref<CDNEventsEditorTool> m_cdnTools;
  engine::Ref<MinimapEventsPaneView> m_minimapEventPaneView;
  engine::Ref<engine::Button> m_sandboxButton;
  engine::Ref<engine::Button> m_stagingButton;
  engine::Ref<engine::Button> m_productionButton;
  engine::Ref<engine::Text> heading_;
  engine::Ref<engine::Text> uploadLabel_;
  engine::Ref<EventsEditorMessages> messages_;

  MinimapEventDatabase m_eventsDatabase;
  std::unique_ptr<MinimapEventsPaneViewModel> viewModel_;
};

}  // namespace game
