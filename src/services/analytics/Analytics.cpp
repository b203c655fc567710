/*
 * Turns what happens in the game into calls on the FbAnalytics service, handing over a static
 * event for the answer where the call takes one. The reports are static and need no object; the
 * component adds the listening, and from OnCreate on it passes booked coins and berries, granted
 * lives, finished syncs and loaded scenes to them. Funnel marks and load times take another path
 * and are not handed to that service. A funnel mark is a preference written once, and a load time
 * is the span between BeginTrackLoadTime and EndTrackLoadTime, of which one runs at a time.
 */
#include "services/analytics/Analytics.h"

#include <algorithm>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/cloud/RecordSync.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/RewardSequenceType.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/files/Preferences.h"
#include "engine/objects/Time.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/logging/LogIt.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/AdLocation.h"
#include "services/analytics/FbAnalytics.h"
#include "ui/popups/NetworkServiceErrorHandler.h"

namespace game {

// EnumName and ParseEnum work with these names. End_Challenge reports a ChallengeType as its text
// and IsMainCharacter matches an id against StoryWumple, so renaming an enumerator changes a
// report or stops a match.
ENGINE_ENUM(Analytics::ChallengeType, LevelChallenge, AreaChallenge, BrunkoChallenge)
ENGINE_ENUM(Analytics::StoryWumple, Zinnet, QuilloWumple, TumboWumple, BrunkoWumple)

namespace {

// Compared for equality in FTUELandmark_Event: a tutorial that ends on another step than 51 never
// reports its completion.
constexpr int kFirstTutorialStep = 0, kLastTutorialStep = 51;

struct LoadTrack {
  // NONE means that no measurement runs, and then start has no meaning.
  LoadTimeTrackType type = LoadTimeTrackType::NONE;
  double start = 0;
};
engine::PerRun<LoadTrack> currentLoadTrack;

FbAnalytics& Catalogue() {
  return FbModule::Get<FbAnalytics>();
}

// The switch has no default, so compilers can warn when a new enumerator lacks its case. A value
// without one is logged and still reported, as "OTHER".
const char* GetSocialActionId(SocialActionType type) {
  switch (type) {
    case SocialActionType::ASK_FOR_LIVES:
      return "askForLives";
    case SocialActionType::LOGIN_FB:
      return "login_fb";
    case SocialActionType::RECEIVE_LIVES:
      return "receiveLives";
    case SocialActionType::SEND_FRIEND_INVITATION:
      return "sendFriendInvitation";
    case SocialActionType::SEND_LIVES:
      return "sendLives";
  }
  engine::Log::Error("Unexpected SocialActionType: " + std::to_string(static_cast<int>(type)));
  return "OTHER";
}

// Whatever is neither an interstitial nor the banner counts as rewarded. A new rewarded location
// needs no change here, but a new kind of advertisement needs a branch of its own.
const char* AdTypeOf(AdLocation location) {
  if (location == AdLocation::INTERSTITIAL_PRELVL || location == AdLocation::INTERSTITIAL_POSTLVL)
    return "INTERSTITIAL";
  return location == AdLocation::BANNER ? "BANNER" : "REWARDED";
}

// One that comes with a location or with the story, as opposed to those that are collected.
bool IsMainCharacter(const std::string& id) {
  Analytics::StoryWumple story{};
  // Only whether the parsing succeeded matters; the parsed value itself is not used.
  const bool isOfStory = engine::ParseEnum(id, story);
  const LocationManager* manager = LocationManager::Instance();
  return std::ranges::any_of(
      CollectionLocationDatabase::Instance().GetAllLocations(), [&](const auto& location) {
        // Without a manager no location has a known key wumple, and only the names of the story
        // can still match.
        const LocationWumpleData* key = manager ? manager->GetLocationKeyWumple(location.Id) : nullptr;
        return isOfStory || (key && key->id == id);
      });
}

}  // namespace

ENGINE_COMPONENT(Analytics);

engine::Event<const FbGetAnaliticsResult&> Analytics::OnFTUELandmarkAnalytics,
    Analytics::OnTutorialBeginAnalytics, Analytics::OnTutorialCompleteAnalytics,
    Analytics::OnSpendVirtualCurrencyAnalytics, Analytics::OnEarnVirtualCurrencyAnalytics,
    Analytics::OnLevelStartAnalytics, Analytics::OnLevelEndAnalytics, Analytics::OnUserPropertiesAnalytics,
    Analytics::OnNewQuestAnalytics, Analytics::OnCollectQuestAnalytics, Analytics::OnRefreshQuestAnalytics,
    Analytics::OnSocialActionAnalytics, Analytics::OnUnlockWumpleAnalytics, Analytics::OnAdViewAnalytics,
    Analytics::OnAdImpressionAnalytics, Analytics::OnCompleteZoneAnalytics,
    Analytics::OnEndChallengeAnalytics, Analytics::OnLoadingResources;

void Analytics::Fields(engine::Fields& f) {
  AnalyticsBase::Fields(f);
  f("m_wumpleDatabase", m_wumpleDatabase);
}

void Analytics::OnCreate() {
  // A second component leaves before it subscribes. Otherwise each booking and each granted life
  // would be reported twice.
  if (Instance()) return;
  SetInstance(this);
  NetworkServiceErrorHandler::GenericNoInternetEvent.Add(this, [](const auto&) {
    // Only a player who has a record and has not completed a level counts: 0 passes, 1 does not.
    const VuvavedPlayerData* beginner = VuvavedSaveService::Record();
    if (beginner && beginner->lastLevelCompleted <= 0) Basic_Event("ConnectionLost");
  });
  WumpleInventory::CoinsBooked.Add(this, &Analytics::OnCoinsBooked);
  WumpleInventory::BerriesBooked.Add(this, &Analytics::OnBerriesBooked);
  // Lives_Event is static, so it is added without an owner.
  HeartService::LivesGranted.Add(&Lives_Event);
  RecordSync::Synced.Add(this, &Analytics::OnSynced);
  shooter::LoadingScreen::LevelLoadedEvent.Add(this, &Analytics::OnLevelLoaded);
}

void Analytics::OnSynced() {
  UpdatePlayerInventory();
  UpdateBoosterInventory();
  UpdateCoinCurrency();
  UpdateWumpleberryCurrency();
}

void Analytics::OnLevelLoaded(Text scene) {
  // The funnel mark is for the gameplay scene alone, while a running load time ends with whichever
  // scene arrives.
  if (scene == shooter::BaseGameInitializer::kGameplayScene)
    Funnel_event(FunnelEvents::GAMEPLAY_SCREEN_LOADED);
  // Asked first because EndTrackLoadTime logs an error when nothing is being measured, and a scene
  // may load without a measurement.
  if (IsTrackingLoadTime()) EndTrackLoadTime();
}

// CaptureAdIds calls this a frame before IsInitialized turns true.
void Analytics::RunWhenInitialized() {
  Custom_Event("userStats");
}

// Step 0 reports the beginning and then the landmark, step 51 the landmark and then the
// completion, and the steps between only the landmark. Nothing remembers earlier steps, so a
// repeated step is reported again. std::ref hands over the static event itself instead of a copy.
void Analytics::FTUELandmark_Event(int stepNumber, Text description) {
  if (stepNumber == kFirstTutorialStep)
    Catalogue().TutorialBeginAnalytics(std::ref(OnTutorialBeginAnalytics));
  Catalogue().FTUELandmarkAnalytics(std::ref(OnFTUELandmarkAnalytics), stepNumber, description);
  if (stepNumber == kLastTutorialStep)
    Catalogue().TutorialCompleteAnalytics(std::ref(OnTutorialCompleteAnalytics));
}

void Analytics::LevelStart_Event() {
  Catalogue().LevelStartAnalytics(std::ref(OnLevelStartAnalytics));
}

void Analytics::LevelEnd_Event() {
  Catalogue().LevelEndAnalytics(std::ref(OnLevelEndAnalytics));
}

void Analytics::UserProperties_Event() {
  Catalogue().UserPropertiesAnalytics();
}

void Analytics::Lives_Event(LifeEffector effector, int, Text) {
  // Of all the ways to gain lives, only those received count as a social action. The amount and
  // the product play no part.
  if (effector == LifeEffector::RECEIVED) SocialActionEvent(SocialActionType::RECEIVE_LIVES);
}

void Analytics::Chest_Event(RewardSequenceType chestEffector, ChestType,
                            const engine::OrderedMap<BoosterType, int>&, Text npcReward, MissionRewardVisual,
                            MissionRewardCadence, Text) {
  // Only a wumple in the chest is reported. One with nothing but boosters ends here.
  if (npcReward.empty()) return;
  WumpleUnlocked_Event(npcReward, chestEffector);
  UnlockWumple_Event(npcReward, chestEffector);
}

void Analytics::UnlockWumple_Event(Text wumpleName, RewardSequenceType rewardSequenceType) {
  // The service gets numbers: 1 for bought and 0 for any other way, then 0 for a main character
  // and 1 for a collected one. A main character that was bought is therefore 1 and 0.
  const int unlockType = rewardSequenceType == RewardSequenceType::IAP ? 1 : 0;
  const int wumpleType = IsMainCharacter(wumpleName) ? 0 : 1;
  Catalogue().UnlockWumpleAnalytics(std::ref(OnUnlockWumpleAnalytics), unlockType, wumpleType, wumpleName);
}

// Other effectors report nothing, and newQuestId matters only for SKIPPED, where it names the
// quest that replaces questId.
void Analytics::TuvosQuest_Event(TuvosQuestEffector effector, Text questId, Text newQuestId) {
  if (effector == TuvosQuestEffector::STARTED)
    Catalogue().NewQuestAnalytics(std::ref(OnNewQuestAnalytics), questId);
  else if (effector == TuvosQuestEffector::SKIPPED)
    Catalogue().RefreshQuestAnalytics(std::ref(OnRefreshQuestAnalytics), questId, newQuestId);
  else if (effector == TuvosQuestEffector::REWARDED)
    Catalogue().CollectQuestAnalytics(std::ref(OnCollectQuestAnalytics), questId);
}

void Analytics::CompleteZoneEvent(Text locationId) {
  Catalogue().CompleteZoneAnalytics(std::ref(OnCompleteZoneAnalytics), locationId);
}

void Analytics::End_Challenge(ChallengeType challengeType, int finalPosition, int finalScore) {
  Catalogue().EndChallengeAnalytics(std::ref(OnEndChallengeAnalytics), engine::EnumName(challengeType),
                                    finalPosition, finalScore);
}

void Analytics::SocialActionEvent(SocialActionType socialActionType) {
  Catalogue().SocialActionAnalytics(std::ref(OnSocialActionAnalytics), GetSocialActionId(socialActionType));
}

void Analytics::AdView_Event(AdEventType triggerType, AdLocation adLocation, Text, Text error) {
  if (adLocation == AdLocation::ANYREWARDED) return;
  // A request is reported only when it failed.
  if (triggerType == AdEventType::REQUESTED && error.empty()) return;
  // An error outweighs the trigger: SKIPPED with an error gives "0", SKIPPED without one "-1", and
  // everything else that gets this far "1".
  const char* state = !error.empty() ? "0" : triggerType == AdEventType::SKIPPED ? "-1" : "1";
  Catalogue().AdViewAnalytics(std::ref(OnAdViewAnalytics), AdTypeOf(adLocation), engine::EnumName(adLocation),
                              state);
}

void Analytics::Loading_Resources(bool isLoadingResources) {
  Catalogue().IsLoadingResourcesAnalytics(std::ref(OnLoadingResources),
                                          isLoadingResources ? "True" : "False");
}

void Analytics::Funnel_event(FunnelEvents funnelEvent) {
  const std::string key = "ANALYTICS_ONETIMEFUNNEL" + engine::EnumName(funnelEvent);
  // OnLevelLoaded comes here for every gameplay scene. The stored key makes later calls return
  // before they write or save again.
  if (SecurePlayerPrefs::HasKey(key)) return;
  SecurePlayerPrefs::SetInt(key, 1);
  engine::Preferences::SaveSoon();
}

void Analytics::BeginTrackLoadTime(LoadTimeTrackType type) {
  *currentLoadTrack = {type, engine::Time::Real()};
}

bool Analytics::IsTrackingLoadTime() {
  return currentLoadTrack->type != LoadTimeTrackType::NONE;
}

void Analytics::EndTrackLoadTime() {
  // The slot is emptied before the report, so IsTrackingLoadTime is already false during
  // Load_Track, and a second call without a new beginning ends in the error below.
  const auto [type, start] = std::exchange(*currentLoadTrack, {});
  if (type != LoadTimeTrackType::NONE)
    return Load_Track(type, static_cast<float>(engine::Time::Real() - start));
  CorvaneLog::Error(Instance(), "Trying to finish tracking a load type that has not begun. Aborting.");
}

void Analytics::WumpleUnlocked_Event(Text, RewardSequenceType) {
  // Being static, this can be called before the component exists, and then it checks nothing.
  if (Instance() && !Instance()->m_wumpleDatabase) CorvaneLog::Error(Instance(), "null m_wumpleDatabase");
}

}  // namespace game
