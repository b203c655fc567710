/*
 * Finds the unlimited-lives event that runs for a cohort at a given time. The table is searched
 * first; if it has none, a one-off hour may be made up for a player who has completed no level.
 */
#include "events/hearts/UnlimitedHeartsEventDatabase.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/files/Preferences.h"
#include "events/hearts/UnlimitedHeartsEventPopup.h"
#include "events/schedule/EventDates.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::DateTime;

constexpr const char* kOneOffTakenKey = "AB_UNLIMITED LIVES_ACTIVATED";

// Asking is taking: the preference is set before the event is returned, so a caller that drops the
// result has spent the hour on this device.
std::optional<UnlimitedHeartsEventData> TakeOneOffEvent(DateTime dateTime) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (GameConstants::GetString(GameConstantsKeys::ABInfinteLives) != "A" ||
      engine::Preferences::GetInt(kOneOffTakenKey) != 0 || !record ||
      record->highestLevelCompletedIndex != -1)
    return std::nullopt;
  engine::Preferences::SetInt(kOneOffTakenKey, 1);
  return UnlimitedHeartsEventData{
      .m_id = "AB_INFINITE_LIVES",  // The same on all of a player's devices, which give it once together.
      .m_startDate = dateTime.ToLocal().Format(GameConstants::EVENT_DATE_FORMAT),
      .m_hourDuration = 1,
      .m_messageLocalizationId = UnlimitedHeartsEventPopup::kDefaultMessageId};
}

}  // namespace

void UnlimitedHeartsEventData::Fields(engine::Fields& f) {
  f("m_id", m_id);
  f("m_startDate", m_startDate);
  f("m_hourDuration", m_hourDuration);
  f("m_messageLocalizationId", m_messageLocalizationId);
}

std::optional<DateTime> UnlimitedHeartsEventData::startDate() const {
  // Only a date that could be read is kept. After that, a change to m_startDate goes unnoticed.
  if (!m_parsedStartDate) m_parsedStartDate = ParseEventDate(m_startDate);
  return m_parsedStartDate;
}

bool UnlimitedHeartsEventData::IsRunningAt(DateTime time) const {
  const std::optional<DateTime> start = startDate();
  // The end is excluded: two hours from 10:00 cover 11:59 but not 12:00, and a duration of 0 never
  // runs.
  return start && *start <= time && time < *start + engine::TimeSpan::FromHours(m_hourDuration);
}

void UnlimitedHeartsCohortDataPair::Fields(engine::Fields& f) {
  f("cohort", cohort);
  f("events", events);
}

UnlimitedHeartsEventDatabase::UnlimitedHeartsEventDatabase() : ContentTable({.fileName = jsonFileName}) {}

std::optional<UnlimitedHeartsEventData> UnlimitedHeartsEventDatabase::GetEventByDate(
    DateTime dateTime, const std::string& cohortGroup) const {
  // Leaves before the one-off hour is tried, so that a missing table doesn't use it up.
  if (!Get()) return std::nullopt;
  for (const auto& [cohort, events] : *Get()) {
    if (cohort != cohortGroup) continue;
    for (const UnlimitedHeartsEventData& event : events)
      if (event.IsRunningAt(dateTime)) return event;
  }
  return TakeOneOffEvent(dateTime);
}

}  // namespace game
