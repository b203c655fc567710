/*
 * Decides from the remote rules and the player's record whether an ad is refused, and books a view
 * once it has happened. Each kind of ad has a question that returns a reason or nothing, and a
 * count that writes the view back, except for the banner, which isn't counted. Questions may reset
 * counts in the record, so the caller has to save afterwards. Every comparison in one object uses
 * the moment it was built with, so build a new one for each decision.
 */
#include "services/ads/AdLimits.h"

#include <algorithm>

#include "foundation/services/ServerTime.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

using engine::DateTime;
using engine::TimeSpan;

// --- videos ---

AdLimits::Refusal AdLimits::AgainstVideo(AdLocation placement) {
  // The event refuses without a reason for the log: retry counts 0 and 1 pass, 2 and above give an
  // empty text, which is still a refusal.
  constexpr int kChooseOneRetries = 2;
  switch (placement) {
    case AdLocation::INGAMEBOOSTER:
      return AgainstBoosterVideo();
    case AdLocation::COLLECTIONCOINS:
      return AgainstCoinVideo();
    case AdLocation::POSTLEVELDOUBLEWUMPLEBERRY:
      return AgainstDailyVideo(rules_.wumpleberries, record_.rvViewsTodayDoubleBerries,
                               record_.rvLastViewTimeDoubleBerries);
    case AdLocation::FIZZOPRANKEVENT:
      return record_.retryTimesChooseOneEvent < kChooseOneRetries ? Refusal() : "";
    default:
      return AgainstDailyVideo(rules_.rewarded, record_.rvViewsToday, record_.rvLastViewTime.ToUtc());
  }
}

// The count comes in by reference, so the reset at midnight lands in the player's record although
// the method is const. The berries and the shared videos run through here with their own rules,
// count and time. A player whose install is too recent is refused with an empty text.
AdLimits::Refusal AdLimits::AgainstDailyVideo(const DailyAdRules& rules, int& views,
                                              DateTime lastView) const {
  if (IsNewerThan(TimeSpan::FromHours(rules.minHrsSinceInstallToView))) return "";
  if (record_.lastLevelCompleted < rules.minimumLevel)
    return "Rewarded Ad load aborted: Not past required level.";
  // The reset must precede the cap, or yesterday's full count would block today's first video.
  if (lastView < now_.Midnight()) views = 0;
  if (views >= rules.sharedViewsPerDay) return "Rewarded Ad load aborted: Too many views today.";
  // The last minute still counts as cooldown. With a timer of 30 and a view at 12:00, 12:30 sharp
  // is refused and anything later passes.
  if (now_ <= lastView + TimeSpan::FromMinutes(rules.sharedTimer))
    return "Rewarded Ad load aborted: Cooldown not yet completed.";
  return std::nullopt;
}

AdLimits::Refusal AdLimits::AgainstBoosterVideo() {
  const RewardedAdRules& rules = rules_.rewarded;
  // The stored time is that of the window's first view, not of the latest. With a timer of 60 and
  // a first view at 12:00, the count is cleared by the first question asked after 13:00.
  // CountVideo relies on this, since it opens a new window only from a count of zero.
  if (record_.rvLastViewInGameBooster + TimeSpan::FromMinutes(rules.inGameTimer) < now_)
    record_.rvInGameBoosterViews = 0;
  if (record_.lastLevelCompleted < rules.minimumLevel)
    return "Rewarded Ad load aborted: Not past required level for in game ad.";
  if (record_.rvInGameBoosterViews >= rules.inGameBooterMaxViews)
    return "Rewarded Ad load aborted: Too many in game ad views.";
  return std::nullopt;
}

