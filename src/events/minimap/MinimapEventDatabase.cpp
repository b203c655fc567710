/*
 * Looks up a cohort's event maps by id or as a list, through an index that the first look-up
 * builds. The index points into cohorts_, so any change to the cohorts has to drop it:
 * EditCohorts() resets it, and loading replaces the whole database.
 */
#include "events/minimap/MinimapEventDatabase.h"

#include <algorithm>
#include <tuple>

#include "content/tables/ContentTable.h"
#include "engine/data/DataError.h"
#include "engine/files/Files.h"
#include "foundation/logging/LogIt.h"
#include "foundation/protection/Encryption.h"

namespace game {

// Searches this cohort alone and doesn't test the version, unlike the database's look-ups. The
// pointer leads into minimapEvents and is void once Sort() moves the events.
const MinimapEventData* MinimapEventCohort::GetMinimapEventData(const std::string& minimapEventId) const {
  if (minimapEventId.empty()) {
    LogIt::Error(this, "Cannot GetMinimapEventData a missing or null minimapEventId");
    return nullptr;
  }
  if (minimapEvents.empty()) {
    LogIt::Error(this, "minimapEvents doesn't seem to have any MinimapEventData for " + name +
                           ". minimapEvents.Count: 0");
    return nullptr;
  }
  const auto found = std::ranges::find(minimapEvents, minimapEventId, &MinimapEventData::ID);
  if (found != minimapEvents.end()) return &*found;
  LogIt::Warn(this, "Cannot find Minimap event info for " + minimapEventId);
  return nullptr;
}

void MinimapEventCohort::Sort() {
  std::ranges::stable_sort(minimapEvents, [](const MinimapEventData& a, const MinimapEventData& b) {
    // Ids are compared as text, so at equal levels "map9" comes before "map10". Events equal in
    // both keep their order, which decides the one that a look-up finds.
    return std::tie(a.requiredLevel, a.ID) > std::tie(b.requiredLevel, b.ID);
  });
}

void MinimapEventCohort::Fields(engine::Fields& f) {
  f("name", name);
  f("minimapEvents", minimapEvents);
}

bool MinimapEventDatabase::MeetsVersionRequirement(const MinimapEventData& event) {
  return MeetsMinVersion(event.minVersion, "MinimapDatabase");
}

const MinimapEventDatabase::Lookup& MinimapEventDatabase::LookupOf(const std::string& cohort) const {
  if (!m_cohortedTable) {
    m_cohortedTable.emplace();
    for (const auto& [name, events] : cohorts_) {
      // A cohort without a name is left out, so asking for an empty name finds no events.
      if (name.empty()) continue;
      Lookup& lookup = (*m_cohortedTable)[name];
      // The version is tested first, so an event that needs a newer game doesn't occupy its id,
      // and a later one with the same id can still be used. A repeated id fails to go into byId
      // and so stays out of inOrder too.
      for (const MinimapEventData& event : events)
        if (MeetsVersionRequirement(event) && lookup.byId.emplace(event.ID, &event).second)
          lookup.inOrder.push_back(&event);
    }
  }
  // Static, because the result is returned by reference and has to outlive the call.
  static const Lookup kNone;
  const auto found = m_cohortedTable->find(cohort);
  return found == m_cohortedTable->end() ? kNone : found->second;
}

const MinimapEventData* MinimapEventDatabase::GetMinimapEventData(const std::string& id,
                                                                  const std::string& cohort) const {
  if (id.empty()) return nullptr;
  const auto& byId = LookupOf(cohort).byId;
  const auto found = byId.find(id);
  return found == byId.end() ? nullptr : found->second;
}

const MinimapEventDatabase::Events& MinimapEventDatabase::GetMinimapEventData(
    const std::string& cohort) const {
  return LookupOf(cohort).inOrder;
}

MinimapEventDatabase MinimapEventDatabase::Parse(std::string_view json, ContentFile::Origin origin) {
  return MinimapEventDatabase(ContentTable<std::vector<MinimapEventCohort>>::ParseJson(json, origin));
}

bool MinimapEventDatabase::SaveToJson(const std::string& filename) const {
  return engine::Files::Write(filename + ".json", Encryption::Encrypt(engine::ToJson(cohorts_).Write()));
}

void MinimapEventDatabase::LoadFromJsonFile(const std::string& path) {
  const std::optional<std::string> served = engine::Files::ReadText(path);
  if (!served) throw engine::DataError(path + " can't be read");
  LoadFromJsonString(*served);
}

// The new database is complete before it is moved in, so an exception leaves the old one in place.
// Afterwards, pointers from earlier look-ups are void.
void MinimapEventDatabase::LoadFromJsonString(std::string_view served) {
  *this = Parse(Encryption::Decrypt(served), ContentFile::Origin::Downloaded);
}

}  // namespace game
