#pragma once

#include <string>

#include "account/login/FbModule.h"
#include "engine/base/Json.h"
#include "services/analytics/IAnalytics.h"

namespace game {

// The catalogue of what the analytics service is told: each event's name, and its parameters in their order
// after the standard fields of FirebaseConstants.
class FbAnalytics : public FbModule, public IAnalytics {
 public:
  void EnableAnalytics(Result result) override;
  void LoginAnalytics(Result result) override;
  void SpendVirtualCurrencyAnalytics(const Result&, Text itemName, Text itemValue,
                                     VirtualCurrency currency) override;
  void EarnVirtualCurrencyAnalytics(const Result&, Text sourceId, Text value,
                                    VirtualCurrency currency) override;
  void TutorialBeginAnalytics(const Result&) override;
  void TutorialCompleteAnalytics(const Result&) override;
  void FTUELandmarkAnalytics(const Result&, int stepNumber) override;
  void FTUELandmarkAnalytics(const Result&, int stepNumber, Text description);
  void LevelStartAnalytics(const Result&) override;
  void LevelEndAnalytics(const Result&) override;
  void SocialActionAnalytics(const Result&, Text socialActionId) override;
  void AdViewAnalytics(const Result&, Text adType, Text adName, Text adState) override;
  void NewQuestAnalytics(const Result&, Text questId) override;
  void CollectQuestAnalytics(const Result&, Text questId) override;
  void RefreshQuestAnalytics(const Result&, Text olderQuestId, Text newQuestId) override;
  void UnlockWumpleAnalytics(const Result&, int unlockType, int wumpleType, Text wumpleId) override;
  void UnlockZoneAnalytics(const Result&, Text zoneId) override;
  void CompleteZoneAnalytics(const Result&, Text zoneId) override;
  void EndChallengeAnalytics(const Result&, Text challengeId, int finalPosition, int finalScore) override;
  void IsLoadingResourcesAnalytics(const Result&, Text isLoadingResources) override;
  void UserPropertiesAnalytics();

  // Any event, with the standard fields before its own; the ad service has one that is not listed here.
  static void Log(std::string name, engine::Json::Object own = {});

  // The placement of the last advertisement, for its impression.
  std::string lastAdName = "REWARDED";
};

}  // namespace game
