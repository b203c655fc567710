#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"

namespace game {

enum class VirtualCurrency { COIN = 0, BERRY = 1 };

struct FbGetAnaliticsResult {
  enum class Status { Completed, Cancelled };

  bool IsSuccess = false;
  // How the service's check of the device ended.
  Status Error = Status::Completed;
};

// What the analytics service can be told. Only the first two operations ever have a result.
class IAnalytics {
 public:
  using Result = std::function<void(const FbGetAnaliticsResult&)>;
  using Text = const std::string&;

  // Both act once the service has checked the device, whatever it finds. There is no result when it finds
  // something missing.
  virtual void EnableAnalytics(Result result) = 0;
  virtual void LoginAnalytics(Result result) = 0;
  engine::Event<const FbGetAnaliticsResult&> OnEnableAnalytics, OnLoginAnalytics;

  virtual void SpendVirtualCurrencyAnalytics(const Result&, Text itemName, Text itemValue,
                                             VirtualCurrency currency) = 0;
  virtual void EarnVirtualCurrencyAnalytics(const Result&, Text sourceId, Text value,
                                            VirtualCurrency currency) = 0;
  virtual void TutorialBeginAnalytics(const Result&) = 0;
  virtual void TutorialCompleteAnalytics(const Result&) = 0;
  virtual void FTUELandmarkAnalytics(const Result&, int stepNumber) = 0;
  virtual void LevelStartAnalytics(const Result&) = 0;
  virtual void LevelEndAnalytics(const Result&) = 0;
  virtual void SocialActionAnalytics(const Result&, Text socialActionId) = 0;
  virtual void AdViewAnalytics(const Result&, Text adType, Text adName, Text adState) = 0;
  virtual void NewQuestAnalytics(const Result&, Text questId) = 0;
  virtual void CollectQuestAnalytics(const Result&, Text questId) = 0;
  virtual void RefreshQuestAnalytics(const Result&, Text olderQuestId, Text newQuestId) = 0;
  virtual void UnlockWumpleAnalytics(const Result&, int unlockType, int wumpleType, Text wumpleId) = 0;
  virtual void UnlockZoneAnalytics(const Result&, Text zoneId) = 0;
  virtual void CompleteZoneAnalytics(const Result&, Text zoneId) = 0;
  virtual void EndChallengeAnalytics(const Result&, Text challengeId, int finalPosition, int finalScore) = 0;
  virtual void IsLoadingResourcesAnalytics(const Result&, Text isLoadingResources) = 0;

 protected:
  ~IAnalytics() = default;
};

}  // namespace game
