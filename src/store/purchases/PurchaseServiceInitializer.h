#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Starts the purchase service, and tries again with a growing wait until the platform's store is ready.
class BasePurchaseServiceInitializer : public engine::Component,
                                       public Singleton<BasePurchaseServiceInitializer> {
 protected:
  // Asked at each attempt.
  virtual std::vector<std::string> Skus() const = 0;
  void OnStart() override;

 private:
  void Attempt();
  void HandleInitResult(bool success);
  engine::Routine WaitThenAttemptInitializingAgain();

  int secondsToWait = 60;
};

// With the products of the game's product list, and what was ordered before.
class VuvavedPurchaseServiceInitializer : public BasePurchaseServiceInitializer {
 public:
  // Unless there is an initializer.
  static void CreateInstance();

 protected:
  std::vector<std::string> Skus() const override;
};

}  // namespace game
