/*
 * Carries clicks and entered text from the events editor's views into the table and reports back
 * through callbacks. Deleting an event or saving the form makes the pane rebuild its rows and
 * close its form, so a view-model can be destroyed inside its own handler. Such handlers call a
 * copy of their action and touch no member afterwards.
 */
#include "tools/eventseditor/EventsEditorViewModels.h"

#include <algorithm>
#include <filesystem>

#include "engine/data/Format.h"
#include "events/minimap/MinimapEventDatabase.h"
#include "tools/eventseditor/EventsEditorMessages.h"

namespace game {
namespace {

// An action may end the view-model that holds it, and with that the action itself.
template <class Action, class... Arguments>
void CallCopyOf(Action action, Arguments&&... arguments) {
  action(std::forward<Arguments>(arguments)...);
}

// Stops at the first match, so a second event of that id stays. Erasing moves the later events of
// that cohort, and references to them no longer hold.
bool RemoveFirst(MinimapEventDatabase& database, const std::string& id) {
  for (MinimapEventCohort& cohort : database.EditCohorts()) {
    const auto found = std::ranges::find(cohort.minimapEvents, id, &MinimapEventData::ID);
    if (found == cohort.minimapEvents.end()) continue;
    cohort.minimapEvents.erase(found);
    return true;
  }
  return false;
}

}  // namespace

// A date read as UTC is moved to the local clock: 12:00 UTC becomes 14:00 where the clock is two
// hours ahead. Other dates stay as read.
std::optional<engine::DateTime> ReadEventDate(const std::string& text) {
  const auto date = engine::DateTime::Parse(text, engine::Zone::Local);
  return date && date->GetZone() == engine::Zone::Utc ? date->ToLocal() : date;
}

void SortNewestFirst(MinimapEventDatabase& database) {
  const auto start = [](const MinimapEventData& event) {
    return ReadEventDate(event.startDateTime).value_or(engine::DateTime()).Ticks();
  };
  for (MinimapEventCohort& cohort : database.EditCohorts())
    std::ranges::stable_sort(cohort.minimapEvents, std::greater(), start);
}

MinimapEventsPaneViewModel::MinimapEventsPaneViewModel(MinimapEventDatabase& database,
                                                       CDNEventsEditorTool& tool,
                                                       EventsEditorMessages& messages)
    : database_(database), tool_(tool), messages_(messages) {
  SortNewestFirst(database_);
}

void MinimapEventsPaneViewModel::RemoveEventFromDatabase(const std::string& minimapId) {
  if (RemoveFirst(database_, minimapId)) messages_.Tell("Deleted " + minimapId + ".");
  OnPropertyChanged("CurrentEventDatabase");
}

void MinimapEventsPaneViewModel::HandlePublishButtonClicked() {
  // With an error code current_path doesn't throw; if it fails, the message has just the file
  // name.
  std::error_code unknown;
  const std::string path =
      std::filesystem::current_path(unknown) / MinimapEventDatabase::DEFAULT_JSON_FILENAME;
  if (database_.SaveToJson(MinimapEventDatabase::DEFAULT_JSON_NAME))
    messages_.Tell("Published as " + path);
  else
    messages_.TellFailure("Not published: " + path + " can't be written.");
}

void MinimapEventItemViewModel::HandleDeleteButtonClick() {
  // The id is copied because the event that holds it is erased before the message naming it is
  // written.
  CallCopyOf(DeleteButtonAction, std::string(event_.ID));
}

void MinimapEventEditViewModel::HandleCloseButtonClicked() {
  CallCopyOf(CloseButtonAction);
}

bool MinimapEventEditViewModel::ValidateAndSaveData(const Entries& entries) {
  // Both numbers are read before the first write. With level "12" and hours "x" the event keeps
  // even its old ID.
  const std::optional<int> level = engine::ParseInt(entries.requiredLevel);
  const std::optional<int> hours = engine::ParseInt(entries.hoursBeforeComingSoon);
  if (!level || !hours) return false;
  event_.ID = entries.eventId;
  event_.minVersion = entries.minVersion;
  event_.requiredLevel = *level;
  event_.hoursBeforeComingSoon = *hours;
  if (!entries.startTime.empty()) event_.startDateTime = entries.startTime;
  if (!entries.endTime.empty()) event_.endDateTime = entries.endTime;
  CallCopyOf(SaveDataAction, event_);
  return true;
}

}  // namespace game
