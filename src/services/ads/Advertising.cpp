/*
 * Decides when ads may play and carries out what follows from them: rewards, counts, saving and
 * the music's volume. The rules arrive through OnVEZResourcesUpdated, possibly before the
 * component exists, so they live outside it, and whichever of the two comes second starts the
 * loading of interstitials. A video goes from PlayRewardedVideo through AdService to
 * OnRewardedVideoFinished, with a timeout beside it in case no answer comes. Interstitials are
 * loaded ahead by an endless routine and shown by PlayInterstitial. AdLimits judges and counts,
 * and saving is done here.
 */
#include "services/ads/Advertising.h"

#include <algorithm>
#include <map>
#include <utility>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/constants/GameConstants.h"
#include "content/records/QuestEventBus.h"
#include "engine/base/Log.h"
#include "engine/data/DataError.h"
#include "engine/files/Preferences.h"
#include "engine/objects/Time.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/services/ServerTime.h"
#include "online/platform/PatientWait.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/AdFreeManager.h"
#include "services/ads/AdLimits.h"
#include "services/ads/AdService.h"
#include "services/analytics/Analytics.h"
#include "services/consent/PlayerConsent.h"
#include "services/publisher/VEZManager.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Preferences;
using engine::TimeSpan;

// While this key exists, the music is muted for a video and the player's own volume waits under
// it.
constexpr const char* kSavedVolumeKey = "AdsSavedBgmVolume";

engine::PerRun<AdRules> rules;
engine::PerRun<bool> areRulesRead;
engine::PerRun<std::map<AdLocation, std::string>> toldRefusals;

// One remembered answer for a placement and the time from which it must be found anew. Since next
// begins at 0, the first question always looks.
struct Look {
  double next = 0;
  bool isReady = false;
};
engine::PerRun<std::map<AdLocation, Look>> looks;

VuvavedPlayerData* Record() {
  return VuvavedSaveService::Record();
}

void SaveRecord() {
  VuvavedSaveService::Instance()->Save(false);
}

void Log(std::string_view text) {
  // Some refusals have no words, and those leave no line in the log.
  if (!text.empty()) CorvaneLog::Log(Advertising::Instance(), text);
}

// Lets a method log its reason and return false in one statement.
bool Refuse(std::string_view reason) {
  Log(reason);
  return false;
}

// Buttons ask again and again, so a reason is told only when it is new.
bool AnswerAboutVideo(AdLocation placement, const AdLimits::Refusal& refusal) {
  const std::string_view reason = refusal.value_or("");
  // An approval is stored as an empty text. So the same refusal twice in a row is logged once, but
  // refusal, approval, refusal logs it twice.
  if (std::exchange((*toldRefusals)[placement], reason) != reason) Log(reason);
  return !refusal;
}

bool AreInterstitialsChildLocked() {
  return GameConstants::GetInt(GameConstants::Keys::ChildLockInterstitials) == 1 && PlayerConsent::IsMinor();
}

bool IsAdFree() {
  const AdFreeManager& adFree = AdFreeManager::GetInstance();
  // With the rule off nobody is free of ads, whatever was spent. With it on, IsAdShown is also
  // false while the price is unknown or the interstitial level isn't reached, and the player then
  // counts as ad-free too.
  return adFree.IsActive() && !adFree.IsAdShown();
}

bool IsAtInterstitialLevel() {
  return rules->interstitial.enabled && Record() &&
         Record()->lastLevelCompleted >= rules->interstitial.minimumLevel;
}

}  // namespace

ENGINE_COMPONENT(Advertising);

void Advertising::Init() {
  // The first component stays the instance; a later one leaves here without adding the handlers
  // again.
  if (Instance()) return;
  SetInstance(this);
  adService = Object().Get<AdService>();
  if (!adService) engine::Log::Error("Null AdService.");
  GameConstants::ConstantsLoadedEvent.Add(&Advertising::OnVEZResourcesUpdated);
  shooter::BaseGameInitializer::BannerWanted.Add(&Advertising::ShowAdBanner);
  // The rules may have come before this object. In that case the event had no instance to start
  // the loading on, so it is done here.
  if (*areRulesRead) BeginLoadingInterstitials();
}

