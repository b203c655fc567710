#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "engine/objects/Component.h"

namespace online {
struct Product;
}

namespace game {

class BoosterDatabase;
struct FbGetAnaliticsResult;

// Starts analytics once the player has given an age, and tells of a fresh install or an update.
class AnalyticsBase : public engine::Component {
 public:
  // The preference that holds the version of the last start.
  static constexpr const char* kLatestPlayedVersion = "LatestPlayedVersion";

  // From the frame after Init on. Named events wait for it; other reports do not.
  static bool IsInitialized();

  virtual void Init(const std::string& playerId);

  virtual engine::Json GetStandardPayload() const = 0;
  virtual engine::Json ModifyStandardPayload(const engine::Json& eventData) const = 0;

  // No service takes these at present.
  static void Finalize_Iap_Event(const online::Product&, const std::string& /*rewardName*/,
                                 int /*rewardAmount*/, const engine::Json::Object& /*extraParams*/ = {}) {}
  static void Finalize_VirtualPurchase_Event(const std::string& /*productName*/, int /*productPrice*/,
                                             const engine::Json::Object& /*extraParams*/ = {}) {}

  void Fields(engine::Fields& f) override;

  engine::Event<const FbGetAnaliticsResult&> OnEnableAnalytics;
  engine::Event<const FbGetAnaliticsResult&> OnLoginAnalytics;

 protected:
  virtual void RunWhenInitialized() = 0;
  static void PerformFirstPurchaseTracking(const AnalyticsBase* source);

 private:
  // True when it stopped with an error.
  bool InitFirebase();
  void RunInitialAnalytics();
  void DetermineNewInstallOrUpgrade();
  engine::Routine CaptureAdIds();

  std::shared_ptr<BoosterDatabase> boosterDatabase;
  bool isBound_ = false;
};

}  // namespace game
