/*
 * Starts the ad network after consent, passes on requests to load and show, and turns the
 * network's events into flags, call-backs and analytics reports. Requests set a loading flag, and
 * the matching event clears it. A video ends in EndVideo, whether it closed, failed or was never
 * there, and that hands the result to the caller once. Call-backs are kept in members from the
 * request until the event, so there is room for one video and one interstitial at a time. The
 * placements named in reports are those that Advertising has set beforehand.
 */
#include "services/ads/AdService.h"

#include <utility>

#include "engine/device/Settings.h"
#include "foundation/logging/CorvaneLog.h"
#include "online/ads/AdNetwork.h"
#include "services/ads/Advertising.h"
#include "services/analytics/FbAnalytics.h"
#include "services/analytics/ReportKinds.h"
#include "services/consent/UPMManager.h"

namespace game {
namespace {

using online::AdNetwork;
using online::AdUnit;

// Without an Advertising instance nothing is reported. The reward type is left empty.
void Report(AdEventType state, AdLocation placement, const std::string& error = {}) {
  if (Advertising* policy = Advertising::Instance()) policy->LogAnalyticsEvent(state, placement, {}, error);
}

// An impression may be told of before the ad, after the next, or alone. Of a kind that we don't know it is
// taken for the last ad's.
std::string PlacementOf(const online::AdImpression& impression) {
  AdUnit unit;
  if (!engine::ParseEnum(impression.adUnit, unit)) return FbModule::Get<FbAnalytics>().lastAdName;
  // A banner has one fixed placement. The other two kinds share variables that Advertising sets
  // before it shows an ad, so the answer is the placement in force when the event arrives.
  return engine::EnumName(unit == AdUnit::Banner         ? AdLocation::BANNER
                          : unit == AdUnit::Interstitial ? *Advertising::InterstitialPlacement
                                                         : *Advertising::CurrentPlacement);
}

}  // namespace

ENGINE_COMPONENT(AdService);

// Nothing can be requested yet: the requests below turn away until InitSDK has run, which the
// routine does after the wait for consent.
void AdService::OnStart() {
  IsInterstitialLoaded = IsRewardedAdLoaded = IsBannerLoaded = false;
  StartRoutine(WaitForConsent());
}

engine::Routine AdService::WaitForConsent() {
  co_await engine::Until(UPMManager::FinishInitialized);
  InitSDK();
}

void AdService::InitSDK() {
  // The flag is set and tested in one step, so a second call leaves before it could add the
  // handlers again, which would run each event twice.
  if (std::exchange(IsInitialized, true)) return;
  AdNetwork& network = AdNetwork::Instance();
  const std::string appKey = engine::Settings::Get("AD_NETWORK_APP_KEY");
  for (AdUnit unit : {AdUnit::RewardedVideo, AdUnit::Interstitial, AdUnit::Banner})
    network.Initialize(appKey, unit);

  // Each handler below belongs to one stage of an ad. Closing and failing both end a video, while
  // earning the reward merely marks it as watched.
  network.RewardedVideoClosed.Add(this, &AdService::OnVideoClosed);
  network.RewardedVideoEarned.Add(this, &AdService::OnVideoCompleted);
  network.RewardedVideoShowFailed.Add(this, &AdService::OnVideoFailed);
  network.InterstitialReady.Add(this, &AdService::OnInterstitialLoaded);
  network.InterstitialShown.Add(this, &AdService::OnInterstitialShowSucceeded);
  network.InterstitialClosed.Add(this, &AdService::OnInterstitialDismissed);
  network.InterstitialShowFailed.Add(this, &AdService::OnInterstitialFailed);
  network.BannerLoaded.Add(this, &AdService::OnBannerLoaded);
  network.BannerLoadFailed.Add(this, &AdService::OnBannerFailed);
  network.ImpressionDataReady.Add(this, &AdService::ImpressionDataReadyEvent);
}

void AdService::OnQuit() {
  // Reports once, under the current video placement, if the game quits while one of the loaded
  // flags is still set.
  if (IsInitialized && (IsRewardedAdLoaded || IsInterstitialLoaded || IsBannerLoaded))
    Report(AdEventType::FAILED, *Advertising::CurrentPlacement);
}

void AdService::ImpressionDataReadyEvent(const online::AdImpression& impressionData) {
  FbAnalytics::Log("ad_impression", {{"ad_platform", AdNetwork::kName},
                                     {"ad_source", impressionData.adNetwork},
                                     {"ad_unit_name", impressionData.instanceName},
                                     {"ad_format", impressionData.adUnit},
                                     {"currency", "USD"},
                                     {"value", impressionData.revenue},
                                     {"ad_name", PlacementOf(impressionData)}});
}

// --- videos ---

bool AdService::HasRewardedVideo() const {
  // The network is asked each time instead of trusting a flag, so the answer holds for this
  // moment.
  return IsInitialized && AdNetwork::Instance().IsRewardedVideoAvailable();
}

void AdService::PlayRewardedVideo(OnVideoClose callback) {
  // Stored before the network is called, so that the events find it. A call-back still waiting
  // from an earlier video would be replaced.
  onRewardedAdClosed = std::move(callback);
  if (HasRewardedVideo()) return AdNetwork::Instance().ShowRewardedVideo();
  CorvaneLog::Log(this, "No video loaded. Ignoring Play command.");
  StartRoutine(CloseUnseenVideo());
}

void AdService::RequestRewardedVideo(std::function<void(const std::string&, bool)> callback) {
  if (!IsInitialized) return;
  if (HasRewardedVideo())
    return CorvaneLog::Log(this, "Already have a video loaded. Ignoring Request command.");
  // The wrapper adds the name of the ad unit and tolerates an empty call-back, so that
  // OnVideoFailed can pass the bare outcome.
  onRewardedAdLoaded = [callback = std::move(callback)](bool success) {
    if (callback) callback(std::string(engine::EnumName(AdUnit::RewardedVideo)), success);
  };
  IsRewardedAdLoading = true;
  AdNetwork::Instance().ShowRewardedVideo();
}

engine::Routine AdService::CloseUnseenVideo() {
  // The caller finishes its own setup after PlayRewardedVideo returns; Advertising starts its
  // timeout there. Ending at once would run the call-back before that setup.
  co_await engine::NextFrame();
  EndVideo();
}

// The call-back may begin the next video, so all is made ready for that first.
void AdService::EndVideo() {
  IsRewardedAdLoaded = false;
  // Reading and clearing together keeps this video's reward from carrying over to the next. The
  // call-back is taken out in the same way, so a second ending finds none and does nothing.
  const bool didWatch = std::exchange(didWatchVideo, false);
  if (const OnVideoClose callback = std::exchange(onRewardedAdClosed, {})) callback(didWatch, true);
}

void AdService::OnVideoClosed() {
  CorvaneLog::Log(this, "Video closed.");
  EndVideo();
}

void AdService::OnVideoCompleted() {
  CorvaneLog::Log(this, "Video completed.");
  // Pays nothing yet. EndVideo reads this flag, so the reward has to be told before the close to
  // count for this video.
  didWatchVideo = true;
  Report(AdEventType::STARTED, *Advertising::CurrentPlacement);
}

void AdService::OnVideoFailed(const std::string& error) {
  CorvaneLog::Log(this, "Video failed to load.");
  IsRewardedAdLoading = false;
  if (const auto callback = std::exchange(onRewardedAdLoaded, {})) callback(false);
  Report(AdEventType::FAILED, *Advertising::CurrentPlacement, error);
  // Comes last because the call-back may start another video and change the placement, and the
  // report above must still name the failed one.
  EndVideo();
}

// --- interstitials ---

void AdService::RequestInterstitial() {
  // Repeated calls are harmless: while one is loaded or on its way, no second load goes out. The
  // loading flag falls again when the ad is ready or fails to show.
  if (!IsInitialized || IsInterstitialLoaded || IsInterstitialLoading) return;
  IsInterstitialLoading = true;
  AdNetwork::Instance().LoadInterstitial();
}

bool AdService::DisplayInterstitial(std::function<void()> onClosed) {
  // The call-back isn't taken on this path, so after false it will never run and the caller has to
  // tidy up itself.
  if (!IsInitialized || !AdNetwork::Instance().IsInterstitialReady()) return false;
  onInterstitialClosed = std::move(onClosed);
  AdNetwork::Instance().ShowInterstitial();
  // A shown interstitial is used up. With the flag down, the loading loop in Advertising may ask
  // for the next.
  IsInterstitialLoaded = false;
  return true;
}

void AdService::OnInterstitialLoaded() {
  IsInterstitialLoaded = true;
  IsInterstitialLoading = false;
}

void AdService::OnInterstitialShowSucceeded() {
  Report(AdEventType::STARTED, *Advertising::InterstitialPlacement);
}

void AdService::OnInterstitialDismissed() {
  // Emptied before the call, so that one display runs its call-back at most once. Advertising
  // counts the view in it.
  if (const auto callback = std::exchange(onInterstitialClosed, {})) callback();
  Report(AdEventType::SKIPPED, *Advertising::InterstitialPlacement);
}

void AdService::OnInterstitialFailed(const std::string& error) {
  IsInterstitialLoaded = IsInterstitialLoading = false;
  // Dropped without being called, so an interstitial that failed to show isn't counted as a view.
  onInterstitialClosed = {};
  Report(AdEventType::FAILED, *Advertising::InterstitialPlacement, error);
}

// --- the banner ---

void AdService::RequestBanner() {
  if (!IsInitialized || IsBannerLoaded || IsBannerLoading) return;
  IsBannerLoading = true;
  AdNetwork::Instance().LoadBanner();
}

void AdService::DestroyBanner() {
  // A banner that is still loading is destroyed as well. With neither flag set the network isn't
  // called, so this may be called at any time.
  if (IsBannerLoaded || IsBannerLoading) AdNetwork::Instance().DestroyBanner();
  IsBannerLoaded = IsBannerLoading = false;
}

void AdService::OnBannerLoaded() {
  IsBannerLoaded = true;
  IsBannerLoading = false;
  Report(AdEventType::STARTED, AdLocation::BANNER);
}

void AdService::OnBannerFailed(const std::string& error) {
  // Both flags fall, so the next RequestBanner tries again; nothing here repeats the request by
  // itself.
  IsBannerLoaded = IsBannerLoading = false;
  Report(AdEventType::FAILED, AdLocation::BANNER, error);
}

}  // namespace game
