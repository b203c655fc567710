#include "playerdata/record/DoneCounts.h"

#include <algorithm>
#include <type_traits>

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

std::string AtMoment(const auto& date) {
  return std::to_string(date.ToUtc().Ticks());
}

std::string OnDay(const auto& date) {
  return std::to_string(date.ToUtc().Ticks() / engine::TimeSpan::kDay);
}

void ForEachCount(auto& record, auto visit) {
  visit("goal " + record.activeSeasonalEventId, record.activeSeasonalEventProgress);
  for (auto& [id, progress] : record.otherSeasonalProgress) visit("goal " + id, progress);
  visit("week " + record.activeChallengeId, record.challengeProgress);
  visit("area " + record.activeAreaChallengeId, record.areaChallengeProgress);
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
  const double* count = counts.Find(name);
  return count ? *count : 0;
}

}  // namespace

DoneCounts CountsOf(const VuvavedPlayerData& record) {
  DoneCounts counts;
  ForEachCount(record, [&](const std::string& name, const auto& count) {
    if (count > 0) counts[name] = count;
  });
  return counts;
}

void AddUpCounts(VuvavedPlayerData& merged, const VuvavedPlayerData& own, const VuvavedPlayerData& cloud,
                 const DoneCounts& common) {
  const DoneCounts here = CountsOf(own), there = CountsOf(cloud);
  ForEachCount(merged, [&](const std::string& name, auto& count) {
    if (!here.Has(name) && !there.Has(name)) return;
    const double ours = ValueOf(here, name), theirs = ValueOf(there, name);
    // Nothing done is undone: where one side has less, it has begun anew without knowing of the other.
    const double both = std::min({ours, theirs, ValueOf(common, name)});
    count = static_cast<std::remove_reference_t<decltype(count)>>(ours + theirs - both);
  });
}

void Grow(DoneCounts& counts, const DoneCounts& from, const DoneCounts& to) {
  for (const auto& [name, count] : to)
    if (const double growth = count - ValueOf(from, name); growth > 0) counts[name] += growth;
}

}  // namespace game
