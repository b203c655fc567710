/*
 * Keeps paid, told and missed as one kind of entry in the record's list of seasonal events played:
 * an id, with a prefix for told and missed, and the ending that PaidMark adds. The Mark functions
 * add an entry through AddOnce, and the Was functions look for one by comparing what WeekOf makes
 * of both sides.
 */
#include "playerdata/record/PaidPrize.h"

#include <algorithm>

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/ChallengeIds.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// Unlike any event's, so that no prize counts as paid.
std::string ToldId(const std::string& challengeId) {
  return "Told" + challengeId;
}

std::string MissedId(const std::string& challengeId) {
  return "Missed" + challengeId;
}

}  // namespace

std::string PaidMark(const std::string& eventId) {
  return eventId + ":paid";
}

std::string MarkPaid(VuvavedPlayerData& record, const std::string& eventId) {
  std::string mark = PaidMark(eventId);
  AddOnce(record.seasonalEventsPlayed, mark);
  return mark;
}

bool WasPaid(const VuvavedPlayerData& record, const std::string& eventId) {
  // WeekOf is applied here and to each stored entry, so ids that it maps to the same text answer
  // for one another, though MarkPaid stores the mark in full.
  const std::string mark = WeekOf(PaidMark(eventId));
  return std::ranges::any_of(record.seasonalEventsPlayed,
                             [&](const std::string& played) { return WeekOf(played) == mark; });
}

void MarkTold(VuvavedPlayerData& record, const std::string& challengeId) {
  MarkPaid(record, ToldId(challengeId));
}

bool WasTold(const VuvavedPlayerData& record, const std::string& challengeId) {
  return WasPaid(record, ToldId(challengeId));
}

void MarkMissed(VuvavedPlayerData& record, const std::string& challengeId) {
  MarkPaid(record, MissedId(challengeId));
}

bool WasMissed(const VuvavedPlayerData& record, const std::string& challengeId) {
  return WasPaid(record, MissedId(challengeId));
}

}  // namespace game
