/*
 * Ends the active seasonal event and keeps in seasonalEventsPlayed, by marks made from its id,
 * whether it was reached and paid. The marks and the test for a bought goal read the active
 * fields, so they are taken before EndSeasonalEvent clears these. The progress of an event that is
 * set aside goes to otherSeasonalProgress.
 */
#include "playerdata/record/SeasonalEventEnd.h"

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/record/PaidPrize.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

std::string BoughtMark(const std::string& eventId) {
  return eventId + ":bought";
}

std::string ReachedMark(const VuvavedPlayerData& record) {
  return record.activeSeasonalEventId + ":reached";
}

// Who has bought the goal on one device gets its reward, though another has reached it and was paid.
std::string EndingMark(const VuvavedPlayerData& record, const std::string& eventId) {
  return WasSeasonalEventBought(record, eventId) ? BoughtMark(eventId) : PaidMark(eventId);
}

}  // namespace

// The cohort's name and the player's start time stay as they are.
void EndSeasonalEvent(VuvavedPlayerData& record) {
  record.activeSeasonalEventId.clear();
  record.activeSeasonalEventCohort = 0;
  record.activeSeasonalEventProgress = record.activeSeasonalEventSeenProgress = 0;
  record.activeSeasonalEventPlayerHasSeen = record.activeSeasonalEventPaidToWin = false;
}

// The progress replaces an earlier entry for this id and isn't added to it; at 0 an earlier entry
// stays.
void SetSeasonalEventAside(VuvavedPlayerData& record) {
  if (record.activeSeasonalEventProgress > 0)
    record.otherSeasonalProgress[record.activeSeasonalEventId] = record.activeSeasonalEventProgress;
  EndSeasonalEvent(record);
}

void MarkSeasonalEventReached(VuvavedPlayerData& record) {
  AddOnce(record.seasonalEventsPlayed, ReachedMark(record));
}

bool WasSeasonalEventReached(const VuvavedPlayerData& record) {
  return Contains(record.seasonalEventsPlayed, ReachedMark(record));
}

std::string EndPaidSeasonalEvent(VuvavedPlayerData& record) {
  // Taken first, as EndSeasonalEvent clears the id and activeSeasonalEventPaidToWin. For an event
  // e1 that was bought it is e1:bought, else PaidMark of e1.
  const std::string mark = EndingMark(record, record.activeSeasonalEventId);
  MarkPaid(record, record.activeSeasonalEventId);
  AddOnce(record.seasonalEventsPlayed, mark);
  EndSeasonalEvent(record);
  return mark;
}

std::string SeasonalPriceId(const std::string& eventId) {
  return PriceIdOf(eventId);
}

// Without a price there is no entry for it.
bool WasSeasonalEventBought(const VuvavedPlayerData& record, const std::string& eventId) {
  // The flag speaks only for the active event; for others the ledger entry alone decides.
  return record.coinTransactions.Has(SeasonalPriceId(eventId)) ||
         (record.activeSeasonalEventPaidToWin && record.activeSeasonalEventId == eventId);
}

bool WasSeasonalEventPaid(const VuvavedPlayerData& record, const std::string& eventId) {
  return Contains(record.seasonalEventsPlayed, EndingMark(record, eventId));
}

}  // namespace game
