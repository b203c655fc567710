#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace online {

enum class AdUnit { RewardedVideo, Interstitial, Banner };
ENGINE_ENUM(AdUnit, RewardedVideo, Interstitial, Banner)

// An ad that was seen, and what it brought in.
struct AdImpression {
  std::string adNetwork;
  std::string instanceName;
  std::string adUnit;
  double revenue = 0;  // In dollars.
};

// The network that brings and shows advertisements. It answers on the main thread and never inside the call.
// Videos load by themselves; the other two on request, which may take as long as the device is offline.
class AdNetwork {
 public:
  static constexpr const char* kName = "ValleyAds";

  // The version that runs on this machine; it lasts for the whole run.
  static AdNetwork& Instance();

  // Whether advertisements may be chosen to suit the player. No, until it is told.
  virtual void SetConsent(bool hasConsent) = 0;
  virtual bool HasConsent() const = 0;

  // A unit has no ads before this.
  virtual void Initialize(const std::string& appKey, AdUnit unit) = 0;

  virtual bool IsRewardedVideoAvailable() const = 0;
  virtual void ShowRewardedVideo() = 0;
  engine::Event<> RewardedVideoAvailable;
  // Earned comes first, and only for a video that was seen to its end.
  engine::Event<> RewardedVideoEarned, RewardedVideoClosed;
  engine::Event<const std::string&> RewardedVideoShowFailed;

  virtual void LoadInterstitial() = 0;
  virtual bool IsInterstitialReady() const = 0;
  // Uses up the one that is ready, also when it fails.
  virtual void ShowInterstitial() = 0;
  engine::Event<> InterstitialReady, InterstitialShown, InterstitialClosed;
  engine::Event<const std::string&> InterstitialShowFailed;

  // At the bottom of the screen, as soon as it is loaded and until it is destroyed.
  virtual void LoadBanner() = 0;
  // Also ends a load.
  virtual void DestroyBanner() = 0;
  engine::Event<> BannerLoaded;
  engine::Event<const std::string&> BannerLoadFailed;

  engine::Event<const AdImpression&> ImpressionDataReady;

 protected:
  ~AdNetwork() = default;
};

}  // namespace online
