#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Lets the platform's consent form ask the player, where it must, and passes the answer on. The
// title and the ad network wait for it.
class UPMManager : public engine::Component, public Singleton<UPMManager> {
 public:
  // When the age is known. Does nothing without an instance.
  static void Init();
  // Also after an error, or a service that stays silent. False without an instance.
  static bool FinishInitialized();

 protected:
  void OnCreate() override { BecomeInstance(); }

 private:
  engine::Routine AskForConsent();

  bool finish = false;
};

}  // namespace game