AdService* Advertising::Client() {
  AdService* client = Instance() ? Instance()->adService.Get() : nullptr;
  // Non-null means that the network has been started and that there is a player record. Callers
  // rely on the second half when they use Record() without a test after asking for the client.
  return client && client->IsInitialized && Record() ? client : nullptr;
}

void Advertising::OnVEZResourcesUpdated() {
  try {
    rules->Read(VEZManager::Instance().SDK.ResourceManager);
  } catch (const engine::DataError& error) {
    // Leaves areRulesRead as it was. If the very first reading fails, no loading begins until a
    // later one succeeds.
    return CorvaneLog::Error(Instance(), std::string("OnVEZResourcesUpdated failed: ") + error.what());
  }
  *areRulesRead = true;
  if (Instance()) Instance()->BeginLoadingInterstitials();
}

void Advertising::LogAnalyticsEvent(AdEventType triggerType, AdLocation adLocation,
                                    const std::string& rewardType, const std::string& error) {
  Analytics::AdView_Event(triggerType, adLocation, rewardType, error);
}

// --- videos for a reward ---

bool Advertising::IsPlacementEnabled(AdLocation placement) {
  // The switch is tested first, so the network isn't asked about a placement that the rules
  // forbid.
  return rules->rewarded.Allows(placement) && Client() && Client()->HasRewardedVideo();
}

bool Advertising::AreRewardedAdRequirementsMet(AdLocation placement) {
  if (!Client()) return false;
  VuvavedPlayerData& record = *Record();
  const auto windowViews = [&record] { return record.rvInGameBoosterViews + record.rvCollectionViews; };
  const int before = windowViews();
  const AdLimits::Refusal refusal = AdLimits(*rules, record).AgainstVideo(placement);
  // Asking can clear one of the two windowed counts, and that shows as a change in their sum: 3
  // and 2 make 5, and with the first window over 2 remain. The record is then saved. A daily count
  // cleared at midnight doesn't trigger a save here.
  if (windowViews() != before) SaveRecord();
  return AnswerAboutVideo(placement, refusal);
}

bool Advertising::IsPlacementReady(AdLocation placement) {
  if (!Instance()) return false;
  if (!IsPlacementEnabled(placement))
    return AnswerAboutVideo(placement, "Rewarded Ad load aborted: Placement not enabled.");
  return Instance()->AreRewardedAdRequirementsMet(placement);
}

bool Advertising::IsVideoOffered(AdLocation placement) {
  // To ask the device for its network is dear.
  constexpr double kBetweenLooks = 1;
  Look& last = (*looks)[placement];
  // Asked at 10.0, the answer serves until 11.0, so a button that asks at 10.5 gets the stored
  // one. OnRewardedVideoFinished empties the store, because a view can change the answer sooner.
  if (const double now = engine::Time::Real(); now >= last.next)
    last = {now + kBetweenLooks, IsPlacementReady(placement)};
  return last.isReady;
}

bool Advertising::IsGdprAccepted() {
  return Preferences::GetInt("TargetedAdsConsentPopupShown") != 1;
}

bool Advertising::UseInGameBanners() {
  return Instance() && rules->rewarded.useInGameBanners;
}

bool Advertising::PlayRewardedVideo(AdLocation placement, const std::string& reward,
                                    OnVideoFinished onVideoFinished) {
  // On false neither the reward nor the call-back is taken, so a video that is already running
  // keeps its own.
  if (!Client() || Instance()->isWatchingAds || !IsGdprAccepted()) return false;
  *CurrentPlacement = placement;
  Instance()->currentAdReward = reward;
  Instance()->onVideoFinished_ = std::move(onVideoFinished);
  ShowRewardedVideo();
  return true;
}

void Advertising::ShowRewardedVideo() {
  // Muting twice would remember silence as the player's volume.
  if (!Client() || Instance()->isWatchingAds) return;
  // Saving the volume has to come before the flag and the request, while the volume is still the
  // player's.
  MuteBGM();
  Instance()->isWatchingAds = true;
  Instance()->doSkipOneInterstitialPlay = true;
  // Goes through Instance() rather than a captured pointer, as the component may be gone when the
  // video ends.
  Client()->PlayRewardedVideo([](bool didWatch, bool sendAnalytics) {
    if (Instance()) Instance()->OnRewardedVideoFinished(didWatch, sendAnalytics);
  });
  // Started after the request. That works because AdService answers in a later frame; an answer
  // within the call would come before there was a timeout to stop.
  Instance()->timeout_ = Instance()->StartRoutine(Instance()->AwaitVideosEnd());
}

