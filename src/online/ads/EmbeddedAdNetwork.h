#pragma once

#include <set>

#include "engine/objects/Component.h"
#include "online/TestFaults.h"
#include "online/ads/AdNetwork.h"

namespace online {

class PlatformSheet;

struct AdFaults : TestFaults<AdFaults> {
  // Unless it is empty, every ad fails with this in place of being shown.
  std::string error;
  // Ads show, but all answers wait until this is false again.
  bool isSilent = false;
};

// A network with three ads of our own: "AdVideo" and "AdInterstitial", each with a button "CloseAd", and
// "AdBanner". Like a real one it has none while the device is offline.
class EmbeddedAdNetwork : public engine::Component, public AdNetwork {
 public:
  void SetConsent(bool hasConsent) override { hasConsent_ = hasConsent; }
  bool HasConsent() const override { return hasConsent_; }
  void Initialize(const std::string& appKey, AdUnit unit) override;

  bool IsRewardedVideoAvailable() const override { return HasAdsFor(AdUnit::RewardedVideo); }
  void ShowRewardedVideo() override { StartRoutine(PlayVideo()); }

  void LoadInterstitial() override;
  bool IsInterstitialReady() const override { return hasInterstitial_ && HasAdsFor(AdUnit::Interstitial); }
  void ShowInterstitial() override { StartRoutine(PlayInterstitial()); }

  void LoadBanner() override;
  void DestroyBanner() override;

 private:
  engine::Routine AnnounceVideo();
  engine::Routine PlayVideo();
  engine::Routine FetchInterstitial();
  engine::Routine PlayInterstitial();
  engine::Routine FetchBanner();
  engine::Routine WaitForAds(AdUnit unit);

  bool HasAdsFor(AdUnit unit) const;
  // Answers why it could not; empty when it is on the screen.
  std::string Open(const std::string& templatePath, bool isReady);
  void ReportImpression(AdUnit unit, const std::string& name, double revenue);

  bool hasConsent_ = false;
  std::set<AdUnit> units_;
  bool hasInterstitial_ = false;
  engine::Ref<PlatformSheet> sheet_;
  engine::Ref<engine::GameObject> banner_;
  engine::RoutineHandle interstitialLoad_, bannerLoad_;
};

}  // namespace online
