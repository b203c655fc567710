#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/data/DateTime.h"
#include "ui/views/IViewModel.h"

// What the list of event maps, one of its rows and the form of one event show and do. Rows and form point
// into the table, so they are given up whenever it is sorted, shortened or replaced.
namespace game {

class CDNEventsEditorTool;
class EventsEditorMessages;
class MinimapEventDatabase;
struct MinimapEventData;

// An event's date as it stands there, which is on the player's own clock. Nothing if it is no date.
std::optional<engine::DateTime> ReadEventDate(const std::string& text);
// Within each cohort; those without a start come last.
void SortNewestFirst(MinimapEventDatabase& database);

class IMinimapEventsPaneViewModel : public virtual IViewModel {
 public:
  virtual MinimapEventDatabase& CurrentEventDatabase() const = 0;
  virtual CDNEventsEditorTool& CDNTool() const = 0;
  // Only the first of that id.
  virtual void RemoveEventFromDatabase(const std::string& minimapId) = 0;
  // Writes the table into the working folder, from where it can be uploaded.
  virtual void HandlePublishButtonClicked() = 0;
};

class MinimapEventsPaneViewModel : public BaseViewModel, public IMinimapEventsPaneViewModel {
 public:
  // All three outlive it.
  MinimapEventsPaneViewModel(MinimapEventDatabase& database, CDNEventsEditorTool& tool,
                             EventsEditorMessages& messages);

  MinimapEventDatabase& CurrentEventDatabase() const override { return database_; }
  CDNEventsEditorTool& CDNTool() const override { return tool_; }
  void RemoveEventFromDatabase(const std::string& minimapId) override;
  void HandlePublishButtonClicked() override;

 private:
  MinimapEventDatabase& database_;
  CDNEventsEditorTool& tool_;
  EventsEditorMessages& messages_;
};

class IMinimapEventItemViewModel : public virtual IViewModel {
 public:
  virtual MinimapEventData& EventData() const = 0;
  virtual bool IsEditable() const = 0;
  virtual void HandleEditButtonClick() = 0;
  virtual void HandleDeleteButtonClick() = 0;
};

class MinimapEventItemViewModel : public BaseViewModel, public IMinimapEventItemViewModel {
 public:
  MinimapEventItemViewModel(MinimapEventData& event, bool isEditable)
      : event_(event), isEditable_(isEditable) {}

  MinimapEventData& EventData() const override { return event_; }
  bool IsEditable() const override { return isEditable_; }
  void HandleEditButtonClick() override { EditButtonAction(event_); }
  void HandleDeleteButtonClick() override;

  std::function<void(MinimapEventData&)> EditButtonAction;
  std::function<void(const std::string& minimapId)> DeleteButtonAction;

 private:
  MinimapEventData& event_;
  bool isEditable_;
};

class IMinimapEventEditViewModel : public virtual IViewModel {
 public:
  struct Entries {
    std::string eventId, minVersion, requiredLevel, hoursBeforeComingSoon;
    // An empty one leaves the event its own.
    std::string startTime, endTime;
  };

  virtual MinimapEventData& EventData() const = 0;
  virtual void HandleCloseButtonClicked() = 0;
  // False, and nothing is changed, unless the level and the hours are whole numbers.
  virtual bool ValidateAndSaveData(const Entries& entries) = 0;
};

class MinimapEventEditViewModel : public BaseViewModel, public IMinimapEventEditViewModel {
 public:
  explicit MinimapEventEditViewModel(MinimapEventData& event) : event_(event) {}

  MinimapEventData& EventData() const override { return event_; }
  void HandleCloseButtonClicked() override;
  bool ValidateAndSaveData(const Entries& entries) override;

  std::function<void()> CloseButtonAction;
  std::function<void(MinimapEventData&)> SaveDataAction;

 private:
  MinimapEventData& event_;
};

}  // namespace game
