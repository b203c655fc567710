#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "services/identity/FbModule.h"

namespace game {

enum class VirtualCurrency { COIN = 0, BERRY = 1 };

struct FbGetAnaliticsResult {
  enum class Status { Completed, Cancelled };

  bool IsSuccess = false;
  // How the service's check of the device ended.
  Status Error = Status::Completed;
};

// The catalogue of what the analytics service is told: each event's name, and its parameters in their order
// after the standard fields of FirebaseConstants. Only the first two operations ever have a result.
class FbAnalytics : public FbModule {
 public:
  using Result = std::function<void(const FbGetAnaliticsResult&)>;
  using Text = const std::string&;

  // Both act once the service has checked the device, whatever it finds. There is no result when it finds
  // something missing.
  void EnableAnalytics(Result result);
  void LoginAnalytics(Result result);
  engine::Event<const FbGetAnaliticsResult&> OnEnableAnalytics, OnLoginAnalytics;

  void SpendVirtualCurrencyAnalytics(const Result&, Text itemName, Text itemValue, VirtualCurrency currency);
  void EarnVirtualCurrencyAnalytics(const Result&, Text sourceId, Text value, VirtualCurrency currency);
  void TutorialBeginAnalytics(const Result&);
  void TutorialCompleteAnalytics(const Result&);
  void FTUELandmarkAnalytics(const Result&, int stepNumber);
  void FTUELandmarkAnalytics(const Result&, int stepNumber, Text description);
  void LevelStartAnalytics(const Result&);
  void LevelEndAnalytics(const Result&);
  void SocialActionAnalytics(const Result&, Text socialActionId);
  void AdViewAnalytics(const Result&, Text adType, Text adName, Text adState);
  void NewQuestAnalytics(const Result&, Text questId);
  void CollectQuestAnalytics(const Result&, Text questId);
  void RefreshQuestAnalytics(const Result&, Text olderQuestId, Text newQuestId);
  void UnlockWumpleAnalytics(const Result&, int unlockType, int wumpleType, Text wumpleId);
  void UnlockZoneAnalytics(const Result&, Text zoneId);
  void CompleteZoneAnalytics(const Result&, Text zoneId);
  void EndChallengeAnalytics(const Result&, Text challengeId, int finalPosition, int finalScore);
  void IsLoadingResourcesAnalytics(const Result&, Text isLoadingResources);
  void UserPropertiesAnalytics();

  // Any event, with the standard fields before its own; the ad service has one that is not listed here.
  static void Log(std::string name, engine::Json::Object own = {});

  // The placement of the last advertisement, for its impression.
  std::string lastAdName = "REWARDED";
};

}  // namespace game