bool Advertising::IsVideoPlaying() {
  return Instance() && Instance()->isWatchingAds;
}

void Advertising::OnRewardedVideoFinished(bool didWatch, bool /*sendAnalytics*/) {
  // The close and the timeout can both arrive for one video. The first takes the flag down and the
  // second leaves here, so the reward is paid once.
  if (!std::exchange(isWatchingAds, false)) return;
  looks->clear();
  // Stops the waiting routine if the video ended by itself. When the routine is the caller, it has
  // emptied timeout_ before and nothing of its own is stopped.
  std::exchange(timeout_, {}).Stop();
  RestoreBGM();
  if (!didWatch) {
    Log("Video view was not completed. Will not reward. (If in Editor, this is a test)");
  } else if (Record()) {
    // Counted before the call-back below, so that a save made there already holds the view.
    AdLimits(*rules, *Record()).CountVideo(*CurrentPlacement);
    QuestEventBus::Publish(QuestType::watchAd, 1);
  }
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(false);
  // Who pays for the video saves that together with its count.
  if (const OnVideoFinished callback = std::exchange(onVideoFinished_, {})) callback(didWatch);
  // Saved here as well, for a call-back that is empty or doesn't save.
  if (didWatch && Record()) SaveRecord();
  onRewardedAdFinished(didWatch);
}

// A network may forget to tell that its video has closed. The player is given the benefit of the doubt.
engine::Routine Advertising::AwaitVideosEnd() {
  const auto hasEnded = [this] { return !isWatchingAds || IsPlayerTiredOfWaiting(); };
  constexpr float kUsualSilence = 1;
  // The first wait is a short one without any sign on the screen; the loading indicator appears
  // for the second.
  co_await online::AwaitAnswer(hasEnded, kUsualSilence);
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(true);
  co_await online::AwaitAnswer(hasEnded);
  // Emptied first, or the next call would stop the very routine it is running in.
  timeout_ = {};
  // Pays as if the video had been watched to its end. If it has been closed in the meantime, the
  // call does nothing.
  OnRewardedVideoFinished(true, false);
}

// The volume is a setting that stays, so the player's own is put on the disk first: the game may be killed
// meanwhile.
void Advertising::MuteBGM() {
  AudioManager& audio = AudioManager::Instance();
  Preferences::SetFloat(kSavedVolumeKey, audio.bgmVolume());
  Preferences::Save();
  audio.SetBackgroundMusicVolume(0);
}

void Advertising::RestoreBGM() {
  // Without the key nothing was muted, and setting the volume would replace the player's own with
  // a default.
  if (!Preferences::Has(kSavedVolumeKey)) return;
  AudioManager::Instance().SetBackgroundMusicVolume(Preferences::GetFloat(kSavedVolumeKey));
  Preferences::Delete(kSavedVolumeKey);
  Preferences::SaveSoon();
}

// --- interstitials ---

bool Advertising::IsInterstitialMinimumLevelReached() {
  return Client() && IsAtInterstitialLevel();
}

bool Advertising::PlayInterstitial(int placement) {
  *InterstitialPlacement =
      placement == 0 ? AdLocation::INTERSTITIAL_PRELVL : AdLocation::INTERSTITIAL_POSTLVL;
  if (!Instance()) return false;
  // IsAtInterstitialLevel also makes sure that there is a record, which the grace period check
  // further down reads without a test.
  if (!IsAtInterstitialLevel() || AreInterstitialsChildLocked())
    return Refuse("Aborting interstitial display: Interstitials not enabled");
  if (rules->interstitial.location != placement)
    return Refuse("Aborting interstitial display: Placement not enabled.");
  // The mark left by a video is used up by one attempt before a level. As the location is tested
  // earlier, an attempt that the rules don't allow there leaves it standing.
  if (placement == 0 && std::exchange(Instance()->doSkipOneInterstitialPlay, false))
    return Refuse("Aborting interstitial display: Just watched a rewarded ad.");
  if (IsAdFree()) return Refuse("Aborting interstitial display: Ad Free Time triggered");
  // This end date is the one written by UpdateInterstitialGracePeriod and is apart from the
  // purchase history that the loading looks at.
  if (Record()->interstitialGracePeriodEndDate > ServerTime::Now())
    return Refuse("Aborting interstitial display: Within IAP grace period.");
  if (!Client() || !Client()->IsInterstitialLoaded) return false;

  Log("Displaying interstitial");
  // The view is counted and saved when the interstitial closes, not when it opens. True means that
  // the network was asked to show it.
  const bool isShown = Client()->DisplayInterstitial([] {
    if (!Record()) return;
    AdLimits(*rules, *Record()).CountInterstitial();
    SaveRecord();
  });
  // Or no other would ever be loaded.
  if (!isShown) Client()->IsInterstitialLoaded = false;
  return isShown;
}

