#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

namespace online {
struct AdImpression;
}

namespace game {

// The game's only line to the ad network, which it starts once the player has been asked for consent. It
// keeps track of what is loaded and tells the analytics what was seen; whether an ad may show is for
// Advertising to say.
class AdService : public engine::Component {
 public:
  using OnVideoClose = std::function<void(bool didWatch, bool sendAnalytics)>;

  void InitSDK();

  bool HasRewardedVideo() const;
  // The call-back comes in a later frame, also when there is no video or it fails to show.
  void PlayRewardedVideo(OnVideoClose callback);
  // For the developers' tools.
  void RequestRewardedVideo(std::function<void(const std::string& adUnit, bool success)> callback);

  void RequestInterstitial();
  // False when the network has none ready after all.
  bool DisplayInterstitial(std::function<void()> onClosed);

  void RequestBanner();
  void DestroyBanner();

  bool IsInitialized = false;
  bool IsInterstitialLoaded = false;
  bool IsInterstitialLoading = false;
  bool IsRewardedAdLoaded = false;
  bool IsRewardedAdLoading = false;
  bool IsBannerLoaded = false;
  bool IsBannerLoading = false;

 protected:
  void OnStart() override;
  void OnQuit() override;

 private:
  engine::Routine WaitForConsent();
  engine::Routine CloseUnseenVideo();
  void EndVideo();

  void OnVideoClosed();
  void OnVideoCompleted();
  void OnVideoFailed(const std::string& error);
  void OnInterstitialLoaded();
  void OnInterstitialShowSucceeded();
  void OnInterstitialDismissed();
  void OnInterstitialFailed(const std::string& error);
  void OnBannerLoaded();
  void OnBannerFailed(const std::string& error);
  void ImpressionDataReadyEvent(const online::AdImpression& impressionData);

  bool didWatchVideo = false;
  OnVideoClose onRewardedAdClosed;
  std::function<void(bool success)> onRewardedAdLoaded;
  std::function<void()> onInterstitialClosed;
};

}  // namespace game
