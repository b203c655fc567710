/*
 * Reads the table of seasonal events and finds rows in it by cohort, id or date. Parse() fills the
 * dates right after the JSON is read, so the lookups can compare times. Lookups by id and cohort
 * fall back to the control cohort, while the search for the next event falls back to the first
 * cohort in the table. Found rows are handed out as pointers into the table's vectors, so they
 * last only as long as the table stays alive and unchanged.
 */
#include "events/seasonal/SeasonalEventDatabase.h"

#include <algorithm>
#include <tuple>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/tables/ContentTable.h"
#include "engine/files/Files.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "foundation/protection/Encryption.h"

namespace game {
namespace {

constexpr const char* kFile = SeasonalEventDatabase::DEFAULT_JSON_NAME;

// Returns a null that converts to any pointer type, so a lookup can log and leave in one
// statement.
std::nullptr_t Missing(const std::string& error) {
  LogIt::Error(kFile, error);
  return nullptr;
}

}  // namespace

void SeasonalEventCohort::Fields(engine::Fields& f) {
  f("name", name);
  f("seasonalEvents", seasonalEvents);
}

const SeasonalEventData* SeasonalEventCohort::GetSeasonalEventInfo(const std::string& seasonalEventId) const {
  if (seasonalEventId.empty())
    return Missing("Cannot GetSeasonalEventInfo a missing or null seasonalEventId");
  if (seasonalEvents.empty())
    return Missing("seasonalEvents doesn't seem to have any SeasonalEventData for " + name +
                   ". seasonalEvents.Count: 0");
  // With duplicate ids the first row wins. The pointer leads into the vector, so Sort() or an
  // insertion can make it point to another row or to none.
  for (const SeasonalEventData& event : seasonalEvents)
    if (event.ID == seasonalEventId) return &event;
  LogIt::Warn(kFile, "Cannot find Seasonal event info for " + seasonalEventId);
  return nullptr;
}

void SeasonalEventCohort::Sort() {
  std::stable_sort(seasonalEvents.begin(), seasonalEvents.end(), [](const auto& a, const auto& b) {
    // The reversed comparison sorts downwards: level 40 comes before level 20, and within level 20
    // id "b" before "a". Rows equal in both keep their order.
    return std::tie(a.requiredLevel, a.ID) > std::tie(b.requiredLevel, b.ID);
  });
}

void SeasonalEventDatabase::Fields(engine::Fields& f) {
  f("cohorts", cohorts);
}

SeasonalEventDatabase SeasonalEventDatabase::Parse(std::string_view text, ContentFile::Origin origin) {
  // The JSON holds the dates only as texts, so each row has to be parsed before the table is
  // handed out.
  SeasonalEventDatabase table = ContentTable<SeasonalEventDatabase>::ParseJson(text, origin);
  for (SeasonalEventCohort& cohort : table.cohorts)
    for (SeasonalEventData& event : cohort.seasonalEvents) event.ParseDates();
  return table;
}

bool SeasonalEventDatabase::SaveToJson(const std::string& filename) const {
  // Writing goes through Fields(), so the date texts are stored and the parsed times are not.
  return engine::Files::Write(filename + ".json", Encryption::Encrypt(engine::ToJson(*this).Write()));
}

const SeasonalEventCohort* SeasonalEventDatabase::FindCohort(const std::string& cohortName) const {
  for (const SeasonalEventCohort& cohort : cohorts)
    if (cohort.name == cohortName) return &cohort;
  return nullptr;
}

bool SeasonalEventDatabase::WarnIfEmpty() const {
  if (cohorts.empty()) LogIt::Warn(kFile, "SeasonalEventDatabase doesn't seem to have any Cohorts.");
  return cohorts.empty();
}

const std::vector<SeasonalEventData>& SeasonalEventDatabase::GetSeasonalEventsForCohort(
    const std::string& cohortName) const {
  // Static, because the method returns a reference that must outlive the call.
  static const std::vector<SeasonalEventData> kNone;
  if (cohortName.empty()) {
    LogIt::Error(kFile, "Cannot GetSeasonalEventsForCohort for a missing cohortName");
    return kNone;
  }
  if (WarnIfEmpty()) return kNone;
  if (const SeasonalEventCohort* cohort = FindCohort(cohortName)) return cohort->seasonalEvents;
  LogIt::Warn(kFile, "Could not find cohortName " + cohortName);
  return kNone;
}

// The cohort name is taken by value, since an empty one is replaced by the control cohort's below.
const SeasonalEventData* SeasonalEventDatabase::GetSeasonalEventInfo(const std::string& seasonalEventId,
                                                                     std::string cohortName) const {
  if (seasonalEventId.empty()) return Missing("Cannot GetSeasonalEventInfo of a missing seasonalEventId");
  if (cohortName.empty()) {
    LogIt::Error(kFile, "Missing cohortName.");
    cohortName = SeasonalEventCohort::kControl;
  }
  if (WarnIfEmpty()) return nullptr;
  const SeasonalEventCohort* cohort = FindCohort(cohortName);
  // An unknown cohort ends the search here; only a known cohort that lacks the id goes on to the
  // control cohort.
  if (!cohort)
    return Missing(std::to_string(engine::Time::Frame()) + " Cannot find Seasonal Event Info for " +
                   seasonalEventId);
  if (const SeasonalEventData* event = cohort->GetSeasonalEventInfo(seasonalEventId)) return event;

  LogIt::Error(kFile, "Could not find sData for seasonalEventId " + seasonalEventId + " and cohortName " +
                          cohortName + ". ids: " + GetIdsString(cohort));
  // Stops the recursion: the call below asks for the control cohort, and if that lacks the id too,
  // the answer is null.
  if (cohortName == SeasonalEventCohort::kControl) return nullptr;
  return GetSeasonalEventInfo(seasonalEventId, SeasonalEventCohort::kControl);
}

engine::OrderedMap<std::string, const SeasonalEventData*>
SeasonalEventDatabase::GetSeasonalEventsFromAnyCohort(const std::string& seasonalEventId) const {
  engine::OrderedMap<std::string, const SeasonalEventData*> found;
  if (seasonalEventId.empty()) {
    LogIt::Error(kFile, "Cannot GetSeasonalEventsFromAnyCohort of a null or empty seasonalEventId");
    return found;
  }
  // Cohorts without the id get no entry. If one cohort has the id twice, its last row replaces the
  // earlier one.
  for (const SeasonalEventCohort& cohort : cohorts)
    for (const SeasonalEventData& event : cohort.seasonalEvents)
      if (event.ID == seasonalEventId) found[cohort.name] = &event;
  return found;
}

SeasonalEventData SeasonalEventDatabase::GetNextSeasonalEventDataForDays(int days,
                                                                         engine::DateTime startsAfter) const {
  // Needed before the fallback below, as front() on an empty vector is undefined.
  if (cohorts.empty()) return {};
  const SeasonalEventCohort* own = FindCohort(GameConstants::GetString(GameConstantsKeys::SeasonalDataGroup));
  // The order of the rows decides, not their dates: the first that fits is returned even if a
  // later one starts sooner.
  for (const SeasonalEventData& event : (own ? *own : cohorts.front()).seasonalEvents) {
    // An unset startsAfter skips this test, so events that are already running qualify too.
    if (startsAfter && event.parsedStartTime <= startsAfter) continue;
    if (IsValidDateTime(event.parsedStartTime, event.parsedEndTime, days)) return event;
  }
  return {};
}

std::string SeasonalEventDatabase::GetIdsString(const SeasonalEventCohort* cohort) {
  if (!cohort) return "null";
  if (cohort->seasonalEvents.empty()) return "empty";
  std::string ids;
  // Each id brings a leading separator, and the first is cut off at the end: ", a, b" becomes "a,
  // b". The empty list has to be answered earlier, since substr(2) throws on an empty string.
  for (const SeasonalEventData& event : cohort->seasonalEvents) ids += ", " + event.ID;
  return ids.substr(2);
}

}  // namespace game
