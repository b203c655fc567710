#pragma once

#include "foundation/services/QzScriptableObject.h"

namespace game {

// Who keeps the leaderboards: the game services, the game's own back-end, or the identity service.
enum class LeaderboardProviders { VEZ, PlayFab, Firebase };
ENGINE_ENUM(LeaderboardProviders, VEZ, PlayFab, Firebase)

class ConfigData : public QzScriptableObject {
 public:
  LeaderboardProviders leaderboardProvider = LeaderboardProviders::VEZ;

  void Fields(engine::Fields& f) override { f("leaderboardProvider", leaderboardProvider); }
};

// Which of the back-end's environments this build talks to.
class EnvironmentSelection : public QzScriptableObject {
 public:
  const std::string& GetCurrentEnvironment() const { return currentEnvironment; }

  void Fields(engine::Fields& f) override { f("currentEnvironment", currentEnvironment); }

 private:
  std::string currentEnvironment = "production";
};

}  // namespace game
