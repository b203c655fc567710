#pragma once

#include "account/backend/Registry.h"

namespace game {

// What the game sees of one part of the identity and analytics service: `FbModule::Get<FbAuth>()`.
class FbModule : public Registry<FbModule> {
 public:
  // Tells every module, the oldest first.
  static void LogoutProcess() {
    for (const auto& module : std::vector(*Modules)) module->OnLogout();
  }

  // For who only wants the module to exist.
  void Bind() {}

 protected:
  virtual void OnLogout() {}
};

// Calls the service on behalf of a module.
class FireExecuter : public Registry<FireExecuter> {};

}  // namespace game
