#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Starts the publisher's services, which all sit on its object (the template "Corvane"). Nothing is told
// about a player before the age gate has been passed.
class CorvaneInitializer : public engine::Component, public Singleton<CorvaneInitializer> {
 public:
  static void CreateInstance();

  // All have been started, or given up on. The title waits for this.
  static bool IsInitialized() { return Instance() && Instance()->isInitialized_; }

  // For a messaging service that has been asked to identify the player.
  static void OnIdentifySuccessCallback(int /*status*/, const std::string& /*id*/) {}
  static void OnIdentifyErrorCallback(std::int64_t errorCode, const std::string& errorMessage);

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  engine::Routine InitServices();
  engine::Routine CheckIfUserCheatingTime();
  std::string ChooseAnalyticsId() const;

  bool isInitialized_ = false;
};

}  // namespace game
