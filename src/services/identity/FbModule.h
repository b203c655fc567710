#pragma once

#include "services/identity/TypeRegistry.h"

namespace game {

// What the game sees of one part of the identity and analytics service: `FbModule::Get<FbAuth>()`.
class FbModule : public MadeOnRequest<FbModule> {
 public:
  // Tells every module, the oldest first.
  static void LogoutProcess() {
    for (const auto& module : std::vector(TypeRegistry<FbModule>::All())) module->OnLogout();
  }

  // For who only wants the module to exist.
  void Bind() {}

 protected:
  virtual void OnLogout() {}
};

// Calls the service on behalf of a module.
class FireExecuter : public MadeOnRequest<FireExecuter> {};

}  // namespace game