void Advertising::BeginLoadingInterstitials() {
  // The first call settles it for this object: later ones do nothing, so the routine never runs
  // twice and the child lock is looked at once.
  if (!std::exchange(adLoadsInvoked, true) && !AreInterstitialsChildLocked())
    StartRoutine(KeepInterstitialLoaded());
}

engine::Routine Advertising::KeepInterstitialLoaded() {
  constexpr float kBetweenLooks = 1.04f;
  // Looks, then waits at least 1.04 seconds plus whatever rest the last look asked for. A rest of
  // 60 makes 61.04 seconds until the next.
  for (float rest = 0;; rest = LoadInterstitialIfDue()) co_await engine::Seconds(kBetweenLooks + rest);
}

// Returns the extra seconds to wait. Conditions that change slowly ask for long rests, which also
// keeps their reasons from filling the log; those that may change after any level ask for none.
float Advertising::LoadInterstitialIfDue() {
  const auto rest = [](float seconds, std::string_view reason) {
    Log(reason);
    return seconds;
  };
  if (!rules->interstitial.enabled) return rest(60, "Interstitial load aborted: Interstitials not enabled");
  if (!Client()) return 0;
  // The client was found just above, so the record exists. The limits are built anew for each look
  // and so judge by the present time.
  AdLimits limits(*rules, *Record());
  if (limits.HasBoughtWithin(rules->interstitial.iapGracePeriod))
    return rest(120, "Interstitial load aborted: Within IAP grace period.");
  if (limits.IsNewerThan(TimeSpan::FromDays(rules->interstitial.minimumAgeInDays)))
    return rest(10, "Interstitial load aborted: Player age requirement not reached");
  if (Client()->IsInterstitialLoaded || Client()->IsInterstitialLoading)
    return rest(0, "Interstial load aborted: Already loaded or currently loading");
  // The one on the screen is not counted until it closes, so its plays would earn the next one too.
  if (Client()->IsInterstitialShowing()) return 0;
  if (const AdLimits::Refusal refusal = limits.AgainstLoadingInterstitial()) return rest(0, *refusal);
  Client()->RequestInterstitial();
  return 0;
}

void Advertising::UpdateInterstitialGracePeriod(const std::string& productID) {
  if (!Record()) return;
  DateTime& start = Record()->interstitialGracePeriodStartDate;
  DateTime& end = Record()->interstitialGracePeriodEndDate;
  start = ServerTime::Now();
  // Periods add up. With 2 days still to run, a product worth 3 days moves the end to 5 days from
  // now; if the old period is over, the 3 days count from now. The start always moves to the
  // latest purchase.
  end = std::max(end, start) + TimeSpan::FromDays(GameConstants::GetInterstitialGracePeriod(productID));
  SaveRecord();
}

// --- the banner ---

bool Advertising::ShowAdBanner() {
  if (!Instance() || !Record()) return false;
  // The limits come before the ad-free rule, so the log names the plainer reason when both apply.
  if (const AdLimits::Refusal refusal = AdLimits(*rules, *Record()).AgainstBanner()) return Refuse(*refusal);
  if (IsAdFree()) return Refuse("Aborting ad banner display: Ad Free Time triggered");
  if (!Client()) return false;
  Client()->RequestBanner();
  // True means that a banner was asked for or is already there, not that it can be seen yet. A
  // failed load is reported by AdService.
  return true;
}

void Advertising::DestroyAdBanner() {
  if (Client()) Client()->DestroyBanner();
}

}  // namespace game
