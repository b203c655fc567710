#pragma once

#include "account/backend/Registry.h"

namespace game {

// The base of the leaderboard providers, which keeps one of each: `LeaderboardProviderModule::Get<T>()`.
class LeaderboardProviderModule : public Registry<LeaderboardProviderModule> {
 public:
  // For who only wants the provider to exist.
  void Bind() {}

  static void LogoutProcess() {
    const auto modules = *Modules;
    for (const auto& module : modules)
      if (module) module->OnLogout();
  }

 protected:
  virtual void OnLogout() {}
};

}  // namespace game
