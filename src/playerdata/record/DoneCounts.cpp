/*
 * Turns the counters of a record into named counts and back, and keeps a book of who has added how
 * much to each. An entry is called "count/name", and the sum over the names is the count. CountsOf
 * reads the counters, BookDone books what they have beyond the book, JoinDone merges two books,
 * and AddUpCounts writes the sums into the merged record, whose book must be joined by then.
 */
#include "playerdata/record/DoneCounts.h"

#include <algorithm>
#include <type_traits>

#include "playerdata/record/ChallengeIds.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

std::string AtMoment(const auto& date) {
  return std::to_string(date.ToUtc().Ticks());
}

std::string OnDay(const auto& date) {
  return std::to_string(date.ToUtc().Ticks() / engine::TimeSpan::kDay);
}

std::string RoundOf(const std::string& challengeId) {
  return std::string(WithoutRoundNumber(challengeId));
}

// The visitor gets the fields by reference: CountsOf reads through them, and AddUpCounts writes.
// Both have to see the same names, or a count wouldn't find its entries.
void ForEachCount(auto& record, auto visit) {
  visit("goal " + record.activeSeasonalEventId, record.activeSeasonalEventProgress);
  for (auto& [id, progress] : record.otherSeasonalProgress) visit("goal " + id, progress);
  visit("week " + RoundOf(record.activeChallengeId), record.challengeProgress);
  for (auto& [round, progress] : record.nextChallengeProgress) visit("week " + round, progress);
  visit("area " + RoundOf(record.activeAreaChallengeId), record.areaChallengeProgress);
  for (auto& [round, progress] : record.nextAreaChallengeProgress) visit("area " + round, progress);
  visit("boosters", record.totalBoostersUsed);
  visit("offers", record.adFreePointsAccumulated);
  // Ads, each kind in its day, or in the time that the first of them began.
  visit("videos " + OnDay(record.rvLastViewTime), record.rvViewsToday);
  visit("berries " + OnDay(record.rvLastViewTimeDoubleBerries), record.rvViewsTodayDoubleBerries);
  visit("coins " + AtMoment(record.rvLastViewTimeCollection), record.rvCollectionViews);
  visit("level " + AtMoment(record.rvLastViewInGameBooster), record.rvInGameBoosterViews);
  visit("ads " + OnDay(record.interstitialLastViewTime), record.interstitialViewsToday);
}

double ValueOf(const DoneCounts& counts, const std::string& name) {
  if (const double* count = counts.Find(name)) return *count;
  // Older versions had the round's number in it.
  for (const auto& [other, count] : counts)
    if (WithoutRoundNumber(other) == name) return count;
  return 0;
}

// Between a count's name and whose it is.
constexpr char kBy = '/';
// Sums of doubles may be off by a trifle, which must not be booked as something done.
constexpr double kRounding = 0.001;

std::string NameIn(const std::string& entry) {
  // Cuts at the last slash, so a count's name may have slashes in it, but the name behind it may
  // not.
  return entry.substr(0, entry.rfind(kBy));
}

DoneCounts SumsOf(const DoneCounts& book) {
  DoneCounts sums;
  for (const auto& [entry, value] : book) sums[NameIn(entry)] += value;
  return sums;
}

}  // namespace

DoneCounts CountsOf(const VuvavedPlayerData& record) {
  DoneCounts counts;
  ForEachCount(record, [&](const std::string& name, const auto& count) {
    if (count > 0) counts[name] = count;
  });
  return counts;
}

void BookDone(DoneCounts& book, const DoneCounts& counts, const std::string& name) {
  // With 3 booked by one name and 2 by another, a count of 7 adds 2 under the given name.
  const DoneCounts booked = SumsOf(book);
  for (const auto& [count, value] : counts)
    if (const double more = value - ValueOf(booked, count); more > kRounding)
      book[count + kBy + name] += more;
}

void CountOnce(VuvavedPlayerData& record, std::string id, const std::function<void()>& count) {
  std::ranges::replace(id, kBy, '-');
  const bool hasBook = !id.empty() && !record.copy.id.empty() && HasDoneBook(record);
  // Books first what was done before, so that the second booking finds just what count() has
  // added. If two copies each add 5 under the same id, JoinDone keeps a single 5.
  if (hasBook) BookDone(record.doneBook, CountsOf(record), record.BookName());
  count();
  if (hasBook) BookDone(record.doneBook, CountsOf(record), id);
}

bool HasDoneBook(const VuvavedPlayerData& record) {
  return !record.doneBook.empty() || CountsOf(record).empty();
}

void JoinDone(DoneCounts& book, const DoneCounts& other) {
  for (const auto& [entry, value] : other) book[entry] = std::max(book[entry], value);
}

void AddUpCounts(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud,
                 const DoneCounts* common) {
  const bool haveBooks = HasDoneBook(own) && HasDoneBook(cloud);
  const DoneCounts here = CountsOf(own), there = CountsOf(cloud), booked = SumsOf(merged.doneBook);
  DoneCounts present;
  ForEachCount(merged, [&](const std::string& name, auto& count) {
    present[name] = 0;
    if (!here.Has(name) && !there.Has(name)) return;
    const double ours = ValueOf(here, name), theirs = ValueOf(there, name);
    // Without books, 5 in common, 8 here and 7 there make 8 + 7 - 5 = 10. If the other side has
    // begun anew and has 2, it is 8 + 2 - 2 = 8.
    double sum = ValueOf(booked, name);
    // Nothing done is undone: where one side has less, it has begun anew without knowing of the other.
    if (!haveBooks && common) sum = ours + theirs - std::min({ours, theirs, ValueOf(*common, name)});
    // With neither books nor a common point, the merged record's number stays.
    if (haveBooks || common) count = static_cast<std::remove_reference_t<decltype(count)>>(sum);
  });
  // Entries of goals and days that the record no longer counts go, or the book would keep growing.
  // The loop runs over a copy because it erases from the book.
  for (const auto& [entry, value] : DoneCounts(merged.doneBook))
    if (!present.Has(NameIn(entry))) merged.doneBook.Erase(entry);
}

}  // namespace game
