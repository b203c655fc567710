#pragma once

#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "foundation/services/Singleton.h"
#include "services/analytics/AnalyticsBase.h"
#include "services/analytics/ReportKinds.h"

namespace game {

enum class AdLocation;
enum class BerryEffector;
enum class BoosterType;
enum class ChestType;
enum class CoinEffector;
enum class RewardSequenceType;
struct RewardData;
class WumpleDatabase;

// Everything that is told about how the game is played goes through here, and no caller learns where it ends
// up. A report never waits, and may be made at any time: also before analytics has started, and without the
// component.
class Analytics : public AnalyticsBase, public Singleton<Analytics> {
 public:
  using Text = const std::string&;

  enum class ChallengeType { LevelChallenge, AreaChallenge, BrunkoChallenge };
  // Named like their characters.
  enum class StoryWumple { Zinnet, QuilloWumple, TumboWumple, BrunkoWumple };

  // --- events ---

  static void FTUELandmark_Event(int stepNumber, Text description);
  // These three tell what UserLevelStats and the record hold at the moment.
  static void LevelStart_Event();
  static void LevelEnd_Event();
  static void UserProperties_Event();

  // An amount below 1 is spent, any other earned.
  static void Coins_Event(CoinEffector effector, int amount, Text details = {});
  static void Wumpleberries_Event(BerryEffector effector, int amount, Text details = {});
  static void Lives_Event(LifeEffector effector, int amount, Text skuId = {});
  static void Store_Event(StoreEffectorEnum effector, Text rewardName = {}, int rewardAmount = 0,
                          Text placement = {});
  // As soon as the platform's store has taken the money.
  static void Iap_Event(const online::Product& product);

  static void Chest_Event(RewardSequenceType chestEffector, ChestType chestType,
                          const engine::OrderedMap<BoosterType, int>& rewardData, Text npcReward,
                          MissionRewardVisual missionRewardVisual = MissionRewardVisual::NA,
                          MissionRewardCadence missionRewardCadence = MissionRewardCadence::NA,
                          Text skuId = {});
  static void UnlockWumple_Event(Text wumpleName, RewardSequenceType rewardSequenceType);
  static void TuvosQuest_Event(TuvosQuestEffector effector, Text questId, Text newQuestId = {});
  static void CompleteZoneEvent(Text locationId);
  static void End_Challenge(ChallengeType challengeType, int finalPosition, int finalScore);
  static void SocialActionEvent(SocialActionType socialActionType);
  static void AdView_Event(AdEventType triggerType, AdLocation adLocation, Text rewardType = {},
                           Text error = {});
  static void Loading_Resources(bool isLoadingResources);

  // --- what is known of the player ---

  static void SetUserLevel(int level);
  static void SetUserAge();
  static void UpdatePlayerInventory();
  static void UpdateBoosterInventory();
  static void UpdateCoinCurrency();
  static void UpdateWumpleberryCurrency();
  static void UpdateLevelSession();

  // --- what stays on the device ---

  static void Funnel_event(FunnelEvents funnelEvent);
  // A new measurement takes the place of one that runs; to end none is an error.
  static void BeginTrackLoadTime(LoadTimeTrackType type);
  static void EndTrackLoadTime();
  static bool IsTrackingLoadTime();

  // What it was ordered for, or else what the catalogue has now.
  static RewardData GetRewardDataForIAP(const online::Product& payment);

  // --- reports that no service takes at present; the first complains of what it would miss ---

  static void WumpleUnlocked_Event(Text wumpleName, RewardSequenceType rewardSequenceType);
  static void Minimap_Event(MinimapEffector) {}
  static void Basic_Event(Text /*elementName*/) {}
  static void Custom_Event(Text /*eventName*/, const engine::Json::Object& /*payload*/ = {}) {}
  static void FTUE_Event(Text /*eventName*/, const std::vector<std::string>& /*options*/ = {}) {}
  static void Tutorial_Event(Text /*name*/) {}
  static void Streak_Event(StreakEffector, Text /*streakEventId*/, Text /*rewardId*/, int /*streakLevel*/) {}
  static void CostumeEvent(Text /*name*/, Text /*type*/, Text /*costumeId*/, Text /*npcId*/, int /*price*/) {}
  static void LevelsChallenge_Event(QuestEffector, Text /*activeEventId*/) {}
  static void IAP_STEP(Text /*purchaseAttemptId*/, Text /*sku*/, IapStep) {}
  static void IAP_FAILED(Text /*purchaseAttemptId*/, Text /*sku*/, IapStep /*notCompleted*/, Text /*error*/) {
  }
  static void Load_Track(LoadTimeTrackType, float /*timeToLoad*/) {}
  static void ABTest_Event() {}
  static void LogPlayerInventory() {}
  static void VirtualPurchase_Event(Text /*productName*/, int /*productPrice*/, int /*levelNumber*/) {}
  static void FizzorEvent(Text /*eventName*/) {}
  static void FizzorEventReward(Text /*eventName*/, const RewardData&, int /*boxAmount*/) {}
  static void BonusMission_Event(Text /*missionId*/, QuestEffector, int /*progress*/, int /*goal*/) {}
  static void WumpleRequest_Event(WumpleRequestStateEnum, Text /*wumpleId*/, Text /*decorId*/) {}

  // Handed on with each report for its answer, which the service never gives.
  static engine::Event<const FbGetAnaliticsResult&> OnFTUELandmarkAnalytics, OnTutorialBeginAnalytics,
      OnTutorialCompleteAnalytics, OnSpendVirtualCurrencyAnalytics, OnEarnVirtualCurrencyAnalytics,
      OnLevelStartAnalytics, OnLevelEndAnalytics, OnUserPropertiesAnalytics, OnNewQuestAnalytics,
      OnCollectQuestAnalytics, OnRefreshQuestAnalytics, OnSocialActionAnalytics, OnUnlockWumpleAnalytics,
      OnAdViewAnalytics, OnAdImpressionAnalytics, OnCompleteZoneAnalytics, OnEndChallengeAnalytics,
      OnLoadingResources;

  engine::Json GetStandardPayload() const override;
  engine::Json ModifyStandardPayload(const engine::Json& eventData) const override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void RunWhenInitialized() override;

 private:
  void OnCoinsBooked(CoinEffector effector, int change, Text details);
  void OnBerriesBooked(BerryEffector effector, int change, Text details);
  void OnSynced();
  void OnLevelLoaded(Text scene);

  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
};

}  // namespace game
