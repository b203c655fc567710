#pragma once

#include "tools/eventseditor/EventsEditorViewModels.h"
#include "ui/views/BaseView.h"

namespace engine {
class Button;
class Dropdown;
class InputField;
class Text;
}  // namespace engine

namespace game {

class DatePickerHelper;
class MinimapEventThemes;

// The form of one event. A theme goes into the event at once, all else with Save. Fill it while it is
// switched off: then the list of themes doesn't take that for a choice.
class MinimapEventEditView : public BaseView<IMinimapEventEditViewModel> {
 public:
  void SetDisplay();
  void SaveButtonAction();
  void HandleThemeValueChanged(int option);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void RefreshView() override { SetDisplay(); }
  void RefreshProperty(const std::string&) override { SetDisplay(); }

 private:
  void CloseButtonAction();
  // For an event without a theme: choosing what the list shows already is no change.
  void ApplyShownTheme();
  void ShowArt();

  engine::Ref<MinimapEventThemes> m_minimapThemes;
  engine::Ref<engine::Button> m_closeButton;
  engine::Ref<engine::Button> m_saveButton;
  engine::Ref<engine::InputField> m_eventIdInputField;
  engine::Ref<engine::InputField> m_minVersionInputField;
  engine::Ref<engine::InputField> m_requiredLevelInputField;
  engine::Ref<engine::InputField> m_hoursBeforeComingSoonInputField;
  engine::Ref<DatePickerHelper> m_startTime;
  engine::Ref<DatePickerHelper> m_endTime;
  engine::Ref<engine::Dropdown> m_themesDropdown;
  engine::Ref<engine::Text> art_;
  engine::Ref<engine::GameObject> numberProblem_;
};

}  // namespace game
