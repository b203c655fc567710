#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "services/ads/AdLocation.h"

namespace game {

class AdService;
enum class AdEventType;

// When advertisements may be shown, by the remote rules and by what the player's record has counted. Its
// object also carries an AdService. Without an instance or a record every answer is no.
//
//   button->SetActive(Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS));
//   Advertising::PlayRewardedVideo(AdLocation::OUTOFHEARTS, "HEART",
//                                  [popup = engine::Ref(this)](bool didWatch) {...});
class Advertising : public engine::Component, public Singleton<Advertising> {
 public:
  using OnVideoFinished = std::function<void(bool didWatch)>;

  // Of the latest video, and of the latest attempt at an interstitial.
  static inline engine::PerRun<AdLocation> CurrentPlacement;
  static inline engine::PerRun<AdLocation> InterstitialPlacement;

  // Makes this the instance, unless there is one.
  void Init();
  static void OnVEZResourcesUpdated();
  void LogAnalyticsEvent(AdEventType triggerType, AdLocation adLocation, const std::string& rewardType = {},
                         const std::string& error = {});

  // --- videos for a reward ---

  // Switched on, and there is a video.
  static bool IsPlacementEnabled(AdLocation placement);
  // Level, caps and cooldowns.
  bool AreRewardedAdRequirementsMet(AdLocation placement);
  // Both. Ask before offering a video: playing it doesn't.
  static bool IsPlacementReady(AdLocation placement);
  // The same, for what is on the screen and asks in every frame: the network goes, and an hour ends. Up to a
  // second old.
  static bool IsVideoOffered(AdLocation placement);
  // False once the device has noted a consent to targeted ads, which nothing here does.
  static bool IsGdprAccepted();
  static bool UseInGameBanners();

  // After true the call-back runs once, in a later frame and maybe in another scene: let it hold a Ref. False
  // also while another video plays.
  static bool PlayRewardedVideo(AdLocation placement, const std::string& reward,
                                OnVideoFinished onVideoFinished);
  static void ShowRewardedVideo();
  // From the tap on its button until its reward is due.
  static bool IsVideoPlaying();
  // Counts once for each video.
  void OnRewardedVideoFinished(bool didWatch, bool sendAnalytics);
  // For every video, after the call-back of whoever asked for it.
  engine::Event<bool> onRewardedAdFinished;

  // --- interstitials and the banner ---

  static bool IsInterstitialMinimumLevelReached();
  // 0 before a level, 1 after it. True when one is shown.
  static bool PlayInterstitial(int placement);
  // True when it was asked for; it stays until it is destroyed.
  static bool ShowAdBanner();
  static void DestroyAdBanner();
  // After every purchase for money.
  static void UpdateInterstitialGracePeriod(const std::string& productID);

 protected:
  void OnStart() override { RestoreBGM(); }

 private:
  // The instance's; null until it has started the network, and without a record.
  static AdService* Client();

  static void MuteBGM();
  static void RestoreBGM();
  engine::Routine AwaitVideosEnd();

  void BeginLoadingInterstitials();
  engine::Routine KeepInterstitialLoaded();
  // Answers how many seconds longer than usual the next look can wait.
  float LoadInterstitialIfDue();

  engine::Ref<AdService> adService;
  bool adLoadsInvoked = false;
  bool doSkipOneInterstitialPlay = false;
  bool isWatchingAds = false;
  std::string currentAdReward;
  OnVideoFinished onVideoFinished_;
  engine::RoutineHandle timeout_;
};

}  // namespace game
