/*
 * Plays the part of an ad network with templates from the game's own resources. Loads and shows
 * run as routines on a component that survives scene changes, and report through the events of
 * AdNetwork. Before an answer they pass through TimeToAnswer, which keeps events out of the
 * caller's stack and lets a test hold them back. Videos and interstitials share one sheet, so one
 * of them at most is open; the banner lives apart from it.
 */
#include "online/ads/EmbeddedAdNetwork.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "online/ads/AdViews.h"
#include "online/platform/PlatformSheet.h"

namespace online {
namespace {

// The frame is waited for first, so an answer is late by a frame even without faults. AdFaults is
// looked up anew at each check, so destroying the faults also ends the silence.
engine::Routine TimeToAnswer() {
  co_await engine::NextFrame();
  co_await engine::Until([] { return !AdFaults::Current() || !AdFaults::Current()->isSilent; });
}

std::string Fault() {
  return AdFaults::Current() ? AdFaults::Current()->error : "";
}

}  // namespace

ENGINE_COMPONENT(EmbeddedAdNetwork);

// The object is made at first use, and again should the reference be found empty.
AdNetwork& AdNetwork::Instance() {
  static engine::Ref<EmbeddedAdNetwork> network;
  if (!network) {
    network = &engine::NewObject<EmbeddedAdNetwork>("AdNetwork");
    engine::KeepAcrossScenes(network->Object());
  }
  return *network;
}

void EmbeddedAdNetwork::Initialize(const std::string& appKey, AdUnit unit) {
  if (appKey.empty()) return engine::Log::Error("The ad network has no ads for a game without an app key");
  // The insert succeeds once per unit, so a repeated Initialize does not announce the video twice.
  if (units_.insert(unit).second && unit == AdUnit::RewardedVideo) StartRoutine(AnnounceVideo());
}

bool EmbeddedAdNetwork::HasAdsFor(AdUnit unit) const {
  return units_.contains(unit) && engine::Device::Instance().isOnline();
}

// Asking the device for its network is too dear for every frame.
engine::Routine EmbeddedAdNetwork::WaitForAds(AdUnit unit) {
  while (!HasAdsFor(unit)) co_await engine::RealSeconds(1);
  co_await TimeToAnswer();
}

// A test's fault wins over the other reasons. The sheet check keeps a second ad from replacing the
// reference that a running routine still needs.
std::string EmbeddedAdNetwork::Open(const std::string& templatePath, bool isReady) {
  if (!Fault().empty()) return Fault();
  if (!isReady) return "No ad is ready";
  if (sheet_) return "Another ad is on the screen";
  sheet_ = PlatformSheet::Show(templatePath);
  return sheet_ ? "" : "The ad cannot be loaded";
}

void EmbeddedAdNetwork::ReportImpression(AdUnit unit, const std::string& name, double revenue) {
  ImpressionDataReady({"house", name, std::string(engine::EnumName(unit)), revenue});
}

// --- the video ---

engine::Routine EmbeddedAdNetwork::AnnounceVideo() {
  co_await WaitForAds(AdUnit::RewardedVideo);
  RewardedVideoAvailable();
}

engine::Routine EmbeddedAdNetwork::PlayVideo() {
  const std::string error = Open("Platform/Ads/AdVideo", IsRewardedVideoAvailable());
  if (!error.empty()) {
    co_await TimeToAnswer();
    co_return RewardedVideoShowFailed(error);
  }
  // Any other answer of the sheet, such as one from closing early, earns nothing, but the
  // impression and the closing are still reported.
  const bool isSeen = co_await sheet_->Answer() == AdVideo::kSeenToItsEnd;
  co_await TimeToAnswer();
  if (isSeen) RewardedVideoEarned();
  ReportImpression(AdUnit::RewardedVideo, "AdVideo", 0.012);
  RewardedVideoClosed();
}

// --- the interstitial ---

void EmbeddedAdNetwork::LoadInterstitial() {
  // A new request replaces the one still waiting, so several requests made offline end in one
  // InterstitialReady.
  interstitialLoad_.Stop();
  interstitialLoad_ = StartRoutine(FetchInterstitial());
}

engine::Routine EmbeddedAdNetwork::FetchInterstitial() {
  co_await WaitForAds(AdUnit::Interstitial);
  hasInterstitial_ = true;
  InterstitialReady();
}

engine::Routine EmbeddedAdNetwork::PlayInterstitial() {
  const std::string error = Open("Platform/Ads/AdInterstitial", IsInterstitialReady());
  // Cleared only after readiness was passed to Open, yet before the error is looked at: a failed
  // show uses the ad up too.
  hasInterstitial_ = false;
  if (!error.empty()) {
    co_await TimeToAnswer();
    co_return InterstitialShowFailed(error);
  }
  // The answer is asked for before any waiting, because the player may close the sheet while
  // InterstitialShown is still held back. Shown then still comes before Closed.
  const engine::Task<std::string> closing = sheet_->Answer();
  co_await TimeToAnswer();
  InterstitialShown();
  ReportImpression(AdUnit::Interstitial, "AdInterstitial", 0.006);
  co_await closing;
  co_await TimeToAnswer();
  InterstitialClosed();
}

// --- the banner ---

void EmbeddedAdNetwork::LoadBanner() {
  // Clears both a load under way and a banner on the screen, so there is one banner at most.
  DestroyBanner();
  bannerLoad_ = StartRoutine(FetchBanner());
}

engine::Routine EmbeddedAdNetwork::FetchBanner() {
  co_await WaitForAds(AdUnit::Banner);
  // The fault is read after the wait, so one set while the device was offline still counts.
  if (!Fault().empty()) co_return BannerLoadFailed(Fault());
  const auto content = engine::Load<engine::Template>("Platform/Ads/AdBanner");
  if (!content) co_return BannerLoadFailed("The ad cannot be loaded");
  banner_ = &engine::Instantiate(content);
  banner_->SetName("AdBanner");
  engine::KeepAcrossScenes(*banner_);
  ReportImpression(AdUnit::Banner, "AdBanner", 0.0004);
  BannerLoaded();
}

void EmbeddedAdNetwork::DestroyBanner() {
  // The load is stopped first; otherwise it could bring up a banner after this call.
  bannerLoad_.Stop();
  if (banner_) engine::DestroyNow(banner_.Get());
}

}  // namespace online