AdLimits::Refusal AdLimits::AgainstCoinVideo() {
  const RewardedAdRules& rules = rules_.rewarded;
  // The same kind of window as for the boosters, but with a timer, cap and level of its own.
  if (record_.rvLastViewTimeCollection.ToUtc() + TimeSpan::FromMinutes(rules.collectionTimer) < now_)
    record_.rvCollectionViews = 0;
  if (record_.lastLevelCompleted < rules.collectionMinimumLevel)
    return "Rewarded Ad load aborted: Not past required level for collection ad.";
  if (record_.rvCollectionViews >= rules.collectionMaxViews)
    return "Rewarded Ad load aborted: Too many collection ad views.";
  return std::nullopt;
}

void AdLimits::CountVideo(AdLocation placement) {
  switch (placement) {
    case AdLocation::INGAMEBOOSTER:
      // Only the view that takes the count from 0 to 1 stamps the time. Stamping later views too
      // would push the end of the window back each time.
      if (++record_.rvInGameBoosterViews == 1) record_.rvLastViewInGameBooster = now_;
      break;
    case AdLocation::COLLECTIONCOINS:
      if (++record_.rvCollectionViews == 1) record_.rvLastViewTimeCollection = now_;
      break;
    case AdLocation::POSTLEVELDOUBLEWUMPLEBERRY:
      ++record_.rvViewsTodayDoubleBerries;
      record_.rvLastViewTimeDoubleBerries = now_;
      break;
    default:
      ++record_.rvViewsToday;
      record_.rvLastViewTime = now_;
  }
}

// --- interstitials and the banner ---

AdLimits::Refusal AdLimits::AgainstLoadingInterstitial() {
  const InterstitialRules& rules = rules_.interstitial;
  if (record_.lastLevelCompleted < rules.minimumLevel)
    return "Interstitial load aborted: Minumum level requirement not reached";
  // On a new day the count is cleared and the cap isn't looked at. The plays since the last view
  // are checked on either path: with playsPerView at 3, counts 0 to 2 are refused.
  if (record_.interstitialLastViewTime.ToUtc() < now_.Midnight())
    record_.interstitialViewsToday = 0;
  else if (record_.interstitialViewsToday >= rules.maxViewsPerDay)
    return "Interstitial load aborted: Too many views today";
  if (record_.interstitialPlaysSinceView < rules.playsPerView)
    return "Interstitial load aborted: Cooldown not yet reached";
  return std::nullopt;
}

void AdLimits::CountInterstitial() {
  // It may have been loaded before midnight, while yesterday's count still stood.
  if (record_.interstitialLastViewTime.ToUtc() < now_.Midnight()) record_.interstitialViewsToday = 0;
  // The plays start again from zero here, which makes the player earn the next interstitial. A
  // count of 5 left from yesterday becomes 0 above and 1 below.
  record_.interstitialPlaysSinceView = 0;
  ++record_.interstitialViewsToday;
  record_.interstitialLastViewTime = now_;
}

AdLimits::Refusal AdLimits::AgainstBanner() const {
  const AdBannerRules& rules = rules_.banner;
  if (!rules.enabled) return "Aborting ad banner display: Ad banners not enabled";
  if (record_.lastLevelCompleted < rules.minimumLevel)
    return "Aborting ad banner display: Ad banner minimum level not reached";
  if (IsNewerThan(TimeSpan::FromDays(rules.minimumAgeInDays)))
    return "Ad banner aborted: Player age requirement not reached";
  if (HasBoughtWithin(rules.iapGracePeriod)) return "Ad banner aborted: Within IAP grace period.";
  return std::nullopt;
}

bool AdLimits::HasBoughtWithin(int days) const {
  // With 3 days, a purchase 2 days ago counts and one exactly 3 days ago doesn't. With 0 days no
  // past purchase counts, which switches the grace period off.
  const DateTime begin = now_ - TimeSpan::FromDays(days);
  return std::ranges::any_of(record_.iapPurchaseHistory,
                             [&](const IapPurchaseInfo& purchase) { return begin < purchase.date; });
}

bool AdLimits::IsNewerThan(TimeSpan age) const {
  // An install exactly as old as the age given is no longer new. An age of zero holds nobody back
  // whose install lies in the past.
  return now_ - record_.timeOfInstall.ToUtc() < age;
}

}  // namespace game
